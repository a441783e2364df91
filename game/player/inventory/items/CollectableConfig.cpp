/*
 * Ties the Config file of a collection to the settings that the screens read. The Describe methods
 * pair each name used in content with a member, and the selectable kind adds its own names to
 * those of its base. Pictures and the sound stay delayed references, which small getters resolve
 * on request. CollectableConfig loads the file for one collection id, and SelectableConfig views
 * that same loaded object as the richer kind, so the two pointers share one set of data.
 */
#include "game/player/inventory/items/CollectableConfig.h"

#include "engine/draw/Sprite.h"
#include "engine/sound/AudioClip.h"

namespace kivo {

KIVO_ASSET(CollectableConfigData)
KIVO_ASSET(SelectableConfigData)
KIVO_ASSET(EasilyAccessableImages)

void CollectableConfigData::Describe(Fields& f) {
    // The quoted names are what content files use, so changing one here cuts it off from the
    // existing files; the member beside it can be renamed freely.
    f("TemplateForCollectionsMenu_Item", TemplateForCollectionsMenu_Item);
    f("TemplateForNewItemUnlockedDialog_Item", TemplateForNewItemUnlockedDialog_Item);
    f("TemplateForBuyCollectionItem", TemplateForBuyCollectionItem);
    f("TemplateForPreviewDialog_Item", TemplateForPreviewDialog_Item);
    f("TemplateForPreviewDialog_AllowRescale", TemplateForPreviewDialog_AllowRescale);
    f("TemplateForCollectionsMenu_TopSetBtn", TemplateForCollectionsMenu_TopSetBtn);
    f("TemplateForGiftboxCard_Item", TemplateForGiftboxCard_Item);
    f("OrderImportanceInMenuCollectionsDialog", OrderImportanceInMenuCollectionsDialog);
    f("BackgroundColor", BackgroundColor)("BackgroundSprite", BackgroundSprite_Proxy);
    f("SupportsDisplayingInUserProfileDialog", SupportsDisplayingInUserProfileDialog);
    f("ShowUnlockedItemsAfterGiftboxOpening", ShowUnlockedItemsAfterGiftboxOpening);
    f("UnknownCollectableIcon", UnknownCollectableIcon_Proxy)("UnknownCollectableNameKey", UnknownCollectableNameKey);
    f("NoItemsSpriteInUserProfileDialog", NoItemsSpriteInUserProfileDialog_Proxy);
    // These quoted names differ from their members, which carry a leading underscore, so a search
    // for the member's name won't find the entry in content.
    f("collectionNameKey", _collectionNameKey)("collectionItemNameKey", _collectionItemNameKey);
    f("FooterTextEnabledInNewXUnlockedDialog", FooterTextEnabledInNewXUnlockedDialog);
    f("SupportsDisplayingInMenuCollectionsDialog", SupportsDisplayingInMenuCollectionsDialog);
    f("BtnIconInMenuCollectionsDialog", BtnIconInMenuCollectionsDialog_Proxy);
    f("CollectionDialog_DisplayRightSidePanel", CollectionDialog_DisplayRightSidePanel);
    f("CollectionDialog_ShouldDisplayRewardView", CollectionDialog_ShouldDisplayRewardView);
    f("AllowBuyingIndividualItems", AllowBuyingIndividualItems)("AllowBuyingSet", AllowBuyingSet);
    f("CollectionDialog_RemoveSetRowAndMakeSetViewBigger", CollectionDialog_RemoveSetRowAndMakeSetViewBigger);
    f("CollectionDialog_OverrideCellSizeVector", CollectionDialog_OverrideCellSizeVector);
    f("DelayScrollingSetViewSecs", DelayScrollingSetViewSecs);
}

std::shared_ptr<Sprite> CollectableConfigData::BackgroundSprite() const {
    return BackgroundSprite_Proxy.Load<Sprite>();
}
std::shared_ptr<Sprite> CollectableConfigData::UnknownCollectableIcon() const {
    return UnknownCollectableIcon_Proxy.Load<Sprite>();
}
std::shared_ptr<Sprite> CollectableConfigData::NoItemsSpriteInUserProfileDialog() const {
    return NoItemsSpriteInUserProfileDialog_Proxy.Load<Sprite>();
}
std::shared_ptr<Sprite> CollectableConfigData::BtnIconInMenuCollectionsDialog() const {
    return BtnIconInMenuCollectionsDialog_Proxy.Load<Sprite>();
}

void SelectableConfigData::Describe(Fields& f) {
    // This override replaces the base version, so the shared fields must be described explicitly.
    // Without the call, a selectable collection would lose its templates, name keys and menu
    // flags.
    CollectableConfigData::Describe(f);
    f("EnableSelectingInMenuDialog", EnableSelectingInMenuDialog)("Sound1", Sound1_Proxy);
    f("AllowSwitchToSameIdAsSelectedBefore", AllowSwitchToSameIdAsSelectedBefore);
    f("tooManyChangesKey", _tooManyCollectionNameChangesKey)("defaultKey", _defaultCollectionNameKey);
    f("tryNewKey", _tryNewCollectionNameKey)("unlockedKey", _unlockedNewCollectionNameKey);
    f("waitXTurnsKey", _waitXTurnsToChangeUrCollectionNameKey)("lockedKey", _lockedCollectionNameKey);
    f("lockedOpenGiftboxesKey", _collectionNameLockedOpenGiftboxes)("recentlyUsedKey", _recentlyUsedCollectionNameKey);
    f("notEnoughChargesKey", _notEnoughChargesToSelectKey);
}

std::shared_ptr<AudioClip> SelectableConfigData::Sound1() const {
    return Sound1_Proxy.Load<AudioClip>();
}

// For the id "Dice" the path is "Collections/Dice/Config". The type needs its kivo:: prefix
// because the member of the same name hides it inside the class.
CollectableConfig::CollectableConfig(const std::string& collectionId)
    : CollectableConfigData(Asset::Load<kivo::CollectableConfigData>("Collections/" + collectionId + "/Config")) {}

// The base is constructed first, so its pointer is already filled when it is cast here. The cast
// gives none if there is no file or if the file holds the plain kind; in the second case the base
// pointer still works.
SelectableConfig::SelectableConfig(const std::string& collectionId)
    : CollectableConfig(collectionId)
    , SelectableConfigData(std::dynamic_pointer_cast<const kivo::SelectableConfigData>(CollectableConfigData)) {}

void EasilyAccessableImages::Describe(Fields& f) {
    // This one is bound to the sprite itself, while the magnifying glass below is a delayed
    // reference that its getter loads.
    f("UnknownCollectableFromUnknownCollectionIcon", UnknownCollectableFromUnknownCollectionIcon);
    f("MagnifyingGlass", MagnifyingGlassProxy);
}
std::shared_ptr<Sprite> EasilyAccessableImages::MagnifyingGlass() const {
    return MagnifyingGlassProxy.Load<Sprite>();
}

}
