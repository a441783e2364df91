#pragma once
#include "engine/core/Scenes.h"
#include "game/ui/cameras/CameraFitting.h"
#include "game/ui/earning/EarningAnimatorManager.h"
#include "game/ui/effects/IconSpawner.h"
#include "game/ui/effects/SpawnedEffects.h"
#include "game/ui/effects/TextureTransition.h"

namespace kivo {

// For whoever makes screens: what sparkles, flies, waves and is filmed, and a window into the 3D world.
//   kivo --scene Effects                        press something to see it
//   kivo --scene Effects --play fireworks       plays at once: fireworks, icons, text, table, shake, chest,
//                                               experience
class EffectsShowroom : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Play(std::string what);

private:
    void ChangeTable();
    void EmptyChest(); // coins fly to a counter that appears for them
    void ShowExperience();

    class Arguments* arguments = nullptr;
    Container* container = nullptr;
    EarningAnimatorManager* earnings = nullptr;
    EarningKinds* kinds = nullptr;
    Ref<IconSpawner> icons;
    Ref<FireworksSpawner> fireworks;
    Ref<BrieflyShownText> texts;
    Ref<TextureTransition> table;
    std::vector<std::shared_ptr<Material>> tops;
    Ref<CameraShake> shaker;
    Ref<RectTransform> icon, goal, chest; // the icon flies to the goal
    Ref<SceneObject> note;                // hangs over a thing on the stage
    int shownTop = 0;
    bool celebrating = false;
};

// Offers a scene's cameras to whoever asks for them.
class CameraInstaller : public Installer {
public:
    void Describe(Fields& f) override { f("mainCamera", mainCamera)("uiCamera", uiCamera); }
    void InstallBindings(Container& scene) override;

private:
    Ref<Camera> mainCamera, uiCamera;
};

}
