#pragma once
#include "engine/core/Fields.h"

#include <mutex>

namespace kivo {

// A sound of the content folder, "Sounds/CardPlaced" (a WAV or OGG file), or one made of samples. Only its length is
// read at first; the rest comes when it sounds, and long ones are read from the disk as they go.
class AudioClip {
public:
    static std::shared_ptr<AudioClip> Load(std::string_view resource); // none, with a line in the log, if missing
    // Samples lie between -1 and 1, those of all channels of one moment side by side.
    static std::shared_ptr<AudioClip> FromSamples(std::string name, std::vector<float> samples, int channels,
                                                  int frequency);

    const std::string& Name() const { return name; }
    float Length() const { return frequency > 0 ? static_cast<float>(static_cast<double>(frames) / frequency) : 0; }
    std::int64_t Frames() const { return frames; } // samples of one channel
    int Channels() const { return channels; }
    int Frequency() const { return frequency; }
    std::vector<float> Samples() const; // a copy; empty for sounds from files

private:
    friend class ClipReader;
    friend class Microphone;
    std::string name, file;
    std::int64_t frames = 0;
    int channels = 1, frequency = 44100;
    std::vector<float> samples;
    mutable std::mutex writing; // a microphone may still be filling it
};

void ReadField(std::shared_ptr<AudioClip>& field, const FieldSource& source);

// Takes a clip's samples in order. Used by one thread.
class ClipReader {
public:
    explicit ClipReader(std::shared_ptr<const AudioClip> clip);
    ~ClipReader();
    // Answers how many moments were written, 0 at the end; each has a sample for every channel.
    std::int64_t Read(std::int16_t* into, std::int64_t frames);
    void Seek(std::int64_t frame);

private:
    std::shared_ptr<const AudioClip> clip;
    void* file = nullptr;
    std::int64_t position = 0;
};

}
