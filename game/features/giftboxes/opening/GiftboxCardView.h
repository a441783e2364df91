#pragma once
#include "engine/motion/Tween.h"
#include "game/features/collections/tiles/CollectableMenuItem.h"

namespace kivo {

KIVO_ENUM(GiftboxCardRarity, Common, Tier1, Tier2, Tier3)

// What a card says of its reward.
struct GiftboxCardFace {
    GiftboxCardRarity rarity = GiftboxCardRarity::Common;
    std::shared_ptr<Sprite> sprite;
    std::string title, tier, quantity;
    CollectablePtr item = {}; // none for coins and for what this version doesn't know
};

// One reward as a card: it flies out of the box, may turn into a celebration, and fades.
class GiftboxCardView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void LateUpdate() override;

    void Set(const GiftboxCardFace& face);
    Tween AnimateFlying(const Transform& from, const Transform& to);
    Tween AnimateHiding();
    Tween CreateUnlockSequence();
    void AccelerateCurrentAnimation() { tween.Complete(); }

    const Ref<CanvasGroup>& CardAlphaGroup() const { return cardAlphaGroup; }
    Transform& BottomTextTransform() const { return bottomText->GetTransform(); }

private:
    Container* container = nullptr;
    std::vector<Ref<SceneObject>> rarityObjects; // one for each, in their order
    Ref<Image> rewardImage, collectionIcon;
    Ref<Text> bottomText, titleText, rarityText;
    Ref<CanvasGroup> diceUnlockedTextGroup, cardAlphaGroup, backgroundFade;
    Ref<SceneObject> backraysParticles, fireworksParticles, back;
    std::shared_ptr<AudioClip> cardFlyingSound, unlockSound;
    bool _ChangeScaleWhenCardUnlocked = true;
    Ref<CollectableMenuItem> _spawnedItemTile;
    Tween tween;
};

}
