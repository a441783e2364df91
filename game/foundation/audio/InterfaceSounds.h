#pragma once
#include "engine/ui/Button.h"
#include "game/foundation/audio/AudioUnit.h"

namespace kivo {

class SettingsService;

// The click that all buttons share.
class PlayButtonSoundOnClick : public KivoBehaviour {
public:
    static constexpr char resource[] = "Audio/ButtonSound";

    void Awake() override { Preload(); }
    void OnEnable() override;
    void OnDisable() override;

    static void Preload();
    static void PlaySound();
    void EnsureSoundAdded(); // exactly once, after code has removed the button's listeners

private:
    Subscription clicks;
};

class PlayButtonSoundOnToggle : public KivoBehaviour {
public:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Changed(bool on);
    Ref<Toggle> toggle;
};

class PlayCustomSoundOnClick : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("customSound", customSound).Required(); }
    void OnEnable() override;
    void OnDisable() override;
    void Play();

private:
    std::shared_ptr<AudioClip> customSound;
};

// Marks a branch whose buttons are silent on purpose.
class DontAddUISoundsToChildren : public KivoBehaviour {};

// The table's ambience: the looping sound of the source beside it, as long as the player wants to hear it.
class GameAmbientSoundPlayer : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Start() override;
    void OnDestroy() override;
    void StartAmbient();
    void StopAmbient();

private:
    SettingsService* settingsService = nullptr;
    Ref<AudioSource> audioSource;
};

}
