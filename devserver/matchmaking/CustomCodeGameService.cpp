/*
 * Lets two players meet through a code that one creates and the other enters. CodeGames holds the
 * games that haven't begun: creating adds one, joining fills its second seat, and the guest's
 * acceptance removes it and opens a table. LeaveAll undoes a player's part in any of them, and is
 * used when the player leaves, joins another game, connects anew, loses the connection or is
 * turned away.
 */
#include "protocol/server/CustomCodeGameService.h"

#include "devserver/Client.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/matchmaking/Rooms.h"
#include "devserver/tables/Tables.h"

namespace kivo::devserver {

namespace {

namespace ByCode = DataMainServer::CustomCodeGameService;

struct CodeGames {
    std::map<int, MatchRequest> open; // by code; who has created one sits on the first seat

    // Compares addresses, so it finds the game in which this very player has the seat, or the end
    // of the map.
    auto Of(const Player& player, int seat) {
        return std::ranges::find_if(open, [&](const auto& game) { return game.second.players[seat] == &player; });
    }
};

bool IsInGame(Player& player) { // that hasn't begun
    auto& games = player.world.Get<CodeGames>();
    return games.Of(player, 0) != games.open.end() || games.Of(player, 1) != games.open.end();
}

class GamesByCode : public Service<DevServer::MainServer::CustomCodeGameServiceHandler> {
public:
    // A game ends with its creator, and its guest is told so. A guest who leaves just empties the
    // second seat, and the code stays good for somebody else.
    static void LeaveAll(Player& player) {
        auto& games = player.world.Get<CodeGames>();
        if (const auto created = games.Of(player, 0); created != games.open.end()) {
            ByCode::GameDestroyedEvt destroyed;
            destroyed.GameCode = created->first;
            if (GamesByCode* service = Online<GamesByCode>(created->second.players[1]))
                service->PushGameDestroyed(destroyed);
            // The event and the guest were read from this entry, so it can't go any earlier.
            games.open.erase(created);
        }
        if (const auto joined = games.Of(player, 1); joined != games.open.end())
            Seat(joined->second, nullptr);
    }

private:
    ByCode::CreateNewGameRes CreateNewGame(const ByCode::CreateNewGameReq& request) override {
        const Room room = FindRoom(request.BetRoomId, RoomKind::Bet);
        // LeaveAll is registered with WhenTurningAway below, which is how an older game of the
        // same player ends before the new one is added.
        TurnAway(GetPlayer());
        CheckCoins(GetPlayer(), room);
        auto& games = GetWorld().Get<CodeGames>().open;
        int code = 0;
        // Draws again while the code is in use. The subscript below would otherwise return the
        // other players' game, and this one would overwrite its first seat.
        do
            code = GetWorld().Number(10'000, 99'999);
        while (games.contains(code));
        MatchRequest& match = games[code];
        match.players[0] = &GetPlayer();
        match.roomId = room.id;
        match.bet = room.bet;
        ByCode::CreateNewGameRes answer;
        answer.GameCode = code;
        return answer;
    }

    ByCode::JoinGameRes JoinGame(const ByCode::JoinGameReq& request) override {
        // Leaving first keeps a player out of two games. It also means that nobody can join their
        // own: its code has just been removed and counts as invalid.
        LeaveAll(GetPlayer());
        auto& games = GetWorld().Get<CodeGames>().open;
        const auto game = games.find(request.GameCode);
        ByCode::JoinGameRes answer;
        // A guest whom the creator has blocked gets the same answer as for an unknown code, and so
        // isn't told of the block.
        if (game == games.end() || HasBlocked(*game->second.players[0], GetPlayer().Id())) {
            answer.Result = ByCode::JoinGameResult::INVALID_CODE;
        } else if (game->second.players[1]) {
            answer.Result = ByCode::JoinGameResult::SOMEONE_ALREADY_JOINED;
        } else {
            Seat(game->second, &GetPlayer());
            answer.BetRoomId = game->second.roomId;
            answer.CreatorUserRep = game->second.players[0]->rep;
        }
        return answer;
    }

    // Called by the guest, whose yes starts the game for both; the creator isn't asked again.
    ByCode::AcceptGameRes AcceptGame(const ByCode::AcceptGameReq&) override {
        auto& games = GetWorld().Get<CodeGames>();
        const auto joined = games.Of(GetPlayer(), 1);
        if (joined == games.open.end())
            throw std::runtime_error("the player has joined no game");
        // A copy, because erasing the game destroys the original while its players, room and bet
        // are still needed.
        MatchRequest match = joined->second;
        // Either may have spent coins since the game was created or joined. The check comes before
        // the game is removed, so a refusal leaves it open.
        for (const Player* player : match.players)
            CheckCoins(*player, FindRoom(match.roomId, RoomKind::Bet));
        games.open.erase(joined);
        match.areFriends = AreFriends(GetPlayer(), match.players[0]->Id());
        const auto joinData = OpenTable(GetWorld(), match);
        // Each player hears of the other, hence 1 - seat, and gets the join data of their own
        // seat.
        for (const int seat : {0, 1})
            if (GamesByCode* service = Online<GamesByCode>(match.players[seat])) {
                ByCode::GameStartEvt start;
                start.OpponentUserRep = match.players[1 - seat]->rep;
                start.GameStartData = joinData[seat];
                service->PushGameStart(start);
            }
        return {};
    }

    ByCode::DestroyGameRes DestroyGame(const ByCode::DestroyGameReq&) override {
        return LeaveInTime(GetPlayer()), ByCode::DestroyGameRes();
    }
    ByCode::LeaveGameRes LeaveGame(const ByCode::LeaveGameReq&) override {
        return LeaveInTime(GetPlayer()), ByCode::LeaveGameRes();
    }

    // The game may take an answer before the start that came with it: a yes would leave the other one alone there.
    static void LeaveInTime(Player& player) {
        // Being at a table without an open game means that AcceptGame has already removed it. The
        // exception tells the game that it is too late to leave.
        if (!IsInGame(player) && TableOf(player))
            throw std::runtime_error("the game has begun");
        LeaveAll(player);
    }

    // A game that connects is in none, and the old connection may not have closed yet.
    void AddToLogin(DataMainServer::Auth::AuthenticateRes&) override {
        if (GetClient().isPlayerNew)
            LeaveAll(GetPlayer());
    }
    void Closed() override {
        // The player may already have a newer connection, and then this late end of the old one
        // must not take them out of a game.
        if (GetClient().player && !GetClient().player->client)
            LeaveAll(*GetClient().player);
    }

    // Puts a guest on the second seat, or empties it for null, and tells the creator. An event
    // without a user stands for the empty seat.
    static void Seat(MatchRequest& match, Player* guest) {
        match.players[1] = guest;
        ByCode::OpponentChangedEvt changed;
        if (guest)
            changed.OpponentUserRep = guest->rep;
        if (GamesByCode* service = Online<GamesByCode>(match.players[0]))
            service->PushOpponentChanged(changed);
    }
};

const MainService<GamesByCode> gamesByCode;
// A static member can serve as this hook because it needs no connection, just the player.
const WhenTurningAway codesExpire(GamesByCode::LeaveAll);
const AwaitsMatch codesWait(IsInGame);

}

}
