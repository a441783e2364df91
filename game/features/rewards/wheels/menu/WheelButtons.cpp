/*
 * Runs the ways into the wheel dialog from outside it: the offer's button in the menu, a button
 * that works during a spinomania, and tickets that were bought or earned. The provider finds which
 * offer button is in use, and RefreshOffer sets its visibility first and its look for the current
 * tier second. Buttons open the dialog directly, while the ticket handler adds it to the start
 * sequence so that it waits its turn.
 */
#include "game/features/rewards/wheels/menu/WheelButtons.h"
#include "game/features/rewards/wheels/SpinTheWheelContainerDialog.h"
#include "game/features/store/offers/MenuOfferCoordinator.h"
#include "game/foundation/behaviours/Run.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

KIVO_COMPONENT(SpinTheWheelDeluxeButton)
KIVO_COMPONENT(SpinTheWheelDeluxeButtonVersion)
KIVO_COMPONENT(OpenCurrentSpinTheWheelButton)

void SpinTheWheelDeluxeButton::Describe(Fields& f) {
    f("buttonTiers", buttonTiers).Required();
}

void SpinTheWheelDeluxeButton::Start() {
    Refresh();
    RefreshButtonVersion();
}

void SpinTheWheelDeluxeButton::Update() {
    // The offer is polled every 30 frames, so an expired button can stay up to that long.
    if (Time::Frame() % 30 == 0)
        Refresh();
}

void SpinTheWheelDeluxeButton::Refresh() {
    // Turns the button off but not on again; that is left to EnableButtons in the provider.
    if (!offer->CanShow())
        SetActive(false);
}

void SpinTheWheelDeluxeButton::RefreshButtonVersion() {
    int tier = offer->CurrentWheelTier();
    // With three entries the valid tiers are 0 to 2, so tier 3 is logged and shown as tier 0. That
    // fallback needs at least one entry.
    if (tier >= std::ssize(buttonTiers)) {
        Log::Error(Format("Button not assigned for spin the wheel tier {0}. Defaulting to tier 0.", tier));
        tier = 0;
    }
    // Comparing the objects instead of their indexes keeps a shared version on: if tiers 1 and 2
    // hold the same one, it stays active for either.
    for (const auto& version : buttonTiers) // tiers may share a look
        version->SetActive(version == buttonTiers[tier]);
}

void SpinTheWheelDeluxeButtonVersion::Describe(Fields& f) {
    f("dateTimeTimer", dateTimeTimer);
}

void SpinTheWheelDeluxeButtonVersion::Inject(Container& c) {
    c(dialogManager, offer, claim);
}

void SpinTheWheelDeluxeButtonVersion::Start() {
    GetComponent<Button>()->OnClick(this, &SpinTheWheelDeluxeButtonVersion::OnClick);
    AssignTimeToTimer();
}

void SpinTheWheelDeluxeButtonVersion::Update() {
    if (Time::Frame() % 30 == 0)
        AssignTimeToTimer();
}

void SpinTheWheelDeluxeButtonVersion::AssignTimeToTimer() {
    // The end time is set again at each poll, so the countdown follows if the offer's end moves.
    if (dateTimeTimer)
        dateTimeTimer->SetDateTime(offer->SpinOfferEndTime());
}

void SpinTheWheelDeluxeButtonVersion::OnClick() {
    Analytics::Event("SpinTheWheelOffer_ButtonClicked");
    // A running spinomania takes precedence over the origin that the claim remembers from an
    // earlier wheel.
    const WheelOrigin origin = offer->IsSpinomania() ? WheelOrigin::SPINOMANIA : claim->Origin();
    SpinTheWheelContainerDialog::Open(*dialogManager)
        ->ShowPremiumWheel(offer->CurrentWheelTier(), "MenuOffer", origin, false);
}

void SpinTheWheelMiniButtonProvider::Inject(Container& c) {
    scene = &c;
    c(offer);
}

Ref<SpinTheWheelDeluxeButton> SpinTheWheelMiniButtonProvider::NormalButton() const {
    // The lookup may find nothing, for instance where the menu isn't present, so callers have to
    // check for null.
    const SceneObject* button = scene->TryGet<SceneObject>(normalButtonId);
    return button ? button->GetComponent<SpinTheWheelDeluxeButton>() : nullptr;
}

