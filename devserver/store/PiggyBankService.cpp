/*
 * Keeps each player's piggy bank and the secret prize that may follow when it is broken. Matches
 * fill it through FillPiggy, which also tells a connected game. A sale breaks it through the piggy
 * seller, or recognizes a premium piggy, and HideSecretPrize then notes the amount if the prize
 * event is running. The prize is paid when the game asks for it, when the next piggy is bought, or
 * when the event ends, whichever comes first. PiggySavings carries the state between these steps.
 */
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

// The limit covers the whole piggy, base included, so a player can save at most 475,000 himself.
constexpr std::int64_t piggyBaseCoins = 25'000, piggyCoinLimit = 500'000;
constexpr double largestPiggyExtra = 0.15; // as the game mode's offer promises

struct PiggySavings {
    // Without the base coins, which DescribePiggy adds.
    std::int64_t earned = 0;
    std::int64_t lastPaid = 0; // by a piggy whose secret prize is still to come
    // The largest payout so far, from which FullestPremiumPiggy reckons the next offers.
    std::int64_t mostPaid = 0;
    // Stays after paying, so that a repeated question gets the same number.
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

// Pays out and empties the piggy. With 75,000 earned there are 100,000 inside, and an extra of
// 0.125 pays 112,500.
std::int64_t BreakPiggy(Player& player, double extra) {
    const std::int64_t inside = DescribePiggy(player).PiggyBankTotalCoins;
    const auto paid = static_cast<std::int64_t>((extra + 1) * inside); // cut as the offers cut it
    ChangeCoins(player, paid, DataMainServer::CoinChangeReason::BROKE_PIGGYBANK);
    // Takes the base along as well, which would leave less than nothing; FillPiggy stops at 0. The
    // amount must be read before this line.
    FillPiggy(player, -inside);
    std::int64_t& most = player.Get<PiggySavings>().mostPaid;
    most = std::max(most, paid);
    return paid;
}

// A fifth of what the piggy really paid, once.
void PaySecretPrize(Player& player) {
    auto& savings = player.Get<PiggySavings>();
    if (savings.lastPaid == 0)
        return;
    // The exchange clears lastPaid in the same step, so a second call returns early and leaves the
    // prize as it was. From 100,000 paid, the prize is 20,000.
    savings.lastSecretPrize = std::exchange(savings.lastPaid, 0) / 5;
    ChangeCoins(player, savings.lastSecretPrize, DataMainServer::CoinChangeReason::PIGGY_SECRET_EVENT);
}

// The moment of the payment decides whether there is a prize. The game asks for it some seconds later, when the piggy
// has burst.
void HideSecretPrize(Player& player, std::int64_t paid) {
    // Must come first, because the lines below overwrite the amount this prize is reckoned from.
    PaySecretPrize(player); // of an earlier piggy, whose burst nobody saw
    const bool isRunning{RunningEvent(player.world, player, GameEventId::PIGGY_SECRET_PRIZE)};
    auto& savings = player.Get<PiggySavings>();
    savings.lastPaid = isRunning ? paid : 0;
    // Otherwise GetReward would report the earlier prize for a piggy that has none.
    savings.lastSecretPrize = 0;
}

// From now on no game asks any more.
const WhenEventEnds secretsEnd([](World& world, const GameEvent& event) {
    if (event.EventId == GameEventId::PIGGY_SECRET_PRIZE)
        for (const auto& player : world.Players())
            PaySecretPrize(*player);
});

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
        // Neither an extra nor a secret prize follows from this.
        BreakPiggy(GetPlayer(), 0);
        return {};
    }
    piggy::DEBUG_AddPiggyBankCoinsRes
    DEBUG_AddPiggyBankCoins(const piggy::DEBUG_AddPiggyBankCoinsReq& request) override {
        // Can only add, never take. FillPiggy then cuts the sum to the room that is left.
        FillPiggy(GetPlayer(), std::clamp<std::int64_t>(request.CoinsAmount, 0, piggyCoinLimit));
        return {};
    }
};

// Who has lost the answer gets it again.
class SecretPiggyPrize : public Service<DevServer::MainServer::PiggySecretPrizeEventServiceHandler> {
    DataMainServer::PiggySecretPrizeEvent::GetRewardRes
    GetReward(const DataMainServer::PiggySecretPrizeEvent::GetRewardReq&) override {
        // Pays on the first request only; later ones just read the stored prize, which is 0 if
        // there was none.
        PaySecretPrize(GetPlayer());
        DataMainServer::PiggySecretPrizeEvent::GetRewardRes prize;
        prize.Coins = GetPlayer().Get<PiggySavings>().lastSecretPrize;
        return prize;
    }
};

const MainService<PiggyBank> piggyBank;
const MainService<SecretPiggyPrize> secretPiggyPrize;

const Seller piggySeller([](Sale& sale) {
    const double asked = sale.extra.ExtraPiggyMultiplier;
    // Either the product breaks the piggy by itself or a declared content does. The extra that the
    // game asks for is cut to 0.15, so 0.5 becomes 0.15.
    if (sale.item.PiggyBankBreak || sale.declared.PiggyBreak) {
        sale.answer.PurchasedPiggyBankCoinAmount =
            BreakPiggy(sale.player, asked > 0 ? std::min(asked, largestPiggyExtra) : 0);
        HideSecretPrize(sale.player, sale.answer.PurchasedPiggyBankCoinAmount);
    } else if (sale.declared.Coins > 0 && sale.declared.Coins <= FullestPremiumPiggy(sale.buyer, sale.item.ItemId)) {
        // PayContents has already paid these coins, so only the secret prize is left to arrange.
        // The player's own piggy stays whole.
        HideSecretPrize(sale.player, sale.declared.Coins);
        // Whoever got it is offered the next, which is finer still.
        std::int64_t& most = sale.player.Get<PiggySavings>().mostPaid;
        most = std::max(most, sale.buyer.Get<PiggySavings>().mostPaid);
    }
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
    // Whoever hasn't broken a piggy yet has no premium ones, and neither do products outside the
    // table.
    const std::int64_t broken = player.Get<PiggySavings>().mostPaid;
    if (broken == 0 || !multipliers.contains(productId))
        return 0;
    const int multiplier = multipliers.at(productId);
    // After a payout of 100,000, tier5 may hold 200,000. Tier10 starts from the minimum of a
    // million instead and may hold 3,000,000.
    return multiplier * std::max<std::int64_t>(2 * broken, multiplier == 1 ? 100'000 : 1'000'000);
}

// Negative amounts take coins out. The result stays between 0 and 475,000: 470,000 plus 10,000
// gives 475,000, and the rest is lost.
void FillPiggy(Player& player, std::int64_t coins) {
    std::int64_t& earned = player.Get<PiggySavings>().earned;
    earned = std::clamp<std::int64_t>(earned + coins, 0, piggyCoinLimit - piggyBaseCoins);
    piggy::PiggyBankInfoChangedEvt changed;
    changed.Info = DescribePiggy(player);
    // A player without a connection gets the new state at his next log-in.
    if (PiggyBank* service = Online<PiggyBank>(&player))
        service->PushPiggyBankInfoChanged(changed);
}

}
