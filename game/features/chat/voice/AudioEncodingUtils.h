#pragma once
#include "game/features/chat/voice/AudioCodec.h"

namespace kivo {

// The body of a voice message: nothing but slots of 20 bytes, each an Opus packet of 20 samples followed by zeros.
// The codec is told 8000 Hz and given 24000 Hz; played at 24000 Hz again, it sounds as it was recorded.
// All of this may run on any thread.
class AudioEncodingUtils {
public:
    static constexpr int FREQUENCY = 24000, CHANNELS = 1, BITRATE = 48000, SAMPLING_RATE = 8000;
    static constexpr std::size_t SAMPLES_PER_FRAME = 20, BYTES_IN_ENCODED_FRAME = 20;
    static constexpr int LONGEST_SECONDS = 45;

    static Sonvarro::OpusAudioCodec CreateOpusCodec();
    static std::string EncodeSamples(std::span<const float> samples); // what doesn't fill a frame is dropped
    static std::vector<float> DecodeToSamples(std::string_view body); // all slots but the last; nothing if damaged
    static bool HasPlayableLength(std::string_view body);
    static float EstimateTimeSeconds(std::string_view body);

    static std::vector<std::span<const float>> SplitToFrames(std::span<const float> samples); // whole ones only
    static std::vector<std::string_view> GetFrameBytes(std::string_view body);                // all slots but the last

    static std::vector<float> ToFloatArray(std::span<const std::int16_t> samples) {
        return Sonvarro::VoiceChatUtils::ShortToFloat(samples);
    }
    static Sonvarro::Frame ToShortArray(std::span<const float> samples) {
        return Sonvarro::VoiceChatUtils::FloatToShort(samples);
    }
    // Four bytes for each sample, as the machine holds it.
    static std::string ToByteArray(std::span<const float> samples);
    static std::vector<float> ToFloatArray(std::string_view bytes);
};

}
