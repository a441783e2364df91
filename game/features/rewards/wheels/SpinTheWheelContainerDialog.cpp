/*
 * Hosts one wheel at a time in a dialog and lets the player change to another paid tier. The Show
 * methods create a wheel from the prefabs, record its origin on the claim and hand it to the base
 * dialog. When a game starts, the next paid wheel is built and prepared, and CreateNext later
 * gives it away. The switcher decides which tiers may be opened, and its UI turns those answers
 * into buttons. One flag carries the wish to refresh the menu's offer from showing to closing.
 */
#include "game/features/rewards/wheels/SpinTheWheelContainerDialog.h"
#include "game/features/rewards/wheels/PremiumRewardWheel.h"
#include "game/features/rewards/wheels/menu/WheelButtons.h"
#include "game/foundation/audio/FeatureMusic.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_ASSET(SpinTheWheelPrefabs)
KIVO_COMPONENT(SpinTheWheelContainerDialog)
KIVO_COMPONENT(SpinDialogTierSwitcher)
KIVO_COMPONENT(SpinDialogTierSwitcherUI)

void SpinTheWheelPrefabs::Describe(Fields& f) {
    f("basic", Basic).Required()("basicNonHourly", BasicNonHourly).Required()("premiums", premiums).Required();
}

const TemplatePath& SpinTheWheelPrefabs::GetPremiumWheel(int tier) const {
    // Clamps to the list: with three templates tier 5 becomes index 2 and tier -1 becomes 0. An
    // empty list still asks for index 0, so at() throws.
    return premiums.at(std::max(0, std::min(tier, static_cast<int>(premiums.size()) - 1)));
}

Ref<SpinTheWheelContainerDialog> SpinTheWheelContainerDialog::Open(DialogManager& dialogManager) {
    return dialogManager.CreateDialog<SpinTheWheelContainerDialog>();
}

void SpinTheWheelContainerDialog::Describe(Fields& f) {
    RewardGameDialog::Describe(f);
    f("wheelPrefabs", wheelPrefabs).Required();
}

void SpinTheWheelContainerDialog::Inject(Container& c) {
    RewardGameDialog::Inject(c);
    c(miniButtons, spinTheWheelMusic, offer, spinClaim);
}

void SpinTheWheelContainerDialog::Awake() {
    RewardGameDialog::Awake();
    spinTheWheelMusic->Play();
    // The menu may have no such button; the dialog then keeps the fade-out it already has.
    if (const Ref<SpinTheWheelDeluxeButton> button = miniButtons->Button())
        dialog->SetFadeOutTransform(&button->GetRect());
}

Ref<IDialog> SpinTheWheelContainerDialog::ShowBasicWheel() {
    startPremiumSpinTimerOnClose = true;
    return ShowWheel(Create<RewardGame>(wheelPrefabs->Basic), WheelOrigin::BASIC_WHEEL);
}

Ref<IDialog> SpinTheWheelContainerDialog::ShowBasicNonHourlyWheel() {
    startPremiumSpinTimerOnClose = true;
    return ShowWheel(Create<RewardGame>(wheelPrefabs->BasicNonHourly), WheelOrigin::BASIC_WHEEL_NON_HOURLY);
}

Ref<IDialog> SpinTheWheelContainerDialog::ShowPremiumWheel(int tier, const std::string& source, WheelOrigin origin,
                                                           bool autoStartOffer) {
    startPremiumSpinTimerOnClose = autoStartOffer;
    return ShowWheel(CreatePremium(tier, source), origin);
}

Ref<IDialog> SpinTheWheelContainerDialog::ShowWheel(const Ref<RewardGame>& wheel, WheelOrigin origin) {
    // The origin is stored before Show, so whatever runs while the wheel appears already finds the
    // new one.
    spinClaim->SetOrigin(origin);
    Log::Info("Showing wheel: " + wheel->Name() + ", origin: " + EnumName(origin));
    Show(wheel);
    return dialog;
}

Ref<PremiumRewardWheel> SpinTheWheelContainerDialog::CreatePremium(int tier, const std::string& source) {
    const auto wheel = Create<PremiumRewardWheel>(wheelPrefabs->GetPremiumWheel(tier));
    wheel->Set(tier, source);
    return wheel;
}

void SpinTheWheelContainerDialog::OnGameStarted() {
    // Once a game has started, closing refreshes the menu's offer even if ShowPremiumWheel was
    // called with autoStartOffer false.
    startPremiumSpinTimerOnClose = true;
    PreloadNextWheel(offer->CurrentWheelTier());
}

// It is built before this wheel turns, so that the change of wheels doesn't stutter.
void SpinTheWheelContainerDialog::PreloadNextWheel(int paidWheelTier) {
    // The source stays empty, since no button or dialog led to this wheel.
    nextWheel = CreatePremium(paidWheelTier, {});
    Log::Info("Preloading next wheel: " + nextWheel->Name());
    nextWheel->Prepare();
}

