/*
 * Answers a player's requests to found, edit, join, leave and run clubs. Most calls take the same
 * path: Own() finds the caller's club and membership, a chain of conditions picks one status, and
 * the club changes on success, mostly through Admit, ApplyTo, Uninvite and Dismiss, which also
 * send the news to the games concerned. The order in a chain matters: the first condition that
 * holds gives the answer, later ones use pointers that earlier ones have proved, and some last
 * ones do the work themselves. The clubs live in the world's ClubRegister, so this class keeps
 * nothing between calls.
 */
#include "devserver/Client.h"
#include "devserver/Texts.h"
#include "devserver/clubs/ClubLists.h"

// Founding, joining and running clubs. Every right is checked here, whatever buttons a game offers.
namespace kivo::devserver {

using namespace ClubWire;

namespace {

// The whole list travels to the members with each TellMembers, so a higher limit makes every club
// update larger.
constexpr std::size_t longestBlacklist = 200;
// INVALID_CLUB_NAME and INVALID_CLUB_DESCRIPTION tell players of these.
constexpr std::size_t longestClubName = 24, longestDescription = 160;

bool IsClubName(const std::string& text) {
    // Counts bytes above the space, read as unsigned so that the bytes of letters outside ASCII
    // count too. "a b" has three characters but only two that count, so it is refused, while "a b
    // c" passes.
    constexpr int shortest = 3;
    return IsLine(text, longestClubName) &&
        std::ranges::count_if(text, [](unsigned char c) { return c > ' '; }) >= shortest;
}

// What founding and editing have in common; the description is judged by the caller.
void TakeSettings(BasicClubInfo& info, const auto& wanted, ClubMemberRank officerPowers) {
    // The powers are later written into members' ranks, so a value outside the officer range must
    // not get through. The throw comes before the first write, which leaves the club's info
    // untouched on refusal. When founding, Judge has already tested the country, so only the
    // powers can fail here.
    if (officerPowers < ClubMemberRank::Officer || officerPowers > ClubMemberRank::Officer_InvitesExpels ||
        !IsCountryCode(wanted.CountryCode))
        throw std::runtime_error("no club has such settings");
    // Kept in capitals, so that one country has one spelling however it was sent.
    info.CountryCode = wanted.CountryCode;
    for (char& c : info.CountryCode)
        c = static_cast<char>(std::toupper(c));
    info.EmblemData = wanted.EmblemData;
    info.Description = wanted.Description;
    // Out-of-range levels are bent rather than refused: -5 becomes 0 and 5000 becomes 999.
    info.MinRequiredLevelToJoinOrRequestInv = std::clamp<int>(wanted.MinRequiredLevelToJoinOrRequestInv, 0, 999);
    // Whatever is not Join becomes RequestInvitation, so an unknown number sent by a game is never
    // stored.
    info.MemberAquireMethod = wanted.MemberAquireMethod == MemberAquireMethod::Join
        ? MemberAquireMethod::Join
        : MemberAquireMethod::RequestInvitation;
}

// For answers whose field is called Status. The caller names the answer type and the status type
// is deduced; CreateClub and RequestInvitation have differently named fields and fill them by
// hand.
template <class Answer, class Status> Answer With(Status status) {
    Answer answer;
    answer.Status = status;
    return answer;
}

// The overrides are private and so are reached through the virtual functions of the base classes.
class Clubs : public ClubListCalls {
    // The caller's place in the own club; both are none without one.
    struct Standing {
        // Both point into the register. Admit and Dismiss change a club's members, and Dismiss may
        // erase the club, so neither pointer should be used after such a call.
        Club* club;
        Membership* self;
    };
    // Either both pointers are set or neither is, because ClubOf returns a club only if the player
    // is among its members. That is why the callers test club alone and then use self.
    Standing Own() const {
        Club* club = ClubOf(GetPlayer());
        return {club, club ? club->Find(GetPlayer().Id()) : nullptr};
    }
    // For ids that must exist: an unknown one ends the call with an exception instead of a status.
    Player& Named(const std::string& userId) const {
        if (Player* player = GetWorld().FindPlayer(userId))
            return *player;
        throw std::runtime_error("there is no such player");
    }
    // Ids without a player are skipped, so the answer can be shorter than the list it was given.
    template <class Answer> Answer Listed(const std::vector<std::string>& userIds) const {
        Answer answer;
        answer.UserReps.Edit();
        for (const std::string& userId : userIds)
            if (const Player* player = GetWorld().FindPlayer(userId))
                answer.UserReps.push_back(player->rep);
        return answer;
    }

