/*
 * Sends copies of an animation between a point of the window and a counter, and lets a paused
 * counter count up or down when the first piece arrives. PlayEarning and PlaySpending both fill a
 * Flight and hand it to Play, whose event handlers share it until the animation is done. Counters
 * register themselves and may vanish in mid-flight, so each handler tests its reference again.
 * _paused remembers which counters still have to be given back their real amount.
 */
#include "game/ui/earning/EarningAnimatorManager.h"
#include "engine/motion/Tween.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

// countingTime sets both the count and the frame rate burst that goes with it, so a change reaches
// both.
static constexpr float flightBurst = 2, countingTime = 0.75f;

// PlayEarning and PlaySpending fill this by position, so a field added or moved here has to be
// added or moved in both.
struct EarningAnimatorManager::Flight {
    EarningKind* kind;
    std::int64_t change; // of the counter; below zero when something is spent
    int totalEarned = 0;
    Ref<IEarningTarget> counter;
    Ref<IEarningAnimation> original; // the copy that flies holds the flight
    Callback<> onDone, onLastHit;
    bool unpause, playSounds, earning;
};

void EarningAnimatorManager::Inject(Container& c) {
    _container = &c;
    c(_frameRateControl, _hapticFeedbackUniversal);
}

void EarningAnimatorManager::PlayEarning(Earning e) {
    auto flight = std::make_shared<Flight>(Flight{e.earningKind, e.count, e.totalEarnedCount, e.forceTarget,
                                                  e.animationToUse, std::move(e.onDone), std::move(e.onLastParticleHit),
                                                  e.unpauseAfterAnim, e.playSounds, true});
    Play(std::move(flight), e.sourceScreenPosition, e.bezierCurve);
}

void EarningAnimatorManager::PlaySpending(Spending s) {
    // The count comes in positive and is stored negated: spending 120 gives a change of -120. The
    // limit plays no part here, so totalEarned is 0.
    auto flight = std::make_shared<Flight>(Flight{s.earningKind,
                                                  -s.count,
                                                  0,
                                                  s.forceSource,
                                                  s.animationToUse,
                                                  std::move(s.onDone),
                                                  {},
                                                  s.unpauseAfterAnim,
                                                  s.playSounds,
                                                  false});
    Play(std::move(flight), s.targetScreenPosition, s.bezierCurve);
}

void EarningAnimatorManager::Play(std::shared_ptr<Flight> flight, Vec2 otherEnd, const std::vector<Vec3>& bend) {
    // A counter or animation named by the caller wins; the kind's own fill the gaps.
    if (!flight->counter)
        flight->counter = GetCurrentTargetForEarning(flight->kind);
    if (const auto usual = _defaultAnimations.find(flight->kind);
        !flight->original && usual != _defaultAnimations.end())
        flight->original = usual->second;
    if (!flight->original)
        return LogUtil::LogError("No animation provided or default animation specified for EarningKind " +
                                 flight->kind->Name() + "!");
    if (!flight->counter) { // whoever waits for the end must not wait for ever
        LogUtil::LogWarning("Nothing on the screen counts " + flight->kind->Name() + ", so none fly");
        Finish(*flight);
        flight->onLastHit();
        return;
    }

    // The copy comes from the animation's own Instantiate and not from the container, so the
    // original is given its dependencies first.
    if (auto* original = dynamic_cast<Component*>(flight->original.Raw()))
        original->Inject(*_container);
    const Ref<IEarningAnimation> copy = flight->original->Instantiate();
    IEarningAnimation& animation = *copy;
    IEarningTarget& counter = *flight->counter;
    // The handlers are attached before Set hands over the end points, so that no event of the
    // flight is missed. They hold the Flight by shared pointer, as it has to outlive this call.
    animation.OnParticleHit.Subscribe(this, [this, flight, &animation] { PieceArrived(*flight, animation); });
    animation.OnParticleSpawned.Subscribe(this, [flight] {
        if (flight->counter)
            flight->counter->OnParticleSpawned(flight->playSounds);
    });
    animation.OnTargetScaled.Subscribe(this, [flight] {
        if (flight->counter)
            flight->counter->OnTargetScaled(flight->playSounds);
    });
    animation.OnFirstParticleHit.Subscribe(this, [this, flight] { FirstPieceArrived(flight); });
    animation.OnLastParticleHit.Subscribe(this, [flight] {
        if (flight->counter)
            flight->counter->OnLastParticleHit(flight->playSounds);
        flight->onLastHit();
    });

    _frameRateControl->BurstToHighFPS(flightBurst);
    counter.OnAnimationStart(flight->playSounds);
    const Vec3 atCounter(RectTransformUtils::GetRectAnchorScreenPosition(*counter.AnimationTarget()), 0);
    // Earning flies to the counter and may scale it; spending flies away from it, so no scale
    // target is passed.
    if (flight->earning)
        animation.Set(Vec3(otherEnd, 0), atCounter, counter.ScaleTarget(), bend);
    else
        animation.Set(atCounter, Vec3(otherEnd, 0), nullptr, bend);
}

void EarningAnimatorManager::PieceArrived(const Flight& flight, IEarningAnimation& animation) {
    if (!flight.counter)
        return;
    bool accepted = true;
    if (flight.earning && flight.kind->HasLimit()) {
        // Refuses pieces when the counter is full and the limit cut off a part of the earning.
        // With a limit of 5, 5 showing, and 2 credited of 4 earned, the pieces wiggle; with 4
        // credited of 4 they are accepted. A totalEarned of 0 accepts them too, since the change
        // is not below it.
        accepted = flight.counter->VisibleCurrency() < flight.kind->Limit() || flight.change >= flight.totalEarned;
        if (accepted)
            animation.ScalePulse();
        else
            animation.PositionWiggle();
    }
    flight.counter->OnParticleHit(accepted, flight.playSounds);
    if (flight.earning && accepted && flight.playSounds && flight.kind->HapticFeedbackUponParticleHit)
        _hapticFeedbackUniversal->Vibrate(ImpactFeedbackStyle::Light);
}

