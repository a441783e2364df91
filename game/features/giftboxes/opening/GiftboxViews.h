#pragma once
#include "game/features/giftboxes/opening/GiftboxBoxView.h"
#include "game/features/giftboxes/opening/GiftboxCardView.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"

namespace kivo {

// Gives one kind of reward its card's face, and plays what follows once the card has arrived. Hidden until then.
class GiftboxRewardView : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("canvasGroup", canvasGroup).Required(); }

    virtual bool CanShowReward(const BoxRewardItem& reward) const = 0;
    virtual GiftboxCardFace GetCardFace(const BoxRewardItem& reward) const = 0;
    virtual void PauseReward(const BoxRewardItem&) {} // its counter goes back to before a reward that is paid already

    // Both answer their movement: completing it finishes everything at once.
    Tween ShowReward(const BoxRewardItem& reward, GiftboxCardView& card);
    Tween HideReward();

protected:
    virtual void Reveal(const BoxRewardItem&, GiftboxCardView&, const TweenSequence& /*afterFadingIn*/) {}
    virtual void Hidden() {}

private:
    Ref<CanvasGroup> canvasGroup;
};

// The views that a dialog has.
class GiftboxViews : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { instantiator = &c; }

    Ref<GiftboxRewardView> FindViewForReward(const BoxRewardItem& reward) const; // the first that can; or none
    Ref<GiftboxBoxView> FindViewForBox(GiftboxType type) const;
    Ref<GiftboxCardView> SpawnCard(Transform& parent) const;

private:
    Container* instantiator = nullptr;
    std::vector<Ref<GiftboxRewardView>> rewardViews;
    std::vector<Ref<GiftboxBoxView>> boxViews;
    TemplatePath giftboxCardTemplate;
};

// All cards of a box side by side, and what they come to.
class GiftboxRewardSummaryView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    float DisplaySummary(const BoxRewards& rewards, int gainedCardFragments); // answers the seconds that it takes
    void HidePrompt() { tapToContinueCanvasGroup->SetActive(false); }

private:
    Transform& SelectRowToUse(int place, int cardCount) const;

    Ref<GiftboxViews> giftboxViews;
    Ref<Transform> summaryCentralRow, summaryTopRow, summaryBottomRow;
    Ref<CanvasGroup> summaryCanvasGroup, tapToContinueCanvasGroup;
    Ref<Text> totalCoinsSummary, totalChargesSummary, totalFragmentsSummary; // each on a bar of its own
    float showAnimationLength = 0.5f, showAnimationDelayBetweenFirstAndLast = 0.5f;
};

}
