/*
 * Runs a weekly ladder of five ranks, which a player climbs one at a time. Entering a rank costs
 * coins; from then on a match reported from that rank's room goes through Count to Score, which
 * moves the points and, once there are enough, closes the rank and hands out its prize. Requests
 * read the ladder through LadderOf, which empties it when a new week has come, whereas Count takes
 * it as it stands. The week number also picks the ring that the last rank pays.
 */
#include "protocol/server/RankedTournamentService.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/Residents.h"
#include "devserver/accounts/UserService.h"
#include "devserver/matchmaking/Rooms.h"
#include "devserver/services/EventBroadcastService.h"
#include "devserver/services/PersistentNotificationsService.h"
#include "devserver/tables/Tables.h"

namespace kivo::devserver {

namespace {

namespace Ranked = DataMainServer::RankedTournament;

constexpr std::int64_t ticksOfTournament = 7 * ticksOfDay;
// lastTournamentRank must agree with the five rank rooms that MakeRooms builds: with 6 here,
// RankRoom(6) would throw for want of a sixth room.
constexpr int tournamentLevel = 20, lastTournamentRank = 5, chargesPerRank = 5;
// The week modulo the length of this list picks the ring, so adding, removing or moving an entry
// can change the ring of a week that is already being played.
constexpr const char* weeklyRings[] = {"games", "justice", "knowledge", "lightning", "luck",       "mountain",
                                       "music", "skull",   "star",      "time",      "technology", "sea"};

// One count for the whole world, so a week that is ended early moves every player's ladder on.
struct TournamentCalendar {
    int weeksEndedEarly = 0;
    KIVO_KEPT(TournamentCalendar, weeksEndedEarly)
};

std::int64_t TournamentWeek(World& world) {
    return World::UtcTicks() / ticksOfTournament + world.Get<TournamentCalendar>().weeksEndedEarly;
}

// Week 2900 gives 2900 % 12 = 8, which is ring_star. After the sea the list starts over with the
// games.
std::string RingOf(std::int64_t week) {
    return std::string("ring_") + weeklyRings[week % std::ssize(weeklyRings)];
}

Ranked::GetTournamentInfoRes TournamentInfoOf(World& world) {
    const std::int64_t week = TournamentWeek(world);
    Ranked::GetTournamentInfoRes info;
    // Runs from 1 to 52 and then repeats: week 2900 gives 2900 % 52 + 1 = 41. The ladders
    // therefore compare the full week number, not this one.
    info.WeekId = static_cast<int>(week % 52 + 1);
    info.RewardTrophyId = RingOf(week);
    info.RankBoardIds = {"RoomA", "RoomB", "RoomC", "RoomD", "RoomE"};
    info.ResetTimeUTCTicks = World::EndOfCurrent(ticksOfTournament);
    return info;
}

struct TournamentLadder {
    std::int64_t week = 0;
    int completedRank = 0, points = 0;
    bool isInRank = false;  // the one after the completed one
    bool canResume = false; // the last match has cost a point
    KIVO_KEPT(TournamentLadder, week, completedRank, points, isInRank, canResume)
};

TournamentLadder& LadderOf(Player& player) {
    auto& ladder = player.Get<TournamentLadder>();
    // The exchange stores the present week and hands back the old one, so a ladder of week 2900 is
    // emptied once in week 2901 and then left alone. An emptied ladder has no completed rank, no
    // points and no rank entered.
    if (const std::int64_t week = TournamentWeek(player.world); std::exchange(ladder.week, week) < week)
        ladder = {week};
    return ladder;
}

// Ranks count from 1 and the list from 0, so rank 3 is found at index 2. This needs the rooms to
// be listed in the order of their ranks; at() throws for rank 0 or one past the end.
const DataMainServer::RoomInfosNS::RoomInfoTournamentRank& RankRoom(int rankNo) {
    return *Rooms().TournamentRankRooms.at(static_cast<std::size_t>(rankNo) - 1);
}

void TellRankEntered(Player& player, int rankNo) {
    Ranked::BroadcastRankEnteredEvt entered;
    entered.UserRep = player.rep;
    entered.RankNo = rankNo;
    Broadcast(player.world, "tournamentRankEntered", entered);
}

class Tournament : public Service<DevServer::MainServer::RankedTournamentServiceHandler> {
public:
    // A match counts on the ladder on which it began, also when another week has come meanwhile.
    static void Count(World&, const MatchReport& report) {
        for (const int seat : {0, 1})
            if (Player* player = report.request.players[seat]; player && !player->isResident) {
                auto& ladder = player->Get<TournamentLadder>();
                // isInRank has to be tested first: when the last rank is completed, the next would
                // be 6, for which RankRoom throws.
                if (ladder.isInRank && RankRoom(ladder.completedRank + 1).RoomId == report.request.roomId)
                    Score(*player, ladder, seat == report.winner);
            }
    }

private:
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.RoomInfos = Rooms();
        answer.TournamentInfo = TournamentInfoOf(GetWorld());
    }

    Ranked::GetTournamentInfoRes GetTournamentInfo(const Ranked::GetTournamentInfoReq&) override {
        return TournamentInfoOf(GetWorld());
    }

