// What a game server answers: taking a seat, the moves, and the chat at the table.
#include "devserver/Client.h"
#include "devserver/collections/Items.h"
#include "devserver/tables/Tables.h"

#include <charconv>

namespace kivo::devserver {

using namespace DataGameServer;

namespace {

// Where a connection sits.
struct Place {
    // Shared, so the table stays alive for this connection even after it has been dropped from the
    // open ones.
    std::shared_ptr<Table> table;
    int seat = -1;
    SeatLink link;

    // Checks the seat anew on each call, since a later connection may have taken it meanwhile.
    // Callers need not look for a null table, as that throws here.
    Table& Get() const {
        if (!table)
            throw std::runtime_error("nobody has sat down here");
        if (!table->IsSeated(seat, link)) // what an old connection still had to say
            throw std::runtime_error("the player has taken this seat with another connection");
        return *table;
    }

    // Goes through Get() first, so a connection that has lost its seat is refused before the
    // collection is looked at. A player who isn't found counts as owning nothing.
    void MustOwn(World& world, const std::string& collection, int itemId) const {
        Player* player = world.FindPlayer(Get().GetSetup().seats[seat].userId);
        if (!player || !Owns(*player, collection, itemId))
            throw std::runtime_error("this item isn't the player's");
    }
};

// "Emote_21"; the oldest ones have names. -1 for anything else.
int EmoteOf(std::string_view data) {
    constexpr std::string_view prefix = "Emote_";
    // The position in this list is the emote's id, so "COOL_1" gives 2; reordering or inserting
    // names would change which item a player must own.
    constexpr std::array<std::string_view, 16> names = {
        "ANGRY_1",     "ANGRY_2",      "COOL_1",         "CRYING_1",       "HAPPY_1",      "HAPPY_2",
        "INLOVE_1",    "RICH_1",       "SHOCKED_1",      "SLEEPING_1",     "ANIM_ANGRY_1", "ANIM_CRYING_1",
        "ANIM_KISS_1", "ANIM_ROTFL_1", "ANIM_SHOCKED_1", "ANIM_SLEEPING_1"};
    if (const auto name = std::ranges::find(names, data); name != names.end())
        return static_cast<int>(name - names.begin());
    // Stays -1 if no number can be read: "Emote_" and a number too large for an int both reach the
    // end of the text without setting it. "Emote_21" gives 21, while "Emote_21x" stops before the
    // x and is refused.
    int id = -1;
    const bool isNumbered =
        data.starts_with(prefix) && std::from_chars(data.begin() + prefix.size(), data.end(), id).ptr == data.end();
    return isNumbered ? id : -1;
}

std::vector<int> Uids(const std::vector<Shared<DataGameServer::NetworkCard::NetworkCard>>& cards) {
    std::vector<int> uids;
    for (const auto& card : cards)
        uids.push_back(card->UID);
    return uids;
}

class Moves : public Service<DevServer::GameServer::GameServiceHandler> {
    void ReadyForGame(const ReadyForGameMsg&) override {
        Move([](Table& table, int seat) { table.Ready(seat); });
    }
    void DrawCard(const DrawCardMsg& message) override {
        const bool fromDiscards = message.Source == CardPile::DISCARD;
        Move([&](Table& table, int seat) {
            table.Draw(seat, fromDiscards ? rummy::Pile::Discard : rummy::Pile::Stock);
        });
    }
    void EndTurnPass(const EndTurnPassMsg&) override {
        Move([](Table& table, int seat) { table.Pass(seat); });
    }
    void EndTurnDiscardCard(const EndTurnDiscardCardMsg& message) override {
        Move([&](Table& table, int seat) { table.Discard(seat, message.DiscardedCard->UID); });
    }
    void EndRound(const EndRoundMsg& message) override {
        std::vector<std::vector<int>> groups;
        for (const auto& group : message.ValidGroups)
            groups.push_back(Uids(group));
        Move([&](Table& table, int seat) {
            table.Knock(seat, message.DiscardedCard->UID, groups, Uids(message.Deadwood));
        });
    }
    LeaveGameRes LeaveGame(const LeaveGameReq& request) override {
        LeaveGameRes answer;
        Move([&](Table& table, int seat) { answer.Success = table.Leave(seat, request.Reason); });
        return answer;
    }
    // Checks ownership before the table hears of the wish, and calls the table directly: a refusal
    // during the cooldown reaches the caller without the debug message that Move sends.
    void ChangeActiveTableId(const ChangeActiveTableIdMsg& message) override {
        const auto& place = GetClient().Get<Place>();
        place.MustOwn(GetWorld(), "Tables", message.ActiveTableId);
        place.Get().ShowTable(place.seat, message.ActiveTableId);
    }
    void DeclareIntentToUseInitialTable(const DeclareIntentToUseInitialTableMsg&) override {
        Move([](Table& table, int seat) { table.DeclareOwnTable(seat); });
    }
    void DEBUG_WinGame(const DebugWinGameMsg&) override {
        Move([](Table& table, int seat) { table.WinForTesters(seat); });
    }
    void DEBUG_EndRoundInDrawAtNextTurn(const DebugEndRoundInDrawAtNextTurnMsg&) override {
        Move([](Table& table, int) { table.DrawForTesters(); });
    }

