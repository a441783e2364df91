/*
 * Shows how far a group's table is won. SetWithCurrentProgress and Set both start with Begin,
 * which remembers the group, fetches its data and shows the rows of the rooms that exist; without
 * data they stop there. Display then fills the rows with checkmarks, at once or staggered, and a
 * row that becomes complete may send off a piece. The number of missing pieces is kept in the
 * board view, so that view must be set before Display can start a flight.
 */
#include "game/features/lobby/tables_for_wins/WinOnGroupToUnlockBoardUi.h"

#include "game/features/collections/unlocked/ItemDialogs.h"
#include "game/features/lobby/tables_for_wins/DiceFragmentsEarningAnim.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(WinOnGroupToUnlockBoardRoomRow)
KIVO_COMPONENT(WinOnGroupToUnlockBoardUi)

namespace {
constexpr int piecesOfATable = 4;
}

// Wins beyond the number of checkmarks are cut off. With a time above zero the marks follow each
// other by 0.08 seconds, so the fourth starts at 0.24. With zero they are shown within the call,
// which Set relies on for the state before the win.
void WinOnGroupToUnlockBoardRoomRow::ShowWins(int wins, float animationTime) {
    for (int win = 0; win < std::min(wins, static_cast<int>(Checkmarks.size())); ++win) {
        const auto show = [mark = Checkmarks[win], animationTime] {
            mark->FadeIn(animationTime);
            mark->GetComponent<ScaleInOutCustomCurve>()->FadeIn(animationTime * 1.3f);
        };
        if (animationTime > 0)
            RunAfter(0.08f * static_cast<float>(win), show);
        else
            show();
    }
}

void WinOnGroupToUnlockBoardUi::Describe(Fields& f) {
    f("_boardView", _boardView).Required()("_rows", _rows).Required()("_showBoardPreviewBtn", _showBoardPreviewBtn);
    f("_diceFragmentsEarningAnim", _diceFragmentsEarningAnim)("_boardUnlockedFades", _boardUnlockedFades);
    f("_newBoardUnlockedTxt", _newBoardUnlockedTxt)("_hintText", _hintText);
    f("_boardUnlockedFade", _boardUnlockedFade)("_boardUnlockedScale", _boardUnlockedScale);
}

void WinOnGroupToUnlockBoardUi::Inject(Container& c) {
    _container = &c;
    c(_boardsForWinsHelper).Optional(_dialog); // none at the table
}

void WinOnGroupToUnlockBoardUi::Start() {
    if (_showBoardPreviewBtn)
        _showBoardPreviewBtn->OnClick(this, &WinOnGroupToUnlockBoardUi::ShowPreview);
}

// A room that the group doesn't have counts as won.
int WinOnGroupToUnlockBoardUi::CountUnlockedCardFragments(const ProgressInGroup& progress) {
    // Counts what is missing, not what is won, so that absent rooms come out as unlocked. An open
    // arena and one open room give 4 - 2 = 2 pieces.
    int missing = BoardsForWinsHelper::IsComplete(progress.ProgressInArena) ? 0 : 1;
    for (const auto& [betId, room] : progress.ProgressInRoomByBetId)
        missing += BoardsForWinsHelper::IsComplete(room) ? 0 : 1;
    // More than four open entries would take the result below zero.
    return std::max(0, piecesOfATable - missing);
}

std::optional<BoardsForWinsHelper::Data> WinOnGroupToUnlockBoardUi::Begin(int groupId) {
    _groupId = groupId;
    auto data = _boardsForWinsHelper->TryGetAllData(groupId);
    if (!data) {
        // Inside a dialog there is nothing left to show, so it closes; without one the caller just
        // gets no data.
        if (_dialog)
            _dialog->CloseDialog();
        return {};
    }
    const auto* rooms = _container->Get<RoomInfosRepresentation>();
    // The last row is the arena's and stays out of the loop: with four rows, bet ids 0 to 2 are
    // looked up. At least one row must exist, because back() is used below.
    for (int betId = 0; betId + 1 < static_cast<int>(_rows.size()); ++betId) {
        const auto room = rooms->FindBetRoomInfo(groupId, betId);
        _rows[betId]->SetActive(static_cast<bool>(room));
        if (room)
            _rows[betId]->CostText->SetText(CoinFormats::Short(room->BetCoins));
    }
    _rows.back()->SetActive(static_cast<bool>(rooms->FindArenaInfo(groupId)));
    return data;
}

