#pragma once
#include "devserver/World.h"
#include "protocol/records/shared/Reward.h"

namespace kivo::devserver {

using DataMainServer::ClaimableReward::ClaimRewardRes;
using DataMainServer::ClaimableReward::Reward;

// Gives a player all that a reward holds. The answer tells what a wild card turned into.
ClaimRewardRes Pay(Player& player, const Reward& reward);

// Each feature pays its own kind:  const Payer charges([](Player& player, const Reward& reward, ClaimRewardRes&) { …
// });
struct Payer {
    explicit Payer(void (*pay)(Player&, const Reward&, ClaimRewardRes&));
};

}