    // A refused move leaves the game's picture of the table wrong, so its developer is told.
    template <class Action> void Move(Action action) {
        const auto& place = GetClient().Get<Place>();
        try {
            action(place.Get(), place.seat);
        } catch (const rummy::WrongMove& wrong) {
            if (place.table->GetMatch().CurrentRound()) { // otherwise it just came too late
                DebugServerGameExceptionMsg told;
                told.Message = std::string("Refused: ") + wrong.what();
                PushDEBUG_ServerGameException(told);
            }
            // Rethrown, so that the call fails for its caller too, whether or not the message was
            // pushed.
            throw;
        }
    }
};

class Chat : public Service<DevServer::GameServer::InGameChatServiceHandler> {
    SendChatMessageRes SendChatMessage(const SendChatMessageReq& request) override {
        const auto& place = GetClient().Get<Place>();
        // Predefined phrases need no ownership check. A missing message skips it as well and is
        // then refused by Table::Say.
        if (request.Message && request.Message->MessageType != ChatMessageType::PREDEFINED_TEXT)
            place.MustOwn(GetWorld(), "Emotes", EmoteOf(std::string(request.Message->Data)));
        place.Get().Say(place.seat, request.Message);
        return {};
    }
};

class Join : public Service<DevServer::GameServer::JoinServiceHandler> {
    JoinGameRes JoinGame(const JoinGameReq& request) override {
        JoinGameRes refused;
        refused.Success = false;
        const auto& tables = GetWorld().Get<Tables>().open;
        const auto found = tables.find(request.GameId);
        const int seat = request.SeatId;
        // The seat has to be checked before it is used as an index below. An unknown game, a wrong
        // seat, a computer's seat and a wrong token all get the same answer.
        if (found == tables.end() || seat < 0 || seat > 1)
            return refused;
        const Table::Seat& wanted = found->second->GetSetup().seats[seat];
        if (wanted.computer || wanted.token != request.ConnectionToken)
            return refused;
        // Has to come before the new place is written, or the old table would keep pointing at
        // this connection's services. On rejoining the same seat, the other player hears of a
        // disconnection and then of a connection.
        Closed(); // a place taken before
        GetClient().Get<Place>() = {found->second, seat, Link()};
        return found->second->Join(seat, request, Link());
    }

    void Closed() override {
        const auto& place = GetClient().Get<Place>();
        if (place.table)
            place.table->Disconnect(place.seat, Link());
    }

    // Points to this connection's own handlers, so comparing two links tells whether they come
    // from the same connection.
    SeatLink Link() const { return {GetClient().Find<Moves>(), GetClient().Find<Chat>()}; }
};

const GameService<Join> join;
const GameService<Moves> moves;
const GameService<Chat> chat;

}

}
