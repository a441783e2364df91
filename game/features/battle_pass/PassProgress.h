#pragma once
#include "protocol/records/BattlePassService.h"

#include <optional>

namespace kivo {

using DataMainServer::BattlePassService::BattlePassEventInfo;
using DataMainServer::BattlePassService::BattlePassFullInfo;
using DataMainServer::BattlePassService::BattlePassUserInfo;
using DataMainServer::BattlePassService::PassType;
using PassReward = Shared<DataMainServer::ClaimableReward::Reward>;

// The arithmetic of a pass. Levels count from 0; the last listed one is the final level, and all after it are infinite.
// Without a pass it reads as one of no levels that was never begun.
class PassProgress {
public:
    enum class CantClaimReason {
        NOT_PURCHASED,
        TOO_LOW_LEVEL,
        NO_EVENT_INFO,
        ALREADY_CLAIMED,
        NO_REWARD,
        BOOST_NOT_PURCHASED
    };
    struct Claimability {
        PassReward reward; // empty where the level has none
        std::optional<CantClaimReason> whyNot;
        explicit operator bool() const { return !whyNot; }
    };
    struct Place {
        int level;
        bool isPremium;
    };

    virtual ~PassProgress() = default;
    virtual const Shared<BattlePassFullInfo>& FullInfo() const = 0;
    virtual bool CanDisplayEvent() const = 0;

    bool HasPass() const { return FullInfo() && FullInfo()->PassInfo && FullInfo()->UserInfo; }
    const BattlePassEventInfo& Pass() const;
    const BattlePassUserInfo& User() const;
    int LevelCount() const { return static_cast<int>(Pass().BattlePassLevelList.size()); }
    std::vector<PassReward> PaidRewards() const; // in the levels' order

    int GetCurrentLevel() const { return User().CurrentLevelInfinite; }
    int GetCurrentPointsInCurrentLevel() const { return User().PointsInCurrentLevelInfinite; }
    int GetPointsInLevel(int level) const;
    float GetFill(int level) const;
    std::string PointsText() const; // "40/300"
    bool IsInfiniteLevel(int level) const { return HasPass() && level >= LevelCount(); }
    bool AreAllStandardPassPointsCollected() const { return LevelCount() > 0 && GetCurrentLevel() >= LevelCount() - 1; }
    int GetCurrentDisplayedInfLevelNumber() const;
    int GetRemainingInfLevelsToClaim() const;

    bool DidBuyPass() const { return User().DidPurchasePaidPass; }
    bool DidPurchaseBoost() const { return DidBuyPass() && User().PointEarningMultiplier > 1.1; }
    int Multiplied(int points) const; // never fewer

    Claimability CanClaim(int level, bool isPremium) const;
    bool IsClaimed(int level, bool isPremium) const;
    bool IsCoinsOrChargesFreeReward(int level) const; // and so can be doubled
    std::optional<Place> GetFirstClaimableRewardIndex() const;
    bool HasCollectableReward() const;
    bool DidCollectAllRewards() const;
    bool DidCollectAnyRewards() const;

private:
    PassReward RewardOf(int level, bool isPremium) const;
};

// Many rewards as a few: amounts added up, items one by one, the most precious kinds first.
struct RewardSummaryEntry {
    PassReward reward;
    int wildCards = 0;
};
std::vector<RewardSummaryEntry> SummariseRewards(const std::vector<PassReward>& rewards);

}
