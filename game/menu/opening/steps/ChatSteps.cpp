/*
 * Opens a friend's chat from a push message. The queued action registers the handler when its turn
 * comes, and the handler puts the chat ahead of whatever still waits in the queue.
 */
#include "game/features/chat/MainMenuFriendsPanel.h"
#include "game/menu/opening/steps/Steps.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/services/notifications/PushMessages.h"

namespace kivo {

// The conversation of the message that opened the game.
void opening::TryOpenChatFromPushNotification(MenuOpening& o) {
    // The sender is looked up when the message is handled; an unknown one is logged and opens
    // nothing.
    const auto open = [&o](const std::string& userId) {
        if (const Shared<FriendRep> sender = o.Get<FriendsManager>()->Get(userId))
            return o.queue->Insert(0, std::make_shared<OpenChatAndWaitTillClosed>(sender->UserRep));
        LogUtil::LogError("Got push-notific for key PushNotification_OpenChatWithUserId, but could not handle {0}. "
                          "Maybe msg is from someone that is no longer on friendlist?",
                          userId);
    };
    o.queue->AddAction([&o, open] {
        o.Get<FirebasePushNotificationHelper>()->HandleLastFromHistoryOrNextToCome("pn_ocwuid", {o.queue.Get(), open});
    });
}

}
