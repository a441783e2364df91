#pragma once
#include "devserver/Schedule.h"
#include "devserver/rummy/ComputerPlayer.h"
#include "devserver/rummy/Match.h"
#include "devserver/tables/Timing.h"
#include "protocol/server/GameService.h"
#include "protocol/server/InGameChatService.h"
#include "protocol/server/JoinService.h"

namespace kivo::devserver {

// Where a player's events go: the connection that joined last.
struct SeatLink {
    DevServer::GameServer::GameServiceHandler* game = nullptr;
    DevServer::GameServer::InGameChatServiceHandler* chat = nullptr;
    explicit operator bool() const { return game; }
    bool operator==(const SeatLink&) const = default;
};

// One match with its players, clocks and messages. The rules are rummy::Match's.
class Table {
public:
    struct Seat {
        std::string userId; // empty for a computer player without a name
        std::string token;  // admits to the seat, again and again
        std::optional<rummy::Strength> computer;
    };
    struct Setup {
        std::string id;
        std::array<Seat, 2> seats;
        rummy::MatchRules rules;
        std::int64_t bet = 0;
        Timing timing;
        std::uint32_t seed = 0;
    };
    using Earnings = std::vector<Shared<DataGameServer::GameWonPerSeatData>>;

    Table(Schedule& schedule, Setup setup);

    std::function<void()> onCalledOff; // it has ended before the first deal
    std::function<Earnings()> onWon;   // what the players get; by seat
    std::function<void()> onClosed;    // nothing will happen here any more

    // --- players
    DataGameServer::JoinGameRes Join(int seat, const DataGameServer::JoinGameReq& request, SeatLink link);
    void Disconnect(int seat, const SeatLink& link);
    void Ready(int seat);
    bool Leave(int seat, DataGameServer::LeaveGameReason reason);

    // --- moves; a wrong one throws rummy::WrongMove and changes nothing
    void Draw(int seat, rummy::Pile pile);
    void Pass(int seat);
    void Discard(int seat, int uid);
    void Knock(int seat, int discardUid, const std::vector<std::vector<int>>& groups, const std::vector<int>& deadwood);

    // --- the rest
    void Say(int seat, const Shared<DataGameServer::ChatMessageData>& message);
    void DeclareOwnTable(int seat);
    void ShowTable(int seat, int tableId);
    void WinForTesters(int seat);
    void DrawForTesters() { drawAtNextTurn = true; }

    bool IsSeated(int seat, const SeatLink& link) const { return players[seat].link == link; }
    const Setup& GetSetup() const { return setup; }
    const rummy::Match& GetMatch() const { return match; }

private:
    struct Player {
        SeatLink link;
        bool ready = false, wantsOwnTable = false;
        double reserve = 0;
        std::optional<rummy::ComputerPlayer> computer;
    };

    rummy::Round& RunningRound();
    template <class Push> void Tell(int seat, Push push) {
        if (players[seat].link)
            push(*players[seat].link.game);
    }
    template <class Push> void TellBoth(Push push) {
        Tell(0, push);
        Tell(1, push);
    }

    void StartRound();
    void BeginTurn();
    void TurnEnded(int seat);
    void EndRoundInDraw();
    void PlanNextRound(double seconds);
    void MoveOfComputer();
    void TimeIsUp();
    void Finish();
    void CloseUnlessSomebodyComes();
    void TellOfOther(int seat);

    DataGameServer::GameState State(int seat) const;
    std::vector<Shared<DataGameServer::PointsSnapshot>> Scores() const;
    DataGameServer::GameWonEvt Won();
    void ShowFor(double seconds) { shownUntil = std::max(shownUntil, schedule.Now() + seconds); }
    int Reserve(int seat) const { return static_cast<int>(std::ceil(players[seat].reserve)); }
    double Overtime() const { // of this turn
        return std::max(0.0, schedule.Now() - turnBegan - setup.timing.turn - setup.timing.onTheLine);
    }

    Schedule& schedule;
    Setup setup;
    rummy::Match match;
    std::array<Player, 2> players;
    Timer clock, thinking, nextRound, waiting;
    double shownUntil = 0; // the moves so far, on the other player's table
    double turnBegan = 0, nextRoundAt = 0;
    bool hasStarted = false, drawAtNextTurn = false;
    std::optional<DataGameServer::GameWonEvt> won;
    int tableId = 0, switchCooldown = 0, lastSwitcher = -1;
};

}
