/*
 * Follows boxes and extra rewards for one collection, from request to success, and sums up what
 * they brought. A request stores the piece counts of that moment under its box id; the success
 * with the same id adds the gains and moves the entry to the opened boxes, which stay sorted by
 * time. The queries sum a tail of that list, and in doing so mark unlocked items as new.
 */
#include "game/player/inventory/giftboxes/CollectionGiftboxTracker.h"

#include "engine/core/Format.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/player/inventory/items/UsageStatistics.h"

namespace kivo {

void CollectionGiftboxTracker::Inject(Container& c) {
    c.WithId(manager, CollectionId).WithId(usage, CollectionId);
    auto* giftboxes = c.Get<GiftboxManager>();
    // Extra rewards pass through the same two handlers as boxes, so both kinds need ids from one
    // sequence.
    for (auto* event : {&giftboxes->OnOpenBoxRequested, &giftboxes->OnExtraRewardsRequested})
        event->Subscribe(this, &CollectionGiftboxTracker::OnRequested);
    for (auto* event : {&giftboxes->OnOpenBoxSuccess, &giftboxes->OnExtraRewardsSuccess})
        event->Subscribe(this, &CollectionGiftboxTracker::OnSuccessfullyOpened);
    manager->OnOwnedCollectableInfoChange.Subscribe(this, [this] {
        // An event without a real difference must not push out the earlier state. Going from 3
        // pieces to 5 leaves 3 in beforeLastChange and 5 in present; another event at 5 changes
        // neither.
        if (present != manager->OwnedCardCount())
            beforeLastChange = std::exchange(present, manager->OwnedCardCount());
    });
}

// The frame is kept along with the time, so that a success in the very same frame can be
// recognised later.
void CollectionGiftboxTracker::OnRequested(GiftboxManager::BoxId boxId) {
    requested[boxId] = {TimeGetter::UtcNow(), Time::Frame(), manager->OwnedCardCount(), {}, {}};
}

void CollectionGiftboxTracker::OnSuccessfullyOpened(GiftboxManager::BoxId boxId, const BoxRewards& rewards) {
    // Taking the entry out makes a second success with the same id do nothing. So does a success
    // whose request was forgotten or was not seen.
    auto request = requested.extract(boxId);
    if (!request)
        return;
    Box& box = request.mapped();
    std::ranges::copy_if(rewards, std::back_inserter(box.rewards), [this](const auto& reward) {
        return reward->Type == DataMainServer::Giftboxes::GiftboxRewardType::COLLECTABLE &&
            reward->CollectionId == CollectionId;
    });
    for (const auto& reward : box.rewards)
        if (reward->Count > reward->DuplicateCardsCount)
            box.gained[ItemIdOf(*reward)] += reward->Count - reward->DuplicateCardsCount;

    // A wild card is told of after it was won: its pieces may have been counted already.
    const auto cameWithLastChange = [this](const auto& gain) {
        // Whether the last change of the counts was just this gain: 4 before and 7 now fits a gain
        // of 3.
        const auto before = beforeLastChange.find(gain.first), now = present.find(gain.first);
        return now != present.end() &&
            now->second - (before == beforeLastChange.end() ? 0 : before->second) == gain.second;
    };
    // With request and success in one frame, the counts taken at the request may include the gain.
    // If each gain fits the last change, it is taken off again: 7 goes back to 4. Otherwise the
    // counts stay as they were.
    if (box.frame == Time::Frame() && std::ranges::all_of(box.gained, cameWithLastChange))
        for (const auto& [itemId, pieces] : box.gained)
            box.CardCountsBefore[itemId] -= pieces;
    // Answers may come in another order than their requests, so the box is put in by its request
    // time, after those of equal time. The binary search in GetChanges depends on this order.
    opened.insert(std::ranges::upper_bound(opened, box.OpeningTime, {}, &Box::OpeningTime), std::move(box));
}

GetChangesRes CollectionGiftboxTracker::GetChanges(DateTime fromTimeUtc) {
    // A box opened exactly at fromTimeUtc is included.
    const std::span<const Box> boxes(std::ranges::lower_bound(opened, fromTimeUtc, {}, &Box::OpeningTime),
                                     opened.end());
    if (boxes.empty())
        LogUtil::Log("No changes since {0}", fromTimeUtc);
    return Sum(boxes);
}

GetChangesRes CollectionGiftboxTracker::GetChangesFromLastOpening() {
    if (opened.empty())
        LogUtil::Log("Nothing opened, returning default.");
    // An empty span has no last element to ask for, hence the 0.
    return Sum(std::span(opened).last(opened.empty() ? 0 : 1));
}

GetChangesRes CollectionGiftboxTracker::Sum(std::span<const Box> boxes) {
    GetChangesRes changes;
    if (boxes.empty())
        return changes;
    // The earliest box gives the starting counts. Those of later boxes may already contain what
    // earlier ones brought, and would count it twice.
    changes.OwnedCardsBefore = boxes.front().CardCountsBefore;
    for (const Box& box : boxes)
        for (const auto& [itemId, pieces] : box.gained)
            changes.GainedCards[itemId] += pieces;
    for (const auto& [itemId, pieces] : changes.GainedCards) {
        const auto before = changes.OwnedCardsBefore.find(itemId);
        // Too few pieces even with the gain: not unlocked.
        if (pieces + (before == changes.OwnedCardsBefore.end() ? 0 : before->second) <
            CollectableManager::CARDS_TO_UNLOCK)
            continue;
        changes.UnlockedItems.push_back(itemId);
        if (!usage->IsNew(itemId))
            usage->MarkAsNew(itemId);
    }
    return changes;
}

// A success that comes later for a request dropped here finds no entry and is ignored.
void CollectionGiftboxTracker::Forget() {
    requested.clear();
    opened.clear();
}

void CollectionGiftboxTracker::Print() const {
    const auto pieces = [](const PiecesByItemId& counts) {
        std::string entries;
        for (const auto& [itemId, count] : counts)
            entries += Format("{0}\"{1}\":{2}", entries.empty() ? "" : ",", itemId, count);
        return "\n\tCard counts before:\n\t {" + entries + "}";
    };
    std::string text = "\n\nOpened:";
    for (const Box& box : opened) {
        text += Format("\nOpened at {0} with rewards:", box.OpeningTime);
        for (const auto& reward : box.rewards)
            text += Format("\n\tCollectionId {0} TypeItemId {1} Type {2} Count {3} "
                           "DuplicateCardsConvertedChargesCount {4}",
                           reward->CollectionId, reward->TypeItemId,
                           EnumName<DataMainServer::Giftboxes::GiftboxRewardType>(reward->Type), +reward->Count,
                           +reward->DuplicateCardsConvertedChargesCount);
        text += pieces(box.CardCountsBefore);
    }
    text += "\n\nOpenReqs:";
    // These have seen no success yet.
    for (const auto& [boxId, box] : requested)
        text += Format("\nOpen req made at {0} with id {1}:", box.OpeningTime, boxId) + pieces(box.CardCountsBefore);
    Log::Info(text);
}

}
