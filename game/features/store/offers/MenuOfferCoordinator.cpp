/*
 * Fills the menu's bar with buttons for the running offers and lets other code find them again. On
 * a scene change SpawnButtons takes the active events not yet participated in, looks up the offer
 * for each one's kind and instantiates its button inside the orderer's content. After that a
 * button shows or hides itself as the calendar changes, and a click opens the offer's dialog or
 * the store. The list kept here serves the orderer and the dialogs that close into a button.
 */
#include "game/features/store/offers/MenuOfferCoordinator.h"
#include "engine/core/Scenes.h"
#include "engine/ui/Button.h"
#include "game/features/store/StoreDialogLauncher.h"
#include "game/features/store/offers/MiniOfferOrderer.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/lists/KivoScrollSnap.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

KIVO_COMPONENT(SpecialOfferButton)

void SpecialOfferButton::Describe(Fields& f) {
    f("specialOfferTimer", specialOfferTimer)("_openOfferDialogOnClick", _openOfferDialogOnClick);
}

// Must come before Start, which switches off a button that has no event or offer. The event must
// not be null if there is a timer.
void SpecialOfferButton::Set(const Shared<GameEvent>& gameEvent, std::shared_ptr<SpecialOfferBase> offer) {
    Event = gameEvent;
    Offer = std::move(offer);
    if (specialOfferTimer)
        specialOfferTimer->SetTimestampUTC(Event->EndTimestampUTC);
}

void SpecialOfferButton::Start() {
    // Returns before subscribing, so the calendar can't call Refresh while Event is null.
    if (!Event || !Offer)
        return SetActive(false);
    if (_openOfferDialogOnClick)
        GetComponent<Button>()->OnClick(this, &SpecialOfferButton::OnButtonClick);
    auto* calendar = scene->Get<GameEventsManager>();
    calendar->OnGameEventInfoChanged.Subscribe(this, &SpecialOfferButton::Refresh);
    calendar->OnGameEventParticipated.Subscribe(this, [this](const std::string& guid) {
        if (guid == Event->Guid)
            Refresh();
    });
    Refresh();
}

// Asks the calendar by guid, because the Event held here stays set after it has ended. SetActive
// works both ways, so the button comes back if the event is active again.
void SpecialOfferButton::Refresh() {
    const auto* calendar = scene->Get<GameEventsManager>();
    SetActive(calendar->GetActiveEvent(Event->Guid) && !calendar->DidParticipated(Event->Guid));
}

void SpecialOfferButton::OnButtonClick() {
    constexpr char origin[] = "SpecialOfferButton";
    if (Offer->HasDialog())
        Offer->OpenDialog(*scene->Get<DialogManager>(), Event, origin);
    else
        scene->Get<StoreDialogLauncher>()->Show(origin);
}

// The bar is there once the scene is awake, and the opening asks for the buttons in its first frame.
void MenuOfferCoordinator::Initialize() {
    Scenes::Changed().Subscribe(this, &MenuOfferCoordinator::SpawnButtons);
}

void MenuOfferCoordinator::SpawnButtons() {
    // Without a working store the bar gets no offers, and neither the ordering nor the upkeep of
    // the spacer is started.
    if (!scene->Get<IAPStore>()->IsSupported())
        return;
    const Ref<MiniOfferOrderer> orderer = scene->Get<MiniOfferOrderer>();
    RectTransform& bar = orderer->Content();
    for (const Shared<GameEvent>& event : scene->Get<GameEventsManager>()->GetNotParticipatedActiveEvents()) {
        const auto offer = GetOffer(event->EventId);
        // Left out are events whose kind has no offer and offers that have no small button.
        if (!offer || offer->MiniOfferButtonTemplate().IsEmpty())
            continue;
        if (const auto button = scene->Instantiate<SpecialOfferButton>(offer->MiniOfferButtonTemplate().Path(), &bar)) {
            // Each new button goes to the front, so events A, B, C stand as C, B, A until the
            // orderer runs, while the list keeps A, B, C.
            button->GetTransform().SetAsFirstSibling();
            button->Set(event, offer);
            buttons.push_back(button);
        }
    }
    orderer->ReorderNextFrame(buttons);
    const auto changes = bar.Owner().GetOrAddComponent<ChildrenRemovedAddedNotifier>();
    // The handlers copy the orderer but read the buttons through this, so they pass on the list as
    // it is when a child comes or goes.
    changes->OnChildrenAdded.Subscribe(
        this, [=, this](const MiniOfferOrderer::Rects& added) { orderer->AdjustSpacer(buttons, {}, added); });
    changes->OnChildrenRemoved.Subscribe(
        this, [=, this](const MiniOfferOrderer::Rects& removed) { orderer->AdjustSpacer(buttons, removed, {}); });
}

std::shared_ptr<SpecialOfferBase> MenuOfferCoordinator::GetOffer(GameEventId kind) const {
    return scene->Get<SpecialOfferCatalogue>()->GetOffer(kind);
}

Ref<SpecialOfferButton> MenuOfferCoordinator::GetMiniOfferButton(const std::string& eventGuid) const {
    const auto found =
        std::ranges::find_if(buttons, [&](const auto& button) { return button->Event->Guid == eventGuid; });
    return found == buttons.end() ? nullptr : *found;
}

// Several events may share a kind; the one spawned first is returned. Use the guid to find a
// particular event's button.
Ref<SpecialOfferButton> MenuOfferCoordinator::GetMiniOfferButton(GameEventId kind) const {
    const auto found =
        std::ranges::find_if(buttons, [&](const auto& button) { return button->Event->EventId == kind; });
    return found == buttons.end() ? nullptr : *found;
}

// Takes the children as they are: nothing here checks whether they are active.
std::vector<Ref<Transform>> MenuOfferCoordinator::ActiveTransformsInContainer() const {
    return scene->Get<MiniOfferOrderer>()->Content().Children();
}

// If the dialog can't fly, or its event was given no button, the dialog's fade target is left as
// it was.
void MenuOfferCoordinator::AimAtButton(const Component& dialog, const GameEvent& event) const {
    const Ref<DialogFadeTo> flying = dialog.GetComponent<DialogFadeTo>();
    if (const Ref<SpecialOfferButton> button = flying ? GetMiniOfferButton(event.Guid) : nullptr)
        flying->SetFadeOutTransform(&button->GetRect());
}

}
