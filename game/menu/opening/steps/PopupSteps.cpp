#include "game/features/events/collect/CollectEventDialog.h"
#include "game/features/events/leaderboard/LeaderboardGameEventManager.h"
#include "game/features/store/offers/MenuOfferCoordinator.h"
#include "game/features/store/offers/SpecialOffer.h"
#include "game/menu/opening/steps/Steps.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/calendar/OfferData.h"

namespace kivo {

namespace {

// An event or an offer that has a dialog to show, and the way to hand that to the limiter.
struct EventOrOfferData {
    GameEventId id;
    std::function<void()> submit;
    std::int64_t lastShown = 0;
};

std::string PopupKey(GameEventId id) {
    return "offerOrEvt_" + EnumName(id);
}

WhenToShow OwnRuleOf(const GameEvent& event) {
    const auto rules = OfferDataSerialization::FromJson<CommonOfferData>(event.ExtraDataJSON);
    if (rules && rules->showEachTime)
        return WhenToShow::OnEveryMenuEntry;
    return !rules || rules->showAtStart ? WhenToShow::OnFreshLaunch_OrUntilFirstShowInAppSession : WhenToShow::Never;
}

void CollectEvents(MenuOpening& o, std::vector<EventOrOfferData>& popups) {
    for (const Ref<CollectionEventMenuButton>& button : World::Current().FindAll<CollectionEventMenuButton>()) {
        const UniversalEventManager* event = button->EventManager();
        if (!event->IsEventActive())
            continue;
        popups.push_back({event->GameEventId(), [&o, button, event] {
                              o.Limiter().AddDialog(o.FlyingDialog(event->DialogName(), &button->GetRect()),
                                                    {WhenToShow::OnEveryMenuEntry, PopupKey(event->GameEventId()),
                                                     [event] { return event->IsEventActive(); }});
                          }});
    }
}

void CollectOffers(MenuOpening& o, std::vector<EventOrOfferData>& popups) {
    MenuOfferCoordinator* offers = o.Get<MenuOfferCoordinator>();
    for (const Shared<GameEvent>& event : o.Get<GameEventsManager>()->GetNotParticipatedActiveEvents()) {
        const std::shared_ptr<SpecialOfferBase> offer = offers->GetOffer(event->EventId);
        if (!offer || !offer->HasDialog())
            continue;
        const BehaviourDialog::Create open = [dialogs = o.dialogs, offers, offer, event] {
            const Ref<IDialog> dialog = offer->OpenDialog(*dialogs, event, "StartSequence");
            offers->AimAtButton(*dialog, *event);
            return dialog;
        };
        popups.push_back({event->EventId, [&o, open, event] {
                              o.Limiter().AddDialog(open, {OwnRuleOf(*event), PopupKey(event->EventId)});
                          }});
    }
}

}

// A dialog for each running event and offer, the one shown longest ago first.
void opening::EventsAndOffersRoundRobin(MenuOpening& o) {
    std::vector<EventOrOfferData> popups;
    if (o.fresh)
        Guard("collecting the events", [&] { CollectEvents(o, popups); });
    if (o.ShowsOffers())
        Guard("collecting the offers", [&] { CollectOffers(o, popups); });

    for (EventOrOfferData& popup : popups)
        popup.lastShown = StartSequenceRateLimiter::GetBehaviourInfo(PopupKey(popup.id)).lastShowTimeTicks;
    std::ranges::stable_sort(popups, {}, &EventOrOfferData::lastShown);
    for (const EventOrOfferData& popup : popups) {
        Log::Info("Trying to show " + PopupKey(popup.id));
        Guard("queueing an event's dialog", popup.submit);
    }
}

// The leaderboard event that runs.
void opening::LeaderboardEvent(MenuOpening& o) {
    auto* contest = o.Get<LeaderboardGameEventManager>();
    if (!contest->ShouldPlayerSeeEventAsActive())
        return;
    const GameEventId kind = contest->CurrentKind();
    const bool justQualified = std::exchange(contest->DidQualifyRecently, false);
    if (const Shared<GameEvent> event = o.Get<GameEventsManager>()->GetActiveEvent(kind))
        o.Limiter().AddDialog(
            std::string(contest->DialogOf(kind)),
            {justQualified ? WhenToShow::OnFreshLaunch_OrUntilFirstShowInAppSession : OwnRuleOf(*event),
             PopupKey(kind)});
}

}
