#include "protocol/server/AuthService.h"

#include "devserver/Client.h"
#include "devserver/accounts/AuthService.h"
#include "devserver/accounts/UserService.h"
#include "devserver/services/PersistentNotificationsService.h"
#include "engine/core/Utf.h"

namespace kivo::devserver {

using namespace DataMainServer::Auth;

namespace {

struct Accounts {
    std::unordered_map<std::string, std::string> byToken; // user ids
    std::unordered_map<std::string, std::string> byIdentity;
    std::set<std::string> deleted;
    KIVO_KEPT(Accounts, byToken, byIdentity, deleted)
};

void Welcome(Player& player) {
    using namespace DataMainServer::PersistentNotifications;
    NotificationAdminMessage message;
    message.MessageText = "Good to see you in the card room! Here are a few coins for your next games.";
    PersistentNotificationReward reward;
    reward.Coins = 1'000;
    Notify(player, PersistentNotificationType::AdminMessage, message, reward);
}

class Auth : public Service<DevServer::MainServer::AuthServiceHandler> {
    NewGuestRes NewGuest(const NewGuestReq& request) override {
        Player& player = GetWorld().NewPlayer("Guest " + std::to_string(GetWorld().Number(1000, 9999)));
        if (!request.AvatarData.empty()) // else the game draws a face by chance, which an empty text would prevent
            player.rep.AvatarData = ToValidUtf8(request.AvatarData.substr(0, 64));
        ChangeCoins(player, std::exchange(player.rep.Coins, 0), DataMainServer::CoinChangeReason::ACCOUNT_CREATION);
        if (!GetWorld().options.isQuiet)
            Welcome(player);
        NewGuestRes answer;
        answer.AuthToken = AddToken(GetWorld(), player);
        return answer;
    }

    AuthenticateRes Authenticate(const AuthenticateReq& request) override {
        std::vector<std::string> tokens = request.AuthTokenList;
        if (!request.AuthToken.IsNone())
            tokens.insert(tokens.begin(), request.AuthToken);
        AuthenticateRes answer;
        answer.Result = AuthenticationResult::NOT_FOUND_IN_DB;
        const auto& accounts = GetWorld().Get<Accounts>().byToken;
        for (const std::string& token : tokens) {
            const auto found = accounts.find(token);
            Player* player = found == accounts.end() ? nullptr : GetWorld().FindPlayer(found->second);
            if (!player)
                continue;
            Login(*player);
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
        for (const std::string& token : request.AuthTokens)
            if (const auto found = accounts.find(token); found != accounts.end()) {
                const Player* player = GetWorld().FindPlayer(found->second);
                if (!player)
                    continue;
                GetUserRepsTokenItem item;
                item.AuthToken = token;
                item.UserRep = player->rep;
                item.LastOnlineTimeUTC = World::UtcTicks();
                answer.UserReps.push_back(item);
            }
        return answer;
    }

    void Login(Player& player) {
        if (Auth* elsewhere = Online<Auth>(&player); elsewhere && elsewhere != this)
            elsewhere->PushAuthenticatedFromAnotherDevice({});
        GetClient().Login(player);
    }
};

const MainService<Auth> auth;

}

std::string AddToken(World& world, Player& player) {
    std::string token = World::NewSecret();
    world.Get<Accounts>().byToken[token] = player.Id();
    return token;
}

bool IsTokenOf(Player& player, const std::string& token) {
    const auto& accounts = player.world.Get<Accounts>().byToken;
    const auto found = accounts.find(token);
    return found != accounts.end() && found->second == player.Id();
}

void DeleteAccount(Player& player) {
    Accounts& accounts = player.world.Get<Accounts>();
    const auto isTheirs = [&](const auto& entry) { return entry.second == player.Id(); };
    std::erase_if(accounts.byToken, isTheirs);
    std::erase_if(accounts.byIdentity, isTheirs);
    accounts.deleted.insert(player.Id());
    player.rep.Name = "Deleted player";
    player.rep.PictureURL = player.rep.AvatarData = player.rep.CountryCode = "";
}

bool IsDeleted(Player& player) {
    return player.world.Get<Accounts>().deleted.contains(player.Id());
}

Player* OwnerOf(World& world, const std::string& identity) {
    const auto& owners = world.Get<Accounts>().byIdentity;
    const auto found = owners.find(identity);
    return found == owners.end() ? nullptr : world.FindPlayer(found->second);
}

void SetOwner(const std::string& identity, Player& player) {
    auto& owners = player.world.Get<Accounts>().byIdentity;
    const std::string kind = identity.substr(0, identity.find(':') + 1);
    std::erase_if(owners,
                  [&](const auto& entry) { return entry.second == player.Id() && entry.first.starts_with(kind); });
    owners[identity] = player.Id();
}

std::string IdentityOf(Player& player, std::string_view kind) {
    for (const auto& [identity, owner] : player.world.Get<Accounts>().byIdentity)
        if (owner == player.Id() && identity.starts_with(kind))
            return identity.substr(kind.size());
    return {};
}

}
