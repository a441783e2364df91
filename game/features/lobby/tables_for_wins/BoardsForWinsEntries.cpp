/*
 * Two components lead the player to the progress towards a group's table. The first listens to the
 * claimer during a match and puts a request with the progress into the left show queue, which
 * later hands the same data back through Show. The second follows the room carousel, remembers the
 * group of the open page and opens that group's screen on a click. Both use the same level limit
 * for progress, but a claimed table is announced at any level.
 */
#include "game/features/lobby/RoomPanel.h"
#include "game/features/lobby/tables_for_wins/WinOnGroupToUnlockBoardUi.h"
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/table/queues/ShowQueue.h"
#include "game/ui/Entrances.h"

// Where the way to a table shows: after a win at the table, and behind a button of the room carousel.
namespace kivo {

namespace {
constexpr int levelForTablesForWins = 5;
}

class BoardsForWinsInGamePopoutShower : public KivoBehaviour, public IShowable, public IHideable {
public:
    void Describe(Fields& f) override { f("_boardForWinsUi", _boardForWinsUi).Required()("_fade", _fade).Required(); }
    void Inject(Container& c) override { c(_claimer, _leftShowQueue, rooms); }

    void Awake() override {
        using Progress = const Shared<ProgressInGroup>&;
        _claimer->OnProgressMade.Subscribe(this, [this](int groupId, Progress before, Progress after) {
            if (rooms->HasLevel(levelForTablesForWins))
                Request({groupId, before, after}, 3.5f);
        });
        // No level check here, unlike above: a claimed table is news at any level, and it gets 5
        // seconds instead of 3.5.
        _claimer->OnSuccessfullyClaimedBoard.Subscribe(this, [this](int groupId, Progress before, Progress after) {
            Request({groupId, before, after}, 5);
        });
    }

    void Start() override { GetTransform().SetParent(nullptr); } // a canvas of its own, above the match's last dialog

    float GetHeightForDisplay(const std::any&) const override { return _fade->GetRect().GetRect().Height(); }
    bool IsAbleToShow() const override { return true; }
    void Show(const std::any& showData) override {
        // The cast must name the type that Request puts in; with any other type, any_cast throws.
        const auto& data = std::any_cast<const ShowData&>(showData);
        _fade->FadeIn(0.25f);
        // Without a state before, the state after is used for both, so the two passes in Set get
        // the same wins.
        _boardForWinsUi->Set(data.GroupId, *(data.DataBefore ? data.DataBefore : data.DataAfter), *data.DataAfter);
    }
    void Hide() override { _fade->FadeOut(0.25f); }

private:
    struct ShowData {
        int GroupId;
        Shared<ProgressInGroup> DataBefore, DataAfter; // a claim at a log-in has nothing before
    };
    void Request(const ShowData& data, float seconds) {
        // Show dereferences DataAfter without a check, so a request that lacks it must stop here.
        if (data.DataAfter)
            _leftShowQueue->RequestShowAsap(this, this, seconds, data);
    }

    BoardsForWinsClaimer* _claimer = nullptr;
    IShowQueue* _leftShowQueue = nullptr;
    RoomInfosRepresentation* rooms = nullptr;
    Ref<WinOnGroupToUnlockBoardUi> _boardForWinsUi;
    Ref<FadeAndMoveInOut> _fade;
};
KIVO_COMPONENT(BoardsForWinsInGamePopoutShower)

// The button is there only where it leads somewhere.
class ShowBoardsForWinsProgressDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("roomPanel", roomPanel).Required()("button", button).Required(); }
    void Inject(Container& c) override {
        scene = &c;
        c(rooms);
    }
    void Start() override {
        button->OnClick(this, [this] { scene->Get<Entrances>()->RoomGroup(_groupId); });
        // Pages run one ahead of group ids: page 1 is group 0, and page 0 gives -1, which hides
        // the button.
        roomPanel->OnPageChange.Subscribe(this, [this](int page) { SetGroupId(page - 1); });
        SetGroupId(roomPanel->CurrentPage() - 1);
    }

private:
    void SetGroupId(int groupId) {
        _groupId = groupId;
        button->SetActive(groupId >= 0 && rooms->HasLevel(levelForTablesForWins));
    }

    Container* scene = nullptr;
    RoomInfosRepresentation* rooms = nullptr;
    Ref<RoomPanel> roomPanel;
    Ref<Button> button;
    int _groupId = -1;
};
KIVO_COMPONENT(ShowBoardsForWinsProgressDialog)

}
