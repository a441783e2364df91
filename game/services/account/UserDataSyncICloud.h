#pragma once
#include "engine/core/Container.h"
#include "game/foundation/storage/LocalDataResetter.h"

namespace kivo {

class AuthTokenStorage;
class MainServerConnection;

// On iPhones a copy of the tokens follows the player to the next installation. The device's own always win.
class UserDataSyncICloud : public Initializable, public OutsideData, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;
    void WARNING_ResetICloudBackup();
    void Erase() override { WARNING_ResetICloudBackup(); }

    static std::string CloudKey();

private:
    void LoadFromCloud();
    void Process(const std::vector<std::string>& cloudTokens);
    void StoreToCloud();

    AuthTokenStorage* tokenStorage = nullptr;
    MainServerConnection* mainServer = nullptr;
    bool restorePending = false; // the guest who logs in meanwhile must not replace the copy
};

}
