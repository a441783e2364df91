/*
 * Runs two dialogs around the hourly bonus. The first offers it plain or multiplied: both buttons
 * and the closing of the dialog end in TryClaimReward, where the first to arrive decides, and the
 * delegate given to Set does the claiming. The second offers coins for an advert while the bonus
 * is awaited, and closes itself when the bonus is ready. Adverts run through WaitForAdManager,
 * whose callbacks carry on from there.
 */
#include "game/features/rewards/hourly_bonus/HourlyBonusDialogs.h"
#include "game/features/adverts/rewarded/WaitForAdManager.h"
#include "game/features/rewards/hourly_bonus/HourlyBonusClaim.h"
#include "game/features/store/free_coins/WatchAdEarnCoinsManager.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/Translator.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

KIVO_COMPONENT(HourlyBonusDialog)
KIVO_COMPONENT(WatchAdEarnCoinsDialog)

void HourlyBonusDialog::Describe(Fields& f) {
    f("analyticsOrigin", analyticsOrigin)("claimButton", claimButton)("claimDoubleButton", claimDoubleButton)
        .Required();
    f("normalCoinsText", normalCoinsText)("normalChargesText", normalChargesText);
    f("multipliedCoinsText", multipliedCoinsText)("multipliedChargesText", multipliedChargesText);
    f("multipliedButtonText", multipliedButtonText).Required();
}

void HourlyBonusDialog::Inject(Container& c) {
    c(dialog, waitForAdManager, claim);
}

void HourlyBonusDialog::Start() {
    // A layout may lack this button, so it is checked wherever it is used; claimDoubleButton has
    // to be there.
    if (claimButton)
        claimButton->OnClick(this, [this] { TryClaimReward(false, claimButton); });
    claimDoubleButton->OnClick(this, &HourlyBonusDialog::ClaimMultipliedClicked);
    // Closing after a claim comes through here too. The flag is set by then and there is no
    // origin, so TryClaimReward just returns.
    dialog->OnFadingOut.Subscribe(this, [this] { TryClaimReward(false, nullptr); });
    Analytics::Event("HourlyBonusDialogShown_" + analyticsOrigin);
}

// Has to run before the player can claim or leave, since TryClaimReward calls the delegate stored
// here.
void HourlyBonusDialog::Set(std::int64_t coins, int charges, double multiplier, ClaimDelegate newOnClaim) {
    onClaim = std::move(newOnClaim);
    const auto show = [](const Ref<Text>& text, double amount) {
        if (!text)
            return;
        // Fractions are cut off, as in the claim itself: 5 charges at 1.5 show 7. Amounts below 1
        // hide the whole entry.
        text->SetText(GameUtil::FormatWithCommas(static_cast<std::int64_t>(amount)));
        text->GetTransform().Parent()->SetActive(amount >= 1); // with its picture
    };
    show(normalCoinsText, coins);
    show(normalChargesText, charges);
    show(multipliedCoinsText, coins * multiplier);
    show(multipliedChargesText, charges * multiplier);
    // Rounded to two decimals, so 1.23456 is shown as 1.23.
    multipliedButtonText->SetText(Translator::T("DAILY_BONUS_DOUBLE_TEXT_3", std::nearbyint(multiplier * 100) / 100));
}

void HourlyBonusDialog::TryClaimReward(bool multiply, const Ref<Button>& origin) {
    // Only the first call claims. The flag stays set after a failure, so a later click on a button
    // closes the dialog.
    if (std::exchange(claimedReward, true)) {
        if (origin)
            dialog->CloseDialog();
        return;
    }
    EnableButtons(false);
    const std::string event =
        (multiply ? "HourlyBonusMultipliedRewarded_" : "HourlyBonusNormalClicked_") + analyticsOrigin;
    // Holds its own reference to the dialog instead of this, because a claim made on closing can
    // be answered after this component is gone. The event is therefore logged on success, even
    // where its name says Clicked.
    const auto claimed = [event, dialog = dialog] {
        Analytics::Event(event);
        if (dialog)
            dialog->CloseDialog();
    };
    onClaim(multiply, origin ? &origin->GetTransform() : nullptr, claimed, {this, [this] { EnableButtons(true); }});
}

