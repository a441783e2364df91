#pragma once
#include "game/services/banners/InGameNotificationManager.h"
#include "game/table/interfaces/PlayerServices.h"

namespace kivo {

class ConversationsDialog;
class FriendsManager;
class MainMenuFriendsPanel;

// Knows where conversations are shown just now: in the menu's side panel, or in the pause menu of a running game. Where
// dialogs lie over these, one more shows the same. Elsewhere nothing opens.
class ConversationPanelGetter : public IConversationPanels, public IBannerConversations {
public:
    void Inject(Container& c);

    void SetMainMenuFriendsPanel(Ref<MainMenuFriendsPanel> panel);
    void SetPauseMenuPanel(Ref<PauseMenuPanel> panel) override;

    void Show();
    void ShowConversation(const Shared<DataMainServer::UserRep>& recipient);
    void ShowClubConversation();
    bool IsShownInMenu() const;
    bool IsFriend(const std::string& userId) const override;
    void OpenFromBanner(const Shared<DataMainServer::UserRep>& user) override;

    Event<> OnPanelHidden; // either of the two begins to hide

private:
    template <class Action> void WithPanel(Action action);

    FriendsManager* friendsManager = nullptr;
    Ref<MainMenuFriendsPanel> friendsPanel;
    Ref<PauseMenuPanel> pauseMenu;
    Ref<ConversationsDialog> overDialogs;
};

}
