#pragma once
#include "game/net/NetworkGameData.h"
#include "game/table/interfaces/GameLaunchSettings.h"

namespace kivo {

// In the just-gin rooms nobody may knock: a round ends with gin or not at all.
class JustGinHelper {
public:
    void Inject(Container& c) { c(settings, network); }
    bool IsPlayingJustGinGameNow() const {
        const auto& match = network->Data.MatchData;
        return settings->IsMultiplayer() && match && match->MatchType == MatchType::JUST_GIN;
    }

private:
    GameLaunchSettings* settings = nullptr;
    NetworkGameDataProvider* network = nullptr;
};

}
