/*
 * Gives dialogs about a single player a common base, and declares the ones for blocking a player
 * and for answering a friend request. The opener calls SetDialog or Set after injection, and both
 * pass the player to Show. The buttons then act on that player.
 */
#pragma once
#include "game/ui/dialogs/IDialog.h"
#include "protocol/records/shared/User.h"

// Dialogs that show one player and ask one thing.

namespace kivo {

class Button;
class UserView;

class OnePlayerDialog : public KivoBehaviour {
public:
    using User = Shared<DataMainServer::UserRep>;

    void Describe(Fields& f) override;
    void Inject(Container& c) override;

protected:
    void Show(const User& shown);
    bool CloseOnce(); // false when it is closing already

    Container* container = nullptr;
    Ref<IDialog> dialog;
    Ref<UserView> userView;
    // Null until Show has run; the button methods read it without a test of their own.
    User user;
};

class BlockUserDialog : public OnePlayerDialog {
public:
    void Describe(Fields& f) override;
    void SetDialog(const User& toBlock);

private:
    void Block();

    Ref<Button> blockButton;
    Ref<SceneObject> friendWarning;
};

class FriendRequestAcceptDialog : public OnePlayerDialog {
public:
    static constexpr char resource[] = "UI/FriendRequestAcceptDialog";

    void Describe(Fields& f) override;
    void Set(const User& requester) { Show(requester); }

private:
    void Accept();
    void Reject();
};

}
