#pragma once
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/player/inventory/items/SelectableManager.h"

namespace kivo {

// The picture of a die, in layers: the part "DicePicture".
class DiceImage : public IRewardPicture {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c.WithId(_diceList, CollectionIds::Dice); }
    void Set(int diceId);
    bool ShowReward(const DataMainServer::ClaimableReward::Reward& reward) override;

private:
    ICollectableList* _diceList = nullptr;
    Ref<Image> _diceImage, _maskImg, _outlineImg, _glowImg;
};

// Keeps a picture on the dice that are in use.
class ActiveDiceImage : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c.WithId(dice, CollectionIds::Dice); }
    void OnEnable() override;
    void OnDisable() override;
    void UpdateSelectedDiceImage() { _diceImage->Set(dice->ActiveSelectableId()); }

private:
    ISelectableManager* dice = nullptr;
    Ref<DiceImage> _diceImage;
};

// The icon of the frame that a reward holds, in the image beside it.
class AvatarFrameUi : public IRewardPicture {
public:
    void Inject(Container& c) override { c(provider); }
    bool ShowReward(const DataMainServer::ClaimableReward::Reward& reward) override;

private:
    CollectableProvider* provider = nullptr;
};

}
