/*
 * Draws one ConversationEntry as a row and turns its clicks into actions. SetState passes the
 * entry on to ShowPresence for the state and the buttons, and to ShowPreview for the last message.
 * A click on the row goes up to the ConversationList as an event, while the play button invites
 * the user directly. The row doesn't refresh itself between two calls of SetState, so a changed
 * entry has to be shown again.
 */
#include "game/features/chat/FriendActions.h"
#include "game/features/chat/list/ConversationList.h"
#include "game/features/chat/messages/ChatEntry.h"
#include "game/localization/LocText.h"
#include "game/player/contacts/ChatMessageJson.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/analytics/Analytics.h"

namespace kivo {

// A row of the list: who, whether they are there, and the last thing said.
class ConversationListItem : public ObjectPoolItemView<ConversationEntry> {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void SetState(std::shared_ptr<ConversationEntry> entry) override;

private:
    void ShowPresence(const ConversationEntry& entry);
    void ShowPreview(const ConversationEntry& entry);
    void OnItemClick();
    void OnPlayClick();

    Ref<UserView> userView;
    Ref<Image> background, onlineIndicator;
    std::shared_ptr<Sprite> normalSprite, selectedSprite;
    Ref<SceneObject> unreadIcon, playButton, chatButton;
    Ref<Text> messagePreviewText, stateText;
    Color messageNormalColor{1, 1, 1, 1}, messageUnreadColor{0.5f, 0.5f, 0.5f, 1};
    Color onlineStateColor{1, 1, 1, 1}, offlineStateColor{0.5f, 0.5f, 0.5f, 1}, playingStateColor{0, 1, 0, 1},
        removedStateColor{1, 0, 0, 1};
    Container* container = nullptr;
};

KIVO_COMPONENT(ConversationListItem)

void ConversationListItem::Describe(Fields& f) {
    f("userView", userView).Required()("background", background).Required()("normalSprite", normalSprite);
    f("selectedSprite", selectedSprite)("onlineIndicator", onlineIndicator)
        .Required()("stateText", stateText)
        .Required();
    f("unreadIcon", unreadIcon).Required()("playButton", playButton).Required()("chatButton", chatButton).Required();
    f("messagePreviewText", messagePreviewText).Required()("messageNormalColor", messageNormalColor);
    f("messageUnreadColor", messageUnreadColor)("onlineStateColor", onlineStateColor);
    f("offlineStateColor", offlineStateColor)("playingStateColor", playingStateColor);
    f("removedStateColor", removedStateColor);
    f("OnItemClick", &ConversationListItem::OnItemClick)("OnPlayClick", &ConversationListItem::OnPlayClick);
}

void ConversationListItem::SetState(std::shared_ptr<ConversationEntry> entry) {
    ObjectPoolItemView::SetState(entry);
    // A row that is redrawn for the same user leaves its user view alone.
    if (userView->User() != entry->user)
        userView->Set(entry->user);
    background->SetSprite(entry->isCurrent ? selectedSprite : normalSprite);
    ShowPresence(*entry);
    ShowPreview(*entry);
}

void ConversationListItem::ShowPresence(const ConversationEntry& entry) {
    using Look = std::pair<std::string_view, Color>;
    // The first match wins: a removed friend who is online and in a game still shows as removed,
    // and a friend in a game shows as playing instead of online.
    const auto [key, color] = !entry.areFriends ? Look(LocKey::REMOVED_TEXT, removedStateColor)
        : entry.IsInGame()                      ? Look(LocKey::USER_STATE_PLAYING, playingStateColor)
        : entry.isOnline                        ? Look(LocKey::USER_STATE_ONLINE, onlineStateColor)
                                                : Look(LocKey::USER_STATE_OFFLINE, offlineStateColor);
    stateText->SetText(Translator::LocalizedToUpper(Translator::T(key)));
    stateText->SetColor(color);
    onlineIndicator->SetColor(color);

    // Exactly one of the two buttons shows. While IsPlayingGame holds, even an online friend who
    // is in no game gets the chat button.
    const bool canPlay =
        entry.isOnline && entry.userState && !entry.IsInGame() && !friend_actions::IsPlayingGame(*container);
    playButton->SetActive(canPlay);
    chatButton->SetActive(!canPlay);
}

void ConversationListItem::ShowPreview(const ConversationEntry& entry) {
    const bool unread = entry.conversation && entry.conversation->UnreadMessages > 0;
    unreadIcon->SetActive(unread);
    messagePreviewText->SetColor(unread ? messageUnreadColor : messageNormalColor);
    messagePreviewText->SetFontStyle(unread ? FontStyle::Bold : FontStyle::Normal);
    if (!entry.conversation)
        return messagePreviewText->SetText(LocText::CONVERSATION_PREVIEW_PLACEHOLDER());

    const std::string& last = entry.conversation->LastMessagePreview;
    // Plain words go through OneLine, which turns line breaks into spaces and cuts after 24 UTF-16
    // units, and then through ShowWritten for the reading direction.
    if (!ChatMessageJsonBase::StartsWithPrefix(last))
        return ShowWritten(*messagePreviewText, OneLine(last, 24));
    const Shared<UserRep>& sender = entry.lastSender ? entry.lastSender : entry.user;
    // Media that can't be parsed gets the preview of a deprecated image instead of its raw text.
    const auto body = ChatMessageJson::FromText(last).value_or(ChatMessageJson(CustomJsonType::DEPRECATED_IMAGE));
    // A sender other than the row's user is taken for the player: in the conversation with user 9,
    // a suggestion sent by user 7 reads as the player's own. With lastSender missing, the fallback
    // makes both ids equal and the suggestion counts as received.
    const bool haveInvited = body.Type == CustomJsonType::CLUB_JOIN_SUGGESTION && sender->UserId != entry.user->UserId;
    messagePreviewText->SetText(haveInvited ? LocText::YOU_SENT_CLUB_INVITATION() : body.GetMessageBody(sender));
}

void ConversationListItem::OnItemClick() {
    // The local copy keeps the entry alive while the handlers run, even if one of them rebuilds
    // the list and the row gets another entry.
    const std::shared_ptr<ConversationEntry> touched = Data();
    GetComponentInParent<ConversationList>()->OnListItemClick.Raise(*touched);
}

void ConversationListItem::OnPlayClick() {
    friend_actions::InviteToGame(*container, Data()->user);
    Analytics::Event("ConversationListItem_Play", {{"IsPlayingGame", friend_actions::IsPlayingGame(*container)}});
}

}
