/*
 * Gives guests a token and logs players in by it. NewGuest only creates the player and the token;
 * Authenticate is what finds the player by a token, logs in and lets each service add its part to
 * the answer. AddToken is how other code makes tokens, since the Accounts map can't be named
 * outside this file.
 */
#include "protocol/server/AuthService.h"

#include "devserver/Client.h"
#include "devserver/services/AuthService.h"
#include "devserver/services/PersistentNotificationsService.h"

namespace kivo::devserver {

using namespace DataMainServer::Auth;

namespace {

struct Accounts {
    std::unordered_map<std::string, std::string> byToken; // user ids
    KIVO_KEPT(Accounts, byToken)
};

void Welcome(Player& player) {
    using namespace DataMainServer::PersistentNotifications;
    NotificationAdminMessage message;
    message.MessageText = "Welcome to the card room! Here are a few coins for your first games.";
    PersistentNotificationReward reward;
    reward.Coins = 1'000;
    Notify(player, PersistentNotificationType::AdminMessage, message, reward);
}

class Auth : public Service<DevServer::MainServer::AuthServiceHandler> {
    NewGuestRes NewGuest(const NewGuestReq& request) override {
        Player& player = GetWorld().NewPlayer("Guest " + std::to_string(GetWorld().Number(1000, 9999)));
        player.rep.AvatarData = request.AvatarData;
        if (!GetWorld().options.isQuiet)
            Welcome(player);
        NewGuestRes answer;
        answer.AuthToken = AddToken(GetWorld(), player);
        return answer;
    }

    AuthenticateRes Authenticate(const AuthenticateReq& request) override {
        std::vector<std::string> tokens = request.AuthTokenList;
        // AuthToken goes in front of the list, so it is tried first. The first known token wins,
        // and those after it are not looked at.
        if (!request.AuthToken.IsNone())
            tokens.insert(tokens.begin(), request.AuthToken);
        AuthenticateRes answer;
        answer.Result = AuthenticationResult::NOT_FOUND_IN_DB;
        const auto& accounts = GetWorld().Get<Accounts>().byToken;
        for (const std::string& token : tokens) {
            const auto found = accounts.find(token);
            if (found == accounts.end())
                continue;
            // Login comes before the loop over the services, because an AddToLogin may ask for the
            // player, as the battle pass does.
            Login(*GetWorld().FindPlayer(found->second));
            answer.Result = AuthenticationResult::SUCCESS;
            answer.AuthTokenUsed = token;
            for (const auto& service : GetClient().Services())
                service->AddToLogin(answer);
            break;
        }
        return answer;
    }

    GetUserRepsOfTokensRes GetUserRepsOfTokens(const GetUserRepsOfTokensReq& request) override {
        GetUserRepsOfTokensRes answer;
        answer.UserReps.Edit();
        const auto& accounts = GetWorld().Get<Accounts>().byToken;
        // Unknown tokens are left out, so the answer can be shorter than the request; each item
        // names its token. Nobody is logged in here.
        for (const std::string& token : request.AuthTokens)
            if (const auto found = accounts.find(token); found != accounts.end()) {
                GetUserRepsTokenItem item;
                item.AuthToken = token;
                item.UserRep = GetWorld().FindPlayer(found->second)->rep;
                item.LastOnlineTimeUTC = World::UtcTicks();
                answer.UserReps.push_back(item);
            }
        return answer;
    }

    void Login(Player& player) {
        // The service on the other device is looked up before this client logs in. Logging in
        // again over the same service sends no message.
        if (Auth* elsewhere = Online<Auth>(&player); elsewhere && elsewhere != this)
            elsewhere->PushAuthenticatedFromAnotherDevice({});
        GetClient().Login(player);
    }
};

const MainService<Auth> auth;

}

std::string AddToken(World& world, Player& player) {
    // Earlier tokens stay in the map, so a player can have several.
    std::string token = World::NewSecret();
    world.Get<Accounts>().byToken[token] = player.Id();
    return token;
}

}
