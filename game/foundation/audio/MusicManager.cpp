/*
 * Plays the background music on two sources that take turns, one fading out while the other fades
 * in. A request goes through playClip, which starts the track at once when nothing plays and
 * otherwise cross-fades to it. A timer set with each track that does not loop asks OnRequestClip
 * for the next one shortly before the end, and a DJ answers from its list. Fades and the timer run
 * in real time, so a changed game speed does not pull them apart.
 */
#include "game/foundation/audio/MusicManager.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/motion/Tween.h"
#include "game/foundation/audio/GameAudioMixerGroupsData.h"

namespace kivo {

KIVO_COMPONENT(MusicManager)
KIVO_COMPONENT(MusicPlayerDJ)

void MusicManager::Awake() {
    groupsData = Scenes::Project().Get<GameAudioMixerGroupsData>();
    for (Ref<AudioSource>* source : {&source1, &source2}) {
        *source = Owner().AddComponent<AudioSource>();
        (*source)->output = groupsData->GroupMusic;
        (*source)->priority = 0;
    }
    // The first track starts on source1, so the first cross-fade raises source2, and it has to
    // begin from silence.
    source2->volume = 0;
}

void MusicManager::PlayMusic(const Clip& clip, float crossfadeTime, bool loop) {
    if (!clip)
        throw NullReference(typeid(AudioClip));
    // A call from outside: unlike one from the timer, it may follow directly on a fade that is
    // still running.
    playClip(clip, false, crossfadeTime, loop);
    FadeMixer(0);
}

void MusicManager::StopMusic() {
    if (currentSource) {
        // Ends a fade that may still be moving this volume, so that two tweens do not pull at it.
        Tween::Kill(currentSource);
        Tween::Volume(currentSource, 0, defaultStopTime).Ease(Ease::Linear).Unscaled();
        playing = forceClipSwitch = false; // what still waits for its turn was meant to be heard before
    }
    FadeMixer(AudioMixer::silence);
}

void MusicManager::FadeMixer(float decibels) {
    constexpr float seconds = 2;
    groupsData->MusicMixer->FadeExposedLevel("masterVol", decibels, seconds);
}

MusicManager::Clip MusicManager::GetCurrentClip() const {
    if (!currentSource || !playing)
        return nullptr;
    // During a cross-fade currentSource is still the old track, so the clip last asked for is the
    // answer.
    return nextTransition && nextTransition->Clip ? nextTransition->Clip : currentSource->clip;
}

void MusicManager::playClip(const Clip& clip, bool internalCall, float switchTime, bool loop) {
    playing = true;
    if (currentSource && (switchingClip || currentSource->IsPlaying())) { // the old track may end before its fade does
        // Only the latest request is kept. If C and then D are asked for while B fades in, D
        // follows B and C is never heard.
        nextTransition = Transition{switchTime, clip, internalCall, loop};
        if (!switchingClip)
            switchClip(*nextTransition);
        else if (!internalCall)
            forceClipSwitch = true;
        return;
    }
    Tween::Kill(source1); // it may have been faded out before
    source1->volume = 1;
    source1->clip = clip;
    source1->loop = loop;
    source1->Play();
    currentSource = source1;
    waitForTrackEndAndSwitch(clip, defaultSwitchTime, loop);
}

// Starts the new track on the idle source and crosses the volumes. currentSource changes only when
// the fade is complete; until then switchingClip makes playClip store requests instead of starting
// a third track.
void MusicManager::switchClip(const Transition& transition) {
    const Ref<AudioSource> old = currentSource, next = old == source1 ? source2 : source1;
    next->clip = transition.Clip;
    next->loop = transition.Loop;
    switchingClip = playing = true;
    next->Play();
    waitForTrackEndAndSwitch(transition.Clip, transition.SwitchTime, transition.Loop);

    Tween::Kill(old);
    Tween::Volume(old, 0, transition.SwitchTime).Ease(Ease::Linear).Unscaled();
    Tween::Kill(next);
    Tween::Volume(next, 1, transition.SwitchTime).Ease(Ease::Linear).Unscaled().OnComplete(this, [this, old, next] {
        switchingClip = false;
        old->Stop();
        currentSource = next;
        // The flag is cleared before the next fade starts, so one waiting request causes one
        // further switch.
        if (std::exchange(forceClipSwitch, false) && nextTransition)
            switchClip(Transition(*nextTransition));
    });
}

// The next track begins to fade in while this one still plays.
void MusicManager::waitForTrackEndAndSwitch(const Clip& clip, float switchTime, bool loop) {
    // At most one timer runs: that of the track before must not ask for a clip on behalf of this
    // one.
    internalSwitchRoutine.Stop();
    if (loop)
        return;
    // A track of 180 seconds with a switch time of 2 asks after 178. One shorter than its fade
    // asks after 0 seconds, not a negative time.
    internalSwitchRoutine = RunAfterRealTime(std::max(clip->Length() - switchTime, 0.0f), [this] {
        // With nobody to name a successor, the track repeats instead of ending in silence.
        if (!OnRequestClip) {
            currentSource->loop = true;
            return;
        }
        bool nextLoops = false;
        const Clip next = OnRequestClip(nextLoops);
        playClip(next, true, defaultSwitchTime, nextLoops);
    });
}

MusicManager::Clip MusicManagerDJBasic::getNextClip(bool& loop) {
    if (Musics.empty())
        throw std::out_of_range("a DJ without any music");
    loop = shouldLoop();
    // The counter runs on and the remainder wraps it: with three tracks, 4 gives index 1. A single
    // track loops and so needs no successor.
    return Musics[static_cast<std::size_t>(NextMusic++) % Musics.size()];
}

void MusicManagerDJBasic::Activate(bool playAfterActivate) {
    const Ref<MusicManager> manager = MusicManager::Instance();
    if (!manager)
        return;
    // Keeps a bare pointer to this DJ. Without playAfterActivate this is all that happens, and the
    // running track plays on to its end.
    manager->OnRequestClip = [this](bool& loop) { return getNextClip(loop); };
    if (!playAfterActivate)
        return;
    // An empty list must not reach Below; getNextClip then throws.
    NextMusic = RandomizeFirstClip && !Musics.empty() ? Random::Shared().Below(static_cast<int>(Musics.size())) : 0;
    bool loop = false;
    const MusicManager::Clip clip = getNextClip(loop);
    // Music that is already playing is not started over, for instance when two scenes share a
    // track.
    if (clip != manager->GetCurrentClip())
        manager->PlayMusic(clip, loop);
}

void MusicManagerDJBasic::Deactivate() {
    if (MusicManager::HasInstance())
        MusicManager::Instance()->OnRequestClip = nullptr;
}

}