Ref<SpinTheWheelDeluxeButton> SpinTheWheelMiniButtonProvider::Button() const {
    // During a spinomania the event's own button is looked up by its Guid. If there is no event,
    // no coordinator or no such button, the normal one is used.
    const Shared<GameEvent> event = offer->TryGetSpinomania();
    if (auto* offers = event ? scene->TryGet<MenuOfferCoordinator>() : nullptr)
        if (const auto button = offers->GetMiniOfferButton(event->Guid))
            return button->GetComponent<SpinTheWheelDeluxeButton>();
    return NormalButton();
}

void SpinTheWheelMiniButtonProvider::EnableButtons(bool isSpinomania) {
    const Ref<SpinTheWheelDeluxeButton> inUse = Button(), normal = NormalButton();
    if (inUse)
        inUse->SetActive(offer->CanShow());
    // The normal button is hidden during a spinomania unless it is itself the fallback in use;
    // without the last comparison it would be turned off right after being turned on.
    if (normal && isSpinomania && normal != inUse)
        normal->SetActive(false);
}

void SpinTheWheelMiniButtonProvider::RefreshOffer() {
    EnableButtons(offer->IsSpinomania());
    // Asked for anew and checked, since there may be no button at all.
    if (const Ref<SpinTheWheelDeluxeButton> button = Button())
        button->RefreshButtonVersion();
}

void OpenCurrentSpinTheWheelButton::Inject(Container& c) {
    c(dialogManager, offer);
}

void OpenCurrentSpinTheWheelButton::Start() {
    GetComponent<Button>()->OnClick(this, &OpenCurrentSpinTheWheelButton::OnClick);
}

void OpenCurrentSpinTheWheelButton::OnClick() {
    // Outside a spinomania a click does nothing.
    if (offer->IsSpinomania())
        SpinTheWheelContainerDialog::Open(*dialogManager)
            ->ShowPremiumWheel(offer->CurrentWheelTier(), "AdvertPage", WheelOrigin::SPINOMANIA, false);
}

void MainMenuTicketPurchaseHandler::Inject(Container& c) {
    scene = &c;
    c(manager, paidClaim, hourlyClaim, bonus);
}

void MainMenuTicketPurchaseHandler::Initialize() {
    // Both claims keep a pointer to this object, so Dispose has to remove it from each of them
    // before it goes away.
    paidClaim->AddHandler(this, 1);
    hourlyClaim->AddHandler(this, 1);
    // By then the events' own buttons stand in the menu.
    Run::NextFrame({this, [this] { scene->Get<SpinTheWheelMiniButtonProvider>()->RefreshOffer(); }});
}

void MainMenuTicketPurchaseHandler::Dispose() {
    paidClaim->RemoveHandler(this);
    hourlyClaim->RemoveHandler(this);
}

bool MainMenuTicketPurchaseHandler::OnTicketPurchased() {
    // Without a waiting ticket or a supported store, nothing is queued and the answer is false.
    if (!manager->HasUnclaimedTicket() || !scene->Get<IAPStore>()->IsSupported())
        return false;
    Log::Info("MainMenuTicketPurchaseHandler ticket purchase.");
    // The ticket is checked again when the queue gets here. If it has been used by then, null is
    // returned and no dialog opens.
    scene->Get<StartSequence>()->AddDialog([this]() -> Ref<IDialog> {
        const std::optional<int> tier = manager->HasUnclaimedTicket(); // a wheel before this one may have turned it
        return tier ? SpinTheWheelContainerDialog::Open(*scene->Get<DialogManager>())
                          ->ShowPremiumWheel(*tier, "TicketPurchase", paidClaim->Origin(), true)
                    : nullptr;
    });
    return true;
}

bool MainMenuTicketPurchaseHandler::OnTicketEarned() {
    // All three must hold: at least one ticket from a doubled reward, a bonus that is ready, and a
    // bonus that stands at the wheel.
    if (hourlyClaim->DoubleRewardTickets() < 1 || !bonus->IsReady() || !bonus->IsAtWheel())
        return false;
    Log::Info("MainMenuDoubleSpinRewardHandler ticket earned.");
    // Opens the basic wheel, unlike a purchase, which leads to the paid wheel of the ticket's
    // tier.
    scene->Get<StartSequence>()->AddDialog(
        [this] { return SpinTheWheelContainerDialog::Open(*scene->Get<DialogManager>())->ShowBasicWheel(); });
    return true;
}

}
