/*
 * Declares the menu component that shows the hourly bonus and lets the player claim it.
 * ClaimHourlyReward and RefreshState are open to other code, while the private steps build the
 * bars, show the wait and animate what was won. Coins and charges have a routine each.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/features/rewards/hourly_bonus/HourlyBonusClaim.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/ui/earning/RewardFlights.h"

namespace kivo {

// Named here through pointers and Refs, so declarations are enough; a source file that uses their
// members needs the full headers. RewardFlights is held by value and must be included.
class BurstRotationAnimator;
class ChargesManager;
class DialogManager;
class KivoFillableImage;
class TutorialState;
class WatchAdEarnCoinsDialog;

// The menu's button of the hourly bonus: a bar for each stage, and the time to the next reward or the way to it.
class HourlyBonusInfoUI : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

    // The reward flies from the origin, or from the button.
    void ClaimHourlyReward(bool multiplyReward, Ref<Transform> animationOrigin = {}, Callback<> onClaimComplete = {},
                           Callback<> onFail = {});
    void RefreshState();

private:
    void BuildBars();
    void ShowWait(TimeSpan left);
    void SetProgressBar();
    void ClaimClicked();
    void WaitingForNextHourlyClicked();
    void EndClaim();
    // Parameters come by value because a coroutine goes on after the call that started it, when a
    // reference might already dangle.
    Routine AnimateCoins(bool multiplied, Vec2 from, std::int64_t coins);
    Routine AnimateCharges(bool multiplied, Vec2 from, int earned, int added);

    Container* instantiator = nullptr;
    BonusInfoRepresentation* bonus = nullptr;
    HourlyBonusClaim* claim = nullptr;
    ChargesManager* chargesManager = nullptr;
    TutorialState* tutorialState = nullptr;
    Ref<DialogManager> dialogManager;
    RewardFlights flights;

    float DelayBetweenDoubleEarningSecs = 0.8f, WindowHideTimeSecs = 1.2f, InitialChargesDelaySecs = 0.3f;
    Color progressBarColorTarget{1, 0.45490196f, 0, 1};
    Ref<SceneObject> claimPanel, nextRewardPanel, coinRewardContainer, chargesTag, progressBarTemplate, coinsIcon;
    Ref<Button> claimButton, waitingButton;
    Ref<Text> spinRewardTimerText, coinText, chargesText, coinRewardTimerText;
    Ref<Image> glowImage;
    Ref<BurstRotationAnimator> wheelIcon;

    std::vector<Ref<KivoFillableImage>> bars;
    Ref<WatchAdEarnCoinsDialog> advertOffer;
    // Starts at -1, which no count of zero or more seconds can equal.
    std::int64_t lastTotalSeconds = -1;
    bool waiting = false, claiming = false;
};

}
