/*
 * Animates and sounds the parts of a win screen: the result ribbon, the light on the winner's
 * side, the winner's music and a horn button. The parts don't call each other; their owner passes
 * in the result and the side, while the horn reacts to the pointer.
 */
#include "game/table/ending/WinScreenParts.h"
#include "engine/motion/Tween.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/behaviours/Run.h"

namespace kivo {

KIVO_COMPONENT(WinScreenHeader)
KIVO_COMPONENT(WinnerFrameOverlay)
KIVO_COMPONENT(MatchWinSounds)
KIVO_COMPONENT(HornButton)

void WinScreenHeader::Describe(Fields& f) {
    f("winScreenHeader", winScreenHeader).Required()("headerText", headerText).Required();
    f("ribbonImage", ribbonImage).Required()("gameLostRibbon", gameLostRibbon).Required();
    f("disableWhenLost", disableWhenLost);
}

void WinScreenHeader::Awake() {
    winScreenHeader->SetActive(false);
}

// Text and ribbon are changed at once while the header is still hidden, and it pops up 0.8 seconds
// later. A loss is not undone by a later call with a win: the sprite and the disabled objects
// stay.
void WinScreenHeader::Set(bool won, const std::string& text) {
    headerText->SetText(text);
    if (!won) {
        ribbonImage->SetSprite(gameLostRibbon);
        for (const Ref<SceneObject>& object : disableWhenLost)
            object->SetActive(false);
    }
    Run::After(0.8f, Callback<>(this, [this] {
                   winScreenHeader->SetActive(true);
                   Tween::Scale(winScreenHeader, 1, 0.25f).From(Vec3(0.6f)).Ease(Ease::OutBack);
               }));
}

void WinnerFrameOverlay::Start() {
    const Ref<Image> image = GetComponent<Image>();
    image->SetAlpha(0);
    Tween::Fade(image, 1, 0.4f).Ease(Ease::OutSine).Delay(0.5f);
}

void WinnerFrameOverlay::SetWinnerSide(WinnerSide side) {
    Vec3 scale = GetTransform().LocalScale();
    // Going through the absolute value makes repeated calls harmless: from 1, LEFT gives -1, LEFT
    // again keeps -1, and RIGHT returns to 1.
    scale.x = side == WinnerSide::RIGHT ? std::abs(scale.x) : -std::abs(scale.x);
    GetTransform().SetLocalScale(scale);
}

void MatchWinSounds::Start() {
    SoundManager2D::playOneShotSound(WinSound);
    DrumRollSource->Play();
}

void MatchWinSounds::StopDrumRoll() {
    Tween::Volume(DrumRollSource, 0, 0.2f);
}

void HornButton::Describe(Fields& f) {
    f("audioSource", audioSource).Required()("hornTransform", hornTransform).Required();
    f("pressedHornScale", pressedHornScale);
}

void HornButton::OnPointerDown(PointerEvent&) {
    Tween::Kill(hornTransform);
    hornTransform->SetLocalScale(Vec3(pressedHornScale));
    // The fade of an earlier release may still be running. Left alive, it would lower the volume
    // again and stop the sound that starts here.
    Tween::Kill(audioSource);
    audioSource->volume = 1;
    audioSource->Play();
}

void HornButton::OnPointerUp(PointerEvent&) {
    constexpr float seconds = 0.2f;
    // The closure holds its own reference to the source, not the button.
    Tween::Volume(audioSource, 0, seconds).Ease(Ease::OutSine).OnComplete([source = audioSource] { source->Stop(); });
    Tween::Scale(hornTransform, 1, seconds).Ease(Ease::OutSine);
}

}
