/*
 * Brings players to a table, against each other or against the computer. Bet, tournament and arena
 * requests go through Seek, which takes a fitting seeker from the queue or adds the player to it;
 * a request for the computer skips the queue. Both ways end in Begin, which opens the table and
 * tells the players who are online. The queue belongs to the World, and a new search first removes
 * the player's old one.
 */
#include "protocol/server/MatchmakingService.h"

#include "devserver/Client.h"
#include "devserver/services/Rooms.h"
#include "devserver/tables/Tables.h"

namespace kivo::devserver {

using namespace DataMainServer::Matchmaking;

namespace {

// Players who wait for an opponent; none waits twice.
struct Seeker {
    Player* player;
    std::string roomId;
    std::vector<std::string> avoided; // user ids
    bool justGin;
    // Belongs to the entry, so it is destroyed with it when the seeker leaves the queue.
    Timer patience; // then the computer steps in
};
struct Queue {
    std::vector<Seeker> seekers;
};

const char* const names[] = {"Ada", "Bruno", "Carla", "Dimitri", "Elif", "Frida", "Gustav", "Hana", "Ivo", "Jasmin"};

class Matchmaking : public Service<DevServer::MainServer::MatchmakingServiceHandler> {
    StartMatchmakingBetRes StartMatchmakingBet(const StartMatchmakingBetReq& request) override {
        // Only a bet request can ask for this mode, and such seekers are paired only among
        // themselves.
        Seek(request, request.GameMode == GameMode::JUST_GIN);
        return {};
    }
    StartMatchmakingTournamentRes StartMatchmakingTournament(const StartMatchmakingTournamentReq& request) override {
        Seek(request, false);
        return {};
    }
    StartMatchmakingArenaRes StartMatchmakingArena(const StartMatchmakingArenaReq& request) override {
        Seek(request, false);
        return {};
    }

    StartMatchmakingAIRes StartMatchmakingAI(const StartMatchmakingAIReq& request) override {
        // Checked before the player leaves the queue, so a refused request keeps an earlier search
        // alive.
        const Room room = CheckedRoom(request.RoomId);
        Leave(GetPlayer());
        MatchRequest match;
        match.players[0] = &GetPlayer();
        match.roomId = room.id;
        match.bet = room.bet;
        // Seat 1 stays empty, which stands for the computer. Its strength is held within 0 to 2,
        // whatever number the game sends.
        match.strength = static_cast<rummy::Strength>(std::clamp(static_cast<int>(AIType(request.AIType)), 0, 2));
        const double delay = request.DebugInstantMatchWithAI ? 0 : +request.MatchDelaySecs;
        // The match is copied into the task, because this function has returned by the time it
        // runs. No invented profile is sent here.
        GetWorld().schedule.Later(delay, [&world = GetWorld(), match] { Begin(world, match, false); });
        return {};
    }

    TryCancelMatchmakingRes TryCancelMatchmaking(const TryCancelMatchmakingReq&) override {
        TryCancelMatchmakingRes answer;
        // False if the player was not waiting, for example because a partner was found just
        // before.
        answer.CancelSuccess = Leave(GetPlayer());
        return answer;
    }

    void Closed() override {
        // Somebody who is already back on another connection keeps the place in the queue.
        if (GetClient().player && !GetClient().player->client)
            Leave(*GetClient().player);
    }

    Room CheckedRoom(const std::string& roomId) const {
        const auto room = FindRoom(roomId);
        if (!room)
            throw std::runtime_error("there is no such room");
        // Only compares; no coins are taken here.
        if (GetPlayer().rep.Coins < room->bet)
            throw std::runtime_error("not enough coins for this room");
        return *room;
    }

    bool Leave(const Player& player) const {
        return std::erase_if(GetWorld().Get<Queue>().seekers,
                             [&](const Seeker& seeker) { return seeker.player == &player; }) > 0;
    }