    // Find needs no null check, since ClubOf has just found this member in the club. Players
    // without a club count as normal members.
    ClubMemberRank RankOf(Player& member) override {
        Club* club = ClubOf(member);
        return club ? club->Find(member.Id())->rank : ClubMemberRank::NormalMember;
    }

    // The club's info is gathered before TellOfPresence stamps the member, so the caller's own
    // entry does not yet show the changes made by this login. The set everBelonged is the one
    // Enrol uses to decide on the reward for a first club.
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        if (const Club* club = Own().club)
            answer.FullClubInfoForMembers = InfoForMembers(GetWorld(), *club);
        answer.UserClubInvitationsData = InvitationsOf(GetPlayer());
        answer.DidEverBelongToClub = GetWorld().Get<ClubRegister>().everBelonged.contains(GetPlayer().Id());
        // Sends the server's own constants, so that the game shows the limit and reward that are
        // really applied.
        auto& general = answer.GeneralClubFeatureInfo.Edit();
        general.MaxClubMemberCount = Club::capacity;
        general.CoinsForFirstJoin = Club::firstJoinCoins;
        TellOfPresence(GetPlayer(), true);
    }

    void Closed() override {
        // If the player has come back on a new connection before the old one closed,
        // player->client is the new one, and the club must not hear that the member went offline.
        // A client without a player has nobody to report.
        if (Player* player = GetClient().player; player && (!player->client || player->client == &GetClient()))
            TellOfPresence(*player, false);
    }

    GetFullClubInfoForMembersRes GetFullClubInfoForMembers(const GetFullClubInfoForMembersReq&) override {
        GetFullClubInfoForMembersRes answer;
        // Without a club the answer goes out with its info unset; that is no error.
        if (const Club* club = Own().club)
            answer.FullClubInfo = InfoForMembers(GetWorld(), *club);
        return answer;
    }

    // --- The life of a club

    ClubCreateStatus Judge(const BasicClubInfo& wanted) const {
        // Changes nothing and reports the first obstacle found. The search through all clubs comes
        // last, after the cheap checks.
        if (Own().club)
            return ClubCreateStatus::FAIL_CREATING_USER_ALREADY_IN_CLUB;
        if (!IsClubName(wanted.ClubName))
            return ClubCreateStatus::FAIL_INVALID_NAME;
        if (!IsText(wanted.Description, longestDescription))
            return ClubCreateStatus::FAIL_INVALID_DESCRIPTION;
        if (!IsCountryCode(wanted.CountryCode))
            return ClubCreateStatus::FAIL_INVALID_COUNTRY;
        // Both names are folded, so spellings that Folded makes equal count as the same name.
        // EditClubBasicInfo never touches the name, so this check is needed only at founding.
        for (const auto& [id, club] : GetWorld().Get<ClubRegister>().clubs)
            if (Folded(club.info.ClubName) == Folded(wanted.ClubName))
                return ClubCreateStatus::FAIL_CLUB_NAME_TAKEN;
        return ClubCreateStatus::SUCCESS;
    }

    CreateClubRes CreateClub(const CreateClubReq& request) override {
        // Too low a level throws, while the obstacles that Judge finds are reported as a status.
        if (GetPlayer().rep.Level < Club::firstLevel)
            throw std::runtime_error("clubs are not open yet");
        CreateClubRes answer;
        answer.ClubCreateStatus = Judge(*request.BasicClubInfo);
        if (answer.ClubCreateStatus != ClubCreateStatus::SUCCESS)
            return answer;
        // Starts from an empty info instead of the one sent, so that fields not meant for the game
        // to choose, such as Id, are not taken over.
        BasicClubInfo info;
        info.ClubName = request.BasicClubInfo->ClubName;
        // May still throw over the officer powers, but no club has been created by then.
        TakeSettings(info, *request.BasicClubInfo, request.OfficerPowers);
        answer.ClubId = FoundClub(GetPlayer(), info, request.OfficerPowers).Id();
        return answer;
    }

