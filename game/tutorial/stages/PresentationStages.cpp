/*
 * Carries out what the presentation steps show. In Begin a step fetches its widget, from the scene
 * or through The<>, and hands it the work. The steps that wait for an answer pass a callback that
 * sets a flag, and Tick reads that flag. For the area fade, the circle highlight and the hand on
 * the hostess's button, the place is passed as a callback that works it out again when run, rather
 * than as a fixed point.
 */
#include "game/tutorial/stages/PresentationStages.h"
#include "engine/core/Utf.h"
#include "game/foundation/audio/GameAudioMixerGroupsData.h"
#include "game/localization/Translator.h"
#include "game/tutorial/effects/CircleHighlight.h"
#include "game/tutorial/effects/TutorialBackgroundAreaFade.h"
#include "game/tutorial/effects/TutorialFades.h"
#include "game/tutorial/effects/TutorialScanlinesEffect.h"
#include "game/tutorial/engine/TutorialResources.h"
#include "game/tutorial/widgets/TutorialProgressBar.h"
#include "game/ui/guidance/TutorialArrowController.h"
#include "game/ui/guidance/TutorialHandController.h"

namespace kivo {

// --- the hostess

void TutorialStage_ShowHostess::Begin() {
    (*scene)(hostess);
    // The lambda shares ownership of the step, so its text and image are still there when she
    // appears, even if the script has moved on. This works only for a step that is held by a
    // shared_ptr.
    hostess->AppearSoon([self = std::static_pointer_cast<TutorialStage_ShowHostess>(shared_from_this())] {
        self->hostess->ShowText(self->position, self->state, self->text, std::nullopt, {}, self->imageSprite);
    });
}

void TutorialStage_ShowHostessButton::Begin() {
    (*scene)(hostess, hand);
    // Cleared so that a step begun again waits for a new press.
    done = false;
    hostess->AppearSoon({this, &TutorialStage_ShowHostessButton::Show});
}

float TutorialStage_ShowHostessButton::HandDelayFor(std::string_view text) {
    // Up to 40 UTF-16 units give 2.2 s, 129 or more give 5 s, and between them the delay grows
    // evenly: 84 units make (84 - 40) / 89, about 0.49, and so about 3.6 s.
    return 2.2f + 2.8f * std::clamp((static_cast<float>(Utf16Length(text)) - 40) / 89, 0.0f, 1.0f);
}

void TutorialStage_ShowHostessButton::Show() {
    hostess->ShowText(position, state, text, buttonText, {}, imageSprite);
    // The press hides her and lets the next Tick end the step, so a script needs no separate step
    // to hide her after this one.
    hostess->setOnOkCallback(Callback<>(this, [this] {
        hostess->Hide();
        done = true;
    }));
    pointing.Show(Callback<>(this, [this] {
        Canvas::UpdateAll(); // the bubble is as large as its text only now
        const Vec2 okButton = ScreenSpace::FromWorld(hostess->UICamera().Get(), hostess->OkButtonPosition());
        hand->PlayClick(okButton, HandDelayFor(text), nullptr);
    }));
}

void TutorialStage_ShowHostessButton::End() {
    hostess->setOnOkCallback({});
    // Stopped before the hand, since pointing holds the callback that starts it.
    pointing.Stop();
    hand->Stop();
}

void TutorialStage_ShowHostessButton::Cancel() {
    End();
    // Cancelled before a press, she would otherwise stay on the screen.
    hostess->Hide();
}

// --- the box at the card table

void TutorialStage_ShowPrompt::Begin() {
    The<PromptBox>().ShowPrompt(text(), position(*scene), arrowStyle,
                                Callback<>(this, [this] { showingComplete = true; }));
}

// --- the lesson's progress

TutorialStage_SetProgressBar::TutorialStage_SetProgressBar(std::string stageName, int stageId)
    : stageName(std::move(stageName))
    , title(Translator::T("TUTORIAL_STAGE_" + std::to_string(stageId) + "_TITLE"))
    , stageId(stageId) {}

void TutorialStage_SetProgressBar::Begin() {
    The<TutorialProgressBar>().SetStage(stageId, title);
}

// --- darkness and light

void TutorialStage_ShowBackgroundAreaFade::Begin() {
    const Ref<TutorialBackgroundAreaFade> fade = &The<TutorialBackgroundAreaFade>();
    // The callback takes copies instead of this because the lit area stays after the step is over.
    if (target)
        fade->ShowAgain(Callback<>(scene, [fade, scene = scene, target = target, radius = radius] {
            fade->Show(target.Place(*scene), radius, backgroundMaskMultiplier);
        }));
    else
        fade->ShowCoverAll(backgroundMaskMultiplier);
}

void TutorialStage_HideBackgroundAreaFade::Begin() {
    The<TutorialBackgroundAreaFade>().Hide();
}

void TutorialStage_ShowCircleHighlight::Begin() {
    const Ref<CircleHighlight> highlight = &The<CircleHighlight>();
    if (target)
        highlight->ShowAgain(
            Callback<>(scene, [highlight, scene = scene, target = target, radius = radius, thickness = thickness] {
                highlight->Show(target.Place(*scene), radius, thickness);
            }));
    else
        highlight->ShowCoverAll();
}

void TutorialStage_HideCircleHighlight::Begin() {
    The<CircleHighlight>().Hide();
}

void TutorialStage_ShowBackgroundFade::Begin() {
    const Ref<TutorialBackgroundFade> fade = Named<TutorialBackgroundFade>(*scene, injectId);
    visible ? fade->Show() : fade->Hide();
}

void TutorialStage_FlashIndicatorCanvasGroup::Begin() {
    group = func(*scene);
    if (active)
        group->alpha = 0;
    // An earlier pulse runs without end, so it has to go before a new fade moves the same alpha.
    Tween::Kill(group);
    // A pulse takes 0.75 s from 0 to 1 and as long back, 1.5 s a round, and repeats endlessly. The
    // inactive case is a single fade to 0 from whatever alpha there is.
    const Tween pulse = Tween::Fade(group, active ? 1 : 0, 0.75f).Ease(Ease::OutSine);
    if (active)
        pulse.Loops(-1, LoopType::Yoyo).OnStart([shown = group] { shown->SetActive(true); });
}

void TutorialStage_FlashIndicatorCanvasGroup::End() {
    if (group)
        group->SetActive(false); // one that pulses wakes again as its movement starts
}

void TutorialStage_FlashScreen::Begin() {
    done = false;
    The<TutorialScreenFlasher>().FlashScreen(Callback<>(this, [this] { done = true; }));
}

void TutorialStage_SetScanlinesActive::Begin() {
    auto& effect = The<TutorialScanlinesEffect>();
    active ? effect.StartEffect() : effect.StopEffect();
}

// --- hand and arrow

void TutorialStage_ShowButtonHandAbstract::Begin() {
    const auto corners = GetButton()->GetRect().WorldCorners();
    const auto* uiCamera = scene->TryGet<Camera>("UICamera"); // the menu has one
    // The mean of two opposite corners is the middle: (100, 50) and (300, 110) give (200, 80). In
    // a scene without that camera a null pointer is passed on.
    The<TutorialHandController>().PlayClick(ScreenSpace::FromWorld(uiCamera, (corners[0] + corners[2]) * 0.5f), 0.25f,
                                            nullptr);
}

void TutorialStage_ShowDragDropHand::Begin() {
    // Both places are asked for once, here, so the hand is given fixed points even if the things
    // it points at move later.
    The<TutorialHandController>().PlayDragDrop({{origin(*scene), target(*scene)}}, nullptr);
}

void TutorialStage_HideHand::Begin() {
    The<TutorialHandController>().Stop();
}

void TutorialStage_HideArrow::Begin() {
    The<TutorialArrowController>().Stop();
}

// --- music

void TutorialStage_SpawnMusicDJ::Begin() {
    // Created in the step's scene; the step keeps no reference through which it could be stopped
    // later.
    scene->Instantiate(The<TutorialResources>().tutorialMusicDJ.Path());
}

void TutorialStage_TransitionToSnapshot::Begin() {
    The<GameAudioMixerGroupsData>().Transition(targetSnapshot, timeToReach);
}

}
