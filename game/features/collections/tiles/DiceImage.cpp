/*
 * Puts pictures of dice and rewards into images: DiceImage looks dice up by id, ActiveDiceImage
 * follows the active selection while it is enabled, and AvatarFrameUi shows the icon of a
 * collectable reward.
 */
#include "game/features/collections/tiles/DiceImage.h"

#include "game/features/collections/tiles/CollectableMenuItem.h"

namespace kivo {

KIVO_COMPONENT(DiceImage)
KIVO_COMPONENT(ActiveDiceImage)
KIVO_COMPONENT(AvatarFrameUi)

void DiceImage::Describe(Fields& f) {
    f("_diceImage", _diceImage).Required()("_maskImg", _maskImg)("_outlineImg", _outlineImg)("_glowImg", _glowImg);
}

void DiceImage::Set(int diceId) {
    auto dice = ItemAs<Dice>(_diceList->GetItemById(diceId));
    // An id that isn't found as dice falls back to the default dice, which therefore must be in
    // the list.
    if (!dice)
        dice = ItemAs<Dice>(_diceList->GetItemById(CollectableManager::DEFAULT_COLLECTABLE_ID));
    _diceImage->SetSprite(dice->iconDelayedProxy.Load());
    // The three layers are optional and skipped where the scene has none.
    for (const auto& [layer, sprite] :
         {std::pair(_maskImg, dice->maskSprite), std::pair(_outlineImg, dice->outlineSprite),
          std::pair(_glowImg, dice->glowSprite)})
        if (layer)
            layer->SetSprite(sprite);
}

bool DiceImage::ShowReward(const DataMainServer::ClaimableReward::Reward& reward) {
    Set(reward.DiceToUnlock);
    return true;
}

void ActiveDiceImage::Describe(Fields& f) {
    f("_diceImage", _diceImage).Required();
}

void ActiveDiceImage::OnEnable() {
    // Refreshed before subscribing, since changes made while disabled weren't heard.
    UpdateSelectedDiceImage();
    dice->OnActiveSelectableChange.Subscribe(this, &ActiveDiceImage::UpdateSelectedDiceImage);
}

void ActiveDiceImage::OnDisable() {
    dice->OnActiveSelectableChange.Unsubscribe(this, &ActiveDiceImage::UpdateSelectedDiceImage);
}

bool AvatarFrameUi::ShowReward(const DataMainServer::ClaimableReward::Reward& reward) {
    const CollectablePtr item =
        provider->Get(reward.CollectableReward->ItemIdToGive, reward.CollectableReward->CollectionId);
    GetComponent<Image>()->SetSprite(item->Icon());
    // Tells the caller whether the item had an icon; the sprite is set in both cases.
    return item->HasIcon();
}

}
