#include "protocol/server/RematchService.h"

#include "devserver/Client.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/matchmaking/Rooms.h"
#include "devserver/tables/Tables.h"

namespace kivo::devserver {

namespace {

namespace Again = DataMainServer::Rematch;

// A finished match that may be played once more, until one of its players says no, goes or stays away.
struct RematchOffer {
    MatchRequest match;
    std::array<bool, 2> wanted{};
    std::array<Timer, 2> answers{}; // a computer's yes, or a no from somebody who doesn't come back
    bool isOver = false;
};
struct LastMatch {
    std::shared_ptr<RematchOffer> offer; // kept until the player turns to something else
    int seat = 0;
};

class Rematches : public Service<DevServer::MainServer::RematchServiceHandler> {
public:
    static void Offer(World&, const MatchReport& report) {
        const auto named = [&](const auto& room) { return room->RoomId == report.request.roomId; };
        if (std::ranges::none_of(Rooms().BetRooms, named) && std::ranges::none_of(Rooms().JustGinRooms, named))
            return;
        const auto offer = std::make_shared<RematchOffer>(RematchOffer{.match = report.request});
        for (const int seat : {0, 1})
            if (Player* player = report.request.players[seat]; !IsComputer(player))
                player->Get<LastMatch>() = {offer, seat};
    }

    static void Decline(Player& player) {
        const LastMatch last = std::exchange(player.Get<LastMatch>(), {});
        if (!last.offer || last.offer->isOver)
            return;
        End(*last.offer);
        TellIntent(last.offer->match.players[1 - last.seat], &player, false);
    }

    static void Follow(Player& player, WhenArriving::Place place) {
        using enum WhenArriving::Place;
        if (place == IN_MENUS) // perhaps from the table during a cut, when no word of it could be sent
            Decline(player);
        else if (place == IN_GAME) // perhaps back at a match that has ended meanwhile
            TellHowItStands(player);
    }

private:
    // A game whose connection was cut may have missed a word. One that was started again hears it at the table.
    void AddToLogin(DataMainServer::Auth::AuthenticateRes&) override {
        if (GetClient().isPlayerNew) // the old connection may not have closed yet
            TakeBackWish(GetPlayer());
        GetWorld().schedule.Later(0, [player = &GetPlayer()] { TellHowItStands(*player); }); // after the answer
    }

    Again::DeclareIntentRes DeclareIntent(const Again::DeclareIntentReq& request) override {
        Player& player = GetPlayer();
        Player* opponent = GetWorld().FindPlayer(request.OpponentUserId);
        const LastMatch last = player.Get<LastMatch>();
        const bool isMeant = last.offer && last.offer->match.players[1 - last.seat] == opponent;
        if (!request.WantRematch) {
            if (isMeant)
                Decline(player);
            return {};
        }
        if (!isMeant || last.offer->isOver) { // the other one has gone
            TellIntent(&player, opponent, false);
            return {};
        }
        if (player.rep.Coins < last.offer->match.bet)
            throw std::runtime_error("not enough coins for a rematch");
        Want(last.offer, last.seat);
        return {};
    }

    void Closed() override {
        Player* player = GetClient().player;
        if (player && !player->client)
            TakeBackWish(*player);
    }

    // As the game assumes after a cut. The offer stands, unless the player stays away.
    static void TakeBackWish(Player& player) {
        const LastMatch last = player.Get<LastMatch>();
        if (!last.offer || last.offer->isOver)
            return;
        last.offer->wanted[last.seat] = false;
        last.offer->answers[last.seat] = nullptr;
        AwaitAnswer(last.offer, last.seat);
    }

    static bool IsComputer(const Player* player) { return !player || player->isResident; }

    static void End(RematchOffer& offer) {
        offer.isOver = true;
        offer.answers = {};
    }

    static void TellHowItStands(Player& player) {
        const LastMatch last = player.Get<LastMatch>();
        if (last.offer && (last.offer->isOver || last.offer->wanted[1 - last.seat]))
            TellIntent(&player, last.offer->match.players[1 - last.seat], !last.offer->isOver);
    }

    static void TellIntent(const Player* listener, const Player* speaker, bool wantRematch) {
        Again::OpponentIntentChangedEvt changed;
        if (speaker)
            changed.OpponentUserRep = speaker->rep;
        changed.WantRematch = wantRematch;
        if (Rematches* service = Online<Rematches>(listener))
            service->PushOpponentIntentChanged(changed);
    }

    // Nobody waits for ever for a computer, nor for somebody who is away. That is counted once, from their leaving.
    static void AwaitAnswer(const std::shared_ptr<RematchOffer>& offer, int seat) {
        constexpr double computerThinks = 1.5, returnsWithin = 15; // enough for a short cut
        Player* player = offer->match.players[seat];
        Schedule& schedule = offer->match.players[0]->world.schedule;
        if (IsComputer(player))
            offer->answers[seat] =
                schedule.After(computerThinks, [known = std::weak_ptr(offer), seat] { Want(known.lock(), seat); });
        else if (!player->client && !offer->answers[seat])
            offer->answers[seat] = schedule.After(returnsWithin, [player] {
                if (!player->client)
                    Decline(*player);
            });
    }

    static void Want(const std::shared_ptr<RematchOffer>& offer, int seat) {
        const auto& players = offer->match.players;
        offer->wanted[seat] = true;
        TellIntent(players[1 - seat], players[seat], true);
        if (!offer->wanted[1 - seat])
            return AwaitAnswer(offer, 1 - seat);

        End(*offer);
        const auto canPay = [&](const Player* player) {
            return IsComputer(player) || player->rep.Coins >= offer->match.bet;
        };
        if (!std::ranges::all_of(players, canPay)) {
            for (const int each : {0, 1})
                TellIntent(players[each], players[1 - each], false);
            return;
        }
        const auto joinData = OpenTable(players[0]->world, offer->match);
        for (const int each : {0, 1})
            if (Rematches* service = Online<Rematches>(players[each])) {
                Again::JoinNewGameEvt join;
                if (const Player* opponent = players[1 - each])
                    join.OpponentUserRep = opponent->rep;
                join.GameStartData = joinData[each];
                service->PushJoinNewGame(join);
            }
    }
};

const MainService<Rematches> rematches;
const AfterMatch rematchesAreOffered(Rematches::Offer);
const WhenTurningAway rematchesAreDeclined(Rematches::Decline);
const WhenArriving rematchesFollow(Rematches::Follow);

}

}
