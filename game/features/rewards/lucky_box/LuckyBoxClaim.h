/*
 * Declares the state of the lucky boxes and the two classes that work on it.
 * LuckyBoxRepresentation holds the server's info and the remembered tier; LuckyBoxClaim spends
 * tickets, and LuckyBoxManager tells which box is on offer. The latter two keep no copy but read
 * through a pointer, so a change shows at once. Inject must run before any other use, as the
 * pointers start null.
 */
#pragma once
#include "engine/core/Container.h"
#include "game/features/rewards/shared/StoredChoices.h"
#include "game/features/rewards/shared/TicketHandlerChain.h"
#include "game/features/rewards/shared/Tickets.h"
#include "protocol/records/LuckyBoxService.h"

namespace kivo {

using DataMainServer::LuckyBoxService::ClaimLuckyBoxRes;
using DataMainServer::LuckyBoxService::LuckyBoxTier;

class GameEventsManager;
class MainServerConnection;
class UserRepStorage;

// The boxes' tiers, the player's tickets, and the tier that this device offers next.
class LuckyBoxRepresentation : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;

    Shared<DataMainServer::LuckyBoxService::LuckyBoxFullInfo> FullInfo; // none before the first log-in
    // Const, yet its tier changes: the setters are const members, so const here just keeps the
    // object itself from being replaced.
    const RememberedTier Remembered{"LAST_LUCKYBOX_TIER_PREFS_KEY", "LAST_LUCKYBOX_EVENT_GUID_PREFS_KEY"};
    // The first is raised once new tickets are stored, the second when an opened box lifts the
    // tier. DEBUG_SetTier raises neither.
    Event<> OnTicketsReceivedFromEvent, TierChanged;

    void Set(const Shared<DataMainServer::LuckyBoxService::LuckyBoxFullInfo>& info);
    void Set(const Shared<DataMainServer::LuckyBoxService::UserLuckyBoxInfo>& user);
    std::string GetCurrentEventString() const;
    TicketsByTier Tickets() const;
    std::int64_t LastBoxTicks() const;

    void IncrementLastLuckyBoxTier(int openedTier); // a box below the offered tier lifts nothing
    // Counts from 0 and changes the remembered tier alone, whereas LuckyBoxManager::DEBUGSetTier
    // counts from 1 and asks the server.
    void DEBUG_SetTier(int tier) { Remembered.SetTier(std::clamp(tier, 0, 6)); }

private:
    MainServerConnection* mainServer = nullptr;
    GameEventsManager* calendar = nullptr;
};

class ILuckyBoxTicketPurchaseHandler {
public:
    virtual ~ILuckyBoxTicketPurchaseHandler() = default;
    virtual bool OnTicketPurchased() = 0;
};

class LuckyBoxClaim
    : public TicketHandlerChain<ILuckyBoxTicketPurchaseHandler, &ILuckyBoxTicketPurchaseHandler::OnTicketPurchased>,
      public RemembersOrigin,
      public Initializable,
      public Mortal {
public:
    LuckyBoxClaim()
        : RemembersOrigin("LUCKY_BOX_ORIGIN_KEY") {}
    void Inject(Container& c);
    void Initialize() override;

    int GetTickets(int tier) const { return TicketsOfTier(boxes->Tickets(), tier); }
    void Claim(int tier, bool foundClover, bool forceDebugJackpot, Callback<const ClaimLuckyBoxRes&> onComplete,
               Callback<> onFail);

private:
    MainServerConnection* mainServer = nullptr;
    LuckyBoxRepresentation* boxes = nullptr;
    UserRepStorage* user = nullptr;
};

// Which box is offered.
class LuckyBoxManager {
public:
    void Inject(Container& c);

    // Opening the last box lifts the remembered tier past the end of the list, hence the clamp on
    // reading.
    int CurrentTier() const { return ClampTier(boxes->Remembered.Tier()); }
    int ClampTier(int tier) const { return RememberedTier::Clamp(tier, TierInfo().size()); }
    std::vector<Shared<LuckyBoxTier>> TierInfo() const;
    // Needs loaded tiers: with an empty list at() throws. LuckyBoxDialog closes itself in that
    // case before it gets here.
    std::string CurrentProductId() const { return TierInfo().at(CurrentTier())->ProductId; }

    void DEBUGSetTier(int tier, Callback<> onDone);

private:
    MainServerConnection* mainServer = nullptr;
    LuckyBoxRepresentation* boxes = nullptr;
};

}
