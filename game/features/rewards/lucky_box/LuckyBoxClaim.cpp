/*
 * Keeps the player's lucky box state and turns tickets into opened boxes. Tickets reported by the
 * server are stored in LuckyBoxRepresentation, which then raises an event that LuckyBoxClaim hands
 * to its purchase handlers. A claim sends a request; its take step stores the new user info and
 * then lifts the offered tier. LuckyBoxManager reads the tiers from the same representation. The
 * full info has to be set first, since user info alone has nothing to go into.
 */
#include "game/features/rewards/lucky_box/LuckyBoxClaim.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/CoinsGained.h"
#include "game/services/calendar/GameEventsManager.h"
#include "protocol/clients/LuckyBoxService.h"

namespace kivo {

namespace box_records = DataMainServer::LuckyBoxService;

void LuckyBoxRepresentation::Inject(Container& c) {
    c(mainServer, calendar);
}

void LuckyBoxRepresentation::Initialize() {
    mainServer->LuckyBoxService->OnLuckyBoxTicketsEarned.Subscribe(
        this, [this](const box_records::LuckyBoxTicketsEarnedEvt& earned) {
            // Stored before the event is raised, so a handler that reads Tickets() finds the new
            // counts.
            Set(earned.UserLuckyBoxInfo);
            OnTicketsReceivedFromEvent.Raise();
        });
}

void LuckyBoxRepresentation::Set(const Shared<box_records::LuckyBoxFullInfo>& info) {
    FullInfo = info;
    Remembered.BeginAnewUnless(GetCurrentEventString());
}

// Replaces just the user's part. Before the first full info, or with a null user, the call changes
// nothing.
void LuckyBoxRepresentation::Set(const Shared<box_records::UserLuckyBoxInfo>& user) {
    if (!FullInfo || !user)
        return;
    FullInfo->UserInfo = user;
    Remembered.SetEvent(GetCurrentEventString());
}

std::string LuckyBoxRepresentation::GetCurrentEventString() const {
    const Shared<GameEvent> event = calendar->FindFirstActiveEvent(GameEventId::LUCKY_BOX);
    return event ? event->Guid : std::string();
}

// Gives an empty map while either level of the info is absent, so callers need no null check.
TicketsByTier LuckyBoxRepresentation::Tickets() const {
    return FullInfo && FullInfo->UserInfo ? FullInfo->UserInfo->TiersToTicketCountMap : TicketsByTier();
}

// Zero stands for absent info. Claim compares two readings to learn whether a box was opened in
// between.
std::int64_t LuckyBoxRepresentation::LastBoxTicks() const {
    return FullInfo && FullInfo->UserInfo ? std::int64_t(FullInfo->UserInfo->LastBoxTimeTicks) : 0;
}

// Moves up one step at most: with tier 2 offered, opening tier 1 changes nothing, while opening
// tier 2 or tier 4 gives 3. No upper bound is applied here; LuckyBoxManager::CurrentTier clamps
// when it reads.
void LuckyBoxRepresentation::IncrementLastLuckyBoxTier(int openedTier) {
    if (openedTier < Remembered.Tier())
        return;
    Remembered.SetTier(Remembered.Tier() + 1);
    TierChanged.RaiseGuarded("change of the lucky box");
}

void LuckyBoxClaim::Inject(Container& c) {
    c(mainServer, boxes, user);
}

void LuckyBoxClaim::Initialize() {
    boxes->OnTicketsReceivedFromEvent.Subscribe(this, [this] { NotifyPurchaseHandler(); });
}

void LuckyBoxClaim::Claim(int tier, bool foundClover, bool forceDebugJackpot,
                          Callback<const ClaimLuckyBoxRes&> onComplete, Callback<> onFail) {
    // Looks for the key and not the count, so a tier listed with 0 tickets passes.
    if (!boxes->Tickets().contains(tier)) {
        Log::Warning(Format("There has never been a ticket for a lucky box of tier {0}.", tier));
        return onFail();
    }
    box_records::ClaimLuckyBoxReq request;
    request.Tier = tier;
    request.FoundClover = foundClover;
    request.DEBUG_ForceJackpot = forceDebugJackpot;
    // The user info goes in first, so listeners of TierChanged already see the remaining tickets.
    const auto take = [this, tier](const ClaimLuckyBoxRes& answer) {
        boxes->Set(answer.UserInfo);
        boxes->IncrementLastLuckyBoxTier(tier);
    };
    // What clover and jackpot have added is part of the sum then.
    const auto recall = [this, last = boxes->LastBoxTicks(), gained = CoinsGained(*user)] {
        // Both captured values date from before the request. The same tick value means that no box
        // was opened since, and the null result says so.
        if (boxes->LastBoxTicks() == last)
            return Shared<ClaimLuckyBoxRes>();
        ClaimLuckyBoxRes answer;
        // If 600 coins came in, base and total are both 600 and the extras stay unset. Without a
        // gain Reward stays empty, which LuckyBoxDialog treats as a failed claim.
        if (gained.Count() > 0)
            answer.Reward.Edit().TotalCoins = answer.Reward.Edit().BaseCoins = gained.Count();
        return Shared<ClaimLuckyBoxRes>(answer);
    };
    mainServer->SendChange(mainServer->LuckyBoxService->ClaimLuckyBox(request).RetryUponFailure(1),
                           {take, recall, std::move(onComplete), [onFail] {
                                onFail();
                                Log::Info("Failed to claim the lucky box");
                            }});
}

void LuckyBoxManager::Inject(Container& c) {
    c(mainServer, boxes);
}

std::vector<Shared<LuckyBoxTier>> LuckyBoxManager::TierInfo() const {
    return boxes->FullInfo ? boxes->FullInfo->TiersInfo : std::vector<Shared<LuckyBoxTier>>();
}

void LuckyBoxManager::DEBUGSetTier(int tier, Callback<> onDone) {
    box_records::DEBUG_SetTierReq request;
    // Takes tiers counted from 1 and sends them counted from 0: 1 becomes 0, 7 becomes 6, and 9 is
    // cut to 7 and also becomes 6.
    request.Tier = std::clamp(tier, 1, 7) - 1;
    mainServer->LuckyBoxService->DEBUG_SetTier(request)
        .NotSettingTargetOnPurpose()
        .OnComplete([this, onDone](const box_records::DEBUG_SetTierRes& answer) {
            boxes->Set(answer.UserLuckyBoxInfo);
            onDone();
        })
        .OnFailed([] { Log::Error("Failed to set the tier of the lucky box"); });
}

}
