#pragma once
#include "engine/core/Container.h"
#include "game/foundation/helpers/HandlerChain.h"
#include "protocol/records/GiftboxesService.h"

#include <deque>

namespace kivo {

class MainServerConnection;
class TicketCache;
using DataMainServer::Giftboxes::BoxRewardItem;
using DataMainServer::Giftboxes::GiftboxType;
using BoxRewards = std::vector<Shared<BoxRewardItem>>;

int ItemIdOf(const BoxRewardItem& reward); // 0 for what is no number

// A screen that has a say in what happens when a ticket for a giftbox arrives.
class IGiftboxTicketHandler {
public:
    virtual ~IGiftboxTicketHandler() = default;
    virtual bool OnTicketReceived() = 0; // true: taken, and nobody else is asked
};

// The player's tickets, and the only way to open a box for one.
class GiftboxManager : public HandlerChain<IGiftboxTicketHandler, AmongEquals::LatestFirst>,
                       public Initializable,
                       public Mortal {
public:
    using BoxId = std::int64_t; // ties an opening's request to its success
    using Tickets = wire::Map<GiftboxType, std::int32_t>;
    static constexpr char EXTRA_REWARDS_TICKET[] = "EXTRA_REWARDS_TICKET"; // in the TicketCache, for a watched advert

    void Inject(Container& c);
    void Initialize() override;

    void SetGiftboxInfo(const Shared<DataMainServer::Giftboxes::GiftboxAuthInfo>& info);
    void SetTickets(const Tickets& tickets);
    const Tickets& AllTickets() const { return boxTypeToTicketCount; }
    bool HasTicket() const { return GetAnyTicket().has_value(); }
    std::optional<GiftboxType> GetAnyTicket() const;
    int GetSummedTicketCount() const;

    void NotifyTicketHandler();
    void StopHolding(const IGiftboxTicketHandler* handler); // who kept boxes waiting; the others are offered them now

    // Every answer completes, also a refusal: read its status. A box that was opened while nobody looked any more is
    // offered again like a ticket, and opens with what it held.
    void OpenBox(GiftboxType type, Callback<const DataMainServer::Giftboxes::OpenBoxRes&> onComplete = {},
                 Callback<> onFail = {});
    void ClaimExtraRewards(const std::string& securityGuid,
                           Callback<const DataMainServer::Giftboxes::ClaimExtraRewardsRes&> onComplete,
                           Callback<> onFail);
    void ClaimAll(); // and show nothing
    BoxId NewBoxId() { return ++lastBoxId; }
    void InformRewardsEarnedFromExternalSource(BoxId boxId, const BoxRewards& rewards);
    void ForgetOpenedBoxes(); // another account has come

    std::string LastKnownSecurityGuid;
    Event<BoxId> OnOpenBoxRequested, OnExtraRewardsRequested;
    Event<BoxId, const BoxRewards&> OnOpenBoxSuccess, OnExtraRewardsSuccess;
    Event<> OpenBoxRequested, OpenBoxFailed, ExtraRewardsClaimRequested;

private:
    struct UnseenBox {
        GiftboxType type;
        DataMainServer::Giftboxes::OpenBoxRes answer;
    };
    int TicketsOf(GiftboxType type) const;

    Container* project = nullptr;
    MainServerConnection* mainServer = nullptr;
    TicketCache* ticketCache = nullptr;
    Tickets boxTypeToTicketCount;
    std::deque<UnseenBox> unseenBoxes;
    bool _didEverAssignTickets = false;
    BoxId lastBoxId = 0;
};

// Holds every opening back while it is among the handlers. One in the menu.
class GiftboxStopper : public IGiftboxTicketHandler, public Disposable {
public:
    void Inject(Container& c) { c(giftboxManager); }
    bool OnTicketReceived() override { return true; }
    void Dispose() override { giftboxManager->RemoveHandler(this); }

private:
    GiftboxManager* giftboxManager = nullptr;
};

class GiftboxOpeningObserver {
public:
    void NotifyGiftboxOpened() { OnPostGiftboxOpening.RaiseGuarded("end of an opening"); }
    Event<> OnPostGiftboxOpening; // an opening's dialog has closed, and its box was opened

    // Whether the player is tapping from gift to gift, or was a moment ago.
    void NotifyTap() { lastTap = Time::Now(); }
    bool IsBeingTapped() const { return lastTap && Time::Now() - *lastTap < 3; }

private:
    std::optional<double> lastTap;
};

}
