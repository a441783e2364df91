#pragma once
#include "engine/ui/Canvas.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/player/contacts/UnreadConversations.h"
#include "game/table/interfaces/PlayerServices.h"
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

class ConversationList;
class ConversationPanelBase;

// Shows one conversation at a time, each in a panel of its own, in a holder that slides in from the left.
class ConversationPanelSwitcher : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }

    void ShowConversation(const Shared<UserRep>& recipient, const Shared<Conversation>& conversation);
    void ShowClubConversation();
    void HideConversation();

    bool IsShown() const { return isShown; }
    bool IsClubShown() const { return isShown && !recipientUserRep; }
    const Shared<UserRep>& RecipientUserRep() const { return recipientUserRep; }

    Event<const Shared<UserRep>&> OnConversationOpened, OnConversationClosed; // with whom; none for the club

private:
    void Open(const TemplatePath& path, const Shared<UserRep>& recipient);
    Tween Slide(bool in);
    Vec2 HiddenPosition() const { return {-0.5f * conversationPanelHolder->GetRect().Width(), 0}; }

    TemplatePath conversationPanelPrefab, clubConversationPanelPrefab;
    Ref<RectTransform> conversationPanelHolder;
    Ref<CanvasGroup> canvasGroup;

    Container* container = nullptr;
    Ref<ConversationPanelBase> panel;
    Shared<UserRep> recipientUserRep;
    bool isShown = false;
};

// The list of conversations, and beside it the one that was touched. In the pause menu and in the menu's side panel.
class PauseMenuConversations : public KivoBehaviour, public IPauseMenuConversations {
public:
    void Describe(Fields& f) override;
    void Awake() override;

    void ShowConversation(const Shared<UserRep>& recipient, const Shared<Conversation>& conversation = {});
    void ShowClubConversation();

    void OpenPrivateConversation(const Shared<UserRep>& recipient) override { ShowConversation(recipient); }
    void OpenClubConversation() override { ShowClubConversation(); }
    bool IsOpen() const override { return pauseMenuConversation->IsShown(); }
    void Close() override { pauseMenuConversation->HideConversation(); }
    RectTransform& ListPanel() override { return *listPanel; }
    RectTransform& OpenPanel() override { return *openPanel; }

private:
    Ref<ConversationList> conversationList;
    Ref<ConversationPanelSwitcher> pauseMenuConversation;
    Ref<RectTransform> listPanel, openPanel;
};

// The same in a dialog of its own.
class ConversationsDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/ConversationsDialog";

    void Describe(Fields& f) override { f("conversations", conversations).Required(); }
    void Inject(Container& c) override { c(dialog); }
    void Show() {}
    void ShowConversation(const Shared<UserRep>& recipient) { conversations->ShowConversation(recipient); }
    void ShowClubConversation() { conversations->ShowClubConversation(); }
    bool IsClosing() const { return dialog->CurrentState() == DialogState::FADING_OUT; }

private:
    Ref<PauseMenuConversations> conversations;
    Ref<IDialog> dialog;
};

}
