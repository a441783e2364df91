/*
 * Moves the friends panel in and out of the menu, and lets steps of the menu's opening wait for a
 * conversation. Show and Hide set isShown and leave the motion to Slide. A request for a
 * conversation first shows the panel and then goes on to PauseMenuConversations. The steps at the
 * end go through ConversationPanelGetter, so they don't depend on this panel being the one that
 * opens.
 */
#include "game/features/chat/MainMenuFriendsPanel.h"

#include "game/features/chat/ConversationPanelGetter.h"
#include "game/features/chat/PauseMenuConversations.h"
#include "game/player/contacts/invitations/SharingInviteDialog.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/guidance/TutorialHandController.h"

namespace kivo {

KIVO_COMPONENT(MainMenuFriendsPanel)

void MainMenuFriendsPanel::Describe(Fields& f) {
    f("canvasGroup", canvasGroup).Required()("pauseMenuConversations", pauseMenuConversations).Required();
    f("conversationsTransform", conversationsTransform).Required();
    f("conversationTransform", conversationTransform).Required();
    f("Hide", &MainMenuFriendsPanel::Hide)("OnFriendInviteClick", &MainMenuFriendsPanel::OnFriendInviteClick);
    f("OnFbLoginClick", &MainMenuFriendsPanel::OnFbLoginClick);
}

void MainMenuFriendsPanel::Inject(Container& c) {
    container = &c;
    c(keyInputHandler, dialogManager);
    // Done on injection and not in Show, so that the getter knows the panel before it is first
    // shown.
    c.Get<ConversationPanelGetter>()->SetMainMenuFriendsPanel(this);
}

void MainMenuFriendsPanel::OnEnable() {
    keyInputHandler->AddListener(9, this);
}

void MainMenuFriendsPanel::OnDisable() {
    if (keyInputHandler)
        keyInputHandler->RemoveListener(this);
}

void MainMenuFriendsPanel::Show() {
    // A panel that is shown already neither slides again nor stops the tutorial hand a second
    // time.
    if (std::exchange(isShown, true))
        return;
    if (!std::exchange(initialized, true)) {
        // Both parts begin outside, once only. With a list 600 wide, the list starts at 600 and
        // the conversation at -600, and Slide brings both to 0.
        const float width = conversationsTransform->SizeDelta().x;
        canvasGroup->alpha = 0;
        conversationsTransform->SetAnchoredPosition({width, 0});
        conversationTransform->SetAnchoredPosition({-width, 0});
    }
    SetActive(true);
    Slide(true);
    container->Get<TutorialHandController>()->Stop();
}

void MainMenuFriendsPanel::Hide() {
    if (!isShown)
        return;
    // Raised while isShown is still true and before anything moves.
    OnHide.RaiseGuarded("hidden friends panel");
    isShown = false;
    // The object is switched off only after the fade, or the slide would not be seen.
    Slide(false).OnComplete(this, [this] { SetActive(false); });
}

Tween MainMenuFriendsPanel::Slide(bool in) {
    constexpr float seconds = 0.25f;
    const Ease ease = in ? Ease::InSine : Ease::OutSine;
    const float away = in ? 0 : conversationsTransform->SizeDelta().x;
    for (const auto& [rect, x] : {std::pair(conversationsTransform, away), std::pair(conversationTransform, -away)}) {
        // Show may follow Hide within the quarter second, and two tweens would then pull the same
        // part to different places.
        Tween::Kill(rect);
        Tween::AnchoredPosition(rect, {x, 0}, seconds).Ease(ease);
    }
    // Set at the start of the slide, so a panel on its way out no longer catches clicks meant for
    // the menu.
    canvasGroup->blocksRaycasts = in;
    Tween::Kill(canvasGroup);
    return Tween::Fade(canvasGroup, in ? 1.0f : 0.0f, seconds).Ease(ease);
}

void MainMenuFriendsPanel::ShowConversation(const Shared<UserRep>& recipient) {
    Show();
    pauseMenuConversations->ShowConversation(recipient);
}

void MainMenuFriendsPanel::ShowClubConversation() {
    Show();
    pauseMenuConversations->ShowClubConversation();
}

bool MainMenuFriendsPanel::KeyDown(Key keycode) {
    if (keycode != Key::Escape || !isShown)
        return false;
    Hide();
    return true;
}

void MainMenuFriendsPanel::OnFriendInviteClick() {
    dialogManager->CreateDialog(SharingInviteDialog::resource);
}

void MainMenuFriendsPanel::OnFbLoginClick() {
    dialogManager->CreateDialog("UI/FacebookLoginDialog");
}

// --- steps of the opening

void OpenPanelAndWaitTillClosed::Inject(Container& c) {
    c(panels);
}

BehaviourTask::Result OpenPanelAndWaitTillClosed::Tick(float) {
    // If the request opened nothing, the first tick already ends the step, and the opening is not
    // held up.
    return panels->IsShownInMenu() ? Result::RUNNING : Result::SUCCESS;
}

void OpenChatAndWaitTillClosed::Begin() {
    panels->ShowConversation(_conversationUserRep);
}

void OpenClubChatAndWaitTillClosed::Begin() {
    panels->ShowClubConversation();
}

}
