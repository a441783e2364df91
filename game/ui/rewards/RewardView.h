#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ui/earning/EarningAnimatorManager.h"
#include "game/ui/rewards/RewardServices.h"
#include "game/ui/rewards/RewardViewBase.h"

namespace kivo {

class DialogManager;

// Shows a reward of any kind. Its template has a part for each kind that it can show, all of them optional; see
// content/ui/parts/Reward.xml. A press opens a preview of an item.
class RewardView : public RewardViewBase {
public:
    using Reward = DataMainServer::ClaimableReward::Reward;

    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    void Set(const Shared<Reward>& reward) override;
    void SetWildCardWithNumber(int wildCardsAmount); // after Set
    bool IsDisplayingText() const override { return _genericAmountText->Owner().IsActiveSelf(); }
    Callback<> DefaultClickHandle(); // what a press does; none if there is nothing more to see

    void AnimateEarningOfReward(Callback<> onDone) override;
    bool CanAnimateEarning() const override;

private:
    struct Part {
        Ref<SceneObject> root;
        Ref<Text> text;
        void Show(bool on) const;
        void Write(const std::string& value) const;
    };

    void HideAll();
    void ShowAmounts(const Reward& reward);
    void ShowScratchcards(const Reward& reward);
    void ShowCollectable(const Reward& reward);
    void ShowPicture(const Ref<IRewardPicture>& picture, const Reward& reward) const;
    void ShowAmount(const Part& part, std::int64_t amount, bool withCommas);
    void SetGenericText(std::int64_t value, bool formatWithCommas);

    Callback<> PreviewOf(int itemId, const std::string& collectionId);
    void BindClick();
    void ShowMagnifyingGlass();

    bool CanFlyTrophy() const; // these two ask the reward that is shown
    bool CanFlyCoins() const;

    Ref<DialogManager> _dialogManager;
    EarningAnimatorManager* _earningAnimatorManager = nullptr;
    EarningKinds* _earningKinds = nullptr;
    ICollectableProvider* _collectableProvider = nullptr;
    ITrophyEarningAnimator* _trophyEarningAnimator = nullptr;

    Part coins, charges, giftboxTier1, giftboxTier2, giftboxTier3, baseSpinTheWheel, scratchcardTier0,
        scratchcardTier1andAbove, wildCard, defaultCollectable;
    Ref<SceneObject> _diceRoot, _boardRoot, _clickableField;
    Ref<IRewardPicture> _trophyView, _diceImageDI, _avatarFrameUi, _tableSingleFrameUi;
    Ref<Image> _defaultCollectableUnlockedImage, _boardImg;
    Ref<Text> _genericAmountText;
    bool _tryAddCollectionPreview = true;

    Shared<Reward> _reward;
    Ref<Image> _infoImage;
    bool hidClickableField = false;
};

// Two views of one reward: one with room for an amount and one without. Shows the one that fits.
class RewardView_SelectVariantBasedOnNeedForText : public RewardViewBase {
public:
    void Describe(Fields& f) override;
    void Set(const Shared<DataMainServer::ClaimableReward::Reward>& reward) override;
    bool IsDisplayingText() const override { return _rewardWithText->Owner().IsActiveSelf(); }
    void AnimateEarningOfReward(Callback<> onDone) override { Shown().AnimateEarningOfReward(std::move(onDone)); }
    bool CanAnimateEarning() const override { return Shown().CanAnimateEarning(); }

private:
    RewardViewBase& Shown() const { return IsDisplayingText() ? *_rewardWithText : *_rewardWithoutText; }
    Ref<RewardViewBase> _rewardWithText, _rewardWithoutText;
};

}
