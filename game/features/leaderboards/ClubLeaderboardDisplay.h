#pragma once
#include "game/features/leaderboards/LeaderboardList.h"
#include "protocol/records/ClubService.h"

namespace kivo {

// A board of clubs: the best, and those around one of them.
class ClubLeaderboardDisplay : public LeaderboardList {
public:
    void Describe(Fields& f) override;

    // Before it is first shown. The action runs when a row opens its club.
    void Set(std::string clubId, Callback<> onDialogCloseRequested);

private:
    void LoadLeaderboard() override;
    void CreateItems(const DataMainServer::ClubService::GetClubLeaderboardsRes& answer);

    DataMainServer::ClubService::ClubLeaderboardId leaderboardId =
        DataMainServer::ClubService::ClubLeaderboardId::WEEKLY_COINS;
    std::string _clubId;
    Callback<> _onDialogCloseRequested;
};

// None for a player without a club.
Shared<DataMainServer::ClubService::BasicClubInfo> OwnClubOf(Container& container);

}
