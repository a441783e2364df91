#pragma once
#include "game/features/collections/tiles/CollectableMenuItem.h"
#include "game/player/inventory/BoardsForWins.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/motion/ShowHide.h"

namespace kivo {

class DiceFragmentsEarningAnim;
class IDialog;

// One room of a group: its stake, and a checkmark for each win. The last checkmark says that the room is complete.
class WinOnGroupToUnlockBoardRoomRow : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("CostText", CostText).Required()("Checkmarks", Checkmarks).Required(); }
    bool IsShownComplete() const { return Checkmarks.back()->Owner().IsActiveSelf(); }
    void ShowWins(int wins, float animationTime);

    Ref<Text> CostText;

private:
    std::vector<Ref<FadeInOut>> Checkmarks; // each with a ScaleInOutCustomCurve
};

// How far the player is in winning a group's table: each room is one of its four pieces.
class WinOnGroupToUnlockBoardUi : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    void SetWithCurrentProgress(int groupId);
    void Set(int groupId, const ProgressInGroup& dataBefore,
             const ProgressInGroup& dataAfter); // with the flight of a piece
    static int CountUnlockedCardFragments(const ProgressInGroup& progress);

private:
    std::optional<BoardsForWinsHelper::Data> Begin(int groupId);
    void Display(const ProgressInGroup& progress, bool animated, bool allowFlight);
    void FlyFragment();
    void ShowPreview();

    Container* _container = nullptr;
    BoardsForWinsHelper* _boardsForWinsHelper = nullptr;
    Ref<IDialog> _dialog;

    Ref<CollectableMenuItem> _boardView;
    Ref<DiceFragmentsEarningAnim> _diceFragmentsEarningAnim;
    std::vector<Ref<WinOnGroupToUnlockBoardRoomRow>> _rows; // by bet id, and last the arena
    std::vector<Ref<FadeInOutBase>> _boardUnlockedFades;
    Ref<Text> _newBoardUnlockedTxt, _hintText;
    Ref<FadeInOut> _boardUnlockedFade;
    Ref<ScaleInOutCustomCurve> _boardUnlockedScale;
    Ref<Button> _showBoardPreviewBtn;
    int _groupId = 0;
};

}