    EditClubBasicInfoRes EditClubBasicInfo(const EditClubBasicInfoReq& request) override {
        using enum EditClubBasicInfoStatus;
        const auto [club, self] = Own();
        // self is safe to use from the second condition on, because the first has ruled out a
        // missing club.
        const auto status = !club                              ? FAIL_NOT_IN_CLUB
            : !self->IsLeader()                                ? FAIL_NO_PERMISSION
            : !IsText(request.Description, longestDescription) ? FAIL_INVALID_DESCRIPTION
                                                               : SUCCESS;
        if (status == SUCCESS) {
            TakeSettings(club->info, request, request.OfficerPowers);
            club->officerPowers = request.OfficerPowers;
            // Officers carry the club's powers as their rank, so new powers must be written to
            // each of them; the leader keeps his rank. std::exchange returns the old rank, so a
            // member is listed as changed only if it differed. Going from Officer to
            // Officer_InvitesExpels lists every officer, while sending the same powers again lists
            // nobody.
            std::vector<std::string> changed;
            for (Membership& member : club->members)
                if (member.IsOfficer() && !member.IsLeader() &&
                    std::exchange(member.rank, club->officerPowers) != club->officerPowers)
                    changed.push_back(member.userId);
            // Sent even when no rank changed, because the other settings may have, and the
            // members' badges are renewed on the way.
            TellMembers(GetWorld(), *club, changed);
        }
        return With<EditClubBasicInfoRes>(status);
    }

    DisbandClubRes DisbandClub(const DisbandClubReq&) override {
        using enum DisbandClubStatus;
        Club* club = Own().club;
        // No rank is checked: a leader can neither leave through LeaveClub nor be expelled, and
        // LeaveClubForGood passes the rank on, so a member who is alone is the leader.
        const auto status = !club      ? FAIL_SENDER_DOESNT_BELONG_TO_CLUB
            : club->members.size() > 1 ? FAIL_CLUB_HAS_OTHER_MEMBERS
                                       : SUCCESS;
        // Dismissing the last member erases the club, so club must not be used after this.
        if (status == SUCCESS)
            Dismiss(*club, GetPlayer(), MessageType::USER_LEFT);
        return With<DisbandClubRes>(status);
    }

    // --- Ways in

    JoinClubRes JoinClub(const JoinClubReq& request) override {
        using enum AddUserStatus;
        Club* club = FindClub(GetWorld(), request.ClubId);
        // Admit sits inside the chain, so the joining itself happens while the status is worked
        // out. It makes the remaining checks: blocked, level, full, already in a club.
        auto answer = With<JoinClubRes>(!club                 ? FAIL_CLUB_NO_LONGER_EXISTS
                                            : !club->IsOpen() ? FAIL_INCORRECT_CLUB_MEMBER_ACQUIRE_METHOD
                                                              : Admit(*club, GetPlayer()));
        // Read after Admit, so the list already contains the newcomer.
        if (answer.Status == SUCCESS)
            answer.FullClubInfo = InfoForMembers(GetWorld(), *club);
        return answer;
    }

    // Who was invited by somebody who may admit needs nobody else's word.
    bool IsWelcome(Club& club) const {
        // The inviter is looked up again now, so the rank at the moment of use counts, not the one
        // at the time of inviting. If the inviter has left, or has lost the right to admit to a
        // closed club, the entry in invited stays but no longer opens the door.
        const auto invitation = club.invited.find(GetPlayer().Id());
        const Membership* host = invitation == club.invited.end() ? nullptr : club.Find(invitation->second);
        return host && (club.IsOpen() || host->MayAdmit());
    }

    RequestInvitationRes RequestInvitation(const RequestInvitationReq& request) override {
        using enum RequestInviationStatus;
        Player& player = GetPlayer();
        Club* club = FindClub(GetWorld(), request.InvitationRequest->ClubId);
        RequestInvitationRes answer;
        // Applying is for closed clubs; for an open one the game has to use JoinClub.
        answer.RequestInviationStatus = Own().club ? FAIL_SENDER_ALREADY_IN_CLUB
            : !club                                ? FAIL_CLUB_DOES_NOT_EXISTS
            : club->HasBlocked(player.Id())        ? FAIL_SENDER_BLACKLISTED
            : club->IsOpen()                       ? FAIL_CLUB_DOESNT_ACCEPT_INVITATION_REQUESTS
            : !club->Suits(player)                 ? FAIL_SENDER_DOESNT_MEET_REQUIREMENTS
                                                   : SUCCESS;
        // A valid invitation turns the application into joining at once. If Admit then refuses,
        // for instance because the club is full, the application is filed after all. The answer is
        // SUCCESS in both cases.
        if (answer.RequestInviationStatus == SUCCESS &&
            !(IsWelcome(*club) && Admit(*club, player) == AddUserStatus::SUCCESS))
            ApplyTo(*club, player);
        return answer;
    }

