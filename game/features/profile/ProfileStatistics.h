#pragma once
#include "engine/core/Component.h"
#include "protocol/records/UserService.h"

namespace kivo {

class Text;

// How a player's games went.
class ProfileStatistics : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const DataMainServer::User::GetProfileInfoRes& profile);

    static float CalculateWinRatio(float gamesWon, float gamesLost);
    std::string
    CreateUserHistory(const std::vector<wire::Flag>& newestFirst) const; // the newest is larger, at the right

private:
    Ref<Text> winRatio, totalGames, totalKnocks, totalGins, winsAndLoses;
    std::string winColor = "#00FF00FF", loseColor = "#FF0000FF";
};

}
