#pragma once
#include "engine/draw/Camera.h"
#include "engine/draw/Light.h"
#include "engine/draw/Mesh.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

#include <deque>

// Tables and trophies are things of the 3D world; the screens show pictures that are taken of them.
namespace kivo {

class RoomViewPreset;

// A little studio with a camera and light of its own. It is awake only while a picture is taken, so no studio ever sees
// another one's model.
class RenderRoot : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void RenderInstantToRT(const std::shared_ptr<Texture>& target);

protected:
    void Place(const Ref<SceneObject>& original); // instead of the model before

private:
    Container* container = nullptr;
    Ref<Camera> cameraObj;
    Ref<Transform> spawnRoot;
    Ambient ambient;
    Ref<SceneObject> model;
};

class TableRenderRoot : public RenderRoot {
public:
    void Describe(Fields& f) override;
    void SetTable(const RoomViewPreset& preset);

private:
    Ref<MeshRenderer> _floorRenderer;
};

class TrophyRenderRoot : public RenderRoot {
public:
    static constexpr char resource[] = "Trophies/Util/TrophyRenderRoot";
    bool SetTrophyId(const std::string& trophyId); // false: there is no such model, and the plain ring stands for it
};

// Takes single pictures, one every few frames. Views that want the same picture share it.
class StillRenderer : public KivoBehaviour {
public:
    using OnRenderDoneHandler = Callback<const std::shared_ptr<Texture>&>;
    void Inject(Container& c) override { container = &c; }
    void Update() override;

protected:
    explicit StillRenderer(int framesApart)
        : framesApart(framesApart) {}
    void Request(const std::string& name, int width, int height, std::function<Ref<RenderRoot>()> build,
                 OnRenderDoneHandler onDone);

    Container* container = nullptr;

private:
    struct Order {
        std::string key;
        int width, height;
        std::function<Ref<RenderRoot>()> build;
        OnRenderDoneHandler onDone;
    };
    bool Take(const Order& order); // false if there was nothing to draw

    std::deque<Order> orders;
    std::shared_ptr<Texture> film; // of the picture before, while others wait
    std::map<std::string, std::weak_ptr<Texture>> taken;
    int framesApart;
    std::int64_t nextFrame = 0;
};

KIVO_ENUM(TableRenderTemplate, SmallSquare, BigTable)

class TableRenderManager : public StillRenderer {
public:
    using RenderTemplate = TableRenderTemplate;
    TableRenderManager()
        : StillRenderer(3) {}
    static std::string RenderRootTemplate(RenderTemplate kind) {
        return "Collections/Tables/Studios/" + EnumName(kind);
    }
    void Render(RenderTemplate kind, const std::shared_ptr<RoomViewPreset>& preset, int width, int height,
                OnRenderDoneHandler onDone);
};

class TrophyRenderManager : public StillRenderer {
public:
    TrophyRenderManager()
        : StillRenderer(1) {}
    void RenderTrophy(const std::string& trophyId, int width, int height, OnRenderDoneHandler onDone);
    static std::vector<std::string> GetAllTrophies(); // that a player can own
    // Ids come from the server: they are looked up among the models, never made into a path.
    static std::optional<std::string> FindModel(std::string_view trophyId);
};

}
