/*
 * Opens tables for two players and moves the coins that depend on them. OpenTable frees both from
 * earlier tables, takes their stakes, and hands out the tokens with which they join. Callbacks on
 * the table then do the rest: a match that is called off returns the stakes, a won one is recorded
 * and paid out, and a closed one is removed. The record of open stakes links these steps: it says
 * what to pay back and at which table a player sits.
 */
#include "devserver/tables/Tables.h"

#include "devserver/accounts/UserService.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/store/PiggyBankService.h"

namespace kivo::devserver {

namespace {

constexpr int winnerXp = 60, loserXp = 20;
// The game counts the last round for nine to fourteen seconds. Then it shows a new level, if it has just heard of it.
constexpr double lastRoundCounted = 9;

using DataMainServer::CoinChangeReason;

// What a player has put on tables whose matches aren't decided, by table.
struct OpenStakes {
    std::map<std::string, std::int64_t> coins;
    KIVO_KEPT(OpenStakes, coins)
};

void TakeStake(Player& player, const std::string& tableId, std::int64_t bet) {
    // Residents don't run out of coins: one with 5 coins at a bet of 100 is raised to 1005 and has
    // 905 after paying.
    if (player.isResident && player.rep.Coins < bet)
        player.rep.Coins += 10 * bet;
    if (bet > 0)
        ChangeCoins(player, -bet, CoinChangeReason::BET_GAME_START);
    // Entered even for a bet of 0, because TableOf finds a player's table by this entry.
    player.Get<OpenStakes>().coins[tableId] = bet;
}

void PayBack(Player& player, const std::string& tableId) {
    // Taking the entry out of the map is what prevents a second refund; a stake of 0 is removed
    // without a payment.
    if (const auto stake = player.Get<OpenStakes>().coins.extract(tableId); stake && stake.mapped() > 0)
        ChangeCoins(player, stake.mapped(), CoinChangeReason::ADMIN_MODIFICATION);
}

// Tables don't outlive the server.
const AtStart payBackCutOffMatches([](World& world) {
    for (const auto& player : world.Players())
        for (const auto& stake : std::map(player->Get<OpenStakes>().coins))
            PayBack(*player, stake.first);
});

Table::Earnings PayOut(World& world, const MatchReport& report) {
    const int target = report.request.targetPoints.value_or(world.options.targetPoints);
    // Tells a win by points from a resignation: with a target of 100, a winner at 112 gets the
    // delay before XP, one whose opponent resigned at 80 doesn't.
    const bool endsInRound = report.scores.back()[report.winner] >= target;
    Table::Earnings earnings;
    for (const int seat : {0, 1}) {
        const bool hasWon = seat == report.winner;
        const std::int64_t bet = report.request.bet;
        DataGameServer::GameWonPerSeatData earned;
        // Both stakes together: at a bet of 500 the winner gets 1000, which is a gain of 500.
        earned.CoinEarnings = hasWon ? 2 * bet : 0;
        earned.XpEarnings = hasWon ? winnerXp : loserXp;
        earned.CoinPiggyBankEarnings = PiggyShare(bet, hasWon);
        earned.WinPointEarnings = hasWon ? 1 : 0;
        earnings.push_back(earned);
        if (Player* player = report.request.players[seat]) {
            // The stake is settled now, so it can't be paid back later and TableOf no longer finds
            // this table.
            player->Get<OpenStakes>().coins.erase(report.id);
            if (hasWon && bet > 0)
                ChangeCoins(*player, earned.CoinEarnings, CoinChangeReason::BET_GAME_WIN);
            if (!player->isResident)
                EarnXp(*player, earned.XpEarnings, endsInRound ? lastRoundCounted : 0);
        }
    }
    for (const auto tell : AfterMatch::All())
        tell(world, report);
    return earnings;
}

}

std::vector<void (*)(World&, const MatchReport&)>& AfterMatch::All() {
    // Created at the first call, so the list exists even for entries made while other files'
    // static objects are being set up.
    static std::vector<void (*)(World&, const MatchReport&)> all;
    return all;
}

std::vector<void (*)(Player&)>& WhenTurningAway::All() {
    static std::vector<void (*)(Player&)> all;
    return all;
}

std::vector<bool (*)(Player&)>& AwaitsMatch::All() {
    static std::vector<bool (*)(Player&)> all;
    return all;
}

bool IsAwaitingMatch(Player& player) {
    return std::ranges::any_of(AwaitsMatch::All(), [&](const auto isWaiting) { return isWaiting(player); });
}

// Stakes whose table is no longer open are skipped; null means that the player sits nowhere.
Table* TableOf(Player& player) {
    const auto& open = player.world.Get<Tables>().open;
    for (const auto& stake : player.Get<OpenStakes>().coins)
        if (const auto table = open.find(stake.first); table != open.end())
            return table->second.get();
    return nullptr;
}

void TurnAway(Player& player) {
    if (player.isResident)
        return;
    // The comparison gives the seat: false is 0, true is 1. Before the start, leaving returns the
    // stakes; afterwards the opponent wins.
    if (Table* table = TableOf(player))
        table->Leave(table->GetSetup().seats[1].userId == player.Id(), DataGameServer::LeaveGameReason::RESIGN);
    for (const auto tell : WhenTurningAway::All())
        tell(player);
}

std::array<DataMainServer::Matchmaking::GameJoinData, 2> OpenTable(World& world, const MatchRequest& request) {
    // Comes before the coins are counted, because leaving a table that hasn't started pays its
    // stake back. Both players are then checked before a stake is taken from either.
    for (Player* player : request.players)
        if (player)
            TurnAway(*player);
    for (const Player* player : request.players)
        if (player && !player->isResident && player->rep.Coins < request.bet)
            throw std::runtime_error("not enough coins for this table");

    const auto& [first, second] = request.players;
    const bool areFriends = request.areFriends || (first && second && AreFriends(*first, second->Id()));
    Table::Setup setup;
    setup.id = World::NewId();
    setup.bet = request.bet;
    setup.timing = world.options.timing;
    setup.seed = world.random();
    setup.rules.targetPoints = request.targetPoints.value_or(world.options.targetPoints);
    setup.rules.justGin = request.justGin;
    std::array<DataMainServer::Matchmaking::GameJoinData, 2> joinData;
    for (const int seat : {0, 1}) {
        Table::Seat& own = setup.seats[seat];
        Player* player = request.players[seat];
        if (player) {
            own.userId = player->Id();
            TakeStake(*player, setup.id, request.bet);
        }
        // A resident has both an account and a computer that plays for it; a missing player has
        // just the computer.
        if (!player || player->isResident)
            own.computer = request.strength;
        own.token = World::NewSecret();
        joinData[seat].GameServerURL = world.address + "/game";
        joinData[seat].GameId = setup.id;
        joinData[seat].GameConnectToken = own.token;
        joinData[seat].SeatId = seat;
        joinData[seat].PlayersWereFriendsAtGameStartTime = areFriends;
    }

    auto& tables = world.Get<Tables>();
    const auto table = std::make_shared<Table>(world.schedule, std::move(setup));
    // Read back from the table, as `setup` has been moved from.
    const std::string id = table->GetSetup().id;
    tables.open[id] = table;
    table->onCalledOff = [request, id] {
        for (Player* player : request.players)
            if (player)
                PayBack(*player, id);
    };
    // Holds a plain pointer, because a shared one stored in the table itself would keep it alive
    // forever.
    table->onWon = [&world, &tables, id, request, table = table.get()] {
        const rummy::Match& match = table->GetMatch();
        constexpr std::size_t kept = 100;
        if (tables.finished.size() == kept)
            tables.finished.erase(tables.finished.begin());
        tables.finished.push_back(
            {id, request, match.Winner().value(), match.WasResigned(), match.Scores(), match.Knocks(), match.Gins()});
        return PayOut(world, tables.finished.back());
    };
    // Put off, because this is called from within the table, and erasing the entry at once could
    // destroy it while its code is still running.
    table->onClosed = [&world, &tables, id] { world.schedule.Later(0, [&tables, id] { tables.open.erase(id); }); };
    return joinData;
}

}
