/*
 * Keeps the list of log-in tokens in iCloud and brings it back on a device that has none. Loading
 * happens at the start and whenever the cloud reports a change to the key; storing happens at the
 * start and one frame after the local list changes. Between a late restore's decision and its
 * execution, restorePending holds back the upload.
 */
#include "game/services/account/UserDataSyncICloud.h"
#include "engine/phone/Phone.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/AuthTokenStorage.h"

#include <nlohmann/json.hpp>

namespace kivo {

void UserDataSyncICloud::Inject(Container& c) {
    c(tokenStorage, mainServer);
}

std::string UserDataSyncICloud::CloudKey() {
    const ServerKind kind = MainServerConnection::TargetServerKind();
    // Each kind of server has its own key, so tokens of a test server never mix with those of
    // production.
    return kind == ServerKind::PRODUCTION ? "userdata" : Format("{0}__userdata", kind);
}

void UserDataSyncICloud::Initialize() {
    CloudStore& cloud = Phone::Current().cloudStore;
    cloud.OnChanged.Subscribe(this, [this](const std::string& key, CloudStore::Change reason) {
        if (key != CloudKey())
            return;
        LogUtil::Log("iCloud key ({0}) changed reason: {1}", key, static_cast<int>(reason));
        LoadFromCloud();
    });
    cloud.Start();
    // Loading precedes the first StoreToCloud, so a backup is looked at before anything could
    // replace it.
    LoadFromCloud();
    tokenStorage->OnTokensListChanged.Subscribe(this, [this] {
        Run::NextFrame({this, &UserDataSyncICloud::StoreToCloud});
    });
    StoreToCloud();
}

void UserDataSyncICloud::LoadFromCloud() {
    const std::string text = Phone::Current().cloudStore.Get(CloudKey());
    if (text.empty())
        return LogUtil::Log("No existing data in iCloud. This is normal.");
    try {
        // A record without the AuthTokens field gives an empty list, which Process ignores;
        // malformed text or a field of another type throws and is caught below.
        Process(nlohmann::json::parse(text).value("AuthTokens", std::vector<std::string>()));
    } catch (const nlohmann::json::exception&) { // its message would quote the tokens
        LogUtil::LogException(std::runtime_error("the cloud's record can't be read"));
    }
}

void UserDataSyncICloud::Process(const std::vector<std::string>& cloudTokens) {
    if (cloudTokens.empty())
        return;
    const std::vector<std::string> local = tokenStorage->GetTokensForAuthentication();
    if (local == cloudTokens)
        return LogUtil::Log("AuthTokens stored in iCloud and local ones are identical. Doing nothing.");
    if (!local.empty())
        return LogUtil::LogWarning("AuthTokens list stored in iCloud and on this device are different. Not loading the "
                                   "data from iCloud, but will upload.");
    // Offline, the tokens can simply be put in place, and the next connect logs in with them.
    if (!mainServer->IsConnected()) {
        tokenStorage->RestoreTokensFromBackup(cloudTokens);
        return LogUtil::LogWarning("Restored {0} AuthTokens from iCloud.", cloudTokens.size());
    }
    LogUtil::LogWarning("Will log in with the {0} AuthTokens from iCloud.", cloudTokens.size());
    restorePending = true;
    // While connected, a log-in as a guest may already be under way. It is allowed to finish, then
    // the tokens are restored and the connection is cut, because a new log-in follows a connect
    // and is ignored while one is authenticated.
    mainServer->RunAfterAuthentication({this, [this, cloudTokens] {
                                            restorePending = false;
                                            tokenStorage->RestoreTokensFromBackup(cloudTokens);
                                            mainServer->Disconnect();
                                        }});
}

void UserDataSyncICloud::StoreToCloud() {
    const std::vector<std::string> tokens = tokenStorage->GetTokensForAuthentication();
    // An empty local list never overwrites the backup, which may be all that is left of the
    // account.
    if (tokens.empty() || restorePending)
        return;
    CloudStore& cloud = Phone::Current().cloudStore;
    const std::string text = nlohmann::json{{"AuthTokens", tokens}}.dump();
    if (cloud.Get(CloudKey()) == text)
        return LogUtil::Log("Data was already backed up correctly. Doing nothing.");
    cloud.Set(CloudKey(), text);
    cloud.Synchronize();
    LogUtil::Log("Data backed up to iCloud.");
}

void UserDataSyncICloud::WARNING_ResetICloudBackup() {
    Phone::Current().cloudStore.Set(CloudKey(), "");
    Phone::Current().cloudStore.Synchronize();
}

}
