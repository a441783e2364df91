#pragma once
#include "game/services/account/UserRepStorage.h"

namespace kivo {

// Who plays a game without a server.
struct SingleplayerGameData {
    UserRepRef ForwardPlayer, BackPlayer; // at this side of the table, and opposite
    int ForwardControllerId = 0, BackControllerId = 0;
    void SetUserReps(UserRepRef forwardPlayer, UserRepRef backPlayer, int forwardControllerId, int backControllerId) {
        *this = {std::move(forwardPlayer), std::move(backPlayer), forwardControllerId, backControllerId};
    }
};

}
