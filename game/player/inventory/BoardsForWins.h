#pragma once
#include "game/player/inventory/items/CollectableManager.h"
#include "protocol/records/shared/BoardsForWins.h"

#include <set>

// Whoever wins often enough in every room of a group earns the group's table.
namespace kivo {

using DataMainServer::BoardsForWins::BoardsForWinsProgress;
using DataMainServer::BoardsForWins::ProgressInGroup;

class BoardsForWinsRepStorage : public Initializable, public Mortal {
public:
    using Progress = const Shared<BoardsForWinsProgress>&;
    void Inject(Container& c);
    void Initialize() override;
    void Set(Progress data);

    Shared<BoardsForWinsProgress> Data;
    Event<int, Progress, Progress> OnProgressMade; // group, before, after; Data is still the one before
    Event<Progress> OnAuthDataSet;

private:
    MainServerConnection* mainServer = nullptr;
};

class BoardsForWinsHelper {
public:
    struct Data {
        int GroupId = 0;
        std::shared_ptr<const SelectableTable> SelectableBoard;
        bool AlreadyClaimedBoard = false;
        Shared<kivo::ProgressInGroup> ProgressInGroup;
    };
    void Inject(Container& c);

    // These log what is missing.
    std::optional<Data> TryGetAllData(int groupId) const;
    Shared<ProgressInGroup> TryGetProgressData(int groupId) const;

    std::shared_ptr<const SelectableTable> TableOf(int groupId) const; // none if the group has none
    bool IsOwned(const SelectableTable& table) const { return tables->IsUnlocked(table.Id); }
    static bool IsComplete(const Shared<DataMainServer::BoardsForWins::ProgressInRoom>& room); // none asks for nothing
    static bool IsComplete(const ProgressInGroup& group);

private:
    BoardsForWinsRepStorage* storage = nullptr;
    ICollectableList* list = nullptr;
    ICollectableManager* tables = nullptr;
};

// Asks for a group's table as soon as it is earned.
class BoardsForWinsClaimer : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;

    // Group, before (none at a log-in), after. Progress that earns a table is told only as the claim.
    Event<int, const Shared<ProgressInGroup>&, const Shared<ProgressInGroup>&> OnSuccessfullyClaimedBoard,
        OnProgressMade;

private:
    bool TryClaimBoard(BoardsForWinsRepStorage::Progress before, BoardsForWinsRepStorage::Progress after);
    bool TryClaimBoardForGroup(int groupId, const Shared<ProgressInGroup>& before,
                               const Shared<ProgressInGroup>& after);

    MainServerConnection* mainServer = nullptr;
    BoardsForWinsRepStorage* storage = nullptr;
    BoardsForWinsHelper* helper = nullptr;
    std::set<int> claiming;
};

}