void HourlyBonusDialog::ClaimMultipliedClicked() {
    if (claimedReward || claim->Tickets.Count() > 0) // an advert that was watched is never asked for twice
        return TryClaimReward(true, claimDoubleButton);
    Analytics::Event("HourlyBonusMultipliedClicked_" + analyticsOrigin);
    const auto watched = [this] {
        // The ticket must exist before the claim, which refuses to multiply without one. It is
        // spent on success only, so after a failure the advert still counts the next time.
        claim->Tickets.Add();
        TryClaimReward(true, claimDoubleButton);
    };
    waitForAdManager->Show(
        "HourlyBonusDialog_" + analyticsOrigin, watched, [this] { EnableButtons(true); }, &Owner());
}

void HourlyBonusDialog::EnableButtons(bool enabled) {
    if (claimButton)
        claimButton->SetInteractable(enabled);
    claimDoubleButton->SetInteractable(enabled);
}

void WatchAdEarnCoinsDialog::Describe(Fields& f) {
    f("adAvailableSection", adAvailableSection)("noAdSection", noAdSection)("bonusSection", bonusSection);
    f("noTimerSection", noTimerSection)("waitingTimerText", waitingTimerText)("coinsRewardText", coinsRewardText);
    f("adButton", adButton)("noAdButton", noAdButton);
}

void WatchAdEarnCoinsDialog::Inject(Container& c) {
    c(dialog, waitForAdManager, watchAdEarnCoinsManager, bonus);
}

void WatchAdEarnCoinsDialog::Awake() {
    noAdButton->OnClick(this, [this] { dialog->CloseDialog(); });
    adButton->OnClick(this, &WatchAdEarnCoinsDialog::WatchClicked);
    coinsRewardText->SetText("100");
    adAvailableSection->SetActive(watchAdEarnCoinsManager->CanShow());
    noAdSection->SetActive(!adAvailableSection->IsActiveSelf());
}

// There is nothing left to wait for once the bonus is ready, but an advert that runs is still paid.
void WatchAdEarnCoinsDialog::Update() {
    // An active bonusSection tells that the dialog was opened for the bonus. Waiting for SHOWN
    // keeps it from being closed while it still opens or already fades.
    if (bonusSection->IsActiveSelf() && bonus->IsReady() && !isWatching && dialog->CurrentState() == DialogState::SHOWN)
        dialog->CloseDialog();
}

void WatchAdEarnCoinsDialog::SetTimerText(TimeSpan left) {
    waitingTimerText->SetText(TimeLeftText::Clock(left));
}

void WatchAdEarnCoinsDialog::ShowAsWatchAdEarnChips() {
    // This also switches off the automatic closing in Update, which asks for an active
    // bonusSection.
    bonusSection->SetActive(false);
    noTimerSection->SetActive(true);
}

void WatchAdEarnCoinsDialog::WatchClicked() {
    // Asked again, as the answer may have changed since Awake chose the sections.
    if (watchAdEarnCoinsManager->CanShow()) {
        isWatching = true;
        return waitForAdManager->Show("MainMenuWatchAdForCoinsButton_insteadhourly",
                                      {this, &WatchAdEarnCoinsDialog::Watched}, {this, [this] { isWatching = false; }},
                                      &Owner());
    }
    Banners::DisplayNotification(Translator::T("WATCHADEARNDIAMONDS_NOTIFICATION_NEXTDAY"));
    dialog->CloseDialog();
}

void WatchAdEarnCoinsDialog::Watched() {
    watchAdEarnCoinsManager->OverrideEarningSource = earningSourceOverride;
    // The override is needed only for this payment. The reset is bound to the manager and not to
    // this dialog, which closes right below.
    Run::After(3, {watchAdEarnCoinsManager, [manager = watchAdEarnCoinsManager] {
                       manager->OverrideEarningSource = nullptr;
                   }});
    watchAdEarnCoinsManager->AdWatched();
    dialog->CloseDialog();
}

}
