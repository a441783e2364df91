/*
 * Keeps each player's runs through the arenas: entering costs coins, a lost match interrupts the
 * run, and enough wins in it earn a prize. The calls of the game change a run's state, and
 * CountForArena moves it on after each reported match. Both reach it through RunOf, which keeps
 * one run for each player and arena group. CheckIsInArena lets other code ask whether a player may
 * play there.
 */
#include "protocol/server/ArenaService.h"

#include "devserver/Residents.h"
#include "devserver/Service.h"
#include "devserver/accounts/UserService.h"
#include "devserver/matchmaking/Rooms.h"
#include "devserver/services/EventBroadcastService.h"
#include "devserver/services/PersistentNotificationsService.h"
#include "devserver/tables/Tables.h"

namespace kivo::devserver {

namespace {

namespace Runs = DataMainServer::Arena;
using ArenaRoom = DataMainServer::RoomInfosNS::RoomInfoArena;

constexpr int winsOfArena = 3, chargesPerArenaStage = 5;

struct ArenaRun {
    enum class State { Outside, Entered, Lost } state = State::Outside; // a lost one may be resumed
    // A loss leaves this as it is, so a resumed run goes on from the same count.
    int wins = 0;
    KIVO_KEPT(ArenaRun, state, wins)
};
struct ArenaRuns {
    // By group id. An entry appears when RunOf is first asked for that group, and begins as
    // Outside without wins.
    std::map<int, ArenaRun> byGroup;
    KIVO_KEPT(ArenaRuns, byGroup)
};

const ArenaRoom& ArenaOfGroup(int groupId) {
    for (const auto& room : Rooms().ArenaRooms)
        if (room->GroupId == groupId)
            return *room;
    throw std::runtime_error("there is no such arena");
}

// The detour through ArenaOfGroup throws for an unknown group before the map could create an entry
// for it. The result is a reference, so changes to it are kept.
ArenaRun& RunOf(Player& player, int groupId) {
    return player.Get<ArenaRuns>().byGroup[ArenaOfGroup(groupId).GroupId];
}

void TellArenaEntered(Player& player, int groupId) {
    Runs::BroadcastPlayerEnteredEvt entered;
    entered.UserRep = player.rep;
    entered.RoomGroupId = groupId;
    Broadcast(player.world, "arenaEnter", entered);
}

class Arena : public Service<DevServer::MainServer::ArenaServiceHandler> {
    using enum ArenaRun::State;

    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        auto& rooms = answer.UserArenaInfo.Edit().EnteredRooms.Edit();
        // Lost runs are left out here; the game learns of them from GetSelfArenaData.
        for (const auto& [groupId, run] : GetPlayer().Get<ArenaRuns>().byGroup)
            if (run.state == Entered) {
                Runs::UserArenaRoomInfo room;
                room.RoomGroupId = groupId;
                room.ConsecutiveWins = run.wins;
                rooms.push_back(room);
            }
    }

    Runs::GetSelfArenaDataRes GetSelfArenaData(const Runs::GetSelfArenaDataReq& request) override {
        const ArenaRun& run = RunOf(GetPlayer(), request.RoomGroupId);
        Runs::GetSelfArenaDataRes answer;
        answer.Entered = run.state == Entered;
        answer.ConsecutiveWins = run.state == Entered ? run.wins : 0;
        answer.CanResume = run.state == Lost;
        // The price grows with what is at stake: 5 charges without a win, 10 after one and 15
        // after two.
        answer.ResumeChargesPrice = chargesPerArenaStage * (run.wins + 1);
        answer.ResumeConsecutiveWins = run.wins;
        return answer;
    }

    Runs::EnterArenaRes EnterArena(const Runs::EnterArenaReq& request) override {
        const ArenaRoom& room = ArenaOfGroup(request.RoomGroupId);
        ArenaRun& run = RunOf(GetPlayer(), room.GroupId);
        if (run.state == Entered) // the first answer was lost on its way
            return {};
        // Both calls come before the run is changed, so an exception from either leaves it as it
        // was.
        CheckLevel(GetPlayer(), room.MinLevel);
        ChangeCoins(GetPlayer(), -room.EntryCoins, DataMainServer::CoinChangeReason::ARENA_START);
        // This also replaces a lost run, whose wins are given up by entering anew instead of
        // resuming.
        run = {Entered, 0};
        TellArenaEntered(GetPlayer(), room.GroupId);
        return {};
    }

    // The game reports the charges that it has cost, as all that it spends.
    Runs::ResumeArenaRes ResumeArena(const Runs::ResumeArenaReq& request) override {
        ArenaRun& run = RunOf(GetPlayer(), request.RoomGroupId);
        if (run.state == Outside)
            throw std::runtime_error("there is no lost run to resume");
        Runs::ResumeArenaRes answer;
        // exchange sets the new state and hands back the old one. A repeated call therefore
        // changes nothing and is told that the run was already entered, with the same count of
        // wins.
        if (std::exchange(run.state, Entered) == Entered)
            answer.Result = Runs::ResumeArenaResult::ALREADY_ENTERED;
        answer.Entered = true;
        answer.ConsecutiveWins = run.wins;
        return answer;
    }
};

// Moves a run on by one match. A match that ends when the run isn't entered counts for nothing.
void ScoreInArena(Player& player, const ArenaRoom& room, bool hasWon) {
    ArenaRun& run = RunOf(player, room.GroupId);
    if (run.state != ArenaRun::State::Entered)
        return;
    if (!hasWon)
        run.state = ArenaRun::State::Lost;
    // The count goes up just for a win, since a loss ends the condition before the increment. With
    // two wins so far, the next makes three, which isn't below winsOfArena, and the code goes on
    // to the prize.
    if (!hasWon || ++run.wins < winsOfArena)
        return;

    // The finished run goes back to Outside with no wins, so the next one has to be entered and
    // paid for again.
    run = {};
    namespace Notes = DataMainServer::PersistentNotifications;
    Notes::NotificationArenaCompleted data;
    data.RoomGroupId = room.GroupId;
    Notes::PersistentNotificationReward prize;
    prize.Coins = room.RewardCoins;
    prize.Trophy = room.RewardTrophyId;
    Notify(player, Notes::PersistentNotificationType::ArenaCompleted, data, prize);
}

// Finds the arena by the room that the match was played in; matches in other rooms fit none and
// pass by. A seat without a player is skipped.
void CountForArena(World&, const MatchReport& report) {
    for (const auto& room : Rooms().ArenaRooms)
        for (const int seat : {0, 1})
            if (Player* player = report.request.players[seat]; player && room->RoomId == report.request.roomId)
                ScoreInArena(*player, *room, seat == report.winner);
}

const MainService<Arena> arena;
const AfterMatch arenaCounts(CountForArena);

// This merely broadcasts the news of an entry. It creates no run for the resident and takes no
// coins.
const AtStart residentsPlayArena([](World& world) {
    KeepResidentsBusy(world, 13, 12, [](Player& resident) { TellArenaEntered(resident, 0); });
});

}

void CheckIsInArena(Player& player, int groupId) {
    if (RunOf(player, groupId).state != ArenaRun::State::Entered)
        throw std::runtime_error("the player hasn't entered this arena");
}

}
