#pragma once
#include "devserver/services/FriendsService.h"
#include "devserver/services/PrivateChatService.h"
#include "devserver/services/collections/Charges.h"
#include "game/features/chat/messages/MessageList.h"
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

inline int MessageCount() {
    return sight::FindAll("MessageList").at(0)->GetComponent<MessageList>()->Count();
}

}
