#pragma once
#include "engine/core/Component.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"

namespace kivo {

KIVO_ENUM(AudioRolloff, Logarithmic, Linear)

// How a source sounds. Changes are heard from the next frame on, also in what plays already.
struct AudioSettings {
    std::shared_ptr<AudioClip> clip;
    AudioMixerGroup output; // none: the program's default, or straight to the listener
    float volume = 1, pitch = 1;
    float pan = 0;      // -1 left, 1 right
    int priority = 128; // 0 the most important, 255 the least, when more sound than can be heard
    bool mute = false;

    float spatialBlend = 0; // 0: the same everywhere; 1: it sounds from where it stands, seen by the main camera
    float minDistance = 1, maxDistance = 500, spread = 0, dopplerLevel = 1;
    AudioRolloff rolloff = AudioRolloff::Logarithmic;
};

// Plays sounds: one clip of its own, which can be paused and repeated, and any number of one-shots on top. Everything
// sounds in real time, whatever the game's clock does. Where there is no loudspeaker, all goes its way in silence.
class AudioSource : public Component, public AudioSettings {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override { Stop(); }

    void Play(); // from the beginning, or on from where it was paused
    void Pause();
    void Stop();            // the one-shots, too
    bool IsPlaying() const; // the clip or a one-shot
    // At this share of the source's volume. One-shots overlap and leave the source's own clip alone.
    void PlayOneShot(const std::shared_ptr<AudioClip>& clip, float volumeScale = 1);

    float PlayTime() const; // seconds into its clip
    void SetPlayTime(float seconds);

    bool loop = false, playOnAwake = false;
};

}
