#include "protocol/server/BattlePassService.h"

#include "devserver/Service.h"
#include "devserver/services/GameEventsService.h"

namespace kivo::devserver {

namespace {

DataMainServer::BattlePassService::BattlePassLevel Level(int number) {
    DataMainServer::BattlePassService::BattlePassLevel level;
    level.RequiredPoints = 100;
    level.FreeReward.Edit().CoinReward.Edit().CoinAmount = 200 * (number + 1);
    if (number % 3 == 0)
        level.PaidReward.Edit().Charges = 10;
    else
        level.PaidReward.Edit().CoinReward.Edit().CoinAmount = 1'000 * (number + 1);
    return level;
}

class BattlePass : public Service<DevServer::MainServer::BattlePassServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        using namespace DataMainServer::BattlePassService;
        const auto season = RunningEvent(GetWorld(), GameEventId::BATTLE_PASS);
        const std::string eventId = season ? season->Guid : std::string();
        auto& pass = answer.BattlePassFullInfo.Edit().PassInfo.Edit();
        pass.GameEventId = eventId;
        pass.SeasonNumber = 1;
        pass.BoostPointEarningMultiplier = 2;
        pass.BoostAdvanceLevels = 10;
        pass.InfiniteLevelRequiredPts = 200;
        constexpr int levels = 40; // a boost is offered while twenty are left
        for (int i = 0; i < levels; ++i)
            pass.BattlePassLevelList.push_back(Level(i));
        auto& user = answer.BattlePassFullInfo->UserInfo.Edit();
        user.ClaimedFreeRewardNumbers.Edit();
        user.ClaimedPaidRewardNumbers.Edit();
        user.DidPurchasePaidPass = false;
        user.GameEventId = eventId;
        user.CurrentLevel = user.CurrentLevelInfinite = 1;
        user.PointsInCurrentLevel = user.PointsInCurrentLevelInfinite = 20;
        user.VisibleInfiniteLevel = Level(levels);
        answer.HighestPlayedSeasonPassNumber = 1;
    }
};

const MainService<BattlePass> battlePass;

}

}
