/*
 * Opens the record of claimed sets in the login answer but adds no entry for any collection.
 */
#include "protocol/server/SetsService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class Sets : public Service<DevServer::MainServer::SetsServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        answer.ClaimedSetsInfo.Edit().SetIdsWithClaimedRewardsByCollectionId.Edit();
    }
};

const MainService<Sets> sets;

}

}
