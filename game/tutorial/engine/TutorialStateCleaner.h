#pragma once
#include "engine/core/Container.h"

namespace kivo {

class DialogManager;
class TutorialState;

// Takes everything off the screen that a tutorial may have left there, and lets the music be as loud as before.
class TutorialStateCleaner {
public:
    void Inject(Container& c) { container = &c; }
    void Clean();
    void BreakOff(); // ends the tutorial where it stands
    void OpenMenu();
    void LeaveForMenu() { BreakOff(), OpenMenu(); }

private:
    Container* container = nullptr; // the widgets are made when first asked for
};

// Ends the tutorial when the player comes back to the log-in. Bound on every visit of that scene but the first.
class ClearTutorialOnInitialize : public Initializable {
public:
    void Inject(Container& c);
    void Initialize() override;

private:
    TutorialState* tutorialState = nullptr;
    TutorialStateCleaner* tutorialStateCleaner = nullptr;
    Ref<DialogManager> dialogManager;
};

}
