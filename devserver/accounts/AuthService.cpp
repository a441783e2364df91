/*
 * Keeps who may log in as whom and opens sessions. NewGuest makes a player and hands out a token
 * but logs nobody in; the game then sends the token to Authenticate, which ties the player to the
 * client and lets the client's services add their part to the answer. Tokens, identities and
 * deleted ids live in the world's Accounts, which the free functions at the end read and change
 * for other services.
 */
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
    // From an identity with its kind in front, such as "mail:x", to a user id. SetOwner keeps one
    // of a kind per player.
    std::unordered_map<std::string, std::string> byIdentity;
    std::set<std::string> deleted;
    KIVO_KEPT(Accounts, byToken, byIdentity, deleted)
};

// It waits for the first log-in, which brings the language.
struct Greeting {
    bool isDue = false;
    KIVO_KEPT(Greeting, isDue)
};

// The match is exact: "de" finds German, while "de-AT" or an unknown code gets the English text.
const char* GreetingIn(const std::string& language) {
    static const std::map<std::string, const char*> texts = {
        {"ar", "تسعدنا رؤيتك في صالة الورق! إليك بعض العملات لألعابك القادمة."},
        {"de", "Schön, dich im Kartensalon zu sehen! Hier sind ein paar Münzen für deine nächsten Partien."},
        {"el", "Χαιρόμαστε που σε βλέπουμε στην αίθουσα παιχνιδιού! Ορίστε λίγα νομίσματα για τα επόμενα παιχνίδια."},
        {"es", "¡Qué alegría verte en el salón de cartas! Aquí tienes unas monedas para tus próximas partidas."},
        {"fr", "Ça fait plaisir de te voir au salon de jeu ! Voici quelques pièces pour tes prochaines parties."},
        {"it", "Che bello vederti nella sala delle carte! Ecco qualche moneta per le tue prossime partite."},
        {"iw", "כיף לראות אתכם בחדר הקלפים! הנה כמה מטבעות למשחקים הבאים שלכם."},
        {"pl", "Miło cię widzieć w salonie karcianym! Oto trochę monet na następne gry."},
        {"ro", "Ne bucurăm să te vedem în salonul de joc! Iată câteva monede pentru următoarele partide."},
        {"ru", "Рады видеть тебя в карточном салоне! Вот немного монет на следующие игры."},
        {"tr", "Seni kart salonunda görmek ne güzel! Sonraki oyunların için birkaç jeton bizden."}};
    const auto found = texts.find(language);
    return found == texts.end() ? "Good to see you in the card room! Here are a few coins for your next games."
                                : found->second;
}

void Greet(Player& player, const std::string& language) {
    using namespace DataMainServer::PersistentNotifications;
    NotificationAdminMessage message;
    message.MessageText = GreetingIn(language);
    PersistentNotificationReward reward;
    reward.Coins = 1'000;
    Notify(player, PersistentNotificationType::AdminMessage, message, reward);
}

class Auth : public Service<DevServer::MainServer::AuthServiceHandler> {
    NewGuestRes NewGuest(const NewGuestReq& request) override {
        Player& player = GetWorld().NewPlayer("Guest " + std::to_string(GetWorld().Number(1000, 9999)));
        if (!request.AvatarData.empty()) // else the game draws a face by chance, which an empty text would prevent
            player.rep.AvatarData = ToValidUtf8(request.AvatarData.substr(0, 64));
        // Takes the starting coins out and books them back in, so that they appear in the coin
        // log: with 500 at the start, the balance goes to 0 and the entry shows +500 and 500
        // after.
        ChangeCoins(player, std::exchange(player.rep.Coins, 0), DataMainServer::CoinChangeReason::ACCOUNT_CREATION);
        player.Get<Greeting>().isDue = !GetWorld().options.isQuiet;
        NewGuestRes answer;
        answer.AuthToken = AddToken(GetWorld(), player);
        return answer;
    }

    AuthenticateRes Authenticate(const AuthenticateReq& request) override {
        std::vector<std::string> tokens = request.AuthTokenList;
        // The single token goes first, as the loop below stops at the first one that leads to a
        // player.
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
            // Reading the flag clears it, so a second log-in brings no second greeting.
            if (std::exchange(player->Get<Greeting>().isDue, false))
                Greet(*player, request.SetUserLanguageCode);
            // Has to come before the services' AddToLogin, which reads the player of this client,
            // as in Users.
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
        // Tokens that lead to nobody are left out, so the answer can be shorter than the request.
        // The token in the item tells which one it belongs to.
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
        // The earlier device is looked up before this client takes the player over. A client that
        // logs in again under the same player gets no such message.
        if (Auth* elsewhere = Online<Auth>(&player); elsewhere && elsewhere != this)
            elsewhere->PushAuthenticatedFromAnotherDevice({});
        GetClient().Login(player);
    }
};

const MainService<Auth> auth;

}

// Adds to the player's tokens without replacing any, so earlier devices can still log in;
// DeleteAccount removes them all.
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

// Both maps hold user ids as values, so one predicate clears them. The Player itself stays, which
// is why others ask IsDeleted.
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
    // The kind includes the colon: "mail:x" gives "mail:". An identity without a colon must not
    // come here: npos + 1 is 0, the kind is empty, and every identity of the player would be
    // erased.
    const std::string kind = identity.substr(0, identity.find(':') + 1);
    std::erase_if(owners,
                  [&](const auto& entry) { return entry.second == player.Id() && entry.first.starts_with(kind); });
    // Takes the identity from an earlier owner, if there was one.
    owners[identity] = player.Id();
}

// SetOwner leaves one identity per kind, so the first match is the one. The kind must bring its
// colon.
std::string IdentityOf(Player& player, std::string_view kind) {
    for (const auto& [identity, owner] : player.world.Get<Accounts>().byIdentity)
        if (owner == player.Id() && identity.starts_with(kind))
            return identity.substr(kind.size());
    return {};
}

}
