/*
 * Turns recorded samples into the body of a voice message and back. Encoding cuts the samples into
 * frames, codes them in order through one codec and fills each packet up to a slot. Decoding
 * checks the length first, then cuts the filling off each slot and decodes in the same order,
 * again with one codec for the whole body.
 */
#include "game/features/chat/voice/AudioEncodingUtils.h"

#include <stdexcept>

namespace kivo {

Sonvarro::OpusAudioCodec AudioEncodingUtils::CreateOpusCodec() {
    // At 8000 Hz, 20 samples last 2.5 ms, the shortest frame Opus takes. At 24000 Hz they would
    // last less than 1 ms and be refused.
    return {Sonvarro::AudioFormat(SAMPLING_RATE, SAMPLES_PER_FRAME, CHANNELS, false), BITRATE, 0};
}

std::vector<std::span<const float>> AudioEncodingUtils::SplitToFrames(std::span<const float> samples) {
    std::vector<std::span<const float>> frames;
    // 50 samples give two frames, and the last 10 are left out. The spans point into the caller's
    // samples, which must outlive them.
    for (; samples.size() >= SAMPLES_PER_FRAME; samples = samples.subspan(SAMPLES_PER_FRAME))
        frames.push_back(samples.first(SAMPLES_PER_FRAME));
    return frames;
}

std::vector<std::string_view> AudioEncodingUtils::GetFrameBytes(std::string_view body) {
    std::vector<std::string_view> slots;
    // The comparison is strict, so a slot that ends the body is not taken: 60 bytes give two
    // slots.
    for (; body.size() > BYTES_IN_ENCODED_FRAME; body.remove_prefix(BYTES_IN_ENCODED_FRAME))
        slots.push_back(body.substr(0, BYTES_IN_ENCODED_FRAME));
    return slots;
}

std::string AudioEncodingUtils::EncodeSamples(std::span<const float> samples) {
    Sonvarro::OpusAudioCodec codec = CreateOpusCodec();
    std::string body;
    for (const std::span<const float> frame : SplitToFrames(samples)) {
        std::string slot = codec.Encode(frame, 0);
        // This only ever lengthens: a frame of 20 samples gives at most 20 bytes. The added bytes
        // are zeros.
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
        for (const std::string_view slot : GetFrameBytes(body)) {
            // For a slot of nothing but zeros the search gives npos, and npos + 1 wraps to 0. The
            // packet is then empty, which the decoder takes as a lost one.
            const Sonvarro::Frame frame = codec.Decode(slot.substr(0, slot.find_last_not_of('\0') + 1), 0);
            samples.insert(samples.end(), frame.begin(), frame.end());
        }
    } catch (const std::runtime_error&) {
        // One bad slot discards the whole message, including what was decoded before it.
        return {};
    }
    return ToFloatArray(samples);
}

std::string AudioEncodingUtils::ToByteArray(std::span<const float> samples) {
    return {reinterpret_cast<const char*>(samples.data()), samples.size_bytes()};
}

std::vector<float> AudioEncodingUtils::ToFloatArray(std::string_view bytes) {
    std::vector<float> samples(bytes.size() / sizeof(float));
    // Copied byte by byte because the bytes may not be aligned for floats. Up to three bytes left
    // over at the end are ignored.
    std::copy_n(bytes.data(), samples.size() * sizeof(float), reinterpret_cast<char*>(samples.data()));
    return samples;
}

bool AudioEncodingUtils::HasPlayableLength(std::string_view body) {
    // Two slots are the least, as the last one isn't decoded. The most is 45 * 24000 = 1080000
    // bytes, since a slot has as many bytes as samples.
    return body.size() >= 2 * BYTES_IN_ENCODED_FRAME && body.size() % BYTES_IN_ENCODED_FRAME == 0 &&
        EstimateTimeSeconds(body) <= LONGEST_SECONDS;
}

float AudioEncodingUtils::EstimateTimeSeconds(std::string_view body) {
    return static_cast<float>(body.size() / BYTES_IN_ENCODED_FRAME * SAMPLES_PER_FRAME) / FREQUENCY;
}

}
