/*
 * Splits scratch cards into a store of server records, a claimer that spends tickets, and a
 * manager that says which tier is on offer and what it costs. The claimer and the manager keep no
 * records themselves: both read the shared ScratchCardRepresentation, so a change made by one is
 * seen by the other at once. Inject must run before anything else, because the pointers are null
 * until then.
 */
#pragma once
#include "engine/core/Container.h"
#include "game/features/rewards/shared/StoredChoices.h"
#include "game/features/rewards/shared/TicketHandlerChain.h"
#include "game/features/rewards/shared/Tickets.h"
#include "protocol/records/ScratchCardService.h"

namespace kivo {

using DataMainServer::ScratchCardService::ClaimScratchCardRes;

class GameEventsManager;
class MainServerConnection;
class UserRepStorage;

// The cards' prizes and tiers, the player's tickets, and the tier that this device offers next.
class ScratchCardRepresentation : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;

    Shared<DataMainServer::ScratchCardService::ScratchCardFullInfo> FullInfo; // none before the first log-in
    // One key is for the tier, the other for the event it belongs to. Setting a tier works through
    // this const object, so const methods can still change which card is offered next.
    const RememberedTier Remembered{"LAST_SCRATCHED_TIER_PREFS_KEY", "LAST_SCRATCHED_EVENT_GUID_PREFS_KEY"};
    Event<> OnTicketsReceivedFromEvent;

    void Set(const Shared<DataMainServer::ScratchCardService::ScratchCardFullInfo>& info);
    void Set(const Shared<DataMainServer::ScratchCardService::UserScratchCardInfo>& user);
    std::string GetCurrentEventString() const;
    // There is no upper limit here. The value can pass the last tier, and CurrentTier puts it
    // through ClampTier when it is read.
    void IncrementLastScratchedTier() const { Remembered.SetTier(Remembered.Tier() + 1); }

    // Empty for what the server hasn't sent.
    const DataMainServer::ScratchCardService::ScratchCardTiersInfo& Tiers() const;
    TicketsByTier Tickets() const;
    std::int64_t LastScratchTicks() const;

private:
    MainServerConnection* mainServer = nullptr;
    GameEventsManager* calendar = nullptr;
};

namespace Scratchcard {
class ITicketPurchaseHandler {
public:
    virtual ~ITicketPurchaseHandler() = default;
    // True means that the handler has taken the ticket. ScratchCardDialogItem says so only if the
    // ticket has started its own card.
    virtual bool OnTicketPurchased() = 0;
};
}

class ScratchCardClaim : public TicketHandlerChain<Scratchcard::ITicketPurchaseHandler,
                                                   &Scratchcard::ITicketPurchaseHandler::OnTicketPurchased>,
                         public RemembersOrigin,
                         public Initializable,
                         public Mortal {
public:
    ScratchCardClaim()
        : RemembersOrigin("SCRATCH_CARD_ORIGIN") {}
    void Inject(Container& c);
    void Initialize() override;

    int GetTickets(int tier) const { return TicketsOfTier(cards->Tickets(), tier); }
    std::optional<int> TierToOpen() const; // of the one card that is shown now; more of them wait, and the log says so

    // The answer given to onComplete may lack CardContent, as when CardThatPaid finds no fitting
    // prize, so check it before showing squares.
    void Claim(int tier, Callback<const ClaimScratchCardRes&> onComplete = {}, Callback<> onFail = {});
    void ClaimAll(); // and show nothing

private:
    Shared<ClaimScratchCardRes> CardThatPaid(std::int64_t coins, int tier) const;

    MainServerConnection* mainServer = nullptr;
    ScratchCardRepresentation* cards = nullptr;
    UserRepStorage* user = nullptr;
};

// Which card is offered. Tier 0 is free.
class ScratchCardManager {
public:
    using PriceStep = DataMainServer::ScratchCardService::PriceStep;
    void Inject(Container& c);

    int CurrentTier() const { return ClampTier(cards->Remembered.Tier()); }
    int ClampTier(int tier) const { return RememberedTier::Clamp(tier, PriceStepList().size()); }
    const std::vector<Shared<PriceStep>>& PriceStepList() const { return cards->Tiers().PriceStepsForTiers; }
    const PriceStep& GetPriceStep(int tier) const { return *PriceStepList().at(ClampTier(tier)); }
    // Unlike GetPriceStep, this doesn't clamp: with five steps, tier 5 throws. LoadPrizes checks
    // the range before it asks.
    int GetMultiplier(int tier) const { return PriceStepList().at(tier)->Multiplier; }
    std::string CurrentProductId() const { return GetPriceStep(CurrentTier()).ProductId; }
    std::int64_t GetMaxCoinPrizeForTier(int tier) const;

    void ClaimTier0Ticket(Callback<> onSuccess, Callback<> onFailed); // fails at once while one is held

private:
    MainServerConnection* mainServer = nullptr;
    ScratchCardRepresentation* cards = nullptr;
};

}
