#include "game/tutorial/widgets/TutorialDialogs.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Screen.h"
#include "game/net/Neighbours.h"
#include "game/tutorial/engine/TutorialStateCleaner.h"
#include "game/tutorial/script/FirstTimeUserExperienceStarter.h"
#include "game/ui/guidance/UiHandController.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(TutorialExitDialog)
KIVO_COMPONENT(TutorialOfferDialog)
KIVO_COMPONENT(TutorialSceneStarter)

static void Count(IAnalytics* analytics, const char* event) {
    if (analytics)
        analytics->Event(event, {});
}

// --- leaving

void TutorialExitDialog::Describe(Fields& f) {
    f("UI_ExitToMainMenu", &TutorialExitDialog::UI_ExitToMainMenu)("UI_Continue", &TutorialExitDialog::UI_Continue);
}

void TutorialExitDialog::Inject(Container& c) {
    c(dialogBase, tutorialStateCleaner).Optional(analytics);
}

void TutorialExitDialog::UI_ExitToMainMenu() {
    Count(analytics, "TutorialExit_MainMenu");
    tutorialStateCleaner->LeaveForMenu();
}

void TutorialExitDialog::UI_Continue() {
    Count(analytics, "TutorialExit_Continue");
    dialogBase->UI_Quit();
}

// --- beginning

void TutorialOfferDialog::Describe(Fields& f) {
    f("handController", handController)("handClickArea", handClickArea).Required();
    f("UI_PlayTutorial", &TutorialOfferDialog::UI_PlayTutorial)("UI_No", &TutorialOfferDialog::UI_No);
}

void TutorialOfferDialog::Inject(Container& c) {
    c(dialogBase).Optional(analytics);
    if (!handController)
        c.Optional(handController);
}

void TutorialOfferDialog::Start() {
    dialogBase->OnFadeInComplete.Subscribe(this, &TutorialOfferDialog::ShowHand);
}

void TutorialOfferDialog::ShowHand() {
    if (!handController)
        return;
    RunAfter(0.5f, Callback<>(this, [this] {
                 const Vec3 target(RectTransformUtils::GetRectAnchorScreenPosition(*handClickArea), 0);
                 const Vec3 aside(static_cast<float>(Screen::Width()) / 15, 0, 0);
                 handController->PlayClick(target + aside, target, 0);
             }));
}

void TutorialOfferDialog::OnDestroy() {
    if (handController)
        handController->Stop();
}

void TutorialOfferDialog::UI_PlayTutorial() {
    Count(analytics, "TutorialOfferDialog_Tutorial");
    Scenes::Load("Tutorial");
}

void TutorialOfferDialog::UI_No() {
    Count(analytics, "TutorialOfferDialog_No");
    dialogBase->UI_Quit();
}

void TutorialSceneStarter::Inject(Container& c) {
    c(starter);
}
void TutorialSceneStarter::Start() {
    starter->StartGameTutorial();
}

}
