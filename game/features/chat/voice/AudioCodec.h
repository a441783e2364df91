#pragma once
#include "game/features/chat/voice/VoiceChatUtils.h"

#include <map>
#include <memory>

struct OpusEncoder;
struct OpusDecoder;

namespace kivo::Sonvarro {

struct AudioFormat {
    AudioFormat(int samplingRate, int frameSize, int channels, bool frameSizeInMs);
    int SamplesInMs(float ms) const { return static_cast<int>(static_cast<float>(SamplingRate) / (1000 / ms)); }
    std::string ToString() const;

    int SamplingRate, MillisecondsPerFrame, SamplesPerFrame, FramesPerSecond, Channels;
};

// Codes frames of sound. Each stream has a state of its own, so its frames go through one id, in their order.
// For one thread at a time; what can't be coded throws.
class AudioCodec {
public:
    virtual ~AudioCodec() = default;
    const std::string& ToString() const { return description; }

    virtual std::string Encode(std::span<const std::int16_t> frame, int streamId) = 0;
    virtual Frame Decode(std::string_view packet, int streamId) = 0;
    // Into room that is there already: the packet's length, and a frame as long as the one that is given.
    virtual int Encode(std::span<const std::int16_t> frame, std::span<char> packet, int streamId) = 0;
    virtual void Decode(std::string_view packet, std::span<std::int16_t> frame, int streamId) = 0;
    virtual void ResetEncoder(int streamId) = 0;
    virtual void ResetDecoder(int streamId) = 0;
    virtual void Reset() = 0;

    const AudioFormat Format;
    const int Bitrate, Complexity;

protected:
    AudioCodec(std::string_view name, const AudioFormat& format, int bitrate, int complexity);

private:
    std::string description;
};

class OpusAudioCodec : public AudioCodec {
public:
    OpusAudioCodec(const AudioFormat& format, int bitrate, int complexity)
        : AudioCodec("Sonvarro.OpusAudioCodec", format, bitrate, complexity) {}

    std::string Encode(std::span<const std::int16_t> frame, int streamId) override; // a byte a sample at most
    std::string Encode(std::span<const float> frame, int streamId) {
        return Encode(VoiceChatUtils::FloatToShort(frame), streamId);
    }
    Frame Decode(std::string_view packet, int streamId) override; // an empty packet is one that got lost
    int Encode(std::span<const std::int16_t> frame, std::span<char> packet, int streamId) override;
    void Decode(std::string_view packet, std::span<std::int16_t> frame, int streamId) override;
    void ResetEncoder(int streamId) override { _encoders.erase(streamId); }
    void ResetDecoder(int streamId) override { _decoders.erase(streamId); }
    void Reset() override;

private:
    OpusEncoder* AddEncoder(int streamId); // these two answer the one that the stream has, if it has one
    OpusDecoder* AddDecoder(int streamId);

    std::map<int, std::shared_ptr<OpusEncoder>> _encoders;
    std::map<int, std::shared_ptr<OpusDecoder>> _decoders;
};

// Its packets are the samples as they are.
class DummyAudioCodec : public AudioCodec {
public:
    explicit DummyAudioCodec(const AudioFormat& format)
        : AudioCodec("Sonvarro.DummyAudioCodec", format, format.SamplingRate * format.Channels * 16, 0) {}

    std::string Encode(std::span<const std::int16_t> frame, int) override {
        return VoiceChatUtils::ToByteStream(frame);
    }
    Frame Decode(std::string_view packet, int) override { return VoiceChatUtils::FromByteStream(packet); }
    int Encode(std::span<const std::int16_t> frame, std::span<char> packet, int) override {
        VoiceChatUtils::ToByteStream(frame, packet);
        return static_cast<int>(packet.size());
    }
    void Decode(std::string_view packet, std::span<std::int16_t> frame, int) override {
        VoiceChatUtils::FromByteStream(packet, frame);
    }
    void ResetEncoder(int) override {}
    void ResetDecoder(int) override {}
    void Reset() override {}
};

}
