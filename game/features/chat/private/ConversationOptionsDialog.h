#pragma once
#include "engine/ui/Canvas.h"
#include "game/features/chat/ConversationServices.h"
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

class Button;
class UserView;

// Deletes a conversation, blocks its other side or ends the friendship, each after a question. It closes with the
// server's answer; a notice says when nothing was done.
class ConversationOptionsDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Set(const Shared<Conversation>& conversation /* may be none */, const Shared<DataMainServer::UserRep>& user);

private:
    using Step = std::function<void(Callback<> onDone, Callback<> onFail)>;
    void Offer(const Ref<Button>& button, bool possible, std::string_view titleKey, Step step,
               std::string_view warningKey = {});
    void Take(const Step& step);

    Ref<UserView> userView;
    Ref<Button> removeFriendButton, blockUserButton, deleteConversationButton;
    Ref<CanvasGroup> canvasGroup;

    Ref<IDialog> dialog;
    DialogManager* dialogManager = nullptr;
    FriendsManager* friendsManager = nullptr;
    ConversationsManager* conversationsManager = nullptr;
};

}
