/*
 * Steps that steer what surrounds the cards: which clicks count, which button is waited for, what
 * is shown, and how the player leaves. Most do their work in Begin and leave a lasting effect,
 * such as the filters in the input module or the handler of the pause button, which a later step
 * has to replace or remove. Waiting for a button is different: it listens and points until the
 * click and tidies up in End. Both offers to leave share one confirmation, and its yes leads to
 * QuitTutorial.
 */
#include "game/tutorial/stages/ControlStages.h"
#include "engine/core/Format.h"
#include "engine/ui/InputModule.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/localization/LocText.h"
#include "game/services/analytics/Analytics.h"
#include "game/tutorial/engine/TutorialStateCleaner.h"
#include "game/tutorial/widgets/TutorialSkipButton.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/guidance/TutorialArrowController.h"
#include "game/ui/guidance/TutorialFilterTag.h"
#include "game/ui/guidance/TutorialHandController.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

// --- which clicks count

static StandaloneInputModule& CurrentModule() {
    // The cast is to a reference, so an input module of another type throws here instead of giving
    // null.
    return dynamic_cast<StandaloneInputModule&>(*EventSystem::Current()->Module());
}

// Testers reach their console in every tutorial.
static bool IsPartOfDebugConsole(const SceneObject& object) {
    const SceneObject* top = &object;
    while (top->Parent())
        top = top->Parent();
    return top->Name() == "DebugConsole";
}

void TutorialStage_BlockUIClicks::Begin() {
    // The filter owns a copy of the tags and so doesn't depend on this step, which is over long
    // before the filter is. It looks for the tag on the very object it is given, not on its
    // parents, so a tag on a panel doesn't open the buttons inside.
    const auto allowed = [tags = allowedTags](SceneObject& object) {
        const Ref<TutorialFilterTag> tag = object.GetComponent<TutorialFilterTag>();
        return (tag && std::find(tags.begin(), tags.end(), tag->FilterTag) != tags.end()) ||
            IsPartOfDebugConsole(object);
    };
    StandaloneInputModule& module = CurrentModule();
    module.OnFilterDrag = allowed;
    // A refused click is answered with a sound; a refused drag, filtered by the bare function
    // above, stays silent.
    module.OnFilterClick = [allowed, audio = &The<IInGameAudioPlayer>()](SceneObject& object) {
        const bool answer = allowed(object);
        if (!answer)
            audio->PlayActionDenied();
        return answer;
    };
}

void TutorialStage_UnblockUIClicks::Begin() {
    StandaloneInputModule& module = CurrentModule();
    module.OnFilterClick = nullptr;
    module.OnFilterDrag = nullptr;
}

// --- a button

void TutorialStage_WaitForButtonClick::Begin() {
    (*scene)(arrow, hand);
    button = containerFunc(*scene);
    listening = button->click.Listeners().Watch(Callback<>(this, [this] { complete = true; }));
    pointing.Show(Callback<>(this, &TutorialStage_WaitForButtonClick::ShowIndicator));
    // Without skipIfDisabled this is false and the click is awaited. With it, a button that is
    // hidden or greyed out sets it to true, and the first Tick ends the step.
    complete = skipIfDisabled && !(button->IsActiveAndEnabled() && button->IsInteractable());
}

void TutorialStage_WaitForButtonClick::ShowIndicator() {
    const auto corners = button->GetRect().WorldCorners();
    const auto toScreen = [&](Vec3 world) {
        return RectTransformUtils::GetRectScreenPosition(button->GetTransform(), world);
    };
    if (indicator == Indicator::ARROW_FROM_TOP) {
        // The arrow comes from above: x from the button's position, y from its upper edge.
        const Vec3 position = button->GetTransform().Position();
        arrow->Play(Vec3(toScreen({position.x, corners[1].y, position.z}), 0), TutorialArrowDirection::DOWN, 0.25f);
    }
    if (indicator == Indicator::HAND)
        hand->PlayClick(toScreen((corners[0] + corners[2]) * 0.5f) + indicatorOffset, 0, nullptr);
}

