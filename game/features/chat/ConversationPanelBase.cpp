/*
 * Holds the life cycle that conversation panels share, while derived panels supply the loading,
 * the sender and the read mark. Start does the first load and subscribes to the connection and the
 * dialogs. A message that can't be marked as read yet is remembered, and tried again when a dialog
 * goes away.
 */
#include "game/features/chat/ConversationPanelBase.h"

#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

void ConversationPanelBase::Describe(Fields& f) {
    f("messages", messages).Required()("composer", composer).Required();
    f("sentSound", sentSound).Required()("receivedSound", receivedSound).Required();
    f("Close", &ConversationPanelBase::Close);
}

void ConversationPanelBase::Inject(Container& c) {
    c(mainServer, userRepStorage, dialogs);
}

void ConversationPanelBase::OnEnable() {
    // Nothing happens here until Start has run, as Start loads by itself.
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
    // A scene that ends takes its dialogs away, too.
    dialogs->OnDialogRemoved.Subscribe(this, [this] {
        if (hasUnreadMessage && IsActiveAndEnabled())
            RunNextFrame([this] { MarkAsRead(); });
    });
    RefreshConversation();
}

void ConversationPanelBase::LoadingFailed() {
    messages->SetFailed();
}

bool ConversationPanelBase::IsSeen() const {
    return IsActiveAndEnabled() && !dialogs->Covers(*this);
}

void ConversationPanelBase::MarkAsRead() {
    // Stays true while the panel is inactive or covered, so that the next removed dialog leads
    // back here.
    hasUnreadMessage = !IsSeen();
    if (!hasUnreadMessage)
        SendReadMark();
}

}
