#pragma once
#include "engine/draw/Sprite.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "protocol/records/shared/Reward.h"

// What reward views take from the collections and trophies. The game requires them all; in the catalogue, which has
// none, a reward shows and does what is left.
namespace kivo {

// An item of a collection, as far as a reward shows it.
class ICollectable {
public:
    virtual ~ICollectable() = default;
    virtual bool HasIcon() const = 0;
    virtual std::shared_ptr<Sprite> Icon() const = 0;
    virtual std::string LocalizedName() const = 0;
    virtual bool IsKnownToClient() const = 0; // else it stands for one that a newer version knows
};

class ICollectableProvider {
public:
    virtual ~ICollectableProvider() = default;
    virtual std::shared_ptr<const ICollectable> Get(int itemId, const std::string& collectionId) = 0;
};

// Stands on the dialog "UI/CollectablePreview".
class ICollectablePreview {
public:
    virtual ~ICollectablePreview() = default;
    virtual void Set(std::shared_ptr<const ICollectable> item) = 0;
};

// A component that draws one kind of reward: a trophy, dice, an avatar's frame, a table.
class IRewardPicture : public KivoBehaviour {
public:
    // Answers whether there was something to draw.
    virtual bool ShowReward(const DataMainServer::ClaimableReward::Reward& reward) = 0;
};

class ITrophyEarningAnimator {
public:
    virtual ~ITrophyEarningAnimator() = default;
    virtual void EarnedTrophy(const std::string& trophy, Vec3 sourceScreenPosition, Callback<> onDone) = 0;
};

}
