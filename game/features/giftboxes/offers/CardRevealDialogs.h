#pragma once
#include "game/features/giftboxes/opening/GiftboxViews.h"
#include "game/ui/dialogs/KeyInputHandler.h"

// One card, face down, that the player turns over.
namespace kivo {

class IDialog;

class CardRevealDialog : public KivoBehaviour, public IKeyInputHandler {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    bool KeyDown(Key keycode) override; // the back key turns a card that is paid already, like a tap
    bool CanTurnCard() const { return static_cast<bool>(_reward); }

protected:
    void ShowCard(float fadeSeconds);
    void StartCardHovering();
    void PushCardToMiddleAndAllowClaimingReward(const BoxRewards& rewards); // only the first of them is shown
    virtual void ClearTheStage() {}
    virtual bool IsPaid() const { return true; }

    Container* container = nullptr;
    GiftboxManager* _giftboxManager = nullptr;
    Ref<IDialog> _dialog;

private:
    void TapToContinueClick();
    Routine TurnCard();
    void ShowBottomText(const char* key);

    Ref<CanvasGroup> _cardCanvasGroup, _bottomGroup;
    Ref<RectTransform> _cardRect, _cardPanelRect, _targetCardPos;
    Ref<GiftboxViews> _giftboxViews;
    Ref<GiftboxCardView> _cardView;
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
    void Claim(Callback<> onFail);
    void ClearTheStage() override;
    bool IsPaid() const override { return claiming; }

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
