#include "game/tutorial/widgets/TutorialDialogs.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Screen.h"
#include "game/services/analytics/Analytics.h"
#include "game/tutorial/engine/TutorialStateCleaner.h"
#include "game/tutorial/script/FirstTimeUserExperienceStarter.h"
#include "game/ui/guidance/UiHandController.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(TutorialExitDialog)
KIVO_COMPONENT(TutorialOfferDialog)
KIVO_COMPONENT(TutorialSceneStarter)

// --- leaving

void TutorialExitDialog::Describe(Fields& f) {
    f("UI_ExitToMainMenu", &TutorialExitDialog::UI_ExitToMainMenu)("UI_Continue", &TutorialExitDialog::UI_Continue);
}

void TutorialExitDialog::Inject(Container& c) {
    c(dialogBase, tutorialStateCleaner);
}

void TutorialExitDialog::UI_ExitToMainMenu() {
    Analytics::Event("TutorialExit_MainMenu");
    tutorialStateCleaner->LeaveForMenu();
}

void TutorialExitDialog::UI_Continue() {
    Analytics::Event("TutorialExit_Continue");
    dialogBase->UI_Quit();
}

// --- beginning

void TutorialOfferDialog::Describe(Fields& f) {
    f("handController", handController).Required()("handClickArea", handClickArea).Required();
    f("UI_PlayTutorial", &TutorialOfferDialog::UI_PlayTutorial)("UI_No", &TutorialOfferDialog::UI_No);
}

void TutorialOfferDialog::Inject(Container& c) {
    c(dialogBase);
}

void TutorialOfferDialog::Start() {
    dialogBase->OnFadeInComplete.Subscribe(this, &TutorialOfferDialog::ShowHand);
}

void TutorialOfferDialog::ShowHand() {
    RunAfter(0.5f, Callback<>(this, [this] {
                 const Vec3 target(RectTransformUtils::GetRectAnchorScreenPosition(*handClickArea), 0);
                 const Vec3 aside(static_cast<float>(Screen::Width()) / 15, 0, 0);
                 handController->PlayClick(target + aside, target, 0);
             }));
}

void TutorialOfferDialog::OnDestroy() {
    if (handController) // a dialog's parts go in any order
        handController->Stop();
}

void TutorialOfferDialog::UI_PlayTutorial() {
    Analytics::Event("TutorialOfferDialog_Tutorial");
    Scenes::Load("Tutorial");
}

void TutorialOfferDialog::UI_No() {
    Analytics::Event("TutorialOfferDialog_No");
    dialogBase->UI_Quit();
}

void TutorialSceneStarter::Inject(Container& c) {
    c(starter);
}
void TutorialSceneStarter::Start() {
    starter->StartGameTutorial();
}

}
