/*
 * Drives four displays around a round: the deadwood count, screen parts that come and go with the
 * round, the countdown and the prompt for an empty stock. The first two subscribe in Start and
 * then follow the events of the hand and the game. The other two wait for SetTimeToNextRound, Show
 * and Hide.
 */
#include "game/table/controls/RoundDisplays.h"
#include "engine/core/Time.h"
#include "engine/motion/Tween.h"
#include "game/cards/GameCardGroupHelper.h"
#include "game/localization/LocText.h"
#include "game/table/game/GameController.h"
#include "game/table/hand/HandCardsController.h"

namespace kivo {

KIVO_COMPONENT(DeadwoodDisplay)
KIVO_COMPONENT(ShowOnlyDuringRound)
KIVO_COMPONENT(NextRoundTimer)
KIVO_COMPONENT(OutOfCardsPrompt)

static constexpr float fadeSeconds = 0.3f;

// --- deadwood

void DeadwoodDisplay::Describe(Fields& f) {
    f("deadwoodAmountText", _deadwoodAmountText).Required();
    f("ginColor", _ginColor)("knockColor", _knockColor)("overLimitColor", _overLimitColor);
}

void DeadwoodDisplay::Inject(Container& c) {
    c(hand);
}

void DeadwoodDisplay::Start() {
    hand->OnCardsUpdated.Subscribe(this, &DeadwoodDisplay::Refresh);
    Refresh();
}

void DeadwoodDisplay::Refresh() {
    constexpr int limit = GameCardGroupHelper::MAX_KNOCK_POINTS;
    const int points = hand->CalculateDeadwoodPoints();
    _deadwoodAmountText->SetText(std::to_string(points) + "/" + std::to_string(limit));
    // Zero takes the gin colour, 1 up to and including the limit the knock colour, more than that
    // the third.
    _deadwoodAmountText->SetColor(points == 0 ? _ginColor : points <= limit ? _knockColor : _overLimitColor);
}

// --- only during rounds

void ShowOnlyDuringRound::Inject(Container& c) {
    c(game);
}

void ShowOnlyDuringRound::Start() {
    group = GetComponent<CanvasGroup>();
    game->OnGameStarted.Subscribe(this, &ShowOnlyDuringRound::Show);
    game->RoundEnded.Subscribe(this, &ShowOnlyDuringRound::Hide);
    // The start event may have passed already, so a running round keeps the authored look;
    // otherwise the group is hidden without a fade.
    if (game->RoundStage == RoundStage::RUNNING)
        return;
    group->alpha = 0;
    group->SetInteractable(false);
}

void ShowOnlyDuringRound::Show() {
    Tween::Kill(group);
    Tween::Fade(group, 1, fadeSeconds).Delay(_appearDelay);
    group->SetInteractable(true);
}

void ShowOnlyDuringRound::Hide() {
    Tween::Kill(group);
    Tween::Fade(group, 0, fadeSeconds);
    group->SetInteractable(false);
}

// --- until the next round

void NextRoundTimer::SetTimeToNextRound(float seconds) {
    // The time has to be set before SetActive: OnEnable reads it and would switch the timer off
    // again at the initial -1.
    _remainingTime = seconds;
    SetActive(true);
    UpdateTimer(static_cast<int>(std::ceil(seconds)));
}

void NextRoundTimer::OnEnable() {
    if (_remainingTime <= -1)
        SetActive(false);
}

void NextRoundTimer::Update() {
    const float before = std::exchange(_remainingTime, _remainingTime - Time::Delta());
    // The text changes when a whole second is crossed: from 2.01 to 1.99 it becomes 2, from 0.01
    // to -0.01 "Start!", which then stays for about a second.
    if (std::floor(before) != std::floor(_remainingTime))
        UpdateTimer(static_cast<int>(std::floor(before)));
    if (_remainingTime < -1)
        SetActive(false);
}

void NextRoundTimer::UpdateTimer(int s) {
    _timerText->SetText(s < 1 ? "Start!" : std::to_string(s));
    Transform& text = _timerText->GetTransform();
    Tween::Kill(text);
    text.SetLocalScale(Vec3(1.5f));
    Tween::Scale(text, 1, 0.5f);
}

// --- no cards left

void OutOfCardsPrompt::Describe(Fields& f) {
    f("fadeGroup", _fadeGroup).Required()("dots", _dots)("fadedDotOpacity", _fadedDotOpacity);
}

void OutOfCardsPrompt::Show() {
    constexpr float step = 0.3f, blink = 0.5f;
    SetActive(true);
    Tween::Kill(_fadeGroup);
    _fadeGroup->alpha = 0;
    Tween::Fade(_fadeGroup, 1, fadeSeconds);
    for (std::size_t i = 0; i < _dots.size(); ++i) {
        const Ref<Image>& dot = _dots[i];
        Tween::Kill(dot);
        dot->SetAlpha(_fadedDotOpacity);
        // With three dots, each brightens for 0.5 s, stays for 0.9 s and fades for 0.5 s. They
        // begin at 0, 0.3 and 0.6 s, so the light runs along the row until OnDisable kills the
        // loops.
        Tween::Sequence()
            .Append(Tween::Fade(dot, 1, blink))
            .Interval(static_cast<float>(_dots.size()) * step)
            .Append(Tween::Fade(dot, _fadedDotOpacity, blink))
            .LinkTo(dot)
            .Delay(static_cast<float>(i) * step)
            .Loops(-1);
    }
}

void OutOfCardsPrompt::Hide() {
    if (!Owner().IsActiveSelf())
        return;
    Tween::Kill(_fadeGroup);
    Tween::Fade(_fadeGroup, 0, fadeSeconds).OnComplete(this, [this] { SetActive(false); });
}

void OutOfCardsPrompt::OnDisable() {
    for (const Ref<Image>& dot : _dots)
        Tween::Kill(dot);
}

}
