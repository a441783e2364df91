/*
 * Passes a source's wishes on to the AudioVoices of the current world, where the position and the
 * pause of each sound are kept; the source itself holds the settings, which the voices read from
 * it. Starting a sound needs a source that is active and enabled, else there is only a warning.
 */
#include "engine/sound/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/sound/AudioVoices.h"

namespace kivo {

KIVO_COMPONENT(AudioSource)

void AudioSource::Describe(Fields& f) {
    f("clip", clip)("output", output)("volume", volume)("pitch", pitch)("pan", pan)("priority", priority)("mute", mute);
    f("loop", loop)("playOnAwake", playOnAwake);
    f("spatialBlend", spatialBlend)("minDistance", minDistance)("maxDistance", maxDistance)("spread", spread);
    f("dopplerLevel", dopplerLevel)("rolloff", rolloff);
}

void AudioSource::OnEnable() {
    if (playOnAwake && clip)
        Play();
}

void AudioSource::Play() {
    // Without a clip nothing happens, and no line is logged.
    if (!IsActiveAndEnabled())
        Log::Warning("a sound source that is switched off can't play: " + Name());
    else if (clip)
        AudioVoices::Current().Play(*this);
}
void AudioSource::PlayOneShot(const std::shared_ptr<AudioClip>& sound, float volumeScale) {
    // Unlike in Play, a missing clip throws, even when the source is switched off.
    if (!sound)
        throw NullReference(typeid(AudioClip));
    if (!IsActiveAndEnabled())
        Log::Warning("a sound source that is switched off can't play: " + Name());
    else
        AudioVoices::Current().PlayOneShot(*this, sound, volumeScale);
}
// Holds the one-shots too; the next Play lets them go on.
void AudioSource::Pause() {
    AudioVoices::Current().Pause(*this);
}
void AudioSource::Stop() {
    AudioVoices::Current().Stop(*this);
}
bool AudioSource::IsPlaying() const {
    return AudioVoices::Current().IsPlaying(*this);
}
float AudioSource::PlayTime() const {
    return AudioVoices::Current().PlayTime(*this);
}
// Has no effect while the source's own clip has no voice, so it belongs after Play.
void AudioSource::SetPlayTime(float seconds) {
    AudioVoices::Current().SetPlayTime(*this, seconds);
}

}
