#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

struct OpusEncoder;
struct OpusDecoder;

namespace kivo::Sonvarro {

struct AudioFormat {
    AudioFormat(int samplingRate, int frameSize, int channels, bool frameSizeInMs);

    int SamplingRate, MillisecondsPerFrame, SamplesPerFrame, FramesPerSecond, Channels;
};

// Codes frames of sound. Each stream has a state of its own, so its frames go through one id, in their order.
// For one thread at a time; what can't be coded throws.
class AudioCodec {
public:
    using Frame = std::vector<std::int16_t>;

    AudioCodec(const AudioFormat& format, int bitrate, int complexity)
        : Format(format)
        , Bitrate(bitrate)
        , Complexity(complexity) {}
    virtual ~AudioCodec() = default;

    virtual std::string Encode(std::span<const std::int16_t> frame, int streamId) = 0; // a byte a sample at most
    virtual Frame Decode(std::string_view packet, int streamId) = 0; // an empty packet is one that got lost
    virtual void Reset() = 0;

    const AudioFormat Format;
    const int Bitrate, Complexity;
};

class OpusAudioCodec : public AudioCodec {
public:
    using AudioCodec::AudioCodec;

    std::string Encode(std::span<const std::int16_t> frame, int streamId) override;
    Frame Decode(std::string_view packet, int streamId) override;
    void Reset() override;

private:
    OpusEncoder* Encoder(int streamId);
    OpusDecoder* Decoder(int streamId);

    std::map<int, std::shared_ptr<OpusEncoder>> _encoders;
    std::map<int, std::shared_ptr<OpusDecoder>> _decoders;
};

}
