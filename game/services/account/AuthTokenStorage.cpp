/*
 * Keeps the player's login tokens on the device: an ordered list, and a separate slot for the
 * Facebook token. The first call of Data loads the sealed JSON record from the preferences and
 * takes over a token stored under the older single key; methods touch the data member directly
 * only once it is loaded. Changes are made in memory and written by Save. A record that can't be
 * opened moves to a second key, where RecoverSetAside tries it again later.
 * GetTokensForAuthentication gives the order for logging in, and OnSuccessfulAuthentication
 * records the use by which CleanupAuthTokens later chooses.
 */
#include "game/services/account/AuthTokenStorage.h"
#include "engine/phone/ProtectedKeys.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/services/analytics/Analytics.h"

#include <nlohmann/json.hpp>
#include <numeric>

namespace kivo {

namespace {

using TokenJson = nlohmann::ordered_json;

constexpr const char* setAsideKey = "TokensDataKey_damaged"; // one record a line

TokenJson TokenToJson(const AuthTokenData& token) {
    return {{"at", token.AuthToken},
            {"fa", token.firstAuthUtcTicks},
            {"la", token.lastAuthUtcTicks},
            {"sac", token.SuccessfulAuthCount}};
}

// A missing or null "at" becomes an empty token and missing numbers become 0. The token is looked
// up by hand because value() would throw on a null. Values of a wrong type do throw, and FromJson
// turns that into its own error.
AuthTokenData TokenFromJson(const TokenJson& json) {
    const auto token = json.find("at");
    constexpr std::int64_t none = 0;
    return {token == json.end() || token->is_null() ? "" : token->get<std::string>(), json.value("fa", none),
            json.value("la", none), json.value("sac", none)};
}

AuthTokenData NewToken(const std::string& authToken) {
    const std::int64_t now = DateTime::UtcNow().Ticks();
    return {authToken, now, now, 0};
}

// Earlier versions wrote the record as it is.
std::optional<TokensData> OpenRecord(const std::string& stored) {
    // Sealing that can't be undone and text that can't be parsed both end as an empty result, so
    // callers have one kind of failure to handle.
    const auto text = stored.starts_with('{') ? stored : ProtectedKeys::Unseal(stored);
    try {
        return text ? std::optional(TokensData::FromJson(*text)) : std::nullopt;
    } catch (const std::invalid_argument&) {
        return std::nullopt;
    }
}

// Shows at most four characters and never more than a quarter of the token: 4 of 40, 3 of 12, none
// of 3.
std::string Masked(const AuthTokenData& token) {
    return Format("{0}*** used {1} times",
                  token.AuthToken.substr(0, std::min<std::size_t>(4, token.AuthToken.size() / 4)),
                  token.SuccessfulAuthCount);
}

}

std::string TokensData::ToJson() const {
    TokenJson list = TokenJson::array();
    for (const AuthTokenData& token : AuthTokens)
        list.push_back(TokenToJson(token));
    // An empty slot is written as null, which FromJson reads back as no Facebook token.
    return TokenJson{{"AuthTokens", list}, {"FbAuthToken", FbAuthToken ? TokenToJson(*FbAuthToken) : nullptr}}.dump();
}

// The try block spans the whole function, so errors in syntax and in types alike leave as
// std::invalid_argument, the one type OpenRecord catches. Missing keys are no error: they read as
// an empty list and an empty slot.
TokensData TokensData::FromJson(const std::string& text) try {
    const TokenJson json = TokenJson::parse(text);
    TokensData read;
    for (const TokenJson& token : json.value("AuthTokens", TokenJson()))
        read.AuthTokens.push_back(TokenFromJson(token));
    if (const TokenJson slot = json.value("FbAuthToken", TokenJson()); !slot.is_null())
        read.FbAuthToken = TokenFromJson(slot);
    return read;
} catch (const nlohmann::json::exception&) {
    throw std::invalid_argument("this is no record of tokens");
}

TokensData& AuthTokenStorage::Data() {
    // The flag is set before the work, because Migrate calls methods of the storage that come back
    // to Data; otherwise they would load and migrate again without end.
    if (!std::exchange(initialized, true)) {
        Load();
        SingleAuthTokenMigration::Migrate(*this);
    }
    return data;
}

void AuthTokenStorage::Load() {
    LogUtil::Log_OnlyDebugBuilds("AuthTokens: Load");
    std::optional<std::string> stored = KivoPlayerPrefs::TryGetString(TokensDataKey);
    if (!stored)
        return;
    if (auto opened = OpenRecord(*stored)) {
        data = std::move(*opened);
        return;
    }
    LogUtil::LogError("The stored tokens can't be read; they are set aside.");
    // The key for set-aside records holds one per line, so a line break inside a record would
    // split it when read back.
    std::erase(*stored, '\n');
    // A record found as plain JSON is sealed before it is kept; any other is kept as it was
    // stored.
    const std::string kept = stored->starts_with('{') ? ProtectedKeys::Seal(*stored) : *stored;
    // Appended to what is there, so earlier records survive. The original key is deleted only
    // after the copy has been set.
    KivoPlayerPrefs::SetString(setAsideKey, KivoPlayerPrefs::GetString(setAsideKey) + kept + "\n");
    KivoPlayerPrefs::DeleteKey(TokensDataKey);
    KivoPlayerPrefs::Save();
}

// The account that was played more comes first: a guest made in between must not hide it, nor lose weeks to it.
void AuthTokenStorage::RecoverSetAside() {
    // The current record must be loaded first, since what is found gets compared and merged with
    // it.
    Data();
    std::istringstream records(KivoPlayerPrefs::GetString(setAsideKey));
    std::string stillClosed;
    bool recovered = false;
    for (std::string record; std::getline(records, record);) {
        std::optional<TokensData> opened = OpenRecord(record);
        if (!opened) {
            // Stays for another try at the next call.
            stillClosed += record + "\n";
            continue;
        }
        recovered = true;
        auto &known = data.AuthTokens, &found = opened->AuthTokens;
        // A recovered Facebook token joins the front of the ordinary list and leaves the slot
        // alone. At the front it also decides the comparison below.
        if (opened->FbAuthToken)
            found.insert(found.begin(), *opened->FbAuthToken);
        std::erase_if(found, [this](const AuthTokenData& token) { return Contains(token.AuthToken); });
        // The first token of each side stands for its account. Found tokens used 40 times go
        // before known ones used 3 times, and a tie also favours the found ones. If either list is
        // empty, the place makes no difference.
        const bool first =
            !known.empty() && !found.empty() && found[0].SuccessfulAuthCount >= known[0].SuccessfulAuthCount;
        known.insert(first ? known.begin() : known.end(), found.begin(), found.end());
    }
    // HasAnyAuthToken comes here on each call, so without a gain there is no write and no event.
    if (!recovered)
        return;
    // Set before Save, which flushes the shortened remainder and the merged list together.
    KivoPlayerPrefs::SetString(setAsideKey, stillClosed);
    Save(true);
}

// The flag tells whether listeners hear of it; a login that only updates the date and count of a
// token passes false.
void AuthTokenStorage::Save(bool triggerTokenListChanged) {
    LogUtil::Log_OnlyDebugBuilds("AuthTokens: Save");
    KivoPlayerPrefs::SetString(TokensDataKey, ProtectedKeys::Seal(data.ToJson()));
    KivoPlayerPrefs::Save();
    if (triggerTokenListChanged)
        OnTokensListChanged.RaiseGuarded("TriggerOnTokensListChanged");
}

bool AuthTokenStorage::HasFacebookToken() {
    // A slot that holds an empty token counts as none.
    return Data().FbAuthToken && !data.FbAuthToken->AuthToken.empty();
}

std::string AuthTokenStorage::FacebookToken() {
    return Data().FbAuthToken ? data.FbAuthToken->AuthToken : "";
}

void AuthTokenStorage::ClearFacebookAuthToken() {
    Data().FbAuthToken.reset();
    Save(true);
}

void AuthTokenStorage::SetFacebookAuthToken(const std::string& authToken) {
    const AuthTokenData* listed = Find(authToken);
    // A token already in the list takes its dates and count along into the slot. It has to be
    // copied before the erase below, because listed points into the vector. Any former token in
    // the slot is replaced.
    data.FbAuthToken = listed ? *listed : NewToken(authToken);
    if (listed)
        data.AuthTokens.erase(data.AuthTokens.begin() + (listed - data.AuthTokens.data()));
    Save(true);
}

bool AuthTokenStorage::HasAnyAuthToken() {
    // Set-aside records get their chance before the answer, so a player whose tokens can be opened
    // again isn't taken for a new one.
    RecoverSetAside();
    return HasFacebookToken() || !data.AuthTokens.empty();
}

void AuthTokenStorage::Refresh() {
    Preferences::Program().Refresh();
    // Called directly because Data loads only once.
    Load();
}

std::vector<std::string> AuthTokenStorage::GetTokensForAuthentication() {
    std::vector<std::string> tokens;
    // The Facebook token goes first, then the list in its order, after the cleanup has shortened
    // it.
    if (HasFacebookToken())
        tokens.push_back(FacebookToken());
    CleanupAuthTokens();
    for (const AuthTokenData& token : data.AuthTokens)
        tokens.push_back(token.AuthToken);
    return tokens;
}

// The pointer leads into the vector and holds only until tokens are added or removed. Calling Data
// here also means that callers may use the data member afterwards.
AuthTokenData* AuthTokenStorage::Find(const std::string& authToken) {
    const auto found = std::ranges::find(Data().AuthTokens, authToken, &AuthTokenData::AuthToken);
    return found == data.AuthTokens.end() ? nullptr : &*found;
}

void AuthTokenStorage::AddToken(const std::string& authToken) {
    if (Contains(authToken))
        return;
    data.AuthTokens.push_back(NewToken(authToken));
    Save(true);
}

void AuthTokenStorage::PromoteToPrimary(const std::string& authToken) {
    AuthTokenData* token = Find(authToken);
    if (!token)
        return;
    // Moves the token to the front and shifts those before it by one: A, B, C with C promoted
    // becomes C, A, B.
    std::rotate(data.AuthTokens.data(), token, token + 1);
    Save(true);
}

void AuthTokenStorage::OnSuccessfulAuthentication(const std::string& authToken, DateTime utcAuthTime) {
    // The slot is asked before the list; a token found in neither is ignored.
    AuthTokenData* token = HasFacebookToken() && FacebookToken() == authToken ? &*data.FbAuthToken : Find(authToken);
    if (!token)
        return;
    token->lastAuthUtcTicks = utcAuthTime.Ticks();
    ++token->SuccessfulAuthCount;
    Save(false);
}

void AuthTokenStorage::RestoreTokensFromBackup(const std::vector<std::string>& tokens) {
    // Data loads and migrates before it is emptied, so no later call can load the old record over
    // the restored tokens. The Facebook slot is emptied too, and the restored tokens start with a
    // count of 0.
    Data() = {};
    for (const std::string& token : tokens)
        data.AuthTokens.push_back(NewToken(token));
    Save(true);
}

// Shortens a list of more than 8 tokens to the first two of each of five rankings: list order,
// most logins, earliest first login, latest first login and latest login. As these may overlap, 2
// to 10 tokens remain.
void AuthTokenStorage::CleanupAuthTokens() {
    constexpr std::size_t tolerated = 8;
    // A copy, since the list is cleared before the kept tokens are put back from it.
    const std::vector<AuthTokenData> all = Data().AuthTokens;
    if (all.size() <= tolerated)
        return;
    using Token = const AuthTokenData&;
    bool (*const rankings[])(Token, Token) = {
        [](Token, Token) { return false; },
        [](Token a, Token b) { return a.SuccessfulAuthCount > b.SuccessfulAuthCount; },
        [](Token a, Token b) { return a.firstAuthUtcTicks < b.firstAuthUtcTicks; },
        [](Token a, Token b) { return a.firstAuthUtcTicks > b.firstAuthUtcTicks; },
        [](Token a, Token b) { return a.lastAuthUtcTicks > b.lastAuthUtcTicks; },
    };
    // Holds places in the list, not tokens: one chosen by several rankings counts once, and going
    // through the set in ascending order preserves the order of the list. Places 0, 1, 10 and 11
    // of 12 come back in just that order.
    std::set<std::size_t> kept;
    for (const auto before : rankings) {
        std::vector<std::size_t> places(all.size());
        std::iota(places.begin(), places.end(), 0);
        // The stable sort lets ties keep list order; the first ranking, which prefers nothing,
        // thus yields places 0 and 1.
        std::ranges::stable_sort(places, [&](std::size_t a, std::size_t b) { return before(all[a], all[b]); });
        kept.insert({places[0], places[1]});
    }
    // Lists of 9 or 10 tokens can be kept whole; then nothing is written or reported.
    if (kept.size() == all.size())
        return;
    data.AuthTokens.clear();
    for (const std::size_t place : kept)
        data.AuthTokens.push_back(all[place]);
    Save(true);
    LogUtil::Log("AuthTokenStorage cleanup removed {0} tokens, {1} tokens left.", all.size() - kept.size(),
                 kept.size());
    Analytics::Event("AuthTokenStorage_Cleanup");
}

std::string AuthTokenStorage::ToString() {
    std::string text =
        "Facebook token: [" + (Data().FbAuthToken ? Masked(*data.FbAuthToken) : "Empty") + "], Tokens: [";
    for (const AuthTokenData& token : data.AuthTokens)
        text += Masked(token) + ", ";
    return text + "]";
}

// Takes over the token of the older single key, to the Facebook slot or to the head of the list.
// AddToken skips a token already listed, so PromoteToPrimary is what puts it first in either case.
void SingleAuthTokenMigration::Migrate(AuthTokenStorage& storage) {
    const std::string token = KivoPlayerPrefs::GetString("CurrentAuthToken");
    if (token.empty())
        return;
    if (KivoPlayerPrefs::GetBool("IsUsingFacebookToken")) {
        LogUtil::Log("SingleAuthTokenMigration: Migrating facebook token");
        storage.SetFacebookAuthToken(token);
    } else {
        LogUtil::Log("SingleAuthTokenMigration: Migrating current token");
        storage.AddToken(token);
        storage.PromoteToPrimary(token);
    }
    // Overwritten only after the storage has saved the token. If the program stops in between, the
    // migration simply runs again and adds no duplicate.
    KivoPlayerPrefs::SetString("CurrentAuthToken", "");
    KivoPlayerPrefs::Save();
}

}
