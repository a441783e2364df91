/*
 * Keeps a score per user for each board, ranks the players when asked, and hands out prizes when
 * the daily board closes. Scores from won matches, residents and a debug page all enter through
 * AddToLeaderboard, and Standings filters and sorts them anew for each reading. The boards and the
 * end of the day live in PlayerBoards, shared through the World. Requests and match results call
 * EndBoardsDayIfDue first, so that a day that is over is closed before its board is read or added
 * to.
 */
#include "devserver/services/LeaderboardsService.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/accounts/AuthService.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/services/PersistentNotificationsService.h"
#include "devserver/tables/Tables.h"
#include "protocol/server/LeaderboardsService.h"

namespace kivo::devserver {

namespace {

namespace ranking = DataMainServer::Leaderboards;
using BoardId = ranking::LeaderboardId;

// The cap holds for the top rows and for each side of the asker's own row. Players below level 6
// are ranked but win no daily prize.
constexpr int mostRowsAsked = 100, firstLevel = 6;

struct PlayerBoards {
    using Scores = std::map<std::string, std::int64_t>; // by user id
    std::map<BoardId, Scores> scores;
    // In UTC ticks. It stays 0 until the first day is closed, which is how fillBoards knows a new
    // world.
    std::int64_t dayEnds = 0;
    KIVO_KEPT(PlayerBoards, scores, dayEnds)
};

struct Standing {
    Player* player;
    std::int64_t score;
};

// The best first; without a country, of the world.
std::vector<Standing> Standings(World& world, BoardId board, const std::optional<std::string>& country = {}) {
    std::vector<Standing> standings;
    // The index operator creates an empty board if there is none, so a caller that wants to refuse
    // unknown boards must check before this call.
    for (const auto& [userId, score] : world.Get<PlayerBoards>().scores[board])
        if (Player* player = world.FindPlayer(userId); player && !IsDeleted(*player))
            if (!country || strcasecmp(player->rep.CountryCode.c_str(), country->c_str()) == 0)
                standings.push_back({player, score});
    // Equal scores keep the order of the map, by user id, so that tied players don't change ranks
    // between two calls.
    std::ranges::stable_sort(standings, std::greater(), &Standing::score);
    return standings;
}

ranking::LeaderboardRewards DailyRewards(bool ofCountry) {
    // Everything scales with the unit: the first of the world gets 50,000 coins, the first of a
    // country 5,000; ranks 11 to 50 get 1,000 or 100.
    const std::int64_t unit = ofCountry ? 100 : 1'000;
    ranking::LeaderboardRewards rewards;
    rewards.CoinsForRank1 = 50 * unit;
    rewards.CoinsForRank2 = 25 * unit;
    rewards.CoinsForRank3 = 10 * unit;
    rewards.CoinsForRange1 = 5 * unit;
    rewards.CoinsForRange2 = unit;
    // Both ends are inclusive. RewardDay reads only the two ends, so the ranges must go on from
    // the podium and from each other without a gap.
    rewards.Range1Start = 4;
    rewards.Range1End = 10;
    rewards.Range2Start = 11;
    rewards.Range2End = 50;
    if (!ofCountry) {
        rewards.TrophyIdForRank1 = "ring_leaderboard1";
        rewards.TrophyIdForRank2 = "ring_leaderboard2";
        rewards.TrophyIdForRank3 = "ring_leaderboard3";
    }
    return rewards;
}

// Pays nothing by itself: the prize is attached to a notification, and the player gets it when
// that is removed.
void RewardDay(World& world, const std::optional<std::string>& country) {
    namespace news = DataMainServer::PersistentNotifications;
    const ranking::LeaderboardRewards rewards = DailyRewards(country.has_value());
    const std::int64_t podium[] = {rewards.CoinsForRank1, rewards.CoinsForRank2, rewards.CoinsForRank3};
    const std::string rings[] = {rewards.TrophyIdForRank1, rewards.TrophyIdForRank2, rewards.TrophyIdForRank3};
    int rank = 0;
    for (const auto& [player, score] : Standings(world, BoardId::DAILY_COINS, country)) {
        // The rank goes up before anybody is skipped, so residents and beginners use up their
        // places. If a resident is first, the player behind gets the prize for rank 2, not for
        // rank 1.
        if (++rank > rewards.Range2End || player->isResident || player->rep.Level < firstLevel)
            continue;
        news::NotificationDailyLeaderboardsYesterdaysRank place;
        place.Rank = rank;
        place.Score = score;
        if (country)
            place.CountryCode = *country;
        news::PersistentNotificationReward reward;
        // Rank 3 takes podium[2], rank 7 the first range, rank 11 the second. Ranks beyond 50 have
        // been skipped above.
        reward.Coins = rank <= 3        ? podium[rank - 1]
            : rank <= rewards.Range1End ? +rewards.CoinsForRange1
                                        : +rewards.CoinsForRange2;
        if (rank <= 3)
            reward.Trophy = rings[rank - 1];
        Notify(*player, news::PersistentNotificationType::DailyLeaderboardsYesterdaysRank, place, reward);
    }
}

void LetResidentsPlay(World& world, BoardId board, int days = 1) {
    for (Player* resident : world.Residents()) {
        const std::int64_t level = resident->rep.Level;
        // One draw stands for all the days. A resident of level 10 gets 500 times 1 to 14, so 500
        // to 7,000 for one day and 45,000 to 630,000 for 90.
        AddToLeaderboard(*resident, board, days * 50 * level * world.Number(1, 4 + level));
    }
}

void EndBoardsDay(World& world) {
    PlayerBoards& boards = world.Get<PlayerBoards>();
    std::set<std::string> countries;
    // The countries come from the players on today's board, so this must run before the board is
    // emptied. Codes that are not two characters long, or are unknown, get no ranking of their
    // own.
    for (const Standing& standing : Standings(world, BoardId::DAILY_COINS))
        if (standing.player->rep.CountryCode.size() == 2 && standing.player->rep.CountryCode != "??")
            countries.insert(standing.player->rep.CountryCode);
    // World and country prizes add up: who leads both gets two notifications, with 50,000 and
    // 5,000 coins.
    RewardDay(world, {});
    for (const std::string& country : countries)
        RewardDay(world, country);

    // Today's board replaces yesterday's and starts empty. RewardDay reads DAILY_COINS, so the
    // prizes must be handed out before this.
    boards.scores[BoardId::DAILY_COINS_YESTERDAY] = std::exchange(boards.scores[BoardId::DAILY_COINS], {});
    boards.dayEnds = World::EndOfCurrent(ticksOfDay);
    LetResidentsPlay(world, BoardId::DAILY_COINS);
}

void EndBoardsDayIfDue(World& world) {
    std::int64_t& dayEnds = world.Get<PlayerBoards>().dayEnds;
    World::BringWithin(24 * 3600, dayEnds);
    // However long the server was away, one call closes a single day, because EndBoardsDay counts
    // the next end from the present.
    if (World::UtcTicks() >= dayEnds)
        EndBoardsDay(world);
}

void WatchBoardsDay(World& world) {
    EndBoardsDayIfDue(world);
    // A quiet world has no timer; its day then ends with the next request or counted match.
    if (!world.options.isQuiet)
        world.schedule.Later(60, [&world] { WatchBoardsDay(world); });
}

const AtStart fillBoards([](World& world) {
    // Must come before WatchBoardsDay, which sets dayEnds. The daily scores drawn here move to
    // yesterday's board there, and EndBoardsDay draws new ones for today.
    if (world.Get<PlayerBoards>().dayEnds == 0) {
        LetResidentsPlay(world, BoardId::ALLTIME_COINS, 90);
        LetResidentsPlay(world, BoardId::NON_STANDARD_GAMEMODE_EVENT_GAME_COINS);
        LetResidentsPlay(world, BoardId::DAILY_COINS); // becomes yesterday
    }
    WatchBoardsDay(world);
});

void CountWinnings(World& world, const MatchReport& report) {
    Player* winner = report.Winner();
    if (!winner || report.request.bet <= 0)
        return;
    // Without this, a win just after the day's end would still count for the old day and its
    // prizes.
    EndBoardsDayIfDue(world);
    // The winner is credited with both stakes: a bet of 500 adds 1,000 to each board.
    for (const BoardId board : {BoardId::DAILY_COINS, BoardId::ALLTIME_COINS})
        AddToLeaderboard(*winner, board, 2 * report.request.bet);
}

const AfterMatch countsWinnings(CountWinnings);

class PlayerLeaderboards : public Service<DevServer::MainServer::LeaderboardsServiceHandler> {
    // Whoever asks is on the board, if only at its end.
    std::vector<Standing> StandingsWithSelf(BoardId board, const std::optional<std::string>& country) {
        // Has to precede Standings, which would create the missing board instead of failing.
        if (!GetWorld().Get<PlayerBoards>().scores.contains(board))
            throw std::runtime_error("there is no such board");
        EndBoardsDayIfDue(GetWorld());
        Player& self = GetPlayer();
        std::vector<Standing> standings = Standings(GetWorld(), board, country);
        // A place equal to the size means that the asker is missing. On the board of another
        // country the asker is not added.
        if (PlaceOf(standings) == std::ssize(standings) && (!country || *country == self.rep.CountryCode))
            standings.push_back({&self, 0});
        return standings;
    }

