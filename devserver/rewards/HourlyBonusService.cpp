/*
 * Pays a bonus that goes round in five stages: four pay coins, the last is a spin of the wheel.
 * HourlyBonusOf turns the stored stage into what the game is told, and both claims consult it
 * before they pay. A successful claim calls Advance, which starts the wait for the next stage
 * through SetHourlyBonus. The level behind the amount is stored when the game is told of the
 * bonus, so a claim pays what was announced.
 */
#include "protocol/server/HourlyBonusService.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/accounts/UserService.h"
#include "devserver/collections/Charges.h"
#include "devserver/rewards/HourlyBonusService.h"
#include "devserver/rewards/RewardGames.h"

namespace kivo::devserver {

namespace hourly = DataMainServer::HourlyBonus;

namespace {

// The wait before a stage, and what it pays. The last is the wheel.
constexpr struct {
    // Stage 1 opens 5 minutes after stage 0 was claimed and pays 300 coins and 4 charges. The
    // wheel has zeros because its prize comes from SpinFreeWheel.
    int minutes, coins, charges;
} bonusStages[] = {{60, 250, 0}, {5, 300, 4}, {15, 400, 6}, {30, 500, 10}, {60, 0, 0}};
constexpr int wheelStage = std::ssize(bonusStages) - 1;

struct BonusStage {
    int stage = 0;
    std::int64_t opens = 0;
    int level = 1; // the player's, when the game was told what the stage pays
    KIVO_KEPT(BonusStage, stage, opens, level)
};

class HourlyBonus : public Service<DevServer::MainServer::HourlyBonusServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override { answer.HourlyBonusInfo = Announce(); }

    hourly::HourlyBonusInfo Announce() const {
        // Must come before HourlyBonusOf, which reckons the coins with the stored level.
        GetPlayer().Get<BonusStage>().level = GetPlayer().rep.Level;
        return HourlyBonusOf(GetPlayer());
    }

    hourly::GetBonusInfoRes GetBonusInfo(const hourly::GetBonusInfoReq&) override {
        hourly::GetBonusInfoRes answer;
        answer.BonusInfo = Announce();
        return answer;
    }

    hourly::ClaimBonusRes ClaimBonus(const hourly::ClaimBonusReq& request) override {
        const double multiplier = request.BonusMultiplier;
        // Written as a negation so that NaN, which fails every comparison, is refused too.
        if (!(multiplier >= 1 && multiplier <= 10))
            throw std::invalid_argument("a bonus counts from once to ten times");
        Player& player = GetPlayer();
        // Not Announce, which would store the present level and so change the amount if the player
        // has risen since.
        const hourly::HourlyBonusInfo info = HourlyBonusOf(player);
        hourly::ClaimBonusRes answer;
        // The wheel has its own claim. Here it would pay nothing and the spin would be skipped.
        if (info.CanClaimNow && info.CurrentStage < wheelStage) {
            using Reason = DataMainServer::CoinChangeReason;
            // The casts drop fractions: 10 charges times 1.25 become 12.
            answer.ClaimedRewardCoins = static_cast<std::int64_t>(info.ClaimRewardCoins * multiplier);
            answer.ClaimedDiceCharges = static_cast<int>(info.ClaimRewardDiceCharges * multiplier);
            // Moves on before paying, so a payment that throws can't leave the stage open for a
            // second claim. The amounts were already taken from the old stage.
            Advance();
            ChangeCoins(player, answer.ClaimedRewardCoins,
                        multiplier > 1 ? Reason::HOURLY_BONUS_REWARD_MULTIPLIED : Reason::HOURLY_BONUS_REWARD);
            answer.ClaimedDiceChargesAfterFreeLimit = GiveFreeCharges(player, answer.ClaimedDiceCharges);
        } else
            answer.Result = hourly::ClaimBonusResult::NOT_READY_YET;
        // Read anew: after a claim this describes the next stage and its wait, after a refusal the
        // one still awaited.
        answer.BonusInfo = HourlyBonusOf(player);
        return answer;
    }

