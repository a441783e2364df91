#pragma once
#include "engine/sound/AudioMixer.h"

namespace kivo {

// The game's three mixers and their groups: content/audio/GameAudioMixerGroupsData.xml.
class GameAudioMixerGroupsData : public Asset {
public:
    void Describe(Fields& f) override;

    // Every mixer that has a snapshot of this name goes to it.
    void Transition(const AudioMixerSnapshot& snapshot, float time);

    AudioMixerGroup GroupMusic, GroupGame, Arena, Tournament, Giftbox, SpinTheWheel, ScratchCard, ClubClash;
    AssetRef<AudioMixer> MasterMixer, MusicMixer, SFXMixer;
    AudioMixerSnapshot LastTransitionSnapshot; // none until the first transition
    // The latest that changed the music: where a feature's music goes back to. A voice message in between leaves it.
    AudioMixerSnapshot LastMusicSnapshot;

    static constexpr float TransitionTime = 0.3f; // of every feature
};

}
