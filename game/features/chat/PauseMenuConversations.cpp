/*
 * Joins the list of conversations with the one that is open beside it. A click or a call reaches
 * PauseMenuConversations, which asks ConversationPanelSwitcher for a new panel unless the wanted
 * one is shown already. The switcher builds and destroys the panels and raises an event when one
 * opens or closes. The mark in the list and OpenChanged are set from these events alone, so they
 * follow the panel however it was opened.
 */
#include "game/features/chat/PauseMenuConversations.h"

#include "game/features/chat/list/ClubConversationItem.h"
#include "game/features/chat/list/ConversationList.h"
#include "game/features/chat/private/ConversationPanel.h"

namespace kivo {

KIVO_COMPONENT(ConversationPanelSwitcher)
KIVO_COMPONENT(PauseMenuConversations)
KIVO_COMPONENT(ConversationsDialog)

void ConversationPanelSwitcher::Describe(Fields& f) {
    f("conversationPanelPrefab", conversationPanelPrefab).Required();
    f("clubConversationPanelPrefab", clubConversationPanelPrefab).Required();
    f("conversationPanelHolder", conversationPanelHolder).Required()("canvasGroup", canvasGroup).Required();
}

void ConversationPanelSwitcher::ShowConversation(const Shared<UserRep>& recipient,
                                                 const Shared<Conversation>& conversation) {
    // Open sets panel, which the next line needs.
    Open(conversationPanelPrefab, recipient);
    panel->GetComponent<ConversationPanel>()->OpenConversation(conversation, recipient);
}

void ConversationPanelSwitcher::ShowClubConversation() {
    // No recipient means the club: the listener to OnConversationOpened marks the club's entry
    // when it gets null.
    Open(clubConversationPanelPrefab, nullptr);
}

void ConversationPanelSwitcher::Open(const TemplatePath& path, const Shared<UserRep>& recipient) {
    // Must come before recipientUserRep is overwritten, as the event carries the recipient of the
    // conversation that is left.
    if (isShown)
        OnConversationClosed.Raise(recipientUserRep);
    // A panel can be here though isShown is false, because HideConversation keeps it until its
    // slide has ended.
    if (panel)
        panel->Owner().Destroy();
    // Only an inactive switcher is put at the hidden position. One still sliding out stays where
    // it is and comes back from there.
    if (!Owner().IsActiveSelf()) {
        canvasGroup->alpha = 0;
        conversationPanelHolder->SetAnchoredPosition(HiddenPosition());
        SetActive(true);
    }
    recipientUserRep = recipient;
    panel = container->Instantiate<ConversationPanelBase>(path.Path(), conversationPanelHolder.Get());
    panel->OnCloseButtonClick.Subscribe(this, &ConversationPanelSwitcher::HideConversation);
    // From one conversation to the next the panel is replaced in place, without a slide.
    if (!std::exchange(isShown, true))
        Slide(true);
    OnConversationOpened.Raise(recipient);
}

void ConversationPanelSwitcher::HideConversation() {
    if (!std::exchange(isShown, false))
        return;
    Slide(false).OnComplete(this, [this] {
        SetActive(false);
        panel->Owner().Destroy();
    });
    // Raised as the slide begins. The exchange empties recipientUserRep before the listeners run,
    // so the same player can be asked for again at once.
    OnConversationClosed.Raise(std::exchange(recipientUserRep, nullptr));
}

Tween ConversationPanelSwitcher::Slide(bool in) {
    constexpr float seconds = 0.25f;
    const Ease ease = in ? Ease::InSine : Ease::OutSine;
    // Stops a slide in the other direction, which would work against the new one.
    Tween::Kill(conversationPanelHolder);
    Tween::Kill(canvasGroup);
    Tween::AnchoredPosition(conversationPanelHolder, in ? Vec2(0) : HiddenPosition(), seconds).Ease(ease);
    return Tween::Fade(canvasGroup, in ? 1.0f : 0.0f, seconds).Ease(ease);
}

// --- with its list

void PauseMenuConversations::Describe(Fields& f) {
    f("conversationList", conversationList).Required()("pauseMenuConversation", pauseMenuConversation).Required();
    f("listPanel", listPanel).Required()("openPanel", openPanel).Required();
}

void PauseMenuConversations::Awake() {
    conversationList->OnListItemClick.Subscribe(
        this, [this](const ConversationEntry& entry) { ShowConversation(entry.user, entry.conversation); });
    conversationList->ClubItem()->OnItemClick.Subscribe(this, &PauseMenuConversations::ShowClubConversation);
    pauseMenuConversation->OnConversationOpened.Subscribe(this, [this](const Shared<UserRep>& user) {
        user ? conversationList->SetCurrentConversation(user->UserId) : conversationList->SetCurrentConversationClub();
        OpenChanged.Raise(true);
    });
    // When one conversation replaces another, this runs just before the handler above: the mark is
    // cleared and set again, and OpenChanged gives false and then true.
    pauseMenuConversation->OnConversationClosed.Subscribe(this, [this] {
        conversationList->SetCurrentConversation({});
        OpenChanged.Raise(false);
    });
}

// Another record of the same player is the same conversation: what is half written in it stays.
void PauseMenuConversations::ShowConversation(const Shared<UserRep>& recipient,
                                              const Shared<Conversation>& conversation) {
    const Shared<UserRep>& shown = pauseMenuConversation->RecipientUserRep();
    // With nothing or the club open there is no shown recipient, so a panel is always opened.
    // Otherwise the ids are compared, and recipient must not be null.
    if (!shown || shown->UserId != recipient->UserId)
        pauseMenuConversation->ShowConversation(recipient, conversation);
}

void PauseMenuConversations::ShowClubConversation() {
    // Opening the club again would destroy its panel and build a new one.
    if (!pauseMenuConversation->IsClubShown())
        pauseMenuConversation->ShowClubConversation();
}

}
