/*
 * Holds the logic of two dialogs, one for leaving the lesson and one for offering it. Each answer
 * is reported to analytics before it takes effect, and the answers that change nothing just close
 * the dialog through dialogBase. The offer also waits for its fade-in to end and then lets a hand
 * click on the given area.
 */
#include "engine/core/Scenes.h"
#include "engine/draw/Screen.h"
#include "game/services/analytics/Analytics.h"
#include "game/tutorial/engine/TutorialStateCleaner.h"
#include "game/ui/dialogs/DialogSimple.h"
#include "game/ui/guidance/UiHandController.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

// Asks a player who is leaving the lesson whether to go on with it.
class TutorialExitDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("UI_ExitToMainMenu", &TutorialExitDialog::UI_ExitToMainMenu)("UI_Continue", &TutorialExitDialog::UI_Continue);
    }
    // Both must be filled before an answer is given, since the handlers use them without a test.
    void Inject(Container& c) override { c(dialogBase, tutorialStateCleaner); }

    void UI_ExitToMainMenu() {
        Analytics::Event("TutorialExit_MainMenu");
        tutorialStateCleaner->LeaveForMenu();
    }
    void UI_Continue() {
        Analytics::Event("TutorialExit_Continue");
        dialogBase->UI_Quit();
    }

private:
    Ref<DialogSimple> dialogBase;
    TutorialStateCleaner* tutorialStateCleaner = nullptr;
};
KIVO_COMPONENT(TutorialExitDialog)

// Offers the lesson; a hand taps the answer that starts it.
class TutorialOfferDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("handController", handController).Required()("handClickArea", handClickArea).Required();
        f("UI_PlayTutorial", &TutorialOfferDialog::UI_PlayTutorial)("UI_No", &TutorialOfferDialog::UI_No);
    }
    void Inject(Container& c) override { c(dialogBase); }
    // The hand is tied to the end of the fade-in, so it doesn't play over a dialog that is still
    // appearing.
    void Start() override { dialogBase->OnFadeInComplete.Subscribe(this, &TutorialOfferDialog::ShowHand); }
    void OnDestroy() override {
        if (handController) // a dialog's parts go in any order
            handController->Stop();
    }

    void UI_PlayTutorial() {
        Analytics::Event("TutorialOfferDialog_Tutorial");
        Scenes::Load("Tutorial");
    }
    void UI_No() {
        Analytics::Event("TutorialOfferDialog_No");
        dialogBase->UI_Quit();
    }

private:
    void ShowHand() {
        // The target is worked out inside the delayed call, so it is where the area stands half a
        // second later, when the hand starts.
        RunAfter(0.5f, [this] {
            const Vec3 target(RectTransformUtils::GetRectAnchorScreenPosition(*handClickArea), 0);
            // The hand starts to the right of its target by a fifteenth of the screen's width, 128
            // pixels on a screen 1920 wide, so the distance grows with the resolution.
            const Vec3 aside(static_cast<float>(Screen::Width()) / 15, 0, 0);
            handController->PlayClick(target + aside, target, 0);
        });
    }

    Ref<DialogSimple> dialogBase;
    Ref<UiHandController> handController;
    Ref<RectTransform> handClickArea;
};
KIVO_COMPONENT(TutorialOfferDialog)

}
