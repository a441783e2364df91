/*
 * Maps each game type to the function that installs it, filled by Register and read by
 * InstallInto.
 */
#include "game/table/game/GameKinds.h"

#include <map>

namespace kivo {

static std::map<GameType, GameKinds::Install>& KnownKinds() {
    // Created on first use, so features can register from their static initialisers in whatever
    // order those run.
    static std::map<GameType, GameKinds::Install> kinds;
    return kinds;
}

bool GameKinds::Register(GameType type, Install install) {
    // A second registration replaces the first and returns false.
    return KnownKinds().insert_or_assign(type, install).second;
}

void GameKinds::InstallInto(Container& scene, GameType type) {
    const auto known = KnownKinds().find(type);
    if (known == KnownKinds().end())
        throw std::logic_error("nobody plays a game of the kind " + EnumName(type));
    known->second(scene);
}

}
