/*
 * Translates between emotes and the short texts that stand for them in messages. Two tables, one
 * for the table chat and one for conversations, hold the old names, and the four public methods
 * only choose which to use. Writing and reading must go through the same table, as the names
 * differ.
 */
#include "game/features/table_extras/chat/CollectableEmoteChatHelper.h"

#include <charconv>

namespace kivo {

namespace {

// A name's place in the list plus firstId is the emote's id, so the order must not change. In
// conversations id 12 is "Kiss1", while id 21 lies past the end and becomes "Emote_21".
struct OldEmoteNames {
    int firstId;
    std::vector<std::string_view> names;

    std::string TextOf(int id) const {
        return id >= firstId && id - firstId < std::ssize(names) ? std::string(names[id - firstId])
                                                                 : Format("Emote_{0}", id);
    }

    CollectableEmoteChatHelper::Emote Parse(std::string_view data, const CollectableProvider& provider) const {
        int id = -1;
        // Old names are tried first: "ROTFL1" stands at index 3, which gives id 13. Otherwise a
        // number must follow the prefix right to the end, so "Emote_12x" is refused. An empty or
        // overflowing number leaves id at -1, which finds no item.
        if (const auto old = std::ranges::find(names, data); old != names.end())
            id = firstId + static_cast<int>(old - names.begin());
        else if (data.starts_with(CollectableEmoteChatHelper::EmotePrefix) &&
                 std::from_chars(data.begin() + CollectableEmoteChatHelper::EmotePrefix.size(), data.end(), id).ptr !=
                     data.end())
            return {};
        const CollectablePtr item = id >= 0 ? provider.Get(id, CollectionIds::Emotes) : nullptr;
        return item && item->IsKnownToClient() ? ItemAs<CollectableEmote>(item) : nullptr;
    }
};

const OldEmoteNames namesAtTheTable{0,
                                    {"ANGRY_1", "ANGRY_2", "COOL_1", "CRYING_1", "HAPPY_1", "HAPPY_2", "INLOVE_1",
                                     "RICH_1", "SHOCKED_1", "SLEEPING_1", "ANIM_ANGRY_1", "ANIM_CRYING_1",
                                     "ANIM_KISS_1", "ANIM_ROTFL_1", "ANIM_SHOCKED_1", "ANIM_SLEEPING_1"}};
const OldEmoteNames namesInConversations{10, {"Angry1", "Crying1", "Kiss1", "ROTFL1", "Shocked1", "Sleeping1"}};

}

std::string CollectableEmoteChatHelper::GetInGameChatEmoteStringData(const CollectableEmote& emote) {
    return namesAtTheTable.TextOf(emote.Id);
}

std::string CollectableEmoteChatHelper::GetPrivateChatEmoteStringData(const CollectableEmote& emote) {
    return namesInConversations.TextOf(emote.Id);
}

CollectableEmoteChatHelper::Emote
CollectableEmoteChatHelper::TryParseEmoteInGameChat(std::string_view data, const CollectableProvider& provider) {
    return namesAtTheTable.Parse(data, provider);
}

CollectableEmoteChatHelper::Emote
CollectableEmoteChatHelper::TryParseEmotePrivateChat(std::string_view data, const CollectableProvider& provider) {
    return namesInConversations.Parse(data, provider);
}

}
