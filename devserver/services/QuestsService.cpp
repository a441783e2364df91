#include "protocol/server/QuestsService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class Quests : public Service<DevServer::MainServer::QuestsServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        using namespace DataMainServer::Quests;
        auto& info = answer.UserQuestsInfo.Edit();
        const std::pair<QuestType, int> offered[] = {
            {QuestType::WIN_GAMES, 3}, {QuestType::GIN, 2}, {QuestType::USE_EMOTICONS, 5}};
        for (const auto& [type, target] : offered) {
            Quest quest;
            quest.SlotNo = static_cast<int>(info.Slots.size());
            quest.QuestType = type;
            quest.ProgressTarget = target;
            quest.ProgressCurrent = 0;
            quest.RewardCoins = 500 * target;
            quest.AcquireTimestamp = World::UtcTicks();
            info.Slots.push_back(quest);
        }
        info.NextRefillTimeUTC = World::UtcTicks(6 * 3600);
        info.CanRenewForFree = true;
        info.RenewChargesCost = 5;
    }
};

const MainService<Quests> quests;

}

}
