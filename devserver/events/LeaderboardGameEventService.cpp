/*
 * Runs a contest for points in rooms that people share with residents, for whichever of two events
 * is on. Wins before joining count as qualifying wins; JoinLeaderboardEvent seats the player and
 * turns some of them into a first score, which later wins and reported points raise. Each
 * occurrence has its own Brawl, kept in the world under the event's Guid. When the event ends,
 * brawlEnd takes that Brawl out, ranks its rooms and notifies the people in them of their place
 * and prize.
 */
#include "protocol/server/LeaderboardGameEventService.h"

#include "devserver/Service.h"
#include "devserver/events/GameEventsService.h"
#include "devserver/events/WonGames.h"
#include "devserver/services/PersistentNotificationsService.h"

namespace kivo::devserver {

namespace brawl = DataMainServer::LeaderboardEvent;

namespace {

constexpr int brawlRoomSize = 20, peopleInRoom = 6, winsToQualify = 2, pointsOfWin = 10;
// The last place of each step, from 0.
constexpr struct {
    // The rows must rise by rank, because brawlEnd takes the first one that reaches a player's
    // place.
    int rank, coins, giftboxes, spins;
} brawlPrizes[] = {
    {0, 25'000, 1, 1}, {2, 10'000, 1, 0}, {5, 4'000, 0, 1}, {9, 1'500, 0, 0}, {brawlRoomSize - 1, 500, 0, 0}};

struct Brawler {
    std::string userId;
    std::int64_t score = 0;
    // 0 also marks a person, so a resident's rate must be above 0.
    double pointsAnHour = 0; // of residents
    KIVO_KEPT(Brawler, userId, score, pointsAnHour)
};

struct BrawlRoom {
    std::int64_t opened = 0;
    std::vector<Brawler> members;
    KIVO_KEPT(BrawlRoom, opened, members)

    Brawler* Find(const Player& player) {
        // The pointer leads into the vector and holds only until members are added or removed.
        const auto found = std::ranges::find(members, player.Id(), &Brawler::userId);
        return found == members.end() ? nullptr : &*found;
    }
    // Residents' points are worked out on a copy at each call and never stored, so asking often
    // doesn't add them twice. The clock starts at one hour: a rate of 1.8 in a room opened 5 hours
    // ago gives 1.8 * 6 = 10.8, rounded down to one win's worth, 10 points.
    std::vector<Brawler> RankingAt(std::int64_t ticks) const {
        std::vector<Brawler> ranking = members;
        const double hours = 1 + std::max(0.0, (ticks - opened) / 36e9);
        for (Brawler& member : ranking)
            member.score += static_cast<std::int64_t>(member.pointsAnHour * hours / pointsOfWin) * pointsOfWin;
        // Being stable, the sort leaves equal scores in the order of seating, so whoever sat down
        // first ranks higher.
        std::ranges::stable_sort(ranking, std::greater(), &Brawler::score);
        return ranking;
    }
};

struct Brawl {
    std::vector<BrawlRoom> rooms;
    std::map<std::string, int> qualifyingWins;
    KIVO_KEPT(Brawl, rooms, qualifyingWins)

