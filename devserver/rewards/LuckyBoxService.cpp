/*
 * Keeps each player's tickets for lucky boxes and pays out the coins when a box is opened. Tickets
 * come in through GiveLuckyBoxes, also when they are part of a reward, and ClaimLuckyBox uses up
 * one of them for a random prize. A tier is an index into boxTiers, from which the range, the
 * jackpot and the product's name are derived. LuckyInfoOf makes the player's summary for the
 * log-in, the answers and the pushed event.
 */
#include "protocol/server/LuckyBoxService.h"

#include "devserver/Client.h"
#include "devserver/Rewards.h"
#include "devserver/accounts/UserService.h"
#include "devserver/rewards/RewardGames.h"

namespace kivo::devserver {

namespace lucky = DataMainServer::LuckyBoxService;

namespace {

constexpr struct {
    int least, dollars;
} boxTiers[] = {{10'000, 1}, {22'000, 2}, {60'000, 5}, {130'000, 10}, {280'000, 20}, {750'000, 50}, {1'600'000, 100}};
constexpr double jackpotChance = 0.05;

// Tier 2 holds 60,000 to 120,000 coins and has a jackpot of 600,000. LuckyBoxProduct comes first
// because it throws for an unknown tier before the table is read.
lucky::LuckyBoxTier BoxOfTier(int tier) {
    lucky::LuckyBoxTier box;
    box.ProductId = LuckyBoxProduct(tier);
    box.MinCoins = boxTiers[tier].least;
    box.MaxCoins = boxTiers[tier].least * 2;
    box.JackpotCoins = boxTiers[tier].least * 10;
    return box;
}

struct LuckyTickets {
    // A tier whose tickets are used up stays here with a count of 0.
    std::map<int, int> byTier;
    // 0 means that no box has been opened yet; DidEverOpenedBox rests on this.
    std::int64_t lastBox = 0;
    int lastTier = 0;
    KIVO_KEPT(LuckyTickets, byTier, lastBox, lastTier)
};

lucky::UserLuckyBoxInfo LuckyInfoOf(Player& player) {
    const LuckyTickets& mine = player.Get<LuckyTickets>();
    lucky::UserLuckyBoxInfo info;
    info.TiersToTicketCountMap.Edit();
    for (const auto& [tier, count] : mine.byTier)
        info.TiersToTicketCountMap[tier] = count;
    info.LastBoxTimeTicks = mine.lastBox;
    info.LastBoxTier = mine.lastTier;
    info.DidEverOpenedBox = mine.lastBox != 0;
    return info;
}

class LuckyBoxes : public Service<DevServer::MainServer::LuckyBoxServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        // Added in the order of the table, so a box's place in the list is its tier.
        for (int tier = 0; tier < std::ssize(boxTiers); ++tier)
            answer.LuckyBoxInfo.Edit().TiersInfo.push_back(BoxOfTier(tier));
        answer.LuckyBoxInfo->UserInfo = LuckyInfoOf(GetPlayer());
    }

    lucky::ClaimLuckyBoxRes ClaimLuckyBox(const lucky::ClaimLuckyBoxReq& request) override {
        auto& mine = GetPlayer().Get<LuckyTickets>();
        const int tier = request.Tier;
        // contains comes first because [] would add an entry for whatever tier was asked for.
        // Tiers get in through GiveLuckyBoxes, which checks them, so BoxOfTier won't throw once
        // the ticket is taken.
        if (!mine.byTier.contains(tier) || mine.byTier[tier] < 1)
            throw std::runtime_error("no ticket for this box");
        --mine.byTier[tier];
        mine.lastBox = World::UtcTicks();
        mine.lastTier = tier;

        const lucky::LuckyBoxTier box = BoxOfTier(tier);
        lucky::ClaimLuckyBoxRes answer;
        auto& reward = answer.Reward.Edit();
        // Drawn in hundreds to give round sums: tier 0 draws between 100 and 200, for 10,000 to
        // 20,000 coins. It also makes the clover's percentage come out without a remainder.
        reward.BaseCoins = GetWorld().Number(box.MinCoins / 100, box.MaxCoins / 100) * 100;
        reward.CloverExtraCoins = request.FoundClover ? reward.BaseCoins * box.CloverBonusPercent / 100 : 0;
        // Without the debug flag, a jackpot needs the clover and then a chance of one in twenty.
        // It is added to the base: in tier 0, a forced one without the clover makes 15,000 into
        // 115,000.
        const bool jackpot = request.DEBUG_ForceJackpot || (request.FoundClover && GetWorld().Chance() < jackpotChance);
        reward.JackpotExtraCoins = jackpot ? static_cast<int>(box.JackpotCoins) : 0;
        reward.TotalCoins = reward.BaseCoins + reward.CloverExtraCoins + reward.JackpotExtraCoins;
        ChangeCoins(GetPlayer(), reward.TotalCoins, DataMainServer::CoinChangeReason::LUCKY_BOX_REWARD);
        answer.UserInfo = LuckyInfoOf(GetPlayer());
        return answer;
    }

    lucky::DEBUG_SetTierRes DEBUG_SetTier(const lucky::DEBUG_SetTierReq& request) override {
        // Changes the last tier alone: no ticket is given, and whether a box was ever opened stays
        // as it was.
        GetPlayer().Get<LuckyTickets>().lastTier = request.Tier;
        lucky::DEBUG_SetTierRes answer;
        answer.UserLuckyBoxInfo = LuckyInfoOf(GetPlayer());
        return answer;
    }
};

const MainService<LuckyBoxes> luckyBoxes;

const Payer luckyBoxPayer([](Player& player, const Reward& reward, ClaimRewardRes&) {
    for (const auto& [tier, count] : reward.LuckyBoxTicketsByTiers)
        GiveLuckyBoxes(player, tier, count);
});

}

std::string LuckyBoxProduct(int tier) {
    if (tier < 0 || tier >= std::ssize(boxTiers))
        throw std::out_of_range("there is no such box");
    // Named by the price, not the tier: tier 2 ends in tier5. A changed price therefore changes
    // the product's name as well.
    return "pelrando.personalized.tier" + std::to_string(boxTiers[tier].dollars);
}

void GiveLuckyBoxes(Player& player, int tier, int count) {
    // Called for its exception alone, so that an unknown tier can't get into the map, where
    // ClaimLuckyBox would accept it.
    LuckyBoxProduct(tier);
    if (count < 1)
        return;
    // A tier without an entry starts from 0. Somebody who is offline gets no event but finds the
    // tickets at the next log-in.
    player.Get<LuckyTickets>().byTier[tier] += count;
    if (LuckyBoxes* service = Online<LuckyBoxes>(&player)) {
        lucky::LuckyBoxTicketsEarnedEvt earned;
        earned.UserLuckyBoxInfo = LuckyInfoOf(player);
        service->PushLuckyBoxTicketsEarned(earned);
    }
}

}
