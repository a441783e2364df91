/*
 * Sends a burst of particles from one screen point to another and turns their deaths into the hits
 * that a flight reports. Set on the shaking component passes the points on to the emitter's
 * component, whose Show routine places source and target before it starts the burst. Births and
 * deaths come back through ParticleSystemCallbacks, and ParticleArrived makes pulses and hit
 * events out of the deaths. The first and the last hit can be told from several places, so didHit
 * and didEnd see to it that each goes out once.
 */
#include "game/ui/earning/ParticleFlight.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "game/ui/motion/BezierCurve.h"

namespace kivo {

KIVO_COMPONENT(UIParticlesSourceAndTarget)
KIVO_COMPONENT(ShakeOnParticleHit)

static constexpr float timeAfterEmitter = 0.5f;

void UIParticlesSourceAndTarget::Describe(Fields& f) {
    f("sourceParticleSystem", sourceParticleSystem)
        .Required()("source", source)
        .Required()("target", target)
        .Required();
    f("autoDestroy", autoDestroy)("_useBezierCurves", _useBezierCurves);
}

void UIParticlesSourceAndTarget::Start() {
    // Counted from Start: an emitter with a duration of 1.5 is destroyed after 2, which leaves its
    // last particles half a second to arrive.
    if (autoDestroy)
        Owner().DestroyAfter(sourceParticleSystem->duration + timeAfterEmitter);
}

void UIParticlesSourceAndTarget::Set(Vec3 sourceScreenPos, Vec3 targetScreenPos, std::vector<Vec3> bend) {
    StartRoutine(Show(sourceScreenPos, targetScreenPos, std::move(bend)));
}

void UIParticlesSourceAndTarget::Set(const Transform& sourceTransform, const Transform& targetTransform) {
    Set(Vec3(RectTransformUtils::GetRectAnchorScreenPosition(sourceTransform), 0),
        Vec3(RectTransformUtils::GetRectAnchorScreenPosition(targetTransform), 0));
}

// The cast is to a reference, so a transform that is no RectTransform throws std::bad_cast.
static Vec3 LocalPoint(const Transform& rect, Vec3 screen) {
    return Vec3(
        RectTransformUtils::ScreenPointToLocalPointInRectangle(dynamic_cast<const RectTransform&>(rect), screen), 0);
}

Routine UIParticlesSourceAndTarget::Show(Vec3 from, Vec3 to, std::vector<Vec3> bend) {
    // Kept off until both ends are placed, so that no particle is thrown from the old position.
    sourceParticleSystem->SetActive(false);
    co_await EndOfFrame(); // until then the canvas has no size

    // Each end is converted in the rectangle of its own parent, because SetLocalPosition counts
    // from there.
    const Vec3 start = LocalPoint(*source->Parent(), from), end = LocalPoint(*target->Parent(), to);
    source->SetLocalPosition(start);
    if (_useBezierCurves) {
        std::vector<Vec3> controlPoints{start};
        for (const Vec3& point : bend)
            controlPoints.push_back(LocalPoint(GetRect(), point));
        controlPoints.push_back(end);
        MoveTargetAlong(std::move(controlPoints));
    } else
        target->SetLocalPosition(end);
    co_await NextFrame();

    sourceParticleSystem->SetActive(true);
    sourceParticleSystem->Play();
    frameRateControl->BurstToHighFPS(sourceParticleSystem->duration + timeAfterEmitter);
}

void UIParticlesSourceAndTarget::MoveTargetAlong(std::vector<Vec3> controlPoints) {
    constexpr float leapTime = 0.2f, restTime = 1; // before the way and after it
    const std::vector<Vec3> path = BezierCurve::PointList3(controlPoints, 0.1f);
    // Slow at both ends, quickest half-way.
    const auto weight = [count = static_cast<float>(path.size())](std::size_t i) {
        // With 10 points the weight is 2 at i = 0 and 1.5 at i = 5, so the middle step takes three
        // quarters of the time of the first.
        return 2 + 0.5f * std::sin(-glm::pi<float>() * static_cast<float>(i) / count);
    };
    float sum = 0;
    for (std::size_t i = 0; i < path.size(); ++i)
        sum += weight(i);
    // The leap and the way together last as long as the emitter: a duration of 1.5 leaves 1.3 for
    // the way. Below 0.2 nothing is left, and the steps take no time.
    const float time = std::max(sourceParticleSystem->duration - leapTime, 0.0f);

    target->SetLocalPosition(path.front());
    TweenSequence way = Tween::Sequence().Interval(leapTime);
    // Dividing by the sum makes the steps add up to time, however many points there are. The first
    // step leads to the point where the target already stands, so it only lengthens the wait.
    for (std::size_t i = 0; i < path.size(); ++i)
        way.Append(Tween::LocalMove(target, path[i], time * weight(i) / sum).Ease(Ease::Linear));
    way.Interval(restTime);
}

// --- the flight

void ShakeOnParticleHit::Describe(Fields& f) {
    f("sourceAndTarget", sourceAndTarget).Required()("particleSystemCallbacks", particleSystemCallbacks).Required();
    f("_workOnParticleSystemCallbacks", _workOnParticleSystemCallbacks)("_minWigglePosOffset", _minWigglePosOffset);
    f("_maxWigglePosOffset", _maxWigglePosOffset)("_moveTimeAwayFromMiddle", _moveTimeAwayFromMiddle);
    f("_moveTimeBackToMiddle", _moveTimeBackToMiddle)("_easeAwayFromMiddle", _easeAwayFromMiddle);
    f("_easeBackToMiddle", _easeBackToMiddle)("_delayBetweenHitsWiggle", _delayBetweenHitsWiggle);
}

void ShakeOnParticleHit::Awake() {
    particleSystemCallbacks->OnParticleBirth.Subscribe(this, [this] { OnParticleSpawned.Raise(); });
    particleSystemCallbacks->OnParticleDeath.Subscribe(this, &ShakeOnParticleHit::ParticleArrived);
}

// Set has to be called before this runs. Without scaleOnHit, _targetRt stays empty and
// PositionWiggle does nothing.
void ShakeOnParticleHit::Start() {
    if (!scaleOnHit)
        return;
    _targetRt = dynamic_cast<RectTransform*>(scaleOnHit.Get());
    if (!_targetRt)
        return;
    Tween::Complete(_targetRt); // another flight may be shaking it just now
    // Read after running tweens were brought to their end; otherwise a spot in the middle of a
    // wiggle would be taken for the place of rest, and later wiggles would return there.
    _originalPos = _targetRt->AnchoredPosition();
}

Ref<IEarningAnimation> ShakeOnParticleHit::Instantiate() {
    return _instantiator->Instantiate(Ref<SceneObject>(&Owner()))->GetComponent<IEarningAnimation>();
}

void ShakeOnParticleHit::Set(Vec3 sourcePos, Vec3 targetPos, const Ref<Transform>& scaleTransform,
                             const std::vector<Vec3>& bezierCurvePointsList) {
    // Marks that reports are owed from now on. An object that only serves to make copies never
    // gets here and is destroyed silently.
    flying = true;
    sourceAndTarget->Set(sourcePos, targetPos, bezierCurvePointsList);
    scaleOnHit = scaleTransform;
}

void ShakeOnParticleHit::Set(const Transform& sourceTransform, const Transform& targetTransform,
                             const Ref<Transform>& scaleTransform) {
    flying = true;
    sourceAndTarget->Set(sourceTransform, targetTransform);
    scaleOnHit = scaleTransform;
}

void ShakeOnParticleHit::ParticleArrived() {
    if (_workOnParticleSystemCallbacks)
        ScalePulse();
    TellFirstHit();
    // One particle can be both the first and the last hit. If the system is not over yet, Update
    // looks again in later frames.
    if (particleSystemCallbacks->IsOver())
        TellLastHit();
    OnParticleHit.Raise();
}

void ShakeOnParticleHit::Update() {
    // The emitter may go on for a while after the last hit.
    if (didHit && !didEnd && particleSystemCallbacks->IsOver())
        TellLastHit();
}

void ShakeOnParticleHit::TellFirstHit() {
    // The flag is set before the event is raised, so a listener that ends the flight does not
    // cause a second report.
    if (!std::exchange(didHit, true))
        OnFirstParticleHit.Raise();
}
void ShakeOnParticleHit::TellLastHit() {
    if (!std::exchange(didEnd, true))
        OnLastParticleHit.Raise();
}

void ShakeOnParticleHit::OnDestroy() {
    if (!flying)
        return;
    TellFirstHit(); // a counter may be waiting for it
    TellLastHit();
}

void ShakeOnParticleHit::ScalePulse() {
    // Hits at 0, 0.04 and 0.11 give two pulses, as the second comes within 0.1 of the first.
    // PositionWiggle shares lastHitTime, so either movement also holds back the other.
    if (!scaleOnHit || Time::Now() < lastHitTime + DELAY_BETWEEN_HITS_SCALE)
        return;
    lastHitTime = Time::Now();
    // A pulse lasts 0.05 + 0.07 = 0.12, longer than the delay of 0.1, so the previous one may
    // still run. The new one starts from the scale it finds and ends at 1, which is taken as the
    // scale at rest.
    pulse.Kill(); // and nothing else: the icon may be turning
    pulse = Tween::Sequence()
                .Append(Tween::Scale(scaleOnHit, 1.07f, 0.05f).Ease(Ease::OutSine))
                .Append(Tween::Scale(scaleOnHit, 1, 0.07f).Ease(Ease::OutSine))
                .LinkTo(scaleOnHit);
    OnTargetScaled.Raise();
}

void ShakeOnParticleHit::PositionWiggle() {
    if (!_targetRt || Time::Now() < lastHitTime + _delayBetweenHitsWiggle)
        return;
    lastHitTime = Time::Now();
    wiggle.Kill();
    Random& random = Random::Shared();
    Vec2 aside(random.Range(-1.0f, 1.0f), random.Range(-1.0f, 1.0f));
    // Normalizing leaves only the direction of the random point; one too close to zero has none
    // and gives no movement. The distance comes from the next line: with limits of 5 and 15, a
    // Value of 0.5 gives 10.
    aside = glm::length(aside) > 1e-5f ? glm::normalize(aside) : Vec2(0);
    aside *= glm::mix(_minWigglePosOffset, _maxWigglePosOffset, random.Value());
    // Both moves are measured from _originalPos and not from the present position, so wiggles that
    // are cut short do not add up and carry the goal away.
    wiggle =
        Tween::Sequence()
            .Append(Tween::AnchoredPosition(_targetRt, _originalPos + aside, _moveTimeAwayFromMiddle)
                        .Ease(_easeAwayFromMiddle))
            .Append(Tween::AnchoredPosition(_targetRt, _originalPos, _moveTimeBackToMiddle).Ease(_easeBackToMiddle))
            .LinkTo(_targetRt);
    OnTargetScaled.Raise();
}

}
