/*
 * Shows a player one special offer after another during the just-gin event, and broadcasts wins in
 * that mode. Info works out the offers still unused, both for the log-in and for the answer of
 * MarkOfferAsUsed. Real wins and invented ones of residents share AnnounceGin.
 */
#include "protocol/server/NonStandardGameModeService.h"

#include "devserver/Residents.h"
#include "devserver/Service.h"
#include "devserver/events/GameEventsService.h"
#include "devserver/events/WonGames.h"
#include "devserver/matchmaking/Rooms.h"
#include "devserver/services/EventBroadcastService.h"

namespace kivo::devserver {

namespace mode = DataMainServer::NonStandardGameMode;

namespace {

struct JustGinOffers {
    std::string event;
    std::vector<mode::OfferToShow> used;
    KIVO_KEPT(JustGinOffers, event, used)
};

// Only spreads the news and pays nothing; a bet of 500 is announced as 1000.
void AnnounceGin(Player& winner, std::int64_t bet) {
    mode::NonStandardGameModeWinnerEvt news;
    news.UserRep = winner.rep;
    news.EarnedCoins = 2 * bet;
    Broadcast(winner.world, "NonStandardGameModeWinner", news);
}

class NonStandardGameMode : public Service<DevServer::MainServer::NonStandardGameModeServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.AuthFeatureStructs.Edit().NonStandardGameModeAuthInfo = Info();
    }

    mode::MarkOfferAsUsedRes MarkOfferAsUsed(const mode::MarkOfferAsUsedReq& request) override {
        // Only the offer now in first place can be used up; for others the answer just repeats the
        // present state. None must never enter the list, or Info would erase its padding. Calling
        // Info first also renews the list for a new event.
        if (Info().OfferToShow == request.OfferToShow && request.OfferToShow != mode::OfferToShow::None)
            GetPlayer().Get<JustGinOffers>().used.push_back(request.OfferToShow);
        mode::MarkOfferAsUsedRes answer;
        answer.NewAuthInfo = Info();
        return answer;
    }

    mode::NonStandardGameModeAuthInfo Info() const {
        using enum mode::OfferToShow;
        auto& mine = GetPlayer().Get<JustGinOffers>();
        if (const auto event = RunningEvent(GetWorld(), GameEventId::JUST_GIN_GAME); event && event->Guid != mine.event)
            mine = {.event = event->Guid};
        // The two None entries keep left[0] and left[1] valid when all three offers are used.
        // After Piggy, Giftbox comes first and Charges second.
        std::vector<mode::OfferToShow> left{Piggy, Giftbox, Charges, None, None};
        std::erase_if(left, [&](mode::OfferToShow offer) { return std::ranges::count(mine.used, offer) > 0; });
        mode::NonStandardGameModeAuthInfo info;
        info.BoundGameEventId = mine.event;
        info.OfferToShow = left[0];
        info.SecondaryOfferToShow = left[1];
        return info;
    }
};

const MainService<NonStandardGameMode> nonStandardGameMode;

const WhenMatchIsWon ginWin([](Player& winner, const MatchRequest& match) {
    if (match.justGin)
        AnnounceGin(winner, match.bet);
});

const AtStart ginResidents([](World& world) {
    KeepResidentsBusy(world, 9, 6, [](Player& resident) {
        const auto& rooms = Rooms().JustGinRooms;
        // The bet comes from a real room, so residents announce only stakes that can be played.
        AnnounceGin(resident, rooms.at(resident.world.Number(0, static_cast<int>(rooms.size()) - 1))->BetCoins);
    });
});

}

}
