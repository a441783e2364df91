#include "protocol/server/RematchService.h"

#include "devserver/Client.h"
#include "devserver/matchmaking/Rooms.h"
#include "devserver/tables/Tables.h"

namespace kivo::devserver {

namespace {

namespace Again = DataMainServer::Rematch;

// A finished match that may be played once more, until one of its players says no or goes.
struct RematchOffer {
    MatchRequest match;
    std::array<bool, 2> wanted{};
    Timer computerAnswer;
};
struct LastMatch {
    std::shared_ptr<RematchOffer> offer;
    int seat = 0;
};

class Rematches : public Service<DevServer::MainServer::RematchServiceHandler> {
public:
    static void Offer(World&, const MatchReport& report) {
        const auto named = [&](const auto& room) { return room->RoomId == report.request.roomId; };
        if (std::ranges::none_of(Rooms().BetRooms, named) && std::ranges::none_of(Rooms().JustGinRooms, named))
            return;
        const auto offer = std::make_shared<RematchOffer>(RematchOffer{report.request, {}, nullptr});
        for (const int seat : {0, 1})
            if (Player* player = report.request.players[seat]; !IsComputer(player))
                player->Get<LastMatch>() = {offer, seat};
    }

    static void Decline(Player& player) {
        const LastMatch last = player.Get<LastMatch>();
        if (!last.offer)
            return;
        Close(*last.offer);
        TellIntent(last.offer->match.players[1 - last.seat], &player, false);
    }

private:
    Again::DeclareIntentRes DeclareIntent(const Again::DeclareIntentReq& request) override {
        constexpr double computerThinks = 1.5;
        Player& player = GetPlayer();
        const LastMatch last = player.Get<LastMatch>();
        if (!request.WantRematch) {
            Decline(player);
            return {};
        }
        if (!last.offer) { // the other one has gone
            TellIntent(&player, GetWorld().FindPlayer(request.OpponentUserId), false);
            return {};
        }
        if (player.rep.Coins < last.offer->match.bet)
            throw std::runtime_error("not enough coins for a rematch");

        Want(*last.offer, last.seat);
        if (IsComputer(last.offer->match.players[1 - last.seat]))
            last.offer->computerAnswer = GetWorld().schedule.After(computerThinks, [&player] {
                if (const LastMatch still = player.Get<LastMatch>(); still.offer)
                    Want(*still.offer, 1 - still.seat);
            });
        return {};
    }

    void Closed() override {
        if (GetClient().player && !GetClient().player->client)
            Decline(*GetClient().player);
    }

    static bool IsComputer(const Player* player) { return !player || player->isResident; }

    static void Close(RematchOffer& offer) {
        for (Player* player : offer.match.players)
            if (!IsComputer(player) && player->Get<LastMatch>().offer.get() == &offer)
                player->Get<LastMatch>() = {};
    }

    static void TellIntent(const Player* listener, const Player* speaker, bool wantRematch) {
        Again::OpponentIntentChangedEvt changed;
        if (speaker)
            changed.OpponentUserRep = speaker->rep;
        changed.WantRematch = wantRematch;
        if (Rematches* service = Online<Rematches>(listener))
            service->PushOpponentIntentChanged(changed);
    }

    static void Want(RematchOffer& offer, int seat) {
        const auto& players = offer.match.players;
        offer.wanted[seat] = true;
        TellIntent(players[1 - seat], players[seat], true);
        if (!offer.wanted[1 - seat])
            return;

        Close(offer);
        const auto canPay = [&](const Player* player) {
            return IsComputer(player) || player->rep.Coins >= offer.match.bet;
        };
        if (!std::ranges::all_of(players, canPay)) {
            for (const int each : {0, 1})
                TellIntent(players[each], players[1 - each], false);
            return;
        }
        const auto joinData = OpenTable(players[0]->world, offer.match);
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

}

}
