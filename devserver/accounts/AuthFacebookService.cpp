/*
 * Simulates a social network's log-in without any network: an access token carries the account's
 * id, which SocialIdentity turns into the identity that accounts are linked under.
 * FindFacebookAuth logs in to an account already linked, and UpgradeToFacebookAuth links the
 * present one. The friends found there are the world's first residents, and the debug page
 * announces the first of them under the same id.
 */
#include "protocol/server/AuthFacebookService.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/accounts/AuthService.h"
#include "devserver/accounts/UserService.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/services/PersistentNotificationsService.h"

namespace kivo::devserver {

namespace {

namespace socialAuth = DataMainServer::AuthFacebook;

constexpr std::int64_t socialBonusCoins = 1'000;
constexpr std::size_t socialFriendCount = 6;

// The simulated network's access tokens are "local-" and the account's id.
std::string SocialIdentity(const std::string& accessToken) {
    // "local-anna" becomes "social:anna". Any other beginning, or more than 64 bytes in all,
    // throws, and so the call is answered with an error.
    constexpr std::string_view mark = "local-";
    if (!accessToken.starts_with(mark) || accessToken.size() > 64)
        throw std::runtime_error("the network doesn't know this access token");
    return "social:" + accessToken.substr(mark.size());
}

class AuthSocial : public Service<DevServer::MainServer::AuthFacebookServiceHandler> {
    // Changes no link: it only looks for the owner and, if there is one, adds a token with which
    // the game can go over to that account.
    socialAuth::FindFacebookAuthRes FindFacebookAuth(const socialAuth::FindFacebookAuthReq& request) override {
        Player* owner = OwnerOf(GetPlayer().world, SocialIdentity(request.FacebookToken));
        socialAuth::FindFacebookAuthRes answer;
        answer.Found = owner != nullptr;
        if (owner) {
            answer.FoundUserRep = owner->rep;
            answer.AuthToken = AddToken(GetWorld(), *owner);
        }
        return answer;
    }

    socialAuth::UpgradeToFacebookAuthRes
    UpgradeToFacebookAuth(const socialAuth::UpgradeToFacebookAuthReq& request) override {
        Player& player = GetPlayer();
        if (!IsTokenOf(player, request.AuthToken))
            throw std::runtime_error("the token is not this player's");
        const std::string identity = SocialIdentity(request.FacebookToken);
        const Player* owner = OwnerOf(GetWorld(), identity);
        socialAuth::UpgradeToFacebookAuthRes answer;
        // There are three cases. Without an owner the linking goes on below; an account that is
        // already this player's counts as a success, but changes nothing; one that belongs to
        // somebody else fails. The last two return here, so repeating the call earns no second
        // bonus.
        answer.Success = !owner || owner == &player;
        if (owner)
            return answer;
        // Asked before SetOwner, while the player's earlier identities are still all there are.
        // Somebody who links a second account of the network gets the link, but no coins.
        if (IdentityOf(player, "social:").empty()) {
            answer.EarnedBonusCoins = socialBonusCoins;
            ChangeCoins(player, socialBonusCoins, DataMainServer::CoinChangeReason::FACEBOOK_LOGIN_BONUS);
        }
        SetOwner(identity, player);
        return answer;
    }

    // Everybody knows the first few residents from the network.
    socialAuth::FindFacebookFriendsRes FindFacebookFriends(const socialAuth::FindFacebookFriendsReq& request) override {
        using State = socialAuth::FacebookFriendState;
        Player& player = GetPlayer();
        // Called only for its exception: a token the network doesn't know must not get a list of
        // friends. The identity itself isn't needed.
        SocialIdentity(request.FacebookToken);
        socialAuth::FindFacebookFriendsRes answer;
        answer.Friends.Edit();
        for (Player* resident : GetWorld().Residents()) {
            // Stops at six friends, or earlier if the world has fewer residents.
            if (answer.Friends.size() == socialFriendCount)
                break;
            socialAuth::FacebookFriend known;
            known.FullName = resident->rep.Name;
            // The size is read before the friend is added, so the ids run from 2000001 to 2000006
            // in the order of the residents.
            known.FacebookId = std::to_string(2'000'001 + answer.Friends.size());
            known.UserRep = resident->rep;
            // The first state that holds wins: a block hides a friendship, and a friendship hides
            // any request. Of two requests that cross, the player's own is the one shown.
            known.FriendState = HasBlocked(player, resident->Id()) ? State::BLOCKED
                : AreFriends(player, resident->Id())               ? State::FRIENDS
                : HasAsked(player, resident->Id())                 ? State::SENT_FRIEND_REQUEST
                : HasAsked(*resident, player.Id())                 ? State::RECEIVED_FRIEND_REQUEST
                                                                   : State::NOT_FRIENDS;
            answer.Friends.push_back(known);
        }
        return answer;
    }
};

const MainService<AuthSocial> authSocial;

const Page
    socialJoinPage("/debug/social/friend-joined", "tells everybody online that a friend from the network has joined",
                   [](World& world, const HttpRequest&) {
                       namespace news = DataMainServer::PersistentNotifications;
                       news::NotificationFacebookFriendJoined joined;
                       // In a world without residents at() throws, and AnswerPage turns that into
                       // a refusal.
                       joined.UserRep = world.Residents().at(0)->rep;
                       joined.FacebookName = joined.UserRep->Name;
                       // The id that FindFacebookFriends gives the first resident, so both speak
                       // of the same friend.
                       joined.FacebookId = "2000001";
                       // client is null for players who aren't logged in, and they get no
                       // notification.
                       for (const auto& player : world.Players())
                           if (player->client)
                               Notify(*player, news::PersistentNotificationType::FacebookFriendJoined, joined, {});
                   });

}

}
