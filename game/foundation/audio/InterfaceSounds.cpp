/*
 * Gives buttons and toggles their sounds and keeps the table's ambience in step with the settings.
 * The click components listen only while they are enabled, and the standard click is one AudioUnit
 * shared by buttons and toggles. The ambience listens from Start to OnDestroy and decides anew at
 * each change of the settings.
 */
#include "game/foundation/audio/InterfaceSounds.h"
#include "engine/core/Container.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/storage/SettingsService.h"

namespace kivo {

KIVO_COMPONENT(PlayButtonSoundOnClick)
KIVO_COMPONENT(PlayButtonSoundOnToggle)
KIVO_COMPONENT(PlayCustomSoundOnClick)
KIVO_COMPONENT(DontAddUISoundsToChildren)
KIVO_COMPONENT(GameAmbientSoundPlayer)

static AssetRef<AudioUnit>& SharedClick() {
    // Made on the first call and kept until the program ends, so it is loaded once for all
    // components.
    static AssetRef<AudioUnit> unit;
    return unit;
}

void PlayButtonSoundOnClick::Preload() {
    if (!SharedClick())
        SharedClick() = Asset::Load<AudioUnit>(resource);
}
void PlayButtonSoundOnClick::PlaySound() {
    // Makes PlaySound usable before any component has woken; once the unit is loaded this does
    // nothing.
    Preload();
    SharedClick()->Play();
}
void PlayButtonSoundOnClick::OnEnable() {
    // Assigning to clicks ends the subscription it held, so a repeated call still leaves one click
    // per press. Without a Button the component stays silent.
    if (const Ref<Button> button = GetComponent<Button>())
        clicks = button->click.Listeners().Watch({this, [] { PlaySound(); }});
}
void PlayButtonSoundOnClick::OnDisable() {
    clicks.Stop();
}
void PlayButtonSoundOnClick::EnsureSoundAdded() {
    OnEnable(); // what was there before ends
}

void PlayButtonSoundOnToggle::Awake() {
    // Fetched here because OnEnable and OnDisable use toggle without a check.
    toggle = GetComponent<Toggle>();
    PlayButtonSoundOnClick::Preload();
}
void PlayButtonSoundOnToggle::OnEnable() {
    toggle->OnChanged(this, &PlayButtonSoundOnToggle::Changed);
}
void PlayButtonSoundOnToggle::OnDisable() {
    toggle->changed.Unsubscribe(this, &PlayButtonSoundOnToggle::Changed);
}
void PlayButtonSoundOnToggle::Changed(bool on) {
    // When B replaces A in a group, A's change to off is silent and B's change to on clicks: one
    // sound, not two. A toggle without a group clicks both ways.
    if (!toggle->Group() || on) // of a group, only the one that is chosen is heard
        PlayButtonSoundOnClick::PlaySound();
}

void PlayCustomSoundOnClick::OnEnable() {
    if (const Ref<Button> button = GetComponent<Button>())
        button->OnClick(this, &PlayCustomSoundOnClick::Play);
}
void PlayCustomSoundOnClick::OnDisable() {
    // Looks the button up again, as no reference was kept in OnEnable.
    if (const Ref<Button> button = GetComponent<Button>())
        button->click.Unsubscribe(this, &PlayCustomSoundOnClick::Play);
}
void PlayCustomSoundOnClick::Play() {
    SoundManager2D::playOneShotSound(customSound, 1);
}

void GameAmbientSoundPlayer::Inject(Container& c) {
    c(settingsService);
}
void GameAmbientSoundPlayer::Start() {
    audioSource = GetComponent<AudioSource>();
    settingsService->OnSettingsChanged.Subscribe(this, &GameAmbientSoundPlayer::StartAmbient);
    // The event tells only of later changes, so the present setting is applied by hand.
    StartAmbient();
}
void GameAmbientSoundPlayer::OnDestroy() {
    settingsService->OnSettingsChanged.Unsubscribe(this, &GameAmbientSoundPlayer::StartAmbient);
}
// Despite its name it also stops the sound: it is the handler for changed settings and follows
// whatever they say now.
void GameAmbientSoundPlayer::StartAmbient() {
    if (settingsService->GameAmbienceSoundEnabled())
        audioSource->Play();
    else
        audioSource->Stop();
}
// Does not end the subscription: the next change of the settings starts the sound again if
// ambience is enabled.
void GameAmbientSoundPlayer::StopAmbient() {
    audioSource->Stop();
}

}
