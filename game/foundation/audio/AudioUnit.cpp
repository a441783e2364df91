/*
 * Picks one of several clips by weight, varies its volume, pitch and pan within given ranges, and
 * plays it flat or at a place in the scene. Both ways of playing go through Draw, so each play is
 * a new pick. The readers at the top let a data file name a plain sound where a full unit or clip
 * is expected.
 */
#include "game/foundation/audio/AudioUnit.h"
#include "engine/core/Random.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/audio/SoundManager3D.h"
#include "game/foundation/behaviours/Run.h"

namespace kivo {

KIVO_ASSET(AudioUnit)
KIVO_COMPONENT(PlayAudioUnitOnAwake)

void ReadField(AudioUnit::Clip& field, const FieldSource& source) {
    if (source.Text().empty()) {
        for (const std::string& unknown : RecordTable<AudioUnit::Clip>().Read(&field, source))
            source.Fail("there is no field " + unknown);
        return;
    }
    field = {};
    ReadField(field.clip, source);
}

void ReadField(AssetRef<AudioUnit>& field, const FieldSource& source) {
    const std::string path(source.Text());
    if (path.empty() || Content::Exists(path, ".xml")) {
        // The explicit template argument selects the general reader. A plain call would choose
        // this same overload again and never end.
        ReadField<AudioUnit>(field, source);
        return;
    }
    // A plain sound path becomes a unit of its own with default ranges, so it plays at volume 1
    // and pan 0.
    auto unit = std::make_shared<AudioUnit>();
    FieldTypeOf<std::vector<AudioUnit::Clip>>().read(&unit->units, source);
    field = std::move(unit);
}

void AudioUnit::Describe(Fields& f) {
    f("units", units).Required()("volumeMin", volumeMin)("volumeMax", volumeMax)("panMin", panMin)("panMax", panMax);
    f("volumeType", volumeType)("DefaultMixerGroup", DefaultMixerGroup)("spatialBlend", spatialBlend);
    f("dopplerLevel", dopplerLevel)("spread", spread)("rolloffMode", rolloffMode)("minDistance", minDistance);
    f("maxDistance", maxDistance);
}

AudioUnit::Drawn AudioUnit::Draw(std::optional<float> overridePitch, std::optional<float> overridePanStereo) {
    const auto draw = [](float min, float max) { return min + Random::Shared().Value() * (max - min); };
    // The first clip is the fallback if rounding leaves r above 0 after the last weight. An empty
    // units list throws here.
    Drawn drawn{units.at(0).clip, 1, 1, 0};
    // Summed on the first draw and kept, so weights changed later would no longer match the total.
    if (!totalWeightCache) {
        totalWeightCache = 0;
        for (const Clip& unit : units)
            *totalWeightCache += unit.weight;
    }
    // With weights 3 and 1 the total is 4. A random 0.5 gives r = 2, which falls to -1 at the
    // first clip and picks it; 0.9 gives 3.6, which leaves 0.6 after the first and picks the
    // second.
    float r = Random::Shared().Value() * *totalWeightCache;
    for (const Clip& unit : units) {
        r -= unit.weight;
        if (r > 0)
            continue;
        drawn.clip = unit.clip;
        drawn.volume = draw(unit.volumeMin, unit.volumeMax);
        drawn.pitch = draw(unit.pitchMin, unit.pitchMax);
        break;
    }
    drawn.pitch = overridePitch.value_or(drawn.pitch);
    drawn.pan = draw(panMin, panMax);
    drawn.pan = overridePanStereo.value_or(drawn.pan);
    const float unitVolume = draw(volumeMin, volumeMax);
    // Decibels add where plain factors multiply: -6 and -14 make -20, which is a volume of 0.1,
    // while 0.8 and 0.5 in normal mode make 0.4.
    drawn.volume = volumeType == VolumeMultiplierType::DECIBELS ? DecibelsToVolume(drawn.volume + unitVolume)
                                                                : drawn.volume * unitVolume;
    return drawn;
}

void AudioUnit::Play(const AudioMixerGroup& group, std::optional<float> overridePitch,
                     std::optional<float> overridePanStereo) {
    const Drawn sound = Draw(overridePitch, overridePanStereo);
    const AudioMixerGroup& output = group ? group : DefaultMixerGroup;
    if (!output)
        SoundManager2D::playOneShotSoundPitch(sound.clip, sound.pitch, sound.volume, sound.pan);
    else
        SoundManager2D::playOneShotSoundPitch_GetSource(sound.clip, sound.pitch, sound.volume, sound.pan)->output =
            output;
}

void AudioUnit::PlayWithDelay(Component* host, float delay, const AudioMixerGroup& group) {
    // The shared pointer keeps the unit alive until the delay is over, so the unit must itself be
    // owned by one. The clip is drawn when it plays, not now.
    const auto play = [unit = shared_from_this(), group] { unit->Play(group); };
    if (host)
        host->RunAfterRealTime(delay, play);
    else
        Run::AfterRealtime(delay, play);
}

void AudioUnit::Play3D(Vec3 position, float volMultiplier, const AudioMixerGroup& group,
                       std::optional<float> overridePitch) {
    const Drawn sound = Draw(overridePitch, {});
    const float volume = std::clamp(sound.volume * volMultiplier, 0.0f, 1.0f);
    const Ref<AudioSource> source = SoundManager3D::Instance()->PlaySound(sound.clip, position, volume, spatialBlend);
    source->pitch = sound.pitch;
    source->output = group ? group : DefaultMixerGroup;
    source->rolloff = rolloffMode;
    source->minDistance = minDistance;
    source->maxDistance = maxDistance;
    source->spread = spread;
    source->dopplerLevel = dopplerLevel;
}

void PlayAudioUnitOnAwake::Awake() {
    if (delay == 0)
        Unit->Play();
    else // also when this object is gone by then
        Unit->PlayWithDelay(nullptr, delay);
}

}
