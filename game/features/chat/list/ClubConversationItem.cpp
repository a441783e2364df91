/*
 * Shows the player's club as one row with its name, emblem, flag, members online and last message.
 * Start subscribes Refresh to four events and runs it once; Refresh redraws everything from
 * clubInfo and lastRead, so it needn't know which event came. The mark for the current
 * conversation is separate and touches only the background.
 */
#include "game/features/chat/list/ClubConversationItem.h"

#include "game/features/chat/messages/ChatEntry.h"
#include "game/localization/LocText.h"
#include "game/player/contacts/ChatMessageJson.h"
#include "game/player/contacts/club/ClubInfoRepresentation.h"
#include "game/player/contacts/club/LastReadClubMessage.h"
#include "game/player/portraits/countries/FlagLoader.h"

namespace kivo {

KIVO_COMPONENT(ClubConversationItem)

void ClubConversationItem::Describe(Fields& f) {
    f("nameText", nameText).Required()("previewText", previewText).Required()("onlineText", onlineText).Required();
    f("emblem", emblem).Required()("flag", flag).Required()("background", background).Required();
    f("normalSprite", normalSprite)("selectedSprite", selectedSprite)("_unreadMessagesObj", _unreadMessagesObj)
        .Required();
    f("_messageNormalColor", _messageNormalColor)("_messageUnreadColor", _messageUnreadColor);
    f("Clicked", &ClubConversationItem::Clicked);
}

void ClubConversationItem::Inject(Container& c) {
    c(flagLoader, clubInfo, lastRead);
}

void ClubConversationItem::Start() {
    // Has to come before the first Refresh, which may turn the text grey.
    _originalOnlineMembsColor = onlineText->GetColor();
    for (Event<>* event : {&clubInfo->OnBasicInfoChanged, &clubInfo->OnChatMessagePreviewChanged,
                           &clubInfo->OnOnlineMembersCountChange, &lastRead->OnChange})
        event->Subscribe(this, &ClubConversationItem::Refresh);
    Refresh();
}

void ClubConversationItem::MarkAsCurrent(bool current) {
    background->SetSprite(current ? selectedSprite : normalSprite);
    background->SetColor({1, 1, 1, current ? 1 : 0.7f});
}

void ClubConversationItem::Refresh() {
    const auto& club = clubInfo->SelfClubInfo();
    // Without a club or its basic info the row hides itself. The test after it therefore also
    // guards the pointers used below.
    SetActive(club && club->BasicClubInfo);
    if (!Owner().IsActiveSelf())
        return;
    ShowWritten(*nameText, OneLine(club->BasicClubInfo->ClubName, 30));
    emblem->Set(club->BasicClubInfo->EmblemData);
    flag->SetSprite(flagLoader->GetFlag(club->BasicClubInfo->CountryCode));

    // Leaves out the player: 5 online give 4 others, and a count of 0 gives 0 instead of -1.
    const int others = std::max(clubInfo->OnlineClubMembersNow() - 1, 0);
    onlineText->SetText(Translator::T(LocKey::ONLINE_X, others));
    onlineText->SetColor(others > 0 ? _originalOnlineMembsColor : Color{0.5f, 0.5f, 0.5f, 1});

    const auto& last = club->LastChatMessage;
    // Settled before the early returns below, so that the marker and colour are also right for a
    // placeholder or a deleted message.
    const bool unread = !lastRead->DidReadLast();
    _unreadMessagesObj->SetActive(unread);
    previewText->SetColor(unread ? _messageUnreadColor : _messageNormalColor);
    if (!last || !last->MessageData)
        return previewText->SetText(LocText::CONVERSATION_PREVIEW_PLACEHOLDER());
    if (last->MessageData->MessageDeleted)
        return previewText->SetText(LocText::MESSAGE_DELETED_BY_ADMIN_TEXT());
    // The sender's data may be absent, and the preview then names "?" as its author.
    const std::string author = last->UserRep ? std::string(last->UserRep->Name) : "?";
    previewText->SetText(OneLine(MessageDataExtensions::GetPreview(last->MessageData, author), 100));
}

}
