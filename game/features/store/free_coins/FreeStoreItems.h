/*
 * Declares the store's free offers and the mark for a waiting gift. FreeStoreItem owns the button,
 * the veil and the countdown, and asks its derived classes whether the offer can be had, how long
 * it will take and what a click does. Both offers share the reward record that the base injects.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/store/free_coins/FreeRewardsInfoRepresentation.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/ui/earning/RewardFlights.h"

namespace kivo {

class CanvasGroup;

// Something of the store that costs nothing. While it can't be had, a veil with a countdown lies over it.
class FreeStoreItem : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;

protected:
    // RefreshTime asks this every few frames and after changes, so it should stay cheap and free
    // of side effects; RemainingTime is asked only when this is false.
    virtual bool CanClaim() const = 0;
    virtual TimeSpan RemainingTime() const = 0;
    virtual void Claim() = 0;
    void RefreshTime();

    Container* scene = nullptr;
    FreeRewardsInfoRepresentation* _freeRewardsInfoRepresentation = nullptr;
    Ref<Button> _claimButton;

private:
    Ref<Text> _timerText;
    Ref<CanvasGroup> _unclaimableFade;
    // The state the veil has or is fading towards, not what is visible at the moment; RefreshTime
    // compares with it to find a change.
    bool _fadeShown = false;
};

// The gift of the period: it shows the amounts of the current or the next period and flies what
// the server grants to the counters.
class FreeRewardStoreItem : public FreeStoreItem {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;
    // A claim may still be unanswered when the item goes; without this the holds taken in Claim
    // would have nobody to give them back.
    void OnDestroy() override { flights.Release(); }

private:
    bool CanClaim() const override { return _freeRewardsInfoRepresentation->CanClaim(); }
    TimeSpan RemainingTime() const override { return _freeRewardsInfoRepresentation->GetTimeToReset(); }
    void Claim() override;
    void RefreshUI();
    void ShowEarnings(const FreeRewardsInfoRepresentation::ClaimFreeRewardRes& answer);
    void EndClaim();

    Ref<SceneObject> _coins, _charges;
    Ref<Text> _coinsRewardText, _chargesRewardText;
    // The first blocks a second claim until the answer; the second tells whose amounts are on
    // view, so Update notices when the period turns.
    bool _waitingForClaimResponse = false, _showsNext = false;
    RewardFlights flights;
};

class WatchAdForRewardStoreItem : public FreeStoreItem {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void Set(const std::string& analyticsOrigin) {
        _analyticsLocationId = analyticsOrigin + "/WatchAdForRewardStoreItem";
    }

private:
    // Comparing with exactly zero is enough, since RemainingTimeForAd never goes below it.
    bool CanClaim() const override { return RemainingTime() == TimeSpan(); }
    TimeSpan RemainingTime() const override;
    void Claim() override;

    Ref<Text> _rewardCoinsText;
    bool openStoreIfDisconnectedDuringAd = false;
    std::string _analyticsLocationId;
};

// A mark on a button of the store while the free reward waits there.
class FreeRewardsClaimableIndicator : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Start() override;

private:
    Container* scene = nullptr;
    Ref<SceneObject> indicator;
};

}
