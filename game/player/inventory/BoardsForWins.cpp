/*
 * Follows the player's wins in groups of rooms and claims a group's table once the wins suffice.
 * The storage receives progress from the log-in or from the server's event and raises it. The
 * claimer listens, finds the table and its ownership through the helper, and sends the claim.
 * Progress that starts no claim is passed on as plain progress.
 */
#include "game/player/inventory/BoardsForWins.h"

#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "protocol/clients/BoardsForWinsService.h"

namespace kivo {

namespace {

Shared<ProgressInGroup> GroupOf(const Shared<BoardsForWinsProgress>& progress, int groupId) {
    // Missing progress and an unlisted group both end as null, so callers have one case to test.
    const bool listed = progress && progress->ProgressInGroupByGroupId.contains(groupId);
    return listed ? progress->ProgressInGroupByGroupId.at(groupId) : nullptr;
}

}

void BoardsForWinsRepStorage::Inject(Container& c) {
    c(mainServer);
}

void BoardsForWinsRepStorage::Initialize() {
    mainServer->BoardsForWinsService->OnProgressMade.Subscribe(
        this, [this](const DataMainServer::BoardsForWins::ProgressMadeEvt& event) {
            // Raised before Data is replaced: listeners get Data as the state before, and
            // assigning first would show them the new progress twice.
            OnProgressMade.RaiseGuarded("progress towards a table", event.GroupId, Data, event.BoardsForWinsProgress);
            Data = event.BoardsForWinsProgress;
        });
}

void BoardsForWinsRepStorage::Set(Progress data) {
    // Stored before the event, so a listener that asks the helper already finds the new progress.
    Data = data;
    OnAuthDataSet.RaiseGuarded("BoardsForWinsRepStorage", Data);
}

void BoardsForWinsHelper::Inject(Container& c) {
    c(storage).WithId(list, CollectionIds::Tables).WithId(tables, CollectionIds::Tables);
}

std::shared_ptr<const SelectableTable> BoardsForWinsHelper::TableOf(int groupId) const {
    for (const CollectablePtr& item : list->GetAllItems())
        if (item->HasBoundGroupId() && item->BoundGroupId == groupId)
            return ItemAs<SelectableTable>(item);
    return nullptr;
}

std::optional<BoardsForWinsHelper::Data> BoardsForWinsHelper::TryGetAllData(int groupId) const {
    const auto table = TableOf(groupId);
    if (!table) {
        LogUtil::LogError("Board not found");
        return std::nullopt;
    }
    const auto progress = TryGetProgressData(groupId);
    return progress ? std::optional(Data{groupId, table, IsOwned(*table), progress}) : std::nullopt;
}

Shared<ProgressInGroup> BoardsForWinsHelper::TryGetProgressData(int groupId) const {
    const auto progress = GroupOf(storage->Data, groupId);
    if (!progress)
        LogUtil::LogError("Server rep didnt have progress for group {0}", groupId);
    return progress;
}

bool BoardsForWinsHelper::IsComplete(const Shared<DataMainServer::BoardsForWins::ProgressInRoom>& room) {
    // Reaching the number is enough: with 5 required wins, 4 are too few, while 5 and 6 are
    // complete.
    return !room || room->WinsPlayerHasNow >= room->RequiredWins;
}

bool BoardsForWinsHelper::IsComplete(const ProgressInGroup& group) {
    // A missing arena counts as complete, and all_of is true for an empty map, so a group with
    // rooms but no arena depends on the rooms alone.
    return IsComplete(group.ProgressInArena) &&
        std::ranges::all_of(group.ProgressInRoomByBetId, [](const auto& room) { return IsComplete(room.second); });
}

void BoardsForWinsClaimer::Inject(Container& c) {
    c(mainServer, storage, helper);
}

void BoardsForWinsClaimer::Initialize() {
    using Progress = BoardsForWinsRepStorage::Progress;
    // A log-in has no earlier progress to compare with, hence the null. This also picks up groups
    // that were complete before but whose table is not owned yet.
    storage->OnAuthDataSet.Subscribe(this, [this](Progress after) { TryClaimBoard(nullptr, after); });
    storage->OnProgressMade.Subscribe(this, [this](int groupId, Progress before, Progress after) {
        if (!TryClaimBoard(before, after))
            OnProgressMade.RaiseGuarded("progress towards a table", groupId, GroupOf(before, groupId),
                                        GroupOf(after, groupId));
    });
}

bool BoardsForWinsClaimer::TryClaimBoard(BoardsForWinsRepStorage::Progress before,
                                         BoardsForWinsRepStorage::Progress after) {
    if (!after)
        return false;
    int claims = 0;
    // Goes through the whole list and not just the group that has changed, which gives a claim
    // that failed earlier its next try.
    for (const auto& [groupId, progress] : after->ProgressInGroupByGroupId)
        claims += TryClaimBoardForGroup(groupId, GroupOf(before, groupId), progress);
    if (claims > 1)
        LogUtil::Log("Claimed {0} at once. This will work but is not expected in normal circumstances.", claims);
    return claims > 0;
}

bool BoardsForWinsClaimer::TryClaimBoardForGroup(int groupId, const Shared<ProgressInGroup>& before,
                                                 const Shared<ProgressInGroup>& after) {
    const auto table = helper->TableOf(groupId);
    if (!table)
        LogUtil::LogError("Board not found");
    // The insert has to stay last: it marks the group as being claimed, and just the answer to a
    // sent claim removes the mark. Made earlier, it would block groups for which nothing was sent.
    // If the group is in the set already, a claim is under way and no second one starts.
    if (!table || helper->IsOwned(*table) || !after || !BoardsForWinsHelper::IsComplete(*after) ||
        !claiming.insert(groupId).second)
        return false;
    DataMainServer::BoardsForWins::ClaimBoardReq request;
    request.GroupId = groupId;
    using Answer = DataMainServer::BoardsForWins::ClaimBoardRes;
    // Before and after are captured as copies, because the parameters are references that may be
    // gone when the answer comes.
    const auto take = [=, this] {
        claiming.erase(groupId);
        OnSuccessfullyClaimedBoard.RaiseGuarded("a claimed table", groupId, before, after);
    };
    // Builds the answer from local state: a table that is owned by now means that the claim went
    // through, otherwise there is none.
    const auto recall = [this, table = *table] { return helper->IsOwned(table) ? Shared<Answer>::New() : nullptr; };
    const auto failed = [this, groupId] {
        claiming.erase(groupId); // the next win or log-in asks again
        LogUtil::LogError("Failed for unknown reason.");
    };
    mainServer->SendChange(mainServer->BoardsForWinsService->ClaimBoard(request),
                           {.take = take, .recall = recall, .onFail = failed});
    // True means that a claim was sent, not that the table was granted.
    return true;
}

}
