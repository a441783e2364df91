/*
 * Plays sounds without a position through sources that belong to the current World. Plain
 * one-shots share one source, those with a pitch or a pan borrow one from a pool that can grow,
 * and loops hold one of a fixed number under a name until they are stopped. Current builds
 * everything on first use, so no call has to come before the others. A borrowed one-shot source
 * returns to its pool only when a later pitched sound looks for finished ones.
 */
#include "game/foundation/audio/SoundManager2D.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/core/World.h"

namespace kivo {

using Sources = std::vector<Ref<AudioSource>>;

struct SoundManager2D::State {
    AudioMixerGroup audioMixerGroupToUse;
    Ref<SceneObject> soundManagerObject, oneShotSoundObject, oneShotPitchSoundObject, loopingSoundObject;
    Ref<AudioSource> oneShotSoundSource;
    // A pooled source is in one list at a time, free or used. Moving it means adding it to one
    // list and removing it from the other.
    Sources freeOneShotPitchSoundSources, usedOneShotPitchSources, freeLoopingSources;
    std::map<std::string, Ref<AudioSource>> usedLoopingSources;

    // Reaches free sources as well as busy ones. A new list of sources has to be added here, or
    // SetMixerGroup will miss it.
    template <class Action> void ForEachSource(Action action) {
        action(oneShotSoundSource);
        for (const Sources* list : {&freeOneShotPitchSoundSources, &usedOneShotPitchSources, &freeLoopingSources})
            for (const Ref<AudioSource>& source : *list)
                action(source);
        for (const auto& [id, source] : usedLoopingSources)
            action(source);
    }
};

SoundManager2D::State& SoundManager2D::Current() {
    State& state = World::Current().Part<State>();
    // The root object doubles as the sign that the sources have been built.
    if (state.soundManagerObject)
        return state;
    state.soundManagerObject = SceneObject::Create("SoundManager2D");
    // Keeps the sources, and whatever plays on them, through a change of scene.
    state.soundManagerObject->KeepAcrossScenes();
    Transform* root = &state.soundManagerObject->GetTransform();
    state.oneShotSoundObject = SceneObject::Create("One Shot SFX Object", root);
    state.oneShotSoundSource = addAudioSource(state, state.oneShotSoundObject, ONE_SHOT_PRIORITY);
    state.loopingSoundObject = SceneObject::Create("Looping Sound Object", root);
    for (int i = 0; i < NUM_LOOPING_SOURCES; ++i)
        state.freeLoopingSources.push_back(addAudioSource(state, state.loopingSoundObject, LOOP_BASE_PRIORITY));
    state.oneShotPitchSoundObject = SceneObject::Create("One Shot SFX Pitch Object", root);
    for (int i = 0; i < NUM_ONE_SHOT_PITCH_SOURCES; ++i)
        state.freeOneShotPitchSoundSources.push_back(
            addAudioSource(state, state.oneShotPitchSoundObject, ONE_SHOT_PRIORITY));
    return state;
}

Ref<AudioSource> SoundManager2D::addAudioSource(State& state, const Ref<SceneObject>& object, int priority) {
    if (priority < 0 || priority > 255)
        throw std::invalid_argument("Audio Source priority should be in the range 0-255");
    const Ref<AudioSource> source = object->AddComponent<AudioSource>();
    source->priority = priority;
    // Still empty while Current builds the first sources; SetMixerGroup routes those afterwards.
    source->output = state.audioMixerGroupToUse;
    return source;
}

void SoundManager2D::Initialize() {
    Current();
}

void SoundManager2D::SetMixerGroup(const AudioMixerGroup& group) {
    State& state = Current();
    // Remembered for sources added later and for pooled ones that are handed out again.
    state.audioMixerGroupToUse = group;
    state.ForEachSource([&](const Ref<AudioSource>& source) { source->output = group; });
}

void SoundManager2D::playOneShotSound(const Clip& clip, float volume) {
    Current().oneShotSoundSource->PlayOneShot(clip, volume);
}

void SoundManager2D::playRandomOneShotSound(const std::vector<Clip>& clips, float volume) {
    // An empty list still draws index 0, and at() then throws std::out_of_range.
    playOneShotSound(clips.at(Random::Shared().Below(std::max<int>(static_cast<int>(clips.size()), 1))), volume);
}

void SoundManager2D::playOneShotSoundPitch(const Clip& clip, float pitch, float volume, float panStereo) {
    // Only sounds that need settings of their own take a pooled source: pitch 1 with pan 0 goes to
    // the shared one, pitch 1 with pan 0.2 does not.
    if (pitch == 1 && panStereo == 0)
        playOneShotSound(clip, volume);
    else
        playOneShotSoundPitch_GetSource(clip, pitch, volume, panStereo);
}

Ref<AudioSource> SoundManager2D::playOneShotSoundPitch_GetSource(const Clip& clip, float pitch, float volume,
                                                                 float panStereo) {
    if (!clip)
        throw NullReference(typeid(AudioClip));
    State& state = Current();
    Sources &free = state.freeOneShotPitchSoundSources, &used = state.usedOneShotPitchSources;
    // While 32 sounds still play, a 33rd finds no free source and adds four, which makes 36. Added
    // sources stay in the pool.
    if (free.empty()) {
        for (int i = 0; i < EXPAND_ONE_SHOT_PITCH_SOURCES; ++i)
            free.push_back(addAudioSource(state, state.oneShotPitchSoundObject, ONE_SHOT_PRIORITY));
        Log::Warning(Format("Expanding one shot pitch sources from {0} to {1}", 0, free.size()));
    }
    // Collects what has finished since the last call. Going backwards, an erase moves only entries
    // that were already looked at.
    for (std::size_t i = used.size(); i-- > 0;)
        if (!used[i]->IsPlaying()) {
            free.push_back(used[i]);
            used.erase(used.begin() + static_cast<std::ptrdiff_t>(i));
        }

    const Ref<AudioSource> source = free.back();
    free.pop_back();
    used.push_back(source);
    // All of this is set each time, as the source still carries the values of its last sound.
    source->clip = clip;
    source->pitch = pitch;
    source->volume = volume;
    source->pan = panStereo;
    // Undoes the routing an earlier caller may have given the source.
    if (state.audioMixerGroupToUse)
        source->output = state.audioMixerGroupToUse;
    source->Play();
    // The caller may adjust it while this sound plays; later the same source serves other sounds.
    return source;
}

void SoundManager2D::stopAllOneShotSounds() {
    State& state = Current();
    // Stopped pool sources stay in the used list until the next pitched sound collects them.
    state.oneShotSoundSource->Stop();
    for (const Ref<AudioSource>& source : state.usedOneShotPitchSources)
        source->Stop();
}

void SoundManager2D::StopOneShotSound(const Clip& clip) {
    State& state = Current();
    const auto StopIfUsingClip = [&](const Ref<AudioSource>& source) {
        if (source->clip == clip)
            source->Stop();
    };
    StopIfUsingClip(state.oneShotSoundSource);
    for (const Ref<AudioSource>& source : state.usedOneShotPitchSources)
        StopIfUsingClip(source);
}

Ref<AudioSource> SoundManager2D::playLoopingSound(const Clip& clip, const std::string& soundID, int priority,
                                                  float volume) {
    // One stricter than addAudioSource: 0 is refused, since that is the priority of the one-shots.
    if (priority < 1 || priority > 255)
        throw std::invalid_argument("Looping Audio Source priority should be in the range 1-255");
    if (!clip)
        throw NullReference(typeid(AudioClip));
    State& state = Current();
    // A name holds one source. Playing "rain" twice replaces the clip on the source it already
    // has, so the limit of 32 counts names, not calls.
    if (!state.usedLoopingSources.contains(soundID)) {
        Sources& free = state.freeLoopingSources;
        if (free.empty())
            throw std::runtime_error("All looping Audio Sources are in use.");
        // Drops the routing of the loop that had this source before, so that the default group is
        // set below.
        free.front()->output = {};
        state.usedLoopingSources[soundID] = free.front();
        free.erase(free.begin());
    }
    const Ref<AudioSource> source = state.usedLoopingSources[soundID];
    source->loop = true;
    source->clip = clip;
    source->priority = priority;
    source->volume = volume;
    // A name that was already in use keeps the group its caller chose for it.
    if (!source->output)
        source->output = state.audioMixerGroupToUse;
    source->Play();
    return source;
}

bool SoundManager2D::isLoopingSoundPlaying(const std::string& soundID) {
    return Current().usedLoopingSources.contains(soundID);
}

void SoundManager2D::stopLoopingSound(const std::string& soundID, bool throwIfNotPlaying) {
    State& state = Current();
    const auto place = state.usedLoopingSources.find(soundID);
    if (place != state.usedLoopingSources.end()) {
        place->second->Stop();
        // Added at the end while new loops take from the front, so the source freed last is reused
        // last.
        state.freeLoopingSources.push_back(place->second);
        state.usedLoopingSources.erase(place);
    } else if (throwIfNotPlaying)
        throw std::runtime_error("Tried to stop looping sound \"" + soundID + "\" while it was not playing.");
}

void SoundManager2D::stopAllLoopingSounds() {
    // Walks over a copy, because stopLoopingSound erases from the map itself.
    for (const auto& [id, source] : std::map(Current().usedLoopingSources))
        stopLoopingSound(id);
}

}
