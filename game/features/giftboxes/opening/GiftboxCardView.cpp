/*
 * Dresses a card for one reward and moves it: out of the box, to the middle for an unlocked item,
 * and away. Set prepares the look and switches off the effects of an earlier celebration, so it
 * belongs before the movements. Flying and hiding are remembered as the current movement and can
 * be completed early; the unlock sequence is only handed back, for the caller to build into a
 * longer one. AnimateHiding leaves the card's alpha at 0 and Set doesn't raise it, which is up to
 * whoever holds CardAlphaGroup.
 */
#include "game/features/giftboxes/opening/GiftboxCardView.h"

#include "game/foundation/audio/SoundManager2D.h"
#include "game/player/inventory/items/CollectableManager.h"

namespace kivo {

KIVO_COMPONENT(GiftboxCardView)

void GiftboxCardView::Describe(Fields& f) {
    f("rarityObjects", rarityObjects)
        .Required()("rewardImage", rewardImage)
        .Required()("collectionIcon", collectionIcon)
        .Required();
    f("bottomText", bottomText).Required()("titleText", titleText).Required()("rarityText", rarityText).Required();
    f("diceUnlockedTextGroup", diceUnlockedTextGroup).Required()("cardAlphaGroup", cardAlphaGroup).Required();
    f("backraysParticles", backraysParticles).Required()("fireworksParticles", fireworksParticles).Required();
    f("backgroundFade", backgroundFade).Required()("back", back).Required();
    f("cardFlyingSound", cardFlyingSound)("unlockSound", unlockSound)("_ChangeScaleWhenCardUnlocked",
                                                                      _ChangeScaleWhenCardUnlocked);
}

// No item, as with coins, means full size.
static float PictureScale(const CollectablePtr& item) {
    return !item                                            ? 1
        : item->CollectionId == CollectionIds::AvatarFrames ? 0.7f
        : item->CollectionId == CollectionIds::Emotes       ? 0.65f
                                                            : 1;
}

// A card of a collection shows that one's icon in place of words.
void GiftboxCardView::Set(const GiftboxCardFace& face) {
    // The tile belongs to the previous reward and would otherwise stay on top of the new picture.
    if (_spawnedItemTile)
        _spawnedItemTile->Owner().Destroy();
    for (int rarity = 0; const Ref<SceneObject>& look : rarityObjects)
        look->SetActive(rarity++ == static_cast<int>(face.rarity));
    // Without an item or a manager for its collection, config stays null, and the card falls back
    // to the plain sprite, title and tier.
    const auto* manager = face.item ? container->TryGet<ICollectableManager>(face.item->CollectionId) : nullptr;
    const CollectableConfigData* config = manager ? manager->Config() : nullptr;
    const bool hasTile = config && !config->TemplateForGiftboxCard_Item.IsEmpty();
    rewardImage->GetTransform().SetLocalScale(Vec3(PictureScale(face.item)));
    // Just the image component is disabled, because the tile is created under its transform. For
    // the same reason the tile takes on the scale from PictureScale.
    rewardImage->SetEnabled(!hasTile);
    rewardImage->SetSprite(face.sprite);
    if (hasTile) {
        _spawnedItemTile =
            CreateTile(*container, config->TemplateForGiftboxCard_Item, nullptr, rewardImage->GetTransform());
        _spawnedItemTile->GetRect().FillParent();
        _spawnedItemTile->Set(face.item, 0);
    }
    collectionIcon->SetActive(config != nullptr);
    collectionIcon->SetSprite(config ? config->BtnIconInMenuCollectionsDialog() : nullptr);
    titleText->SetText(face.title);
    rarityText->SetText(face.tier);
    titleText->SetActive(!config);
    rarityText->SetActive(!config);
    bottomText->SetText(face.quantity);
    for (const auto& effect : {backraysParticles, fireworksParticles, Ref<SceneObject>(&backgroundFade->Owner())})
        effect->SetActive(false);
}

void GiftboxCardView::LateUpdate() {
    // At 180 degrees around y, where AnimateFlying starts, forward z is -1 and the back shows. It
    // disappears once the card has turned past 90 degrees, provided the parents aren't turned
    // themselves.
    back->SetActive(GetTransform().Forward().z < 0);
}

// It swings out to the left of its way, and turns its face to the player.
Tween GiftboxCardView::AnimateFlying(const Transform& from, const Transform& to) {
    SoundManager2D::playOneShotSound(cardFlyingSound);
    const Vec3 start = from.Position(), end = to.Position(), way = end - start;
    Transform& card = GetTransform();
    card.SetPosition(start);
    card.SetLocalEuler({0, 180, 0});
    card.SetLocalScale(Vec3(0));
    // The point in between is the way turned a quarter to the left and halved, added to the start.
    // From (0, 0) to (0, 4) the card passes (-2, 0).
    return tween =
               Tween::Sequence()
                   .Append(Tween::Path(&card, {start + 0.5f * Vec3(-way.y, way.x, 0), end}, 0.7f).Ease(Ease::InOutSine))
                   .Join(Tween::LocalRotate(&card, Vec3(0), 0.7f).Ease(Ease::InOutSine))
                   .Join(Tween::Scale(&card, 1, 0.7f).Ease(Ease::OutQuad))
                   .LinkTo(*this);
}

Tween GiftboxCardView::AnimateHiding() {
    // A fade-in left over from the unlocking would work against this fade-out, so it is killed
    // first. The returned movement ends after 0.2 s, while the background needs 0.35 s.
    Tween::Kill(backgroundFade);
    Tween::Fade(backgroundFade, 0, 0.35f);
    return tween = Tween::Fade(cardAlphaGroup, 0, 0.2f).Ease(Ease::InSine);
}

Tween GiftboxCardView::CreateUnlockSequence() {
    // The middle is read when the sequence is built, not when it plays, and the card must already
    // be under a Canvas.
    const Vec3 middle = GetComponentInParent<Canvas>()->GetTransform().Position();
    const TweenSequence unlocking = Tween::Sequence().Append(Tween::Move(&Owner(), middle, 0.3f).Ease(Ease::InSine));
    if (_ChangeScaleWhenCardUnlocked)
        unlocking.Join(Tween::Scale(&Owner(), 1.5f, 0.3f).Ease(Ease::InSine));
    // The effects start when the card has arrived, after 0.3 s. The background's fade runs beside
    // the sequence and doesn't lengthen it; the text's fade does, to 0.6 s in all.
    return unlocking
        .Call(this,
              [this] {
                  for (const auto& effect :
                       {backraysParticles, fireworksParticles, Ref<SceneObject>(&backgroundFade->Owner())})
                      effect->SetActive(true);
                  Tween::Fade(backgroundFade, 1, 0.35f).From(0.f);
                  SoundManager2D::playOneShotSound(unlockSound);
              })
        .Append(Tween::Fade(diceUnlockedTextGroup, 1, 0.3f));
}

}
