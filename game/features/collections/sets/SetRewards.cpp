/*
 * Works out whether a set's reward can be claimed and whether the set holds items not yet looked
 * at. Claims come from the server's record in ClaimedSetsInfoRepStorage, ownership from the
 * collection's manager; SetRewards joins the two and passes on changes of the claims. SetsNewMark
 * compares the owned count with the one it stored at the last look.
 */
#include "game/features/collections/sets/SetRewards.h"

#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "game/player/inventory/items/CollectionSets.h"

#include <nlohmann/json.hpp>

namespace kivo {

void ClaimedSetsInfoRepStorage::Set(const Shared<DataMainServer::Sets::ClaimedSetsInfo>& info) {
    // Stored before the event, so that listeners asking IsClaimed get the new answer.
    ClaimedSetsInfo = info;
    OnModified.RaiseGuarded("change of the claimed sets");
}

bool ClaimedSetsInfoRepStorage::IsClaimed(const std::string& collectionId, int setId) const {
    if (!ClaimedSetsInfo)
        return false;
    const auto& claimed = ClaimedSetsInfo->SetIdsWithClaimedRewardsByCollectionId;
    return claimed.contains(collectionId) && std::ranges::count(claimed.at(collectionId), setId) > 0;
}

void SetRewards::Inject(Container& c) {
    container = &c;
    c(claimed);
    claimed->OnModified.Subscribe(this, [this] { OnModified.RaiseGuarded("change of the claimed sets"); });
}

ISetRewards::Progress SetRewards::GetProgress(const std::string& collectionId, int setId) const {
    const SetInfo set = container->Get<ICollectionSets>(collectionId)->GetSet(setId);
    const auto* manager = container->Get<ICollectableManager>(collectionId);
    // Starts as claimable, and the tests below take that back. Already claimed is tested before
    // the count, so a set that grows later stays claimed. With 3 of 5 items owned the result is
    // CanNotClaim_NotEnoughItems, 5, 3.
    Progress progress{RewardState::CanClaim, static_cast<int>(set.Items.size()), 0};
    for (const CollectablePtr& item : set.Items)
        progress.ownedCount += manager->IsUnlocked(item->Id);
    if (setId < 1)
        progress.state = RewardState::CanNotClaim_NoRewardForThisSet;
    else if (claimed->IsClaimed(collectionId, setId))
        progress.state = RewardState::AlreadyClaimed;
    else if (progress.ownedCount < progress.itemCount)
        progress.state = RewardState::CanNotClaim_NotEnoughItems;
    return progress;
}

SetsNewMark::SetsNewMark()
    : seen(
          TimeSpan::FromDays(3650), "SetsNewMark", std::nullopt,
          [](const SeenCounts& counts) {
              // Kept as text in the form {"LastKnownItemCountInSet": {"cats_2": 4}}, the key being
              // collection and set id.
              return nlohmann::json{{"LastKnownItemCountInSet", counts}}.dump();
          },
          [](const std::string& text) {
              return nlohmann::json::parse(text).at("LastKnownItemCountInSet").get<SeenCounts>();
          }) {}

bool SetsNewMark::HasNewItems(const std::string& collectionId, int setId) {
    std::optional<SeenCounts> counts = seen.TryGet();
    if (!counts)
        return true;
    // The subscript gives 0 for a set never seen, so one owned item makes it new; it adds that
    // entry to the local copy only.
    return setId != SetInfo::FakeSetId &&
        (*counts)[Format("{0}_{1}", collectionId, setId)] < rewards->GetProgress(collectionId, setId).ownedCount;
}

void SetsNewMark::MarkAsKnown(const std::string& collectionId, int setId) {
    if (setId == SetInfo::FakeSetId)
        return;
    // Asked before the count is overwritten, as afterwards the answer would be no. Saving and the
    // event are skipped if nothing was new, so a listener that marks the set again doesn't set off
    // another round.
    const bool hadNew = HasNewItems(collectionId, setId);
    SeenCounts counts = seen.Get();
    counts[Format("{0}_{1}", collectionId, setId)] = rewards->GetProgress(collectionId, setId).ownedCount;
    seen.Set(counts);
    if (!hadNew)
        return;
    KivoPlayerPrefs::Save();
    OnModified.RaiseGuarded("a set was seen");
}

}
