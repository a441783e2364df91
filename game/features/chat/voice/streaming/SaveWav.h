#pragma once
#include "engine/sound/AudioClip.h"
#include "game/features/chat/voice/AudioCodec.h"

namespace kivo::Sonvarro {

// Writes sound where any player can open it, for whoever looks into a stream.
class SaveWav {
public:
    static constexpr std::size_t HEADER_SIZE = 44;

    // Below the program's data folder; a name that leads out of it is refused. Channels lie side by side.
    static bool Save(std::string filename, const AudioFormat& format, std::span<const float> samples);

    // From the first to the last moment that is louder than the threshold.
    static std::shared_ptr<AudioClip> TrimSilence(const AudioClip& clip, float threshold);
    static std::shared_ptr<AudioClip> TrimSilence(std::span<const float> samples, float threshold, int channels,
                                                  int rate);
};

}
