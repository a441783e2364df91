/*
 * Pays a growing bonus for a run of won games while the hot board event is on, and shows players
 * how far others got. A won match only leaves its stake in the player's HotRun; ClaimWin checks
 * that stake, pays, lengthens the run and broadcasts it. Requests reach their own run through
 * RunOf, which starts a new one when the board has changed. BoardOf builds the state that goes out
 * with the log-in and the answers.
 */
#include "protocol/server/HotBoardService.h"

#include "devserver/Residents.h"
#include "devserver/Service.h"
#include "devserver/accounts/UserService.h"
#include "devserver/events/GameEventsService.h"
#include "devserver/events/WonGames.h"
#include "devserver/services/EventBroadcastService.h"

namespace kivo::devserver {

namespace hot = DataMainServer::HotBoardService;

namespace {

constexpr double runMultipliers[] = {0.5, 1, 1.5, 2.5, 4};
constexpr int longestPaidRun = std::ssize(runMultipliers);
constexpr int usualRuns[] = {312, 171, 88, 41, 23}; // of those who play elsewhere

struct HotRun {
    std::int64_t boardEnds = 0;
    int current = 0, top = 0;
    std::int64_t unclaimedBet = 0; // of the last win
    KIVO_KEPT(HotRun, boardEnds, current, top, unclaimedBet)
};

// A board lasts a day.
std::int64_t EndOfBoard(World& world) {
    const Shared<GameEvent> event = RunningEvent(world, GameEventId::HOT_BOARD);
    if (!event)
        return 0;
    // Boards are counted from the event's start, not from midnight: 30 hours in, one board is over
    // and the present one ends at hour 48, or with the event if that is sooner.
    const std::int64_t boardsBefore = (World::UtcTicks() - event->StartTimestampUTC) / ticksOfDay;
    return std::min<std::int64_t>(event->EndTimestampUTC, event->StartTimestampUTC + (boardsBefore + 1) * ticksOfDay);
}

HotRun& RunOf(Player& player) {
    auto& run = player.Get<HotRun>();
    // The board's end time tells one board from the next. The unclaimed stake is carried over,
    // because hotWin stores it without calling RunOf, so it may belong to a win newer than the
    // stored board.
    if (const std::int64_t ends = EndOfBoard(player.world); ends != run.boardEnds)
        run = {.boardEnds = ends, .unclaimedBet = run.unclaimedBet};
    return run;
}

hot::HotBoardState BoardOf(Player& player) {
    hot::HotBoardState state;
    for (int wins = 1; wins <= longestPaidRun; ++wins) {
        state.CoinMultiplierByCurrentWinAmount[wins] = runMultipliers[wins - 1];
        state.AllPlayerWinsByTopWinAmount[wins] = usualRuns[wins - 1];
    }
    const HotRun run = RunOf(player);
    // The runs of others are not renewed here, so one left from an earlier board is recognised by
    // its end time and skipped.
    for (const auto& other : player.world.Players())
        if (const HotRun& his = other->Get<HotRun>(); his.boardEnds == run.boardEnds && his.top > 0)
            ++state.AllPlayerWinsByTopWinAmount[his.top];
    state.SelfCurrentWins = run.current;
    state.SelfTopWins = run.top;
    state.CurrentBoardEndTimeTicks = run.boardEnds;
    return state;
}

void AnnounceRun(Player& player) {
    hot::HotBoardStateWithUserRep news;
    news.HotBoardState = BoardOf(player);
    news.UserRep = player.rep;
    Broadcast(player.world, "hotBoardRewardClaimed" + std::to_string(std::clamp(RunOf(player).top, 1, longestPaidRun)),
              news);
}

class HotBoard : public Service<DevServer::MainServer::HotBoardServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.HotBoardState = BoardOf(GetPlayer());
    }

    hot::GetStatsRes GetStats(const hot::GetStatsReq&) override { return WithBoard(hot::GetStatsRes()); }

    hot::ResetWinCountRes ResetWinCount(const hot::ResetWinCountReq&) override {
        RunOf(GetPlayer()).current = 0;
        return WithBoard(hot::ResetWinCountRes());
    }

    hot::ClaimWinRes ClaimWin(const hot::ClaimWinReq& request) override {
        HotRun& run = RunOf(GetPlayer());
        if (!RunningEvent(GetWorld(), GetPlayer(), GameEventId::HOT_BOARD))
            throw std::runtime_error("no board is hot");
        if (request.BetCoins <= 0 || request.BetCoins != run.unclaimedBet)
            throw std::runtime_error("no game was won at this stake");
        // Spent before the payout, so the same win can't be claimed twice.
        run.unclaimedBet = 0;
        run.top = std::max(run.top, ++run.current);
        hot::ClaimWinRes answer;
        // The run is at least 1 here. At a stake of 1000 the third win pays 1500, the fifth and
        // any later one 4000.
        answer.CoinsEarned =
            static_cast<std::int64_t>(request.BetCoins * runMultipliers[std::min(run.current, longestPaidRun) - 1]);
        ChangeCoins(GetPlayer(), answer.CoinsEarned, DataMainServer::CoinChangeReason::HOT_BOARD_BONUS);
        AnnounceRun(GetPlayer());
        return WithBoard(answer);
    }

    template <class Answer> Answer WithBoard(Answer answer) const {
        answer.HotBoardState = BoardOf(GetPlayer());
        return answer;
    }
};

const MainService<HotBoard> hotBoard;

const WhenMatchIsWon hotWin([](Player& winner, const MatchRequest& match) {
    if (!match.areFriends)
        winner.Get<HotRun>().unclaimedBet = match.bet;
});

const AtStart hotResidents([](World& world) {
    KeepResidentsBusy(world, 6, 24, [](Player& resident) {
        // The smaller of two draws makes long runs rarer than short ones.
        RunOf(resident).top = std::min(resident.world.Number(1, 6), resident.world.Number(1, 7));
        AnnounceRun(resident);
    });
});

}

}
