/*
 * Gives the chat tests their players, their steps and their awkward input. A test starts a player
 * from Talker, gives it a friend with SilentFriend, opens the conversation and then writes, swipes
 * or counts messages. The helpers act on what the interface shows at that moment, so the
 * conversation has to be open before Say or MessageField is used.
 */
#pragma once
#include "devserver/collections/Charges.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/friends/PrivateChatService.h"
#include "engine/ui/InputField.h"
#include "game/features/chat/messages/MessageList.h"
#include "game/player/contacts/ChatMessageJson.h"
#include "tests/play/player/OtherPlayer.h"

namespace kivo::play {

inline Arrival Talker(std::string name, std::vector<std::string> arguments = {}) {
    return {.level = 10,
            .coins = 5'000,
            .name = std::move(name),
            .prepare = [](devserver::Player& account) { devserver::GiveCharges(account, 100); },
            .arguments = std::move(arguments)};
}

// A friend who says only what the test writes for them.
inline devserver::Player& SilentFriend(Venue& venue, Player& player, const std::string& name) {
    devserver::Player& other = venue.Server().NewPlayer(name);
    devserver::MakeFriends(other, player.Account());
    // Leaves time for news of the friendship to arrive, so that a dialog it may open is closed
    // here and not in the middle of the test.
    player.Pass(0.5f);
    player.CloseDialogs();
    return other;
}

inline void OpenFirstConversation(Player& player) {
    player.Touch("FriendsButton");
    player.Touch("ConversationListItem");
    player.Await("ConversationPanel");
    player.Pass(0.6f);
}

inline void Say(Player& player, const std::string& words) {
    player.Write("message", words);
    player.Press(Key::Return);
    player.Pass(0.5f);
}

// Combines size and colour tags, a format placeholder, a right-to-left override and 200 wide
// letters, so one name tries markup, formatting, writing direction and layout together.
inline const std::string hostileName = "<size=300>M</size><color=red>{0}\u202E" + std::string(200, 'W');

// Covers plain texts that strain the layout, bytes that are not valid UTF-8, and the JSON prefix
// followed by nothing, by an object cut short or by the type 4711. The last four are well-formed
// messages whose address is a local path, a resource name or empty.
inline std::vector<std::string> HostileMessages() {
    const std::string marker(ChatMessageJsonBase::MESSAGE_WITH_JSON_PREFIX);
    return {std::string(20'000, 'W'),
            std::string(400, '\n') + "down",
            "<b><size=200>big</size> <sprite=3> {0} {1",
            "مرحبا بالعالم \u202Eabc שלום",
            "\xff\xfe broken",
            marker,
            marker + "{\"type\":",
            marker + "{\"type\":4711}",
            ChatMessageJsonWithUrl(CustomJsonType::IMAGE, "file:///etc/passwd").ToMessage(),
            ChatMessageJsonWithUrl(CustomJsonType::VOICE, "Sounds/Win").ToMessage(),
            ChatMessageJsonWithUrl(CustomJsonType::ANIMATED_EMOTE, "").ToMessage(),
            ChatMessageJsonWithUrl(CustomJsonType::CLUB_JOIN_SUGGESTION, "").ToMessage()};
}

// Measures each text that holds a size tag twice, the second time with rich text off. Tags that
// had been obeyed would not have taken up room as letters, so equal widths mean they were already
// shown literally. Rich text stays off on these texts afterwards.
inline void ExpectNoMarkupObeyed() {
    for (const Ref<Text>& text : sight::Texts())
        if (text->GetText().find("<size=") != std::string::npos) {
            const float width = text->PreferredSize().x;
            text->SetRichText(false);
            EXPECT_EQ(text->PreferredSize().x, width) << text->Owner().Name();
        }
}

// Looks before each swipe, so a message already in sight costs none, and gives up after 80. The
// final look is needed because the last swipe may have brought the message into view.
inline bool SwipeUpTo(Player& player, std::string_view message) {
    const Vec2 middle = player.PlaceOf("MessageList");
    for (int swipes = 0; swipes < 80 && !player.Sees(message); ++swipes) {
        player.Drag(middle + Vec2(0, 120), middle - Vec2(0, 120), 0.15f);
        player.Pass(0.4f);
    }
    return player.Sees(message);
}

inline Ref<InputField> MessageField() {
    return sight::FindAll("message").at(0)->GetComponent<InputField>();
}

inline int MessageCount() {
    return sight::FindAll("MessageList").at(0)->GetComponent<MessageList>()->Count();
}

}
