/*
 * Changes the clubs and sends the news of it to the games. Membership is recorded twice, in the
 * club's member list and as a badge in the player's rep; Enrol and Dismiss change both, and ClubOf
 * believes the badge only if the list agrees. After a change TellMembers and TellOfInvitations
 * send complete snapshots, not differences, each with a newer stamp.
 */
#include "devserver/clubs/Clubs.h"

#include "devserver/Client.h"
#include "devserver/clubs/ClubChat.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/services/PersistentNotificationsService.h"

namespace kivo::devserver {

using namespace ClubWire;

namespace {

// Games drop an event that is not newer than the last.
std::int64_t NextStamp(World& world) {
    // One counter serves all clubs and always rises. If the last stamp was 500, the next is 501
    // even when the clock still shows 500 or was set back to 400.
    std::int64_t& last = world.Get<ClubRegister>().lastStamp;
    return last = std::max(last + 1, World::UtcTicks());
}

// The badge is a copy of the club's info and goes stale when that changes, so TellMembers renews
// it.
void WearBadge(Player& player, const Club& club) {
    auto& badge = player.rep.BasicClubInfo = Shared<DataMainServer::BasicUserClubInfoRep>::New();
    badge->Id = club.info.Id;
    badge->ClubName = club.info.ClubName;
    badge->EmblemData = club.info.EmblemData;
    badge->CountryCode = club.info.CountryCode;
    badge->ClubRank = static_cast<std::int8_t>(club.info.ClubClashRank);
}

// Checks nothing: Admit does that for those who join, and a founder has been judged before.
void Enrol(Club& club, Player& player, ClubMemberRank rank) {
    World& world = player.world;
    auto& all = world.Get<ClubRegister>();
    club.members.push_back(
        {.userId = player.Id(), .rank = rank, .joined = World::UtcTicks(), .lastOnline = World::UtcTicks()});
    WearBadge(player, club);
    TellFriends(player); // before the members see anew whom they can invite
    // Joining ends the player's applications and invitations everywhere. The plus makes both
    // removals run, where a logical "or" would skip the second after a hit. The new club is left
    // out because it is told right below.
    for (auto& [id, other] : all.clubs)
        if (std::erase(other.applicants, player.Id()) + other.invited.erase(player.Id()) > 0 && &other != &club)
            TellMembers(world, other);
    TellMembers(world, club);
    TellOfInvitations(player);
    // The insertion happens for residents as well, but the reward goes only to other players, and
    // only the first time.
    if (!all.everBelonged.insert(player.Id()).second || player.isResident)
        return;
    DataMainServer::PersistentNotifications::PersistentNotificationReward reward;
    reward.Coins = Club::firstJoinCoins;
    Notify(player, DataMainServer::PersistentNotifications::PersistentNotificationType::FirstClubJoin, LeaveClubReq(),
           reward);
}

}

// The pointer leads into members and may dangle once somebody is added or removed.
Membership* Club::Find(const std::string& userId) {
    const auto found = std::ranges::find(members, userId, &Membership::userId);
    return found == members.end() ? nullptr : &*found;
}

std::int64_t Club::WeekCoins() const {
    std::int64_t coins = 0;
    for (const Membership& member : members)
        coins += member.weekCoins;
    return coins;
}

Club* FindClub(World& world, const std::string& clubId) {
    auto& clubs = world.Get<ClubRegister>().clubs;
    const auto found = clubs.find(clubId);
    return found == clubs.end() ? nullptr : &found->second;
}

// A badge alone is not enough, since it may name a club that is gone or no longer lists the
// player. Callers rely on this: a club returned from here always finds the player.
Club* ClubOf(const Player& player) {
    Club* club = player.rep.BasicClubInfo ? FindClub(player.world, player.rep.BasicClubInfo->Id) : nullptr;
    return club && club->Find(player.Id()) ? club : nullptr;
}

std::vector<Player*> MembersOf(World& world, const Club& club) {
    std::vector<Player*> players;
    for (const Membership& member : club.members)
        if (Player* player = world.FindPlayer(member.userId))
            players.push_back(player);
    return players;
}

// Id and clash rank are set after the copy, so whatever info held there is overwritten. The
// brackets create the entry in the register, and the returned reference points to it.
Club& FoundClub(Player& founder, const BasicClubInfo& info, ClubMemberRank officerPowers) {
    const std::string id = World::NewId();
    Club& club = founder.world.Get<ClubRegister>().clubs[id];
    club.info = info;
    club.info.Id = id;
    club.info.ClubClashRank = 1;
    club.officerPowers = officerPowers;
    Enrol(club, founder, ClubMemberRank::Leader);
    return club;
}

// Does not ask whether the club is open or the player invited; callers must have settled that. On
// failure nothing has changed.
AddUserStatus Admit(Club& club, Player& player) {
    if (ClubOf(player))
        return AddUserStatus::FAIL_TARGET_WAS_ALREADY_IN_CLUB;
    if (club.HasBlocked(player.Id()))
        return AddUserStatus::FAIL_TARGET_BLACKLISTED;
    if (!club.Suits(player))
        return AddUserStatus::FAIL_TARGET_DOESNT_MEET_REQUIREMENTS;
    if (club.IsFull())
        return AddUserStatus::FAIL_CLUB_FULL;
    Enrol(club, player, ClubMemberRank::NormalMember);
    PostToClub(club.Id(), player, MessageType::USER_JOINED);
    return AddUserStatus::SUCCESS;
}

void ApplyTo(Club& club, Player& player) {
    if (std::ranges::count(club.applicants, player.Id()))
        return;
    // A player has one application at a time, so a new one replaces that to another club. Applying
    // again to the same club ends above and keeps its place in the list.
    for (auto& [id, other] : player.world.Get<ClubRegister>().clubs)
        WithdrawApplication(other, player);
    club.applicants.push_back(player.Id());
    TellMembers(player.world, club);
    TellOfInvitations(player);
    PostToClub(club.Id(), player, MessageType::REQUEST_TO_JOIN);
    ResidentsConsiderApplication(player.world, club.Id(), player.Id());
}

bool WithdrawApplication(Club& club, Player& player) {
    if (!std::erase(club.applicants, player.Id()))
        return false;
    TellMembers(player.world, club);
    TellOfInvitations(player);
    return true;
}

void Uninvite(Club& club, Player& guest) {
    if (!club.invited.erase(guest.Id()))
        return;
    TellMembers(guest.world, club);
    TellOfInvitations(guest);
}

void Dismiss(Club& club, Player& member, MessageType why) {
    World& world = member.world;
    std::erase_if(club.members, [&](const Membership& m) { return m.userId == member.Id(); });
    member.rep.BasicClubInfo = nullptr;
    // The former member is no longer reached by TellMembers, so an event without club info is sent
    // to him separately.
    if (auto* service = Online<ClubChatCalls>(&member)) {
        ClubInfoChangedEvt gone;
        gone.Timestamp = NextStamp(world);
        service->PushClubInfoChanged(gone);
    }
    TellFriends(member);
    if (!club.members.empty()) {
        TellMembers(world, club);
        return PostToClub(club.Id(), member, why);
    }
    // The copy is needed because the erasing destroys club, while the loop still reads its invited
    // and applicants. The erasing must come before the loop, as InvitationsOf looks through the
    // register and would list the ended club again.
    const Club ended = club;
    ForgetClubChat(world, ended.Id());
    world.Get<ClubRegister>().clubs.erase(ended.Id());
    for (const auto& player : world.Players())
        if (ended.invited.contains(player->Id()) || std::ranges::count(ended.applicants, player->Id()))
            TellOfInvitations(*player);
}

// Unlike LeaveClub, this lets a leader go, after handing on the rank.
void LeaveClubForGood(Player& player) {
    Club* club = ClubOf(player);
    if (!club)
        return;
    if (Membership& self = *club->Find(player.Id()); self.IsLeader()) {
        self.rank = ClubMemberRank::NormalMember;
        // The pair puts the leaving leader behind everybody else, then compares ranks, so an
        // officer goes before a normal member and the earliest entry wins a tie. If he is alone,
        // he is chosen himself, and Dismiss then ends the club.
        const auto claim = [&](const Membership& m) { return std::pair(&m != &self, m.rank); };
        std::ranges::max_element(club->members, {}, claim)->rank = ClubMemberRank::Leader;
    }
    Dismiss(*club, player, MessageType::USER_LEFT);
}

void AddShields(Player& buyer, int count) {
    if (Club* club = ClubOf(buyer))
        club->shields += count;
}

ClubMember Described(World& world, const Membership& member) {
    const Player* player = world.FindPlayer(member.userId);
    ClubMember described;
    described.UserId = member.userId;
    described.Rank = member.rank;
    described.JoinTimeTicks = member.joined;
    // INT64_MAX stands for a member who is online now; an idle one shows the last time instead.
    described.LastOnlineTimeTicks = player && IsOnline(*player) && !member.isIdle ? INT64_MAX : member.lastOnline;
    described.WeeklyLeaderboardPoints = member.weekCoins;
    described.MonthlyLeaderboardPoints = member.monthCoins;
    return described;
}

// invitedId must be in club.invited, or at() throws. If the inviter is not found, his rep stays
// unset.
static Invitation InvitationTo(World& world, const Club& club, const std::string& invitedId) {
    Invitation invitation;
    invitation.ClubId = club.Id();
    invitation.InvitedUserId = invitedId;
    invitation.InvitingUserId = club.invited.at(invitedId);
    if (const Player* host = world.FindPlayer(invitation.InvitingUserId))
        invitation.InvitingUserRep = host->rep;
    return invitation;
}

FullClubInfoForMembers InfoForMembers(World& world, const Club& club) {
    FullClubInfoForMembers info;
    info.BasicClubInfo = club.info;
    info.MemberList.Edit();
    info.RequestsToJoinClub.Edit();
    info.UserIdsInvitedToClub.Edit();
    for (const Membership& member : club.members)
        info.MemberList.push_back(Described(world, member));
    for (const std::string& applicant : club.applicants) {
        InvitationRequest request;
        request.ClubId = club.Id();
        // In a request to join, this field holds the applicant's own id.
        request.InvitingUserId = applicant;
        info.RequestsToJoinClub.push_back(request);
    }
    for (const auto& [invited, host] : club.invited)
        info.UserIdsInvitedToClub.push_back(InvitationTo(world, club, invited));
    info.BlackListedUserIds = club.blocked;
    info.TrophyList = club.trophies;
    info.LastWeekRank = club.lastWeekRank;
    info.LastWeekCoins = club.lastWeekCoins;
    info.OfficerPowers = club.officerPowers;
    info.LastChatMessage = LastClubMessage(world, club.Id());
    return info;
}

UserClubInvitationsData InvitationsOf(Player& player) {
    UserClubInvitationsData data;
    data.ClubInvitationsForUser.Edit();
    for (const auto& [id, club] : player.world.Get<ClubRegister>().clubs) {
        if (club.invited.contains(player.Id()))
            data.ClubInvitationsForUser.push_back(InvitationTo(player.world, club, player.Id()));
        // One id is enough, because ApplyTo keeps a player to a single application.
        if (std::ranges::count(club.applicants, player.Id()))
            data.ClubIdThatYouHaveARequestFor = id;
    }
    return data;
}

// One event with one stamp goes to all members who are online. Badges are renewed for those
// offline too, so that their reps are right when others see them.
void TellMembers(World& world, const Club& club, const std::vector<std::string>& ranksChanged) {
    ClubInfoChangedEvt event;
    event.FullClubInfoForMembers = InfoForMembers(world, club);
    event.Timestamp = NextStamp(world);
    event.RankChangedMemberUserIds = ranksChanged;
    for (Player* member : MembersOf(world, club)) {
        WearBadge(*member, club);
        if (auto* service = Online<ClubChatCalls>(member))
            service->PushClubInfoChanged(event);
    }
}

// Players who are offline are skipped; they get the same data with their next login through
// AddToLogin.
void TellOfInvitations(Player& player) {
    if (auto* service = Online<ClubChatCalls>(&player)) {
        UserClubInvitationsChangedEvt event;
        event.UserId = player.Id();
        event.Timestamp = NextStamp(player.world);
        event.UserClubInvitationsData = InvitationsOf(player);
        service->PushUserClubInvitationsChanged(event);
    }
}

void TellOfPresence(Player& member, bool online) {
    Club* club = ClubOf(member);
    if (!club)
        return;
    // The stamp doubles as the time last seen, so it can run slightly ahead of the clock.
    const std::int64_t now = club->Find(member.Id())->lastOnline = NextStamp(member.world);
    club->Find(member.Id())->isIdle = false;
    // The member is taken out and counted through the flag instead, so the number does not depend
    // on whether the connection is already registered or closed. With three others online,
    // arriving gives 4 and leaving gives 3.
    std::vector<Player*> others = MembersOf(member.world, *club);
    std::erase(others, &member);
    const auto filled = [&](auto event) {
        event.UserRep = member.rep;
        event.MembersOnlineAfter =
            online + static_cast<int>(std::ranges::count_if(others, [](Player* p) { return IsOnline(*p); }));
        event.Timestamp = now;
        return event;
    };
    for (const Player* other : others)
        if (auto* service = Online<ClubChatCalls>(other))
            online ? service->PushMemberCameOnline(filled(MemberCameOnlineEvt()))
                   : service->PushMemberCameOffline(filled(MemberCameOfflineEvt()));
}

}
