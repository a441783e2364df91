#pragma once
#include "engine/core/Templates.h"
#include "engine/sound/AudioSource.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

KIVO_ENUM(VolumeMultiplierType, NORMAL, DECIBELS)

// One playable sound: some clips, of which chance picks one and colours it a little.
//
//   <tap units="Sounds/Tap_1 Sounds/Tap_2" volumeMin="0.8"/>
//   <tap> <units> <Clip clip="Sounds/Tap_1" weight="3" pitchMin="0.9" pitchMax="1.1"/> … </units> </tap>
//
// Fields of the type AssetRef<AudioUnit> also take the path of such a file, or that of a sound: tap="Sounds/Tap_1".
class AudioUnit : public Asset, public std::enable_shared_from_this<AudioUnit> {
public:
    struct Clip {
        std::shared_ptr<AudioClip> clip;
        float volumeMin = 1, volumeMax = 1, weight = 1, pitchMin = 1, pitchMax = 1;
        void Describe(Fields& f) {
            f("clip", clip).Required()("volumeMin", volumeMin)("volumeMax", volumeMax)("weight", weight);
            f("pitchMin", pitchMin)("pitchMax", pitchMax);
        }
    };

    void Describe(Fields& f) override;

    void Play(const AudioMixerGroup& group = {}, std::optional<float> overridePitch = {},
              std::optional<float> overridePanStereo = {});
    // In real time; not at all if the host is gone or switched off by then. Without a host it plays for sure.
    void PlayWithDelay(Component* host, float delay, const AudioMixerGroup& group = {});
    void Play3D(Vec3 position, float volMultiplier = 1, const AudioMixerGroup& group = {},
                std::optional<float> overridePitch = {});
    static float DecibelsToVolume(float decibels) { return std::pow(10.0f, decibels / 20); }

    std::vector<Clip> units;
    float volumeMin = 1, volumeMax = 1, panMin = 0, panMax = 0;
    VolumeMultiplierType volumeType = VolumeMultiplierType::NORMAL;
    AudioMixerGroup DefaultMixerGroup;
    float spatialBlend = 0, dopplerLevel = 1, spread = 0, minDistance = 1, maxDistance = 500;
    AudioRolloff rolloffMode = AudioRolloff::Logarithmic;

private:
    struct Drawn {
        std::shared_ptr<AudioClip> clip;
        float volume, pitch, pan;
    };
    Drawn Draw(std::optional<float> overridePitch, std::optional<float> overridePanStereo);

    std::optional<float> totalWeightCache;
};
void ReadField(AudioUnit::Clip& field, const FieldSource& source);
void ReadField(AssetRef<AudioUnit>& field, const FieldSource& source);

class PlayAudioUnitOnAwake : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("Unit", Unit).Required()("delay", delay); }
    void Awake() override;
    AssetRef<AudioUnit> Unit;
    float delay = 0;
};

}
