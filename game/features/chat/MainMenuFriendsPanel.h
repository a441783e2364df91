/*
 * Declares the friends panel of the menu and the steps with which the menu's opening shows a
 * conversation. The panel tells of its hiding through OnHide, which ConversationPanelGetter passes
 * on. The steps share their waiting in one base class and differ in what Begin opens.
 */
#pragma once
#include "engine/ui/Canvas.h"
#include "game/services/menu_queue/MenuTasks.h"
#include "game/ui/dialogs/KeyInputHandler.h"
#include "protocol/records/shared/User.h"

namespace kivo {

class ConversationPanelGetter;
class DialogManager;
class PauseMenuConversations;

// Slides over the menu: the list of friends from the right, and beside it the conversation that is open.
class MainMenuFriendsPanel : public KivoBehaviour, public IKeyInputHandler {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void OnEnable() override;
    void OnDisable() override;

    void Show();
    void Hide();
    void ShowConversation(const Shared<DataMainServer::UserRep>& recipient);
    void ShowClubConversation();
    // Turns false when the slide out begins, while the panel can still be seen.
    bool IsShown() const { return isShown; }
    bool KeyDown(Key keycode) override;
    void OnFriendInviteClick();
    void OnFbLoginClick();

    Event<> OnHide;

private:
    // Gives back the tween of the fade, so that Hide can switch the object off at its end.
    Tween Slide(bool in);

    Ref<CanvasGroup> canvasGroup;
    Ref<RectTransform> conversationsTransform, conversationTransform;
    Ref<PauseMenuConversations> pauseMenuConversations;
    // The second flag guards the starting positions, which are set before the first slide and not
    // again.
    bool isShown = false, initialized = false;

    Container* container = nullptr;
    Ref<KeyInputHandler> keyInputHandler;
    DialogManager* dialogManager = nullptr;
};

// A step of the menu's opening: shows a conversation, and the next step waits until it is closed.
class OpenPanelAndWaitTillClosed : public BehaviourTask, public IBehaviourTaskAllowMenuClicks {
public:
    // The step ends when the conversation is closed, which takes clicks by the player while it
    // runs.
    OpenPanelAndWaitTillClosed() { AllowMenuClicks = true; }
    void Inject(Container& c) override;
    Result Tick(float deltaTime) override;

protected:
    ConversationPanelGetter* panels = nullptr;
};

class OpenChatAndWaitTillClosed : public OpenPanelAndWaitTillClosed {
public:
    explicit OpenChatAndWaitTillClosed(Shared<DataMainServer::UserRep> conversationUserRep)
        : _conversationUserRep(std::move(conversationUserRep)) {}
    void Begin() override;

private:
    Shared<DataMainServer::UserRep> _conversationUserRep;
};

class OpenClubChatAndWaitTillClosed : public OpenPanelAndWaitTillClosed {
public:
    void Begin() override;
};

}
