#include "game/player/inventory/giftboxes/GiftboxManager.h"

#include "game/foundation/helpers/Caches.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "protocol/clients/GiftboxesService.h"

namespace kivo {

namespace boxes = DataMainServer::Giftboxes;

void GiftboxManager::Inject(Container& c) {
    c(mainServer, ticketCache);
}

void GiftboxManager::Initialize() {
    mainServer->GiftboxesService->OnGiftboxTicketCountChanged.Subscribe(
        this, [this](const boxes::GiftboxTicketCountChangedEvt& event) {
            if (event.GiftboxTicketInfo)
                SetTickets(event.GiftboxTicketInfo->BoxTypeToTicketCount);
        });
}

void GiftboxManager::SetGiftboxInfo(const Shared<boxes::GiftboxAuthInfo>& info) {
    if (info && info->GiftboxTicketInfo)
        SetTickets(info->GiftboxTicketInfo->BoxTypeToTicketCount);
}

// The tickets of the first log-in wait for the menu's opening.
void GiftboxManager::SetTickets(const Tickets& tickets) {
    const bool first = !std::exchange(_didEverAssignTickets, true);
    if (std::ranges::is_permutation(tickets, boxTypeToTicketCount))
        return;
    boxTypeToTicketCount = tickets;
    if (!first && HasTicket())
        NotifyTicketHandler();
}

std::optional<GiftboxType> GiftboxManager::GetAnyTicket() const {
    for (const auto& [type, count] : boxTypeToTicketCount)
        if (count > 0)
            return type;
    return std::nullopt;
}

int GiftboxManager::GetSummedTicketCount() const {
    int sum = 0;
    for (const auto& [type, count] : boxTypeToTicketCount)
        sum += count;
    return sum;
}

void GiftboxManager::NotifyTicketHandler() {
    Offer("a giftbox's ticket", &IGiftboxTicketHandler::OnTicketReceived);
}

void GiftboxManager::OpenBox(GiftboxType type, Callback<const boxes::OpenBoxRes&> onComplete, Callback<> onFail) {
    const BoxId boxId = NewBoxId();
    OpenBoxRequested.RaiseGuarded("an opening");
    OnOpenBoxRequested.RaiseGuarded("an opening", boxId);
    const auto answered = [=, this](const boxes::OpenBoxRes& answer) {
        if (answer.Status == boxes::OpenBoxStatus::SUCCESS) {
            LastKnownSecurityGuid = answer.ExtraRewardsSecurityGuid;
            if (answer.PostOpenTicketInfo)
                SetTickets(answer.PostOpenTicketInfo->BoxTypeToTicketCount);
            OnOpenBoxSuccess.RaiseGuarded("an opening", boxId, answer.Rewards);
        } else
            OpenBoxFailed.RaiseGuarded("an opening");
        onComplete.Run("an opening", answer);
        Analytics::Event("GiftboxManager_OpenGiftboxSuccess", {{"GiftboxType", type}, {"Status", answer.Status}});
    };
    boxes::OpenBoxReq request;
    request.TypeToOpen = type;
    mainServer->GiftboxesService->OpenBox(request)
        .NotSettingTargetOnPurpose()
        .DelayUntilAuthenticated()
        .RetryUponFailure(1)
        .OnComplete(this, answered)
        .OnFailed(this, [this, onFail] {
            onFail.Run("an opening");
            OpenBoxFailed.RaiseGuarded("an opening");
        });
}

void GiftboxManager::ClaimExtraRewards(const std::string& securityGuid,
                                       Callback<const boxes::ClaimExtraRewardsRes&> onComplete, Callback<> onFail) {
    if (!ticketCache->Has(EXTRA_REWARDS_TICKET))
        return onFail();
    const BoxId boxId = NewBoxId();
    OnExtraRewardsRequested.RaiseGuarded("extra rewards", boxId);
    ExtraRewardsClaimRequested.RaiseGuarded("extra rewards");
    const auto answered = [=, this](const boxes::ClaimExtraRewardsRes& answer) {
        ticketCache->TryConsume(EXTRA_REWARDS_TICKET);
        if (answer.Status != boxes::ClaimExtraRewardsStatus::SUCCESS)
            return onFail();
        Analytics::Event("GiftboxExtraRewards_Claimed");
        onComplete.Run("extra rewards", answer);
        OnExtraRewardsSuccess.RaiseGuarded("extra rewards", boxId, answer.Rewards);
    };
    boxes::ClaimExtraRewardsReq request;
    request.Guid = securityGuid;
    mainServer->GiftboxesService->ClaimExtraRewards(request)
        .NotSettingTargetOnPurpose()
        .DelayUntilAuthenticated()
        .RetryUponFailure(1)
        .OnComplete(this, answered)
        .OnFailed(onFail);
}

void GiftboxManager::ClaimAll() {
    const Tickets all = boxTypeToTicketCount;
    for (const auto& [type, count] : all)
        for (int opened = 0; opened < count; ++opened)
            OpenBox(type);
}

void GiftboxManager::InformRewardsEarnedFromExternalSource(BoxId boxId, const BoxRewards& rewards) {
    OnOpenBoxRequested.RaiseGuarded("rewards from elsewhere", boxId);
    OnOpenBoxSuccess.RaiseGuarded("rewards from elsewhere", boxId, rewards);
}

}
