#pragma once
#include "engine/core/Callback.h"
#include "engine/core/DateTime.h"

#include <optional>
#include <string>
#include <vector>

namespace kivo {

// A log-in token and its history. Times are UTC ticks.
struct AuthTokenData {
    std::string AuthToken;
    std::int64_t firstAuthUtcTicks = 0, lastAuthUtcTicks = 0, SuccessfulAuthCount = 0;
};

struct TokensData {
    std::vector<AuthTokenData> AuthTokens; // the first is the primary one
    std::optional<AuthTokenData> FbAuthToken;

    std::string ToJson() const;
    static TokensData FromJson(const std::string& text); // throws, without quoting the text
};

// Every token with which this device has logged in: for a guest the only key to the account. The record is sealed on
// the disk. One that can't be opened is never overwritten: it is set aside, and tried again before every log-in.
class AuthTokenStorage {
public:
    static constexpr const char* TokensDataKey = "TokensDataKey";

    bool HasFacebookToken();
    std::string FacebookToken(); // empty without one
    void ClearFacebookAuthToken();
    void SetFacebookAuthToken(const std::string& authToken); // out of the list, with its history, if it is there

    bool HasAnyAuthToken();
    void Refresh();                                        // another program on this device may have stored one
    std::vector<std::string> GetTokensForAuthentication(); // first choice first
    void AddToken(const std::string& authToken);
    void PromoteToPrimary(const std::string& authToken);
    void OnSuccessfulAuthentication(const std::string& authToken, DateTime utcAuthTime);
    void RestoreTokensFromBackup(const std::vector<std::string>& tokens);
    void CleanupAuthTokens(); // of more than eight, those stay that are first, oldest, newest or most used

    bool Contains(const std::string& authToken) { return Find(authToken) != nullptr; }
    AuthTokenData* Find(const std::string& authToken); // in the list only
    const TokensData& Tokens() { return Data(); }
    std::string ToString(); // masked

    Event<> OnTokensListChanged;

private:
    TokensData& Data();
    void Load();
    void RecoverSetAside();
    void Save(bool triggerTokenListChanged);

    TokensData data;
    bool initialized = false;
};

// Takes over the one token that older versions kept.
class SingleAuthTokenMigration {
public:
    static void Migrate(AuthTokenStorage& storage);
};

}
