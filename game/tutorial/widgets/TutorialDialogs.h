#pragma once
#include "game/ui/dialogs/DialogSimple.h"

namespace kivo {

class FirstTimeUserExperienceStarter;
class TutorialStateCleaner;
class UiHandController;

// Asks a player who is leaving the lesson whether to go on with it.
class TutorialExitDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void UI_ExitToMainMenu();
    void UI_Continue();

private:
    Ref<DialogSimple> dialogBase;
    TutorialStateCleaner* tutorialStateCleaner = nullptr;
};

// Offers the lesson; a hand taps the answer that starts it.
class TutorialOfferDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnDestroy() override;
    void UI_PlayTutorial();
    void UI_No();

private:
    void ShowHand();

    Ref<DialogSimple> dialogBase;
    Ref<UiHandController> handController;
    Ref<RectTransform> handClickArea;
};

// The scene "Tutorial": whoever opens it gets the first lesson, at the card table.
class TutorialSceneStarter : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Start() override;

private:
    FirstTimeUserExperienceStarter* starter = nullptr;
};

}
