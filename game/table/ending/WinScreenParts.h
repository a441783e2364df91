#pragma once
#include "engine/sound/AudioSource.h"
#include "engine/ui/Events.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

// What the dialogs at the end of a game have in common.
namespace kivo {

// The ribbon with the result; it comes a moment after the dialog.
class WinScreenHeader : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void Set(bool won, const std::string& text);

private:
    Ref<SceneObject> winScreenHeader;
    Ref<Text> headerText;
    Ref<Image> ribbonImage;
    std::shared_ptr<Sprite> gameLostRibbon;
    std::vector<Ref<SceneObject>> disableWhenLost;
};

KIVO_ENUM(WinnerSide, LEFT, RIGHT)

// Light on the winner's side; drawn for the right one.
class WinnerFrameOverlay : public KivoBehaviour {
public:
    void Start() override;
    void SetWinnerSide(WinnerSide side);
};

// The winner's music; the drum roll ends with the first coin.
class MatchWinSounds : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("DrumRollSource", DrumRollSource).Required()("WinSound", WinSound).Required();
    }
    void Start() override;
    void StopDrumRoll();

private:
    Ref<AudioSource> DrumRollSource;
    std::shared_ptr<AudioClip> WinSound;
};

// Sounds for as long as it is pressed.
class HornButton : public KivoBehaviour, public PointerDownHandler, public PointerUpHandler {
public:
    void Describe(Fields& f) override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;

private:
    Ref<AudioSource> audioSource;
    Ref<Transform> hornTransform;
    float pressedHornScale = 1;
};

}
