/*
 * Runs the wheel that is spun with a bought ticket. Buy just starts the purchase; the spin begins
 * when a ticket is there, be it at the start, after a purchase or after a new login. Spin then
 * brings outdated prizes up to date, claims with the ticket and turns to the reward. Leaving may
 * first bring up a dialog that offers the spin once more.
 */
#include "game/features/rewards/wheels/PremiumRewardWheel.h"
#include "game/features/rewards/frenzy/SpinningFrenzyEvent.h"
#include "game/features/rewards/shared/SpinTheWheelConfirmCloseDialog.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(PremiumRewardWheel)

void PremiumRewardWheel::Describe(Fields& f) {
    GenericRewardWheel::Describe(f);
    f("buyButtons", buyButtons)("localizedPrice", localizedPrice).Required();
    f("callToActionText", callToActionText).Required();
}

void PremiumRewardWheel::Inject(Container& c) {
    GenericRewardWheel::Inject(c);
    c(claim, store, mainServer, dialogManager);
}

// Call this before the wheel starts, since prizes, price and claim all depend on the tier.
void PremiumRewardWheel::Set(int newTier, std::string source) {
    tier = newTier;
    offerSource = std::move(source);
    SetClosing(true, false);
}

bool PremiumRewardWheel::LoadPrizes() {
    // Kept so that IsOutdated can compare the multiplier behind the shown prizes with the current
    // one.
    saleFactor = manager->GetEarningMultiplier(tier);
    if (!SetPrizes(SpinTheWheelUtils::LayOut(manager->GetPaidPrizesWithSale(tier),
                                             [this](int slot) { return frenzy->GetDeluxeWheelPoints(slot, tier); }),
                   true))
        return false;
    localizedPrice->SetText(manager->GetLocalizedPriceOfPaidTier(tier));
    // Counted in thousands, but at least 20: a highest prize of 2,500,000 gives 2,500, while
    // 15,000 gives 20 rather than 15.
    const std::int64_t thousands = std::max<std::int64_t>(20, GetHighestPrize() / 1000);
    callToActionText->SetText(Translator::T("SPIN_AGAIN_TEXT", GameUtil::FormatWithCommas(thousands)));
    return true;
}

void PremiumRewardWheel::Start() {
    for (const Ref<Button>& button : buyButtons)
        button->OnClick(this, &PremiumRewardWheel::Buy);
    claim->AddHandler(this, 2);
    // A purchase whose answer was lost has brought its ticket all the same.
    mainServer->OnAuthenticated.Subscribe(this, &PremiumRewardWheel::Spin);
    GenericRewardWheel::Start();
    // Uses a ticket that is already there; without one this does nothing.
    Spin();
}

void PremiumRewardWheel::OnDestroy() {
    GenericRewardWheel::OnDestroy();
    claim->RemoveHandler(this);
}

void PremiumRewardWheel::OnShown() {
    SetClosing(true, true);
}

bool PremiumRewardWheel::IsOutdated() const {
    // A sale that starts, ends or changes makes the prizes outdated, as does the end of the
    // frenzy.
    return GenericRewardWheel::IsOutdated() || saleFactor != manager->GetEarningMultiplier(tier);
}

void PremiumRewardWheel::Buy() {
    if (!IsIdle() || spinning || !store->IsSupportedElseSaySo())
        return;
    Analytics::Event("DeluxeSpinTheWheelPurchaseButton");
    // The source is added to the name if there is one: "menu" would give
    // "DeluxeSpinTheWheel_menu".
    manager->PurchaseTicket(tier, offerSource.empty() ? "DeluxeSpinTheWheel" : "DeluxeSpinTheWheel_" + offerSource);
}

bool PremiumRewardWheel::OnTicketPurchased() {
    if (spinning || !HasTickets()) // the menu opens a wheel of the ticket's own tier
        return false;
    Log::Info("PremiumRewardWheel handled ticket purchase.");
    Spin();
    return true;
}

void PremiumRewardWheel::Spin() {
    // Tickets are checked first, because BeginSpin marks the wheel as used. In the other order, a
    // call without a ticket would block the spin bought later.
    if (!HasTickets() || !BeginSpin())
        return;
    if (IsOutdated()) // the claim counts by the sale of this moment
        LoadPrizes();
    for (const Ref<Button>& button : buyButtons)
        button->SetInteractable(false);
    const auto answered = [this](const ClaimWheelRes& answer) {
        if (answer.ClaimedReward)
            SpinTo(answer.ClaimedReward->Coins, answer.ClaimedReward->Coins);
        else
            Fail();
    };
    claim->ClaimDeluxeSpin(tier, {this, answered}, {this, [this] { Fail(); }});
}

void PremiumRewardWheel::ConfirmClose(Callback<> close) {
    // Without the confirmation the wheel closes at once; it is on if the remote setting has no
    // value.
    if (!FirebaseRemote::Bool(FirebaseRemoteKeys::SpinTheWheelConfirmCloseEnabled, true))
        return close();
    const auto buy = [this] {
        // Buy checks the state again, so it does nothing if a spin has begun while the dialog was
        // open.
        Buy();
        Analytics::Event("SpinTheWheelConfirm_Spin");
    };
    dialogManager->CreateDialog<SpinTheWheelConfirmCloseDialog>()->Set(
        GetHighestPrize(), manager->GetLocalizedPriceOfPaidTier(tier), {close, close, {this, buy}},
        Translator::T("SPIN_BUTTON"));
}

}
