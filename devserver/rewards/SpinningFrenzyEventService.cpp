/*
 * Turns spins made during the spinning frenzy event into points, and full bars of points into dice
 * or coins. The wheels book what a spin earned as owed through OweFrenzyPoints, the game reports
 * it with AddPoints, and ClaimDice or ClaimCoins then spends a bar through EmptyBar. When the
 * event ends, frenzyEnds pays out the bars that are left. All of them share the player's
 * FrenzyProgress, which FrenzyOf starts afresh for a new event.
 */
#include "protocol/server/SpinningFrenzyEventService.h"

#include "devserver/Service.h"
#include "devserver/accounts/UserService.h"
#include "devserver/collections/Items.h"
#include "devserver/events/GameEventsService.h"
#include "devserver/rewards/RewardGames.h"

namespace kivo::devserver {

namespace frenzy = DataMainServer::SpinningFrenzyEvent;

namespace {

constexpr int fullBar = 100, coinsInsteadOfDice = 25'000;
// By position in the wheel's list of prizes. With the chances there, a free spin brings about 14
// points, so some seven of them fill a bar.
constexpr int freeWheelPoints[] = {10, 15, 10, 20, 15, 25, 50};
// Paid wheels from these tiers on carry a multiple of them.
constexpr struct { int tier, times; } paidWheelPoints[] = {{0, 2}, {2, 3}, {4, 4}};

// Builds the lists shown to the game. OweFrenzyPoints multiplies the same numbers, and the two
// must agree, or AddPoints would refuse what the game reports.
std::vector<int> FrenzyPointsTimes(int times) {
    std::vector<int> points;
    for (const int each : freeWheelPoints)
        points.push_back(each * times);
    return points;
}

struct FrenzyProgress {
    std::string event;
    int points = 0, claims = 0, owed = 0; // spun, and not yet reported by the game
    KIVO_KEPT(FrenzyProgress, event, points, claims, owed)
};

FrenzyProgress& FrenzyOf(World& world, Player& player) {
    auto& mine = player.Get<FrenzyProgress>();
    // Points, claims and owed points of an earlier event fall to zero here. While no event runs,
    // the old record is returned unchanged.
    if (const auto event = RunningEvent(world, GameEventId::SPINNING_FRENZY); event && event->Guid != mine.event)
        mine = {.event = event->Guid};
    return mine;
}

// The one that a full bar gives, as the game chooses it; none for who has them all.
const CatalogueItem* NextFrenzyDice(Player& player) {
    const CatalogueItem* next = nullptr;
    // The lowest tier wins, and among equals the first in the catalogue, because only a strictly
    // lower tier replaces the choice.
    for (const CatalogueItem& item : Catalogue())
        if (item.collection == "Dice" && item.drops && !Owns(player, "Dice", item.id) &&
            (!next || item.tier < next->tier))
            next = &item;
    return next;
}

class SpinningFrenzy : public Service<DevServer::MainServer::SpinningFrenzyEventServiceHandler> {
    frenzy::GetStateInfoRes GetStateInfo(const frenzy::GetStateInfoReq&) override {
        frenzy::GetStateInfoRes answer;
        auto& info = answer.EventInfo.Edit();
        info.CoinsIfAllDiceUnlocked = coinsInsteadOfDice;
        info.MaxPoints = fullBar;
        info.RewardPointsNormalSpin = FrenzyPointsTimes(1);
        info.DefaultRewardPointsDeluxeSpin = FrenzyPointsTimes(1);
        for (const auto& step : paidWheelPoints) {
            frenzy::RewardPointsWithMinWheelTier entry;
            entry.MinTier = step.tier;
            entry.RewardPoints = FrenzyPointsTimes(step.times);
            info.RewardPointsDeluxeSpinWithMinTiers.push_back(entry);
        }
        return WithState(answer);
    }

    frenzy::AddPointsRes AddPoints(const frenzy::AddPointsReq& request) override {
        frenzy::AddPointsRes answer;
        answer.Result = frenzy::AddPointsResult::EVENT_NOT_ACTIVE;
        if (RunningEvent(GetWorld(), GetPlayer(), GameEventId::SPINNING_FRENZY)) {
            // Nothing beyond what the wheels have booked is accepted. With 30 owed, a report of 20
            // leaves 10 for a later one.
            if (request.Points < 1 || request.Points > Mine().owed)
                throw std::invalid_argument("no wheel has given these points");
            Mine().owed -= request.Points;
            Mine().points += request.Points;
            answer.Result = frenzy::AddPointsResult::SUCCESS;
        }
        return WithState(answer);
    }