    int PlaceOf(const std::vector<Standing>& standings) const {
        // Counts from 0, and gives the size of the list if the player is not in it.
        return static_cast<int>(std::ranges::find(standings, &GetPlayer(), &Standing::player) - standings.begin());
    }

    ranking::GetLeaderboardsRes GetLeaderboards(const ranking::GetLeaderboardsReq& request) override {
        using Scope = ranking::GetLeaderboardsCountry;
        std::optional<std::string> country;
        // For the whole world the country stays empty, which Standings takes as no filter.
        if (request.Target != Scope::GLOBAL)
            country = request.Target == Scope::SELF_COUNTRY ? GetPlayer().rep.CountryCode : request.TargetCountryCode;
        std::vector<Standing> standings = StandingsWithSelf(request.Id, country);
        const bool hasPrizes = request.Id == BoardId::DAILY_COINS || request.Id == BoardId::DAILY_COINS_YESTERDAY;
        if (hasPrizes) // there is none for nothing
            std::erase_if(standings, [](const Standing& standing) { return standing.score == 0; });
        // Has to be found after the rows without a score are gone, since their removal can take
        // out the asker's own row, added a moment ago with 0.
        const int own = PlaceOf(standings);
        const bool isListed = own < std::ssize(standings);

        ranking::GetLeaderboardsRes answer;
        answer.Scores.Edit();
        for (int place = 0; place < std::ssize(standings); ++place) {
            const auto& [player, score] = standings[place];
            // One of three reasons is enough. With TopCount 3, AroundCountHalf 2 and the asker on
            // rank 10, ranks 1 to 3 and 8 to 12 are sent. Friends are sent from wherever they
            // stand, without a cap.
            const bool isAsked = place < std::min(+request.TopCount, mostRowsAsked) ||
                (isListed && std::abs(place - own) <= std::min(+request.AroundCountHalf, mostRowsAsked)) ||
                (request.IncludeFriends && AreFriends(GetPlayer(), player->Id()));
            if (!isAsked)
                continue;
            ranking::LeaderboardItem item;
            item.User = player->rep;
            item.Score = static_cast<double>(score);
            // The rank is that in the full list, so the rows sent may have gaps between them.
            item.Rank = place + 1;
            answer.Scores.push_back(item);
        }
        if (request.Id == BoardId::DAILY_COINS)
            answer.ResetTicksUTC = GetWorld().Get<PlayerBoards>().dayEnds;
        if (hasPrizes)
            answer.Rewards = DailyRewards(country.has_value());
        return answer;
    }