    template <class Request> void Seek(const Request& request, bool justGin) {
        const Room room = CheckedRoom(request.RoomId);
        World& world = GetWorld();
        Player& player = GetPlayer();
        Leave(player);
        MatchRequest match;
        match.players[0] = &player;
        match.roomId = room.id;
        match.bet = room.bet;
        match.justGin = justGin;
        // Starts at once without looking at the queue, but the opponent still gets an invented
        // profile.
        if (request.DebugInstantMatchWithAI)
            return Begin(world, match, true);

        auto& seekers = world.Get<Queue>().seekers;
        const std::vector<std::string> avoided = request.DontMatchWithUsers;
        const auto avoids = [](const std::vector<std::string>& list, const Player& other) {
            return std::find(list.begin(), list.end(), other.Id()) != list.end();
        };
        // New seekers go to the end, so the first fit is the one who has waited longest.
        const auto partner = std::find_if(seekers.begin(), seekers.end(), [&](const Seeker& other) {
            // One side's wish is enough to keep two players apart. IgnoreAllMatchmakingBlocks in
            // the new request overrides both lists, also that of the one who waits.
            const bool isAvoided = avoids(avoided, *other.player) || avoids(other.avoided, player);
            return other.roomId == room.id && other.justGin == justGin &&
                (!isAvoided || request.IgnoreAllMatchmakingBlocks);
        });
        if (partner != seekers.end()) {
            // The player must be read before the erase, which makes the iterator invalid. The
            // newcomer has seat 0, the one who waited seat 1.
            match.players[1] = partner->player;
            seekers.erase(partner);
            return Begin(world, match, true);
        }
        Seeker& waiting = seekers.emplace_back(Seeker{&player, room.id, avoided, justGin, nullptr});
        // With a negative value no timer is set, and the player waits until a partner comes or the
        // search is dropped.
        const double patience = world.options.computerAfter;
        if (patience >= 0)
            waiting.patience = world.schedule.After(patience, [&world, match] {
                // Out of the queue first, so that nobody can be paired with a player whose table
                // is being opened.
                std::erase_if(world.Get<Queue>().seekers,
                              [&](const Seeker& seeker) { return seeker.player == match.players[0]; });
                Begin(world, match, true);
            });
    }

    // Sends the players to their table. A computer opponent may pass for somebody.
    static void Begin(World& world, const MatchRequest& match, bool withProfile) {
        const auto joinData = OpenTable(world, match);
        for (const int seat : {0, 1}) {
            Matchmaking* service = Online<Matchmaking>(match.players[seat]);
            // A seat that can't be reached is passed over, and the other player is still told.
            if (!service)
                continue;
            MatchFoundEvt found;
            found.StartData = joinData[seat];
            // A real opponent is shown as is. For the computer, a profile is made up or the field
            // is left alone, as withProfile says.
            if (const Player* opponent = match.players[1 - seat])
                found.OpponentUserRep = opponent->rep;
            else if (withProfile)
                found.OpponentUserRep = Invented(world, match.players[seat]->rep);
            service->PushMatchFound(found);
        }
    }

    static DataMainServer::UserRep Invented(World& world, const DataMainServer::UserRep& opponent) {
        DataMainServer::UserRep rep;
        rep.UserId = "00000000-0000-0000-0000-000000000000";
        rep.Name = names[world.Number(0, std::size(names) - 1)];
        rep.PictureURL = "";
        rep.AvatarData = "";
        // Coins and level stay near those of the real player, to look like a fair match.
        rep.Coins = opponent.Coins + world.Number(-500, 5'000);
        // Never below 1: at level 2 a draw of -3 would give -1.
        rep.Level = std::max(1, opponent.Level + world.Number(-3, 3));
        rep.CountryCode = "FR";
        rep.ActiveDiceId = 1;
        return rep;
    }
};

const MainService<Matchmaking> matchmaking;

}

}
