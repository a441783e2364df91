#include "game/tutorial/stages/PresentationStages.h"
#include "engine/core/Utf.h"
#include "game/foundation/audio/GameAudioMixerGroupsData.h"
#include "game/localization/Translator.h"
#include "game/tutorial/effects/TutorialBackgroundAreaFade.h"
#include "game/tutorial/effects/TutorialFades.h"
#include "game/tutorial/effects/TutorialScanlinesEffect.h"
#include "game/tutorial/engine/TutorialResources.h"
#include "game/tutorial/widgets/TutorialProgressBar.h"
#include "game/ui/guidance/TutorialArrowController.h"
#include "game/ui/guidance/TutorialHandController.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

ScreenTarget ScreenTarget::Element(Provider<Ref<RectTransform>> element) {
    return Found([element = std::move(element)](Container& scene) {
        return RectTransformUtils::GetRectCenterScreenPosition(*element(scene)); // wherever it is held
    });
}

ScreenTarget ScreenTarget::Bound(std::string id) {
    return Element([id = std::move(id)](Container& scene) { return Named<RectTransform>(scene, id); });
}

// --- the hostess

void TutorialStage_ShowHostess::Inject(Container& c) {
    c(hostess);
}

void TutorialStage_ShowHostess::Begin() {
    hostess->AppearSoon([self = std::static_pointer_cast<TutorialStage_ShowHostess>(shared_from_this())] {
        self->hostess->ShowText(self->position, self->state, self->text, std::nullopt, {}, self->imageSprite);
    });
}

void TutorialStage_ShowHostessButton::Inject(Container& c) {
    c(hostess, hand);
}

void TutorialStage_ShowHostessButton::Begin() {
    done = false;
    hostess->AppearSoon({this, &TutorialStage_ShowHostessButton::Show});
}

float TutorialStage_ShowHostessButton::HandDelayFor(std::string_view text) {
    return 2.2f + 2.8f * std::clamp((static_cast<float>(Utf16Length(text)) - 40) / 89, 0.0f, 1.0f);
}

void TutorialStage_ShowHostessButton::Show() {
    hostess->ShowText(position, state, text, buttonText, {}, imageSprite);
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
    pointing.Stop();
    hand->Stop();
}

void TutorialStage_ShowHostessButton::Cancel() {
    End();
    hostess->Hide();
}

// --- the box at the card table

void TutorialStage_ShowHint::Inject(Container& c) {
    c(promptBox);
    container = &c;
}

void TutorialStage_ShowPrompt::Begin() {
    promptBox->ShowPrompt(text(), position(*container), arrowStyle,
                          Callback<>(this, [this] { showingComplete = true; }));
}

// --- the lesson's progress

TutorialStage_SetProgressBar::TutorialStage_SetProgressBar(std::string stageName, int stageId)
    : stageName(std::move(stageName))
    , title(Translator::T("TUTORIAL_STAGE_" + std::to_string(stageId) + "_TITLE"))
    , stageId(stageId) {}

void TutorialStage_SetProgressBar::Inject(Container& c) {
    c(bar);
}
void TutorialStage_SetProgressBar::Begin() {
    bar->SetStage(stageId, title);
}

// --- darkness and light

void TutorialStage_ShowBackgroundAreaFade::Inject(Container& c) {
    c(fade);
    container = &c;
}
void TutorialStage_ShowBackgroundAreaFade::Begin() {
    if (target)
        fade->ShowAgain(Callback<>(container, [fade = fade, container = container, target = target, radius = radius] {
            fade->Show(target.Place(*container), radius, backgroundMaskMultiplier);
        }));
    else
        fade->ShowCoverAll(backgroundMaskMultiplier);
}

void TutorialStage_HideBackgroundAreaFade::Inject(Container& c) {
    c(fade);
}
void TutorialStage_HideBackgroundAreaFade::Begin() {
    fade->Hide();
}

void TutorialStage_ShowCircleHighlight::Inject(Container& c) {
    c(highlight);
    container = &c;
}
void TutorialStage_ShowCircleHighlight::Begin() {
    if (target)
        highlight->ShowAgain(
            Callback<>(container,
                       [highlight = highlight, container = container, target = target, radius = radius,
                        thickness = thickness] { highlight->Show(target.Place(*container), radius, thickness); }));
    else
        highlight->ShowCoverAll();
}

void TutorialStage_HideCircleHighlight::Inject(Container& c) {
    c(highlight);
}
void TutorialStage_HideCircleHighlight::Begin() {
    highlight->Hide();
}

void TutorialStage_ShowBackgroundFade::Begin() {
    const Ref<TutorialBackgroundFade> fade = Named<TutorialBackgroundFade>(*container, injectId);
    visible ? fade->Show() : fade->Hide();
}

void TutorialStage_FlashIndicatorCanvasGroup::Begin() {
    group = func(*container);
    if (active)
        group->alpha = 0;
    Tween::Kill(group);
    const Tween pulse = Tween::Fade(group, active ? 1 : 0, 0.75f).Ease(Ease::OutSine);
    if (active)
        pulse.Loops(-1, LoopType::Yoyo).OnStart([shown = group] { shown->SetActive(true); });
}

void TutorialStage_FlashIndicatorCanvasGroup::End() {
    if (group)
        group->SetActive(false); // one that pulses wakes again as its movement starts
}

void TutorialStage_FlashScreen::Inject(Container& c) {
    c(flasher);
}
void TutorialStage_FlashScreen::Begin() {
    done = false;
    flasher->FlashScreen(Callback<>(this, [this] { done = true; }));
}

void TutorialStage_SetScanlinesActive::Inject(Container& c) {
    c(effect);
}
void TutorialStage_SetScanlinesActive::Begin() {
    active ? effect->StartEffect() : effect->StopEffect();
}

// --- hand and arrow

void TutorialStage_ShowButtonHandAbstract::Inject(Container& c) {
    c(hand).Optional(uiCamera, "UICamera"); // the menu has one
    container = &c;
}
void TutorialStage_ShowButtonHandAbstract::Begin() {
    button = GetButton();
    const auto corners = button->GetRect().WorldCorners();
    hand->PlayClick(ScreenSpace::FromWorld(uiCamera.Get(), (corners[0] + corners[2]) * 0.5f), 0.25f, nullptr);
}

void TutorialStage_ShowDragDropHand::Inject(Container& c) {
    c(hand);
    container = &c;
}
void TutorialStage_ShowDragDropHand::Begin() {
    hand->PlayDragDrop({{origin(*container), target(*container)}}, nullptr);
}

void TutorialStage_HideHand::Inject(Container& c) {
    c(hand);
}
void TutorialStage_HideHand::Begin() {
    hand->Stop();
}

void TutorialStage_HideArrow::Inject(Container& c) {
    c(arrow);
}
void TutorialStage_HideArrow::Begin() {
    arrow->Stop();
}

// --- music

void TutorialStage_SpawnMusicDJ::Inject(Container& c) {
    c(resources);
    container = &c;
}
void TutorialStage_SpawnMusicDJ::Begin() {
    container->Instantiate(resources->tutorialMusicDJ.Path());
}

void TutorialStage_TransitionToSnapshot::Inject(Container& c) {
    c(mixers);
}
void TutorialStage_TransitionToSnapshot::Begin() {
    mixers->Transition(targetSnapshot, timeToReach);
}

}
