/*
 * Moves three mixers between snapshots and remembers which moods are in force. Transition sets the
 * lasting base, while Hold lays a temporary mood over it until the returned MixerMood ends.
 * Snapshots are matched by name in each mixer, and a mixer without that name is left as it is.
 */
#include "game/foundation/audio/GameAudioMixerGroupsData.h"

#include <algorithm>

namespace kivo {

KIVO_ASSET(GameAudioMixerGroupsData)

void GameAudioMixerGroupsData::Describe(Fields& f) {
    f("GroupMusic", GroupMusic).Required()("GroupGame", GroupGame).Required()("Arena", Arena).Required();
    f("Tournament", Tournament).Required()("Giftbox", Giftbox).Required()("SpinTheWheel", SpinTheWheel).Required();
    f("ScratchCard", ScratchCard).Required()("ClubClash", ClubClash).Required();
    f("MasterMixer", MasterMixer).Required()("MusicMixer", MusicMixer).Required()("SFXMixer", SFXMixer).Required();
}

void GameAudioMixerGroupsData::Transition(const AudioMixerSnapshot& snapshot, float time) {
    Turn(snapshot, time);
    LastTransitionSnapshot = snapshot;
}

void GameAudioMixerGroupsData::Turn(const AudioMixerSnapshot& snapshot, float time) {
    for (const AssetRef<AudioMixer>* mixer : {&MasterMixer, &MusicMixer, &SFXMixer})
        if (const AudioMixerSnapshot own = (*mixer)->FindSnapshot(snapshot.Name()))
            own.TransitionTo(time);
}

MixerMood GameAudioMixerGroupsData::Hold(const AudioMixerSnapshot& snapshot, float time) {
    Turn(snapshot, time);
    held.emplace_back(++lastMood, snapshot);
    // The weak pointer lets a mood outlive this object; its end then does nothing.
    return MixerMood([groups = weak_from_this(), mood = lastMood, time] {
        if (const auto alive = groups.lock())
            alive->Release(mood, time);
    });
}

void GameAudioMixerGroupsData::Release(int mood, float time) {
    const auto place = std::find_if(held.begin(), held.end(), [&](const auto& one) { return one.first == mood; });
    // Copied before the erase, which invalidates place.
    const std::string name = place->second.Name();
    held.erase(place);
    for (const AssetRef<AudioMixer>* mixer : {&MasterMixer, &MusicMixer, &SFXMixer}) {
        if (!(*mixer)->FindSnapshot(name))
            continue; // a voice message doesn't end a feature's music
        // Later holds overwrite earlier ones, so the newest one this mixer knows wins. With A and
        // then B held, releasing A leads to B, and releasing B leads back to A; with none left it
        // is the base, or else the starting snapshot.
        AudioMixerSnapshot next = (*mixer)->FindSnapshot(LastTransitionSnapshot.Name());
        for (const auto& [other, snapshot] : held)
            if (const AudioMixerSnapshot own = (*mixer)->FindSnapshot(snapshot.Name()))
                next = own;
        (next ? next : (*mixer)->StartingSnapshot()).TransitionTo(time);
    }
}

}
