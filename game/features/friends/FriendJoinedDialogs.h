/*
 * Declares the two dialogs for a player who has joined, on top of OnePlayerDialog, which keeps the
 * player and the dialog. The opener passes the notification to SetNotification after injection,
 * since that needs the container at once. The methods behind the buttons are private and reached
 * through Describe.
 */
#pragma once
#include "game/features/friends/FriendQuestions.h"
#include "protocol/records/shared/PersistentNotifications.h"

// Somebody whom the player knows from elsewhere plays here now. The news is shown once, whatever the player does.

namespace kivo {

class Graphic;
class Text;

class FriendJoinedDialog : public OnePlayerDialog {
public:
    using Notification = Shared<DataMainServer::PersistentNotifications::PersistentNotification>;

protected:
    // Takes the notification off the list and reports the quest event; each SetNotification calls
    // it before anything else.
    void Acknowledge(const Notification& notification);
};

class FacebookFriendJoinedDialog : public FriendJoinedDialog {
public:
    void Describe(Fields& f) override;
    void SetNotification(const Notification& notification);

private:
    void ShowSocialPicture(const std::string& facebookId);
    void SendFriendRequest();

    Ref<Text> nameText;
    Ref<Graphic> socialPicture;
    Ref<SceneObject> flagArea;
    Ref<Button> addFriendButton;
};

class InvitationFriendJoinedDialog : public FriendJoinedDialog {
public:
    void Describe(Fields& f) override;
    void SetNotification(const Notification& notification);

private:
    void OpenChat();
};

}
