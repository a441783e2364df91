/*
 * Plays sounds at places in the world through a fixed number of sources, each on an object of its
 * own. PlaySound takes a slot from the free list, and LateUpdate moves sources along with what
 * they track and takes back the finished ones. Objects in the free list are inactive.
 */
#include "game/foundation/audio/SoundManager3D.h"

namespace kivo {

KIVO_COMPONENT(SoundManager3D)

void SoundManager3D::Awake() {
    defaultSettings.spatialBlend = 1;
    freeSources.reserve(NUM_SOURCES);
    usedSources.reserve(NUM_SOURCES);
    for (int i = 0; i < NUM_SOURCES; ++i) {
        const Ref<SceneObject> object = SceneObject::Create("Audio Source " + std::to_string(i), &GetTransform());
        freeSources.push_back({object->AddComponent<AudioSource>(), object, {}});
        object->SetActive(false);
    }
}

void SoundManager3D::LateUpdate() {
    for (std::size_t i = usedSources.size(); i-- > 0;) {
        const AudioSlot& slot = usedSources[i];
        // A playing source without anything to track stays where it was put.
        if (slot.source->IsPlaying()) {
            if (slot.tracking)
                slot.obj->GetTransform().SetPosition(slot.tracking->Position());
            continue;
        }
        // Copied before the erase, since slot refers into the vector.
        AudioSlot finished = slot;
        usedSources.erase(usedSources.begin() + static_cast<std::ptrdiff_t>(i));
        Release(std::move(finished));
    }
}

void SoundManager3D::Release(AudioSlot slot) {
    slot.obj->SetActive(false);
    // A free slot must not hold on to the object it followed.
    slot.tracking = nullptr;
    freeSources.push_back(std::move(slot));
}

Ref<AudioSource> SoundManager3D::PlaySound(const std::shared_ptr<AudioClip>& clip, Vec3 position, float volume,
                                           float spatialBlend, const Ref<Transform>& track) {
    AudioSettings settings = defaultSettings;
    settings.volume = volume;
    return PlaySound(clip, settings, position, spatialBlend, track);
}

Ref<AudioSource> SoundManager3D::PlaySound(const std::shared_ptr<AudioClip>& clip, const AudioSettings& sourceData,
                                           Vec3 position, float spatialBlend, const Ref<Transform>& track) {
    if (!clip)
        throw NullReference(typeid(AudioClip));
    // The pool does not grow: one sound too many throws, before anything has changed.
    if (freeSources.empty())
        throw std::out_of_range("all " + std::to_string(NUM_SOURCES) + " positional sources are in use");
    AudioSlot slot = std::move(freeSources.back());
    freeSources.pop_back();
    slot.obj->SetActive(true);
    slot.obj->GetTransform().SetPosition(position);
    slot.tracking = track;
    AudioSource& source = *slot.source;
    // Copies only the AudioSettings part, so clip and output are set separately below, and
    // spatialBlend replaces the value from sourceData.
    static_cast<AudioSettings&>(source) = sourceData;
    source.spatialBlend = spatialBlend;
    source.clip = clip;
    source.output = {};
    source.Play();
    usedSources.push_back(std::move(slot));
    // The reference is to the component, not to the slot, so moving the slot leaves it valid.
    return &source;
}

void SoundManager3D::StopAllSounds() {
    // The used list is emptied first, and each slot then goes back through Release.
    for (AudioSlot& slot : std::exchange(usedSources, {})) {
        slot.source->Stop();
        Release(std::move(slot));
    }
}

}
