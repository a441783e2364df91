#include "protocol/server/DebugService.h"

#include "devserver/Client.h"
#include "devserver/services/UserService.h"

namespace kivo::devserver {

using namespace DataMainServer::DebugService;

namespace {

class Debug : public Service<DevServer::MainServer::DebugServiceHandler> {
    AddCoinsRes DEBUG_AddCoins(const AddCoinsReq& request) override {
        ChangeCoins(GetPlayer(), request.CoinChangeAmount, DataMainServer::CoinChangeReason::ADMIN_MODIFICATION);
        return {};
    }
    AddLevelRes DEBUG_AddLevel(const AddLevelReq& request) override {
        Player& player = GetPlayer();
        player.xp.CurrentLevel = std::max(1, +request.LevelChangeAmount);
        player.xp.CurrentXP = 0;
        player.xp.XPNeededToLevelUp = 50 * player.xp.CurrentLevel;
        EarnXp(player, 0);
        return {};
    }
    AddXPRes DEBUG_AddXP(const AddXPReq& request) override {
        EarnXp(GetPlayer(), request.XPChangeAmount);
        return {};
    }
};

const MainService<Debug> debug;

}

}