    frenzy::SetPointsRes DEBUG_SetPoints(const frenzy::SetPointsReq& request) override {
        // Leaves room for up to 100 full bars, so that several claims in a row can be tried.
        Mine().points = std::clamp<int>(request.Points, 0, 100 * fullBar);
        return WithState(frenzy::SetPointsRes());
    }

    frenzy::ClaimDiceRes ClaimDice(const frenzy::ClaimDiceReq& request) override {
        if (!ItemOf("Dice", request.DiceId).drops)
            throw std::invalid_argument("these dice can't be won here");
        frenzy::ClaimDiceRes answer;
        // Ownership is asked first because EmptyBar already spends the points: dice that the
        // player has must not cost a bar.
        answer.Result =
            Owns(GetPlayer(), "Dice", request.DiceId) ? frenzy::ClaimResult::DICE_ALREADY_UNLOCKED : EmptyBar();
        if (answer.Result == frenzy::ClaimResult::SUCCESS)
            GivePieces(GetPlayer(), "Dice", request.DiceId);
        return WithState(answer);
    }

    frenzy::ClaimCoinsRes ClaimCoins(const frenzy::ClaimCoinsReq&) override {
        // Coins are only for players who own all the dice that drop.
        if (NextFrenzyDice(GetPlayer()))
            throw std::runtime_error("there are still dice to win");
        frenzy::ClaimCoinsRes answer;
        answer.Result = EmptyBar();
        if (answer.Result == frenzy::ClaimResult::SUCCESS) {
            answer.ClaimedCoins = coinsInsteadOfDice;
            ChangeCoins(GetPlayer(), coinsInsteadOfDice, DataMainServer::CoinChangeReason::GAMEEVENT_BONUS_REWARD);
        }
        return WithState(answer);
    }

    frenzy::ClaimResult EmptyBar() const {
        if (Mine().points < fullBar)
            return frenzy::ClaimResult::NOT_ENOUGH_POINTS;
        // What exceeds the bar is kept: 130 points become 30.
        Mine().points -= fullBar;
        ++Mine().claims;
        return frenzy::ClaimResult::SUCCESS;
    }

    FrenzyProgress& Mine() const { return FrenzyOf(GetWorld(), GetPlayer()); }

    template <class Answer> Answer WithState(Answer answer) const {
        // Read when the answer is finished, so callers must make their changes before they call
        // this.
        answer.UserState.Edit().Points = Mine().points;
        answer.UserState->ClaimRewardCount = Mine().claims;
        return answer;
    }
};

const MainService<SpinningFrenzy> spinningFrenzy;

// The game claims one bar with each spin; those that are full at the end, also by points that it hasn't reported yet,
// are paid all the same.
const WhenEventEnds frenzyEnds([](World& world, const GameEvent& event) {
    for (const auto& player : world.Players()) {
        // Read directly, since FrenzyOf would replace the record if another frenzy were already
        // running, and the unpaid points with it.
        auto& mine = player->Get<FrenzyProgress>();
        if (mine.event != event.Guid)
            continue;
        // With 80 points and 150 owed, the sum of 230 pays two bars and leaves 30. The exchange
        // empties owed, so it can't be counted again. The next dice are looked up for each bar, so
        // one bar may give the last dice and the following one coins.
        for (mine.points += std::exchange(mine.owed, 0); mine.points >= fullBar; mine.points -= fullBar) {
            ++mine.claims;
            if (const CatalogueItem* dice = NextFrenzyDice(*player))
                GivePieces(*player, "Dice", dice->id);
            else
                ChangeCoins(*player, coinsInsteadOfDice, DataMainServer::CoinChangeReason::GAMEEVENT_BONUS_REWARD);
        }
    }
});

}

void OweFrenzyPoints(World& world, Player& player, int slot, std::optional<int> paidTier) {
    int times = 1;
    // The steps rise by tier and the last match stays: tier 3 counts three times, tier 5 four
    // times, and a wheel without a tier once. Slot 6 on a tier 4 wheel thus owes 50 * 4 = 200
    // points, two bars.
    for (const auto& step : paidWheelPoints)
        if (paidTier && *paidTier >= step.tier)
            times = step.times;
    if (RunningEvent(world, player, GameEventId::SPINNING_FRENZY))
        FrenzyOf(world, player).owed += freeWheelPoints[slot % std::size(freeWheelPoints)] * times;
}

}
