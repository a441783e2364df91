/*
 * Holds the local player's record, replaced whole at each log-in and patched in between by server
 * events and the player's own edits. Each change is written first and announced afterwards, as a
 * change of user, of stats or of other data.
 */
#include "game/services/account/UserRepStorage.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "protocol/clients/UserService.h"

namespace kivo {

void UserRepStorage::Inject(Container& c) {
    auto* users = c.Get<MainServerConnection>()->UserService;
    users->OnCoinsChanged.Subscribe(this, [this](const DataMainServer::User::CoinsChangedEvt& event) {
        if (!userRep)
            return;
        // The event carries the new total, not a difference, so receiving it twice does no harm.
        userRep->Coins = event.CoinsAfter;
        TriggerStatsChanged();
    });
    users->OnEarnedXP.Subscribe(this, [this](const DataMainServer::User::EarnedXPEvt& event) {
        const int level = event.UserXPInfo->CurrentLevel;
        // Experience arrives more often than levels do: with the record at 7, an event that says 7
        // again stops here.
        if (!userRep || userRep->Level == level)
            return;
        userRep->Level = level;
        TriggerStatsChanged();
        Analytics::SetUserProperty("level", std::to_string(level));
    });
}

std::string UserRepStorage::UserId() const {
    return userRep ? std::string(userRep->UserId) : std::string();
}

void UserRepStorage::SetUserRepData(UserRepRef newUserRep) {
    userRep = std::move(newUserRep);
    TriggerUserChanged();
    TriggerStatsChanged(); // level and coins may have changed while the connection was lost
    Analytics::SetUserId(UserId());
}

void UserRepStorage::SaveNewAvatar(std::string avatar) {
    // This and the other Save methods use the record without a check, so they may be called only
    // once a log-in has set it.
    userRep->AvatarData = std::move(avatar);
    // The picture gives way to the avatar; SwitchToPictureUrl, in contrast, leaves the avatar data
    // in place.
    userRep->PictureURL = nullptr;
    TriggerUserDataChanged();
}

void UserRepStorage::SwitchToPictureUrl(std::string pictureUrl) {
    userRep->PictureURL = std::move(pictureUrl);
    TriggerUserDataChanged();
}

void UserRepStorage::SaveNewAvatarFrame(int avatarFrameId) {
    userRep->AvatarFrameId = avatarFrameId;
    TriggerUserDataChanged();
}

void UserRepStorage::SaveNewFlag(std::string countryCode) {
    userRep->CountryCode = std::move(countryCode);
    TriggerUserDataChanged();
}

void UserRepStorage::SaveNewName(std::string name) {
    userRep->Name = std::move(name);
    TriggerUserDataChanged();
}

}
