// What the store gives away: the reward of the period, coins for an advert, gift codes.
#include "devserver/Service.h"
#include "devserver/World.h"
#include "devserver/accounts/UserService.h"
#include "devserver/collections/Charges.h"
#include "protocol/server/CoinPromoCodesService.h"
#include "protocol/server/FreeCoinsService.h"
#include "protocol/server/FreeRewardsService.h"

namespace kivo::devserver {

namespace {

namespace freeRewards = DataMainServer::FreeRewards;
namespace freeCoins = DataMainServer::FreeCoins;
namespace codes = DataMainServer::CoinPromoCodes;

// One day, 864'000'000'000 ticks. Periods are counted from tick zero, so they change at the same
// moment for every player.
constexpr std::int64_t freeRewardPeriod = 24 * 3600 * 10'000'000ll; // ticks
constexpr std::int64_t coinsForAnAdvert = 100;
constexpr std::size_t advertsOfADay = 48; // the game allows fewer, by its own clock

// What one player has taken, shared by the three services below and kept with the player.
struct FreeCoinsTaken {
    // The number of the period last claimed, as Period() counts them; 0 stands for none.
    std::int64_t claimedPeriod = 0;
    // The one token that may still be paid; 0 means that none is open.
    std::int64_t openToken = 0;
    std::map<std::int64_t, std::int64_t> paidTokens; // of the last day, and when
    std::set<std::string> usedCodes;
    KIVO_KEPT(FreeCoinsTaken, claimedPeriod, openToken, paidTokens, usedCodes)
};

class FreeRewards : public Service<DevServer::MainServer::FreeRewardsServiceHandler> {
    static std::int64_t Period() { return World::UtcTicks() / freeRewardPeriod; }

    // Although const, this can correct the player's stored claimedPeriod.
    freeRewards::FreeRewardsInfo Describe() const {
        static constexpr std::pair<std::int64_t, int> inTurn[] = {{300, 2}, {500, 3}, {400, 5}}; // coins, charges
        std::int64_t& claimed = GetPlayer().Get<FreeCoinsTaken>().claimedPeriod;
        // A period from the future becomes the present one, which then counts as claimed; the next
        // period can be claimed as usual.
        claimed = std::min(claimed, Period()); // the machine's clock may have been ahead
        freeRewards::FreeRewardsInfo info;
        info.CanClaim = claimed != Period();
        info.ResetTimeUTCTicks = World::EndOfCurrent(freeRewardPeriod);
        // The rewards take turns by the period's number. Period 20'000 leaves 2 when divided by 3,
        // so it gives 400 coins and 5 charges, and the next one gives 300 and 2.
        std::tie(info.CurrentCoins, info.CurrentCharges) = inTurn[Period() % 3];
        std::tie(info.NextCoins, info.NextCharges) = inTurn[(Period() + 1) % 3];
        info.NextWatchRewardedAdCoins = coinsForAnAdvert;
        return info;
    }

    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override { answer.FreeRewardsInfo = Describe(); }

    // Asked twice, it gives nothing and tells how things stand.
    freeRewards::ClaimFreeRewardRes ClaimFreeReward(const freeRewards::ClaimFreeRewardReq&) override {
        freeRewards::ClaimFreeRewardRes answer;
        if (const freeRewards::FreeRewardsInfo due = Describe(); due.CanClaim) {
            // The mark has to be set before Describe runs again below, so that the answer shows
            // the reward as taken.
            GetPlayer().Get<FreeCoinsTaken>().claimedPeriod = Period();
            answer.EarnedCoins = due.CurrentCoins;
            answer.EarnedCharges = due.CurrentCharges;
            answer.ClaimedDiceChargesAfterFreeLimit = GiveFreeCharges(GetPlayer(), due.CurrentCharges);
            ChangeCoins(GetPlayer(), due.CurrentCoins, DataMainServer::CoinChangeReason::FREE_REWARDS);
        }
        // Described afresh, since the claim above has changed CanClaim.
        answer.RewardsInfo = Describe();
        return answer;
    }

