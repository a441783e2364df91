#pragma once
#include "engine/core/Container.h"
#include "engine/core/Templates.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

#include <set>

namespace kivo {

// Knows which marked things of the screens this game has.
class TagAllower {
public:
    enum class Tag { DiceCollectionElement = 1, BoardCollectionElement = 2 };

    void Injected() { LoadConfig(); }
    void LoadConfig();
    bool IsAllowed(Tag tag);
    static void MarkDirtyForConfigReload() { dirtyForConfigReload = true; }

private:
    std::set<Tag> allowedTags;
    static inline bool dirtyForConfigReload = false;
};
KIVO_ENUM_TABLE(TagAllower::Tag, DiceCollectionElement = 1, BoardCollectionElement = 2)

// content/TagAllowerConfig.xml
class TagAllowerConfig : public Asset {
public:
    void Describe(Fields& f) override { f("allowedTagsIntCastValues", allowedTagsIntCastValues); }
    std::set<TagAllower::Tag> AllowedTags() const; // numbers that are no tag don't count
    void UpdateAllowedTag(TagAllower::Tag tag, bool value);

private:
    std::vector<int> allowedTagsIntCastValues;
};

// The games that share these screens; this one is Pelrando.
KIVO_ENUM(KivoProjectName, Marlowen = 1, Pelrando = 4, Tollander = 8, Quenlor = 16, Varrisk = 32)

}
