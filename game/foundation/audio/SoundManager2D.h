#pragma once
#include "engine/sound/AudioSource.h"

namespace kivo {

// Sounds that come from nowhere in particular: one shared source for plain one-shots, a pool for those with a pitch, a
// pan or a mixer group of their own, and loops by name. All sources are made once and kept.
class SoundManager2D {
public:
    using Clip = std::shared_ptr<AudioClip>;

    static constexpr int NUM_ONE_SHOT_PITCH_SOURCES = 32, EXPAND_ONE_SHOT_PITCH_SOURCES = 4, NUM_LOOPING_SOURCES = 32;
    static constexpr int ONE_SHOT_PRIORITY = 0, LOOP_BASE_PRIORITY = 1;

    static void Initialize();
    static void SetMixerGroup(const AudioMixerGroup& group); // for all sources, also those that play

    static void playOneShotSound(const Clip& clip, float volume = 1);
    static void playRandomOneShotSound(const std::vector<Clip>& clips, float volume = 1);
    static void playOneShotSoundPitch(const Clip& clip, float pitch, float volume, float panStereo);
    // Answers the source, whose routing may be changed.
    static Ref<AudioSource> playOneShotSoundPitch_GetSource(const Clip& clip, float pitch, float volume,
                                                            float panStereo);
    static void stopAllOneShotSounds();
    static void StopOneShotSound(const Clip& clip); // not one that went through the shared source

    static Ref<AudioSource> playLoopingSound(const Clip& clip, const std::string& soundID, int priority = 1,
                                             float volume = 1);
    static bool isLoopingSoundPlaying(const std::string& soundID); // the name is in use, audible or not
    static void stopLoopingSound(const std::string& soundID, bool throwIfNotPlaying = false);
    static void stopAllLoopingSounds();

private:
    struct State;
    static State& Current();
    static Ref<AudioSource> addAudioSource(State& state, const Ref<SceneObject>& object, int priority);
};

}
