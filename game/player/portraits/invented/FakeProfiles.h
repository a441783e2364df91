#pragma once
#include "engine/core/Container.h"
#include "protocol/records/UserService.h"

// The server knows nothing of made-up players, so their profiles are made up too.
namespace kivo {

class NetworkGameDataProvider;

// In the menu: the same player always has the same past.
class MainMenuFakeProfile {
public:
    Shared<DataMainServer::User::GetProfileInfoRes> GetProfileData(const Shared<DataMainServer::UserRep>& userRep);

private:
    std::map<std::uint32_t, Shared<DataMainServer::User::GetProfileInfoRes>> _cacheResultMap;
};

// At the table: of this game's opponent. None without one.
class GameFakeProfileDataStorage {
public:
    void Inject(Container& c);
    Shared<DataMainServer::User::GetProfileInfoRes> GetProfileData();

private:
    NetworkGameDataProvider* gameDataProvider = nullptr;
    Shared<DataMainServer::User::GetProfileInfoRes> generatedData;
};

}
