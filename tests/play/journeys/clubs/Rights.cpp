#include "game/net/MainServerConnection.h"
#include "protocol/clients/ClubService.h"
#include "tests/play/journeys/clubs/ClubLife.h"

namespace kivo::play {

// Whatever buttons a game shows, it can send any call.
TEST(ClubRights, AreCheckedByTheServer) {
    using enum ClubMemberRank;
    namespace Wire = devserver::ClubWire;
    Venue venue;
    Player anna(venue, Founder());
    FoundByTouch(anna, "Night Owls");
    ClaimWelcome(anna);
    anna.CloseDialogs();
    devserver::Club& club = *ClubOf(anna.Account());
    auto& service = *anna.Get<MainServerConnection>().ClubService;

    const struct {
        ClubMemberRank own, other;
        bool mayPromote, mayExpel;
    } cases[] = {
        {NormalMember, NormalMember, false, false},    {Officer_Invites, NormalMember, false, false},
        {Officer_Expels, NormalMember, false, true},   {Officer_InvitesExpels, Officer_InvitesExpels, false, false},
        {Officer_InvitesExpels, Leader, false, false}, {Leader, NormalMember, true, true}};
    for (const auto& c : cases) {
        SCOPED_TRACE(EnumName(c.own) + " on " + EnumName(c.other));
        if (club.members.size() == 1)
            venue.Page("/debug/clubs/visit");
        const std::string other = club.members.at(1).userId;
        club.members[0].rank = c.own;
        club.members[1].rank = c.other;

        Wire::ChangeMemberRankReq promotion;
        promotion.TargetUserId = other;
        promotion.NewRank = Officer;
        service.ChangeMemberRank(promotion).NotSettingTargetOnPurpose();
        anna.Pass(1);
        EXPECT_EQ(club.Find(other)->rank != c.other, c.mayPromote);

        Wire::KickMemberReq expulsion;
        expulsion.UserIdToKick = other;
        service.KickMember(expulsion).NotSettingTargetOnPurpose();
        anna.Pass(1);
        EXPECT_EQ(!club.Find(other), c.mayExpel);
    }
}

}
