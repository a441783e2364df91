#pragma once
#include "engine/ui/Button.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class LocalStatsService;
class TutorialStateCleaner;

// Stands beside the table while the first game is taught. Testers may leave all tutorials at once.
class TutorialSkipButton : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/Tutorial/TutorialSkipButton";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnDestroy() override { onClick = {}; } // it may know this button

    void Show(Callback<> action);
    void Hide();
    void OnSkipClick() { onClick(); }
    void OnSkipAllClick();

private:
    Ref<Button> skipButton, skipAllButton;
    Ref<Transform> skipAllRoot;
    Callback<> onClick;
    bool isShown = false;

    LocalStatsService* localStatsService = nullptr;
    TutorialStateCleaner* tutorialStateCleaner = nullptr;
};

}
