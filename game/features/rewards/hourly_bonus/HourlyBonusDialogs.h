#pragma once
#include "engine/core/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

class BonusInfoRepresentation;
class HourlyBonusClaim;
class WaitForAdManager;
class WatchAdEarnCoinsManager;

// The bonus as it is, or more of it for an advert. Who leaves without choosing gets it as it is.
class HourlyBonusDialog : public KivoBehaviour {
public:
    // Multiplied? From where it flies, and what follows a success and a failure.
    using ClaimDelegate = Callback<bool, Ref<Transform>, Callback<>, Callback<>>;

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    void Set(std::int64_t coins, int charges, double multiplier, ClaimDelegate newOnClaim);

private:
    void TryClaimReward(bool multiply, const Ref<Button>& origin);
    void ClaimMultipliedClicked();
    void EnableButtons(bool enabled);

    Ref<IDialog> dialog;
    WaitForAdManager* waitForAdManager = nullptr;
    HourlyBonusClaim* claim = nullptr;
    std::string analyticsOrigin;
    Ref<Button> claimButton, claimDoubleButton;
    Ref<Text> normalCoinsText, normalChargesText, multipliedCoinsText, multipliedChargesText, multipliedButtonText;

    ClaimDelegate onClaim;
    bool claimedReward = false;
};

// While the bonus isn't ready: a few coins for an advert.
class WatchAdEarnCoinsDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void Update() override;

    void SetTimerText(TimeSpan left);
    void SetEarningAnimatorSource(Ref<Transform> source) { earningSourceOverride = std::move(source); }
    void ShowAsWatchAdEarnChips(); // without a word of the bonus

private:
    void WatchClicked();
    void Watched();

    Ref<IDialog> dialog;
    WaitForAdManager* waitForAdManager = nullptr;
    WatchAdEarnCoinsManager* watchAdEarnCoinsManager = nullptr;
    BonusInfoRepresentation* bonus = nullptr;
    Ref<SceneObject> adAvailableSection, noAdSection, bonusSection, noTimerSection;
    Ref<Text> waitingTimerText, coinsRewardText;
    Ref<Button> adButton, noAdButton;
    Ref<Transform> earningSourceOverride;
    bool isWatching = false;
};

}
