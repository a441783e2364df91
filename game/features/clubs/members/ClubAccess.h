#pragma once
#include "game/foundation/configuration/Constants.h"
#include "game/services/account/UserRepStorage.h"
#include "protocol/records/shared/Club.h"

namespace kivo {

inline bool AreClubsOpenTo(const UserRepStorage& user) {
    return user.UserRepData() && user.UserRepData()->Level >= Constants::CLUBS_MIN_REQUIRED_LEVEL;
}

// No club can let anybody in before clubs are open to them.
inline int LevelRequiredBy(const DataMainServer::ClubService::BasicClubInfo& club) {
    return std::max<int>(club.MinRequiredLevelToJoinOrRequestInv, Constants::CLUBS_MIN_REQUIRED_LEVEL);
}

}
