/*
 * Adds the settings of the special game mode to the log-in answer: the event it is bound to and
 * the two offers to show.
 */
#include "protocol/server/NonStandardGameModeService.h"

#include "devserver/Service.h"
#include "devserver/services/GameEventsService.h"

namespace kivo::devserver {

namespace {

class NonStandardGameMode : public Service<DevServer::MainServer::NonStandardGameModeServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        using namespace DataMainServer::NonStandardGameMode;
        auto& info = answer.AuthFeatureStructs.Edit().NonStandardGameModeAuthInfo.Edit();
        // If no such event is running, BoundGameEventId is not set, while the offers are sent all
        // the same.
        if (const auto event = RunningEvent(GetWorld(), GameEventId::JUST_GIN_GAME))
            info.BoundGameEventId = event->Guid;
        info.OfferToShow = OfferToShow::Piggy;
        info.SecondaryOfferToShow = OfferToShow::Charges;
    }
};

const MainService<NonStandardGameMode> nonStandardGameMode;

}

}
