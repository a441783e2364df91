/*
 * Holds the state of one hole, moves it by tweens and gives it to the derived class's Write after
 * each frame's updates. The sheet's fade is tagged with the canvas group and the hole's movement
 * with tweens, so either can be replaced while the other runs on.
 */
#include "game/tutorial/effects/ScreenHole.h"
#include "engine/draw/Screen.h"

namespace kivo {

void ScreenHole::Awake() {
    SetActive(isShown);
}

void ScreenHole::LateUpdate() {
    Write(hole);
}

float ScreenHole::FromHeight1080(float length) {
    return length / 1080 * static_cast<float>(Screen::Height());
}

void ScreenHole::MoveTo(Hole end, float seconds) {
    Tween::Kill(tweens);
    const auto step = [this, from = hole, end](float share) {
        hole = {glm::mix(from.place, end.place, share), glm::mix(from.size, end.size, share),
                glm::mix(from.effect, end.effect, share)};
    };
    Tween::Progress(step, seconds, this).Ease(Ease::OutSine).Tag(tweens);
}

void ScreenHole::Init() {
    if (!std::exchange(isInitialized, true))
        canvasGroup->alpha = 0;
}

void ScreenHole::Appear(float seconds) {
    Init();
    isShown = true;
    SetActive(true);
    Tween::Kill(canvasGroup);
    Tween::Fade(canvasGroup, 1, seconds).Ease(Ease::OutSine);
}

void ScreenHole::OpenAt(Vec2 place, float size, float seconds) {
    // A hidden sheet starts with an open hole of twice the size, a covered one with a closed hole;
    // an open hole glides on from where it is. Size 200 thus starts at 400.
    const bool closed = isShown && hole.effect == 0;
    if (!isShown || closed)
        hole = {place, 2 * size, closed ? 0.0f : 1.0f};
    Appear(seconds);
    MoveTo({place, size, 1}, seconds);
}

void ScreenHole::Cover(float seconds) {
    inEveryWindow.Stop();
    if (!isShown)
        hole.effect = 0;
    Appear(seconds);
    MoveTo({hole.place, hole.size, 0}, seconds);
}

void ScreenHole::Leave(float lastSize, float seconds) {
    inEveryWindow.Stop();
    if (!std::exchange(isShown, false))
        return;
    MoveTo({hole.place, lastSize, hole.effect}, seconds);
    Tween::Kill(canvasGroup);
    Tween::Fade(canvasGroup, 0, seconds).Ease(Ease::OutSine).OnComplete(this, [this] { SetActive(false); });
}

}
