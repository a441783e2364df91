/*
 * Holds the player's scratch card records as the server last sent them, and turns tickets into
 * claimed cards. New user info passes through Set before the earned-tickets event is raised, so
 * the handlers that ScratchCardClaim then notifies find the tickets in place. Both requests go out
 * through SendChange with a take step, which stores the answer, and a recall step, which judges
 * from the current records whether the change went through. Claiming also raises the remembered
 * tier, from which ScratchCardManager picks the next offer.
 */
#include "game/features/rewards/scratch_cards/ScratchCardClaim.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/CoinsGained.h"
#include "game/services/calendar/GameEventsManager.h"
#include "protocol/clients/ScratchCardService.h"

namespace kivo {

namespace card_records = DataMainServer::ScratchCardService;

void ScratchCardRepresentation::Inject(Container& c) {
    c(mainServer, calendar);
}

void ScratchCardRepresentation::Initialize() {
    mainServer->ScratchCardService->OnScratchCardTicketsEarned.Subscribe(
        this, [this](const card_records::ScratchCardTicketsEarnedEvt& earned) {
            Set(earned.UserScratchCardInfo);
            OnTicketsReceivedFromEvent.Raise();
        });
}

void ScratchCardRepresentation::Set(const Shared<card_records::ScratchCardFullInfo>& info) {
    FullInfo = info;
    Remembered.BeginAnewUnless(GetCurrentEventString());

    // The answer to the free card was lost, or went to another device: the server won't give that card again.
    const Shared<GameEvent> event = calendar->FindFirstActiveEvent(GameEventId::SCRATCH_CARD);
    // At tier 0, a last scratch later than the event's start means that the free card is used up,
    // so the offer moves to tier 1. FullInfo must be stored by now, since LastScratchTicks reads
    // it.
    if (event && Remembered.Tier() == 0 && LastScratchTicks() > event->StartTimestampUTC)
        IncrementLastScratchedTier();
}

void ScratchCardRepresentation::Set(const Shared<card_records::UserScratchCardInfo>& user) {
    // User info has nothing to join before the full info is there. A null user, as in an answer
    // from CardThatPaid, leaves the records as they are.
    if (!FullInfo || !user)
        return;
    FullInfo->UserScratchCardInfo = user;
    Remembered.SetEvent(GetCurrentEventString());
}

std::string ScratchCardRepresentation::GetCurrentEventString() const {
    const Shared<GameEvent> event = calendar->FindFirstActiveEvent(GameEventId::SCRATCH_CARD);
    return event ? event->Guid : std::string();
}

const card_records::ScratchCardTiersInfo& ScratchCardRepresentation::Tiers() const {
    static const card_records::ScratchCardTiersInfo none;
    return FullInfo && FullInfo->TiersInfo ? *FullInfo->TiersInfo : none;
}

TicketsByTier ScratchCardRepresentation::Tickets() const {
    return FullInfo && FullInfo->UserScratchCardInfo ? FullInfo->UserScratchCardInfo->TiersToTicketCountMap
                                                     : TicketsByTier();
}

std::int64_t ScratchCardRepresentation::LastScratchTicks() const {
    return FullInfo && FullInfo->UserScratchCardInfo ? std::int64_t(FullInfo->UserScratchCardInfo->LastScratchTimeTicks)
                                                     : 0;
}

void ScratchCardClaim::Inject(Container& c) {
    c(mainServer, cards, user);
}

void ScratchCardClaim::Initialize() {
    cards->OnTicketsReceivedFromEvent.Subscribe(this, [this] { NotifyPurchaseHandler(); });
}

std::optional<int> ScratchCardClaim::TierToOpen() const {
    int tickets = 0;
    for (const auto& [tier, count] : cards->Tickets())
        tickets += count;
    // Counts are summed over the tiers, so one ticket each for tiers 1 and 3 is logged too.
    if (tickets > 1)
        LogUtil::LogError("Client can only supports handling one scratch ticket in start sequence.");
    return FirstTierWithTickets(cards->Tickets());
}

void ScratchCardClaim::Claim(int tier, Callback<const ClaimScratchCardRes&> onComplete, Callback<> onFail) {
    // Only a tier missing from the map stops here. One listed with a count of 0 still goes to the
    // server.
    if (!cards->Tickets().contains(tier)) {
        Log::Warning(Format("There has never been a ticket for a scratch card of tier {0}.", tier));
        return onFail();
    }
    card_records::ClaimScratchCardReq request;
    request.Tier = tier;
    const auto take = [this](const ClaimScratchCardRes& answer) {
        cards->Set(answer.UserScratchCardInfo);
        cards->IncrementLastScratchedTier();
    };
    // The captured values date from before the request. If the last scratch time hasn't changed
    // since, no card was claimed and the result is null; otherwise the coins gained tell which
    // prize it paid.
    const auto recall = [this, tier, last = cards->LastScratchTicks(), climbed = cards->Remembered.Tier(),
                         gained = CoinsGained(*user)] {
        if (cards->LastScratchTicks() == last)
            return Shared<ClaimScratchCardRes>();
        cards->Remembered.SetTier(climbed); // the log-in may have lifted it already
        return CardThatPaid(gained.Count(), tier);
    };
    mainServer->SendChange(mainServer->ScratchCardService->ClaimScratchCard(request).RetryUponFailure(1),
                           {take, recall, std::move(onComplete), [onFail] {
                                onFail();
                                Log::Info("Failed to claim the scratch card");
                            }});
}

// Without squares if no card pays that much.
Shared<ClaimScratchCardRes> ScratchCardClaim::CardThatPaid(std::int64_t coins, int tier) const {
    constexpr int squares = 9;
    ClaimScratchCardRes answer;
    std::vector<Shared<card_records::ScratchCardReward>> won, others;
    for (const auto& base : cards->Tiers().BaseRewardsList) {
        card_records::ScratchCardReward prize;
        // A base prize of 500 at a multiplier of 3 counts as 1500, and only an exact match goes
        // into won.
        prize.Coins = base->Coins * cards->Tiers().PriceStepsForTiers.at(tier)->Multiplier;
        (prize.Coins == coins ? won : others).push_back(prize);
    }
    // Without a match, or with fewer than four other prizes (9 / 2 gives 4), the answer keeps no
    // reward and no squares.
    if (won.empty() || others.size() < squares / 2)
        return answer;
    answer.EarnedReward = won.front();
    // Squares 0, 4 and 8 get the winning prize. With four others, squares 1, 2, 3, 5, 6 and 7 take
    // others 1, 2, 3, 1, 2 and 3, so none of those is used three times.
    for (int i = 0; i < squares; ++i)
        answer.CardContent.Edit().RewardsInSquares.push_back(i % 4 == 0 ? won.front() : others[i % others.size()]);
    return answer;
}

void ScratchCardClaim::ClaimAll() {
    // The map comes by value, so an answer that replaces the user info doesn't disturb this loop.
    for (const auto& [tier, count] : cards->Tickets())
        for (int i = 0; i < count; ++i)
            Claim(tier);
}

void ScratchCardManager::Inject(Container& c) {
    c(mainServer, cards);
}

std::int64_t ScratchCardManager::GetMaxCoinPrizeForTier(int tier) const {
    std::int64_t highest = 0;
    for (const auto& prize : cards->Tiers().BaseRewardsList)
        highest = std::max<std::int64_t>(highest, prize->Coins);
    // With a highest base prize of 500 and a multiplier of 3, tier 0 gives 500 and the paid tier
    // 1500.
    return tier == 0 ? highest : highest * GetPriceStep(tier).Multiplier;
}

void ScratchCardManager::ClaimTier0Ticket(Callback<> onSuccess, Callback<> onFailed) {
    if (TicketsOfTier(cards->Tickets(), 0) > 0)
        return onFailed();
    const auto take = [this](const card_records::ClaimTier0TicketRes& answer) {
        cards->Set(answer.UserScratchCardInfo);
    };
    const auto recall = [this] {
        // No free ticket was held when the request went out, so one that is there now shows that
        // it succeeded.
        return TicketsOfTier(cards->Tickets(), 0) > 0 ? Shared<card_records::ClaimTier0TicketRes>::New() : nullptr;
    };
    mainServer->SendChange(mainServer->ScratchCardService->ClaimTier0Ticket(card_records::ClaimTier0TicketReq()),
                           {take, recall, [onSuccess] { onSuccess(); },
                            [onFailed] {
                                Log::Error("_mainServerConnection.ScratchCardService.ClaimTier0Ticket failed");
                                onFailed();
                            }});
}

}
