/*
 * Follows voice from the codec through the buffers to a saved file. Modules push frames into a
 * shared AudioFrameBuffer, which keeps them per speaker and mixes one frame of each on request.
 * The ring and the buffer both give up old frames when they are full, and SaveWav trims a
 * recording and writes it below the data folder.
 */
#include "game/features/chat/voice/streaming/VoiceStreams.h"

#include "engine/storage/DataFolder.h"
#include "engine/storage/Files.h"
#include "game/features/chat/voice/streaming/SaveWav.h"

#include <gmock/gmock.h>
#include <unistd.h>

namespace kivo::Sonvarro {

using testing::ElementsAre;

// 100 samples a second over 20 ms make two samples per frame, small enough to write out by hand.
static const AudioFormat twoSamples(100, 20, 1, true);

TEST(VoiceCodec, KeepsToItsSpeechModeWhereFramesAreLongEnough) {
    const AudioFormat format(16'000, 20, 1, true);
    ASSERT_EQ(format.SamplesPerFrame, 320);
    OpusAudioCodec codec(format, 96'000, 0);
    std::vector<float> hum(320);
    for (std::size_t i = 0; i < hum.size(); ++i)
        hum[i] = 0.3f * std::sin(0.05f * static_cast<float>(i));
    const std::string packet = codec.Encode(hum, 7);
    // The upper five bits of an Opus packet's first byte hold its configuration, hence the shift
    // by three.
    EXPECT_LT(static_cast<unsigned char>(packet.at(0)) >> 3, 12); // the first twelve configurations are that mode's
    const Frame heard = codec.Decode(packet, 7);
    EXPECT_EQ(heard.size(), 320u);

    // Encoder and decoder carry state from frame to frame, so without the reset the second packet
    // could differ from the first.
    codec.Reset(); // the same into room that is there already
    std::string room(320, 'x');
    const int length = codec.Encode(VoiceChatUtils::FloatToShort(hum), room, 7);
    EXPECT_EQ(room.substr(0, static_cast<std::size_t>(length)), packet);
    Frame again(320);
    codec.Decode(packet, again, 7);
    EXPECT_EQ(again, heard);
}

TEST(VoiceStreams, AreMixedWithoutTheMutedAndCatchUpWhenFull) {
    const auto buffer = std::make_shared<AudioFrameBuffer>(twoSamples);
    for (const int id : {1, 2, 3}) {
        LocalVoiceChatNetworkModule module(id, std::make_shared<DummyAudioCodec>(twoSamples));
        // The module must be listening before it sends. Its frames stay in the buffer after the
        // module is gone at the end of the round.
        module.StartListenForFrames(buffer);
        module.SendFrame({static_cast<std::int16_t>(id), -100}, true);
    }
    // Speakers 1 and 3 add up to 4 and -200. The frame of the muted speaker 2 is used up as well,
    // so nothing stays behind.
    EXPECT_THAT(buffer->GetNextFrameFromBuffer({2}), ElementsAre(4, -200));
    EXPECT_EQ(buffer->Count(), 0);

    // 80 ms are four frames. After six frames three are left, so reading goes on at the fourth.
    buffer->SetBufferSizeMs(80);
    for (std::int16_t i = 1; i <= 6; ++i)
        buffer->AddFrameToBuffer({i, i}, 1);
    EXPECT_EQ(buffer->Count(1), 3);
    EXPECT_THAT(buffer->GetNextFrameFromBuffer({}), ElementsAre(4, 4));
}

TEST(VoiceStreams, TheRingKeepsTheLatest) {
    RingBuffer ring(3, twoSamples);
    for (std::int16_t i = 1; i <= 4; ++i)
        ring.AddFrame() = {i, i};
    EXPECT_TRUE(ring.IsFull());
    // A ring of three slots hands out two frames, the latest, with the older one first.
    EXPECT_THAT(ring.DumpFramesReverse(), ElementsAre(Frame{3, 3}, Frame{4, 4}));
    EXPECT_EQ(ring.Count(), 0);
}

TEST(VoiceStreams, AreSavedInsideTheDataFolder) {
    const auto folder = std::filesystem::temp_directory_path() / ("kivo-voice-" + std::to_string(getpid()));
    DataFolder::Choose(folder);
    // Quiet samples are cut at both ends, but the zero between the loud ones stays, which leaves
    // three.
    const std::vector<float> sound =
        SaveWav::TrimSilence(std::vector{0.01f, 1.0f, 0.0f, -1.0f, 0.0f}, 0.1f, 1, 100)->Samples();
    EXPECT_FALSE(SaveWav::Save("heard/../../outside", twoSamples, sound));
    EXPECT_TRUE(SaveWav::Save("heard/voice", twoSamples, sound));
    using namespace std::string_literals;
    // Three samples take 6 bytes, and 36 + 6 gives the 0x2A in the header. 100 samples of 2 bytes
    // give 200 bytes a second, 0xC8.
    EXPECT_EQ(ReadFile(DataFolder::Persistent() / "heard/voice.wav"),
              "RIFF\x2A\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x64\0\0\0\xC8\0\0\0\2\0\x10\0data\6\0\0\0\xFF\x7F\0\0\1\x80"s);
    std::filesystem::remove_all(folder);
}

}
