/*
 * Gives each player at login the same five collections, with pieces of two items in each.
 */
#include "protocol/server/CollectablesService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class Collectables : public Service<DevServer::MainServer::CollectablesServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        constexpr int piecesOfAnItem = 4;
        auto& collections = answer.CollectablesAuthInfo.Edit().Collections;
        for (const char* id : {"Boards", "Tables", "AvatarFrames", "Emotes", "Dice"}) {
            DataMainServer::CollectablesService::CollectionUserState collection;
            collection.CollectionId = id;
            auto& pieces = collection.UserState.Edit().OwnedPiecesByItemId;
            // Item 1 has all four pieces and item 2 only two of them, so each collection shows
            // both a finished and an unfinished item.
            pieces[1] = piecesOfAnItem;
            pieces[2] = 2;
            collections.push_back(collection);
        }
    }
};

const MainService<Collectables> collectables;

}

}
