/*
 * Finds opponents for players who want a match in a room. Each kind of call checks the room and
 * the player, then Seek pairs them with somebody who waits or puts them on the list. When a
 * seeker's patience ends, a resident or the computer takes the second seat. Either way Begin opens
 * the table, and Tell brings both players the result, or a cancellation if the table was refused.
 */
#include "protocol/server/MatchmakingService.h"

#include "devserver/Client.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/matchmaking/Rooms.h"
#include "devserver/tables/Tables.h"

namespace kivo::devserver {

namespace {

namespace Seeking = DataMainServer::Matchmaking;

// Players who wait for an opponent; none waits twice.
struct Seeker {
    MatchRequest match;               // with the seeker on the first seat
    std::vector<std::string> avoided; // user ids
    // False for those who asked for the computer: Seek passes them over, and no resident is chosen
    // for them.
    bool wantsPeople;
    Timer patience; // then the computer steps in

    // Looks from this seeker's side alone. Seek asks both sides, since either may avoid or have
    // blocked the other.
    bool Accepts(Player& other) const {
        return std::ranges::find(avoided, other.Id()) == avoided.end() && !HasBlocked(*match.players[0], other.Id());
    }
};
struct Seekers {
    std::vector<Seeker> waiting;
};

// Tells whether the player was waiting, which is what TryCancelMatchmaking answers. The timer is
// part of the seeker and is destroyed with it.
bool StopSeeking(Player& player) {
    return std::erase_if(player.world.Get<Seekers>().waiting,
                         [&](const Seeker& seeker) { return seeker.match.players[0] == &player; }) > 0;
}

// One of the few residents who are nearest to the seeker in level; a stranger, since friends' games earn less.
Player* ResidentFor(World& world, const Seeker& seeker) {
    constexpr int choice = 8;
    std::vector<Player*> residents = world.Residents();
    std::erase_if(residents, [&](Player* resident) { return !seeker.Accepts(*resident); });
    Player& player = *seeker.match.players[0];
    std::ranges::stable_sort(residents, {}, [&](const Player* resident) {
        // Pairs compare their first part first, and false sorts before true. For a player of level
        // 10, a stranger of level 14 therefore comes before a friend of level 10.
        return std::pair(AreFriends(player, resident->Id()), std::abs(resident->rep.Level - player.rep.Level));
    });
    // With eight or more candidates one of the first eight is drawn, with three one of those
    // three. If the seeker accepts none, the second seat stays null, as in a match against the
    // computer.
    return residents.empty() ? nullptr : residents[world.Number(0, std::min<int>(choice, residents.size()) - 1)];
}

class Matchmaking : public Service<DevServer::MainServer::MatchmakingServiceHandler> {
    Seeking::StartMatchmakingBetRes StartMatchmakingBet(const Seeking::StartMatchmakingBetReq& request) override {
        const bool justGin = request.GameMode == Seeking::GameMode::JUST_GIN;
        const Room room = FindRoom(request.RoomId, justGin ? RoomKind::JustGin : RoomKind::Bet);
        CheckLevel(GetPlayer(), room.minLevel);
        MatchRequest match = MatchIn(room);
        match.justGin = justGin;
        Seek(match, request);
        return {};
    }
    Seeking::StartMatchmakingTournamentRes
    StartMatchmakingTournament(const Seeking::StartMatchmakingTournamentReq& request) override {
        const Room room = FindRoom(request.RoomId, RoomKind::Tournament);
        const MatchRequest match = MatchIn(room);
        // MatchIn has turned the player away from whatever they waited for by now, even if this
        // check then refuses them.
        CheckIsInRank(GetPlayer(), room.number);
        Seek(match, request);
        return {};
    }
    Seeking::StartMatchmakingArenaRes StartMatchmakingArena(const Seeking::StartMatchmakingArenaReq& request) override {
        const Room room = FindRoom(request.RoomId, RoomKind::Arena);
        const MatchRequest match = MatchIn(room);
        CheckIsInArena(GetPlayer(), room.number);
        Seek(match, request);
        return {};
    }

    Seeking::StartMatchmakingAIRes StartMatchmakingAI(const Seeking::StartMatchmakingAIReq& request) override {
        constexpr double longestDelay = 10;
        const Room room = FindRoom(request.RoomId, RoomKind::Bet);
        CheckLevel(GetPlayer(), room.minLevel);
        MatchRequest match = MatchIn(room);
        // Unknown types are pulled to the nearest known strength, so 7 becomes 2. This replaces
        // the easy strength that MatchIn may have set for a beginner.
        match.strength =
            static_cast<rummy::Strength>(std::clamp(static_cast<int>(Seeking::AIType(request.AIType)), 0, 2));
        // A delay of 25 becomes 10, and a negative one becomes 0. The plus yields a plain number
        // of the type that std::min needs.
        const double delay = request.MatchDelaySecs > 0 ? std::min(+request.MatchDelaySecs, longestDelay) : 0;
        Wait({match, {}, false, nullptr}, request.DebugInstantMatchWithAI ? 0 : delay);
        return {};
    }

