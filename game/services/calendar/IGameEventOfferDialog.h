#pragma once
#include "protocol/records/shared/GameEvents.h"

namespace kivo {

// Stands on the root of a dialog that presents one event of the calendar. Its opener calls Set, then says who he is.
class IGameEventOfferDialog {
public:
    virtual ~IGameEventOfferDialog() = default;
    virtual void Set(const Shared<DataMainServer::GameEvents::GameEvent>& /*gameEvent*/) {}

    std::string OfferOrigin;
};

}