    BrawlRoom* RoomOf(const Player& player) {
        const auto found = std::ranges::find_if(rooms, [&](BrawlRoom& room) { return room.Find(player); });
        return found == rooms.end() ? nullptr : &*found;
    }
};

struct Brawls {
    std::map<std::string, Brawl> byEvent;
    KIVO_KEPT(Brawls, byEvent)
};

// If both events run, BOARD_BRAWL goes first. The player's level is not looked at here.
Shared<GameEvent> RunningBrawl(World& world) {
    const Shared<GameEvent> event = RunningEvent(world, GameEventId::BOARD_BRAWL);
    return event ? event : RunningEvent(world, GameEventId::PEACE_AND_ROLL);
}

// Joining closes for the last quarter: in an event of eight days, after day six.
std::int64_t QualificationEnd(const GameEvent& event) {
    return event.EndTimestampUTC - (event.EndTimestampUTC - event.StartTimestampUTC) / 4;
}

brawl::LeaderboardEventRoomInfo RoomInfoOf(World& world, const BrawlRoom& room) {
    brawl::LeaderboardEventRoomInfo info;
    for (const Brawler& member : room.RankingAt(World::UtcTicks()))
        if (const Player* player = world.FindPlayer(member.userId)) {
            brawl::LeaderboardEventParticipantInfo line;
            line.UserRep = player->rep;
            line.Score = member.score;
            info.ParticipantsSortedByPoints.push_back(line);
        }
    return info;
}

// People share a room until there are a few of them; residents have the other seats.
BrawlRoom& SeatInBrawl(World& world, Brawl& brawl, const Player& player) {
    const auto isPerson = [](const Brawler& member) { return member.pointsAnHour == 0; };
    // Only the last room takes newcomers. Once it has six people, the next player opens another,
    // filled with up to 20 residents in random order.
    if (brawl.rooms.empty() || std::ranges::count_if(brawl.rooms.back().members, isPerson) >= peopleInRoom) {
        BrawlRoom& room = brawl.rooms.emplace_back(BrawlRoom{.opened = World::UtcTicks()});
        std::vector<Player*> residents = world.Residents();
        std::ranges::shuffle(residents, world.random);
        residents.resize(std::min<std::size_t>(residents.size(), brawlRoomSize));
        // Multiplying two chances makes fast residents rare, and the 0.1 keeps every rate above 0,
        // so that none passes for a person.
        for (const Player* resident : residents)
            room.members.push_back(
                {resident->Id(), world.Number(0, 5) * pointsOfWin, 0.1 + 3 * world.Chance() * world.Chance()});
    }
    BrawlRoom& room = brawl.rooms.back();
    // A full room gives up its first resident. There is one to find, because at most five of its
    // 20 members are people at this point.
    if (std::ssize(room.members) >= brawlRoomSize)
        room.members.erase(std::ranges::find_if_not(room.members, isPerson));
    room.members.push_back({player.Id()});
    return room;
}

class LeaderboardGameEvent : public Service<DevServer::MainServer::LeaderboardGameEventServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        const Shared<GameEvent> event = RunningBrawl(GetWorld());
        // Leaving here also protects the log-in from Running(), which throws when no event is on.
        if (!event)
            return;
        auto& info = answer.LeaderboardEventInfoPerUser.Edit().EventInfo.Edit();
        info.GameEventId = event->EventId;
        info.EventStartTimeTicks = event->StartTimestampUTC;
        info.QualificationEndTimeTicks = QualificationEnd(*event);
        info.EventEndTimeTicks = event->EndTimestampUTC;
        info.MaxRoomSize = brawlRoomSize;
        for (const auto& prize : brawlPrizes) {
            brawl::RewardStep step;
            step.MinimalRequiredRank = prize.rank;
            step.CoinsReward = prize.coins;
            step.GiftboxTier1TicketsReward = prize.giftboxes;
            step.BaseSpinTheWheelSpins = prize.spins;
            info.SortedRewardSteps.push_back(step);
        }
        if (const BrawlRoom* room = Running().RoomOf(GetPlayer()))
            answer.LeaderboardEventInfoPerUser->SelfRoomInfo = RoomInfoOf(GetWorld(), *room);
    }

    // Testers join by this call as well, so it asks for the level and the time, not for the wins.
    brawl::JoinLeaderboardEventRes JoinLeaderboardEvent(const brawl::JoinLeaderboardEventReq&) override {
        // Joining again returns the room the player already has and leaves the score alone.
        // Running() throws if no event is on, so the event can be dereferenced below.
        BrawlRoom* room = Running().RoomOf(GetPlayer());
        if (!room) {
            const Shared<GameEvent> event = RunningEvent(GetWorld(), GetPlayer(), RunningBrawl(GetWorld())->EventId);
            if (!event || World::UtcTicks() >= QualificationEnd(*event))
                throw std::runtime_error("it is too late to join");
            room = &SeatInBrawl(GetWorld(), Running(), GetPlayer());
            // At most two wins count: a player with three starts at 20 points, one with none at 0.
            room->Find(GetPlayer())->score =
                std::min(Running().qualifyingWins[GetPlayer().Id()], winsToQualify) * pointsOfWin;
        }
        brawl::JoinLeaderboardEventRes answer;
        answer.SelfRoomInfo = RoomInfoOf(GetWorld(), *room);
        return answer;
    }