void EarningAnimatorManager::FirstPieceArrived(const std::shared_ptr<Flight>& flight) {
    const Ref<IEarningTarget> counter = flight->counter;
    // Has to come before Paused and VisibleCurrency are read: both may change when the earlier
    // count ends. If that one was heading for 150, a change of 250 must end at 400 and not start
    // from a number in between.
    if (counter)
        Tween::Complete(counter); // an earlier flight that is still being counted
    // A counter that is not paused shows the real amount already, so there is nothing to count.
    if (!counter || !counter->Paused())
        Finish(*flight);
    else {
        _frameRateControl->BurstToHighFPS(countingTime);
        // The change is signed, so a spending counts down: 500 with -120 ends at 380.
        const std::int64_t end = counter->VisibleCurrency() + flight->change;
        const auto show = [counter](std::int64_t amount) {
            if (counter && counter->Paused()) // else it shows the real amount already, or has gone
                counter->SetVisibleCurrency(amount);
        };
        // The start is captured by value, because show overwrites VisibleCurrency while the tween
        // runs. The tag is what Tween::Complete above finds this count by.
        Tween::To([start = counter->VisibleCurrency()] { return start; }, show, end, countingTime, this)
            .Tag(counter)
            .Ease(Ease::OutSine)
            .OnComplete(this, [this, flight] { Finish(*flight); });
    }
    if (counter)
        counter->OnFirstParticleHit(flight->playSounds);
}

void EarningAnimatorManager::Finish(const Flight& flight) {
    // Unpausing comes first, so onDone meets a counter that shows its real amount.
    if (flight.unpause)
        Unpause(flight.kind, flight.counter);
    flight.onDone();
}

// --- counters

void EarningAnimatorManager::TogglePause(EarningKind* earningKind, bool paused, std::int64_t visibleCurrencyToAdd) {
    const Ref<IEarningTarget> counter = GetCurrentTargetForEarning(earningKind);
    if (!paused)
        Unpause(earningKind, counter);
    else if (counter)
        _paused.push_back(counter);
    if (!counter)
        return;
    // SetPaused(false) overwrites the visible amount with the real one, so the addition has to
    // follow it. Pausing at 100 with -30 shows 70 until the counter is unpaused.
    counter->SetPaused(paused);
    counter->SetVisibleCurrency(counter->VisibleCurrency() + visibleCurrencyToAdd);
}

// What was paused may not be the present counter any more: a dialog with one of its own has opened, or the menu was
// switched off. It gets its amount back all the same.
void EarningAnimatorManager::Unpause(const EarningKind* earningKind, const Ref<IEarningTarget>& counter) {
    if (counter && counter->Paused())
        counter->SetPaused(false);
    // Targets that have gone are dropped first, as the search by kind below dereferences what is
    // left.
    std::erase_if(_paused, [](const Ref<IEarningTarget>& target) { return !target; });
    // The given counter is preferred; failing that, the one of this kind that was paused first.
    // One entry is taken per call.
    auto found = std::find(_paused.begin(), _paused.end(), counter);
    if (found == _paused.end())
        found = std::find_if(_paused.begin(), _paused.end(), [earningKind](const Ref<IEarningTarget>& target) {
            return target->EarningKind() == earningKind;
        });
    if (found == _paused.end())
        return;
    // Copied because erase invalidates the iterator. The list is up to date before SetPaused
    // raises its event, whose listeners may come back here.
    const Ref<IEarningTarget> waiting = *found;
    _paused.erase(found);
    if (waiting != counter)
        waiting->SetPaused(false);
}

void EarningAnimatorManager::ToggleDefaultTarget(EarningKind* earningKind, bool shown, Callback<> completed) {
    // The first match takes the callback and returns, so it is moved from once at most.
    for (const Ref<EarningDefaultTarget>& target : _defaultTargets)
        if (target && target->Target()->EarningKind() == earningKind)
            return shown ? target->Show(std::move(completed)) : target->HideAnimation(std::move(completed));
    LogUtil::LogError("Default target requested but not found for " + earningKind->Name() + "!");
    // Called even without a target, so that a caller waiting for the end can go on.
    completed();
}

Ref<IEarningTarget> EarningAnimatorManager::GetCurrentTargetForEarning(const EarningKind* earningKind) const {
    // Searched from the back: a dialog's counter hides the menu's while it is enabled, and the
    // menu's is found again once RemoveTarget has taken the other out.
    for (auto target = _knownTargets.rbegin(); target != _knownTargets.rend(); ++target)
        if (*target && (*target)->EarningKind() == earningKind)
            return *target;
    return {};
}

void EarningAnimatorManager::RemoveTarget(const IEarningTarget* target) {
    std::erase_if(_knownTargets, [target](const Ref<IEarningTarget>& known) { return known.Raw() == target; });
}

void EarningAnimatorManager::RemoveDefaultTarget(const EarningDefaultTarget* target) {
    std::erase_if(_defaultTargets, [target](const Ref<EarningDefaultTarget>& known) { return known.Raw() == target; });
}

void EarningAnimatorManager::AddDefaultAnimation(EarningKind* earningKind, Ref<IEarningAnimation> earningAnimation) {
    // Replaces an earlier entry. The key is the kind's address, so the kind has to outlive this
    // manager.
    _defaultAnimations[earningKind] = std::move(earningAnimation);
}

}
