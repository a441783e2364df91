/*
 * Declares the state of set rewards and the mark for new items. Data flows one way: the server's
 * claims go into ClaimedSetsInfoRepStorage, SetRewards derives a Progress from them on request,
 * and SetsNewMark reads its owned count. No Progress is cached, so callers ask again after
 * OnModified.
 */
#pragma once
#include "engine/core/Container.h"
#include "game/foundation/storage/ExpiringValue.h"
#include "protocol/records/shared/Sets.h"

#include <map>

namespace kivo {

class ClaimedSetsInfoRepStorage {
public:
    void Set(const Shared<DataMainServer::Sets::ClaimedSetsInfo>& info);
    bool IsClaimed(const std::string& collectionId, int setId) const;

    Shared<DataMainServer::Sets::ClaimedSetsInfo> ClaimedSetsInfo; // none before the log-in
    Event<> OnModified;
};

// A complete set pays a reward, once.
class ISetRewards {
public:
    enum class RewardState { CanClaim, AlreadyClaimed, CanNotClaim_NotEnoughItems, CanNotClaim_NoRewardForThisSet };
    struct Progress {
        RewardState state;
        int itemCount, ownedCount;
    };

    virtual ~ISetRewards() = default;
    virtual Progress GetProgress(const std::string& collectionId, int setId) const = 0;
    // Counts the whole set on the way; a caller that also needs the numbers should take
    // GetProgress once.
    RewardState GetRewardState(const std::string& collectionId, int setId) const {
        return GetProgress(collectionId, setId).state;
    }

    // Raised when the claims change, not when an item is unlocked.
    Event<> OnModified;
};

class SetRewards : public ISetRewards, public Mortal {
public:
    using Implements = Interfaces<ISetRewards>;
    void Inject(Container& c);
    Progress GetProgress(const std::string& collectionId, int setId) const override;

private:
    Container* container = nullptr;
    ClaimedSetsInfoRepStorage* claimed = nullptr;
};

// Whether a set holds more than the player has seen in it on this device.
class ISetsNewMark {
public:
    virtual ~ISetsNewMark() = default;
    virtual bool HasNewItems(const std::string& collectionId, int setId) = 0;
    // Takes the present owned count as seen, even if it is lower than before.
    virtual void MarkAsKnown(const std::string& collectionId, int setId) = 0;

    // Raised only when a set that had new items is marked as known.
    Event<> OnModified;
};

class SetsNewMark : public ISetsNewMark {
public:
    using Implements = Interfaces<ISetsNewMark>;
    SetsNewMark();
    void Inject(Container& c) { c(rewards); }
    bool HasNewItems(const std::string& collectionId, int setId) override;
    void MarkAsKnown(const std::string& collectionId, int setId) override;

private:
    using SeenCounts = std::map<std::string, int>;
    ISetRewards* rewards = nullptr;
    GetSetWrapperWithPrefsAndTimeouting<SeenCounts> seen;
};

}
