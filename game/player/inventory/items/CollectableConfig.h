/*
 * Holds the presentation settings of a collection and the small wrappers through which they are
 * obtained by collection id. The data classes are filled through Describe and afterwards read
 * mostly through getters, which translate keys or load delayed pictures at the moment of the call.
 * A selectable collection extends the plain data with the texts and the sound for changing the
 * item in use. The wrappers hold shared, constant data, so readers can't alter it for one another.
 */
#pragma once
#include "game/foundation/content/DelayedAssets.h"
#include "game/localization/Translator.h"

namespace kivo {

// Forward declarations are enough because the header handles these types only through shared
// pointers and templates; the source file includes the full types where it loads them.
class AudioClip;
class Sprite;

// How the screens present one collection: the file "Collections/<id>/Config".
class CollectableConfigData : public Asset {
public:
    void Describe(Fields& f) override;

    // The vector's length decides, so no separate flag is needed: the default 0, 0 has length 0
    // and means no override, as does 1, 0, whose length is exactly 1. A cell of 30 x 40 has length
    // 50 and counts.
    bool CollectionDialog_OverrideCellSize() const { return glm::length(CollectionDialog_OverrideCellSizeVector) > 1; }
    // Translates on each call and keeps no text, so the result isn't tied to the language that was
    // set when the file was read.
    std::string Translated_CollectionName() const { return Translator::T(_collectionNameKey); }
    std::string Translated_CollectionItemName() const { return Translator::T(_collectionItemNameKey); }
    std::shared_ptr<Sprite> BackgroundSprite() const;
    std::shared_ptr<Sprite> UnknownCollectableIcon() const;
    std::shared_ptr<Sprite> NoItemsSpriteInUserProfileDialog() const;
    std::shared_ptr<Sprite> BtnIconInMenuCollectionsDialog() const;

    // Tiles: templates with a CollectableMenuItem on their root, 240 x 280 unless they are stretched.
    TemplatePath TemplateForCollectionsMenu_Item, TemplateForNewItemUnlockedDialog_Item, TemplateForBuyCollectionItem,
        TemplateForPreviewDialog_Item, TemplateForGiftboxCard_Item;
    TemplatePath TemplateForCollectionsMenu_TopSetBtn;
    bool TemplateForPreviewDialog_AllowRescale = true;
    int OrderImportanceInMenuCollectionsDialog = 0; // the highest comes first
    Color BackgroundColor;
    // These hold references, not pictures. Go through the getters above to obtain a sprite.
    DelayedAsset BackgroundSprite_Proxy, UnknownCollectableIcon_Proxy, NoItemsSpriteInUserProfileDialog_Proxy,
        BtnIconInMenuCollectionsDialog_Proxy;
    // These are localization keys, not texts. UnknownCollectableNameKey has no translating getter
    // here: CollectableList copies the key itself into the NameKey of its placeholder.
    std::string _collectionNameKey, _collectionItemNameKey, UnknownCollectableNameKey;
    bool SupportsDisplayingInUserProfileDialog = false, SupportsDisplayingInMenuCollectionsDialog = true;
    bool ShowUnlockedItemsAfterGiftboxOpening = true, FooterTextEnabledInNewXUnlockedDialog = true;
    bool CollectionDialog_DisplayRightSidePanel = true, CollectionDialog_ShouldDisplayRewardView = true;
    bool AllowBuyingIndividualItems = true, AllowBuyingSet = false;
    bool CollectionDialog_RemoveSetRowAndMakeSetViewBigger = false;
    Vec2 CollectionDialog_OverrideCellSizeVector{0, 0};
    float DelayScrollingSetViewSecs = -1;
};

// The same for a collection of which one item is in use.
class SelectableConfigData : public CollectableConfigData {
public:
    void Describe(Fields& f) override;

    std::string TranslatedText_TooManyCollectionNameChanges() const { return T(_tooManyCollectionNameChangesKey); }
    std::string TranslatedText_DefaultCollectionName() const { return T(_defaultCollectionNameKey); }
    std::string TranslatedText_TryNewCollectionName() const { return T(_tryNewCollectionNameKey); }
    std::string TranslatedText_UnlockedNewCollectionName() const { return T(_unlockedNewCollectionNameKey); }
    // The number goes to the translator together with the key, which the private T can't do as it
    // takes a key alone.
    std::string TranslatedText_WaitXTurnsToChangeUrCollectionName(int turns) const {
        return Translator::T(_waitXTurnsToChangeUrCollectionNameKey, turns);
    }
    std::string TranslatedText_LockedCollectionName() const { return T(_lockedCollectionNameKey); }
    std::string TranslatedText_CollectionNameLockedOpenGiftboxes() const {
        return T(_collectionNameLockedOpenGiftboxes);
    }
    std::string TranslatedText_RecentlyUsedCollectionName() const { return T(_recentlyUsedCollectionNameKey); }
    std::string TranslatedText_NotEnoughChargesToSelect() const { return T(_notEnoughChargesToSelectKey); }
    std::shared_ptr<AudioClip> Sound1() const; // of a change at the table

    bool EnableSelectingInMenuDialog = true, AllowSwitchToSameIdAsSelectedBefore = false;

private:
    // An empty key gives an empty text without asking the translator, so a collection may leave
    // out the texts it doesn't use.
    static std::string T(const std::string& key) { return key.empty() ? key : Translator::T(key); }

    std::string _tooManyCollectionNameChangesKey, _defaultCollectionNameKey, _tryNewCollectionNameKey,
        _unlockedNewCollectionNameKey, _waitXTurnsToChangeUrCollectionNameKey, _lockedCollectionNameKey,
        _collectionNameLockedOpenGiftboxes, _recentlyUsedCollectionNameKey, _notEnoughChargesToSelectKey;
    DelayedAsset Sound1_Proxy;
};

class CollectableConfig {
public:
    explicit CollectableConfig(const std::string& collectionId);
    // The member has the same name as its type and hides it in this class and those derived from
    // it, hence the kivo:: prefixes. Test the pointer before use.
    std::shared_ptr<const kivo::CollectableConfigData> CollectableConfigData; // none without a file
};

class SelectableConfig : public CollectableConfig {
public:
    explicit SelectableConfig(const std::string& collectionId);
    // Points to the same object as the base's CollectableConfigData, or is none if that object
    // isn't of the selectable kind.
    std::shared_ptr<const kivo::SelectableConfigData> SelectableConfigData;
};

// Pictures that belong to no single collection.
class EasilyAccessableImages : public Asset {
public:
    static constexpr char resource[] = "EasilyAccessableImages";
    void Describe(Fields& f) override;
    std::shared_ptr<Sprite> MagnifyingGlass() const;

    std::shared_ptr<Sprite> UnknownCollectableFromUnknownCollectionIcon;

private:
    DelayedAsset MagnifyingGlassProxy;
};

}
