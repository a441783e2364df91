#pragma once
#include "game/player/inventory/items/CollectableList.h"

namespace kivo {

// The short texts that stand for emotes in messages: "Emote_21". The oldest ones have names, which older versions of
// the game still send, and the table and the conversations named them differently.
class CollectableEmoteChatHelper {
public:
    using Emote = std::shared_ptr<const CollectableEmote>;
    static constexpr std::string_view EmotePrefix = "Emote_";

    static std::string GetInGameChatEmoteStringData(const CollectableEmote& emote);
    static std::string GetPrivateChatEmoteStringData(const CollectableEmote& emote);
    // None for what this version doesn't know.
    static Emote TryParseEmoteInGameChat(std::string_view data, const CollectableProvider& provider);
    static Emote TryParseEmotePrivateChat(std::string_view data, const CollectableProvider& provider);
};

}
