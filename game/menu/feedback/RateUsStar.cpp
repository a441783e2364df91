/*
 * Turns touches on one star into clicks and plays its change between selected and not. Update and
 * the pointer handlers share isEntered and isClicked, so one pass of a finger raises OnCLick once.
 * Select and Deselect share IsShown and `change`, so the later request replaces the one still
 * pending.
 */
#include "game/menu/feedback/RateUsStar.h"

#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"
#include "game/foundation/device/KivoInput.h"

namespace kivo {

KIVO_COMPONENT(RateUsStar)

void RateUsStar::Describe(Fields& f) {
    f("glowImage", glowImage).Required()("selectionImage", selectionImage).Required();
    f("selectionParticleSystem", selectionParticleSystem).Required();
    f("selectSound", selectSound)("deselectSound", deselectSound);
}

void RateUsStar::Start() {
    selectionParticleSystem->SetActive(false);
    selectionImage->SetActive(false);
    selectionImage->SetColor(selectionImage->GetColor().WithAlpha(0));
}

void RateUsStar::Update() {
    if (!KivoInput::GetMouseButton(0))
        isEntered = isClicked = false; // a finger that is lifted leaves nothing
    else if (isEntered && !std::exchange(isClicked, true))
        OnCLick.Raise(*this);
}

void RateUsStar::OnPointerDown(PointerEvent&) {
    if (!std::exchange(isClicked, true))
        OnCLick.Raise(*this);
}

void RateUsStar::Select(float delay) {
    if (std::exchange(IsShown, true))
        return;
    // IsShown has changed at once, but the look follows after the delay. An older Deselect still
    // waiting or fading must be stopped, or it would hide the star again.
    change.Stop();
    Tween::Kill(selectionImage);
    Tween::Kill(&selectionImage->GetTransform());
    change = RunAfter(delay, [this] {
        selectionImage->SetActive(true);
        // A punch that was killed halfway may have left another scale behind.
        selectionImage->GetTransform().SetLocalScale({1, 1, 1});
        selectionParticleSystem->SetActive(true);
        Sound(selectSound);
        Tween::PunchScale(selectionImage->GetTransform(), {0.7f, 0.7f, 0.7f}, 0.15f);
        Tween::Fade(selectionImage, 1, 0.15f).Ease(Ease::OutCubic);
    });
}

void RateUsStar::Deselect(float delay) {
    if (!std::exchange(IsShown, false))
        return;
    change.Stop();
    Tween::Kill(selectionImage);
    Tween::Kill(&selectionImage->GetTransform());
    change = RunAfter(delay, [this] {
        selectionParticleSystem->SetActive(false);
        Sound(deselectSound);
        Tween::Scale(selectionImage->GetTransform(), 1, 0.15f);
        Tween::Fade(selectionImage, 0, 0.15f).Ease(Ease::OutSine).OnComplete(this, [this] {
            selectionImage->SetActive(false);
        });
    });
}

void RateUsStar::SetGlowActive(bool on) {
    glowImage->SetActive(on);
}

void RateUsStar::Sound(const SoundManager2D::Clip& clip) const {
    // The pitch rises along the row: 0.9 at index 0, 1.0 at index 2 and 1.1 at index 4.
    SoundManager2D::playOneShotSoundPitch(clip, 0.9f + 0.05f * static_cast<float>(Index), 1, 0);
}

}
