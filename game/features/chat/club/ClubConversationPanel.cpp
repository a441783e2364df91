/*
 * Loads the club's messages a page at a time and turns each into a ChatEntry for the shared
 * message list. A refresh asks for the newest page, and Update asks for older ones when the list
 * is scrolled to its oldest row. Both go through GetConversationMessages, which takes a page from
 * the cache or the server and passes it to ShowPage. Live messages come in through Receive, and
 * the player's own through ShowOwn before the server has answered. Both kinds of row are matched
 * by message id. Start also follows the club's record, so that the header, the announcement toggle
 * and the join requests keep up with it.
 */
#include "game/features/chat/club/ClubConversationPanel.h"

#include "game/features/chat/club/ClubMessageSender.h"
#include "game/features/clubs/members/ClubChatCache.h"
#include "game/features/clubs/members/ClubRoles.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/club/ClubClashState.h"
#include "game/player/contacts/club/ClubEmblem.h"
#include "game/player/contacts/club/ClubInfoRepresentation.h"
#include "game/player/contacts/club/LastReadClubMessage.h"
#include "game/services/account/UserRepStorage.h"
#include "game/table/game/GameController.h"
#include "game/ui/Entrances.h"
#include "protocol/clients/ClubService.h"

namespace kivo {

KIVO_COMPONENT(ClubConversationPanel)

namespace club_wire = DataMainServer::ClubService;

void ClubConversationPanel::Describe(Fields& f) {
    ConversationPanelBase::Describe(f);
    f("clubNameText", clubNameText).Required()("clubEmblem", clubEmblem).Required();
    f("viewClubObject", viewClubObject).Required()("announcementToggle", announcementToggle).Required();
    f("clashView", clashView).Required()("OpenClub", &ClubConversationPanel::OpenClub);
}

void ClubConversationPanel::Inject(Container& c) {
    ConversationPanelBase::Inject(c);
    container = &c;
    c(clubInfo, cache, invalidator, lastRead, frameRateControl);
    // A GameController in the container means that the player sits at a table. The way to the
    // club's page is then closed, both by hiding its object in Start and by the check in OpenClub.
    isInGame = c.Has<GameController>();
}

void ClubConversationPanel::OnEnable() {
    ConversationPanelBase::OnEnable();
    // Replaces just the low rate, with 15, and passes the high one on as it is. OnDisable has to
    // undo this, or the rate would outlast the conversation.
    frameRateControl->OverrideConfig(CONVERSATION_LOW_FPS, frameRateControl->ConfigHighFPS());
}

void ClubConversationPanel::OnDisable() {
    frameRateControl->RevertToDefaultConfig();
}

void ClubConversationPanel::Start() {
    mainServer->ClubService->OnNewClubChatMessage.Subscribe(this, &ClubConversationPanel::Receive);
    invalidator->OnInvalidate.Subscribe(this, [this] {
        // The flag stays set while the panel is disabled. The next newest page that is shown
        // clears it and empties the list first.
        isOutdated = true;
        if (IsActiveAndEnabled())
            RefreshConversation();
    });
    clubInfo->OnClubChanged.Subscribe(this, &ClubConversationPanel::Close);
    clubInfo->OnBasicInfoChanged.Subscribe(this, &ClubConversationPanel::ShowClub);
    clubInfo->OnMembersRankChanged.Subscribe(this, &ClubConversationPanel::ShowClub);
    // Either event can settle a request to join: the person became a member, or the request is
    // gone from the club's record. Rows that no longer pass IsWorthShowing are removed, which is
    // how an accepted or declined request disappears.
    for (Event<>* event : {&clubInfo->OnMemberListCountChanged, &clubInfo->OnRequestsToJoinChanged})
        event->Subscribe(this,
                         [this] { messages->RemoveIf([this](const ChatEntry& one) { return !IsWorthShowing(one); }); });
    announcementToggle->OnChanged(this, &ClubConversationPanel::SetAnnouncing);
    viewClubObject->SetActive(!isInGame);
    auto* clash = container->Get<ClubClashMediumInfoRepStorage>();
    const auto showClash = [this, clash] { clashView->SetActive(clash->IsClientSideBattlePhaseNow()); };
    clash->OnChanged.Subscribe(this, showClash);
    showClash();
    ShowClub();
    ConversationPanelBase::Start();
}

void ClubConversationPanel::ShowClub() {
    const auto& club = clubInfo->SelfClubInfo();
    // Until the club's basic record is there, the header keeps what it had. The subscriptions in
    // Start call this again when the record changes.
    if (!club || !club->BasicClubInfo)
        return;
    clubEmblem->Set(club->BasicClubInfo->EmblemData);
    ShowWritten(*clubNameText, OneLine(club->BasicClubInfo->ClubName, 30));
    const bool mayAnnounce =
        ClubMemberExtensions::CanSendAnnouncements(clubInfo->GetClubMemberInfo(userRepStorage->UserId()));
    announcementToggle->SetActive(mayAnnounce);
    // Hiding the toggle alone would leave it on, so a player who has lost the rank has it switched
    // off as well.
    if (!mayAnnounce)
        announcementToggle->SetOn(false);
}

void ClubConversationPanel::SetAnnouncing(bool on) {
    sender->isAnnouncing = on;
    composer->SetHint(on ? LocText::ANNOUNCEMENT_PLACEHOLDER() : LocText::CHAT_MESSAGE_PLACEHOLDER());
    composer->Focus();
}

void ClubConversationPanel::OpenClub() {
    if (!isInGame && clubInfo->SelfClubInfo())
        container->Get<Entrances>()->Club(clubInfo->SelfClubInfo()->BasicClubInfo->Id);
}

// --- reading

void ClubConversationPanel::RefreshConversation() {
    // A start of 0 stands for the newest page here and in GetConversationMessages.
    clubInfo->SelfClubInfo() ? GetConversationMessages(0) : Close();
}

void ClubConversationPanel::Update() {
    // Looks once in 30 frames, which is enough for scrolling. oldestLoaded is the time from which
    // the next older page starts.
    if (Time::Frame() % 30 == 0 && olderPagesMayExist && messages->IsAtOldest())
        GetConversationMessages(oldestLoaded);
}

void ClubConversationPanel::GetConversationMessages(std::int64_t before) {
    // One request at a time. Update would otherwise ask for the same older page again while the
    // first answer is on its way.
    if (_isLoadingMessages)
        return;
    club_wire::GetClubChatMessagesReq request;
    request.ItemsToGet = PAGE_SIZE;
    request.PaginationStartTimestamp = before;
    // A cached page is shown within this call, without the loading sign and without setting
    // _isLoadingMessages.
    if (const auto cached = cache->GetCachedMessages(request))
        return ShowPage(*cached, before == 0);

    _isLoadingMessages = true;
    messages->SetLoading(true);
    mainServer->ClubService->GetClubChatMessages(request)
        .SetTarget(this)
        .OnComplete([this, request, before](const club_wire::GetClubChatMessagesRes& answer) {
            // Has to be cleared before RefreshConversation below, which would otherwise return at
            // once in GetConversationMessages. An older page that was overtaken by a removal is
            // neither cached nor shown.
            _isLoadingMessages = false;
            if (before != 0 && isOutdated) // messages were removed meanwhile
                return RefreshConversation();
            cache->StoreResult(request, answer);
            ShowPage(answer, before == 0);
        })
        .OnFailed([this] {
            // Without clearing olderPagesMayExist, Update would repeat the failing request every
            // 30 frames for as long as the player stays at the oldest row.
            _isLoadingMessages = olderPagesMayExist = false; // until the next refresh
            LoadingFailed();
            LogUtil::LogError("Failed to load club conversation.");
        });
}

void ClubConversationPanel::ShowPage(const club_wire::GetClubChatMessagesRes& page, bool isNewest) {
    if (!IsActiveAndEnabled()) // it loads again when it comes back
        return;
    std::vector<MessageList::Entry> entries;
    for (const auto& message : page.MessageList)
        if (const MessageList::Entry entry = EntryOf(*message); IsWorthShowing(*entry))
            entries.push_back(entry);

    // Only a newest page may clear the flag, since the list is then rebuilt from its start.
    // Setting oldestLoaded to 0 lets this page set the mark for older pages anew.
    if (isNewest && std::exchange(isOutdated, false)) { // messages were removed, and nobody says which
        messages->RemoveAllMessages();
        oldestLoaded = 0;
    }
    // Tells whether this page's last message becomes the new mark for older pages. If AddNewest
    // returns false and something was loaded before, the mark stays. Say the list goes back to
    // time 100 and a refresh brings 500 to 900: the next older page still starts from 100, not
    // from 500.
    bool reachesBack = true;
    if (isNewest)
        reachesBack = messages->AddNewest(entries) || oldestLoaded == 0;
    else
        messages->AddOlder(entries);
    invalidator->HandleChatLoaded();
    // Counts the page as the server sent it, not the entries that passed the filter. With 40
    // messages of which 5 are hidden, there may be more; with 39 the beginning has been reached.
    olderPagesMayExist = std::ssize(page.MessageList) >= PAGE_SIZE;
    if (page.MessageList.empty())
        return;
    // Pages run from newest to oldest, so back() is the oldest message and front() the newest.
    if (reachesBack)
        oldestLoaded = page.MessageList.back()->MessageData->SendTimestamp;
    if (!isNewest)
        return;
    const auto& newest = page.MessageList.front();
    MarkAsReadUpTo(newest->MessageData->SendTimestamp);
    if (const auto& club = clubInfo->SelfClubInfo(); club && newest->MessageData->MessageDeleted) {
        club->LastChatMessage = newest; // the server tells nobody of a removal
        clubInfo->OnChatMessagePreviewChanged.Raise();
    }
}

void ClubConversationPanel::Receive(const club_wire::NewClubChatMessageEvt& event) {
    if (!IsActiveAndEnabled() || !event.NewMessage)
        return;
    const MessageList::Entry entry = EntryOf(*event.NewMessage);
    // Comes before the checks below, so that a message that gets no row here still counts as read.
    MarkAsReadUpTo(entry->time);
    // The player's own message has had a row since ShowOwn, under the id that the sender gave it.
    // When it comes back from the server, that row just takes over the server's time, with no
    // second row and no sound.
    if (messages->ContainsMessage(entry->id))
        return messages->SetTime(entry->id, entry->time);
    if (!IsWorthShowing(*entry))
        return;
    if (IsSeen())
        receivedSound->Play();
    messages->AddLive(entry, false);
}

void ClubConversationPanel::MarkAsReadUpTo(std::int64_t time) {
    // Takes the maximum, so that an older message arriving late can't move the read mark back.
    newestShown = std::max(newestShown, time);
    MarkAsRead();
}

void ClubConversationPanel::SendReadMark() {
    lastRead->Set(newestShown);
}

MessageList::Entry ClubConversationPanel::EntryOf(const Message& message) const {
    const club_wire::MessageData& data = *message.MessageData;
    const auto entry = std::make_shared<ChatEntry>();
    entry->id = data.Id;
    entry->authorId = data.UserId;
    entry->author = message.UserRep;
    entry->time = data.SendTimestamp;
    entry->text = data.Text;
    // Only the first attachment is taken; an empty body means a message of words.
    entry->body = data.MediaAttachmentsJson.empty() ? std::string() : data.MediaAttachmentsJson.front();
    entry->clubMessage = message.MessageData;
    // The row template depends on the type, and for normal messages on the author too. The
    // player's own becomes "UI/Chat/Rows/ClubOwn", another member's "UI/Chat/Rows/ClubMember".
    // Types without a case of their own get the "Notice" row.
    const auto look = [&] {
        switch (club_wire::MessageType(data.Type)) {
        case club_wire::MessageType::NORMAL:
            return data.UserId == userRepStorage->UserId() ? "ClubOwn" : "ClubMember";
        case club_wire::MessageType::ANNOUCEMENT:
            return "Announcement";
        case club_wire::MessageType::REQUEST_TO_JOIN:
            return "JoinRequest";
        default:
            return "Notice";
        }
    };
    entry->rowTemplate = std::string("UI/Chat/Rows/") + look();
    return entry;
}

// A request to join is there only while it waits, and only for those who may decide it.
bool ClubConversationPanel::IsWorthShowing(const ChatEntry& entry) const {
    const club_wire::MessageType type = entry.clubMessage->Type;
    // Other messages are shown if their type is a known value of the enum, which keeps out types
    // that this client has no name for.
    if (type != club_wire::MessageType::REQUEST_TO_JOIN)
        return std::ranges::count(EnumValues<club_wire::MessageType>(), type) > 0;
    // The request must have an author who isn't a member yet, the player's rank must allow the
    // decision, and the club's record must still list the request. The answer changes with that
    // record, so Start checks the rows again when it changes.
    const auto& club = clubInfo->SelfClubInfo();
    return club && entry.author && !clubInfo->GetClubMemberInfo(entry.author->UserId) &&
        ClubMemberExtensions::CanHandleInvRequest(clubInfo->GetClubMemberInfo(userRepStorage->UserId())) &&
        std::ranges::any_of(club->RequestsToJoinClub,
                            [&](const auto& request) { return request->InvitingUserId == entry.author->UserId; });
}

// --- writing

std::shared_ptr<MessageSender> ClubConversationPanel::MakeSender() {
    // The sender keeps the club of this moment and refuses to send once the player is in another.
    sender = std::make_shared<ClubMessageSender>(*container);
    sender->OnSending.Subscribe(this, &ClubConversationPanel::ShowOwn);
    sender->OnTakenBack.Subscribe(this, [this](const std::string& id) {
        messages->RemoveIf([&](const ChatEntry& entry) { return entry.id == id; });
    });
    return sender;
}

void ClubConversationPanel::ShowOwn(const club_wire::SendClubChatMessageReq& request) {
    sentSound->Play();
    if (!IsActiveAndEnabled()) // it loads again when it comes back
        return;
    // Built in the same form as a message from the server, so that EntryOf picks the same row for
    // it as it would for the one that comes back. Keeping the request's id is what lets Receive
    // and OnTakenBack find this row.
    Message copy;
    copy.UserRep = userRepStorage->UserRepData();
    club_wire::MessageData& data = copy.MessageData.Edit();
    data.Id = request.Id;
    data.Text = request.Text;
    data.MediaAttachmentsJson = request.MediaAttachmentsJson;
    data.UserId = userRepStorage->UserId();
    data.Type = request.IsAnnouncement ? club_wire::MessageType::ANNOUCEMENT : club_wire::MessageType::NORMAL;
    // The device's clock may lag behind those of the others. When the server tells its own time, that counts.
    data.SendTimestamp =
        std::max(TimeGetter::UtcNow().Ticks(), messages->Count() ? messages->At(messages->Count() - 1)->time : 0);
    messages->AddLive(EntryOf(copy), true);
}

}
