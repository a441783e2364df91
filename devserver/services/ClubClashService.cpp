/*
 * Tells the game at login when the club clash season ends and what a clash and a season pay, both
 * reward tables coming from one helper that scales a base amount by division.
 */
#include "protocol/server/ClubClashService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

// Every division has its rewards: the game looks all of them up.
DataMainServer::ClubClashService::RewardInfo Rewards(std::int64_t coins) {
    DataMainServer::ClubClashService::RewardInfo info;
    for (int division = 0; division <= 4; ++division) {
        DataMainServer::ClaimableReward::Reward reward;
        // Division 0 gets the base amount and division 4 five times as much: 1'000 gives 1'000 to
        // 5'000, and 10'000 gives 10'000 to 50'000.
        reward.CoinReward.Edit().CoinAmount = coins * (division + 1);
        info.RewardListByDivision[division] = {Shared(reward)};
    }
    info.RequirementsForOnePlayerToGetRewards.Edit().MinContributedPoints = 10;
    return info;
}

class ClubClash : public Service<DevServer::MainServer::ClubClashServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        using namespace DataMainServer::ClubClashService;
        auto& general = answer.ClubClashGeneralFeatureInfo.Edit();
        // Counted from the login, so the end moves on with each one.
        general.CurrentSeasonEndTimeUtc = World::UtcTicks(20 * 24 * 3600);
        general.ClashRewardsInfo = Rewards(1'000);
        general.SeasonRewardsInfo = Rewards(10'000);
        general.ClashPointsLeadRequiredForKnockout = 500;
        general.ShieldIapKey = "marlowen.personalized.tier2";
        general.IsFeatureEnabled = true;
    }
};

const MainService<ClubClash> clubClash;

}

}
