/*
 * Plays the menu's entrance with overlapping tweens: the bars, the content and the room name start
 * displaced, shrunk or hidden and move to their normal state.
 */
#include "game/menu/InitialMainMenuAnim.h"

#include "engine/ui/Canvas.h"

namespace kivo {

KIVO_COMPONENT(InitialMainMenuAnim)

void InitialMainMenuAnim::Describe(Fields& f) {
    f("topBar", topBar).Required()("bottomBar", bottomBar).Required();
    f("content", content).Required()("roomName", roomName).Required();
}

void InitialMainMenuAnim::Play(Callback<> onDone) {
    constexpr float seconds = 0.2f;
    const auto slideIn = [](const Ref<RectTransform>& rect, Vec2 from, float delay) {
        const Vec2 home = rect->AnchoredPosition();
        // The offset counts in multiples of the rectangle's own size, so {0, 1} starts a bar 80
        // high 80 units from its home.
        rect->SetAnchoredPosition(home + from * rect->GetRect().size);
        return Tween::AnchoredPosition(rect, home, seconds).Ease(Ease::OutCubic).Delay(delay);
    };
    slideIn(topBar, {0, 1}, 0.3f);
    slideIn(bottomBar, {0, -1}, 0.3f);

    content->alpha = 0;
    content->GetTransform().SetLocalScale(Vec3(0.7f));
    Tween::Scale(&content->GetTransform(), 1.0f, seconds).Ease(Ease::OutSine).Delay(0.125f);
    Tween::Fade(content, 1, seconds).Ease(Ease::OutCirc).Delay(0.125f);

    roomName->SetActive(false);
    // Ends at 0.325 + 0.2 = 0.525 s, after the bars at 0.5 s, so IsPlaying and onDone can go by
    // this tween alone.
    arrival = slideIn(roomName, {-1, 0}, 0.325f)
                  .OnStart(this, [this] { roomName->SetActive(true); })
                  .OnComplete(std::move(onDone));
}

}
