/*
 * Drives four small parts of the interface. ClaimableView and PointCheckboxView are set from
 * outside and switch their objects on and off to match. ImagePreviewButton and
 * ButtonCountdownClick carry a state of their own: the one is enlarged or not, with a blocker that
 * lives as long as the enlargement, the other counts down in Update and then presses its button.
 * Both go back to rest when they are disabled.
 */
#include "game/ui/rewards/ClaimableView.h"
#include "engine/core/Time.h"
#include "game/foundation/audio/InterfaceSounds.h"
#include "game/ui/motion/Pulses.h"

namespace kivo {

KIVO_COMPONENT(ClaimableView)
KIVO_COMPONENT(PointCheckboxView)
KIVO_COMPONENT(ImagePreviewButton)
KIVO_COMPONENT(ButtonCountdownClick)

void ClaimableView::Describe(Fields& f) {
    f("_lockedSceneObject", _lockedSceneObject).Required()("_claimableSceneObject", _claimableSceneObject).Required();
    f("_claimedSceneObject", _claimedSceneObject).Required()("_button", _button).Required();
}

void ClaimableView::Show(const Ref<SceneObject>& look, Callback<> onClick) {
    for (const Ref<SceneObject>& each : {_lockedSceneObject, _claimableSceneObject, _claimedSceneObject})
        each->SetActive(each == look);
    action = std::move(onClick);
    // The button is hooked up once; later calls just replace the action that Clicked runs.
    if (!std::exchange(listening, true))
        _button->OnClick(this, &ClaimableView::Clicked);
}

void PointCheckboxView::Set(bool isChecked, std::optional<Color> glowColor) {
    _checkmark->SetActive(isChecked);
    _glowImage->SetActive(glowColor.has_value());
    if (glowColor)
        _glowImage->SetColor(*glowColor);
    _checkmark->GetComponent<PulseFade>()->SetEnabled(glowColor.has_value());
}

// --- the enlarged picture

void ImagePreviewButton::Start() {
    GetComponent<Button>()->OnClick(this, &ImagePreviewButton::OnButtonClick);
}

void ImagePreviewButton::Show() {
    // A second blocker would take the place of the first in the member, and nobody could destroy
    // that one any more.
    if (std::exchange(isShown, true))
        return;
    blocker = SceneObject::CreateRect("Blocker", &GetComponentInParent<Canvas>()->GetTransform());
    blocker->GetRect().FillParent();
    blocker->AddComponent<Image>(); // without a sprite it is only touched
    blocker->AddComponent<Button>()->OnClick(this, &ImagePreviewButton::Hide);
    blocker->AddComponent<PlayButtonSoundOnClick>();
    ScaleTo(enlargedScale);
}

void ImagePreviewButton::Hide() {
    if (!std::exchange(isShown, false))
        return;
    blocker->Destroy();
    ScaleTo(1);
}

void ImagePreviewButton::OnDisable() { // nobody could take the blocker away
    if (!std::exchange(isShown, false))
        return;
    if (blocker)
        blocker->Destroy();
    if (targetImage) {
        Tween::Kill(targetImage->GetTransform());
        targetImage->GetTransform().SetLocalScale(Vec3(1));
    }
}

void ImagePreviewButton::ScaleTo(float size) {
    Transform& picture = targetImage->GetTransform();
    // Shrinking may begin while the enlarging still runs; two tweens would fight over the scale.
    Tween::Kill(picture);
    Tween::Scale(picture, size, 0.25f).Ease(Ease::InOutSine);
}

// --- the countdown

void ButtonCountdownClick::StartCountdown(float seconds) {
    countdownTime = countdownTimeLeft = seconds;
    countdown = true;
    countdownFill->SetValue(1);
}

void ButtonCountdownClick::StopCountdown() {
    countdown = false;
    countdownTimeLeft = countdownTime;
    if (countdownFill)
        countdownFill->SetValue(1);
}

void ButtonCountdownClick::Update() {
    if (!countdown)
        return;
    countdownTimeLeft = std::max(countdownTimeLeft - Time::Delta(), 0.0f);
    // With 2 of 5 seconds left the slider stands at 0.4. A countdown of 0 seconds never gets to
    // this division.
    if (countdownTimeLeft > 0)
        return countdownFill->SetValue(countdownTimeLeft / countdownTime);
    // Stopped before the press, so that a handler may start a new countdown without it being
    // cleared here.
    StopCountdown();
    GetComponent<Button>()->Press();
}

}
