/*
 * Keeps the player's piece counts for each collection in step with the server and derives from
 * them what is unlocked. The provider receives either the state of all collections or a change to
 * one, stores it in its snapshot and passes it to the manager bound under that collection's id.
 * The manager replaces its counts and then raises its change event. Questions about items also go
 * through the collection's list, which says what everybody owns by default.
 */
#include "game/player/inventory/items/CollectableManager.h"

#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "protocol/clients/CollectablesService.h"

namespace kivo {

using DataMainServer::CollectablesService::CollectablesAuthInfo;
using DataMainServer::CollectablesService::CollectionModifiedEvt;
using DataMainServer::CollectablesService::CollectionUserState;
using DataMainServer::CollectablesService::GetCollectionRes;

void CollectableManager::Inject(Container& c) {
    // The pointer may be none if the collection has no Config file, so callers of Config have to
    // check.
    config = c.Get<CollectableConfig>(_collectionId)->CollectableConfigData;
    c.WithId(_collectableList, _collectionId);
}

bool CollectableManager::IsAnyUnlocked() const {
    // Looks at pieces alone: items unlocked by default don't make this true.
    return std::ranges::any_of(_ownedCardCount, [](const auto& owned) { return owned.second >= CARDS_TO_UNLOCK; });
}

int CollectableManager::GetCardsToUnlock(int itemId) const {
    if (IsDefault(itemId))
        return 0;
    const auto owned = _ownedCardCount.find(itemId);
    // An item without an entry counts as 0 pieces and needs 4. One piece leaves 3, and a surplus
    // such as 6 gives 0 instead of -2.
    return std::max(0, CARDS_TO_UNLOCK - (owned == _ownedCardCount.end() ? 0 : owned->second));
}

void CollectableManager::SetAuthInfo(const CollectionUserState& state) {
    if (state.CollectionId != _collectionId)
        return;
    // The message carries the full state, not a difference, so old counts must go first. Without a
    // UserState the player ends up with no pieces.
    _ownedCardCount.clear();
    if (state.UserState)
        for (const auto& [itemId, pieces] : state.UserState->OwnedPiecesByItemId)
            if (pieces > 0)
                _ownedCardCount[itemId] = pieces;
    // Raised after the map is complete, so listeners read the new counts, and even if nothing has
    // changed.
    OnOwnedCollectableInfoChange.RaiseGuarded("change of a collection");
}

std::optional<int> CollectableManager::TryFindFirstLockedId_PreferLowTier() const {
    CollectablePtr best;
    // The strict comparison keeps the earlier item within a tier. With locked items 3 (Rare), 5
    // (Common) and 8 (Common), the result is 5.
    for (const CollectablePtr& item : _collectableList->GetAllItems())
        if (item->DisplayAsIfCanDropFromGiftbox() && !IsUnlocked(item->Id) && (!best || item->Tier < best->Tier))
            best = item;
    return best ? std::optional(best->Id) : std::nullopt;
}

void CollectableManagerAuthInfoProvider::Inject(Container& c) {
    container = &c;
    c(mainServer);
}

void CollectableManagerAuthInfoProvider::Initialize() {
    mainServer->CollectablesService->OnCollectionModified.Subscribe(this, [this](const CollectionModifiedEvt& event) {
        Set(event.CollectionAfterModification, event.CollectionId);
    });
}

void CollectableManagerAuthInfoProvider::Set(const Shared<CollectablesAuthInfo>& info) {
    // Stored before the check, so a null answer also clears the snapshot, while the managers keep
    // their previous counts.
    CollectableAuthInfo = info;
    if (!info)
        return LogUtil::LogError("CollectableManagerAuthInfoProvider ex: the answer says nothing of collections");
    for (const auto& state : CollectableAuthInfo->Collections)
        KivoRun::TryRun("CollectableManagerAuthInfoProvider_" + state->CollectionId, [&] { Apply(*state); });
}

void CollectableManagerAuthInfoProvider::Set(const Shared<GetCollectionRes>& stateAfter,
                                             const std::string& collectionId) {
    CollectionUserState latest;
    latest.CollectionId = collectionId;
    latest.UserState = stateAfter;
    // Only the snapshot depends on this. Before the first full answer there is none, yet the
    // change still reaches the manager below.
    if (CollectableAuthInfo) {
        const auto known = std::ranges::find_if(CollectableAuthInfo->Collections,
                                                [&](const auto& state) { return state->CollectionId == collectionId; });
        if (known != CollectableAuthInfo->Collections.end())
            *known = latest;
        else
            LogUtil::LogError("CollectablesRepStorage Set not found collecting with id " + collectionId);
    }
    Apply(latest);
}

void CollectableManagerAuthInfoProvider::Apply(const CollectionUserState& state) {
    const std::string& id = state.CollectionId;
    if (auto* manager = container->TryGet<ICollectableManager>(id))
        manager->SetAuthInfo(state);
    else
        LogUtil::LogError("Null collectableManager " + id + " and server sends us data for that collection.");
}

}