void TutorialStage_WaitForButtonClick::End() {
    // Runs after the click and also when the step is cancelled. Arrow and hand are shared with
    // other steps, so this one stops just the one it has used.
    listening.Stop();
    pointing.Stop();
    if (indicator == Indicator::ARROW_FROM_TOP)
        arrow->Stop();
    if (indicator == Indicator::HAND)
        hand->Stop();
}

// --- things of the scene

void TutorialStage_SetTransformActive::Begin() {
    // The id may be registered as either type. If it is neither, the error is logged and the
    // lesson goes on.
    if (scene->Has<Transform>(injectId) || scene->Has<SceneObject>(injectId))
        Named<Transform>(*scene, injectId)->SetActive(active);
    else
        Log::Error(Format("Transform with id {0} not found!", injectId));
}

void TutorialStage_SetTransformParent::Begin() {
    Named<Transform>(*scene, rectTransformInjectId)
        ->SetParent(Named<Transform>(*scene, parentRectTransformInjectId).Get());
}

void TutorialStage_SetEscCloseDialogs::Begin() {
    The<DialogManager>().EscCloseDialogs = escCloseDialogs;
}

// --- leaving

void TutorialStage_QuitTutorialStage::Begin() {
    (*scene)(dialogManager, localStatsService, tutorialStateCleaner);
}

void TutorialStage_QuitTutorialStage::ShowConfirmQuit() {
    const auto dialog = dialogManager->CreateDialog<ConfirmationDialog>();
    // The answer counts even if the lesson has ended meanwhile and nobody else knows this step any more.
    const auto self = std::static_pointer_cast<TutorialStage_QuitTutorialStage>(shared_from_this());
    // No has an empty callback, so the lesson simply continues; yes carries the one that quits.
    dialog->Set(LocText::CONFIRM_QUIT_TITLE(), LocText::CONFIRM_EXITTUTORIAL(), {}, LocText::NO_BUTTON(),
                Callback<>([self] { self->QuitTutorial(); }), LocText::YES_BUTTON());

    // Above the tutorial's own darkness, hostess and hand.
    Run::NextFrame(Callback<>([canvas = dialog->GetComponentInParent<Canvas>()] {
        // A frame has passed, and the dialog may have been closed in it.
        if (!canvas)
            return;
        canvas->mode = CanvasMode::Overlay;
        canvas->sortingOrder = 666;
    }));
}

void TutorialStage_QuitTutorialStage::QuitTutorial() {
    // A skipped lesson is recorded like a finished one, so FinishedInGameTutorial is true from now
    // on.
    localStatsService->Modify([](LocalStats& stats) { stats.TutorialFinished = stats.TutorialFinished + 1; });
    tutorialStateCleaner->BreakOff();
    // A step may have switched the back key off for dialogs, and the menu needs it again.
    dialogManager->EscCloseDialogs = true;
    Analytics::Event("TutorialStage_SkipTutorial");
    tutorialStateCleaner->OpenMenu();
}

void TutorialStage_AssignTutorialQuitToPauseButton::Begin() {
    // Fetches the services now, since the click that needs them comes after this step is over.
    TutorialStage_QuitTutorialStage::Begin();
    The<HUD>().PauseMenuButtonHandler =
        std::static_pointer_cast<TutorialStage_AssignTutorialQuitToPauseButton>(shared_from_this());
}

void TutorialStage_SetSkipButtonActive::Begin() {
    TutorialStage_QuitTutorialStage::Begin();
    auto& skipButton = The<TutorialSkipButton>();
    if (!active)
        return skipButton.Hide();
    skipButton.Show(Callback<>([self = std::static_pointer_cast<TutorialStage_SetSkipButtonActive>(
                                    shared_from_this())] { self->ShowConfirmQuit(); }));
}

}
