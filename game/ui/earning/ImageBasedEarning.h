#pragma once
#include "engine/core/Templates.h"
#include "engine/draw/Particles.h"
#include "engine/sound/AudioClip.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/ui/earning/IEarning.h"

namespace kivo {

// How a single picture flies, each curve over the whole flight from 0 to 1.
class ImageBasedEarningConfig : public Asset {
public:
    static constexpr char resource[] = "ImageBasedEarningConfig";
    void Describe(Fields& f) override;
    Curve PositionByTime; // 0 the start, 1 the end; it may swing past both
    Curve ScaleByTime, AlphaByTime;
};

// One picture that appears, flies to a point of the window and bursts there.
class ImageBasedEarning : public KivoBehaviour, public IEarningAnimation {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void OnDestroy() override;

    Ref<IEarningAnimation> Instantiate() override;
    void SetImgSprite(std::shared_ptr<Sprite> sprite) { image->SetSprite(std::move(sprite)); }
    void Show(Vec3 sourceScreenPos, Vec3 targetScreenPos, Callback<> onHit = {}, Callback<> onDone = {});
    void Set(Vec3 source, Vec3 target, const Ref<Transform>&, const std::vector<Vec3>&) override {
        Show(source, target);
    }
    void PositionWiggle() override {}
    void ScalePulse() override {}

private:
    Routine Fly(Vec3 from, Vec3 to);
    void Pose(Vec3 start, Vec3 offset, Vec3 startScale, float time);
    void Land();
    void Finish();

    Container* _instantiator = nullptr;
    IFrameRateControl* frameRateControl = nullptr;
    ImageBasedEarningConfig* _config = nullptr;
    Ref<CanvasGroup> canvasGroup;
    Ref<ParticleSystem> hitParticleSystem;
    std::shared_ptr<AudioClip> fadeInClip, fadeInGlitterClip, fadeOutClip;
    Ref<Image> image;
    bool _fast = false;

    Callback<> onHit, onDone;
    bool flying = false, landed = false, finished = false;
};

}