    Ranked::GetSelfRankDataRes GetSelfRankData(const Ranked::GetSelfRankDataReq&) override {
        const TournamentLadder& ladder = LadderOf(GetPlayer());
        Ranked::GetSelfRankDataRes answer;
        // Once the fifth rank is completed there is no next one, so the active one stays at 5.
        answer.ActiveRankNo = std::min(ladder.completedRank + 1, lastTournamentRank);
        answer.CompletedRankNo = ladder.completedRank;
        answer.ActiveRankPoints = ladder.points;
        answer.IsActiveInRank = ladder.isInRank;
        answer.CanResume = ladder.canResume;
        answer.ResumeChargesPrice = chargesPerRank * answer.ActiveRankNo;
        // The flag counts as 1: with 2 points left after a loss this says 3, and without a lost
        // point it equals the present points.
        answer.ResumeActiveRankPoints = ladder.points + ladder.canResume;
        return answer;
    }

    Ranked::StartRankRes StartRank(const Ranked::StartRankReq& request) override {
        Player& player = GetPlayer();
        TournamentLadder& ladder = LadderOf(player);
        if (player.rep.Level < tournamentLevel)
            throw std::runtime_error("the player's level doesn't open the tournament");
        if (request.RankNo != ladder.completedRank + 1 || request.RankNo > lastTournamentRank)
            throw std::runtime_error("this rank isn't the next one");
        // A repeated request must not pay the entry a second time.
        if (ladder.isInRank) // the first answer was lost on its way
            return {};
        // Paid before isInRank is set, so if the payment throws, the player isn't in the rank and
        // can ask again.
        ChangeCoins(player, -RankRoom(request.RankNo).EntryCoins,
                    DataMainServer::CoinChangeReason::TOURNAMENT_RANK_START);
        ladder.isInRank = true;
        TellRankEntered(player, request.RankNo);
        return {};
    }

    // The game reports the charges that it has cost, as all that it spends.
    Ranked::ResumeTournamentRes ResumeTournament(const Ranked::ResumeTournamentReq&) override {
        TournamentLadder& ladder = LadderOf(GetPlayer());
        // The flag is cleared as it is read, so a second request throws instead of adding another
        // point.
        if (!std::exchange(ladder.canResume, false))
            throw std::runtime_error("there is no lost point to win back");
        Ranked::ResumeTournamentRes answer;
        answer.ActiveRankPoins = ++ladder.points;
        return answer;
    }

    Ranked::DEBUG_SetStageRes DEBUG_SetStage(const Ranked::DEBUG_SetStageReq& request) override {
        // Rank 3 is stored as completed rank 2 with the next one entered, at no points and without
        // paying. The clamp leaves at most 4 completed, so there is a room for the active rank.
        LadderOf(GetPlayer()) = {TournamentWeek(GetWorld()), std::clamp(+request.RankNumber, 1, lastTournamentRank) - 1,
                                 0, true};
        return {};
    }

    static void Score(Player& player, TournamentLadder& ladder, bool hasWon) {
        const auto& rank = RankRoom(ladder.completedRank + 1);
        // A loss takes a point only where there is one, so the points stay at 0 or above. In rank
        // 1, which needs 2 points, a win, a loss and two wins give 1, 0, 1, 2.
        const int earned = hasWon ? 1 : ladder.points > 0 ? -1 : 0;
        // A win, or a loss at 0 points, also ends the chance to win back an earlier point.
        ladder.canResume = earned < 0;
        ladder.points += earned;

        Ranked::PointsEarnedEvt event;
        event.PointsEarned = earned;
        event.ActiveRankPoints = ladder.points;
        event.RankCompleted = ladder.points >= rank.RequiredPoints;
        if (event.RankCompleted) {
            // Resets the points and isInRank, so the next rank must be entered and paid for. The
            // event has taken its points before this and takes the completed rank after it, so it
            // carries the final points together with the new rank.
            ladder = {ladder.week, rank.RankNo};
            namespace Notes = DataMainServer::PersistentNotifications;
            Notes::NotificationTournamentRankedUp data;
            data.CompletedRankNo = rank.RankNo;
            Notes::PersistentNotificationReward prize;
            prize.Coins = rank.RewardCoins;
            // The ring is that of the ladder's own week, which may be over by the time the match
            // ends.
            if (rank.RankNo == lastTournamentRank)
                prize.Trophy = RingOf(ladder.week);
            Notify(player, Notes::PersistentNotificationType::TournamentRankedUp, data, prize);
        }
        event.CompletedRankNo = ladder.completedRank;
        if (Tournament* service = Online<Tournament>(&player))
            service->PushPointsEarned(event);
    }
};

const MainService<Tournament> tournament;
const AfterMatch tournamentCounts(Tournament::Count);

// Residents merely announce a rank: they pay nothing and their ladder isn't touched, and Count
// passes over their matches.
const AtStart residentsPlayTournament([](World& world) {
    const auto enter = [](Player& resident) {
        TellRankEntered(resident, resident.world.Number(1, lastTournamentRank));
    };
    KeepResidentsBusy(world, 16, 12, enter, tournamentLevel);
});

const Page endTournamentWeek("/debug/tournament/end-week", "begins the next week of the tournament, with another ring",
                             [](World& world, const HttpRequest&) {
                                 // No ladder is changed here. Each is emptied when LadderOf next
                                 // reads it.
                                 ++world.Get<TournamentCalendar>().weeksEndedEarly;
                             });

}

// Reads through LadderOf, so a rank entered last week no longer counts and the player has to begin
// again with rank 1.
void CheckIsInRank(Player& player, int rankNo) {
    const TournamentLadder& ladder = LadderOf(player);
    if (!ladder.isInRank || ladder.completedRank + 1 != rankNo)
        throw std::runtime_error("the player hasn't entered this rank");
}

}