    Seeking::TryCancelMatchmakingRes TryCancelMatchmaking(const Seeking::TryCancelMatchmakingReq&) override {
        Seeking::TryCancelMatchmakingRes answer;
        answer.CancelSuccess = StopSeeking(GetPlayer());
        return answer;
    }

    // A game that connects seeks nobody, and the old connection may not have closed yet.
    void AddToLogin(DataMainServer::Auth::AuthenticateRes&) override {
        if (GetClient().isPlayerNew)
            StopSeeking(GetPlayer());
    }
    void Closed() override {
        // Seeking ends when no connection is left. If the player already has a new client, the old
        // one's end is ignored.
        if (GetClient().player && !GetClient().player->client)
            StopSeeking(*GetClient().player);
    }

    // What the kinds of match have in common. TurnAway reaches seekersLeave below, which takes the
    // player off the list, so that a new search replaces the old one.
    MatchRequest MatchIn(const Room& room) const {
        constexpr int lastBeginnersLevel = 5;
        TurnAway(GetPlayer());
        CheckCoins(GetPlayer(), room);
        MatchRequest match;
        match.players[0] = &GetPlayer();
        match.roomId = room.id;
        match.bet = room.bet;
        // Beginners, up to and including level 5, get an easy opponent where the computer plays.
        if (GetPlayer().rep.Level <= lastBeginnersLevel)
            match.strength = rummy::Strength::Easy;
        return match;
    }

    template <class Request> void Seek(MatchRequest match, const Request& request) {
        World& world = GetWorld();
        // The second seat is still null here, which makes it a match against the computer.
        if (request.DebugInstantMatchWithAI)
            return Begin(world, match);
        const Seeker seeker{match, request.DontMatchWithUsers, true, nullptr};
        const auto& waiting = world.Get<Seekers>().waiting;
        // New seekers are added at the end, so the first one that fits has waited longest. The
        // room must be the same and the other must want people. The flag for ignoring blocks
        // overrides the wishes of both sides, though it is read from the newcomer's request alone.
        const auto partner = std::ranges::find_if(waiting, [&](const Seeker& other) {
            const bool agree = seeker.Accepts(*other.match.players[0]) && other.Accepts(GetPlayer());
            return other.wantsPeople && other.match.roomId == match.roomId &&
                (agree || request.IgnoreAllMatchmakingBlocks);
        });
        if (partner == waiting.end())
            return Wait(seeker, world.options.computerAfter);
        match.players[1] = partner->match.players[0];
        Begin(world, match);
    }

    // Adds a seeker to the list. With negative seconds no timer is set, so with --opponent-after
    // -1 they wait until a person comes or they stop.
    void Wait(const Seeker& seeker, double seconds) {
        World& world = GetWorld();
        Seeker& waiting = world.Get<Seekers>().waiting.emplace_back(seeker);
        // The lambda holds its own copy of the seeker, because the entry in the vector may have
        // moved or gone by the time it runs.
        if (seconds >= 0)
            waiting.patience = world.schedule.After(seconds, [&world, seeker] {
                MatchRequest match = seeker.match;
                match.players[1] = seeker.wantsPeople ? ResidentFor(world, seeker) : nullptr;
                Begin(world, match);
            });
    }

    // Sends the players to their table, unless one has spent the stake while waiting. They hear of it after the answer
    // to their call.
    static void Begin(World& world, const MatchRequest& match) {
        // Stays empty if OpenTable refuses, and Tell takes that as the sign to send cancellations.
        std::optional<std::array<Seeking::GameJoinData, 2>> joinData;
        try {
            joinData = OpenTable(world, match);
        } catch (const std::runtime_error& refusal) {
            World::Log(std::string("a match is cancelled: ") + refusal.what());
        }
        // Match and join data are copied into the lambda, which runs after this function has
        // returned.
        world.schedule.Later(0, [match, joinData] { Tell(match, joinData); });
    }

    static void Tell(const MatchRequest& match, const std::optional<std::array<Seeking::GameJoinData, 2>>& joinData) {
        for (const int seat : {0, 1}) {
            Matchmaking* service = Online<Matchmaking>(match.players[seat]);
            if (service && joinData) {
                Seeking::MatchFoundEvt found;
                found.StartData = (*joinData)[seat];
                // The opponent is null for the computer, and the event then names nobody.
                if (const Player* opponent = match.players[1 - seat])
                    found.OpponentUserRep = opponent->rep;
                service->PushMatchFound(found);
            } else if (service) {
                Seeking::MatchCancelledEvt cancelled;
                cancelled.Reason = Seeking::MatchCancelledReason::INTERNAL_ERROR;
                service->PushMatchCancelled(cancelled);
            }
        }
    }
};

const MainService<Matchmaking> matchmaking;
// The lambda drops the result of StopSeeking, which matters just to a player who cancels.
const WhenTurningAway seekersLeave([](Player& player) { StopSeeking(player); });
const AwaitsMatch seekersWait([](Player& player) {
    return std::ranges::any_of(player.world.Get<Seekers>().waiting,
                               [&](const Seeker& seeker) { return seeker.match.players[0] == &player; });
});

}

}
