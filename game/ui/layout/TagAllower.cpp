/*
 * Answers whether a tag is allowed, from a set read out of a config asset. An edit through
 * UpdateAllowedTag sets a static dirty flag, and the next IsAllowed loads the config again before
 * it answers.
 */
#include "game/ui/layout/TagAllower.h"
#include "game/foundation/logging/LogUtil.h"

#include <algorithm>

namespace kivo {

KIVO_ASSET(TagAllowerConfig)

void TagAllower::LoadConfig() {
    dirtyForConfigReload = false;
    const auto config = Asset::Load<TagAllowerConfig>("TagAllowerConfig");
    // Without a config no tag is allowed.
    allowedTags = config ? config->AllowedTags() : std::set<Tag>();
}

bool TagAllower::IsAllowed(Tag tag) {
    if (dirtyForConfigReload)
        LoadConfig();
    const bool allowed = allowedTags.contains(tag);
    LogUtil::Log("{0} -- {1}", EnumName(tag), allowed);
    return allowed;
}

std::set<TagAllower::Tag> TagAllowerConfig::AllowedTags() const {
    std::set<TagAllower::Tag> allowed;
    for (const TagAllower::Tag tag : EnumValues<TagAllower::Tag>())
        if (std::count(allowedTagsIntCastValues.begin(), allowedTagsIntCastValues.end(), static_cast<int>(tag)))
            allowed.insert(tag);
    return allowed;
}

void TagAllowerConfig::UpdateAllowedTag(TagAllower::Tag tag, bool value) {
    std::set<TagAllower::Tag> allowed = AllowedTags();
    if (value)
        allowed.insert(tag);
    else
        allowed.erase(tag);
    // The list is rebuilt from the set, so duplicates and numbers that are no tag drop out: 2, 2,
    // 7 with tag 1 added becomes 1, 2.
    allowedTagsIntCastValues.clear();
    for (const TagAllower::Tag each : allowed)
        allowedTagsIntCastValues.push_back(static_cast<int>(each));
    TagAllower::MarkDirtyForConfigReload();
}

}
