#include "game/features/chat/ConversationPanelBase.h"

#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepStorage.h"

namespace kivo {

void ConversationPanelBase::Describe(Fields& f) {
    f("messages", messages).Required()("composer", composer).Required();
    f("sentSound", sentSound).Required()("receivedSound", receivedSound).Required();
    f("Close", &ConversationPanelBase::Close);
}

void ConversationPanelBase::Inject(Container& c) {
    c(mainServer, userRepStorage);
}

void ConversationPanelBase::OnEnable() {
    if (started)
        RunNextFrame([this] { RefreshConversation(); }); // the list wakes after this
}

void ConversationPanelBase::Start() {
    started = true;
    composer->SendTo(MakeSender());
    mainServer->OnAuthenticated.Subscribe(this, [this](bool success) {
        if (success && IsActiveAndEnabled())
            RefreshConversation();
    });
    RefreshConversation();
}

void ConversationPanelBase::LoadingFailed() {
    messages->SetFailed();
}

}
