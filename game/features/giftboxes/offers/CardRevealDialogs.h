#pragma once
#include "game/features/giftboxes/opening/GiftboxViews.h"

// One card, face down, that the player turns over.
namespace kivo {

class IDialog;

class CardRevealDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    bool CanTurnCard() const { return static_cast<bool>(_reward); }

protected:
    void HoldCounters();
    void StartCardHovering();
    void PushCardToMiddleAndAllowClaimingReward(const BoxRewards& rewards); // only the first of them is shown
    virtual void ClearTheStage() {}

    Container* container = nullptr;
    GiftboxManager* _giftboxManager = nullptr;
    Ref<IDialog> _dialog;
    Ref<CanvasGroup> _cardCanvasGroup;

private:
    void ShowCard();
    void TapToContinueClick();
    Routine TurnCard();
    void ShowBottomText(const char* key);

    Ref<CanvasGroup> _bottomGroup;
    Ref<RectTransform> _cardRect, _cardPanelRect, _targetCardPos;
    Ref<GiftboxViews> _giftboxViews;
    Ref<GiftboxCardView> _cardView;
    Ref<Image> _backgroundImage;
    Ref<Button> _claimRewardButton;
    Ref<Text> _bottomText;
    Ref<SceneObject> _cardBack, _cardFireworksParticles;
    Shared<BoxRewardItem> _reward;
    Tween _cardHoveringSeq;
    Vec2 _initialCardPos{0, 0};
    bool _cardTurned = false;
};

// After a giftbox: one more card for an advert.
class GiftboxExtraRewardsDialog : public CardRevealDialog {
public:
    static constexpr char resource[] = "UI/DiceDialogs/GiftboxExtraRewardsDialog";
    void Describe(Fields& f) override;
    void ShowOffer();
    void TryClaimRewards(const Ref<RectTransform>& dialogFadeTarget); // for an advert whose claim got no answer

private:
    void ClaimClick();
    void Claim(Callback<> onClaimed, Callback<> onFail);
    void SetClaiming(bool on);
    void ClearTheStage() override;

    Ref<CanvasGroup> _buttonsCanvasGroup, _loadingSpinner;
    bool claiming = false;
};

// A card that was won elsewhere, and is paid already.
class WildCardDialog : public CardRevealDialog {
public:
    static constexpr char resource[] = "UI/DiceDialogs/WildCardDialog";
    void Set(const BoxRewards& rewards);
};

}
