/*
 * Tells the game at login which events run now and which come later, by turning a table of days
 * into timestamps. The times are worked out anew at each login, so a running event doesn't end
 * while the server stays up. EventGuid derives an identifier from the event's number alone, so
 * other services can name the same occurrence without sharing state.
 */
#include "devserver/services/GameEventsService.h"

#include "devserver/Service.h"
#include "protocol/server/GameEventsService.h"

namespace kivo::devserver {

using namespace DataMainServer::GameEvents;

namespace {

// What runs now, and what begins later. Days from now.
struct Planned {
    GameEventId event;
    // Negative days lie in the past: -0.1 is 2.4 hours ago. A beginning above 0 makes the event an
    // upcoming one.
    double begins, ends;
};
const Planned schedule[] = {
    {GameEventId::BATTLE_PASS, -10, 20},
    {GameEventId::HOT_BOARD, -1, 1},
    {GameEventId::JUST_GIN_GAME, -1, 5},
    {GameEventId::SCRATCH_CARD, -1, 30},
    {GameEventId::LUCKY_BOX, -1, 30},
    {GameEventId::BOARD_BRAWL, -0.1, 3},
    {GameEventId::SPINOMANIA, -0.5, 2},
    {GameEventId::ADVENT_CALENDAR, -3, 10},
    {GameEventId::DICE_MADNESS_COLLECTION, 6, 9},
};

class GameEvents : public Service<DevServer::MainServer::GameEventsServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        constexpr double day = 24 * 3600;
        auto& info = answer.GameEventsInfo.Edit();
        for (const Planned& planned : schedule) {
            GameEvent event;
            event.Guid = EventGuid(planned.event);
            event.EventId = planned.event;
            event.StartTimestampUTC = World::UtcTicks(planned.begins * day);
            event.EndTimestampUTC = World::UtcTicks(planned.ends * day);
            (planned.begins > 0 ? info.UpcomingEvents : info.ActiveEvents).push_back(event);
        }
        info.UpcomingEvents.Edit();
    }
};

const MainService<GameEvents> gameEvents;

}

std::string EventGuid(GameEventId event) {
    const std::string number = std::to_string(static_cast<int>(event));
    // Pads the number to twelve digits: 7 becomes 000000000007. An int takes at most 11 characters
    // with its sign, so the subtraction can't wrap.
    return "5eed0000-0000-4000-8000-" + std::string(12 - number.size(), '0') + number;
}

}
