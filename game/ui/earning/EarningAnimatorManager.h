#pragma once
#include "game/foundation/device/FrameRateControl.h"
#include "game/foundation/device/Haptics.h"
#include "game/ui/earning/EarningTarget.h"

namespace kivo {

// Something earned, on its way from a point of the window to the counter of its kind.
struct Earning {
    EarningKind* earningKind;
    std::int64_t count;
    Vec2 sourceScreenPosition;
    Callback<> onDone = {};                     // when the first piece arrives, or the paused counter has counted
    Ref<IEarningAnimation> animationToUse = {}; // none: the kind's own
    bool unpauseAfterAnim = false;
    int totalEarnedCount = 0; // with a limit: what was earned before it cut off a part
    Callback<> onLastParticleHit = {};
    std::vector<Vec3> bezierCurve = {}; // points of the window
    bool playSounds = true;
    Ref<IEarningTarget> forceTarget = {}; // instead of the kind's counter
};

// The way back: from the counter to where something is paid.
struct Spending {
    EarningKind* earningKind;
    std::int64_t count;
    Vec2 targetScreenPosition;
    Callback<> onDone = {};
    Ref<IEarningAnimation> animationToUse = {};
    bool unpauseAfterAnim = false;
    std::vector<Vec3> bezierCurve = {};
    bool playSounds = true;
    Ref<IEarningTarget> forceSource = {};
};

// Flies what is earned and spent in a scene.
//
//   earnings->TogglePause(&kinds->Coins, true);              // before the server is asked: its answer shows later
//   earnings->PlayEarning({.earningKind = &kinds->Coins, .count = 250, .sourceScreenPosition = button,
//                          .onDone = {this, &Dialog::Close}, .unpauseAfterAnim = true});
//   earnings->TogglePause(&kinds->Coins, false);             // or, after a failure
class EarningAnimatorManager : public Mortal {
public:
    void Inject(Container& c);

    void PlayEarning(Earning earning);
    void PlaySpending(Spending spending);

    // On the kind's present counter, if there is one.
    void TogglePause(EarningKind* earningKind, bool paused, std::int64_t visibleCurrencyToAdd = 0);
    void ToggleDefaultTarget(EarningKind* earningKind, bool shown, Callback<> completed = {});
    Ref<IEarningTarget> GetCurrentTargetForEarning(const EarningKind* earningKind) const; // the one enabled last

    void AddDefaultAnimation(EarningKind* earningKind, Ref<IEarningAnimation> earningAnimation);

    // --- for the counters themselves
    void AddTarget(Ref<IEarningTarget> target) { _knownTargets.push_back(std::move(target)); }
    void RemoveTarget(const IEarningTarget* target);
    void AddDefaultTarget(Ref<EarningDefaultTarget> target) { _defaultTargets.push_back(std::move(target)); }
    void RemoveDefaultTarget(const EarningDefaultTarget* target);

private:
    struct Flight;
    void Play(std::shared_ptr<Flight> flight, Vec2 otherEnd, const std::vector<Vec3>& bend);
    void PieceArrived(const Flight& flight, IEarningAnimation& animation);
    void FirstPieceArrived(const std::shared_ptr<Flight>& flight);
    void Finish(const Flight& flight);
    void Unpause(const EarningKind* earningKind, const Ref<IEarningTarget>& counter);

    Container* _container = nullptr;
    IFrameRateControl* _frameRateControl = nullptr;
    HapticFeedbackUniversal* _hapticFeedbackUniversal = nullptr;
    std::vector<Ref<IEarningTarget>> _knownTargets, _paused; // in the order of enabling, of pausing
    std::vector<Ref<EarningDefaultTarget>> _defaultTargets;
    std::unordered_map<const EarningKind*, Ref<IEarningAnimation>> _defaultAnimations;
};

}
