#pragma once
#include "engine/core/Container.h"
#include "game/net/Neighbours.h"
#include "protocol/records/shared/User.h"

namespace kivo {

class MainServerConnection;

using DataMainServer::UserRep;
using UserRepRef = Shared<UserRep>;

// The record of the player who is logged in. Every reader holds the same object; take a deep copy to try changes on.
// The setters change it here only: whoever calls them has told the server.
class UserRepStorage : public ILocalUser {
public:
    static constexpr char NameChangesKey[] = "NAME_CHANGES_COUNT_PREFS_KEYS"; // how many the player made on this device

    const UserRepRef& UserRepData() const { return userRep; } // none before the first log-in
    std::string UserId() const override;                      // empty until then

    void SetUserRepData(UserRepRef newUserRep);
    void SaveNewAvatar(std::string avatar); // a drawn avatar replaces any picture
    void SwitchToPictureUrl(std::string pictureUrl);
    void SaveNewAvatarFrame(int avatarFrameId);
    void SaveNewFlag(std::string countryCode);
    void SaveNewName(std::string name);

    Event<> OnUserRepChanged;   // a log-in brought a record
    Event<> OnUserStatsChanged; // the server changed coins or level
    Event<> OnUserDataChanged;  // the player changed name, flag or looks
    void TriggerUserChanged() const { OnUserRepChanged.Raise(); }
    void TriggerStatsChanged() const { OnUserStatsChanged.Raise(); }
    void TriggerUserDataChanged() const { OnUserDataChanged.Raise(); }

    void Inject(Container& c);

private:
    UserRepRef userRep;
};

}
