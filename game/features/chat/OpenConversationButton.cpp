/*
 * Shows a chat button at a seat, and a marker when a message from the player there comes in.
 * Refresh alone decides on the button, and runs again when the seat, the friends or the connection
 * change. The marker follows the message and read events instead.
 */
#include "game/features/chat/ConversationPanelGetter.h"
#include "game/features/chat/ConversationServices.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/FriendsManager.h"
#include "protocol/clients/PrivateChatService.h"

namespace kivo {

// At a friend's seat: leads to the conversation with them, and tells of their unread messages.
class OpenConversationButton : public KivoBehaviour, public ISeatFollower {
public:
    void Describe(Fields& f) override {
        f("startChatButton", startChatButton).Required()("unreadMarker", unreadMarker).Required();
    }
    void Inject(Container& c) override { c(friendsManager, mainServer, forwarder, panels); }

    void Start() override {
        // Takes userRep at the time of the click, so the button leads to whoever sits there by
        // then.
        startChatButton->OnClick(this, [this] { panels->ShowConversation(userRep); });
        friendsManager->OnFriendsUpdated.Subscribe(this, &OpenConversationButton::Refresh);
        mainServer->OnConnectionStateChanged.Subscribe(this, &OpenConversationButton::Refresh);
        mainServer->PrivateChatService->OnMessageReceived.Subscribe(this, [this](const MessageReceivedEvt& event) {
            // At an empty seat every message is ignored.
            if (!userRep || !event.Message || event.Message->SourceUserId != userRep->UserId)
                return;
            // The read event brings only an id, and the seat only a user. The message has both, so
            // the id is learned here and compared below.
            conversationId = event.ConversationId;
            unreadMarker->SetActive(true);
        });
        forwarder->OnConversationRead.Subscribe(this, [this](std::int64_t id) {
            if (id == conversationId)
                unreadMarker->SetActive(false);
        });
        // The events above tell only of later changes, so the first state is set here.
        Refresh();
    }

    void SetSeat(const Shared<UserRep>& user) override {
        userRep = user;
        Refresh();
    }

private:
    void Refresh() {
        // The seat is tested first, as an empty one has no UserId to ask about.
        startChatButton->SetActive(userRep && friendsManager->IsYourFriend(userRep->UserId) &&
                                   mainServer->IsConnected());
    }

    Ref<Button> startChatButton;
    Ref<SceneObject> unreadMarker;
    Shared<UserRep> userRep;
    std::int64_t conversationId = 0;

    FriendsManager* friendsManager = nullptr;
    MainServerConnection* mainServer = nullptr;
    PrivateChatForwarder* forwarder = nullptr;
    ConversationPanelGetter* panels = nullptr;
};

KIVO_COMPONENT(OpenConversationButton)

}
