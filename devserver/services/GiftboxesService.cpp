/*
 * Gives the game at login a fixed stock of giftbox tickets and win points, with purchases of boxes
 * left on.
 */
#include "protocol/server/GiftboxesService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

using DataMainServer::Giftboxes::GiftboxType;

namespace {

class Giftboxes : public Service<DevServer::MainServer::GiftboxesServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        auto& info = answer.GiftboxInfo.Edit();
        auto& tickets = info.GiftboxTicketInfo.Edit().BoxTypeToTicketCount;
        tickets[GiftboxType::NORMAL_TIER1] = 2;
        tickets[GiftboxType::NORMAL_TIER2] = 1;
        // An entry of 0 is still an entry, so the third tier has a count in the map too.
        tickets[GiftboxType::NORMAL_TIER3] = 0;
        info.WinPointsInfo.Edit().CurrentWinPointCount = 1;
        info.DisableGiftboxInAppPurchases = false;
    }
};

const MainService<Giftboxes> giftboxes;

}

}
