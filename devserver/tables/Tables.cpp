#include "devserver/tables/Tables.h"

#include "devserver/services/UserService.h"

namespace kivo::devserver {

namespace {

constexpr int winnerXp = 60, loserXp = 20;

Table::Earnings PayOut(World& world, const MatchReport& report) {
    Table::Earnings earnings;
    for (const int seat : {0, 1}) {
        const bool hasWon = seat == report.winner;
        const std::int64_t bet = report.request.bet;
        DataGameServer::GameWonPerSeatData earned;
        earned.CoinEarnings = hasWon ? 2 * bet : 0;
        earned.XpEarnings = hasWon ? winnerXp : loserXp;
        earned.CoinPiggyBankEarnings = bet / (hasWon ? 10 : 20);
        earned.WinPointEarnings = hasWon ? 1 : 0;
        earnings.push_back(earned);
        if (Player* player = report.request.players[seat]) {
            if (hasWon && bet > 0)
                ChangeCoins(*player, earned.CoinEarnings, DataMainServer::CoinChangeReason::BET_GAME_WIN);
            EarnXp(*player, earned.XpEarnings);
        }
    }
    for (const auto tell : Tables::AfterMatch())
        tell(world, report);
    return earnings;
}

}

std::vector<void (*)(World&, const MatchReport&)>& Tables::AfterMatch() {
    static std::vector<void (*)(World&, const MatchReport&)> all;
    return all;
}

std::array<DataMainServer::Matchmaking::GameJoinData, 2> OpenTable(World& world, const MatchRequest& request) {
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
        if (const Player* player = request.players[seat])
            own.userId = player->Id();
        else
            own.computer = request.strength;
        own.token = World::NewSecret();
        joinData[seat].GameServerURL = world.address + "/game";
        joinData[seat].GameId = setup.id;
        joinData[seat].GameConnectToken = own.token;
        joinData[seat].SeatId = seat;
        joinData[seat].PlayersWereFriendsAtGameStartTime = request.areFriends;
    }

    auto& tables = world.Get<Tables>();
    const auto table = std::make_shared<Table>(world.schedule, std::move(setup));
    const std::string id = table->GetSetup().id;
    tables.open[id] = table;
    table->onStarted = [request] {
        for (Player* player : request.players)
            if (player && request.bet > 0)
                ChangeCoins(*player, -std::min<std::int64_t>(request.bet, player->rep.Coins),
                            DataMainServer::CoinChangeReason::BET_GAME_START);
    };
    table->onWon = [&world, &tables, id, request, table = table.get()] {
        const rummy::Match& match = table->GetMatch();
        constexpr std::size_t kept = 100;
        if (tables.finished.size() == kept)
            tables.finished.erase(tables.finished.begin());
        tables.finished.push_back({id, request, match.Winner().value(), match.WasResigned(), match.Scores()});
        return PayOut(world, tables.finished.back());
    };
    table->onClosed = [&world, &tables, id] { world.schedule.Later(0, [&tables, id] { tables.open.erase(id); }); };
    return joinData;
}

}