    freeRewards::DEBUG_ResetRewardRes DEBUG_ResetReward(const freeRewards::DEBUG_ResetRewardReq&) override {
        // Period 0 differs from the present one, so the reward can be claimed again at once.
        GetPlayer().Get<FreeCoinsTaken>().claimedPeriod = 0;
        freeRewards::DEBUG_ResetRewardRes answer;
        answer.RewardsInfo = Describe();
        return answer;
    }
};

// Pays for adverts in two steps: the game fetches a token, then hands it back after the advert.
// Only the token fetched last can be paid.
class AdvertCoins : public Service<DevServer::MainServer::FreeCoinsServiceHandler> {
    freeCoins::GenerateCoinTokenRes GenerateCoinToken(const freeCoins::GenerateCoinTokenReq&) override {
        freeCoins::GenerateCoinTokenRes answer;
        // A new token replaces an open one that was not used. The range starts at 1 because 0
        // means that no token is open.
        answer.RandomToken = GetPlayer().Get<FreeCoinsTaken>().openToken = GetWorld().Number(1, INT32_MAX);
        return answer;
    }

    // A token whose answer was lost is answered again, and paid once.
    freeCoins::WatchedRewardedAdRes WatchedRewardedAd(const freeCoins::WatchedRewardedAdReq& request) override {
        auto& taken = GetPlayer().Get<FreeCoinsTaken>();
        for (auto& [token, time] : taken.paidTokens)
            World::BringWithin(0, time);
        // Drops payments older than a day. This makes the size of the map the number of adverts
        // paid in the last 24 hours, and it ends the time in which a repeated token is recognised.
        std::erase_if(taken.paidTokens, [](const auto& paid) { return paid.second < World::UtcTicks(-24 * 3600); });
        // The test against 0 keeps a request with token 0 from matching when none is open. At the
        // limit of 48 the token stays open and can be paid once older payments have dropped out.
        if (taken.openToken != 0 && request.RandomToken == taken.openToken && taken.paidTokens.size() < advertsOfADay) {
            // Closes the token and records it as paid in one step, before the coins are given, so
            // a repeat can't pay again.
            taken.paidTokens[std::exchange(taken.openToken, 0)] = World::UtcTicks();
            ChangeCoins(GetPlayer(), coinsForAnAdvert, DataMainServer::CoinChangeReason::WATCH_REWARDED_AD_REWARD);
        }
        freeCoins::WatchedRewardedAdRes answer;
        // Looks at the record and not at whether this call paid. If token 7 comes twice, the first
        // call pays 100; the second finds no open token but 7 among the paid ones, and answers 100
        // without touching the balance.
        answer.CoinsEarned = taken.paidTokens.contains(request.RandomToken) ? coinsForAnAdvert : 0;
        return answer;
    }
};

class GiftCodes : public Service<DevServer::MainServer::CoinPromoCodesServiceHandler> {
    codes::UsePromoCodeRes UsePromoCode(const codes::UsePromoCodeReq& request) override {
        static const std::map<std::string, std::int64_t> worth = {
            {"WELCOME", 5'000}, {"GIN", 25'000}, {"HIGHROLLER", 1'000'000}};
        std::string code;
        // Blanks are dropped and letters raised, so "high Roller" matches "HIGHROLLER". The
        // letters are unsigned because std::toupper is undefined for negative values other than
        // EOF.
        for (const unsigned char letter : request.PromoCode)
            if (letter != ' ')
                code += static_cast<char>(std::toupper(letter));
        codes::UsePromoCodeRes answer;
        // Unknown codes are turned away first and never enter usedCodes. For a known one, the
        // insertion both tests and records its use, so each code pays a player once. Success
        // leaves Result at its default.
        if (!worth.contains(code))
            answer.Result = codes::UsePromoCodeResult::INVALID_CODE;
        else if (!GetPlayer().Get<FreeCoinsTaken>().usedCodes.insert(code).second)
            answer.Result = codes::UsePromoCodeResult::ALREADY_USED;
        else
            ChangeCoins(GetPlayer(), answer.ClaimedCoins = worth.at(code),
                        DataMainServer::CoinChangeReason::COIN_PROMO_CODE);
        return answer;
    }
};

const MainService<FreeRewards> freeRewardsService;
const MainService<AdvertCoins> advertCoins;
const MainService<GiftCodes> giftCodes;

}

}