    ranking::GetSelfRankRes GetSelfRank(const ranking::GetSelfRankReq& request) override {
        const std::string country = GetPlayer().rep.CountryCode;
        const auto standings =
            StandingsWithSelf(request.Id, request.CountrySpecific ? std::optional(country) : std::nullopt);
        ranking::GetSelfRankRes answer;
        answer.SelfRank = PlaceOf(standings) + 1;
        // The asker is sure to be in the list, because the country is either none or the asker's
        // own; otherwise this index would run past the end.
        answer.SelfScore = static_cast<double>(standings[PlaceOf(standings)].score);
        return answer;
    }
};

const MainService<PlayerLeaderboards> playerLeaderboards;

// Doesn't wait for dayEnds: each call closes the board as it stands and rewards it.
const Page endBoardsDay("/debug/leaderboards/end-day", "ends the leaderboards' day and hands out its prizes",
                        [](World& world, const HttpRequest&) { EndBoardsDay(world); });

const Page addBoardScore("/debug/leaderboards/score", "?coins=N: everybody online has won so much today",
                         [](World& world, const HttpRequest& request) {
                             // The limits are applied before the cast, so a huge number becomes
                             // 1e12 instead of overflowing.
                             const auto coins = static_cast<std::int64_t>(
                                 std::clamp(QueryNumber(request, "coins", 10'000), 1.0, 1e12));
                             for (const auto& player : world.Players())
                                 if (player->client)
                                     AddToLeaderboard(*player, BoardId::DAILY_COINS, coins);
                         });

}

void AddToLeaderboard(Player& player, BoardId board, std::int64_t score) {
    // A missing board or player starts at 0, and the score is added to what is there.
    player.world.Get<PlayerBoards>().scores[board][player.Id()] += score;
}

}
