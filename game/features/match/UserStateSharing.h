/*
 * Declares a small reporter whose three setters feed one private SetState, which drops the report
 * unless the connection is ready.
 */
#pragma once
#include "engine/core/Container.h"
#include "protocol/records/shared/UserStateSharing.h"

namespace kivo {

class MainServerConnection;

// Tells the player's friends, through the server, where the player is.
class UserStateSharing {
public:
    void Inject(Container& c);
    void SetMenuState();
    void SetInGameState(std::int64_t betCoins, const std::string& roomId);
    void SetSpectatingState();

private:
    void SetState(DataMainServer::UserStateSharing::UserSceneState scene,
                  const Shared<DataMainServer::UserStateSharing::UserGameState>& game = {});
    // Filled by Inject, which must run before a setter is called, as SetState reads it first.
    MainServerConnection* connection = nullptr;
};

}
