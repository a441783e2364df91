#pragma once
#include "game/services/banners/InGameNotificationManager.h"
#include "game/table/interfaces/PlayerServices.h"

namespace kivo {

class FriendsManager;
class MainMenuFriendsPanel;

// Knows where conversations are shown just now: in the menu's side panel, or in the pause menu of a running game.
// Elsewhere nothing opens.
class ConversationPanelGetter : public IConversationPanels, public IBannerConversations {
public:
    void Inject(Container& c);

    void SetMainMenuFriendsPanel(Ref<MainMenuFriendsPanel> panel);
    void SetPauseMenuPanel(Ref<PauseMenuPanel> panel) override;

    void Show();
    void ShowConversation(const Shared<DataMainServer::UserRep>& recipient);
    void ShowClubConversation();
    bool IsFriend(const std::string& userId) const override;
    void OpenFromBanner(const Shared<DataMainServer::UserRep>& user) override;

    Event<> OnPanelHidden; // either of the two begins to hide

private:
    template <class Action> void WithPanel(Action action);

    FriendsManager* friendsManager = nullptr;
    Ref<MainMenuFriendsPanel> friendsPanel;
    Ref<PauseMenuPanel> pauseMenu;
};

}
