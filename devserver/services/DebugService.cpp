/*
 * Lets testers set or change their own coins, level, experience and hourly bonus, each request
 * passing a range check first so that a refused one changes nothing.
 */
#include "protocol/server/DebugService.h"

#include "devserver/Client.h"
#include "devserver/accounts/UserService.h"
#include "devserver/rewards/HourlyBonusService.h"

namespace kivo::devserver {

using namespace DataMainServer::DebugService;

namespace {

constexpr std::int64_t mostTestersCoins = 1'000'000'000'000'000;
constexpr int highestTestersLevel = 10'000, mostTestersXp = 100'000'000;

// Both ends belong to the range.
void CheckRange(std::int64_t amount, std::int64_t lowest, std::int64_t highest) {
    if (amount < lowest || amount > highest)
        throw std::runtime_error("the amount is out of range");
}

class Debug : public Service<DevServer::MainServer::DebugServiceHandler> {
    AddCoinsRes DEBUG_AddCoins(const AddCoinsReq& request) override {
        // Keeps the balance from 0 to mostTestersCoins, whatever it is now: with 500 coins, -500
        // is accepted and -501 throws.
        CheckRange(request.CoinChangeAmount, -GetPlayer().rep.Coins, mostTestersCoins - GetPlayer().rep.Coins);
        ChangeCoins(GetPlayer(), request.CoinChangeAmount, DataMainServer::CoinChangeReason::ADMIN_MODIFICATION);
        return {};
    }
    AddLevelRes DEBUG_AddLevel(const AddLevelReq& request) override {
        CheckRange(request.LevelChangeAmount, -highestTestersLevel, highestTestersLevel);
        GetPlayer().SetLevel(std::max(1, +request.LevelChangeAmount));
        EarnXp(GetPlayer(), 0); // tells the game
        return {};
    }
    SetHourlyBonusRes DEBUG_SetHourlyBonus(const SetHourlyBonusReq& request) override {
        CheckRange(request.BonusTier, 0, 100);
        SetHourlyBonus(GetPlayer(), request.BonusTier, 0);
        return {};
    }
    AddXPRes DEBUG_AddXP(const AddXPReq& request) override {
        // From the highest testers' level on, the upper limit drops to 0, and only an amount of 0
        // passes.
        CheckRange(request.XPChangeAmount, 0, GetPlayer().rep.Level < highestTestersLevel ? mostTestersXp : 0);
        EarnXp(GetPlayer(), request.XPChangeAmount);
        return {};
    }
};

const MainService<Debug> debug;

}

}
