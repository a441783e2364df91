/*
 * Queues the menu's popups for live events, offers and the leaderboard contest. The round robin
 * first collects candidates of both kinds, then sorts them by their last show, and only then hands
 * them to the TryShow overload for their type. PopupKey ties this together: the same key looks up
 * the last show and queues the dialog, so both sides have to keep using it.
 */
#include "game/features/events/collect/CollectEventDialog.h"
#include "game/features/events/leaderboard/BoardBrawlMenuDialog.h"
#include "game/features/events/leaderboard/LeaderboardGameEventManager.h"
#include "game/features/store/offers/MenuOfferCoordinator.h"
#include "game/features/store/offers/SpecialOffer.h"
#include "game/menu/opening/steps/Steps.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/calendar/OfferData.h"

#include <variant>

namespace kivo::opening {

namespace {

// A live event or an offer that has a dialog to show.
struct EventData {
    kivo::GameEventId GameEventId;

    bool operator==(const EventData&) const = default;
    std::string ToString() const { return Format("EventData {{ GameEventId = {0} }}", GameEventId); }
};
struct OfferData {
    kivo::GameEventId GameEventId;
    Shared<kivo::GameEvent> GameEvent;
    std::shared_ptr<kivo::SpecialOfferBase> SpecialOfferBase;

    // SpecialOfferBase is compared by address, not by content.
    bool operator==(const OfferData&) const = default;
    std::string ToString() const {
        return Format("OfferData {{ GameEventId = {0}, GameEvent = {1}, SpecialOfferBase = {2} }}", GameEventId,
                      GameEvent ? GameEvent->ToString() : "",
                      SpecialOfferBase ? SpecialOfferBase->DialogRes().Path() : "");
    }
};
using EventOrOfferData = std::variant<EventData, OfferData>;

// Built from the enum's number, so 12 gives "offerOrEvt_12" and renumbering GameEventId would move
// an event to another key.
std::string PopupKey(GameEventId id) {
    return "offerOrEvt_" + std::to_string(static_cast<int>(id));
}

// Reads the rule from the event's own JSON. showEachTime wins over showAtStart; with both false
// the answer is Never, and without parsed data it is the same as for showAtStart.
WhenToShow OwnRuleOf(const GameEvent& event) {
    const auto rules = OfferDataSerialization::FromJson<CommonOfferData>(event.ExtraDataJSON);
    if (rules && rules->showEachTime)
        return WhenToShow::OnEveryMenuEntry;
    return !rules || rules->showAtStart ? WhenToShow::OnFreshLaunch_OrUntilFirstShowInAppSession : WhenToShow::Never;
}

void CollectEvents(MenuOpening& o, std::vector<EventOrOfferData>& popups) {
    for (const UniversalEventManager* event : o.scene->GetAll<UniversalEventManager>())
        if (event->IsEventActive() && !event->DialogName().empty())
            popups.push_back(EventData{event->GameEventId()});
}

void CollectOffers(MenuOpening& o, std::vector<EventOrOfferData>& popups) {
    for (const Shared<GameEvent>& event : o.Get<GameEventsManager>()->GetNotParticipatedActiveEvents())
        if (const auto offer = o.Get<MenuOfferCoordinator>()->GetOffer(event->EventId); offer && offer->HasDialog())
            popups.push_back(OfferData{event->EventId, event, offer});
}

void TryShow(MenuOpening& o, const EventData& data) {
    Log::Info("Trying to show evt: " + EnumName(data.GameEventId));
    const auto* event = o.Get<UniversalEventManager>(data.GameEventId);
    Ref<RectTransform> home;
    // home stays empty if no button belongs to the event; if several do, the last one found wins.
    for (const Ref<CollectionEventMenuButton>& button : World::Current().FindAll<CollectionEventMenuButton>())
        if (button->EventManager() == event)
            home = &button->GetRect();
    o.queue->AddDialogLimited(o.FlyingDialog(event->DialogName(), home), PopupKey(data.GameEventId));
}

void TryShow(MenuOpening& o, const OfferData& data) {
    Log::Info("Trying to show offer: " + EnumName(data.GameEventId));
    // data is copied, because the containers it came from are gone when the queue opens the
    // dialog. AimAtButton needs the opened dialog, so it comes second.
    const BehaviourDialog::Create open = [&o, data] {
        const Ref<IDialog> dialog = data.SpecialOfferBase->OpenDialog(*o.dialogs, data.GameEvent, "StartSequence");
        o.Get<MenuOfferCoordinator>()->AimAtButton(*dialog, *data.GameEvent);
        return dialog;
    };
    o.Limiter().AddDialog(open, {OwnRuleOf(*data.GameEvent), PopupKey(data.GameEventId)});
}

}

// A dialog for each running event and offer, the one shown longest ago first.
void EventsAndOffersRoundRobin(MenuOpening& o) {
    std::vector<EventOrOfferData> popups;
    if (o.fresh)
        KivoRun::TryRun("Events", [&] { CollectEvents(o, popups); });
    if (o.ShowsOffers())
        KivoRun::TryRun("Offers", [&] { CollectOffers(o, popups); });

    // Keys ascend, and equal keys keep their order of insertion: event A at 0, event B at 500 and
    // offer C at 0 come out as A, C, B.
    std::multimap<std::int64_t, EventOrOfferData> byLastShow;
    for (const EventOrOfferData& popup : popups) {
        const GameEventId id = std::visit([](const auto& data) { return data.GameEventId; }, popup);
        const std::int64_t ticks = StartSequenceRateLimiter::GetBehaviourInfo(PopupKey(id)).lastShowTimeTicks;
        // Clamped at zero for the log alone; the map is keyed by the raw value, so a negative one
        // sorts first.
        LogUtil::Log("Ordering {0} which was last shown at {1}", EnumName(id),
                     DateTime(std::max<std::int64_t>(ticks, 0)));
        byLastShow.emplace(ticks, popup);
    }
    for (const auto& entry : byLastShow)
        Guard("queueing an event's dialog",
              [&] { std::visit([&](const auto& data) { TryShow(o, data); }, entry.second); });
}

static void TryShow(MenuOpening& o, const LeaderboardGameEventManager& contest) {
    const GameEventId kind = contest.CurrentKind();
    const Shared<GameEvent> event = o.Get<GameEventsManager>()->GetActiveEvent(kind);
    if (!event)
        return;
    Ref<RectTransform> home;
    for (const Ref<LeaderboardEventTimer>& button : World::Current().FindAll<LeaderboardEventTimer>())
        if (button->Kind() == kind)
            home = &button->GetRect();
    // A recent qualification overrides the event's own rule, so even an event whose rule is Never
    // gets the once-a-run treatment.
    o.Limiter().AddDialog(
        o.FlyingDialog(std::string(contest.DialogOf(kind)), home),
        {contest.DidQualifyRecently ? WhenToShow::OnFreshLaunch_OrUntilFirstShowInAppSession : OwnRuleOf(*event),
         PopupKey(kind)});
}

// The leaderboard event that runs.
void LeaderboardEvent(MenuOpening& o) {
    auto* contest = o.Get<LeaderboardGameEventManager>();
    if (!contest->ShouldPlayerSeeEventAsActive())
        return;
    try {
        TryShow(o, *contest);
        // Reset after TryShow, which reads it to choose the rule; if TryShow throws, the flag
        // stays set.
        contest->DidQualifyRecently = false;
    } catch (const std::exception& error) {
        LogUtil::LogError("Problem when showing leaderboardEventDialog in start sequence: {0}", error.what());
    }
}

}
