/*
 * Shows a picked item in one of four tiles, chosen by its collection, with its name and rarity.
 * ShowPanelWithItem fades the panel in and passes a new item on to ShowItem, which records it in
 * CurrentItem. HidePanel just fades and leaves that record.
 */
#include "game/features/collections/pages/CollectionsDialogSidePanel.h"

#include "game/localization/Translator.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/UserRepStorage.h"
#include "protocol/NetworkUtil.h"

namespace kivo {

KIVO_COMPONENT(CollectionsDialogSidePanel)

void CollectionsDialogSidePanel::Describe(Fields& f) {
    f("_panelFade", _panelFade).Required()("_showcasedItemFade", _showcasedItemFade).Required();
    f("_showcasedItem", _showcasedItem).Required()("_showcasedItemAvatarFrame", _showcasedItemAvatarFrame).Required();
    f("_showcasedItemEmote", _showcasedItemEmote).Required()("_showcasedItemTable", _showcasedItemTable).Required();
    f("_avatarPreviewUserView", _avatarPreviewUserView)
        .Required()("nameText", nameText)
        .Required()("rarityText", rarityText)
        .Required();
}

void CollectionsDialogSidePanel::Inject(Container& c) {
    c(userRepStorage);
}

void CollectionsDialogSidePanel::ShowPanelWithItem(const CollectablePtr& item) {
    _panelFade->FadeIn(0.25f);
    // Without an item the panel stays open but its content fades out; CurrentItem is kept.
    if (!item)
        return _showcasedItemFade->FadeOut(0.25f);
    _showcasedItemFade->FadeIn(0.25f);
    if (item != CurrentItem)
        ShowItem(item);
}

void CollectionsDialogSidePanel::HidePanel() {
    _showcasedItemFade->FadeOut(0.25f);
    _panelFade->FadeOut(0.25f);
}

void CollectionsDialogSidePanel::ShowItem(const CollectablePtr& item) {
    CurrentItem = item;
    const std::string& collection = item->CollectionId;
    const bool isFrame = collection == CollectionIds::AvatarFrames;
    const Ref<CollectableMenuItem> tile = isFrame ? _showcasedItemAvatarFrame
        : collection == CollectionIds::Emotes     ? _showcasedItemEmote
        : collection == CollectionIds::Tables     ? _showcasedItemTable
                                                  : _showcasedItem;
    for (const auto& other : {_showcasedItem, _showcasedItemAvatarFrame, _showcasedItemEmote, _showcasedItemTable})
        other->SetActive(other == tile);
    tile->Set(item, 0);
    // Finishes a punch that is still running, so that the new one starts from the resting scale
    // and quick picks don't add up.
    Tween::Complete(&tile->GetTransform());
    Tween::PunchScale(&tile->GetTransform(), Vec3(0.08f), 0.25f, 0, 0);
    nameText->SetText(item->LocalizedName());
    rarityText->SetText(item->IsUnlockedByDefault ? "" : item->LocalizedTier());
    // The frame is put on a deep copy, so the preview doesn't change the player's stored data. For
    // other collections user is null and the preview is left as it was.
    if (const auto user = isFrame ? NetworkUtil::DeepCopy(userRepStorage->UserRepData()) : nullptr) {
        user->AvatarFrameId = item->Id;
        _avatarPreviewUserView->Set(user, false);
    }
}

}
