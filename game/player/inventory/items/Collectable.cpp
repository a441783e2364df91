/*
 * Describes the fields of the collectable items and reads a mixed list of them from content.
 * CollectionItems::Read picks a reader by element name; ReadItem then makes an object of that kind
 * and fills it through its field table. The kinds described here add their own fields to the
 * common ones of Collectable. Names and tiers are translated when asked for.
 */
#include "game/player/inventory/items/Collectable.h"

#include "engine/core/Utf.h"
#include "game/localization/Translator.h"
#include "game/table/board/RoomViewPreset.h"

namespace kivo {

KIVO_ASSET(CollectionItems)

namespace {

// One instance per kind, all with the same signature, so that they fit into the table in
// CollectionItems::Read. A field that the kind does not know is reported by name.
template <class Kind> CollectablePtr ReadItem(const FieldSource& source) {
    const auto item = std::make_shared<Kind>();
    for (const std::string& unknown : RecordTable<Kind>().Read(item.get(), source))
        source.Fail("has no field " + unknown);
    return item;
}

}

void Collectable::Describe(Fields& f) {
    f("id", Id).Required()("nameKey", NameKey)("icon", iconDelayedProxy)("tier", Tier)("SetId", SetId);
    f("canDropFromGiftbox", CanDropFromGiftbox)("isUnlockedByDefault", IsUnlockedByDefault);
    f("BoundSeasonPassNumber", BoundSeasonPassNumber);
    f("ForceDisplayAsIfCanDropFromGiftbox", ForceDisplayAsIfCanDropFromGiftbox);
}

std::string Collectable::LocalizedName() const {
    // An item without a key has an empty name, and the Translator is not asked.
    return NameKey.empty() ? std::string() : Translator::T(NameKey);
}
std::string Collectable::LocalizedNameUpper() const {
    return Translator::LocalizedToUpper(LocalizedName());
}

// Compares the texts in the current language, so the order can change with it. Items without a key
// compare as empty text.
int Collectable::CompareName(const Collectable& other) const {
    const auto written = [](const Collectable& item) {
        return item.NameKey.empty() ? std::string() : Translator::Plain(item.NameKey);
    };
    return CompareText(written(*this), written(other), Translator::Instance().CurrentLanguage());
}

std::string Collectable::LocalizedTier() const {
    using enum SelectableItemTier;
    // Whatever is neither Legendary nor Rare is called common. The dice keys serve for the other
    // kinds of items too.
    return Translator::T(Tier == Legendary ? "LEGENDARY_DICE" : Tier == Rare ? "RARE_DICE" : "COMMON_DICE");
}

void CollectableEmote::Describe(Fields& f) {
    // The common fields have to be described as well, or id, tier and the rest would be missing
    // for this kind.
    Collectable::Describe(f);
    f("SingleUseSound", singleUseSound)("SingleUseSoundDelay", SingleUseSoundDelay);
    f("SingleUseEmoteTemplate", SingleUseEmoteTemplate)("LoopedEmoteTemplate", LoopedEmoteTemplate);
}

void SelectableBoard::Describe(Fields& f) {
    Collectable::Describe(f);
    f("texture", _boardTexturePathInResources)("BoundGroupId", BoundGroupId);
}

void SelectableTable::Describe(Fields& f) {
    Collectable::Describe(f);
    f("MaterialsSource", MaterialsSource).Required()("BoundGroupId", BoundGroupId);
}
// The preset is loaded on request; the item itself holds only its path.
std::shared_ptr<RoomViewPreset> SelectableTable::LoadMaterialsSource() const {
    return RoomViewPreset::Load(MaterialsSource.RelativePath());
}

void Dice::Describe(Fields& f) {
    Collectable::Describe(f);
    f("maskSprite", maskSprite)("outlineSprite", outlineSprite)("glowSprite", glowSprite);
}

void CollectionItems::Read(const FieldSource& source) {
    // Built once, at the first call. A new kind of item needs an entry here, or its elements are
    // rejected below.
    static const std::map<std::string_view, CollectablePtr (*)(const FieldSource&)> kinds = {
        {"CollectableEmote", ReadItem<CollectableEmote>},
        {"SelectableBoard", ReadItem<SelectableBoard>},
        {"SelectableTable", ReadItem<SelectableTable>},
        {"SelectableAvatarFrame", ReadItem<SelectableAvatarFrame>},
        {"Dice", ReadItem<Dice>}};
    for (const auto& element : source.Items()) {
        const auto kind = kinds.find(element->Element());
        if (kind == kinds.end())
            element->Fail("is no kind of item");
        // Items keep the order in which the source lists them.
        items.push_back(kind->second(*element));
    }
}

}
