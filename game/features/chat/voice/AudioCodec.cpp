#include "game/features/chat/voice/AudioCodec.h"

#include <opus.h>
#include <stdexcept>

namespace kivo::Sonvarro {

static int Checked(int result) {
    if (result < 0)
        throw std::runtime_error(std::string("Opus: ") + opus_strerror(result));
    return result;
}

AudioFormat::AudioFormat(int samplingRate, int frameSize, int channels, bool frameSizeInMs)
    : SamplingRate(samplingRate)
    , MillisecondsPerFrame(frameSizeInMs ? frameSize : 1000 / (samplingRate / frameSize))
    , SamplesPerFrame(frameSizeInMs ? samplingRate / (1000 / frameSize) : frameSize)
    , FramesPerSecond(1000 / MillisecondsPerFrame)
    , Channels(channels) {}

OpusEncoder* OpusAudioCodec::Encoder(int streamId) {
    std::shared_ptr<OpusEncoder>& encoder = _encoders[streamId];
    if (!encoder) {
        int result = OPUS_OK;
        OpusEncoder* made = opus_encoder_create(Format.SamplingRate, Format.Channels, OPUS_APPLICATION_VOIP, &result);
        Checked(result);
        encoder.reset(made, opus_encoder_destroy);
        // No mode is forced: frames as short as those of voice messages leave the encoder no choice.
        opus_encoder_ctl(made, OPUS_SET_BITRATE(Bitrate));
        opus_encoder_ctl(made, OPUS_SET_SIGNAL(OPUS_SIGNAL_VOICE));
        opus_encoder_ctl(made, OPUS_SET_VBR(1));
        opus_encoder_ctl(made, OPUS_SET_COMPLEXITY(Complexity));
    }
    return encoder.get();
}

OpusDecoder* OpusAudioCodec::Decoder(int streamId) {
    std::shared_ptr<OpusDecoder>& decoder = _decoders[streamId];
    if (!decoder) {
        int result = OPUS_OK;
        OpusDecoder* made = opus_decoder_create(Format.SamplingRate, Format.Channels, &result);
        Checked(result);
        decoder.reset(made, opus_decoder_destroy);
    }
    return decoder.get();
}

std::string OpusAudioCodec::Encode(std::span<const std::int16_t> frame, int streamId) {
    const int room = static_cast<int>(frame.size());
    std::string packet(frame.size(), '\0');
    auto* bytes = reinterpret_cast<unsigned char*>(packet.data());
    int length = Checked(opus_encode(Encoder(streamId), frame.data(), room / Format.Channels, bytes, room));
    // Readers take zeros at a packet's end for filling and cut them off. Padding that isn't zero protects them.
    constexpr int leastPadding = 3;
    if (bytes[length - 1] == 0 && length + leastPadding <= room &&
        opus_packet_pad(bytes, length, length + leastPadding) == OPUS_OK) {
        length += leastPadding;
        bytes[length - 1] = 1;
    }
    packet.resize(static_cast<std::size_t>(length));
    return packet;
}

AudioCodec::Frame OpusAudioCodec::Decode(std::string_view packet, int streamId) {
    Frame frame(static_cast<std::size_t>(Format.SamplesPerFrame * Format.Channels));
    Checked(opus_decode(Decoder(streamId), reinterpret_cast<const unsigned char*>(packet.data()),
                        static_cast<int>(packet.size()), frame.data(), Format.SamplesPerFrame, 0));
    return frame;
}

void OpusAudioCodec::Reset() {
    _encoders.clear();
    _decoders.clear();
}

}
