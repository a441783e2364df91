/*
 * Holds the player's club and turns each new record of it into events for those who show it. A
 * whole record goes through SetFullClubInfoForMembers, which compares it with the old one: another
 * club, or none, raises the full set of events, while the same club raises those of the parts that
 * differ. Between whole records, a member's coming or going and a chat message are written into
 * the stored one. The timestamps of the events keep out what is not newer than the last of its
 * kind or the last whole record.
 */
#include "game/player/contacts/club/ClubInfoRepresentation.h"

#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepStorage.h"
#include "protocol/clients/ClubService.h"

namespace kivo {

namespace club_wire = DataMainServer::ClubService;

namespace {

std::string ClubIdIn(const ClubInfoRepresentation::FullInfo& info) {
    return info->BasicClubInfo ? std::string(info->BasicClubInfo->Id) : std::string();
}

bool ShowsTheSame(const Shared<club_wire::BasicClubInfo>& a, const Shared<club_wire::BasicClubInfo>& b) {
    if (!a || !b)
        return !a && !b;
    return a->MinRequiredLevelToJoinOrRequestInv == b->MinRequiredLevelToJoinOrRequestInv &&
        a->ClubName == b->ClubName && a->EmblemData == b->EmblemData && a->MemberAquireMethod == b->MemberAquireMethod;
}

// Looks at presence and length, not at the entries; a missing list and a present but empty one
// count as different.
template <class List> bool IsAsLong(const List& a, const List& b) {
    return a.IsNone() == b.IsNone() && a.size() == b.size();
}

}

void ClubInfoRepresentation::Inject(Container& c) {
    c(_userRepStorage, _mainServerConnection);
}

void ClubInfoRepresentation::Initialize() {
    auto& service = *_mainServerConnection->ClubService;
    service.OnClubInfoChanged.Subscribe(this, [this](const club_wire::ClubInfoChangedEvt& e) {
        if (e.Timestamp <= _lastSetFullClubInfoTimestamp)
            return;
        SetFullClubInfoForMembers(e.FullClubInfoForMembers, e.RankChangedMemberUserIds);
        _lastSetFullClubInfoTimestamp = e.Timestamp;
    });
    service.OnUserClubInvitationsChanged.Subscribe(this, [this](const club_wire::UserClubInvitationsChangedEvt& e) {
        if (e.Timestamp <= _lastUserClubInvitationsChangedTimestamp)
            return;
        SetUserClubInvitationsData(e.UserClubInvitationsData);
        _lastUserClubInvitationsChangedTimestamp = e.Timestamp;
    });
    service.OnMemberCameOffline.Subscribe(this, [this](const club_wire::MemberCameOfflineEvt& e) {
        MemberCameOrWent(e.UserRep, false, e.MembersOnlineAfter, e.Timestamp);
    });
    service.OnMemberCameOnline.Subscribe(this, [this](const club_wire::MemberCameOnlineEvt& e) {
        MemberCameOrWent(e.UserRep, true, e.MembersOnlineAfter, e.Timestamp);
    });
    service.OnNewClubChatMessage.Subscribe(this, &ClubInfoRepresentation::NewChatMessage);
}

Shared<club_wire::ClubMember> ClubInfoRepresentation::GetClubMemberInfo(const std::string& userId) const {
    if (selfClubInfo)
        for (const auto& member : selfClubInfo->MemberList)
            if (member->UserId == userId)
                return member;
    return {};
}

void ClubInfoRepresentation::SetUserClubInvitationsData(const Invitations& data) {
    invitations = data;
    OnUserClubInvitationsDataChanged.Raise();
}

// At 0, the next account's first event of each kind passes; the old marks could be higher and keep
// it out.
void ClubInfoRepresentation::ForgetAccount() {
    _lastSetFullClubInfoTimestamp = _lastUserClubInvitationsChangedTimestamp = 0;
    _lastMembersOnlineChangedTimestamp = _lastClubMsgTime = 0;
    onlineClubMembersNow = 0;
}

void ClubInfoRepresentation::SetFullClubInfoForMembers(const FullInfo& info,
                                                       const std::vector<std::string>& rankChangedMemberUserIds) {
    // The new record is in place before an event goes out, so listeners that ask SelfClubInfo()
    // get it, while the old one stays for comparing.
    const FullInfo old = std::exchange(selfClubInfo, info);
    if (!old && !info)
        return;
    const auto self = _userRepStorage->UserRepData();
    // Also true if info is none, since GetClubMemberInfo then finds nobody. ClubIdIn(info) below
    // relies on it: with an old record and no new one, the condition is met before info would be
    // read.
    const bool selfGone = old && !(self && GetClubMemberInfo(self->UserId));
    if (!old || selfGone || ClubIdIn(old) != ClubIdIn(info))
        TellOfOtherClub(selfGone);
    else
        TellOfChanges(old, rankChangedMemberUserIds);
}

void ClubInfoRepresentation::TellOfOtherClub(bool selfGone) {
    // After leaving, selfClubInfo may be none, and CountOnlineMembers reads its member list
    // without asking.
    if (!selfGone)
        CountOnlineMembers();
    for (const Event<>* event :
         {&OnClubChanged, &OnAnyFullInfoChanged, &OnBasicInfoChanged, &OnRequestsToJoinChanged,
          &OnUserIdsInvitedToClubChanged, &OnMemberListCountChanged, &OnBlacklistChanged, &OnChatMessagePreviewChanged})
        event->Raise();
    if (selfGone)
        OnSelfLeftOrKickedFromClub.Raise();
}

void ClubInfoRepresentation::TellOfChanges(const FullInfo& old,
                                           const std::vector<std::string>& rankChangedMemberUserIds) {
    const FullInfo now = selfClubInfo;
    if (!rankChangedMemberUserIds.empty())
        OnMembersRankChanged.Raise(rankChangedMemberUserIds);
    // All pairs are compared before the first of these events is raised. A new name and one more
    // member give OnBasicInfoChanged, OnMemberListCountChanged, the online count, and then
    // OnAnyFullInfoChanged once; a changed rank alone doesn't give the last.
    const std::pair<bool, const Event<>*> comparisons[] = {
        {ShowsTheSame(old->BasicClubInfo, now->BasicClubInfo), &OnBasicInfoChanged},
        {IsAsLong(old->MemberList, now->MemberList), &OnMemberListCountChanged},
        {IsAsLong(old->UserIdsInvitedToClub, now->UserIdsInvitedToClub), &OnUserIdsInvitedToClubChanged},
        {IsAsLong(old->RequestsToJoinClub, now->RequestsToJoinClub), &OnRequestsToJoinChanged},
        {IsAsLong(old->BlackListedUserIds, now->BlackListedUserIds), &OnBlacklistChanged},
    };
    bool changed = false;
    for (const auto& [same, event] : comparisons)
        if (!same) {
            changed = true;
            event->Raise();
        }
    CountOnlineMembers();
    if (changed)
        OnAnyFullInfoChanged.Raise();
}

void ClubInfoRepresentation::CountOnlineMembers() {
    onlineClubMembersNow = static_cast<int>(std::ranges::count_if(
        selfClubInfo->MemberList, [](const auto& member) { return member->LastOnlineTimeTicks == OnlineNow; }));
    OnOnlineMembersCountChange.Raise();
}

void ClubInfoRepresentation::MemberCameOrWent(const Shared<DataMainServer::UserRep>& user, bool online, int onlineAfter,
                                              std::int64_t time) {
    if (time <= _lastMembersOnlineChangedTimestamp)
        return;
    // The mark moves even if the event is then ignored. With a whole record of time 60, an event
    // of time 50 changes no member, but one of time 40 that arrives after it is already turned
    // away above.
    _lastMembersOnlineChangedTimestamp = time;
    const auto member = GetClubMemberInfo(user->UserId);
    if (!member || time <= _lastSetFullClubInfoTimestamp) // a newer whole record knows of it
        return;
    // OnlineNow is the highest possible number, so whoever is here compares as most recent; the
    // others carry the time at which they left.
    member->LastOnlineTimeTicks = online ? OnlineNow : time;
    onlineClubMembersNow = onlineAfter;
    OnMemberOnlineStateChange.Raise(member->LastOnlineTimeTicks, user);
    OnOnlineMembersCountChange.Raise();
}

void ClubInfoRepresentation::NewChatMessage(const club_wire::NewClubChatMessageEvt& event) {
    const std::int64_t time = event.NewMessage->MessageData->SendTimestamp;
    if (time <= _lastClubMsgTime)
        return;
    _lastClubMsgTime = time;
    // A message of time 50 mustn't replace the preview in a whole record of time 60.
    if (!selfClubInfo || time <= _lastSetFullClubInfoTimestamp)
        return;
    selfClubInfo->LastChatMessage = event.NewMessage;
    OnChatMessagePreviewChanged.Raise();
    OnAnyFullInfoChanged.Raise();
}

}
