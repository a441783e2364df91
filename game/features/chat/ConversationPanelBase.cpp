#include "game/features/chat/ConversationPanelBase.h"

#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"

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
    composer->OnSend.Subscribe(this, &ConversationPanelBase::Send);
    mainServer->OnAuthenticated.Subscribe(this, [this](bool success) {
        if (success && IsActiveAndEnabled())
            RefreshConversation();
    });
    RefreshConversation();
}

void ConversationPanelBase::LoadingFailed() {
    messages->SetLoading(false);
    Banners::DisplayNotification(LocText::NOTIFICATION_ERROR_COMMON());
}

void ConversationPanelBase::SendingFailed(const Ref<MessageComposer>& composer,
                                          const MessageComposer::Outgoing& message, const std::string& reason) {
    if (composer)
        composer->GiveBack(message);
    Banners::DisplayNotification(reason.empty() ? LocText::NOTIFICATION_SENDINGMESSAGEFAILED() : reason);
}

}
