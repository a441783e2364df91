/*
 * Fetches the player's profile, keeps its JSON text in a cache for a day and parses it at each
 * reading. Inject wires the manager's events: a log-in refreshes the cache, while a log-out, a
 * failed start or a start without a log-in clears it. GetMe answers through callbacks and
 * GetMeCached at once; both rest on the cache, whose generator is Fetch.
 */
#include "game/services/device/social/FacebookSelfData.h"
#include "engine/phone/Phone.h"
#include "game/foundation/content/WebContentLoader.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/services/device/social/FacebookManager.h"

#include <nlohmann/json.hpp>

namespace kivo {

namespace {

// The id, name and first_name must be there as strings: otherwise at() or the conversion throws,
// and the whole profile counts as unreadable. A missing picture or email merely becomes an empty
// string.
std::optional<FacebookSelfData::UserData> ReadSocialProfile(const std::string& text) try {
    const auto me = nlohmann::json::parse(text);
    return FacebookSelfData::UserData{me.at("id"), me.at("name"), me.at("first_name"),
                                      me.value("/picture/data/url"_json_pointer, ""), me.value("email", "")};
} catch (const nlohmann::json::exception&) {
    LogUtil::LogWarning("FacebookSelfData: the profile can't be read");
    return std::nullopt;
}

}

void FacebookSelfData::Inject(Container& c) {
    c(facebookManager, _webContentLoader);
    selfDataCache.SetGenerator([this](const auto& onDone, const auto& onError) { Fetch(onDone, onError); });
    // A stored text that can't be read, or that has no email, is dropped so that the profile is
    // fetched anew.
    if (const auto stored = Stored(); selfDataCache.HasCache() && (!stored || stored->Email.empty()))
        selfDataCache.ClearCache();

    facebookManager->OnLoginStateChanged.Subscribe(this, [this] {
        if (facebookManager->IsLoggedIn())
            selfDataCache.UpdateIfExpiredOrEmpty();
    });
    facebookManager->OnClearCaches.Subscribe(this, [this] {
        LogUtil::Log("facebookManager.OnClearCaches");
        selfDataCache.ClearCache();
    });
    // A log-in that ended between two runs raises no OnClearCaches, because the manager's
    // wasLoggedIn starts as false too. The old profile is cleared here instead.
    facebookManager->OnInitialized.Subscribe(this, [this] {
        if (!facebookManager->IsLoggedIn())
            selfDataCache.ClearCache();
    });
    facebookManager->OnInitializationFail.Subscribe(this, [this] { selfDataCache.ClearCache(); });
    selfDataCache.OnUpdated.Subscribe(this, [this] { // so that the picture is there when a screen wants it
        if (const auto me = Stored(); me && !me->PictureURL.empty())
            _webContentLoader->LoadContent(
                me->PictureURL, [] {}, 15, true, true);
    });
}

void FacebookSelfData::Fetch(const StringPlayerPrefsCache::Done& onDone,
                             const StringPlayerPrefsCache::Failed& onError) {
    if (!facebookManager->IsInitialized())
        return onError(std::runtime_error("Facebook not initialized"));
    if (!facebookManager->IsLoggedIn())
        return onError(std::runtime_error("Not logged in with facebook"));
    LogUtil::Log("FacebookSelfData: Fetching /me from Facebook");
    // An empty problem stands for success.
    const auto answered = [onDone, onError](const std::string& problem, const std::string& text) {
        problem.empty() ? onDone(text) : onError(std::runtime_error(problem));
    };
    Phone::Current().socialNetwork.Request("/me/?fields=name,picture,first_name,email", {this, answered});
}

std::optional<FacebookSelfData::UserData> FacebookSelfData::Stored() const {
    const auto text = selfDataCache.GetCache();
    return text ? ReadSocialProfile(*text) : std::nullopt;
}

void FacebookSelfData::GetMe(Callback<const UserData&> onDone, Callback<> onError) {
    selfDataCache.Get(
        [onDone, onError](const std::string& text) {
            const auto me = ReadSocialProfile(text);
            me ? onDone(*me) : onError();
        },
        [onError] { onError(); });
}

std::optional<FacebookSelfData::UserData> FacebookSelfData::GetMeCached() {
    if (!facebookManager->IsLoggedIn())
        return std::nullopt;
    // An answer that comes after this call has returned is first seen by a later one.
    selfDataCache.UpdateIfExpiredOrEmpty();
    return Stored();
}

}
