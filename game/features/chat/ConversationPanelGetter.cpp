#include "game/features/chat/ConversationPanelGetter.h"

#include "game/features/chat/MainMenuFriendsPanel.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/table/game/GameController.h"
#include "game/table/hud/PauseMenuPanel.h"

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
    if (friendsPanel)
        return action(*friendsPanel);
    const GameController* game = pauseMenu && Scenes::Current() ? Scenes::Current()->TryGet<GameController>() : nullptr;
    if (game && game->GameStage != GameStage::DONE)
        action(*pauseMenu);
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
    IsFriend(user->UserId) ? ShowConversation(user) : Show();
}

}
