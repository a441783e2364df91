/*
 * Shows the unread counts and opens other dialogs by their template path. Start subscribes to
 * received messages and read conversations, and either event makes AskForCounts fetch both numbers
 * from the server again. Nothing is counted locally, so the texts show what the server last
 * answered.
 */
#include "engine/ui/Text.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/UnreadConversations.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/PrivateChatService.h"

namespace kivo {

// For testers: the way to every list of friends and conversations.
class FriendsDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("unreadMessages", unreadMessages)("unreadConversations", unreadConversations)("Open", &FriendsDialog::Open);
    }
    void Inject(Container& c) override { c(mainServer, forwarder, dialogManager); }
    void Start() override {
        mainServer->PrivateChatService->OnMessageReceived.Subscribe(this, &FriendsDialog::AskForCounts);
        forwarder->OnConversationRead.Subscribe(this, &FriendsDialog::AskForCounts);
        // Asks once at the start, after subscribing, so that a message arriving in between still
        // triggers a new count.
        AskForCounts();
    }

private:
    // The path comes with the button's call, so one method serves any number of dialogs.
    void Open(const TemplatePath& dialog) { dialogManager->CreateDialog(dialog.Path()); }

    void AskForCounts() {
        namespace chat = DataMainServer::PrivateChat;
        // The two requests are independent: each answer sets its own text, and their order doesn't
        // matter.
        mainServer->PrivateChatService->GetTotalUnreadMessageCount(chat::GetTotalUnreadMessageCountReq())
            .SetTarget(this)
            .OnComplete([this](const chat::GetTotalUnreadMessageCountRes& answer) {
                unreadMessages->SetText(std::to_string(answer.TotalUnreadMessageCount));
            });
        mainServer->PrivateChatService->GetUnreadConversationCount(chat::GetUnreadConversationCountReq())
            .SetTarget(this)
            .OnComplete([this](const chat::GetUnreadConversationCountRes& answer) {
                unreadConversations->SetText(std::to_string(answer.UnreadConversationCount));
            });
    }

    MainServerConnection* mainServer = nullptr;
    PrivateChatForwarder* forwarder = nullptr;
    Ref<DialogManager> dialogManager;
    Ref<Text> unreadMessages, unreadConversations;
};
KIVO_COMPONENT(FriendsDialog)

}