    AcceptInvitationRequestRes AcceptInvitationRequest(const AcceptInvitationRequestReq& request) override {
        using enum AddUserStatus;
        const auto [club, self] = Own();
        // The search in the own club must come before ClubOf, which would find that same club and
        // report a failure although the applicant is in. The applicant list is checked next to
        // last, so nobody can be pulled in without having asked.
        return With<AcceptInvitationRequestRes>(!club                               ? FAIL_SENDER_DOESNT_BELONG_TO_CLUB
                                                    : !self->MayAdmit()             ? FAIL_SENDER_NO_PERMISSIONS
                                                    : club->Find(request.UserId)    ? SUCCESS // by a quicker officer
                                                    : ClubOf(Named(request.UserId)) ? FAIL_TARGET_WAS_ALREADY_IN_CLUB
                                                    : !std::ranges::count(club->applicants, request.UserId)
                                                    ? FAIL_INVITE_DOESNT_EXIST
                                                    : Admit(*club, Named(request.UserId)));
    }

    DenyInvitationRequestRes DenyInvitationRequest(const DenyInvitationRequestReq& request) override {
        using enum DenyInvitationStatus;
        const auto [club, self] = Own();
        // WithdrawApplication removes the application and returns false if there was none, so it
        // must stay behind the check of rights; otherwise a member without them could delete
        // applications.
        const auto status = !club                                ? FAIL_SENDER_DOESNT_BELONG_TO_CLUB
            : !self->MayAdmit()                                  ? FAIL_SENDER_NO_PERMISSIONS
            : !WithdrawApplication(*club, Named(request.UserId)) ? FAIL_INVITE_DOESNT_EXIST
                                                                 : SUCCESS;
        if (status == SUCCESS)
            PostToClub(club->Id(), Named(request.UserId), MessageType::USER_REQUEST_REJECTED);
        return With<DenyInvitationRequestRes>(status);
    }

    GetSelfClubRequestsRes GetSelfClubRequests(const GetSelfClubRequestsReq&) override {
        const auto [club, self] = Own();
        // The answer is a plain list, so a refusal is thrown. The test also guarantees the club
        // that is used below.
        if (!club || !self->MayAdmit())
            throw std::runtime_error("the player may not see the requests");
        return Listed<GetSelfClubRequestsRes>(club->applicants);
    }

    // Who has asked to join needs no further word of his own.
    bool TakesInApplicant(Player& guest) const {
        // Requires that the caller has a club, which SendInvitationToUser checks first. Returns
        // false when Admit refuses too, and then an ordinary invitation is tried.
        const auto [club, self] = Own();
        return self->MayAdmit() && std::ranges::count(club->applicants, guest.Id()) &&
            Admit(*club, guest) == AddUserStatus::SUCCESS;
    }

    SendInvitationToUserRes SendInvitationToUser(const SendInvitationToUserReq& request) override {
        using enum SendInviationStatus;
        Club* club = Own().club;
        Player& guest = Named(request.TargetUserId);
        // Any member may invite; whether that is enough is decided by IsWelcome when the guest
        // accepts. An applicant is taken in before emplace runs, so no invitation is left behind
        // for a new member. emplace keeps an existing entry, so the first inviter stays on record
        // and a second one gets FAIL_TARGET_ALREADY_INVITED.
        const auto status = !club                                         ? FAIL_SENDER_NOT_IN_CLUB
            : club->HasBlocked(guest.Id())                                ? FAIL_SENDER_NO_PERMISSION
            : ClubOf(guest)                                               ? FAIL_TARGET_ALREADY_HAS_CLUB
            : TakesInApplicant(guest)                                     ? SUCCESS
            : !club->invited.emplace(guest.Id(), GetPlayer().Id()).second ? FAIL_TARGET_ALREADY_INVITED
                                                                          : SUCCESS;
        // SUCCESS can also mean that the guest has just been taken in, and then Enrol has told
        // everybody already. Only a guest still without a club has a new invitation to hear of.
        if (status == SUCCESS && !ClubOf(guest)) {
            TellMembers(GetWorld(), *club);
            TellOfInvitations(guest);
            if (guest.isResident)
                ResidentConsidersInvitation(guest, club->Id());
        }
        return With<SendInvitationToUserRes>(status);
    }

