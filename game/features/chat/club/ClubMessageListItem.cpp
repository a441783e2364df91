/*
 * Fills the rows of the club conversation, from a member's message to an announcement, a notice or
 * a request to join. Rows are reused, so SetMessage may give a row another entry at any time, and
 * whatever must outlast that is kept in the ChatEntry: staysLit for the highlight and isWaiting
 * for a pending decision. SetMessage ends in the virtual SetRole, where the kinds of row differ in
 * how they write the name line. SetRole also runs when ranks or the number of members change, so
 * it needs an entry to be set by then.
 */
#include "game/features/chat/club/ClubMessageListItem.h"

#include "game/features/clubs/members/ClubRoles.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/SupportedLanguages.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/club/ClubInfoRepresentation.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/UserRepStorage.h"
#include "protocol/clients/ClubService.h"

namespace kivo {

KIVO_COMPONENT(ClubMessageListItem)
KIVO_COMPONENT(AnnouncementClubMessageListItem)
KIVO_COMPONENT(SystemClubMessageNonInteractiveListItem)
KIVO_COMPONENT(SystemClubMessageListItem)

namespace club_wire = DataMainServer::ClubService;

void ClubMessageListItem::Describe(Fields& f) {
    f("nameText", nameText).Required()("sendTimeText", sendTimeText)("roleImage", roleImage);
    f("defaultSprite", defaultSprite)("inactiveSprite", inactiveSprite)("officerSprite", officerSprite);
    f("leaderSprite", leaderSprite)("content", content)("translation", translation)("userView", userView).Required();
    f("highlightGroup", highlightGroup).Required()("optionsOnTouch", optionsOnTouch);
}

void ClubMessageListItem::Inject(Container& c) {
    container = &c;
    c(clubInfo);
}

void ClubMessageListItem::Start() {
    if (optionsOnTouch)
        optionsOnTouch->Set(this, {});
    clubInfo->OnMembersRankChanged.Subscribe(this, [this] { SetRole(); });
    clubInfo->OnMemberListCountChanged.Subscribe(this, [this] { SetRole(); });
}

void ClubMessageListItem::SetMessage(const std::shared_ptr<ChatEntry>& message) {
    // The same entry may be set again, as Decide does to redraw the buttons, and a highlight in
    // progress then goes on. For a new entry the fade is stopped, or it would run on over a
    // message that it wasn't meant for.
    if (entry != message) {
        entry = message;
        Tween::Kill(highlightGroup);
        highlightGroup->alpha = 1;
        highlightGroup->SetActive(entry->staysLit);
    }
    userView->SetActive(bool(entry->author));
    // Skips the portrait when the row already shows this user.
    if (entry->author && userView->User() != entry->author)
        userView->Set(entry->author, false, false);
    if (sendTimeText)
        sendTimeText->SetText(entry->TimeOfDayText());
    // A row with a translation part leaves the text to it; content is filled directly only where
    // there is none.
    if (translation)
        translation->Set(entry);
    else if (content)
        content->Show(entry);
    SetRole();
}

std::string ClubMessageListItem::AuthorName() const {
    // A missing account and an empty name both give "?". Other names are cut to one line of at
    // most 24 before the right-to-left fix, since cutting text that is already in display order
    // could drop its beginning.
    return entry->author && !entry->author->Name.empty()
        ? ArabicSupportUtils::FixIfRtl(OneLine(entry->author->Name, 24))
        : "?";
}

void ClubMessageListItem::SetRole() {
    const auto member = clubInfo->GetClubMemberInfo(entry->authorId);
    nameText->SetText(AuthorName());
    nameText->SetColor(ClubMemberExtensions::GetRelatedColor(member));
    roleImage->SetColor(ClubMemberExtensions::GetRelatedColor(member));
    // An author who isn't in the club's member list, such as one who has left, gets the inactive
    // sprite.
    roleImage->SetSprite(!member                                       ? inactiveSprite
                             : ClubMemberExtensions::IsLeader(member)  ? leaderSprite
                             : ClubMemberExtensions::IsOfficer(member) ? officerSprite
                                                                       : defaultSprite);
}

void ClubMessageListItem::Highlight() {
    highlightGroup->SetActive(true);
    highlightGroup->alpha = 0.5f;
    // Stays at half strength for 1 second, then fades for 1.5, so the object is switched off after
    // 2.5 seconds. SetMessage sets alpha back to 1 for the next entry.
    Tween::Fade(highlightGroup, 0, 1.5f).Delay(1).Ease(Ease::InSine).OnComplete(this, [this] {
        highlightGroup->SetActive(false);
    });
}

// They end with the conversation, not with this row, which may show another message by then.
TooltipWithOptions::Options ClubMessageListItem::GetOptions() {
    const auto infoOf = [this](const Shared<UserRep>& user, const std::string& userId) {
        club_wire::ClubMemberWithUserRepAndClashPoints info;
        info.UserRep = user; // none of an account that no longer exists
        info.ClubMember = clubInfo->GetClubMemberInfo(userId);
        return info;
    };
    const auto* me = container->Get<UserRepStorage>();
    return ClubHelpers::GetOptionsOnMember(infoOf(entry->author, entry->authorId),
                                           infoOf(me->UserRepData(), me->UserId()), GetComponentInParent<PooledList>(),
                                           *container, entry->clubMessage);
}

void LastingClubMessageListItem::Highlight() {
    // Noted in the entry, not in the row: when the message scrolls away and gets a row again,
    // SetMessage lights it at once without the fade.
    entry->staysLit = true;
    highlightGroup->SetActive(true);
    highlightGroup->alpha = 0;
    Tween::Fade(highlightGroup, 1, 1.5f).Ease(Ease::InSine);
}

void AnnouncementClubMessageListItem::SetRole() {
    const auto member = clubInfo->GetClubMemberInfo(entry->authorId);
    const std::string role = ClubMemberExtensions::GetTranslatedRoleText(member);
    const bool rightToLeft = SupportedLanguages::IsRightToLeft(Translator::Instance().CurrentLanguage());
    // The name is already in display order, so for right-to-left languages the parts are put down
    // in reverse. With the name Ann and the role R this gives " :R Ann", otherwise "Ann R: ".
    nameText->SetText(rightToLeft ? " :" + role + " " + AuthorName() : AuthorName() + " " + role + ": ");
    nameText->SetColor(ClubMemberExtensions::GetRelatedColor(member));
}

void SystemClubMessageNonInteractiveListItem::SetRole() {
    // The name line holds the whole sentence about the event, with the author's name worked into
    // it. Role colour and role sprite are left alone.
    nameText->SetText(MessageDataExtensions::GetSystemMessageString(entry->clubMessage, AuthorName()));
}

// --- requests to join

void SystemClubMessageListItem::Describe(Fields& f) {
    ClubMessageListItem::Describe(f);
    f("buttonsRoot", buttonsRoot).Required()("spinner", spinner).Required();
    f("Accept", &SystemClubMessageListItem::Accept)("Decline", &SystemClubMessageListItem::Decline);
}

void SystemClubMessageListItem::SetMessage(const std::shared_ptr<ChatEntry>& message) {
    ClubMessageListItem::SetMessage(message);
    // Read from the entry, so a request that is being decided shows the spinner in whichever row
    // it lands.
    spinner->SetActive(entry->isWaiting);
    buttonsRoot->SetActive(!entry->isWaiting);
}

// A template because the two calls answer with different types, each with its own Status enum.
template <class Call> void SystemClubMessageListItem::Decide(const Call& call, const char* name) {
    // Keeps the entry that was touched, as the row may show another by the time the answer comes.
    // The waiting mark is taken off the touched one, while SetMessage redraws whatever the row
    // shows now.
    const auto finish = [this, name, asked = entry](const std::string& problem) {
        asked->isWaiting = false;
        SetMessage(entry);
        if (!problem.empty())
            LogUtil::LogError("{0} {1}", name, problem);
    };
    // Set before the call goes out, so that the buttons are hidden and the request can't be
    // decided twice meanwhile.
    entry->isWaiting = true;
    SetMessage(entry);
    call.NotSettingTargetOnPurpose()
        .OnComplete(this,
                    [finish](const auto& answer) {
                        const typename decltype(answer.Status)::Value status = answer.Status;
                        // Any status but SUCCESS is logged as a problem. The buttons come back in
                        // either case; the row itself is removed by the panel when the club's
                        // record changes.
                        finish(status == decltype(status)::SUCCESS ? std::string() : Format("failed, got {0}", status));
                    })
        .OnFailed(this, [finish] { finish("failed"); });
}

void SystemClubMessageListItem::Accept() {
    // Needs an entry with an author. ClubConversationPanel keeps to this by listing no request
    // without one.
    club_wire::AcceptInvitationRequestReq request;
    request.UserId = entry->author->UserId;
    Decide(container->Get<MainServerConnection>()->ClubService->AcceptInvitationRequest(request),
           "AcceptInvitationRequest");
}

void SystemClubMessageListItem::Decline() {
    club_wire::DenyInvitationRequestReq request;
    request.UserId = entry->author->UserId;
    Decide(container->Get<MainServerConnection>()->ClubService->DenyInvitationRequest(request),
           "DenyInvitationRequest");
}

}
