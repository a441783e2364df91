#include "game/foundation/audio/GameAudioMixerGroupsData.h"

namespace kivo {

KIVO_ASSET(GameAudioMixerGroupsData)

void GameAudioMixerGroupsData::Describe(Fields& f) {
    f("GroupMusic", GroupMusic).Required()("GroupGame", GroupGame).Required()("Arena", Arena).Required();
    f("Tournament", Tournament).Required()("Giftbox", Giftbox).Required()("SpinTheWheel", SpinTheWheel).Required();
    f("ScratchCard", ScratchCard).Required()("ClubClash", ClubClash).Required();
    f("MasterMixer", MasterMixer).Required()("MusicMixer", MusicMixer).Required()("SFXMixer", SFXMixer).Required();
}

void GameAudioMixerGroupsData::Transition(const AudioMixerSnapshot& snapshot, float time) {
    for (const AssetRef<AudioMixer>* mixer : {&MasterMixer, &MusicMixer, &SFXMixer})
        if (const AudioMixerSnapshot own = (*mixer)->FindSnapshot(snapshot.Name()))
            own.TransitionTo(time);
    LastTransitionSnapshot = snapshot;
    if (const AudioMixerSnapshot mood = MusicMixer->FindSnapshot(snapshot.Name()))
        LastMusicSnapshot = mood;
}

}
