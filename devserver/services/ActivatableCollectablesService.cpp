/*
 * At log-in, tells the client that item 1 is the active one in both the Boards and the Tables
 * collections, the same for every player.
 */
#include "protocol/server/ActivatableCollectablesService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class ActiveItems : public Service<DevServer::MainServer::ActivatableCollectablesServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        auto& active = answer.AllUserActivatableCollectionsState.Edit().ActiveItemIdByCollectionId;
        active["Boards"] = 1;
        active["Tables"] = 1;
    }
};

const MainService<ActiveItems> activeItems;

}

}