    AcceptInvitationByUserRes AcceptInvitationByUser(const AcceptInvitationByUserReq& request) override {
        using enum AddUserStatus;
        Club* club = FindClub(GetWorld(), request.ClubId);
        // An invitation from somebody who may not admit to a closed club gets the same answer as
        // none at all. The player can still apply through RequestInvitation.
        return With<AcceptInvitationByUserRes>(!club                   ? FAIL_CLUB_NO_LONGER_EXISTS
                                                   : !IsWelcome(*club) ? FAIL_INVITE_DOESNT_EXIST
                                                                       : Admit(*club, GetPlayer()));
    }

    DenyInvitationByUserRes DenyInvitationByUser(const DenyInvitationByUserReq& request) override {
        // Repeating this does no harm: if the club or the invitation is gone, nothing happens and
        // the answer is the same.
        if (Club* club = FindClub(GetWorld(), request.ClubId))
            Uninvite(*club, GetPlayer());
        return {};
    }

    CancelInvitationByClubRes CancelInvitationByClub(const CancelInvitationByClubReq& request) override {
        using enum CancelInvitationByClubStatus;
        const auto [club, self] = Own();
        // Even the member who sent the invitation needs the right to admit to take it back.
        // Cancelling one that does not exist still counts as SUCCESS, as Uninvite then does
        // nothing.
        const auto status = !club ? FAIL_SENDER_DOESNT_BELONG_TO_CLUB
            : !self->MayAdmit()   ? FAIL_SENDER_NO_PERMISSIONS
                                  : SUCCESS;
        if (status == SUCCESS)
            Uninvite(*club, Named(request.UserId));
        return With<CancelInvitationByClubRes>(status);
    }

    // --- Ways out

    LeaveClubRes LeaveClub(const LeaveClubReq&) override {
        using enum RemoveClubMemberStatus;
        const auto [club, self] = Own();
        // Keeps a club from losing its leader: he must first use TransferLeaderRank or, when
        // alone, DisbandClub.
        const auto status = !club ? FAIL_SENDER_DOESNT_BELONG_TO_CLUB
            : self->IsLeader()    ? FAIL_TARGET_IS_LEADER
                                  : SUCCESS;
        if (status == SUCCESS)
            Dismiss(*club, GetPlayer(), MessageType::USER_LEFT);
        return With<LeaveClubRes>(status);
    }

    KickMemberRes KickMember(const KickMemberReq& request) override {
        using enum RemoveClubMemberStatus;
        const auto [club, self] = Own();
        const Membership* target = club ? club->Find(request.UserIdToKick) : nullptr;
        // Relies on the ranks being ordered by value. Officers of a club share one rank, so they
        // cannot expel each other, and nobody can expel himself, as equal ranks are refused.
        const auto status = !club                             ? FAIL_SENDER_DOESNT_BELONG_TO_CLUB
            : !target                                         ? FAIL_TARGET_DOESNT_BELONG_TO_CLUB
            : target->IsLeader()                              ? FAIL_TARGET_IS_LEADER
            : !self->MayExpel() || target->rank >= self->rank ? FAIL_SENDER_NO_PERMISSIONS
                                                              : SUCCESS;
        if (status == SUCCESS)
            Dismiss(*club, Named(request.UserIdToKick), MessageType::USER_KICKED);
        return With<KickMemberRes>(status);
    }

    AddToBlacklistRes AddToBlacklist(const AddToBlacklistReq& request) override {
        using enum AddToBlacklistStatus;
        const auto [club, self] = Own();
        // Looked up before the chain, so an unknown id throws even if the caller has no club.
        Player& unwanted = Named(request.UserId);
        // Either of the two officer rights is enough. A member has to be expelled before being
        // blocked.
        const auto status = !club                      ? FAIL_SENDER_DOESNT_BELONG_TO_CLUB
            : !self->MayAdmit() && !self->MayExpel()   ? FAIL_SENDER_NO_PERMISSIONS
            : club->Find(unwanted.Id())                ? FAIL_TARGET_IS_MEMBER
            : club->HasBlocked(unwanted.Id())          ? FAIL_ALREADY_BLACKLISTED
            : club->blocked.size() >= longestBlacklist ? FAIL_MAX_LIST_CAPACITY_REACHED
                                                       : SUCCESS;
        if (status == SUCCESS) {
            // The two calls below tell the members only if they removed something, so the last
            // TellMembers is needed for the new list to arrive when there was neither an
            // application nor an invitation.
            club->blocked.push_back(unwanted.Id());
            WithdrawApplication(*club, unwanted);
            Uninvite(*club, unwanted);
            TellMembers(GetWorld(), *club);
        }
        return With<AddToBlacklistRes>(status);
    }

