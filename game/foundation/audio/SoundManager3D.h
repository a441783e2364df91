#pragma once
#include "engine/sound/AudioSource.h"
#include "game/foundation/behaviours/Singletons.h"

namespace kivo {

// Sounds at a place in the world, which may follow something that moves.
class SoundManager3D : public KivoBehaviourSingleton<SoundManager3D> {
public:
    static constexpr int NUM_SOURCES = 128; // playing more at once throws

    void Awake() override;
    void LateUpdate() override;

    Ref<AudioSource> PlaySound(const std::shared_ptr<AudioClip>& clip, Vec3 position, float volume = 1,
                               float spatialBlend = 1, const Ref<Transform>& track = {});
    // With all settings of another source, its volume included.
    Ref<AudioSource> PlaySound(const std::shared_ptr<AudioClip>& clip, const AudioSettings& sourceData, Vec3 position,
                               float spatialBlend = 1, const Ref<Transform>& track = {});
    void StopAllSounds();

private:
    struct AudioSlot {
        Ref<AudioSource> source;
        Ref<SceneObject> obj;
        Ref<Transform> tracking;
    };
    void Release(AudioSlot slot);

    std::vector<AudioSlot> freeSources, usedSources;
    AudioSettings defaultSettings;
};

}
