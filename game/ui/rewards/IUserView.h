#pragma once
#include "protocol/records/shared/User.h"

namespace kivo {

// Shows a player: face, frame, flag, name, coins, level, as far as the view has them.
class IUserView {
public:
    virtual ~IUserView() = default;
    // Without a player it stays as it is.
    virtual void Set(const Shared<DataMainServer::UserRep>& user, bool delayOneFrame, bool ignoreSamePicture) = 0;
};

}
