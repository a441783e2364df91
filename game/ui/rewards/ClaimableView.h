#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// A reward that is locked, can be claimed, or was claimed. A press runs what the last call said.
class ClaimableView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void SetLocked(Callback<> onClick = {}) { Show(_lockedSceneObject, std::move(onClick)); }
    void SetClaimable(Callback<> onClick = {}) { Show(_claimableSceneObject, std::move(onClick)); }
    void SetClaimed(Callback<> onClick = {}) { Show(_claimedSceneObject, std::move(onClick)); }

private:
    void Show(const Ref<SceneObject>& look, Callback<> onClick);
    void Clicked() { action(); }
    Ref<SceneObject> _lockedSceneObject, _claimableSceneObject, _claimedSceneObject;
    Ref<Button> _button;
    Callback<> action;
    bool listening = false;
};

// A check mark, with a pulsing glow if a colour is given.
class PointCheckboxView : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_glowImage", _glowImage).Required()("_checkmark", _checkmark).Required(); }
    void Set(bool isChecked, std::optional<Color> glowColor = {});

private:
    Ref<Image> _glowImage;
    Ref<SceneObject> _checkmark; // with a PulseFade
};

// A press enlarges a picture in place, the next one anywhere shrinks it back.
class ImagePreviewButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("targetImage", targetImage).Required()("enlargedScale", enlargedScale); }
    void Start() override;
    void OnDisable() override;
    void OnButtonClick() { isShown ? Hide() : Show(); }
    void Show();
    void Hide();

private:
    void ScaleTo(float size);
    Ref<Image> targetImage;
    float enlargedScale = 4;
    bool isShown = false;
    Ref<SceneObject> blocker;
};

// Presses its button by itself when a time is over; a slider shows how much is left.
class ButtonCountdownClick : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("countdownFill", countdownFill); }
    void StartCountdown(float seconds);
    void StopCountdown();
    void Update() override;
    void OnDisable() override { StopCountdown(); }

private:
    Ref<Slider> countdownFill;
    float countdownTime = 0, countdownTimeLeft = 0;
    bool countdown = false;
};

}
