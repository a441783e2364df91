/*
 * Finds out which club actions the server grants to a rank, by sending the service calls from a
 * player's connection whatever that rank is. For each pair of ranks the first test prepares the
 * club directly in the server's world, sends the calls and reads the same club back, so most
 * verdicts rest on what changed there and not on the answer alone. The powers found are joined
 * into one string and compared with the expected one. All cases share one club, which has to be
 * cut back to its first member in between. The second test accepts somebody who is a member
 * already.
 */
#include "devserver/clubs/ClubChat.h"
#include "game/net/MainServerConnection.h"
#include "protocol/clients/ClubService.h"
#include "tests/play/journeys/clubs/ClubLife.h"

namespace kivo::play {

namespace {

namespace Wire = devserver::ClubWire;

// Sends calls as a game would that cares for no rank, and looks at the club for what came of them.
class Usurper {
public:
    Usurper(Venue& venue, Player& me, devserver::Club& club)
        : world(venue.Server())
        , me(me)
        , club(club)
        , service(*me.Get<MainServerConnection>().ClubService) {}

    // Each check that needs another person makes a new one, so expelling or promoting somebody
    // doesn't disturb the next check. Crown stays last: a transfer that succeeds changes who
    // leads, and the other answers must come from the rank that the case has set.
    std::string PowersOver(ClubMemberRank others) {
        std::string powers;
        // Every power adds its name and a space, so announce and silence give "announce silence ".
        // The expected strings need the same order and the space at their end.
        const auto note = [&](const char* power, bool has) { powers += has ? std::string(power) + " " : ""; };
        note("announce", Announces());
        note("silence", Silences(Member(others)));
        // Reading a list leaves no trace in the club, so here the answer itself decides.
        note("seeRequests", IsAnswered(service.GetSelfClubRequests(Wire::GetSelfClubRequestsReq())));
        note("admit", Admits());
        note("takeIn", TakesIn());
        note("refuse", Refuses());
        note("block", Blocks());
        note("seeBlocked", IsAnswered(service.GetSelfClubBlacklist(Wire::GetSelfClubBlacklistReq())));
        note("unblock", Unblocks());
        note("expel", Expels(Member(others)));
        note("edit", Edits());
        note("promote", Promotes(Member(others)));
        note("crown", Crowns(Member(others)));
        return powers;
    }

private:
    // Lets the game run until the call has completed or failed. A wait that runs out is a test
    // failure, and also returns false, since an empty optional doesn't equal true.
    template <class Answer> bool IsAnswered(RpcCall<Answer> call) {
        // Shared with both callbacks, which hold copies of the pointer: one that fires after the
        // wait was given up still has somewhere to write.
        const auto answered = std::make_shared<std::optional<bool>>();
        call.NotSettingTargetOnPurpose().OnComplete([=] { *answered = true; }).OnFailed([=] { *answered = false; });
        EXPECT_TRUE(me.PassUntil([&] { return answered->has_value(); }));
        return *answered == true;
    }

    template <class Request> static Request About(const std::string& userId) {
        Request request;
        request.UserId = userId;
        return request;
    }

    devserver::Player& Stranger() {
        devserver::Player& stranger = world.NewPlayer("Stranger");
        stranger.rep.Level = 10;
        return stranger;
    }
    std::string Applicant() { return club.applicants.emplace_back(Stranger().Id()); }
    // The rank is written straight into the club, because asking the service for it would depend
    // on the very rights under test.
    std::string Member(ClubMemberRank rank) {
        devserver::Player& member = Stranger();
        Admit(club, member);
        club.Find(member.Id())->rank = rank;
        return member.Id();
    }
    auto LastMessage() { return LastClubMessage(world, club.Id())->MessageData; }

