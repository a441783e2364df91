#pragma once
#include "game/features/clubs/clash/ClashWire.h"

namespace kivo {

class FakeUserRep;

// A made-up clash, for looking at its screens without a server. While the console's switch shows it, held keys vary
// it: 1 to 6 the rival's score, 1 to 3 the shields, F the length of the battle's log, S that of the season's.
struct MockClubData {
    using Logs = std::vector<Shared<ClashWire::ClubClashBattleContributionLog>>;

    static bool ShouldShowMockData();

    static DataMainServer::ClubService::BasicClubInfo Club(int number); // 1 to 4
    static ClashWire::GetClashSeasonLogsRes SeasonContributionLogs();
    static ClashWire::ClashRoomsPointsInfo ClashRoomsPointsInfo();
    static ClashWire::ClubClashStateOfClub_FullInfo FullInfo1(FakeUserRep* fakeUserRep);
    static ClashWire::ClubClashStateOfClub_MediumInfo MediumInfo1(int club1Score, int club2Score);
    static Logs BattleContributionLogs(FakeUserRep& fakeUserRep, bool spam);
    static ClashWire::NewClashBattleLogAppearedEvt MockBattleLog(FakeUserRep& fakeUserRep,
                                                                 const ClashWire::ClashBattleState& state);
    static ClashWire::ClashBattleContributionEvt ClashBattleContributionEvt();
};

}
