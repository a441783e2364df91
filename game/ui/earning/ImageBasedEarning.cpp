/*
 * Flies one picture from one screen point to another and sets off a particle burst where it lands.
 * Show keeps the two callbacks and starts Fly, whose tween sequence runs Pose along the way, then
 * Land, then waits for the burst and ends with Finish, which destroys the object. The flags
 * flying, landed and finished record how far this has got, so that OnDestroy can still send the
 * reports that are owed.
 */
#include "game/ui/earning/ImageBasedEarning.h"
#include "engine/motion/Tween.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_ASSET(ImageBasedEarningConfig)
KIVO_COMPONENT(ImageBasedEarning)

void ImageBasedEarningConfig::Describe(Fields& f) {
    f("PositionByTime", PositionByTime).Required()("ScaleByTime", ScaleByTime).Required()("AlphaByTime", AlphaByTime);
}

void ImageBasedEarning::Describe(Fields& f) {
    f("canvasGroup", canvasGroup).Required()("hitParticleSystem", hitParticleSystem).Required();
    f("fadeInClip", fadeInClip)("fadeInGlitterClip", fadeInGlitterClip)("fadeOutClip", fadeOutClip);
    f("image", image).Required()("_fast", _fast);
}

void ImageBasedEarning::Inject(Container& c) {
    _instantiator = &c;
    c(_config, frameRateControl);
}

void ImageBasedEarning::Awake() {
    hitParticleSystem->SetActive(false);
}

Ref<IEarningAnimation> ImageBasedEarning::Instantiate() {
    return _instantiator->Instantiate(Ref<SceneObject>(&Owner()))->GetComponent<IEarningAnimation>();
}

void ImageBasedEarning::Show(Vec3 sourceScreenPos, Vec3 targetScreenPos, Callback<> hit, Callback<> done) {
    onHit = std::move(hit);
    onDone = std::move(done);
    flying = true;
    StartRoutine(Fly(sourceScreenPos, targetScreenPos));
}

static void Play(const std::shared_ptr<AudioClip>& clip) {
    if (clip)
        SoundManager2D::playOneShotSound(clip);
}

Routine ImageBasedEarning::Fly(Vec3 from, Vec3 to) {
    canvasGroup->alpha = 0;
    co_await NextFrame(); // until then the canvas has no size
    const Vec3 start(RectTransformUtils::ScreenPointToLocalPointInRectangle(GetRect(), from), 0);
    const Vec3 offset = Vec3(RectTransformUtils::ScreenPointToLocalPointInRectangle(GetRect(), to), 0) - start;
    co_await NextFrame();

    const float pace = _fast ? 0.5f : 1;
    const Vec3 startScale = canvasGroup->GetTransform().LocalScale();
    canvasGroup->GetTransform().SetLocalPosition(start);
    Tween::Sequence()
        .Call(this, [this] { Play(fadeInClip); })
        .Append(Tween::Progress([this, start, offset, startScale](float t) { Pose(start, offset, startScale, t); },
                                2 * pace, *this))
        .Call(this, &ImageBasedEarning::Land)
        .Interval(hitParticleSystem->duration)
        .LinkTo(*this)
        .OnComplete(this, &ImageBasedEarning::Finish);
    // This delay is not multiplied by pace: the glitter sound comes a quarter of the way into a
    // normal flight of 2, but half-way through a fast one of 1.
    RunAfter(0.5f, [this] { Play(fadeInGlitterClip); });
    OnParticleSpawned.Raise();
    frameRateControl->BurstToHighFPS(4 * pace);
}

void ImageBasedEarning::Pose(Vec3 start, Vec3 offset, Vec3 startScale, float time) {
    Transform& picture = canvasGroup->GetTransform();
    canvasGroup->alpha = _config->AlphaByTime.Evaluate(time);
    // From a start of 100 with an offset of 200, a curve value of 1.1 gives 320, which is 20 past
    // the goal.
    picture.SetLocalPosition(start + offset * _config->PositionByTime.Evaluate(time));
    picture.SetLocalScale(startScale * _config->ScaleByTime.Evaluate(time));
}

void ImageBasedEarning::Land() {
    landed = true;
    OnFirstParticleHit.Raise();
    OnParticleHit.Raise();
    Play(fadeOutClip);
    // Taken from the picture and not from the target, so the burst sits where the position curve
    // has really left it.
    hitParticleSystem->GetTransform().SetPosition(canvasGroup->GetTransform().Position());
    hitParticleSystem->SetActive(true);
    onHit();
}

void ImageBasedEarning::Finish() {
    // Set before Destroy, or OnDestroy would report the last hit again.
    finished = true;
    OnLastParticleHit.Raise();
    OnParticleHit.Raise();
    onDone();
    Owner().Destroy();
}

void ImageBasedEarning::OnDestroy() {
    // An object that was never shown, such as the one that is only copied, owes no reports.
    if (!flying || finished)
        return;
    if (!landed) { // a counter may be waiting for it
        OnFirstParticleHit.Raise();
        onHit();
    }
    OnLastParticleHit.Raise();
    onDone();
}

}
