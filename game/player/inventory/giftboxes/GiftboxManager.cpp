/*
 * Keeps the ticket counts that the server sends, offers tickets to the handlers and opens boxes.
 * OpenBox raises its request events, sends the change and, on success, takes over the new tickets
 * before it announces the rewards under the same box id. A box whose answer found no listener
 * waits in unseenBoxes, counts as a ticket and is handed out by a later OpenBox. Extra rewards
 * take a similar path, but are paid for with a ticket from the TicketCache.
 */
#include "game/player/inventory/giftboxes/GiftboxManager.h"

#include "engine/core/Format.h"
#include "game/foundation/helpers/Caches.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/giftboxes/Belongings.h"
#include "game/services/analytics/Analytics.h"
#include "protocol/clients/GiftboxesService.h"

namespace kivo {

namespace boxes = DataMainServer::Giftboxes;

int ItemIdOf(const BoxRewardItem& reward) {
    return ParseNumber<int>(reward.TypeItemId).value_or(0);
}

void GiftboxManager::Inject(Container& c) {
    // Kept because Belongings are counted anew at each opening.
    project = &c;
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
    // The flag is set before the comparison below, so a first assignment without tickets counts as
    // the first too, and tickets that come after it are offered at once.
    const bool first = !std::exchange(_didEverAssignTickets, true);
    // Compares regardless of order. Unchanged counts do not bother the handlers again.
    if (std::ranges::is_permutation(tickets, boxTypeToTicketCount))
        return;
    boxTypeToTicketCount = tickets;
    if (!first && HasTicket())
        NotifyTicketHandler();
}

std::optional<GiftboxType> GiftboxManager::GetAnyTicket() const {
    // Boxes already opened come before tickets that are still to be spent.
    if (!unseenBoxes.empty())
        return unseenBoxes.front().type;
    for (const auto& [type, count] : boxTypeToTicketCount)
        if (count > 0)
            return type;
    return std::nullopt;
}

// Counts real tickets only, without unseenBoxes; recall in OpenBox compares these numbers.
int GiftboxManager::TicketsOf(GiftboxType type) const {
    return boxTypeToTicketCount.contains(type) ? static_cast<int>(boxTypeToTicketCount.at(type)) : 0;
}

int GiftboxManager::GetSummedTicketCount() const {
    // Two unseen boxes and three tickets make 5.
    int sum = static_cast<int>(unseenBoxes.size());
    for (const auto& [type, count] : boxTypeToTicketCount)
        sum += count;
    return sum;
}

void GiftboxManager::NotifyTicketHandler() {
    Offer("a giftbox's ticket", &IGiftboxTicketHandler::OnTicketReceived);
}

void GiftboxManager::StopHolding(const IGiftboxTicketHandler* handler) {
    // Removed first, or the handler could be offered the ticket that it has just let go.
    RemoveHandler(handler);
    if (HasTicket())
        NotifyTicketHandler();
}

void GiftboxManager::OpenBox(GiftboxType type, Callback<const boxes::OpenBoxRes&> onComplete, Callback<> onFail) {
    // An unseen box of this type is handed out without asking the server, but only to a caller
    // that listens; otherwise its contents would be lost.
    if (const auto unseen = std::ranges::find(unseenBoxes, type, &UnseenBox::type);
        onComplete && unseen != unseenBoxes.end()) {
        // Copied before the erasure destroys it, and erased before the callback runs, so that an
        // OpenBox from within the callback does not get the same box again.
        const boxes::OpenBoxRes answer = unseen->answer;
        unseenBoxes.erase(unseen);
        return onComplete(answer);
    }
    const BoxId boxId = NewBoxId();
    OpenBoxRequested.RaiseGuarded("an opening");
    // Raised before anything is sent, so that listeners can count the pieces as they were.
    OnOpenBoxRequested.RaiseGuarded("an opening", boxId);
    // Handles refusals as well: they raise OpenBoxFailed and leave the tickets alone.
    const auto take = [=, this](const boxes::OpenBoxRes& answer) {
        if (answer.Status == boxes::OpenBoxStatus::SUCCESS) {
            LastKnownSecurityGuid = answer.ExtraRewardsSecurityGuid;
            if (answer.PostOpenTicketInfo)
                SetTickets(answer.PostOpenTicketInfo->BoxTypeToTicketCount);
            OnOpenBoxSuccess.RaiseGuarded("an opening", boxId, answer.Rewards);
        } else
            OpenBoxFailed.RaiseGuarded("an opening");
        Analytics::Event("GiftboxManager_OpenGiftboxSuccess", {{"GiftboxType", type}, {"Status", answer.Status}});
    };
    // Rebuilds a lost answer. Tickets and belongings are captured now, before sending. If 3
    // tickets were there and 3 still are, the box was not opened and the result is null; with 2
    // left it was, and the rewards are what has been gained since.
    const auto recall = [=, this, tickets = TicketsOf(type), before = Belongings::Now(*project)] {
        if (TicketsOf(type) >= tickets)
            return Shared<boxes::OpenBoxRes>();
        boxes::OpenBoxRes answer;
        answer.Status = boxes::OpenBoxStatus::SUCCESS;
        // With several openings under way, the difference could not be split among them, so the
        // rewards stay empty.
        if (onComplete) // else several were opened at once
            answer.Rewards = Belongings::Now(*project).GainedSince(before);
        return Shared<boxes::OpenBoxRes>(answer);
    };
    const auto failed = [this, onFail] {
        onFail.Run("an opening");
        OpenBoxFailed.RaiseGuarded("an opening");
    };
    // Stores a successful answer for later, to be found by GetAnyTicket and OpenBox.
    const auto keep = [this, type](const boxes::OpenBoxRes& answer) {
        if (answer.Status != boxes::OpenBoxStatus::SUCCESS)
            return;
        // Asked before the box is added, because afterwards HasTicket is true in any case. If
        // something was on offer already, the handlers are not notified a second time.
        const bool isOffered = HasTicket(); // with those that are left
        unseenBoxes.push_back({type, answer});
        if (!isOffered)
            NotifyTicketHandler();
    };
    boxes::OpenBoxReq request;
    request.TypeToOpen = type;
    mainServer->SendChange(mainServer->GiftboxesService->OpenBox(request).RetryUponFailure(1),
                           {take, recall, onComplete, failed, keep});
}

void GiftboxManager::ClaimExtraRewards(const std::string& securityGuid,
                                       Callback<const boxes::ClaimExtraRewardsRes&> onComplete, Callback<> onFail) {
    // Without the ticket it fails at once: no request event is raised and nothing is sent.
    if (!ticketCache->Has(EXTRA_REWARDS_TICKET))
        return onFail();
    const BoxId boxId = NewBoxId();
    OnExtraRewardsRequested.RaiseGuarded("extra rewards", boxId);
    ExtraRewardsClaimRequested.RaiseGuarded("extra rewards");
    const auto take = [=, this](const boxes::ClaimExtraRewardsRes& answer) {
        // A refusal uses up the ticket too.
        ticketCache->TryConsume(EXTRA_REWARDS_TICKET);
        if (answer.Status != boxes::ClaimExtraRewardsStatus::SUCCESS)
            return;
        Analytics::Event("GiftboxExtraRewards_Claimed");
        OnExtraRewardsSuccess.RaiseGuarded("extra rewards", boxId, answer.Rewards);
    };
    // Here gained pieces are the evidence that the claim went through, as no giftbox ticket is
    // spent. Coins are left out; without new pieces the result is null.
    const auto recall = [this, before = Belongings::Now(*project)] {
        boxes::ClaimExtraRewardsRes answer;
        for (const auto& gain : Belongings::Now(*project).GainedSince(before))
            if (gain->Type == boxes::GiftboxRewardType::COLLECTABLE)
                answer.Rewards.push_back(gain);
        return answer.Rewards.empty() ? nullptr : Shared<boxes::ClaimExtraRewardsRes>(answer);
    };
    // Unlike in OpenBox, a refusal ends in onFail, so onComplete sees successes only.
    const auto completed = [onComplete, onFail](const boxes::ClaimExtraRewardsRes& answer) {
        answer.Status == boxes::ClaimExtraRewardsStatus::SUCCESS ? onComplete(answer) : onFail();
    };
    boxes::ClaimExtraRewardsReq request;
    request.Guid = securityGuid;
    mainServer->SendChange(mainServer->GiftboxesService->ClaimExtraRewards(request).RetryUponFailure(1),
                           {take, recall, completed, std::move(onFail)});
}

void GiftboxManager::ForgetOpenedBoxes() {
    LastKnownSecurityGuid.clear();
    unseenBoxes.clear();
}

void GiftboxManager::ClaimAll() {
    // A copy, since SetTickets may replace the member while boxes are being opened.
    const Tickets all = boxTypeToTicketCount;
    for (const auto& [type, count] : all)
        for (int opened = 0; opened < count; ++opened)
            OpenBox(type);
}

// Raises request and success in one go, thus in the same frame, which CollectionGiftboxTracker
// uses to notice pieces that were counted already. An id from NewBoxId avoids a clash with a
// running opening.
void GiftboxManager::InformRewardsEarnedFromExternalSource(BoxId boxId, const BoxRewards& rewards) {
    OnOpenBoxRequested.RaiseGuarded("rewards from elsewhere", boxId);
    OnOpenBoxSuccess.RaiseGuarded("rewards from elsewhere", boxId, rewards);
}

}
