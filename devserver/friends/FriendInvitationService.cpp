/*
 * Hands out invitation links and makes friends of the player who follows one and the player who
 * made it. A link is an id in the world's InvitationLinks, which leads back to the inviter and the
 * promise of a reward. The friendship itself is left to MakeFriends, and the news and any bonus go
 * out as notifications.
 */
#include "protocol/server/FriendInvitationService.h"
#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/accounts/AuthService.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/services/PersistentNotificationsService.h"

namespace kivo::devserver {

namespace {

namespace invitation_wire = DataMainServer::FriendInvitation;
using InvitationResult = invitation_wire::ProcessFriendInviteV2Result;

struct InvitationLinks {
    std::map<std::string, std::pair<std::string, bool>> inviters; // by invitation: who, and whether for a reward
    KIVO_KEPT(InvitationLinks, inviters)
};

// Kept with the guest; once it is filled, no further invitation earns a bonus.
struct InvitedBy {
    std::string userId;
    KIVO_KEPT(InvitedBy, userId)
};

// The two become friends. Only a newcomer earns them a bonus, and only once.
InvitationResult FollowInvitation(Player& guest, Player* inviter, bool withRewards) {
    using namespace DataMainServer::PersistentNotifications;
    constexpr int highestNewcomerLevel = 3, bonusCoins = 2'000;
    // MakeFriends also refuses people who are friends already, a block, and players who follow
    // their own link, so following the same link twice ends in FAIL.
    if (!inviter || IsDeleted(*inviter) || !MakeFriends(guest, *inviter))
        return InvitationResult::FAIL;

    NotificationFriendInvitationJoined about;
    about.FriendUserRep = guest.rep;
    Notify(*inviter, PersistentNotificationType::FriendInvitationJoined, about, {});
    about.FriendUserRep = inviter->rep;
    Notify(guest, PersistentNotificationType::FriendInvitationProcessed, about, {});

    std::string& firstInviter = guest.Get<InvitedBy>().userId;
    // Level 3 still earns the bonus, level 4 doesn't. A link without a reward leaves firstInviter
    // empty, so a later one with a reward can still pay.
    if (!withRewards || !firstInviter.empty() || guest.rep.Level > highestNewcomerLevel)
        return InvitationResult::SUCCESS_BECAME_FRIENDS;
    firstInviter = inviter->Id();
    PersistentNotificationReward bonus;
    bonus.Coins = bonusCoins;
    for (Player* player : {inviter, &guest})
        Notify(*player, PersistentNotificationType::FriendInvitationBonus, about, bonus);
    return InvitationResult::SUCCESS_WILL_GET_BONUS;
}

class FriendInvitations : public Service<DevServer::MainServer::FriendInvitationServiceHandler> {
    invitation_wire::CreateFriendInvitationLinkRes
    CreateFriendInvitationLink(const invitation_wire::CreateFriendInvitationLinkReq& request) override {
        auto& inviters = GetWorld().Get<InvitationLinks>().inviters;
        const std::pair<std::string, bool> mine(GetPlayer().Id(), request.ShouldGetRewards);
        // The same player with the same wish gets the old link back, which leaves at most two
        // links per player.
        auto link = std::ranges::find_if(inviters, [&](const auto& entry) { return entry.second == mine; });
        if (link == inviters.end())
            link = inviters.emplace(World::NewId(), mine).first;
        invitation_wire::CreateFriendInvitationLinkRes answer;
        answer.InvitationURL = GetWorld().WebAddress("/invitation?invitationid=" + link->first);
        return answer;
    }

    invitation_wire::ProcessFriendInviteV2Res
    ProcessFriendInviteV2(const invitation_wire::ProcessFriendInviteV2Req& request) override {
        const auto& inviters = GetWorld().Get<InvitationLinks>().inviters;
        const auto link = inviters.find(request.InvitationId);
        invitation_wire::ProcessFriendInviteV2Res answer;
        // An unknown id is answered with the result that a new record starts with.
        if (link == inviters.end())
            return answer;
        Player* inviter = GetWorld().FindPlayer(link->second.first);
        answer.Result = FollowInvitation(GetPlayer(), inviter, link->second.second);
        // FollowInvitation gives FAIL for a null inviter, so the pointer can be read after any
        // other result.
        if (answer.Result != InvitationResult::FAIL)
            answer.InviterFriend = inviter->rep;
        return answer;
    }
};

const MainService<FriendInvitations> friendInvitationsOffered;

const Page invitationPage("/invitation", "where a player's invitation link leads", [](World&, const HttpRequest&) {
    return HttpReply{200, "A friend invites you to a round of cards. Open this link with the game.\n"};
});

}

}
