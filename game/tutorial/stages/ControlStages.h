#pragma once
#include "engine/ui/Button.h"
#include "game/table/hud/HUD.h"
#include "game/tutorial/effects/InEveryWindow.h"
#include "game/tutorial/stages/Places.h"

namespace kivo {

class DialogManager;
class LocalStatsService;
class TutorialArrowController;
class TutorialHandController;
class TutorialStateCleaner;

// Refuses all clicks and drags on the screen but those on what carries one of the tags. Holds until the next such step
// or until they are unblocked, also when the tutorial is broken off.
class TutorialStage_BlockUIClicks : public TutorialStage {
public:
    explicit TutorialStage_BlockUIClicks(std::vector<std::string> allowedTags = {})
        : allowedTags(std::move(allowedTags)) {}
    void Begin() override;

private:
    std::vector<std::string> allowedTags;
};

class TutorialStage_UnblockUIClicks : public TutorialStage {
public:
    void Begin() override;
};

class TutorialStage_WaitForButtonClick : public TutorialStage {
public:
    enum class Indicator { NONE, HAND, ARROW_FROM_TOP };

    // A button that may be skipped is, if it can't be clicked now. Nobody waits for one that has gone.
    TutorialStage_WaitForButtonClick(Provider<Ref<Button>> containerFunc, bool skipIfDisabled, Indicator indicator,
                                     Vec2 indicatorOffset = {0, 0})
        : containerFunc(std::move(containerFunc))
        , skipIfDisabled(skipIfDisabled)
        , indicator(indicator)
        , indicatorOffset(indicatorOffset) {}
    TutorialStage_WaitForButtonClick(std::string buttonInjectId, bool skipIfDisabled, Indicator indicator,
                                     Vec2 indicatorOffset = {0, 0})
        : TutorialStage_WaitForButtonClick(
              [id = std::move(buttonInjectId)](Container& c) { return Named<Button>(c, id); }, skipIfDisabled,
              indicator, indicatorOffset) {}
    void Begin() override;
    Result Tick(float) override { return DoneWhen(complete || !button); }
    void End() override;
    void Cancel() override { End(); }

private:
    void ShowIndicator();

    Provider<Ref<Button>> containerFunc;
    bool skipIfDisabled;
    Indicator indicator;
    Vec2 indicatorOffset; // pixels
    Ref<Button> button;
    Subscription listening;
    InEveryWindow pointing;
    bool complete = false;
    Ref<TutorialArrowController> arrow;
    Ref<TutorialHandController> hand;
};

class TutorialStage_SetTransformActive : public TutorialStage {
public:
    TutorialStage_SetTransformActive(std::string injectId, bool active)
        : injectId(std::move(injectId))
        , active(active) {}
    void Begin() override;

private:
    std::string injectId;
    bool active;
};

// Moves an element below another one; it stays where it is seen.
class TutorialStage_SetTransformParent : public TutorialStage {
public:
    TutorialStage_SetTransformParent(std::string rectTransformInjectId, std::string parentRectTransformInjectId)
        : rectTransformInjectId(std::move(rectTransformInjectId))
        , parentRectTransformInjectId(std::move(parentRectTransformInjectId)) {}
    void Begin() override;

private:
    std::string rectTransformInjectId, parentRectTransformInjectId;
};

// Whether the back key closes dialogs.
class TutorialStage_SetEscCloseDialogs : public TutorialStage {
public:
    explicit TutorialStage_SetEscCloseDialogs(bool escCloseDialogs)
        : escCloseDialogs(escCloseDialogs) {}
    void Begin() override;

private:
    bool escCloseDialogs;
};

// Base of the steps that offer to leave the tutorial. They are over at once, but whoever they gave the offer to keeps
// them.
class TutorialStage_QuitTutorialStage : public TutorialStage {
public:
    void Begin() override;
    void ShowConfirmQuit();
    void QuitTutorial();

private:
    Ref<DialogManager> dialogManager;
    LocalStatsService* localStatsService = nullptr;
    TutorialStateCleaner* tutorialStateCleaner = nullptr;
};

class TutorialStage_AssignTutorialQuitToPauseButton : public TutorialStage_QuitTutorialStage,
                                                      public IPauseMenuButtonHandler {
public:
    void Begin() override;
    void OnPauseMenuClick() override { ShowConfirmQuit(); }
};

class TutorialStage_SetSkipButtonActive : public TutorialStage_QuitTutorialStage {
public:
    explicit TutorialStage_SetSkipButtonActive(bool active)
        : active(active) {}
    void Begin() override;

private:
    bool active;
};

}
