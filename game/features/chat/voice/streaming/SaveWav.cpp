/*
 * Turns float samples into a 16-bit PCM WAV file, and cuts quiet ends off a clip. Saving settles
 * the name first, then the folder, then writes header and data in one go, and its answer is that
 * of the writing.
 */
#include "game/features/chat/voice/streaming/SaveWav.h"

#include "engine/core/Log.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Files.h"

namespace kivo::Sonvarro {

// The lowest byte comes first and whatever exceeds the width is cut off: 300 in two bytes becomes
// 2C 01.
static std::string LittleEndian(std::size_t number, int bytes) {
    std::string text;
    for (; bytes > 0; --bytes, number >>= 8)
        text += static_cast<char>(number & 0xFF);
    return text;
}

bool SaveWav::Save(std::string filename, const AudioFormat& format, std::span<const float> samples) {
    std::string ending = std::filesystem::path(filename).extension().string();
    std::ranges::transform(ending, ending.begin(), [](unsigned char letter) { return std::tolower(letter); });
    if (ending != ".wav")
        filename += ".wav";
    const std::filesystem::path below = std::filesystem::path(filename).lexically_normal();
    // Normalizing leaves ".." only at the front of a relative path, so looking at the first part
    // is enough: "a/../../b" becomes "../b".
    if (below.is_absolute() || *below.begin() == "..")
        return false;

    const std::filesystem::path file = DataFolder::Persistent() / below;
    Log::Info(file.string());
    std::error_code ignored; // the writing reports it
    std::filesystem::create_directories(file.parent_path(), ignored);

    const std::string data = VoiceChatUtils::ToByteStream(VoiceChatUtils::FloatToShort(samples));
    const auto channels = static_cast<std::size_t>(format.Channels),
               rate = static_cast<std::size_t>(format.SamplingRate);
    // The first size leaves out the 8 bytes up to its own end: 2000 bytes of data give 2036. At
    // 48000 Hz in mono the byte rate is 96000 and a block has 2 bytes.
    return WriteFile(file,
                     "RIFF" + LittleEndian(HEADER_SIZE + data.size() - 8, 4) + "WAVE" + "fmt " + LittleEndian(16, 4) +
                         LittleEndian(1, 2) + LittleEndian(channels, 2) + LittleEndian(rate, 4) +
                         LittleEndian(rate * channels * 2, 4) + LittleEndian(channels * 2, 2) + LittleEndian(16, 2) +
                         "data" + LittleEndian(data.size(), 4) + data);
}

std::shared_ptr<AudioClip> SaveWav::TrimSilence(const AudioClip& clip, float threshold) {
    return TrimSilence(clip.Samples(), threshold, clip.Channels(), clip.Frequency());
}

std::shared_ptr<AudioClip> SaveWav::TrimSilence(std::span<const float> samples, float threshold, int channels,
                                                int rate) {
    // Cutting by whole moments keeps the channels in order, and channels must be at least 1 for
    // the loops to advance. In stereo with a threshold of 0.1, the samples 0, 0, 0, 0.5, 0, 0
    // leave 0, 0.5; pure silence leaves nothing.
    const auto moment = static_cast<std::size_t>(channels);
    const auto isSilent = [threshold](std::span<const float> part) {
        return std::ranges::none_of(part, [threshold](float sample) { return std::abs(sample) > threshold; });
    };
    while (samples.size() >= moment && isSilent(samples.first(moment)))
        samples = samples.subspan(moment);
    while (samples.size() >= moment && isSilent(samples.last(moment)))
        samples = samples.first(samples.size() - moment);
    return AudioClip::FromSamples("TempClip", {samples.begin(), samples.end()}, channels, rate);
}

}
