#pragma once
#include "game/foundation/audio/AudioUnit.h"
#include "game/foundation/content/DelayedAssets.h"
#include "game/ui/rewards/RewardServices.h"

#include <array>

namespace kivo {

class RoomViewPreset;

// Every service that concerns one collection is bound under its id:  c.WithId(manager, CollectionIds::Dice)
struct CollectionIds {
    static constexpr const char *Boards = "Boards", *Tables = "Tables", *AvatarFrames = "AvatarFrames",
                                *Emotes = "Emotes", *Dice = "Dice";
    static constexpr std::array All{Boards, Tables, AvatarFrames, Emotes, Dice};
};

KIVO_ENUM(SelectableItemTier, Common = 1, Rare = 2, Legendary = 3)

// One thing that can be collected, as content/collections defines it. It knows nothing of who owns it.
class Collectable : public ICollectable {
public:
    static constexpr int DefaultSetId = 0, UnassignedBoundSeasonPassNumber = -1;

    void Describe(Fields& f);
    virtual std::shared_ptr<Collectable> Copy() const { return std::make_shared<Collectable>(*this); }

    bool HasIcon() const override { return _overrideIcon || iconDelayedProxy.HasAnything(); }
    std::shared_ptr<Sprite> Icon() const override { return _overrideIcon ? _overrideIcon : iconDelayedProxy.Load(); }
    std::string LocalizedName() const override;
    std::string LocalizedNameUpper() const;
    int CompareName(const Collectable& other) const; // below zero: comes first in the player's language
    std::string LocalizedTier() const;
    bool IsKnownToClient() const override { return Id >= 0; }
    bool DisplayAsIfCanDropFromGiftbox() const { return CanDropFromGiftbox || ForceDisplayAsIfCanDropFromGiftbox; }
    bool IsBoundToAnySeasonPass() const { return BoundSeasonPassNumber >= 0; }
    bool IsFromOldOrCurrentSeasonPass(int highestPlayedSeasonPassNumber) const {
        return IsBoundToAnySeasonPass() && highestPlayedSeasonPassNumber >= BoundSeasonPassNumber;
    }
    bool HasBoundGroupId() const { return BoundGroupId >= 0; }

    int Id = 0;
    std::string NameKey, CollectionId;
    DelayedAssetAlwaysProxy<Sprite> iconDelayedProxy;
    SelectableItemTier Tier = SelectableItemTier::Common;
    bool CanDropFromGiftbox = true, IsUnlockedByDefault = false, ForceDisplayAsIfCanDropFromGiftbox = false;
    int SetId = DefaultSetId, BoundSeasonPassNumber = UnassignedBoundSeasonPassNumber;
    int BoundGroupId = -1;                 // of boards and tables: the group of rooms in which it is won
    std::shared_ptr<Sprite> _overrideIcon; // of placeholders
};
using CollectablePtr = std::shared_ptr<const Collectable>;

// The item as one of the kinds below; none if it is of another.
template <class Kind> std::shared_ptr<const Kind> ItemAs(const CollectablePtr& item) {
    return std::dynamic_pointer_cast<const Kind>(item);
}

// Its templates are 128 x 128 and stand in the middle of their parent.
class CollectableEmote : public Collectable {
public:
    void Describe(Fields& f);
    std::shared_ptr<Collectable> Copy() const override { return std::make_shared<CollectableEmote>(*this); }

    bool HasSingleUseSound() const { return static_cast<bool>(singleUseSound); }
    bool HasSingleUseTemplate() const { return !SingleUseEmoteTemplate.IsEmpty(); }
    bool HasLoopedEmoteTemplate() const { return !LoopedEmoteTemplate.IsEmpty(); }
    std::shared_ptr<AudioUnit> SingleUseSound_Loaded() const { return singleUseSound.Shared(); }
    Ref<SceneObject> SingleUseEmoteTemplate_Loaded() const { return SingleUseEmoteTemplate.Load(); }
    Ref<SceneObject> LoopedEmoteTemplate_Loaded() const { return LoopedEmoteTemplate.Load(); }

    AssetRef<AudioUnit> singleUseSound;
    float SingleUseSoundDelay = 0;
    TemplatePath SingleUseEmoteTemplate, LoopedEmoteTemplate;
};

// A mat that lies on the table, under the piles.
class SelectableBoard : public Collectable {
public:
    void Describe(Fields& f);
    std::shared_ptr<Collectable> Copy() const override { return std::make_shared<SelectableBoard>(*this); }

    std::string _boardTexturePathInResources; // empty: the bare felt
};

class SelectableTable : public Collectable {
public:
    void Describe(Fields& f);
    std::shared_ptr<Collectable> Copy() const override { return std::make_shared<SelectableTable>(*this); }

    std::shared_ptr<RoomViewPreset> LoadMaterialsSource() const;
    DelayedAsset MaterialsSource; // "Views/Rooms/…"
};

// Its icon is the frame itself: 300 x 300, round a face of 256.
class SelectableAvatarFrame : public Collectable {
public:
    std::shared_ptr<Collectable> Copy() const override { return std::make_shared<SelectableAvatarFrame>(*this); }
};

class Dice : public Collectable {
public:
    void Describe(Fields& f);
    std::shared_ptr<Collectable> Copy() const override { return std::make_shared<Dice>(*this); }

    std::shared_ptr<Sprite> maskSprite, outlineSprite, glowSprite;
};

// The file "Collections/<id>/Items": an element for each item, named after its kind.
class CollectionItems : public Asset {
public:
    void Describe(Fields&) override {}
    void Read(const FieldSource& source) override;

    std::vector<CollectablePtr> items;
};

}
