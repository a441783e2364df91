#pragma once
#include "engine/sound/AudioMixer.h"

namespace kivo {

// A feature's hold on the mixers: it ends when this value goes, or by Stop().
using MixerMood = Subscription;

// The game's three mixers and their groups: content/audio/GameAudioMixerGroupsData.xml.
class GameAudioMixerGroupsData : public Asset, public std::enable_shared_from_this<GameAudioMixerGroupsData> {
public:
    void Describe(Fields& f) override;

    // Every mixer that has a snapshot of this name goes to it.
    void Transition(const AudioMixerSnapshot& snapshot, float time);

    // The same for as long as somebody wants it. Then a mixer returns to the latest mood that still holds there, and
    // without any to the last transition.
    [[nodiscard]] MixerMood Hold(const AudioMixerSnapshot& snapshot, float time);

    AudioMixerGroup GroupMusic, GroupGame, Arena, Tournament, Giftbox, SpinTheWheel, ScratchCard, ClubClash;
    AssetRef<AudioMixer> MasterMixer, MusicMixer, SFXMixer;
    AudioMixerSnapshot LastTransitionSnapshot; // none until the first transition

    static constexpr float TransitionTime = 0.3f; // of every feature

private:
    void Turn(const AudioMixerSnapshot& snapshot, float time);
    void Release(int mood, float time);
    std::vector<std::pair<int, AudioMixerSnapshot>> held; // the latest last
    int lastMood = 0;
};

}