Ref<RewardGame> SpinTheWheelContainerDialog::CreateNext() {
    // Hands the prepared wheel over and clears the member, so the same wheel can't be given out
    // twice. Without a preload in between, a second call returns null.
    return std::exchange(nextWheel, nullptr);
}

void SpinTheWheelContainerDialog::OnClosing() {
    if (spinTheWheelMusic)
        spinTheWheelMusic->Stop();
    if (!startPremiumSpinTimerOnClose)
        return;
    miniButtons->RefreshOffer();
    Canvas::UpdateAll(); // the dialog is about to fly into that button
}

std::optional<int> SpinTheWheelContainerDialog::TryGetCurrentPremiumWheelTier() const {
    // The cast gives null both for a basic wheel and when no wheel is current, so either case ends
    // as nullopt.
    const auto* premium = dynamic_cast<const PremiumRewardWheel*>(current.Get());
    return premium ? std::optional(premium->Tier()) : std::nullopt;
}

void SpinDialogTierSwitcher::Inject(Container& c) {
    c(calendar, wheels, offer);
}

bool SpinDialogTierSwitcher::IsCurrentlyOpen(int tier) const {
    // An empty optional equals no number, so this is false for every tier while a basic wheel is
    // shown.
    return ContainerDialog()->TryGetCurrentPremiumWheelTier() == tier;
}

bool SpinDialogTierSwitcher::IsTierOpenable(int tier) const {
    // A tier may be opened if clamping leaves it unchanged; one that the offer would move up or
    // down is refused.
    return offer->ClampWheelTier(tier) == tier;
}

bool SpinDialogTierSwitcher::CanSwitchTo(int tier) const {
    if (!ContainerDialog()->IsCurrentWheelPremium() || IsCurrentlyOpen(tier) || !IsTierOpenable(tier))
        return false;
    const auto& state = wheels->User().SpinsanityState;
    // One tier beyond the highest claimed is allowed. With HighestClaimedPaidTier at 1, tier 2
    // passes (1 <= 1) and tier 3 doesn't (2 <= 1).
    if (state && calendar->GetActiveEvent(state->LastKnownSpinsanityEventId))
        return tier - 1 <= state->HighestClaimedPaidTier;
    // Reached without stored state or when its event is no longer active; the claimed tiers don't
    // count then, and just the capped event blocks the change.
    return !calendar->IsEventActive(GameEventId::SPINSANITY_CAPPED);
}

void SpinDialogTierSwitcher::Switch(int tier) {
    ContainerDialog()->ShowPremiumWheel(tier, "SpinDialogTierSwitcher", WheelOrigin::SPINSANITY, false);
}

void SpinDialogTierSwitcherUI::Describe(Fields& f) {
    f("_buttons", _buttons)("_chooseUrWheelText", _chooseUrWheelText).Required()("prizeTexts", prizeTexts);
}

void SpinDialogTierSwitcherUI::Inject(Container& c) {
    c(manager);
}

void SpinDialogTierSwitcherUI::Start() {
    _switcher = GetComponentInParent<SpinDialogTierSwitcher>();
    containerDialog = GetComponentInParent<SpinTheWheelContainerDialog>();
    containerDialog->OnGameShown.Subscribe(this, &SpinDialogTierSwitcherUI::RefreshButtonEnabled);
    // The tier is captured by value, because the loop variable is gone by the time of a click.
    for (int tier = 0; tier < std::ssize(_buttons); ++tier)
        _buttons[tier]->OnClick(this, [this, tier] { Click(tier); });
    // A tier without prizes keeps the text from its template, and max is not called on an empty
    // list.
    for (int tier = 0; tier < std::ssize(prizeTexts); ++tier)
        if (const auto prizes = manager->GetPaidPrizesWithSale(tier); !prizes.empty())
            prizeTexts[tier]->SetText(CoinFormats::Short(std::ranges::max(prizes)));
    RefreshButtonEnabled();
}

// A wheel that turns can't be exchanged.
void SpinDialogTierSwitcherUI::Update() {
    // RefreshButtonEnabled stores the state it saw, so the buttons are worked out again on a
    // change and not in every frame.
    if (wasWaiting != containerDialog->IsWaitingForPlayer())
        RefreshButtonEnabled();
}

void SpinDialogTierSwitcherUI::RefreshButtonEnabled() {
    wasWaiting = containerDialog->IsWaitingForPlayer();
    bool any = false;
    for (int tier = 0; tier < std::ssize(_buttons); ++tier) {
        // Two separate questions: whether the tier may be chosen decides if the button is visible,
        // and whether the wheel waits for the player decides if it can be pressed.
        const bool offered = _switcher->CanSwitchTo(tier);
        _buttons[tier]->SetActive(offered);
        _buttons[tier]->SetInteractable(wasWaiting);
        any |= offered;
    }
    _chooseUrWheelText->SetActive(any);
}

}
