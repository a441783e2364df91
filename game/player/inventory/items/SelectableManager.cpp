/*
 * Keeps the active item of a collection and changes it on request. ChangeActiveSelectable refuses
 * locked items, settles a request for the item already active, and hands the rest to the
 * subclass's Change. The server-kept managers show the new item first, send it, and return to the
 * last accepted one if the newest request fails. Avatar frames read their choice from the user
 * record and lay a pending one over it, while the client-only manager changes without asking
 * anybody. Activate sets the item and tells the listeners.
 */
#include "game/player/inventory/items/SelectableManager.h"

#include "engine/core/Random.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/items/CollectionSets.h"
#include "game/player/inventory/items/UsageStatistics.h"
#include "game/services/account/UserRepStorage.h"
#include "protocol/clients/ActivatableCollectablesService.h"
#include "protocol/clients/ChargesService.h"
#include "protocol/clients/UserService.h"

namespace kivo {

using DataMainServer::ActivatableCollectablesService::AllUserActivatableCollectionsState;

namespace {

// The request waits for the log-in and asks for one retry before failed is called. The answer's
// content is dropped, hence the lambda round accepted, which takes no argument.
template <class Answer> void Insist(const RpcCall<Answer>& call, Callback<> accepted, Callback<> failed) {
    call.NotSettingTargetOnPurpose()
        .DelayUntilAuthenticated()
        .RetryUponFailure(1)
        .OnComplete([accepted] { accepted(); })
        .OnFailed(std::move(failed));
}

}

void SelectableManagerBase::Inject(Container& c) {
    CollectableManager::Inject(c);
    // Trackers are registered per collection, so the id picks the one whose item numbers match
    // this manager's.
    c.WithId(usage, CollectionId());
}

const SelectableConfigData* SelectableManagerBase::SelectableConfig() const {
    // Null if the configuration is of another type, so callers must check it, as
    // ChangeActiveSelectable does.
    return dynamic_cast<const SelectableConfigData*>(Config());
}

CollectablePtr
SelectableManagerBase::TryGetRandomCollected(const std::function<bool(const Collectable&)>& predicate) const {
    // A copy, so the erasing below leaves the collection's own list whole.
    std::vector<CollectablePtr> fitting = _collectableList->GetAllItems();
    std::erase_if(fitting, [&](const CollectablePtr& item) {
        // The predicate comes last and so sees only items that are unlocked and had to be earned.
        return item->IsUnlockedByDefault || !IsUnlocked(item->Id) || !predicate(*item);
    });
    // The empty case must go first: Below needs at least one item to choose an index from.
    return fitting.empty() ? nullptr : fitting[Random::Shared().Below(static_cast<int>(fitting.size()))];
}

bool SelectableManagerBase::IsNewForClient(int selectableId) const {
    // The statistics can still hold a mark for an item the collection doesn't contain, and such a
    // mark doesn't count.
    return usage->IsNew(selectableId) && _collectableList->ContainsItem(selectableId);
}

CollectablePtr SelectableManagerBase::FindFirstNewKnownSelectable() const {
    // Walks the collection and not the statistics, so the result is a real item and the first one
    // in list order.
    for (const CollectablePtr& item : _collectableList->GetAllItems())
        if (usage->IsNew(item->Id))
            return item;
    return nullptr;
}

void SelectableManagerBase::ChangeActiveSelectable(int selectableId, Callback<> onComplete, Callback<> onFail) {
    if (!IsUnlocked(selectableId)) {
        LogLocked(selectableId);
        return onFail();
    }
    // The getter is virtual, so for avatar frames this compares with a pending frame too. With 5
    // active and 5 asked for, dice go through Change again, while the others skip the server and
    // the statistics and just complete.
    if (selectableId != ActiveSelectableId() || RepeatsSameItem())
        return Change(selectableId, std::move(onComplete), std::move(onFail));
    // Listeners hear of the unchanged item only if the configuration allows it; the reason lets
    // them tell this from a real change.
    if (SelectableConfig() && SelectableConfig()->AllowSwitchToSameIdAsSelectedBefore)
        Activate(selectableId, ChangeReason::ClientRequestedChangeToSameItemHeHadBefore);
    onComplete();
}

void SelectableManagerBase::LogLocked(int selectableId) const {
    LogUtil::LogError("We shouldn't call change selectable when it's not unlocked yet. ({0}, {1})", selectableId,
                      CollectionId());
}

void SelectableManagerBase::Activate(int selectableId, ChangeReason reason) {
    // Set before the event, so a listener that asks for the active item gets the new one. The
    // event carries ActiveSelectableId() because a subclass may keep its choice elsewhere than in
    // activeId.
    activeId = selectableId;
    OnActiveSelectableChange.RaiseGuarded("change of the active item", ActiveSelectableId(), reason);
}

// --- kept by the server

void SelectableManager::Inject(Container& c) {
    SelectableManagerBase::Inject(c);
    c(mainServer);
}

void SelectableManager::SetActivatableCollectablesInfo(const Shared<AllUserActivatableCollectionsState>& state) {
    // A missing state, or one without this collection, leaves the present choice as it is.
    if (state && state->ActiveItemIdByCollectionId.contains(CollectionId()))
        SetFromServer(state->ActiveItemIdByCollectionId.at(CollectionId()));
}

void SelectableManager::Forget() {
    // Resets the accepted item along with the shown one, so a later failure can't bring back the
    // former choice. Listeners get the same reason as after a log-in.
    SetFromServer(DefaultCollectableId());
}

void SelectableManager::LogFallback(int previousId) const {
    LogUtil::Log("Failed to change active selectable. Fallback to previous: {0}", previousId);
}

void SelectableManager::SetFromServer(int selectableId) {
    // Recorded first, since this is where a failing request will return to.
    acceptedId = selectableId;
    Activate(selectableId, ChangeReason::AuthenticationResponse);
}

void SelectableManager::Change(int selectableId, Callback<> onComplete, Callback<> onFail) {
    // The number tells a late answer from the newest one. Say 1 is accepted, then 2 and 3 are
    // asked for: when 2 is accepted, acceptedId becomes 2 but 3 stays shown; if 3 then fails, the
    // item goes back to 2 and not to 1.
    const int request = ++requests;
    Activate(selectableId, ChangeReason::ClientRequestedChangeToDifferentItemThanWhatHeHasBefore);
    const auto accepted = [=, this] {
        // Done for an overtaken request too, because the server did take it.
        acceptedId = selectableId;
        if (request == requests)
            activeId = selectableId; // a log-in in between has told the one before
        // Counted only on acceptance, so a refused change leaves no trace in the statistics and
        // the item keeps its new mark.
        usage->AddActivationFor(selectableId);
        onComplete();
    };
    const auto failed = [=, this] {
        // The failure of an older request must not disturb a newer choice; its own caller still
        // gets onFail.
        if (request == requests) {
            LogFallback(acceptedId);
            Activate(acceptedId, ChangeReason::SetCallFailed_ResettingToDefault);
        }
        onFail();
    };
    // The manager goes along as owner of both callbacks, since they reach into its members.
    Send(selectableId, {this, accepted}, {this, failed});
}

// Subclasses replace this to use another service; the numbering and the fallback in Change stay
// the same.
void SelectableManager::Send(int selectableId, Callback<> accepted, Callback<> failed) {
    DataMainServer::ActivatableCollectablesService::MarkItemActiveReq request;
    request.CollectionId = CollectionId();
    request.ItemId = selectableId;
    Insist(mainServer->ActivatableCollectablesService->MarkItemActive(request), accepted, failed);
}

void DiceSelectableManager::SetDiceAuthInfo(const Shared<DataMainServer::Charges::ChargesAuthInfo>& info) {
    // Without the information the dice stay as they are.
    if (info)
        SetFromServer(info->ActiveDiceId);
}

void DiceSelectableManager::LogLocked(int) const {
    LogUtil::LogError("We shouldn't call change dice when it's not unlocked yet.");
}

void DiceSelectableManager::LogFallback(int previousId) const {
    LogUtil::Log("Failed to change active dice. Fallback to previous: {0}", previousId);
}

void DiceSelectableManager::Send(int selectableId, Callback<> accepted, Callback<> failed) {
    DataMainServer::Charges::ChangeActiveDiceReq request;
    request.Dice = selectableId;
    Insist(mainServer->ChargesService->ChangeActiveDice(request), accepted, failed);
}

void SelectableManagerAvatarFrames::Inject(Container& c) {
    SelectableManager::Inject(c);
    c(userRepStorage);
}

int SelectableManagerAvatarFrames::ActiveSelectableId() const {
    const auto& user = userRepStorage->UserRepData();
    // A frame that is on its way to the server wins over the record. Without a record the result
    // is 0, which counts as the default.
    return pending.value_or(user ? static_cast<int>(user->AvatarFrameId) : 0);
}

void SelectableManagerAvatarFrames::Change(int selectableId, Callback<> onComplete, Callback<> onFail) {
    // Visible through ActiveSelectableId at once, but no event is raised until settle runs.
    pending = selectableId;
    // Shared by both outcomes. Only the newest request clears pending, so an older answer leaves
    // the newer wish in place and the event reports that one.
    const auto settle = [this, number = ++requests](ChangeReason reason) {
        if (number == requests)
            pending.reset();
        Activate(ActiveSelectableId(), reason);
    };
    const auto accepted = [=, this] {
        usage->AddActivationFor(selectableId);
        // Must come before settle: once pending is gone, the frame is read from the record, and
        // the event would otherwise carry the old one.
        userRepStorage->SaveNewAvatarFrame(selectableId);
        settle(ChangeReason::ClientRequestedChangeToDifferentItemThanWhatHeHasBefore);
        onComplete();
    };
    const auto failed = [=] {
        // There is nothing to restore, as the record is written only on acceptance; dropping
        // pending uncovers the old frame.
        settle(ChangeReason::SetCallFailed_ResettingToDefault);
        onFail();
    };
    DataMainServer::User::SetAvatarFrameIdReq request;
    request.AvatarFrameId = selectableId;
    Insist(mainServer->UserService->SetAvatarFrameId(request), {this, accepted}, {this, failed});
}

// --- kept here

void SelectableManager_ClientOnlyServer::Inject(Container& c) {
    SelectableManagerBase::Inject(c);
    const SetInfo recent = c.Get<ICollectionSets>(CollectionId())->GetMostRecentMostUsedSet();
    // Set directly, so no event is raised during injection. With an empty set the active item
    // stays 0.
    if (!recent.Items.empty())
        activeId = recent.Items.front()->Id;
}

void SelectableManager_ClientOnlyServer::Change(int selectableId, Callback<> onComplete, Callback<>) {
    // Nothing is sent, so nothing can be refused and the failure callback goes unused.
    Activate(selectableId, ChangeReason::ClientRequestedChangeToDifferentItemThanWhatHeHasBefore);
    onComplete();
}

void SelectableManagerAuthInfoProvider::Set(const Shared<AllUserActivatableCollectionsState>& state) {
    if (!state)
        return LogUtil::LogError("SelectableManagerAuthInfoProvider ex: the answer says nothing of active items");
    // Each manager gets the whole state and picks its own entry. A collection without a manager is
    // logged and doesn't stop the others.
    for (const auto& [id, itemId] : state->ActiveItemIdByCollectionId)
        if (auto* manager = container->TryGet<SelectableManager>(id))
            manager->SetActivatableCollectablesInfo(state);
        else
            LogUtil::LogError("Null selectableManager {0} for active item: {1}", id, itemId);
}

}
