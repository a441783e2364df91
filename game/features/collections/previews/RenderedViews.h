#pragma once
#include "engine/ui/Image.h"
#include "game/features/collections/previews/RenderRoot.h"
#include "game/ui/rewards/RewardServices.h"

namespace kivo {

// Shows one picture of a model, taken once the view is on the screen and has its size.
class StillView : public IRewardPicture {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void LateUpdate() override;

protected:
    void Renew() { wanted = true; }
    virtual void Order(int width, int height, StillRenderer::OnRenderDoneHandler onDone) = 0;

private:
    Ref<RawImage> targetImage; // none: the one beside it
    bool AutoSize = true, wanted = false;
    int SizeWidth = 128, SizeHeight = 128, orders = 0;
};

// Films a model into the image beside it. Of several on the screen only the one that came last moves.
class LiveView : public KivoBehaviour {
public:
    void Inject(Container& c) override { container = &c; }
    void OnEnable() override { shown.push_back(this); }
    void OnDisable() override { std::erase(shown, this); }
    void LateUpdate() override;
    void OnDestroy() override;

protected:
    RenderRoot& Studio(const std::string& resource); // made on first use; a new picture follows
    virtual void Move() {}

private:
    static inline std::vector<LiveView*> shown;
    Container* container = nullptr;
    Ref<RenderRoot> root;
    std::shared_ptr<Texture> film;
    bool changed = false;
};

}
