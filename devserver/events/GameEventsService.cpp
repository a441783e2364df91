/*
 * Decides which live events run and which are announced, from plans that repeat and from events
 * started by hand. TurnCalendar works this out, sets a timer for the next change, calls the
 * actions for ended events and tells the games. Readers go through CalendarOf, which turns the
 * calendar first if its time has passed. Plans and ending actions register themselves through
 * PlannedEvent and WhenEventEnds. Occurrences are told apart by their Guid, which for a planned
 * one has to come out the same at every turn.
 */
#include "devserver/events/GameEventsService.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/tables/Tables.h"
#include "engine/core/Enum.h"
#include "protocol/server/GameEventsService.h"

#include <cmath>
#include <set>

namespace kivo::devserver {

namespace {

using Occurrences = std::vector<Shared<GameEvent>>;

// How long before its start an event is listed as upcoming.
constexpr double daysAnnounced = 2;

// A static inside a function exists from its first use. Plans register from static objects in
// other files, whose order of construction isn't fixed, so a plain global might not be there yet.
std::vector<PlannedEvent::Plan>& EventPlans() {
    static std::vector<PlannedEvent::Plan> plans;
    return plans;
}

std::vector<void (*)(World&, const GameEvent&)>& EventEndings() {
    static std::vector<void (*)(World&, const GameEvent&)> actions;
    return actions;
}

// The world's calendar. What isn't in the kept list is worked out again by TurnCalendar.
struct EventCalendar {
    // The moment from which the plans count their days. 0 means not set yet.
    std::int64_t firstDay = 0;
    bool followsPlans = true;
    // Events started by hand stay in byHand until they end; running and upcoming are filled anew
    // at each turn. The kept running list lets a turn after a restart notice what ended meanwhile.
    Occurrences byHand, running, upcoming;
    std::set<std::string> calledOff; // planned occurrences
    KIVO_KEPT(EventCalendar, firstDay, followsPlans, byHand, running, calledOff)

    std::int64_t nextChange = 0;
    Timer timer;
};

std::int64_t DaysInTicks(double days) {
    return static_cast<std::int64_t>(days * ticksOfDay);
}

// Makes one event. Its times are set before describe is called, so a description can build on
// them.
Shared<GameEvent> Occurrence(World& world, GameEventId kind, std::string guid, std::int64_t start, double days) {
    auto event = Shared<GameEvent>::New();
    event->Guid = std::move(guid);
    event->EventId = kind;
    event->StartTimestampUTC = start;
    event->EndTimestampUTC = start + DaysInTicks(days);
    // The first plan of this kind that has a description is used, for events started by hand as
    // well.
    for (const PlannedEvent::Plan& plan : EventPlans())
        if (plan.kind == kind && plan.describe) {
            plan.describe(world, *event);
            break;
        }
    return event;
}

// Of each plan the occurrence that began last, and the next.
Occurrences PlannedOccurrences(World& world, const EventCalendar& calendar, std::int64_t now) {
    Occurrences all;
    const double today = static_cast<double>(now - calendar.firstDay) / ticksOfDay;
    for (const PlannedEvent::Plan& plan : EventPlans()) {
        // A plan that doesn't repeat starts nothing by itself; it can still describe events
        // started by hand.
        if (plan.every <= 0 || !calendar.followsPlans || world.options.isQuiet)
            continue;
        // For a plan with firstDay -0.25 and every 7, day 8 gives floor(8.25 / 7) = 1, so the
        // turns are 1 and 2, starting on days 6.75 and 13.75. Before the first start, max keeps
        // the turn at 0.
        const int last = std::max(0, static_cast<int>(std::floor((today - plan.firstDay) / plan.every)));
        for (const int turn : {last, last + 1}) {
            const std::int64_t start = calendar.firstDay + DaysInTicks(plan.firstDay + turn * plan.every);
            char guid[48];
            // Made of the kind and the start in seconds, not at random. The list of called-off
            // events, the comparison with the last turn and the players' records of an event all
            // rely on finding the same Guid again.
            std::snprintf(guid, sizeof guid, "5eed%04x-0000-4000-8000-%012llx", static_cast<unsigned>(plan.kind),
                          static_cast<unsigned long long>(start / 10'000'000));
            if (!calendar.calledOff.contains(guid))
                all.push_back(Occurrence(world, plan.kind, guid, start, plan.days));
        }
    }
    return all;
}

bool HoldsOccurrence(const Occurrences& events, const GameEvent& wanted) {
    return std::ranges::any_of(events, [&](const auto& event) { return event->Guid == wanted.Guid; });
}

// A game gets the rules of these only with its log-in.
bool NeedsLogin(GameEventId kind) {
    using enum GameEventId;
    return kind == ADVENT_CALENDAR || kind == BOARD_BRAWL || kind == PEACE_AND_ROLL || kind == BATTLE_PASS ||
        kind == JUST_GIN_GAME || kind == HOT_BOARD;
}

// Declared ahead, because GameEvents reads the calendar, while turning the calendar needs
// GameEvents to tell the games.
EventCalendar& CalendarOf(World& world);

class GameEvents : public Service<DevServer::MainServer::GameEventsServiceHandler> {
public:
    void TellChange() {
        DataMainServer::GameEvents::GameEventInfoChangedEvt change;
        change.Info = Info();
        PushGameEventInfoChanged(change);
    }

private:
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override { answer.GameEventsInfo = Info(); }

