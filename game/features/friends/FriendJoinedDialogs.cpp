/*
 * Fills the two dialogs that tell of a player who has joined, one known through Facebook and one
 * through an invitation. In both, SetNotification acknowledges the notification, unpacks its Data,
 * and closes the dialog if that gives nothing to show. Otherwise Show stores the user, where the
 * record has one, and the button methods work on that stored user. The Facebook dialog also loads
 * a picture and can send a friend request, while the invitation dialog leads to a chat.
 */
#include "game/features/friends/FriendJoinedDialogs.h"
#include "engine/draw/Texture.h"
#include "engine/phone/Phone.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/features/chat/MainMenuFriendsPanel.h"
#include "game/features/quests/QuestManager.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/player/contacts/FriendRequests.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "protocol/NetworkUtil.h"

namespace kivo {

KIVO_COMPONENT(FacebookFriendJoinedDialog)
KIVO_COMPONENT(InvitationFriendJoinedDialog)

void FriendJoinedDialog::Acknowledge(const Notification& notification) {
    // Both calls run before the data is unpacked, so a notification that turns out unreadable is
    // removed too and doesn't wait to be shown again.
    container->Get<PersistentNotificationsManager>()->RemoveNotification(notification->Id);
    container->Get<IQuestEventHandler>()->HandleQuestEvent(DataMainServer::Quests::QuestType::INVITE_FRIEND_TO_INSTALL);
}

void FacebookFriendJoinedDialog::Describe(Fields& f) {
    OnePlayerDialog::Describe(f);
    f("nameText", nameText)("socialPicture", socialPicture)("flagArea", flagArea)("addFriendButton", addFriendButton);
    f("SendFriendRequest", &FacebookFriendJoinedDialog::SendFriendRequest);
}

void FacebookFriendJoinedDialog::SetNotification(const Notification& notification) {
    using Joined = DataMainServer::PersistentNotifications::NotificationFacebookFriendJoined;
    Acknowledge(notification);
    const Shared<Joined> joined = NetworkUtil::TryDeserializeThrift<Joined>(notification->Data);
    // Without the record there is neither a name nor a picture to show.
    if (!joined)
        return dialog->CloseDialog();
    nameText->SetText(ArabicSupportUtils::FixIfRtl(joined->FacebookName));
    ShowSocialPicture(joined->FacebookId);
    if (joined->UserRep)
        Show(joined->UserRep);
    // Show is what sets user, so a record without a UserRep leaves it null and hides both the flag
    // and the button. The null test also has to stand before user->UserId in the next line.
    flagArea->SetActive(static_cast<bool>(user));
    addFriendButton->SetActive(user && !container->Get<FriendsManager>()->IsYourFriend(user->UserId));
}

void FacebookFriendJoinedDialog::ShowSocialPicture(const std::string& facebookId) {
    // Letters and digits only: "a1b2" passes, while "a/b" or "a?b" would change the path or start
    // the query early, and sends no request. The lambda takes unsigned char because isalnum is
    // undefined for negative values.
    if (facebookId.empty() || !std::ranges::all_of(facebookId, [](unsigned char c) { return std::isalnum(c); }))
        return; // it becomes part of a path
    // A reported problem gives a null picture, and a null picture hides the object instead of
    // leaving an empty frame.
    const auto show = [this](const std::string& problem, const std::string& bytes) {
        const std::shared_ptr<Texture> picture = problem.empty() ? Texture::FromFileBytes(bytes) : nullptr;
        socialPicture->GetComponent<RawImage>()->SetTexture(picture);
        socialPicture->SetActive(picture != nullptr);
    };
    // An id of "123" asks for "123/picture?width=300&height=300".
    Phone::Current().socialNetwork.Request(facebookId + "/picture?width=300&height=300", {this, show});
}

void FacebookFriendJoinedDialog::SendFriendRequest() {
    // Stays disabled until the request fails; after a success the dialog closes, so there is
    // nothing to enable.
    addFriendButton->SetInteractable(false);
    const auto sent = [this] {
        addFriendButton->GetComponentInChildren<Text>()->SetText(LocText::REQUEST_PENDING_INFO());
        dialog->CloseDialog();
    };
    const auto failed = [this] {
        LogUtil::LogError("Failed to send friend request.");
        addFriendButton->SetInteractable(true);
    };
    // The user is set here, because SetNotification shows the button only when there is one.
    container->Get<FriendSentRequestsManager>()->SendFriendRequest(user, {this, sent}, {this, failed});
}

void InvitationFriendJoinedDialog::Describe(Fields& f) {
    OnePlayerDialog::Describe(f);
    f("OpenChat", &InvitationFriendJoinedDialog::OpenChat);
}

void InvitationFriendJoinedDialog::SetNotification(const Notification& notification) {
    using Joined = DataMainServer::PersistentNotifications::NotificationFriendInvitationJoined;
    Acknowledge(notification);
    const Shared<Joined> joined = NetworkUtil::TryDeserializeThrift<Joined>(notification->Data);
    // Whoever was blocked or removed meanwhile is no news.
    if (joined && joined->FriendUserRep &&
        container->Get<FriendsManager>()->IsYourFriend(joined->FriendUserRep->UserId))
        Show(joined->FriendUserRep);
    else
        dialog->CloseDialog();
}

void InvitationFriendJoinedDialog::OpenChat() {
    // A second press while the dialog fades out gets false, so the chat isn't queued twice. Index
    // 0 puts it ahead of whatever the sequence still holds.
    if (CloseOnce())
        container->Get<StartSequence>()->Insert(0, std::make_shared<OpenChatAndWaitTillClosed>(user));
}

}
