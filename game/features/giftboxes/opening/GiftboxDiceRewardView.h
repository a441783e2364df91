#pragma once
#include "game/features/giftboxes/opening/GiftboxViews.h"
#include "game/ui/motion/ShowHide.h"

namespace kivo {

class ChargesManager;
class DiceChargesCounter;

// The line under the slots: how many pieces are still missing, or how many were spare.
class GiftboxCardPieceInfoView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void ForceHideInstantly() { _infoFade->FadeOut(0, {}, true); }
    void ShowText1(int missingPieces);
    void ShowText2(int fragmentsUnlockingCharges);

private:
    void Show(const char* key, int count, bool isAboutCharges);

    Ref<SceneObject> _infoText1Obj, _infoText2Obj;
    Ref<Text> _infoText;
    Ref<FadeInOutBase> _infoFade;
};

// The pieces of an item of any collection fly from the card into their slots; spare ones turn into charges.
class GiftboxDiceRewardView : public GiftboxRewardView {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    bool CanShowReward(const BoxRewardItem& reward) const override;
    GiftboxCardFace GetCardFace(const BoxRewardItem& reward) const override;
    void PauseReward(const BoxRewardItem& reward) override;

private:
    struct Piece {
        Vec3 origin, waitPoint;
        float waitTime;
        std::optional<std::size_t> slot; // none: it is spare
        int charges;
    };
    void Reveal(const BoxRewardItem& reward, GiftboxCardView& card, const TweenSequence& sequence) override;
    Tween Fly(const Piece& piece);
    void ArriveAtSlot(std::size_t slot);
    void ArriveAtCounter(int charges);
    void Burst(const TemplatePath& effect, Vec3 place) const;
    int ChargesThatFit(int charges) const;
    CollectablePtr ItemOf(const BoxRewardItem& reward) const;

    Container* container = nullptr;
    ChargesManager* chargesManager = nullptr;
    Ref<Text> diceNameText, diceTierText;
    Ref<Image> tierGround, diceFragmentTemplate;
    std::vector<Color> tierColors;
    std::vector<Ref<Image>> diceFragments;
    Ref<DiceChargesCounter> diceChargesCounter;
    Ref<GiftboxCardPieceInfoView> info;
    Ref<Transform> cardTopPoint, air; // where pieces gather; what they fly in
    TemplatePath fragmentsToChargesParticlesTemplate, fragmentHitParticlesTemplate;
    std::shared_ptr<Sprite> chargesSprite;
    std::shared_ptr<AudioClip> fragmentsAppearingSound, fragmentChargeEarnedSound, fragmentChargeRejectedSound,
        fragmentConversionSound;
    std::vector<std::shared_ptr<AudioClip>> fragmentEarnedSounds; // one for each slot, rising
};

}
