/*
 * Sends each request for a conversation to the place that can show it at the moment. The panels
 * are handed in through two setters, and their hiding is passed on as OnPanelHidden. The Show
 * methods all go through WithPanel, which picks the target or drops the request.
 */
#include "game/features/chat/ConversationPanelGetter.h"

#include "game/features/chat/MainMenuFriendsPanel.h"
#include "game/features/chat/PauseMenuConversations.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/table/game/GameController.h"
#include "game/table/hud/PauseMenuPanel.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

void ConversationPanelGetter::Inject(Container& c) {
    c(friendsManager);
}

void ConversationPanelGetter::SetMainMenuFriendsPanel(Ref<MainMenuFriendsPanel> panel) {
    friendsPanel = panel;
    panel->OnHide.Subscribe(this, [this] { OnPanelHidden.RaiseGuarded("hidden conversations"); });
}

// A panel that is gone reads as none by itself; the next scene's may have entered itself already.
void ConversationPanelGetter::SetPauseMenuPanel(Ref<PauseMenuPanel> panel) {
    if (!panel)
        return;
    pauseMenu = panel;
    panel->PauseVisibilityChanged.Subscribe(this, [this](bool visible) {
        if (!visible)
            OnPanelHidden.RaiseGuarded("hidden conversations");
    });
}

template <class Action> void ConversationPanelGetter::WithPanel(Action action) {
    Container* scene = Scenes::Current();
    const GameController* game = pauseMenu && scene ? scene->TryGet<GameController>() : nullptr;
    // Without a friends panel there must be a game that is not DONE. As the game is looked up only
    // when pauseMenu is set, the last line can rely on one of the two.
    if (!friendsPanel && (!game || game->GameStage == GameStage::DONE))
        return;
    if (auto* dialogs = scene->Get<DialogManager>(); dialogs->VisibleDialogCount() > 0) {
        // An open dialog is used again unless it is closing or lies under another, where the
        // conversation would not be seen.
        if (!overDialogs || overDialogs->IsClosing() || dialogs->Covers(*overDialogs))
            overDialogs = dialogs->CreateDialog<ConversationsDialog>();
        return action(*overDialogs);
    }
    friendsPanel ? action(*friendsPanel) : action(*pauseMenu);
}

bool ConversationPanelGetter::IsShownInMenu() const {
    // The pause menu does not count. OpenPanelAndWaitTillClosed asks this on each tick to learn
    // when its step is over.
    return overDialogs || (friendsPanel && friendsPanel->IsShown());
}

void ConversationPanelGetter::Show() {
    WithPanel([](auto& panel) { panel.Show(); });
}

void ConversationPanelGetter::ShowConversation(const Shared<UserRep>& recipient) {
    WithPanel([&](auto& panel) { panel.ShowConversation(recipient); });
}

void ConversationPanelGetter::ShowClubConversation() {
    WithPanel([](auto& panel) { panel.ShowClubConversation(); });
}

bool ConversationPanelGetter::IsFriend(const std::string& userId) const {
    return friendsManager->IsYourFriend(userId);
}

void ConversationPanelGetter::OpenFromBanner(const Shared<UserRep>& user) {
    // For a sender who is not a friend, only the general view opens, without a conversation.
    IsFriend(user->UserId) ? ShowConversation(user) : Show();
}

}
