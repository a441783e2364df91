/*
 * Plays the social network from local records, with one account that can log in. Answers to Start,
 * Request and GetDeferredLink are posted to the main thread, not given within the call. The login
 * is saved as "social_login", where an empty list means logged out, and Start reads it again in a
 * later run. LogIn does nothing until Start has set isInitialized.
 */
#include "engine/phone/SocialNetwork.h"
#include "engine/core/MainThread.h"
#include "engine/phone/PhonePictures.h"

namespace kivo {

SocialNetwork::SocialNetwork()
    : account{{"id", "1000001"}, {"name", "Robin Local"}, {"first_name", "Robin"}, {"email", "robin@example.org"}} {
    // The last stored record wins; with none stored, the account above stays.
    for (Record& stored : LoadRecords("social_account"))
        account = std::move(stored);
}

void SocialNetwork::Start(Callback<> onDone) {
    MainThread::Post(Callback<>(this, [this, onDone] {
        isInitialized = canStart;
        isLoggedIn = canStart && !LoadRecords("social_login").empty();
        onDone();
    }));
}

std::optional<SocialNetwork::AccessToken> SocialNetwork::CurrentToken() const {
    if (!isLoggedIn)
        return std::nullopt;
    const auto id = account.find("id");
    // An account without an id still gives a token, "local-" with an empty user.
    const std::string userId = id == account.end() ? "" : id->second;
    return AccessToken{"local-" + userId, userId};
}

void SocialNetwork::SetLoggedIn(bool value) {
    isLoggedIn = value;
    SaveRecords("social_login", value ? std::vector<Record>{{{"user", account["id"]}}} : std::vector<Record>{});
}

void SocialNetwork::LogIn(const std::vector<std::string>&) {
    if (!isInitialized)
        return;
    Ask({"Social network", "Log in as " + account["name"] + "?", {"Continue", "Cancel"}}, [this](int choice) {
        if (choice == 0)
            SetLoggedIn(true);
    });
}

void SocialNetwork::LogOut() {
    SetLoggedIn(false);
}

void SocialNetwork::Request(const std::string& path, Callback<const std::string&, const std::string&> onDone) {
    MainThread::Post(Callback<>(this, [this, path, onDone] {
        // Checked when the posted call runs, so a logout after the request still counts. A set
        // requestProblem goes before the missing login.
        if (!requestProblem.empty() || !isLoggedIn) {
            onDone(requestProblem.empty() ? "Not logged in" : requestProblem, "");
            return;
        }
        if (path.find("me/picture") != std::string::npos) {
            onDone("", PhonePictures::View(std::hash<std::string>()(account["id"]))); // each account has its own
            return;
        }
        Record flat = account;
        const std::string picture = flat["picture"];
        flat.erase("picture");
        std::string answer = ToJson(flat);
        // The picture is an object within an object, which a flat record can't hold. So the last
        // brace comes off and is added again behind it: {"id":"1"} becomes
        // {"id":"1","picture":{"data":{"url":"…"}}}.
        if (!picture.empty()) {
            answer.pop_back();
            answer += ",\"picture\":{\"data\":" + ToJson({{"url", picture}}) + "}}";
        }
        onDone("", answer);
    }));
}

void SocialNetwork::GetDeferredLink(Callback<const std::string&> onDone) {
    // The exchange empties the link, so it is handed out once.
    MainThread::Post(Callback<>(this, [this, onDone] { onDone(std::exchange(deferredLink, {})); }));
}

void SocialNetwork::LogPurchase(double price, const std::string& currency, const EventParameters& parameters) {
    EventParameters all{{"price", price}, {"currency", currency}};
    all.insert(all.end(), parameters.begin(), parameters.end());
    events.Send("purchase", all);
}

}