    bool Announces() {
        Wire::SendClubChatMessageReq request;
        request.Id = devserver::World::NewId();
        request.Text = "Listen";
        request.IsAnnouncement = true;
        // With this message in place, an announcement that was answered but never posted leaves
        // another Id at the end of the chat.
        PostToClub(club.Id(), me.Account(), Wire::MessageType::NORMAL, "Hello");
        return IsAnswered(service.SendClubChatMessage(request)) && LastMessage()->Id == request.Id;
    }
    bool Silences(const std::string& author) {
        PostToClub(club.Id(), *world.FindPlayer(author), Wire::MessageType::NORMAL, "Hello");
        // The answer is ignored; what counts is whether the author's message, posted last, is now
        // marked as deleted.
        IsAnswered(service.RemovePlayerMessagesFromClubChat(About<Wire::RemovePlayerMessagesFromClubChatReq>(author)));
        return LastMessage()->MessageDeleted;
    }
    bool Admits() {
        const std::string id = Applicant();
        return IsAnswered(service.AcceptInvitationRequest(About<Wire::AcceptInvitationRequestReq>(id))) &&
            club.Find(id);
    }
    // An invitation to somebody who has asked to join.
    bool TakesIn() {
        Wire::SendInvitationToUserReq request;
        request.TargetUserId = Applicant();
        return IsAnswered(service.SendInvitationToUser(request)) && club.Find(request.TargetUserId);
    }
    bool Refuses() {
        const std::string id = Applicant();
        IsAnswered(service.DenyInvitationRequest(About<Wire::DenyInvitationRequestReq>(id)));
        // Erasing nothing means that the server has already removed the applicant, hence the
        // negation. If it hasn't, this line takes the applicant out itself.
        return !std::erase(club.applicants, id);
    }
    bool Blocks() {
        const std::string id = Stranger().Id();
        return IsAnswered(service.AddToBlacklist(About<Wire::AddToBlacklistReq>(id))) && club.HasBlocked(id);
    }
    bool Unblocks() {
        const std::string id = club.blocked.emplace_back(Stranger().Id());
        return IsAnswered(service.RemoveFromBlacklist(About<Wire::RemoveFromBlacklistReq>(id))) && !club.HasBlocked(id);
    }
    bool Expels(const std::string& member) {
        Wire::KickMemberReq request;
        request.UserIdToKick = member;
        return IsAnswered(service.KickMember(request)) && !club.Find(member);
    }
    bool Edits() {
        Wire::EditClubBasicInfoReq request;
        request.CountryCode = "??";
        request.OfficerPowers = club.officerPowers;
        // A new id as the description can't match the text of an earlier case. The officer powers
        // are sent back as they are.
        request.Description = devserver::World::NewId();
        return IsAnswered(service.EditClubBasicInfo(request)) && club.info.Description == request.Description;
    }
    bool Promotes(const std::string& member) {
        const ClubMemberRank before = club.Find(member)->rank;
        Wire::ChangeMemberRankReq request;
        request.TargetUserId = member;
        // The new rank must differ from the old one for a change to show: a NormalMember gets the
        // club's officer powers, anybody else becomes a NormalMember.
        request.NewRank = before == ClubMemberRank::NormalMember ? club.officerPowers : ClubMemberRank::NormalMember;
        return IsAnswered(service.ChangeMemberRank(request)) && club.Find(member)->rank != before;
    }
    bool Crowns(const std::string& member) {
        // In the case where the other member is a Leader already, leading afterwards would prove
        // nothing.
        const bool ledBefore = club.Find(member)->IsLeader();
        Wire::TransferLeaderRankReq request;
        request.TargetUserId = member;
        return IsAnswered(service.TransferLeaderRank(request)) && club.Find(member)->IsLeader() && !ledBefore;
    }

    devserver::World& world;
    Player& me;
    devserver::Club& club;
    decltype(*MainServerConnection::ClubService) service;
};

}

TEST(ClubRights, AreCheckedByTheServer) {
    using enum ClubMemberRank;
    Venue venue;
    Player anna(venue, Founder());
    anna.Tolerate();
    devserver::Club& club = FoundAtTheServer(anna, "Night Owls");

    // The two Officer_Expels rows differ only in the other's rank: over an equal, silence and
    // expel are lost, while block stays because it is aimed at a stranger.
    const struct {
        ClubMemberRank own, others;
        const char* powers;
    } cases[] = {
        {NormalMember, NormalMember, ""},
        {Officer, NormalMember, "announce silence seeBlocked unblock "},
        {Officer_Invites, NormalMember, "announce silence seeRequests admit takeIn refuse block seeBlocked unblock "},
        {Officer_Expels, NormalMember, "announce silence block seeBlocked unblock expel "},
        {Officer_Expels, Officer_Expels, "announce block seeBlocked unblock "},
        {Officer_InvitesExpels, Leader, "announce seeRequests admit takeIn refuse block seeBlocked unblock "},
        {Leader, Officer_InvitesExpels,
         "announce silence seeRequests admit takeIn refuse block seeBlocked unblock expel edit promote crown "}};
    for (const auto& c : cases) {
        // Drops the members whom the previous case added. Applicants and blocked players may pile
        // up, as each check looks for an id of its own.
        club.members.resize(1);
        club.members[0].rank = c.own;
        EXPECT_EQ(Usurper(venue, anna, club).PowersOver(c.others), c.powers)
            << EnumName(c.own) << " among " << EnumName(c.others);
    }
}

TEST(ClubRights, TheSlowerOfTwoOfficersHasAdmittedTheApplicantAsWell) {
    Venue venue;
    Player anna(venue, Founder());
    devserver::Club& club = FoundAtTheServer(anna, "Night Owls");
    devserver::Player& ben = venue.Server().NewPlayer("Ben");
    ben.rep.Level = 10;
    // Ben is let in at the server first, as if another officer had been quicker; the call below
    // then comes too late to change anything.
    Admit(club, ben);
    Wire::AcceptInvitationRequestReq request;
    request.UserId = ben.Id();
    std::optional<Wire::AddUserStatus> status;
    anna.Get<MainServerConnection>()
        .ClubService->AcceptInvitationRequest(request)
        .NotSettingTargetOnPurpose()
        .OnComplete([&](const Wire::AcceptInvitationRequestRes& answer) { status = answer.Status; });
    EXPECT_TRUE(anna.PassUntil([&] { return status.has_value(); }));
    // An empty status doesn't equal SUCCESS, so a call that never completes fails here too.
    EXPECT_EQ(status, Wire::AddUserStatus::SUCCESS);
}

}
