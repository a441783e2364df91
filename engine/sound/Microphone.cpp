/*
 * Records from an SDL device into the samples of an AudioClip that the caller already holds. One
 * recording per device name lives in a map. SDL's audio thread writes the samples through Take,
 * while the game asks for the state under the same lock of the clip. A recording that has filled
 * its clip stays in the map until End or another Start with that name.
 */
#include "engine/sound/Microphone.h"
#include "engine/core/Log.h"

#include <SDL.h>

namespace kivo {

struct Microphone::Recording {
    std::shared_ptr<AudioClip> clip;
    bool loop = false;
    std::size_t position = 0; // guarded by the clip's lock
    SDL_AudioDeviceID device = 0;

    ~Recording() {
        if (device)
            SDL_CloseAudioDevice(device); // waits for a running Take
    }

    // Runs on SDL's audio thread and holds the lock for the whole block, so that position and
    // samples agree for whoever else takes it. The end is tested before each write: a full clip
    // leaves position at its size, and a loop returns to 0 only when the next sample comes.
    static void Take(void* self, Uint8* bytes, int count) {
        auto& recording = *static_cast<Recording*>(self);
        const auto* samples = reinterpret_cast<const float*>(bytes);
        const std::lock_guard guard(recording.clip->writing);
        std::vector<float>& into = recording.clip->samples;
        for (std::size_t i = 0; i < count / sizeof(float); ++i) {
            if (recording.position == into.size()) {
                if (!recording.loop)
                    return;
                recording.position = 0;
            }
            into[recording.position++] = samples[i];
        }
    }
};

std::map<std::string, std::unique_ptr<Microphone::Recording>>& Microphone::All() {
    [[maybe_unused]] static const int ready = SDL_InitSubSystem(SDL_INIT_AUDIO); // fails without sound: no devices
    static std::map<std::string, std::unique_ptr<Recording>> all;
    return all;
}

static std::vector<float> pretendedSamples;

void Microphone::Pretend(std::vector<float> samples) {
    pretendedSamples = std::move(samples);
}

std::vector<std::string> Microphone::Devices() {
    // Called for its side effect: it starts SDL's audio, which has to run before devices can be
    // counted.
    All();
    std::vector<std::string> names;
    for (int i = 0; i < SDL_GetNumAudioDevices(SDL_TRUE); ++i)
        if (const char* name = SDL_GetAudioDeviceName(i, SDL_TRUE))
            names.emplace_back(name);
    return names;
}

std::shared_ptr<AudioClip> Microphone::Start(const std::string& device, bool loop, float seconds, int frequency) {
    End(device);
    auto recording = std::make_unique<Recording>();
    // At least a tenth of a second, so 0 seconds at 8000 Hz still give 800 samples.
    const auto count = static_cast<std::size_t>(std::max(seconds, 0.1f) * static_cast<float>(frequency));
    recording->clip = AudioClip::FromSamples("Microphone", std::vector<float>(count), 1, frequency);
    recording->loop = loop;
    auto clip = recording->clip;
    if (!pretendedSamples.empty()) {
        recording->position = std::min(count, pretendedSamples.size());
        std::copy_n(pretendedSamples.begin(), recording->position, clip->samples.begin());
        All()[device] = std::move(recording);
        return clip;
    }

    SDL_AudioSpec wanted{};
    wanted.freq = frequency;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 1;
    wanted.samples = 1024;
    wanted.callback = &Recording::Take;
    wanted.userdata = recording.get();
    // The last 0 allows no change to the wanted format: SDL converts, and Take can count on mono
    // floats.
    recording->device = SDL_OpenAudioDevice(device.empty() ? nullptr : device.c_str(), SDL_TRUE, &wanted, nullptr, 0);
    if (!recording->device) {
        Log::Warning(std::string("there is no microphone to record with: ") + SDL_GetError());
        return clip;
    }
    // SDL opens a device paused; until this call no samples arrive.
    SDL_PauseAudioDevice(recording->device, 0);
    All()[device] = std::move(recording);
    return clip;
}

void Microphone::End(const std::string& device) {
    All().erase(device);
}

bool Microphone::IsRecording(const std::string& device) {
    const auto place = All().find(device);
    if (place == All().end())
        return false;
    const Recording& recording = *place->second;
    const std::lock_guard guard(recording.clip->writing);
    return recording.loop || recording.position < recording.clip->samples.size();
}

std::int64_t Microphone::Position(const std::string& device) {
    const auto place = All().find(device);
    if (place == All().end())
        return 0;
    const std::lock_guard guard(place->second->clip->writing);
    return static_cast<std::int64_t>(place->second->position);
}

}