    brawl::GetSelfLeaderboardEventRoomInfoRes
    GetSelfLeaderboardEventRoomInfo(const brawl::GetSelfLeaderboardEventRoomInfoReq&) override {
        brawl::GetSelfLeaderboardEventRoomInfoRes answer;
        answer.SelfRoomInfo = RoomInfoOf(GetWorld(), OwnRoom());
        return answer;
    }

    brawl::AddLeaderboardEventPointsRes
    AddLeaderboardEventPoints(const brawl::AddLeaderboardEventPointsReq& request) override {
        if (request.PointsCount < 1)
            throw std::invalid_argument("points are only added");
        OwnRoom().Find(GetPlayer())->score += request.PointsCount;
        return {};
    }

    Brawl& Running() const {
        const Shared<GameEvent> event = RunningBrawl(GetWorld());
        if (!event)
            throw std::runtime_error("no leaderboard event runs");
        // The first access creates an empty Brawl for the occurrence.
        return GetWorld().Get<Brawls>().byEvent[event->Guid];
    }

    BrawlRoom& OwnRoom() const {
        if (BrawlRoom* room = Running().RoomOf(GetPlayer()))
            return *room;
        throw std::runtime_error("the player has no room");
    }
};

const MainService<LeaderboardGameEvent> leaderboardGameEvent;

const WhenMatchIsWon brawlWin([](Player& winner, const MatchRequest& match) {
    const Shared<GameEvent> event = RunningBrawl(winner.world);
    if (!event || match.areFriends)
        return;
    Brawl& brawl = winner.world.Get<Brawls>().byEvent[event->Guid];
    // Once the player has a room a win goes straight to the score; until then it is saved for
    // joining.
    if (BrawlRoom* room = brawl.RoomOf(winner))
        room->Find(winner)->score += pointsOfWin;
    else
        ++brawl.qualifyingWins[winner.Id()];
});

const WhenEventEnds brawlEnd([](World& world, const GameEvent& event) {
    using namespace DataMainServer::PersistentNotifications;
    // Taking the Brawl out before the prizes are given means that a second call for the same Guid
    // pays nothing. Ends of other events, which have no Brawl, leave here as well.
    const auto ended = world.Get<Brawls>().byEvent.extract(event.Guid);
    if (!ended)
        return;
    for (const BrawlRoom& room : ended.mapped().rooms) {
        // Residents earn until the event's planned end at the latest, even if the server was off
        // then, and only until now if it was ended early.
        const std::vector<Brawler> ranking =
            room.RankingAt(std::min<std::int64_t>(World::UtcTicks(), event.EndTimestampUTC));
        for (int rank = 0; rank < std::ssize(ranking); ++rank) {
            Player* player = world.FindPlayer(ranking[rank].userId);
            // Residents hold their places but get no notice: a person behind two of them has rank
            // 2 and the prize of that step.
            if (!player || player->isResident)
                continue;
            NotificationLeaderboardEventFinishedRank result;
            result.Rank = rank;
            result.Score = ranking[rank].score;
            PersistentNotificationReward reward;
            // Rank 3 passes the steps 0 and 2 and gets the one of 5: 4000 coins and a spin. The
            // last step reaches rank 19, the end of a full room.
            if (const auto prize =
                    std::ranges::find_if(brawlPrizes, [&](const auto& step) { return step.rank >= rank; });
                prize != std::end(brawlPrizes)) {
                reward.Coins = prize->coins;
                reward.GiftboxTier1Tickets = prize->giftboxes;
                reward.BaseSpinTheWheelTickets = prize->spins;
            }
            Notify(*player,
                   event.EventId == GameEventId::PEACE_AND_ROLL ? PersistentNotificationType::PeaceAndRollReward
                                                                : PersistentNotificationType::BoardBrawlReward,
                   result, reward);
        }
    }
});

}

}