    RemoveFromBlacklistRes RemoveFromBlacklist(const RemoveFromBlacklistReq& request) override {
        using enum RemoveFromBlacklistStatus;
        const auto [club, self] = Own();
        // std::erase does the removal within the condition and returns how many entries went, so
        // it has to come after the check of rights.
        const auto status = !club                        ? FAIL_SENDER_DOESNT_BELONG_TO_CLUB
            : !self->IsOfficer()                         ? FAIL_SENDER_NO_PERMISSIONS
            : !std::erase(club->blocked, request.UserId) ? FAIL_NOT_BLACKLISTED
                                                         : SUCCESS;
        if (status == SUCCESS)
            TellMembers(GetWorld(), *club);
        return With<RemoveFromBlacklistRes>(status);
    }

    GetSelfClubBlacklistRes GetSelfClubBlacklist(const GetSelfClubBlacklistReq&) override {
        const auto [club, self] = Own();
        if (!club || !self->IsOfficer())
            throw std::runtime_error("the player may not see who is blocked");
        return Listed<GetSelfClubBlacklistRes>(club->blocked);
    }

    // --- Ranks

    ChangeMemberRankRes ChangeMemberRank(const ChangeMemberRankReq& request) override {
        using enum ChangeMemberRankStatus;
        const auto [club, self] = Own();
        Membership* target = club ? club->Find(request.TargetUserId) : nullptr;
        // The leader cannot change his own rank or name a second leader here; leadership moves
        // through TransferLeaderRank alone, which keeps it with one member.
        const auto status = !club ? FAIL_SENDER_NOT_IN_CLUB
            : !target             ? FAIL_TARGET_NOT_IN_CLUB
            : !self->IsLeader() || target == self || request.NewRank == ClubMemberRank::Leader
            ? FAIL_SENDER_NO_PERMISSION
            : SUCCESS;
        if (status == SUCCESS) {
            // The wanted rank only decides between officer and normal member. If a game asks for
            // Officer_InvitesExpels in a club whose powers are Officer, the member becomes
            // Officer, so that officers go on sharing one rank.
            const bool promoted = request.NewRank != ClubMemberRank::NormalMember;
            target->rank = promoted ? club->officerPowers : ClubMemberRank::NormalMember;
            TellMembers(GetWorld(), *club, {target->userId});
            PostToClub(club->Id(), Named(target->userId),
                       promoted ? MessageType::USER_PROMOTED : MessageType::USER_DEMOTED);
        }
        return With<ChangeMemberRankRes>(status);
    }

    TransferLeaderRankRes TransferLeaderRank(const TransferLeaderRankReq& request) override {
        using enum TransferLeaderRankStatus;
        const auto [club, self] = Own();
        Membership* target = club ? club->Find(request.TargetUserId) : nullptr;
        // Naming oneself is treated like naming a stranger; otherwise the two writes below would
        // hit the same member.
        const auto status = !club       ? FAIL_SENDER_DOESNT_BELONG_TO_CLUB
            : !self->IsLeader()         ? FAIL_SENDER_NO_PERMISSIONS
            : !target || target == self ? FAIL_TARGET_NOT_IN_CLUB
                                        : SUCCESS;
        if (status == SUCCESS) {
            // Both ranks change before anything is sent, so no message shows the club with two
            // leaders or none. The old leader stays on as an officer.
            self->rank = club->officerPowers;
            target->rank = ClubMemberRank::Leader;
            TellMembers(GetWorld(), *club, {self->userId, target->userId});
            PostToClub(club->Id(), GetPlayer(), MessageType::TRANSFER_LEADERSHIP_SOURCE);
            PostToClub(club->Id(), Named(target->userId), MessageType::TRANSFER_LEADERSHIP_TARGET);
        }
        return With<TransferLeaderRankRes>(status);
    }
};

// Nothing refers to this object by name; constructing it at program start is its whole use.
const MainService<Clubs> clubs;

}

}
