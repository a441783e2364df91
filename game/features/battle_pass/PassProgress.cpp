/*
 * Reads a pass's state out of the record that FullInfo() supplies and keeps none of its own, so
 * each answer follows the record as it is at that moment. Pass() and User() stand in blank records
 * where there is no pass, which lets the rest calculate without checking for one. RewardOf finds
 * what a level gives, and CanClaim and GetFirstClaimableRewardIndex weigh that against the
 * player's level, his purchases and the lists of claimed levels. SummariseRewards stands apart
 * from the class and turns a list of rewards into entries ready for display.
 */
#include "game/features/battle_pass/PassProgress.h"

#include <algorithm>

namespace kivo {

using PlainReward = DataMainServer::ClaimableReward::Reward;

// The blank record is static because a reference to it is handed out. It lists no levels, so
// LevelCount() is 0 and loops over the levels do nothing.
const BattlePassEventInfo& PassProgress::Pass() const {
    static const BattlePassEventInfo none;
    return HasPass() ? *FullInfo()->PassInfo : none;
}

const BattlePassUserInfo& PassProgress::User() const {
    static const BattlePassUserInfo none;
    return HasPass() ? *FullInfo()->UserInfo : none;
}

// Levels without a paid reward are skipped, so a position in the result is not a level number.
std::vector<PassReward> PassProgress::PaidRewards() const {
    std::vector<PassReward> rewards;
    for (int level = 0; level < LevelCount(); ++level)
        if (PassReward reward = RewardOf(level, true))
            rewards.push_back(std::move(reward));
    return rewards;
}

// Every level past the list costs the same. With 30 listed levels, level 29 has its own price,
// while 30 and 45 both cost InfiniteLevelRequiredPts.
int PassProgress::GetPointsInLevel(int level) const {
    if (level < 0)
        return 0;
    return level >= LevelCount() ? Pass().InfiniteLevelRequiredPts : Pass().BattlePassLevelList[level]->RequiredPoints;
}

// A share from 0 to 1: levels behind the player are full, those ahead empty. In the current one,
// 40 points of 300 give about 0.13.
float PassProgress::GetFill(int level) const {
    if (level != GetCurrentLevel())
        return level < GetCurrentLevel() ? 1 : 0;
    const int needed = GetPointsInLevel(level);
    // A level that needs no points counts as full, which also avoids dividing by zero.
    return needed > 0 ? static_cast<float>(GetCurrentPointsInCurrentLevel()) / static_cast<float>(needed) : 1;
}

std::string PassProgress::PointsText() const {
    return std::to_string(GetCurrentPointsInCurrentLevel()) + "/" + std::to_string(GetPointsInLevel(GetCurrentLevel()));
}

// The infinite level to show next: the one after the highest claimed paid level, but never below
// the first infinite one. With 30 listed levels, a highest claim of 12 gives 30 and one of 32
// gives 33. Without a pass it is -1.
int PassProgress::GetCurrentDisplayedInfLevelNumber() const {
    if (!HasPass())
        return -1;
    const std::vector<int>& claimed = User().ClaimedPaidRewardNumbers;
    if (!User().VisibleInfiniteLevel || claimed.empty())
        return LevelCount();
    // The inner limit keeps the + 1 from overflowing when the claimed number is INT32_MAX.
    return std::max(LevelCount(), std::min(std::ranges::max(claimed), INT32_MAX - 1) + 1);
}

// At level 35 with 33 displayed, levels 33 and 34 are finished and unclaimed, so this gives 2. For
// a player still among the listed levels it is negative, so compare it with > 0 and don't use it
// as a count unchecked.
int PassProgress::GetRemainingInfLevelsToClaim() const {
    return HasPass() ? GetCurrentLevel() - GetCurrentDisplayedInfLevelNumber() : 0;
}

// The product is capped as a double, before the cast, because casting a value beyond int's range
// is undefined. Fractions are cut off: 5 points at 1.5 give 7. A multiplier of 1 or less, such as
// the 0 of a blank user, leaves the points as they were.
int PassProgress::Multiplied(int points) const {
    const double multiplied = std::min<double>(User().PointEarningMultiplier * points, INT32_MAX);
    return multiplied > points ? static_cast<int>(multiplied) : points;
}

// Infinite levels have no records of their own: they all share VisibleInfiniteLevel, so any level
// from LevelCount() up gives the same reward. The result is null for a negative level, or where
// the record or that side of it is absent.
PassReward PassProgress::RewardOf(int level, bool isPremium) const {
    if (level < 0)
        return nullptr;
    const auto& rewards = level < LevelCount() ? Pass().BattlePassLevelList[level] : User().VisibleInfiniteLevel;
    if (!rewards)
        return nullptr;
    return isPremium ? rewards->PaidReward : rewards->FreeReward;
}

// The order of the checks decides which reason is reported when several apply. An unreached
// premium level gives TOO_LOW_LEVEL even if the ticket is not bought either. The first two
// refusals carry a blank reward, the later ones the real one, so it can still be shown.
PassProgress::Claimability PassProgress::CanClaim(int level, bool isPremium) const {
    using enum CantClaimReason;
    if (level >= LevelCount() && !DidPurchaseBoost())
        return {PlainReward(), BOOST_NOT_PURCHASED};
    const PassReward reward = RewardOf(level, isPremium);
    if (!reward)
        return {PlainReward(), NO_REWARD};
    if (!CanDisplayEvent())
        return {reward, NO_EVENT_INFO};
    // The current level is the one still being filled, so it can't be claimed yet: at level 5,
    // levels 0 to 4 are open.
    if (level >= GetCurrentLevel())
        return {reward, TOO_LOW_LEVEL};
    if (isPremium && !DidBuyPass())
        return {reward, NOT_PURCHASED};
    if (IsClaimed(level, isPremium))
        return {reward, ALREADY_CLAIMED};
    return {reward, std::nullopt};
}

bool PassProgress::IsClaimed(int level, bool isPremium) const {
    return std::ranges::count(isPremium ? User().ClaimedPaidRewardNumbers : User().ClaimedFreeRewardNumbers, level) > 0;
}

// The final listed level and the infinite ones are left out: with 30 levels, the highest that can
// qualify is 28.
bool PassProgress::IsCoinsOrChargesFreeReward(int level) const {
    const PassReward reward = level < LevelCount() - 1 ? RewardOf(level, false) : nullptr;
    return reward && ((reward->CoinReward && reward->CoinReward->CoinAmount > 0) || reward->Charges > 0);
}

// Searches from the lowest level up, and within a level the free side before the paid one. It
// stops at the end of the list, so infinite levels are not found here.
std::optional<PassProgress::Place> PassProgress::GetFirstClaimableRewardIndex() const {
    for (int level = 0; level < std::min(LevelCount(), GetCurrentLevel()); ++level)
        for (const bool isPremium : {false, true})
            if (RewardOf(level, isPremium) && !IsClaimed(level, isPremium) && (!isPremium || DidBuyPass()))
                return Place{level, isPremium};
    return std::nullopt;
}

// The search above covers the listed levels alone, so the infinite ones are added by their count.
bool PassProgress::HasCollectableReward() const {
    return GetFirstClaimableRewardIndex() || (DidBuyPass() && GetRemainingInfLevelsToClaim() > 0);
}

// Compares how many levels were claimed, not which. Without the check for LevelCount() > 0, a
// player without a pass would count as done, as 0 equals 0.
bool PassProgress::DidCollectAllRewards() const {
    const auto free = std::ssize(User().ClaimedFreeRewardNumbers);
    return LevelCount() > 0 && free == LevelCount() && std::ssize(User().ClaimedPaidRewardNumbers) == free;
}

bool PassProgress::DidCollectAnyRewards() const {
    return !User().ClaimedFreeRewardNumbers.empty() || !User().ClaimedPaidRewardNumbers.empty();
}

// The blocks below run in the order in which the entries are to appear, so moving one changes what
// the player sees first. Null rewards are dropped at the start, because everything after it
// dereferences them freely.
std::vector<RewardSummaryEntry> SummariseRewards(const std::vector<PassReward>& listed) {
    std::vector<PassReward> rewards = listed;
    std::erase_if(rewards, [](const PassReward& reward) { return !reward; });
    std::vector<RewardSummaryEntry> entries;
    const auto add = [&]() -> PlainReward& { return *entries.emplace_back(RewardSummaryEntry{PlainReward()}).reward; };
    // Adds up one numeric field, given as a member pointer, over all rewards. A sum of 0 makes no
    // entry.
    const auto addSum = [&](auto PlainReward::*field) {
        int sum = 0;
        for (const PassReward& reward : rewards)
            sum += (*reward).*field;
        if (sum > 0)
            add().*field = sum;
    };

    // Coins are summed in 64 bits, since many large amounts together may exceed an int.
    std::int64_t coins = 0;
    int wildCards = 0;
    wire::Map<int, int> scratchcards;
    for (const PassReward& reward : rewards) {
        coins += reward->CoinReward ? std::int64_t(reward->CoinReward->CoinAmount) : 0;
        wildCards += reward->HasWildCard ? 1 : 0;
        for (const auto& [tier, count] : reward->ScratchcardTicketsByTiers)
            scratchcards[tier] += count;
    }

    if (coins > 0)
        add().CoinReward.Edit().CoinAmount = coins;
    addSum(&PlainReward::Charges);
    for (const PassReward& reward : rewards)
        if (reward->DiceToUnlock > 0) {
            add().DiceToUnlock = reward->DiceToUnlock;
            // Rewards with two dice and three wild cards give first dice, wild cards with a count
            // of 3, second dice. The exchange sets the count to 0, so later dice don't repeat that
            // entry.
            if (wildCards > 0) { // they follow the first dice
                add().HasWildCard = true;
                entries.back().wildCards = std::exchange(wildCards, 0);
            }
        }
    addSum(&PlainReward::GiftboxTier3TicketsReward);
    for (const auto& [tier, count] : scratchcards)
        add().ScratchcardTicketsByTiers[tier] = count;
    addSum(&PlainReward::GiftboxTier2TicketsReward);
    addSum(&PlainReward::BaseSpinTheWheelSpinTickets);
    addSum(&PlainReward::GiftboxTier1TicketsReward);
    for (const PassReward& reward : rewards)
        if (reward->CollectableReward)
            add().CollectableReward = reward->CollectableReward;
    return entries;
}

}
