#pragma once
#include "game/features/chat/composing/MessageComposer.h"
#include "game/features/chat/messages/MessageList.h"
#include "game/foundation/audio/AudioUnit.h"

namespace kivo {

class DialogManager;
class MainServerConnection;
class UserRepStorage;

// What a private conversation and that of a club have in common: the messages, the line below them, and that both load
// anew whenever they come back into view or the connection has.
class ConversationPanelBase : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void OnEnable() override;
    void Start() override;

    virtual void RefreshConversation() = 0;
    void Close() { OnCloseButtonClick.RaiseGuarded("closed conversation"); }

    Event<> OnCloseButtonClick; // whoever shows it takes it away

protected:
    virtual std::shared_ptr<MessageSender> MakeSender() = 0;
    void LoadingFailed();
    bool IsSeen() const; // no dialog lies above it
    void MarkAsRead();   // as soon as it is seen
    virtual void SendReadMark() = 0;

    Ref<MessageList> messages;
    Ref<MessageComposer> composer;
    AssetRef<AudioUnit> sentSound, receivedSound;
    MainServerConnection* mainServer = nullptr;
    UserRepStorage* userRepStorage = nullptr;

private:
    Ref<DialogManager> dialogs;
    bool started = false, hasUnreadMessage = false;
};

}
