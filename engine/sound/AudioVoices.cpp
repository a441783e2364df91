/*
 * Keeps a voice for each sound under way and lends the few loudspeakers to those that matter most.
 * A source has at most one voice for its own clip, besides its one-shots. Calls from sources
 * mostly change voices; once a frame Step moves them on, drops the ended ones, works out how they
 * are heard, chooses among them and sends the orders. A voice without a loudspeaker still moves
 * on, so it comes back at the right place. Voices point to their source without owning it, so a
 * source must be stopped before it goes away.
 */
#include "engine/sound/AudioVoices.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/draw/Camera.h"

namespace kivo {

namespace {

// As much as -80 decibels, where the mixer's silence begins.
constexpr float inaudible = 0.0001f;
constexpr float speedOfSound = 343;

// Full level up to minDistance. With 1 as the nearest, a distance of 4 gives 0.25 in the
// logarithmic way, which stops falling at maxDistance; the linear way from 1 to 5 gives 0.5 at 3
// and ends at 0. The lower bounds keep both divisions from dividing by zero.
float Attenuation(const AudioSettings& settings, float distance) {
    const float nearest = std::max(settings.minDistance, 0.001f);
    const float farthest = std::max(settings.maxDistance, nearest);
    const float within = std::clamp(distance, nearest, farthest);
    if (settings.rolloff == AudioRolloff::Logarithmic)
        return nearest / within;
    return farthest > nearest ? 1 - (within - nearest) / (farthest - nearest) : 1;
}

// In front of the listener, a quarter circle from left to right.
Vec3 Ahead(float pan) {
    // A pan of 0.6 gives (0.6, 0, -0.8): the length stays 1, and -z is ahead, as in the camera's
    // view.
    const float x = std::clamp(pan, -1.0f, 1.0f);
    return {x, 0, -std::sqrt(1 - x * x)};
}

}

AudioVoices& AudioVoices::Current() {
    return World::Current().Part<AudioVoices>();
}

AudioVoices::AudioVoices()
    : last(Time::RealSinceStart()) {
    voices.reserve(256);
    audible.reserve(256);
    // After the late updates, so that what this frame decided is heard as it ended up.
    World::Current().Hook(Phase::Layout, Callback<>(this, &AudioVoices::Step));
}

AudioVoices::Voice* AudioVoices::Main(const AudioSource& source) {
    for (Voice& voice : voices)
        if (voice.source == &source && !voice.oneShot)
            return &voice;
    return nullptr;
}

void AudioVoices::Add(Voice voice) {
    // Time counts from now on; otherwise the first Advance would add all the time before the sound
    // began.
    voice.since = Time::RealSinceStart();
    voice.born = ++born;
    voices.push_back(std::move(voice));
}

void AudioVoices::Play(AudioSource& source) {
    for (Voice& voice : voices) // one-shots that were paused with the source
        if (voice.source == &source && voice.oneShot && std::exchange(voice.paused, false))
            voice.since = Time::RealSinceStart();
    Voice* voice = Main(source);
    // Goes on only with the same clip. If the source got another one during the pause, that starts
    // from its beginning below.
    if (voice && voice->paused && voice->clip == source.clip) {
        voice->paused = false;
        voice->since = Time::RealSinceStart();
        return;
    }
    if (!voice) {
        Add({&source, source.clip});
        return;
    }
    // Giving the loudspeaker back makes Step write a new order with the new clip and start. A
    // voice that kept its loudspeaker would only get a new gain, pitch, direction and loop.
    Silence(*voice, false);
    voice->clip = source.clip;
    voice->paused = false;
    voice->position = 0;
    voice->since = Time::RealSinceStart();
}

void AudioVoices::PlayOneShot(AudioSource& source, const std::shared_ptr<AudioClip>& clip, float volumeScale) {
    // Like sounds that begin together, as those of a handful of coins, are one that is a little louder: added up they
    // would blare.
    for (Voice& other : voices)
        if (other.oneShot && other.source == &source && other.clip == clip && other.speaker < 0 &&
            other.position == 0) {
            // No loudspeaker and position 0 mean that it hasn't begun to sound. Two of scale 1
            // become one of 1.41, not 2.
            other.scale = std::hypot(other.scale, volumeScale);
            return;
        }
    Voice voice{&source, clip, volumeScale};
    voice.oneShot = true;
    Add(std::move(voice));
}

void AudioVoices::Pause(const AudioSource& source) {
    const double now = Time::RealSinceStart();
    for (Voice& voice : voices)
        if (voice.source == &source && !voice.paused) {
            // Counts the time since the last step before the voice stands still. One that reaches
            // its end here stays until it goes on, and Step then removes it.
            Advance(voice, now);
            voice.paused = true;
        }
}

void AudioVoices::Stop(const AudioSource& source) {
    std::erase_if(voices, [&](Voice& voice) {
        if (voice.source != &source)
            return false;
        Silence(voice, false);
        return true;
    });
}

bool AudioVoices::IsPlaying(const AudioSource& source) const {
    return std::any_of(voices.begin(), voices.end(),
                       [&](const Voice& voice) { return voice.source == &source && !voice.paused; });
}

float AudioVoices::PlayTime(const AudioSource& source) const {
    const Voice* voice = const_cast<AudioVoices*>(this)->Main(source);
    return voice ? static_cast<float>(voice->position) : 0;
}

void AudioVoices::SetPlayTime(AudioSource& source, float seconds) {
    Voice* voice = Main(source);
    if (!voice)
        return;
    // As the loudspeaker is given back, the next step begins a new order at this place.
    voice->position = std::clamp(seconds, 0.0f, voice->clip->Length());
    voice->since = Time::RealSinceStart();
    Silence(*voice, false);
}

bool AudioVoices::Advance(Voice& voice, double now) {
    // Half a second at pitch 2 moves it by one second of the clip. A negative pitch counts as 0,
    // so the voice stands still.
    voice.position += (now - voice.since) * std::max(voice.source->pitch, 0.0f) * voice.doppler;
    voice.since = now;
    const double length = voice.clip->Length();
    if (voice.position < length)
        return true;
    // A looping clip without length must end too, as fmod by 0 gives no number.
    if (!voice.source->loop || voice.oneShot || length <= 0)
        return false;
    // The rest is carried over: 10.25 in a clip of 10 seconds goes on at 0.25.
    voice.position = std::fmod(voice.position, length);
    return true;
}

void AudioVoices::Step() {
    const double now = Time::RealSinceStart();
    const float seconds = static_cast<float>(now - std::exchange(last, now));
    paused = World::Current().IsPaused();
    // Moving since along means that the time in the background is never added to a position.
    if (paused) // in the background everything stands still
        for (Voice& voice : voices)
            voice.since = now;

    std::erase_if(voices, [&](Voice& voice) {
        if (voice.paused || Advance(voice, now))
            return false;
        Silence(voice, true);
        return true;
    });
    for (Voice& voice : voices)
        Hear(voice, seconds);
    ChooseAudible();

    // ChooseAudible has already taken the loudspeakers from all other voices and left at most
    // Speakers::count here, so FreeSpeaker finds one for each that begins.
    for (Voice* voice : audible) {
        const bool begins = voice->speaker < 0;
        if (begins)
            taken[voice->speaker = FreeSpeaker()] = true;
        SpeakerOrder& order = orders[voice->speaker];
        // Clip and start are set only when a voice gets its loudspeaker, while the values below
        // follow the source in each frame.
        if (begins) {
            order.play = ++plays;
            order.clip = voice->clip;
            order.start = voice->position;
            order.begun = std::chrono::steady_clock::now();
        }
        order.gain = voice->gain;
        order.pitch = voice->source->pitch * voice->doppler;
        order.direction = voice->direction;
        order.loop = voice->source->loop && !voice->oneShot;
    }
    // Created with the first sound to be heard. Afterwards orders are sent even when nothing is
    // audible, so that a stop arrives as well.
    if (!speakers && !audible.empty())
        speakers = std::make_unique<Speakers>();
    if (speakers)
        speakers->Send(orders);
}

void AudioVoices::Hear(Voice& voice, float seconds) {
    const AudioSource& source = *voice.source;
    voice.gain = source.mute ? 0 : std::max(source.volume * voice.scale * volume, 0.0f);
    // Asked only if something is left to turn down, as Gain walks up through the groups.
    if (voice.gain > 0)
        voice.gain *= (source.output ? source.output : defaultOutput).Gain();
    voice.direction = Ahead(source.pan);
    voice.doppler = 1;
    if (source.spatialBlend <= 0)
        return;
    const Ref<Camera> ears = Camera::Main();
    if (!ears)
        return;

    const float blend = std::min(source.spatialBlend, 1.0f);
    // In the camera's view the listener stands at the origin, so the length is the distance and
    // the vector the direction.
    const Vec3 seen = Vec3(ears->ViewMatrix() * Vec4(source.GetTransform().Position(), 1));
    const float distance = glm::length(seen);
    // With a blend of 0.5, an attenuation of 0.2 lowers the gain to 0.6.
    voice.gain *= glm::mix(1.0f, Attenuation(source, distance), blend);
    // A wide sound comes from everywhere.
    const float width = std::clamp(1 - source.spread / 180, 0.0f, 1.0f);
    // A source right at the listener has no direction, and dividing by its distance would give no
    // usable one; it counts as ahead.
    const Vec3 place = distance > 0.001f ? seen / distance : Vec3(0, 0, -1);
    voice.direction = glm::mix(voice.direction, glm::mix(Vec3(0, 0, -1), place, width), blend);

    if (voice.distance >= 0 && seconds > 0 && source.dopplerLevel > 0) {
        // Moving away at 10 units a second gives 343 / 353, about 0.97, so a little lower. The
        // clamp keeps the factor between 0.67 and 2 even when a source jumps across the world, and
        // the divisor above zero.
        const float away = (distance - voice.distance) / seconds * source.dopplerLevel * blend;
        voice.doppler = speedOfSound / (speedOfSound + std::clamp(away, -speedOfSound / 2, speedOfSound / 2));
    }
    voice.distance = distance;
}

void AudioVoices::ChooseAudible() {
    // The pointers hold only until voices changes, so they are gathered anew after Step has erased
    // the ended ones.
    audible.clear();
    // Who isn't heard gives up the loudspeaker but stays in the list, and may get one again in a
    // later frame.
    for (Voice& voice : voices)
        if (!voice.paused && !paused && voice.gain > inaudible && voice.source->pitch > 0)
            audible.push_back(&voice);
        else
            Silence(voice, false);
    if (audible.size() <= Speakers::count)
        return;
    // More sounds than loudspeakers: the important first, then the loud, then the new.
    std::sort(audible.begin(), audible.end(), [](const Voice* a, const Voice* b) {
        // The gain is negated and born is swapped between the sides because here the larger goes
        // first: at equal priority 0.8 comes before 0.5, and at equal gain voice 7 before voice 5.
        return std::tuple(a->source->priority, -a->gain, b->born) < std::tuple(b->source->priority, -b->gain, a->born);
    });
    // Must come before the resize, which forgets these voices while their loudspeakers would still
    // count as taken.
    for (std::size_t i = Speakers::count; i < audible.size(); ++i)
        Silence(*audible[i], false);
    audible.resize(Speakers::count);
}

void AudioVoices::Silence(Voice& voice, bool ringOut) {
    if (voice.speaker < 0)
        return;
    // A sound that reached its end is a moment behind in the loudspeakers: they finish it themselves.
    if (!ringOut)
        orders[voice.speaker].clip = nullptr;
    // Free for others either way, even while the end is still ringing out.
    taken[voice.speaker] = false;
    voice.speaker = -1;
}

int AudioVoices::FreeSpeaker() const {
    // Takes the free one whose order began longest ago, which leaves a sound that is ringing out
    // the most time to finish. The answer is -1 if all are taken.
    int oldest = -1;
    for (int i = 0; i < Speakers::count; ++i)
        if (!taken[i] && (oldest < 0 || orders[i].play < orders[oldest].play))
            oldest = i;
    return oldest;
}

}
