/*
 * Fills the login answer with a key event in two parts, the rules of the event and the user's own
 * state, which includes the cost and reward of each element.
 */
#include "protocol/server/KeyGameEventService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class KeyEvent : public Service<DevServer::MainServer::KeyGameEventServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        using namespace DataMainServer::KeyGameEvent;
        auto& event = answer.KeyGameEventInfoPerUser.Edit().EventInfo.Edit();
        constexpr int elements = 24;
        // A tick is 100 nanoseconds, hence ten million a second. An hour makes 36'000'000'000
        // ticks, too many for 32 bits.
        constexpr std::int64_t ticksPerHour = 3600ll * 10'000'000;
        event.LastMomentWhenCanUnlockTicks = World::UtcTicks(10 * 24 * 3600);
        event.MaxKeysEarnablePerDay = 5;
        event.UnlockableElementsCount = elements;
        event.GiftboxPiecesRequiredToGetGiftbox = 4;
        event.EarnableDice.Edit().DiceId = 3;
        event.EarnableDice->RequiredDiceParts = 4;
        event.TimePlayersHaveToWaitForGiftboxTicks = ticksPerHour;
        auto& user = answer.KeyGameEventInfoPerUser->UserState.Edit();
        user.KeysCount = 2;
        user.KeysEarnedTodayCount = user.GiftboxPiecesCount = user.DicePiecesCount = 0;
        user.HasIncomingGiftboxDelivery = false;
        user.UnlockedItemNumbers.Edit();
        // Runs over the same count that the rules announce, so each element has its reward.
        for (int i = 0; i < elements; ++i) {
            RewardWithCost item;
            item.Reward.Edit().Coins = 200 * (i + 1);
            item.Reward->Charges = 0;
            // Whole division makes three price bands: items 0 to 7 cost 1 key, 8 to 15 cost 2 and
            // 16 to 23 cost 3, which is 48 keys in all.
            item.KeysCost = 1 + i / 8;
            user.RewardsInEachItem.push_back(item);
        }
        user.LastSaveTimeTicks = World::UtcTicks();
    }
};

const MainService<KeyEvent> keyEvent;

}

}
