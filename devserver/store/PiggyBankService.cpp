#include "protocol/server/PiggyBankService.h"

#include "devserver/Client.h"
#include "devserver/accounts/UserService.h"
#include "devserver/events/GameEventsService.h"
#include "devserver/store/PiggyBankService.h"
#include "devserver/store/Products.h"
#include "devserver/tables/Tables.h"
#include "protocol/server/PiggySecretPrizeEventService.h"

namespace kivo::devserver {

namespace {

namespace piggy = DataMainServer::PiggyBank;

constexpr std::int64_t piggyBaseCoins = 25'000, piggyCoinLimit = 500'000;
constexpr double largestPiggyExtra = 0.15; // as the game mode's offer promises

struct PiggySavings {
    std::int64_t earned = 0;
    std::int64_t lastPaid = 0; // by a piggy whose secret prize wasn't asked for yet
    std::int64_t mostPaid = 0;
    std::int64_t lastSecretPrize = 0;
    KIVO_KEPT(PiggySavings, earned, lastPaid, mostPaid, lastSecretPrize)
};

piggy::PiggyBankInfo DescribePiggy(Player& player) {
    piggy::PiggyBankInfo info;
    info.PiggyBankUserEarnedCoins = player.Get<PiggySavings>().earned;
    info.PiggyBankBaseCoins = piggyBaseCoins;
    info.PiggyBankTotalCoins = piggyBaseCoins + info.PiggyBankUserEarnedCoins;
    return info;
}

std::int64_t BreakPiggy(Player& player, double extra) {
    const std::int64_t inside = DescribePiggy(player).PiggyBankTotalCoins;
    const auto paid = static_cast<std::int64_t>((extra + 1) * inside); // cut as the offers cut it
    ChangeCoins(player, paid, DataMainServer::CoinChangeReason::BROKE_PIGGYBANK);
    FillPiggy(player, -inside);
    auto& savings = player.Get<PiggySavings>();
    savings.mostPaid = std::max(savings.mostPaid, paid);
    return savings.lastPaid = paid;
}

class PiggyBank : public Service<DevServer::MainServer::PiggyBankServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.PiggyBankInfo = DescribePiggy(GetPlayer());
        answer.PiggyCoinLimit = piggyCoinLimit;
    }
    piggy::GetPiggyBankDataRes GetPiggyBankData(const piggy::GetPiggyBankDataReq&) override {
        piggy::GetPiggyBankDataRes answer;
        answer.Info = DescribePiggy(GetPlayer());
        return answer;
    }
    piggy::DEBUG_BreakPiggyBankRes DEBUG_BreakPiggyBank(const piggy::DEBUG_BreakPiggyBankReq&) override {
        BreakPiggy(GetPlayer(), 0);
        return {};
    }
    piggy::DEBUG_AddPiggyBankCoinsRes
    DEBUG_AddPiggyBankCoins(const piggy::DEBUG_AddPiggyBankCoinsReq& request) override {
        FillPiggy(GetPlayer(), std::clamp<std::int64_t>(request.CoinsAmount, 0, piggyCoinLimit));
        return {};
    }
};

// A fifth of what the piggy really paid, once; who has lost the answer gets it again.
class SecretPiggyPrize : public Service<DevServer::MainServer::PiggySecretPrizeEventServiceHandler> {
    DataMainServer::PiggySecretPrizeEvent::GetRewardRes
    GetReward(const DataMainServer::PiggySecretPrizeEvent::GetRewardReq&) override {
        Player& player = GetPlayer();
        auto& savings = player.Get<PiggySavings>();
        if (const std::int64_t paid = std::exchange(savings.lastPaid, 0); paid > 0) {
            const bool isRunning{RunningEvent(GetWorld(), player, GameEventId::PIGGY_SECRET_PRIZE)};
            savings.lastSecretPrize = isRunning ? paid / 5 : 0;
            if (savings.lastSecretPrize > 0)
                ChangeCoins(player, savings.lastSecretPrize, DataMainServer::CoinChangeReason::PIGGY_SECRET_EVENT);
        }
        DataMainServer::PiggySecretPrizeEvent::GetRewardRes prize;
        prize.Coins = savings.lastSecretPrize;
        return prize;
    }
};

const MainService<PiggyBank> piggyBank;
const MainService<SecretPiggyPrize> secretPiggyPrize;

const Seller piggySeller([](Sale& sale) {
    const double asked = sale.extra.ExtraPiggyMultiplier;
    if (sale.item.PiggyBankBreak || sale.declared.PiggyBreak)
        sale.answer.PurchasedPiggyBankCoinAmount =
            BreakPiggy(sale.player, asked > 0 ? std::min(asked, largestPiggyExtra) : 0);
    else if (sale.declared.Coins > 0 && sale.declared.Coins <= FullestPremiumPiggy(sale.player, sale.item.ItemId))
        sale.player.Get<PiggySavings>().lastPaid = sale.declared.Coins;
});

const AfterMatch matchesFillPiggies([](World&, const MatchReport& report) {
    for (const int seat : {0, 1})
        if (Player* player = report.request.players[seat])
            FillPiggy(*player, PiggyShare(report.request.bet, seat == report.winner));
});

}

// The game doubles what the broken piggy held; where it has lost track, it goes on from a million.
std::int64_t FullestPremiumPiggy(Player& player, const std::string& productId) {
    static const std::map<std::string, int> multipliers = {{"pelrando.personalized.tier5", 1},
                                                           {"pelrando.personalized.tier10", 3},
                                                           {"pelrando.personalized.tier20", 7},
                                                           {"pelrando.personalized.tier50", 20}};
    const std::int64_t broken = player.Get<PiggySavings>().mostPaid;
    if (broken == 0 || !multipliers.contains(productId))
        return 0;
    const int multiplier = multipliers.at(productId);
    return multiplier * std::max<std::int64_t>(2 * broken, multiplier == 1 ? 100'000 : 1'000'000);
}

void FillPiggy(Player& player, std::int64_t coins) {
    std::int64_t& earned = player.Get<PiggySavings>().earned;
    earned = std::clamp<std::int64_t>(earned + coins, 0, piggyCoinLimit - piggyBaseCoins);
    piggy::PiggyBankInfoChangedEvt changed;
    changed.Info = DescribePiggy(player);
    if (PiggyBank* service = Online<PiggyBank>(&player))
        service->PushPiggyBankInfoChanged(changed);
}

}
