/*
 * Carries out the menu's lesson steps. Begin either acts on a screen at once or gets hold of what
 * the step will watch, and Tick then polls it, with DoneWhen turning a condition into the step's
 * result. A step that waits must also cope with its subject going away: a lost dialog manager
 * clears the lesson, and a panel that is no longer active replaces it with one that frees the
 * buttons.
 */
#include "game/menu/tutorials/MenuStages.h"

#include "game/features/competition/arena/ArenaPanel.h"
#include "game/features/competition/tournament/TournamentPanel.h"
#include "game/features/lobby/BetRoomButton.h"
#include "game/features/lobby/RoomPanel.h"
#include "game/features/matchmaking/MatchMakingDialog.h"
#include "game/features/profile/PlayerProfileUI.h"
#include "game/menu/InitialMainMenuAnim.h"
#include "game/menu/MainMenuUI.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/tutorial/stages/LessonScript.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/guidance/TutorialArrowController.h"
#include "game/ui/guidance/TutorialHandController.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

void TutorialStage_ShowMainMenuBetRooms::Begin() {
    The<MainMenuUI>().ShowBetRooms(findClosestBet);
}

// The rooms are brought up before the page is set, and without the search for the closest bet,
// since the page is given here.
void TutorialStage_BetRoomPage::Begin() {
    The<MainMenuUI>().ShowBetRooms(false);
    The<RoomPanel>().SetPage(pageIndex, instant);
}

void TutorialStage_AssignFakeMatchMakingToRoomButton::Begin() {
    // Fetched now and captured by value, because the press comes after this step has ended and the
    // lambda must not rely on the step.
    const Ref<DialogManager> dialogs = &The<DialogManager>();
    Named<BetRoomButton>(*scene, BET_ROOM_BUTTON_0_0_TAG)->SetOnBetClickOverride([dialogs](BetRoomButton& button) {
        button.SetOnBetClickOverride({});
        const auto search = dialogs->CreateDialog<MatchMakingDialog>();
        search->SetFakeGameTarget(button.RoomInfo(), MatchMakingDialog::AIType::DUMB);
        search->SetDisallowCanceling(true);
    });
}

void TutorialStage_WaitForMenuToArrive::Begin() {
    (*scene)(entrance);
}

TutorialStage::Result TutorialStage_WaitForMenuToArrive::Tick(float) {
    // A menu without an entrance animation counts as arrived, so the lesson isn't held up.
    return DoneWhen(!entrance || !entrance->IsPlaying());
}

void TutorialStage_WaitForAllDialogsToGetClosed::Begin() {
    (*scene)(dialogs, lessons);
}

TutorialStage::Result TutorialStage_WaitForAllDialogsToGetClosed::Tick(float) {
    if (!dialogs) // a match has begun from one of them: the lesson waits for another visit of the menu
        lessons->ClearTutorialStages();
    // The check for the manager comes first, so after the clearing above the step reports not done
    // instead of reading through an empty reference.
    return DoneWhen(dialogs && dialogs->CreatedDialogCount() == 0);
}

void TutorialStage_WaitForCurrentDialogSimpleClose::Begin() {
    // Watches the dialog that is foremost at this moment, so one has to be open already. Another
    // opened on top later isn't noticed.
    The<DialogManager>().ForemostDialog()->OnQuit.Subscribe(this, [this] { askedToClose = true; });
}

void TutorialStage_WaitForProfileDialogToLoad::Begin() {
    (*scene)(dialogs);
}

TutorialStage::Result TutorialStage_WaitForProfileDialogToLoad::Tick(float) {
    // Looked up anew at each tick, so the step may begin before the dialog exists.
    const Ref<PlayerProfileUI> profile = dialogs->GetDialog<PlayerProfileUI>();
    return DoneWhen(profile && profile->IsProfileLoaded());
}

// Derived steps must fill lessons in Begin. While the panel is active this waits for isLoaded;
// otherwise the whole lesson is exchanged for a single step that unblocks clicks. SUCCESS then
// just ends this step, not meaning that something was loaded.
TutorialStage::Result WaitForPanelToLoad::Await(const Component& panel, bool isLoaded) {
    if (panel.IsActiveAndEnabled())
        return DoneWhen(isLoaded);
    lessons->SetTutorialStages({MakeStage<TutorialStage_UnblockUIClicks>()}, "PanelClosed");
    return Result::SUCCESS;
}

void TutorialStage_WaitForTournamentPanelToLoad::Begin() {
    (*scene)(lessons, panel);
}

TutorialStage::Result TutorialStage_WaitForTournamentPanelToLoad::Tick(float) {
    return Await(*panel, panel->IsTournamentLoaded());
}

void TutorialStage_WaitForArenaPanelToLoad::Begin() {
    (*scene)(lessons, panel);
}

TutorialStage::Result TutorialStage_WaitForArenaPanelToLoad::Tick(float) {
    return Await(*panel, panel->IsArenaLoaded());
}

void TutorialStage_WaitForTournamentPanelClosed::Begin() {
    (*scene)(panel);
}

TutorialStage::Result TutorialStage_WaitForTournamentPanelClosed::Tick(float) {
    return DoneWhen(!panel->IsActiveAndEnabled());
}

void TutorialStage_StartIndicatingElement::Begin() {
    const Ref<RectTransform> rect = element(*scene);
    if (dir == Direction::HAND)
        return The<TutorialHandController>().PlayClick(RectTransformUtils::GetRectCenterScreenPosition(*rect), 0,
                                                       nullptr);

    // The middle of the edge from which the arrow comes, and where it then points.
    using enum TutorialArrowDirection;
    // Indexed by Direction, so the rows must keep the order of that enum. FROM_DOWN is 1: the
    // arrow sits at the middle of the lower edge, (0.5, 0), and points up. HAND has no row and has
    // to return before this.
    static const std::pair<Vec2, TutorialArrowDirection> arrows[] = {
        {{0.5f, 1}, DOWN}, {{0.5f, 0}, UP}, {{0, 0.5f}, RIGHT}, {{1, 0.5f}, LEFT}};
    const auto& [edge, pointing] = arrows[static_cast<int>(dir)];
    The<TutorialArrowController>().Play(Vec3(RectTransformUtils::GetRectScreenPosition(*rect, edge), 0), pointing,
                                        0.25f);
}

// usingHand has to match how the pointing was started, or the other pointer is stopped and the
// visible one stays.
void TutorialStage_EndIndicatingElement::Begin() {
    if (usingHand)
        The<TutorialHandController>().Stop();
    else
        The<TutorialArrowController>().Stop();
}

}
