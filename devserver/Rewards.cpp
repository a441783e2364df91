/*
 * Pays a reward by handing it to each function registered through a Payer; all of them fill the
 * same answer, so a new kind of reward needs no change in Pay.
 */
#include "devserver/Rewards.h"

#include "devserver/accounts/UserService.h"

namespace kivo::devserver {

namespace {

// Made at first use, since Payers in other files may register before coins does.
auto& Payers() {
    static std::vector<void (*)(Player&, const Reward&, ClaimRewardRes&)> all;
    return all;
}

const Payer coins([](Player& player, const Reward& reward, ClaimRewardRes&) {
    if (reward.CoinReward && reward.CoinReward->CoinAmount > 0)
        ChangeCoins(player, reward.CoinReward->CoinAmount, reward.CoinReward->CoinChangeReason);
});

}

Payer::Payer(void (*pay)(Player&, const Reward&, ClaimRewardRes&)) {
    Payers().push_back(pay);
}

ClaimRewardRes Pay(Player& player, const Reward& reward) {
    ClaimRewardRes answer;
    for (const auto pay : Payers())
        pay(player, reward, answer);
    return answer;
}

}