void WinOnGroupToUnlockBoardUi::SetWithCurrentProgress(int groupId) {
    const auto data = Begin(groupId);
    if (!data)
        return;
    const bool owned = _boardsForWinsHelper->IsOwned(*data->SelectableBoard);
    if (_hintText)
        _hintText->SetText(
            Translator::T(owned ? "ROOM_GRP_UNLOCKED_DIALOG_YOU_UNLOCKED_THE_TABLE_TXT" : "WIN_BETS_UNLOCK_TABLE"));
    // Owning the table outranks the wins: an owned one is shown whole even while a room is still
    // open.
    const int missing = owned ? 0 : piecesOfATable - CountUnlockedCardFragments(*data->ProgressInGroup);
    _boardView->Set(data->SelectableBoard, missing);
    // Waits until the rows are under way: the fourth one starts after 0.35 + 3 * 0.25 = 1.1
    // seconds.
    if (missing == 0 && _boardUnlockedFade)
        RunAfter(1.4f, [this] {
            _boardUnlockedFade->FadeIn(0.3f);
            if (_boardUnlockedScale)
                _boardUnlockedScale->FadeIn(0.65f);
        });
    Display(*data->ProgressInGroup, true, false);
}

void WinOnGroupToUnlockBoardUi::Set(int groupId, const ProgressInGroup& dataBefore, const ProgressInGroup& dataAfter) {
    const auto data = Begin(groupId);
    if (!data)
        return;
    _boardView->Set(data->SelectableBoard, piecesOfATable - CountUnlockedCardFragments(dataBefore));
    // The old state must be on the rows first, because the second pass asks each row whether it is
    // already shown complete, and a row that is sends no piece.
    Display(dataBefore, false, false);
    Display(dataAfter, true, true);
}

void WinOnGroupToUnlockBoardUi::Display(const ProgressInGroup& progress, bool animated, bool allowFlight) {
    const auto schedule = [&](int index, const Shared<DataMainServer::BoardsForWins::ProgressInRoom>& room) {
        if (!room || room->RequiredWins <= 0)
            return;
        if (index < 0 || index >= static_cast<int>(_rows.size()))
            return LogUtil::LogError("Incorrect checkmark idx. Wont animate.");
        if (!animated)
            return _rows[index]->ShowWins(room->WinsPlayerHasNow, 0);
        // The row and the room are copied, as progress is a reference that may be gone when this
        // runs. The row with index 2 starts after 0.35 + 0.5 = 0.85 seconds.
        RunAfter(0.35f + 0.25f * static_cast<float>(index), [this, row = _rows[index], room, allowFlight] {
            // Has to be asked before ShowWins, which switches on the checkmark that
            // IsShownComplete looks at.
            if (allowFlight && !row->IsShownComplete() && BoardsForWinsHelper::IsComplete(room))
                FlyFragment();
            row->ShowWins(room->WinsPlayerHasNow, 0.25f);
        });
    };
    for (const auto& [betId, room] : progress.ProgressInRoomByBetId)
        schedule(betId, room);
    schedule(static_cast<int>(_rows.size()) - 1, progress.ProgressInArena);
}

void WinOnGroupToUnlockBoardUi::FlyFragment() {
    // Read before the flight, since both the target slot and the ending depend on it. With 3
    // missing, Animate gets 1 unlocked and 1 gained and lights the second slot.
    const int missing = _boardView->CurrentCardsToUnlock();
    const auto arrived = [this, missing] {
        // Just the last piece finishes the table; after an earlier one there is nothing to
        // announce.
        if (missing != 1)
            return;
        const CollectablePtr table = _boardView->CurrentSelectable();
        _boardView->Set(table, 0);
        const auto* config = _container->Get<ICollectableManager>(table->CollectionId)->Config();
        if (_newBoardUnlockedTxt)
            _newBoardUnlockedTxt->SetText(Translator::T("NEW_X_UNLOCKED", config->Translated_CollectionItemName()));
        for (const Ref<FadeInOutBase>& fade : _boardUnlockedFades)
            fade->FadeIn(0.25f);
        LogUtil::Log("Claimed board {0} for completing the bet group", table->LocalizedName());
    };
    if (_diceFragmentsEarningAnim)
        _diceFragmentsEarningAnim->Animate(piecesOfATable - missing, 1, {this, arrived});
}

void WinOnGroupToUnlockBoardUi::ShowPreview() {
    // Looks the data up again by the group that Begin stored, so no copy has to be kept up to
    // date.
    if (const auto data = _boardsForWinsHelper->TryGetAllData(_groupId))
        _container->Get<DialogManager>()->CreateDialog<CollectablePreviewDialog>()->Set(data->SelectableBoard);
}

}
