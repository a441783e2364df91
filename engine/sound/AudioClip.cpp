/*
 * Makes clips from sound files or from samples in memory, and reads both kinds as 16-bit samples.
 * Load opens a file just for its length, channels and frequency; each ClipReader then opens it
 * again for itself, so several can read one clip at different places. An empty file name is what
 * marks a clip made of samples.
 */
#include "engine/sound/AudioClip.h"
#include "engine/core/Log.h"
#include "engine/core/Templates.h"

#include <sndfile.h>

namespace kivo {

std::shared_ptr<AudioClip> AudioClip::Load(std::string_view resource) {
    // Weak pointers share a clip while somebody holds it and let it go afterwards; the next Load
    // reads the file anew.
    static std::map<std::string, std::weak_ptr<AudioClip>, std::less<>> known;
    if (const auto place = known.find(resource); place != known.end())
        if (auto clip = place->second.lock())
            return clip;

    // With both files there, the WAV wins. If it can't be opened, the OGG isn't tried.
    for (const char* extension : {".wav", ".ogg"}) {
        if (!Content::Exists(resource, extension))
            continue;
        auto clip = std::make_shared<AudioClip>();
        clip->file = Content::FileOf(resource, extension);
        SF_INFO info{};
        SNDFILE* file = sf_open(clip->file.c_str(), SFM_READ, &info);
        if (!file) {
            Log::Error(clip->file + " is no sound: " + sf_strerror(nullptr));
            return nullptr;
        }
        sf_close(file);
        // Without a slash rfind gives npos, and adding 1 wraps to 0, so the whole name stays.
        clip->name = resource.substr(resource.rfind('/') + 1);
        clip->frames = info.frames;
        clip->channels = info.channels;
        clip->frequency = info.samplerate;
        if (clip->channels > 2) {
            Log::Error(clip->file + " has more than two channels");
            return nullptr;
        }
        known[std::string(resource)] = clip;
        return clip;
    }
    Log::Error("there is no sound " + std::string(resource));
    return nullptr;
}

std::shared_ptr<AudioClip> AudioClip::FromSamples(std::string name, std::vector<float> samples, int channels,
                                                  int frequency) {
    if (channels < 1 || channels > 2 || frequency < 1)
        throw std::invalid_argument("a sound has one or two channels and some samples a second");
    auto clip = std::make_shared<AudioClip>();
    clip->name = std::move(name);
    clip->channels = channels;
    clip->frequency = frequency;
    clip->frames = static_cast<std::int64_t>(samples.size()) / channels;
    clip->samples = std::move(samples);
    return clip;
}

std::vector<float> AudioClip::Samples() const {
    const std::lock_guard lock(writing);
    return samples;
}

void ReadField(std::shared_ptr<AudioClip>& field, const FieldSource& source) {
    const std::string_view resource = source.Text();
    field = resource.empty() ? nullptr : AudioClip::Load(resource);
}

ClipReader::ClipReader(std::shared_ptr<const AudioClip> source)
    : clip(std::move(source)) {
    if (clip->file.empty())
        return;
    SF_INFO info{};
    file = sf_open(clip->file.c_str(), SFM_READ, &info);
    // Other channels or another frequency than the clip tells its users would sound garbled or at
    // the wrong speed. Without the file, Read answers 0 from the start.
    if (file && (info.channels != clip->channels || info.samplerate != clip->frequency)) { // replaced meanwhile
        sf_close(static_cast<SNDFILE*>(file));
        file = nullptr;
    }
}

ClipReader::~ClipReader() {
    if (file)
        sf_close(static_cast<SNDFILE*>(file));
}

std::int64_t ClipReader::Read(std::int16_t* into, std::int64_t frames) {
    // libsndfile keeps its own place in the file; position moves here only for samples in memory.
    if (file)
        return sf_readf_short(static_cast<SNDFILE*>(file), into, frames);
    if (!clip->file.empty())
        return 0;
    const std::lock_guard lock(clip->writing);
    // At moment 900 of 1000, a wish for 256 gives 100, and the next one 0.
    frames = std::min(frames, clip->frames - position);
    const float* from = clip->samples.data() + position * clip->channels;
    // Unclamped, a sample of 1.5 would give 49150, too much for 16 bits.
    for (std::int64_t i = 0; i < frames * clip->channels; ++i)
        into[i] = static_cast<std::int16_t>(std::clamp(from[i], -1.0f, 1.0f) * 32767);
    position += frames;
    return frames;
}

void ClipReader::Seek(std::int64_t frame) {
    position = std::clamp<std::int64_t>(frame, 0, clip->frames);
    if (file)
        sf_seek(static_cast<SNDFILE*>(file), position, SEEK_SET);
}

}
