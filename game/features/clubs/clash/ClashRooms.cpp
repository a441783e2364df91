/*
 * Shows what bet rooms earn a club in a clash, on the rooms' own buttons and as a list of tables
 * on the clash page. The list is built anew by each Set, from the points it is handed. Every table
 * carries a points view, which the list gives its number; elsewhere the view works the number out
 * from the clash state and follows changes of clash and user.
 */
#include "game/features/clubs/clash/ClashRooms.h"

#include "game/features/clubs/clash/MockClubData.h"
#include "game/features/clubs/dialog/ClubDialog.h"
#include "game/features/clubs/members/ClubAccess.h"
#include "game/features/lobby/BetRoomButton.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/services/rooms/NewRoomsStorage.h"
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/ui/dialogs/SequenceRunner.h"

namespace kivo {

// On a bet room's button: what a win there brings the club. In the menu a press on it leads to the clash.
class ClubClashRoomPointsView : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("_visibleStuffRoot", _visibleStuffRoot)("_pointsText", _pointsText);
        f("OpenClubClashPageInClubDialog", &ClubClashRoomPointsView::OpenClubClashPageInClubDialog);
    }
    void Inject(Container& c) override {
        c(rooms, user, clash, dialogManager, sequenceRunner).Optional(dialog); // none in the menu
    }
    void Start() override {
        clash->OnChanged.Subscribe(this, &ClubClashRoomPointsView::Refresh);
        user->OnUserStatsChanged.Subscribe(this, &ClubClashRoomPointsView::Refresh);
        Refresh();
    }

    // On the clash page, which has loaded the points itself and is not to be opened again.
    void ShowOnly(int points) {
        // Nothing is redrawn here; the number appears with the next Refresh, such as the one in
        // Start.
        given = points;
        for (const Ref<Graphic>& graphic : GetComponentsInChildren<Graphic>(true))
            graphic->raycastTarget = false;
    }

private:
    int PointsOf(const Shared<RoomInfoBet>& room) const {
        const auto& state = clash->ClubClashStateOfClub_MediumInfo();
        // Zero stands for nothing to show, and Refresh hides the view then. The room is checked
        // first because the later conditions and the lookup use it.
        if (!room || !clash->IsServerSideBattlePhaseNow() || !state || !state->ClashRoomsPointsInfo ||
            !AreClubsOpenTo(*user) || !rooms->IsUnlockedByLevel(room))
            return 0;
        const auto& points = state->ClashRoomsPointsInfo->EarnablePointsByRoomId;
        return points.contains(room->RoomId) ? points.at(room->RoomId) : 0;
    }

    void Refresh() {
        const Ref<BetRoomButton> button = GetComponentInParent<BetRoomButton>();
        // PointsOf runs even when a number was given, so the view needs a BetRoomButton above it
        // either way.
        const int points = given.value_or(PointsOf(button->RoomInfo()));
        _pointsText->SetText(std::to_string(points));
        _visibleStuffRoot->SetActive(points > 0);
        if (points > 0)
            button->HideNewRoomBadge();
    }

    void OpenClubClashPageInClubDialog() {
        // The step holds its own reference to the dialog manager and not this view, so it can
        // still run after the view is gone.
        sequenceRunner->InsertDialog(0, [dialogs = dialogManager] { return ClubDialog::OpenOnClashPage(*dialogs); });
        if (dialog)
            dialog->CloseDialog();
    }

    RoomInfosRepresentation* rooms = nullptr;
    UserRepStorage* user = nullptr;
    ClubClashMediumInfoRepStorage* clash = nullptr;
    Ref<DialogManager> dialogManager;
    Ref<SequenceRunner> sequenceRunner;
    Ref<IDialog> dialog;
    Ref<SceneObject> _visibleStuffRoot;
    Ref<Text> _pointsText;
    // Set by ShowOnly; from then on it outweighs the clash state.
    std::optional<int> given;
};
KIVO_COMPONENT(ClubClashRoomPointsView)

KIVO_COMPONENT(ClashRoomsView)

void ClashRoomsView::Describe(Fields& f) {
    f("_template", _template).Required()("_closedNotice", _closedNotice).Required();
}

void ClashRoomsView::Inject(Container& c) {
    // Kept because Set creates the tables later, so the container must outlive this view's use of
    // it.
    container = &c;
    c(rooms, opener).Optional(newRooms);
}

void ClashRoomsView::Set(Shared<ClashWire::ClashRoomsPointsInfo> info) {
    // Cleared before any of the early returns, so no tables of an earlier call remain beside the
    // notice or without points.
    _spawned.Clear();
    _closedNotice->SetActive(!newRooms);
    if (!newRooms) // not in the menu: from a table no second match is begun
        return;
    if (MockClubData::ShouldShowMockData())
        info = MockClubData::ClashRoomsPointsInfo();
    if (!info)
        return;
    std::vector<std::pair<std::string, int>> offered(info->EarnablePointsByRoomId.begin(),
                                                     info->EarnablePointsByRoomId.end());
    // The fewest points come first, and equal ones keep the map's order: A 30, B 10, C 10 becomes
    // B, C, A.
    std::ranges::stable_sort(offered, {}, &std::pair<std::string, int>::second);
    for (const auto& [roomId, points] : offered) {
        const Shared<RoomInfoBet> room = rooms->FindBetRoomInfo(roomId);
        if (!room)
            LogUtil::LogError("Didnt find roomInfo for roomId={0}", roomId);
        // An unknown room has been logged above; one still locked by level is left out silently.
        if (!room || !rooms->IsUnlockedByLevel(room))
            continue;
        // BetId counts from zero but the template names from one: BetId 0 in group 2 loads
        // "MenuBetRoomsUI/BetRoom1_Page2".
        const Ref<SceneObject> original =
            Templates::Load(Format("MenuBetRoomsUI/BetRoom{0}_Page{1}", room->BetId + 1, +room->GroupId));
        if (!original) // a room of the server's that this game has no table for
            continue;
        // The table goes below the first child of a fresh copy of the template, so the template
        // needs one. The copy belongs to _spawned and goes with the next Clear.
        const Ref<SceneObject> table = container->Instantiate(original, &_spawned.Add(*container, _template)->Child(0));
        table->SetName("ClashRoom");
        if (Transform* caption = table->GetTransform().FindChild("stakeRoot/caption")) // too small to be read here
            caption->SetActive(false);
        const Ref<BetRoomButton> button = table->GetComponent<BetRoomButton>();
        button->AddActionOnGameStartedFromThisRoom({opener, &ClubClashOnStartSeqOpener::RequestOnNextStartSeq});
        // Searches inactive children too, as the view may be hidden. It gets the number the list
        // was sorted by, which may come from the mock data and not from the clash state.
        button->GetComponentInChildren<ClubClashRoomPointsView>(true)->ShowOnly(points);
    }
}

}
