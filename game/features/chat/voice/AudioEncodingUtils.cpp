#include "game/features/chat/voice/AudioEncodingUtils.h"

#include <stdexcept>

namespace kivo {

Sonvarro::OpusAudioCodec AudioEncodingUtils::CreateOpusCodec() {
    return {Sonvarro::AudioFormat(SAMPLING_RATE, SAMPLES_PER_FRAME, CHANNELS, false), BITRATE, 0};
}

std::string AudioEncodingUtils::EncodeSamples(std::span<const float> samples) {
    Sonvarro::OpusAudioCodec codec = CreateOpusCodec();
    std::string body;
    for (; samples.size() >= SAMPLES_PER_FRAME; samples = samples.subspan(SAMPLES_PER_FRAME)) {
        std::string slot = codec.Encode(samples.first(SAMPLES_PER_FRAME), 0);
        slot.resize(BYTES_IN_ENCODED_FRAME);
        body += slot;
    }
    return body;
}

std::vector<float> AudioEncodingUtils::DecodeToSamples(std::string_view body) {
    if (!HasPlayableLength(body))
        return {};
    Sonvarro::OpusAudioCodec codec = CreateOpusCodec();
    Sonvarro::Frame samples;
    try {
        for (; body.size() > BYTES_IN_ENCODED_FRAME; body.remove_prefix(BYTES_IN_ENCODED_FRAME)) {
            const std::string_view slot = body.substr(0, BYTES_IN_ENCODED_FRAME);
            const Sonvarro::Frame frame = codec.Decode(slot.substr(0, slot.find_last_not_of('\0') + 1), 0);
            samples.insert(samples.end(), frame.begin(), frame.end());
        }
    } catch (const std::runtime_error&) {
        return {};
    }
    return Sonvarro::VoiceChatUtils::ShortToFloat(samples);
}

bool AudioEncodingUtils::HasPlayableLength(std::string_view body) {
    return body.size() >= 2 * BYTES_IN_ENCODED_FRAME && body.size() % BYTES_IN_ENCODED_FRAME == 0 &&
        EstimateTimeSeconds(body) <= LONGEST_SECONDS;
}

float AudioEncodingUtils::EstimateTimeSeconds(std::string_view body) {
    return static_cast<float>(body.size() / BYTES_IN_ENCODED_FRAME * SAMPLES_PER_FRAME) / FREQUENCY;
}

}
