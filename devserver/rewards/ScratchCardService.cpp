/*
 * Keeps each player's scratch card tickets, draws the prize of a scratched card and lays out its
 * squares. Tickets arrive through GiveScratchCards, from rewards among others, or as the free tier
 * 0 card of a running event, and ClaimScratchCard uses them up and books the coins. All of this
 * works on the player's ScratchTickets record. The answers carry a snapshot made by ScratchInfoOf,
 * so it has to be taken after the record has changed.
 */
#include "protocol/server/ScratchCardService.h"

#include "devserver/Client.h"
#include "devserver/Rewards.h"
#include "devserver/accounts/UserService.h"
#include "devserver/events/GameEventsService.h"
#include "devserver/rewards/RewardGames.h"

namespace kivo::devserver {

namespace scratch = DataMainServer::ScratchCardService;

namespace {

// Paired by position with cardChances, whose weights add up to 100. A card with multiplier 1 pays
// 786 coins on average.
constexpr std::int64_t cardPrizes[] = {300, 500, 800, 1'200, 2'000, 5'000};
constexpr double cardChances[] = {30, 28, 20, 13, 7, 2};
// The position is the tier. The product's name ends in the dollars and not in the tier: tier 3 is
// sold under the ending "tier5".
constexpr struct {
    int multiplier, dollars;
} cardTiers[] = {{1, 1}, {20, 1}, {45, 2}, {120, 5}, {260, 10}, {560, 20}, {1'500, 50}};
constexpr int cardSquares = 9, winningSquares = 3;

struct ScratchTickets {
    std::map<int, int> byTier;
    std::string freeCardEvent; // one free card an event and a day
    // Both are UTC ticks; a lastScratch of 0 means that no card was ever scratched.
    std::int64_t nextFreeCard = 0, lastScratch = 0;
    int lastTier = 0;
    KIVO_KEPT(ScratchTickets, byTier, freeCardEvent, nextFreeCard, lastScratch, lastTier)

    bool HasHadCardOf(const GameEvent& event) {
        // This question can write: when BringWithin returns true, the card on record is booked to
        // the present event, so the answer is yes and the wait until nextFreeCard goes on.
        if (World::BringWithin(24 * 3600, nextFreeCard)) // in an event that is still to come
            freeCardEvent = event.Guid;
        return freeCardEvent == event.Guid;
    }
    void GiveFreeCard(const GameEvent& event) {
        freeCardEvent = event.Guid;
        // The wait is 24 hours from the moment of giving, not until midnight.
        nextFreeCard = World::UtcTicks(24 * 3600);
        ++byTier[0];
    }
};

scratch::UserScratchCardInfo ScratchInfoOf(Player& player) {
    const ScratchTickets& mine = player.Get<ScratchTickets>();
    scratch::UserScratchCardInfo info;
    info.TiersToTicketCountMap.Edit();
    for (const auto& [tier, count] : mine.byTier)
        info.TiersToTicketCountMap[tier] = count;
    info.LastScratchTimeTicks = mine.lastScratch;
    info.LastScratchedTier = mine.lastTier;
    info.DidEverScratchCard = mine.lastScratch != 0;
    return info;
}

scratch::ScratchCardReward CardPrize(std::int64_t coins) {
    scratch::ScratchCardReward prize;
    prize.Coins = coins;
    return prize;
}

class ScratchCards : public Service<DevServer::MainServer::ScratchCardServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        auto& tiers = answer.ScratchCardInfo.Edit().TiersInfo.Edit();
        for (const std::int64_t coins : cardPrizes)
            tiers.BaseRewardsList.push_back(CardPrize(coins));
        // The game gets no tier numbers here, only the order of the list, so the steps must be
        // pushed in the order of cardTiers.
        for (int tier = 0; tier < std::ssize(cardTiers); ++tier) {
            scratch::PriceStep step;
            step.Multiplier = cardTiers[tier].multiplier;
            step.ProductId = ScratchCardProduct(tier);
            tiers.PriceStepsForTiers.push_back(step);
        }
        answer.ScratchCardInfo->UserScratchCardInfo = ScratchInfoOf(GetPlayer());
    }

    scratch::ClaimTier0TicketRes ClaimTier0Ticket(const scratch::ClaimTier0TicketReq&) override {
        auto& mine = GetPlayer().Get<ScratchTickets>();
        const Shared<GameEvent> event = RunningEvent(GetWorld(), GetPlayer(), GameEventId::SCRATCH_CARD);
        if (!event)
            throw std::runtime_error("no scratch cards are offered");
        // HasHadCardOf must come first, since it may correct the nextFreeCard that is compared
        // after it. A player who still holds an unused tier 0 card gets a normal answer without a
        // second one; only with none left is the claim refused.
        if (!mine.HasHadCardOf(*event) || mine.nextFreeCard <= World::UtcTicks())
            mine.GiveFreeCard(*event);
        else if (mine.byTier[0] < 1)
            throw std::runtime_error("today's free card is gone");
        scratch::ClaimTier0TicketRes answer;
        answer.UserScratchCardInfo = ScratchInfoOf(GetPlayer());
        return answer;
    }

    scratch::ClaimScratchCardRes ClaimScratchCard(const scratch::ClaimScratchCardReq& request) override {
        auto& mine = GetPlayer().Get<ScratchTickets>();
        const int tier = request.Tier;
        // Keys enter byTier only as 0 or after the check in GiveScratchCards, so a tier found here
        // is also a valid index into cardTiers further down. Asking contains first keeps unknown
        // tiers from being added by the lookup.
        if (!mine.byTier.contains(tier) || mine.byTier[tier] < 1)
            throw std::runtime_error("no ticket for this card");
        --mine.byTier[tier];
        mine.lastScratch = World::UtcTicks();
        mine.lastTier = tier;
        // After any card, also one from the season pass, the game offers those that cost money. The event's free one,
        // if it wasn't taken yet, is therefore given along: the menu's next opening shows it.
        if (const auto event = RunningEvent(GetWorld(), GetPlayer(), GameEventId::SCRATCH_CARD);
            event && !mine.HasHadCardOf(*event))
            mine.GiveFreeCard(*event);

        // Three of the prize that is won, and of the others two at most.
        std::mt19937& random = GetWorld().random;
        const std::int64_t won =
            cardPrizes[std::discrete_distribution<int>(std::begin(cardChances), std::end(cardChances))(random)];
        // If 800 wins, the other five prizes go in twice each, which makes ten. Six of them stay,
        // and three times 800 fills up the nine squares, so no other prize can appear three times.
        std::vector<std::int64_t> squares;
        for (const std::int64_t coins : cardPrizes)
            if (coins != won)
                squares.insert(squares.end(), winningSquares - 1, coins);
        std::ranges::shuffle(squares, random);
        // The first shuffle decides which losing squares survive this cut. The second one is
        // needed because the winning three are appended at the end.
        squares.resize(cardSquares - winningSquares);
        squares.resize(cardSquares, won);
        std::ranges::shuffle(squares, random);

        scratch::ClaimScratchCardRes answer;
        for (const std::int64_t coins : squares)
            answer.CardContent.Edit().RewardsInSquares.push_back(CardPrize(coins * cardTiers[tier].multiplier));
        // A drawn 1,200 on a tier 2 card pays 1,200 * 45 = 54,000. The same amount is booked
        // below, so the card and the balance agree.
        answer.EarnedReward = CardPrize(won * cardTiers[tier].multiplier);
        answer.UserScratchCardInfo = ScratchInfoOf(GetPlayer());
        ChangeCoins(GetPlayer(), answer.EarnedReward->Coins, DataMainServer::CoinChangeReason::SCRATCH_CARD_REWARD);
        return answer;
    }
};

const MainService<ScratchCards> scratchCards;

const Payer scratchCardPayer([](Player& player, const Reward& reward, ClaimRewardRes&) {
    for (const auto& [tier, count] : reward.ScratchcardTicketsByTiers)
        GiveScratchCards(player, tier, count);
});

}

std::string ScratchCardProduct(int tier) {
    if (tier < 0 || tier >= std::ssize(cardTiers))
        throw std::out_of_range("there is no such card");
    return "pelrando.personalized.tier" + std::to_string(cardTiers[tier].dollars);
}

void GiveScratchCards(Player& player, int tier, int count) {
    // Called only for its exception: an unknown tier must not become a key of byTier.
    ScratchCardProduct(tier);
    if (count < 1)
        return;
    player.Get<ScratchTickets>().byTier[tier] += count;
    // A player who is offline keeps the tickets and learns of them from AddToLogin.
    if (ScratchCards* service = Online<ScratchCards>(&player)) {
        scratch::ScratchCardTicketsEarnedEvt earned;
        earned.UserScratchCardInfo = ScratchInfoOf(player);
        service->PushScratchCardTicketsEarned(earned);
    }
}

}