    DataMainServer::GameEvents::GetActiveEventsRes
    GetActiveEvents(const DataMainServer::GameEvents::GetActiveEventsReq&) override {
        DataMainServer::GameEvents::GetActiveEventsRes answer;
        answer.Info = Info();
        return answer;
    }

    DataMainServer::GameEvents::GameEventsInfo Info() const {
        DataMainServer::GameEvents::GameEventsInfo info;
        info.ActiveEvents = CalendarOf(GetWorld()).running;
        info.UpcomingEvents = CalendarOf(GetWorld()).upcoming;
        return info;
    }
};

const MainService<GameEvents> gameEvents;

// Drops the client so that its game logs in again, but not while the player awaits a match: then
// it tries again after a minute. If the player has come back with another client meanwhile, it
// stops, as that one has had its log-in.
void LetLogInAnew(Player& player, const Client* client) {
    constexpr double matchesBeginWithin = 60;
    if (!client || player.client != client)
        return;
    if (!IsAwaitingMatch(player))
        return player.client->Drop();
    player.world.schedule.Later(matchesBeginWithin, [&player, client] { LetLogInAnew(player, client); });
}

void TellGames(World& world, bool logInAnew) {
    // Put off until the current call is over. The calendar may be turned by a call from a game,
    // and that game could be the one to be dropped.
    world.schedule.Later(0, [&world, logInAnew] {
        for (const auto& player : world.Players())
            if (GameEvents* service = Online<GameEvents>(player.get()))
                logInAnew ? LetLogInAnew(*player, player->client) : service->TellChange();
    });
}

// Works everything out from the time now, so it may be called at any moment and as often as
// needed. Call it after each change to byHand, calledOff or followsPlans.
void TurnCalendar(World& world) {
    auto& calendar = world.Get<EventCalendar>();
    const std::int64_t now = World::UtcTicks();
    if (calendar.firstDay == 0 || calendar.firstDay > now) // the machine's clock may have been ahead
        calendar.firstDay = now;
    std::erase_if(calendar.byHand, [&](const auto& event) { return event->EndTimestampUTC <= now; });
    // Events started by hand come first in the list, which gives them precedence over planned ones
    // of the same kind below.
    Occurrences all = calendar.byHand;
    std::ranges::copy(PlannedOccurrences(world, calendar, now), std::back_inserter(all));

    const Occurrences before = std::exchange(calendar.running, {});
    calendar.upcoming.clear();
    // At the latest, the calendar turns again after a day. CalendarOf relies on this limit.
    calendar.nextChange = now + ticksOfDay;
    for (const Shared<GameEvent>& event : all) {
        const std::int64_t start = event->StartTimestampUTC, end = event->EndTimestampUTC;
        const std::int64_t announced = start - DaysInTicks(daysAnnounced);
        const auto sameKind = [&](const auto& other) { return other->EventId == event->EventId; };
        // Only one event of a kind runs at a time. One that loses here isn't listed as upcoming
        // either, but it can still run if the other ends first.
        if (start <= now && now < end && std::ranges::none_of(calendar.running, sameKind))
            calendar.running.push_back(event);
        else if (announced <= now && now < start)
            calendar.upcoming.push_back(event);
        // The nearest moment ahead at which an event is announced, starts or ends.
        for (const std::int64_t moment : {announced, start, end})
            if (moment > now)
                calendar.nextChange = std::min(calendar.nextChange, moment);
    }
    // Ticks become seconds, and the small addition makes sure that the moment has passed when the
    // timer fires. This and nextChange are set before the ending actions run: those may ask for
    // running events, and an outdated calendar would turn again from within this turn.
    calendar.timer = world.schedule.After((calendar.nextChange - now) / 1e7 + 0.01, [&world] { TurnCalendar(world); });

    // A copy, so that the comparisons below hold even if an ending action changes the calendar.
    const Occurrences running = calendar.running;
    // An event has ended if its Guid no longer runs, be it over, called off or replaced by another
    // of its kind.
    for (const Shared<GameEvent>& event : before)
        if (!HoldsOccurrence(running, *event))
            for (const auto ended : EventEndings())
                ended(world, *event);
    // A new log-in is asked for only if an event that needs it has just begun. In other cases, the
    // games get the new lists.
    if (!world.clients.empty())
        TellGames(world, std::ranges::any_of(running, [&](const auto& event) {
                      return NeedsLogin(event->EventId) && !HoldsOccurrence(before, *event);
                  }));
}

EventCalendar& CalendarOf(World& world) {
    const std::int64_t wait = world.Get<EventCalendar>().nextChange - World::UtcTicks();
    // A wait of more than a day can't come from a turn made at the present time.
    if (wait <= 0 || wait > ticksOfDay) // the machine's clock was ahead
        TurnCalendar(world);
    return world.Get<EventCalendar>();
}

// Ends what runs of a kind, and removes those started by hand even if they are still to come.
// Later planned occurrences aren't touched.
void CallOff(EventCalendar& calendar, GameEventId kind) {
    // A planned event would come back at the next turn, so its Guid is noted. This comes before
    // the removal below, which would make events started by hand look like planned ones.
    for (const Shared<GameEvent>& event : calendar.running)
        if (event->EventId == kind && !HoldsOccurrence(calendar.byHand, *event))
            calendar.calledOff.insert(event->Guid);
    std::erase_if(calendar.byHand, [&](const auto& event) { return event->EventId == kind; });
}

GameEventId KindAskedFor(const HttpRequest& request) {
    if (const auto kind = EnumFromName<GameEventId>(QueryText(request, "kind")))
        return *kind;
    throw std::invalid_argument("kind= must name an event; /debug/events lists them");
}

const AtStart openCalendar([](World& world) { TurnCalendar(world); });

const Page listEvents("/debug/events", "which live events and offers run", [](World& world, const HttpRequest&) {
    std::string text;
    for (const GameEventId kind : EnumValues<GameEventId>()) {
        if (EnumName(kind).starts_with("DEPRECATED"))
            continue;
        const Shared<GameEvent> event = RunningEvent(world, kind);
        // Multiplied before it is divided, to keep the part of a day. The result is rounded down:
        // 90 minutes show as 1 hour.
        const std::int64_t hours = event ? (event->EndTimestampUTC - World::UtcTicks()) * 24 / ticksOfDay : 0;
        text += EnumName(kind) + (event ? "  runs for " + std::to_string(hours) + " more hours\n" : "\n");
    }
    return HttpReply{200, text};
});

// A negative in= puts the start into the past: with days=2 and in=-1, one day is left.
const Page startEvent("/debug/events/start", "starts an event or offer: ?kind=LUCKY_BOX&days=2&in=0 (days from now)",
                      [](World& world, const HttpRequest& request) {
                          StartEvent(world, KindAskedFor(request),
                                     std::clamp(QueryNumber(request, "days", 2), 0.0, 999.0),
                                     std::clamp(QueryNumber(request, "in", 0), -999.0, 999.0));
                      });

const Page endEvent("/debug/events/end", "ends one: ?kind=LUCKY_BOX",
                    [](World& world, const HttpRequest& request) { EndEvent(world, KindAskedFor(request)); });

const Page clearEvents("/debug/events/clear", "ends all of them, and plans no more",
                       [](World& world, const HttpRequest&) { EmptyCalendar(world); });

// Forgetting what was called off lets a planned event run again at once, if its time isn't over.
const Page resumeEvents("/debug/events/resume", "follows the plan again", [](World& world, const HttpRequest&) {
    CalendarOf(world).followsPlans = true;
    CalendarOf(world).calledOff.clear();
    TurnCalendar(world);
});

}

PlannedEvent::PlannedEvent(Plan plan) {
    EventPlans().push_back(plan);
}

WhenEventEnds::WhenEventEnds(void (*action)(World&, const GameEvent&)) {
    EventEndings().push_back(action);
}

// At most one event of a kind runs, so the first found is the one. Null means that none does.
Shared<GameEvent> RunningEvent(World& world, GameEventId kind) {
    for (const Shared<GameEvent>& event : CalendarOf(world).running)
        if (event->EventId == kind)
            return event;
    return nullptr;
}

// As above, but null also for a player whose level is outside the event's range; both ends belong
// to it.
Shared<GameEvent> RunningEvent(World& world, const Player& player, GameEventId kind) {
    const Shared<GameEvent> event = RunningEvent(world, kind);
    if (!event)
        return nullptr;
    // The lowest level for events that name none: 1 for BATTLE_PASS, 10 for HOT_BOARD, 5 for the
    // others.
    const int usual = kind == GameEventId::BATTLE_PASS ? 1 : kind == GameEventId::HOT_BOARD ? 10 : 5;
    const int lowest = event->LevelRangeStart > 0 ? static_cast<int>(event->LevelRangeStart) : usual;
    return lowest <= player.rep.Level && player.rep.Level <= event->LevelRangeEnd ? event : nullptr;
}

// Replaces what runs of this kind, and what was started by hand. Each start gets a new id, so
// players begin it from nothing.
void StartEvent(World& world, GameEventId kind, double days, double daysFromNow) {
    EventCalendar& calendar = CalendarOf(world);
    CallOff(calendar, kind);
    calendar.byHand.push_back(
        Occurrence(world, kind, World::NewId(), World::UtcTicks() + DaysInTicks(daysFromNow), days));
    TurnCalendar(world);
}

void EndEvent(World& world, GameEventId kind) {
    CallOff(CalendarOf(world), kind);
    TurnCalendar(world);
}

// Needs no list of called-off events: without the plans, no planned occurrence is made until
// followsPlans is set again.
void EmptyCalendar(World& world) {
    EventCalendar& calendar = CalendarOf(world);
    calendar.followsPlans = false;
    calendar.byHand.clear();
    TurnCalendar(world);
}

}
