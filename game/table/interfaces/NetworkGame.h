#pragma once
#include "protocol/records/GameService.h"

namespace kivo {

// What the game controller of a match on a game server can do beyond the others:
//   if (auto* match = dynamic_cast<INetworkGame*>(game)) …
class INetworkGame {
public:
    virtual ~INetworkGame() = default;
    virtual const Shared<DataGameServer::GameWonEvt>& GameWonEvt() const = 0; // none until it is won
    virtual void Resign() = 0;                                                // the opponent wins
};

}
