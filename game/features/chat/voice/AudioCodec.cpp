/*
 * Codes frames of 16-bit sound with Opus. Each stream id gets an encoder and a decoder of its own
 * at its first use, and both stay in their maps until a reset, since each frame is coded with what
 * the coder remembers of the frames before it. The overloads that return a packet or a frame make
 * the room and pass it to the ones that write into given room. Opus failures turn into exceptions
 * in Checked.
 */
#include "game/features/chat/voice/AudioCodec.h"

#include "engine/core/Format.h"

#include <opus.h>
#include <stdexcept>

namespace kivo::Sonvarro {

static int Checked(int result) {
    // Opus gives its errors as negative numbers. Anything else is a count or a length, which goes
    // through unchanged so that the call can be used in place.
    if (result < 0)
        throw std::runtime_error(std::string("Opus: ") + opus_strerror(result));
    return result;
}

// Whole-number division throughout: 20 samples at 8000 Hz make 400 frames a second, so 1000 / 400
// gives 2 ms, while SamplesPerFrame stays exactly 20. FramesPerSecond reads MillisecondsPerFrame
// and must stay declared after it. A frame has to last at least 1 ms and at most a second, or a
// divisor becomes zero.
AudioFormat::AudioFormat(int samplingRate, int frameSize, int channels, bool frameSizeInMs)
    : SamplingRate(samplingRate)
    , MillisecondsPerFrame(frameSizeInMs ? frameSize : 1000 / (samplingRate / frameSize))
    , SamplesPerFrame(frameSizeInMs ? samplingRate / (1000 / frameSize) : frameSize)
    , FramesPerSecond(1000 / MillisecondsPerFrame)
    , Channels(channels) {}

std::string AudioFormat::ToString() const {
    return Format("AudioFormat[sampling rate:{0}, ms per frame:{1}]", SamplingRate, MillisecondsPerFrame);
}

// Inside this class the member Format hides the function of that name, hence the qualified call.
AudioCodec::AudioCodec(std::string_view name, const AudioFormat& format, int bitrate, int complexity)
    : Format(format)
    , Bitrate(bitrate)
    , Complexity(complexity)
    , description(
          kivo::Format("{0}[bitrate:{1}, complexity:{2}, format: {3}]", name, bitrate, complexity, format.ToString())) {
    VoiceChatUtils::Log(VoiceChatUtils::LogType::VerboseInfo, "Created " + description);
}

OpusEncoder* OpusAudioCodec::AddEncoder(int streamId) {
    // Indexing puts an empty entry in the map. If creating the encoder then throws, the entry
    // stays empty and the next call tries again.
    std::shared_ptr<OpusEncoder>& encoder = _encoders[streamId];
    if (!encoder) {
        int result = OPUS_OK;
        OpusEncoder* made = opus_encoder_create(Format.SamplingRate, Format.Channels, OPUS_APPLICATION_VOIP, &result);
        Checked(result);
        // The map entry owns the encoder through this deleter. The bare pointer that is returned
        // is good only until the stream is reset.
        encoder.reset(made, opus_encoder_destroy);
        // The library's headers don't name this request. It has no say over frames below 10 ms, as in voice messages.
        constexpr int setForceMode = 11002, silkOnly = 1000;
        opus_encoder_ctl(made, setForceMode, silkOnly);
        opus_encoder_ctl(made, OPUS_SET_BITRATE(Bitrate));
        opus_encoder_ctl(made, OPUS_SET_SIGNAL(OPUS_SIGNAL_VOICE));
        // With a variable bitrate the packets differ in length, so whoever needs slots of one size
        // has to fill them up.
        opus_encoder_ctl(made, OPUS_SET_VBR(1));
        opus_encoder_ctl(made, OPUS_SET_COMPLEXITY(Complexity));
    }
    return encoder.get();
}

OpusDecoder* OpusAudioCodec::AddDecoder(int streamId) {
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
    // One byte a sample is the limit the other overload keeps too, so the packet fits and is then
    // cut to its real length.
    std::string packet(frame.size(), '\0');
    packet.resize(static_cast<std::size_t>(Encode(frame, packet, streamId)));
    return packet;
}

int OpusAudioCodec::Encode(std::span<const std::int16_t> frame, std::span<char> packet, int streamId) {
    const int samples = static_cast<int>(frame.size()), room = std::min(samples, static_cast<int>(packet.size()));
    auto* bytes = reinterpret_cast<unsigned char*>(packet.data());
    // Opus counts samples per channel, while the span holds those of all channels.
    int length = Checked(opus_encode(AddEncoder(streamId), frame.data(), samples / Format.Channels, bytes, room));
    // Readers take zeros at a packet's end for filling and cut them off. Padding that isn't zero protects them.
    constexpr int leastPadding = 3;
    if (bytes[length - 1] == 0 && length + leastPadding <= room &&
        opus_packet_pad(bytes, length, length + leastPadding) == OPUS_OK) {
        // Repacking a single frame takes one byte for the frame count and one for the padding's
        // length, so the third is real padding at the very end. Setting it to 1 leaves the sound
        // alone: a packet of 12 bytes that ends in zero becomes one of 15 that ends in 1.
        length += leastPadding;
        bytes[length - 1] = 1;
    }
    return length;
}

Frame OpusAudioCodec::Decode(std::string_view packet, int streamId) {
    Frame frame(static_cast<std::size_t>(Format.SamplesPerFrame * Format.Channels));
    Decode(packet, frame, streamId);
    return frame;
}

void OpusAudioCodec::Decode(std::string_view packet, std::span<std::int16_t> frame, int streamId) {
    // The frame's size tells Opus how much it may write. A packet that holds more sound than that
    // is an error and throws. The closing 0 asks for no error correction data.
    Checked(opus_decode(AddDecoder(streamId), reinterpret_cast<const unsigned char*>(packet.data()),
                        static_cast<int>(packet.size()), frame.data(), static_cast<int>(frame.size()) / Format.Channels,
                        0));
}

void OpusAudioCodec::Reset() {
    _encoders.clear();
    _decoders.clear();
}

}