    hourly::ClaimFinalSpinTheWheelRes
    ClaimFinalSpinTheWheel(const hourly::ClaimFinalSpinTheWheelReq& request) override {
        Player& player = GetPlayer();
        const hourly::HourlyBonusInfo info = HourlyBonusOf(player);
        hourly::ClaimFinalSpinTheWheelRes answer;
        if (info.CanClaimNow && info.CurrentStage == wheelStage) {
            // Here the prize comes before Advance, so if the spin throws, the wheel can still be
            // claimed.
            const SpunPrize prize = SpinFreeWheel(GetWorld(), player, request.RewardMultiplier, true);
            answer.ChosenBaseRewardCoins = prize.base;
            answer.ClaimedRewardCoins = prize.paid;
            Advance();
        } else
            answer.Result = hourly::ClaimBonusResult::NOT_READY_YET;
        answer.BonusInfo = HourlyBonusOf(player);
        answer.SpinTheWheelUserInfo = WheelsOf(player);
        return answer;
    }

    hourly::GetSpinTheWheelEarningsListRes
    GetSpinTheWheelEarningsList(const hourly::GetSpinTheWheelEarningsListReq&) override {
        hourly::GetSpinTheWheelEarningsListRes answer;
        answer.EarningsList = FreeWheelPrizes();
        return answer;
    }

    void Advance() const {
        // After the wheel, (4 + 1) % 5 leads back to stage 0 and its wait of an hour.
        const int next = (GetPlayer().Get<BonusStage>().stage + 1) % std::ssize(bonusStages);
        SetHourlyBonus(GetPlayer(), next, bonusStages[next].minutes * 60);
    }
};

const MainService<HourlyBonus> hourlyBonus;

const Page bonusStagePage("/debug/bonus", "everybody's hourly bonus: ?stage=4 (the wheel)&seconds=0 until it opens",
                          [](World& world, const HttpRequest& request) {
                              for (const auto& player : world.Players()) {
                                  // Without a stage in the query, each player keeps their own.
                                  const double stage = QueryNumber(request, "stage", player->Get<BonusStage>().stage);
                                  SetHourlyBonus(*player, static_cast<int>(stage), QueryNumber(request, "seconds", 0));
                                  // Dropped after the change, so that the next log-in announces
                                  // the new stage.
                                  if (player->client) // only a log-in tells the game
                                      player->client->Drop();
                              }
                          });

}

hourly::HourlyBonusInfo HourlyBonusOf(Player& player) {
    BonusStage& mine = player.Get<BonusStage>();
    const auto& stage = bonusStages[mine.stage];
    World::BringWithin(stage.minutes * 60, mine.opens);
    hourly::HourlyBonusInfo info;
    info.CanClaimNow = mine.opens <= World::UtcTicks(1); // a second's grace for a clock that is ahead
    info.CurrentStage = mine.stage;
    info.ClaimTimeUTCTicks = mine.opens;
    // Each level above the first adds a tenth: at level 6, stage 1 pays 300 * 15 / 10 = 450. The
    // coins in the table are multiples of 10, so nothing is lost in the division; another amount
    // could be rounded down.
    info.ClaimRewardCoins = stage.coins * (10 + std::max(0, mine.level - 1)) / 10;
    info.ClaimRewardDiceCharges = stage.charges;
    info.CurrentStageTotalTimeSeconds = stage.minutes * 60;
    info.FinalStageId = wheelStage;
    return info;
}

void SetHourlyBonus(Player& player, int stage, double secondsUntilOpen) {
    // HourlyBonusOf uses the stage as an index without checking it, so it is clamped here: 9
    // becomes 4 and -1 becomes 0. The level is renewed as well, so the new stage pays by the
    // present one.
    player.Get<BonusStage>() = {std::clamp(stage, 0, wheelStage), World::UtcTicks(secondsUntilOpen), player.rep.Level};
}

}
