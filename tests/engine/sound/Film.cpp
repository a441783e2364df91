/*
 * Tests video playback against small files that are encoded on the spot with FFmpeg. The fixture
 * writes a film of plain grey pictures, and the tests open, play, seek, loop and drop it through a
 * VideoPlayer. Film time moves only when a test steps the world by hand, so the expected picture
 * can be worked out from seconds, speed and rate. Decoding takes real time, so results are awaited
 * by polling with steps of zero length. The last test writes a sound file of its own and gives it
 * straight to a VideoReader.
 */
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/sound/VideoPlayer.h"
#include "engine/sound/VideoReader.h"

#include <filesystem>
#include <gmock/gmock.h>
#include <thread>
#include <unistd.h>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

using namespace kivo;

namespace {

constexpr int pictures = 30, rate = 10;

// Three seconds that grow from black to white.
class Film : public testing::Test {
protected:
    Film() {
        avformat_alloc_output_context2(&film, nullptr, nullptr, file.c_str());
        AVStream* stream = avformat_new_stream(film, nullptr);
        const AVCodec* codec = avcodec_find_encoder(AV_CODEC_ID_MPEG4);
        AVCodecContext* encoder = avcodec_alloc_context3(codec);
        encoder->width = 64;
        encoder->height = 32;
        encoder->pix_fmt = AV_PIX_FMT_YUV420P;
        encoder->time_base = stream->time_base = {1, rate};
        encoder->framerate = stream->avg_frame_rate = {rate, 1};
        encoder->gop_size = 5;
        // MP4 keeps the codec's headers once in the file's header and not in the packets; the
        // encoder has to know this before it is opened.
        encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
        avcodec_open2(encoder, codec, nullptr);
        // Only after opening does the encoder have its final parameters and headers, and the
        // file's header below needs them.
        avcodec_parameters_from_context(stream->codecpar, encoder);
        avio_open(&film->pb, file.c_str(), AVIO_FLAG_WRITE);
        EXPECT_GE(avformat_write_header(film, nullptr), 0);

        AVFrame* frame = av_frame_alloc();
        frame->width = encoder->width;
        frame->height = encoder->height;
        frame->format = encoder->pix_fmt;
        av_frame_get_buffer(frame, 0);
        AVPacket* packet = av_packet_alloc();
        // One round more than there are pictures: the last sends a null frame, which makes the
        // encoder give out what it still holds.
        for (int i = 0; i <= pictures; ++i) {
            // The encoder may still refer to the last picture's buffer; this gives the frame one
            // of its own before it is overwritten.
            av_frame_make_writable(frame);
            // Brightness runs from 16, which is black, to 16 + 29 * 7 = 219, close to the white of
            // 235. The colour planes have half the height, 16 rows, and 128 means no colour.
            std::fill_n(frame->data[0], frame->linesize[0] * 32, static_cast<std::uint8_t>(16 + i * 7));
            std::fill_n(frame->data[1], frame->linesize[1] * 16, std::uint8_t(128));
            std::fill_n(frame->data[2], frame->linesize[2] * 16, std::uint8_t(128));
            frame->pts = i;
            avcodec_send_frame(encoder, i < pictures ? frame : nullptr);
            while (avcodec_receive_packet(encoder, packet) == 0) {
                packet->duration = 1;
                // Writing the header may have changed the stream's time base, so the packet's
                // times are converted from the encoder's.
                av_packet_rescale_ts(packet, encoder->time_base, stream->time_base);
                // Takes over the packet's data, so nothing has to be released here.
                av_interleaved_write_frame(film, packet);
            }
        }
        av_write_trailer(film);
        avio_closep(&film->pb);
        avformat_free_context(film);
        av_packet_free(&packet);
        av_frame_free(&frame);
        avcodec_free_context(&encoder);
        Time::UseManualClock();
    }
    ~Film() override {
        Time::UseRealClock();
        std::filesystem::remove(file);
    }

    // The decoder works in its own time; the game's clock stands still meanwhile.
    bool WaitUntil(const std::function<bool()>& done) {
        // Gives up after about 50 seconds (10'000 times 5 milliseconds). Steps of zero let the
        // player take in decoded pictures without moving the film on.
        for (int i = 0; i < 10'000 && !done(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            world.Step(0);
        }
        return done();
    }

    AVFormatContext* film = nullptr;
    // The process id keeps test runs that go on at the same time from writing to one file.
    const std::string file = testing::TempDir() + "/kivo-film-" + std::to_string(getpid()) + ".mp4";
    World world;
    Ref<VideoPlayer> player = SceneObject::Create("film")->AddComponent<VideoPlayer>();
};

TEST_F(Film, MayBeLetGoWhileItIsOpened) {
    const int problems = Log::Problems();
    // The object is destroyed one empty step after Play, while the file may still be opening. The
    // many rounds give the timing a chance to vary.
    for (int i = 0; i < 30; ++i) {
        const auto other = SceneObject::Create("other")->AddComponent<VideoPlayer>();
        other->SetUrl(file);
        other->Play();
        world.Step(0);
        other->Owner().DestroyNow();
    }
    EXPECT_EQ(Log::Problems(), problems);
}

TEST_F(Film, PlaysSeeksAndLoops) {
    int prepared = 0, passes = 0;
    player->PrepareCompleted.Subscribe(&world, [&] { ++prepared; });
    player->LoopPointReached.Subscribe(&world, [&] { ++passes; });
    player->SetUrl(file);
    player->Prepare();
    ASSERT_TRUE(WaitUntil([&] { return player->IsPrepared(); }));
    EXPECT_EQ(prepared, 1);
    EXPECT_EQ(player->FrameCount(), pictures);
    EXPECT_EQ(player->Width(), 64);
    EXPECT_EQ(player->GetTexture()->Height(), 32);
    // Preparing alone must not start the film.
    EXPECT_FALSE(player->IsPlaying());

    player->Play();
    // Half a second at ten pictures a second leads to picture 5.
    world.Step(0.5f);
    EXPECT_TRUE(WaitUntil([&] { return player->Frame() == 5; }));
    // At double speed the same half second is worth ten pictures: 5 + 10 = 15.
    player->speed = 2;
    world.Step(0.5f);
    EXPECT_TRUE(WaitUntil([&] { return player->Frame() == 15; }));
    player->Pause();
    // Ten seconds would run far past the end if the pause did not hold.
    world.Step(10);
    EXPECT_TRUE(player->IsPaused());
    EXPECT_EQ(player->Frame(), 15);
    // With a group size of 5 the regular key frames are at 25 and 30, so reaching 27 means
    // decoding on from an earlier picture.
    player->SetFrame(27);
    EXPECT_TRUE(WaitUntil([&] { return player->Frame() == 27; }));

    player->loop = true;
    player->Play();
    // The speed is still 2, so this is worth four pictures: 27 + 4 passes the end at 30, and the
    // film begins again at 0.
    world.Step(0.2f);
    EXPECT_TRUE(WaitUntil([&] { return passes == 1 && player->Frame() == 0; }));
    EXPECT_TRUE(player->IsPlaying());
    player->loop = false;
    // From picture 0, 1.6 seconds at double speed are 32 pictures, past the end again. Without the
    // loop the player stops, and its frame is then 30, one more than the last picture's index.
    world.Step(1.6f);
    EXPECT_TRUE(WaitUntil([&] { return passes == 2; }));
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(player->Frame(), player->FrameCount()); // whoever waits for the whole film sees it
}

TEST_F(Film, SaysWhatCantBePlayed) {
    std::vector<std::string> failed;
    player->Failed.Subscribe(&world, [&](const std::string& why) { failed.push_back(why); });
    // An FFmpeg protocol prefix, an ftp address and a readable file that is no film; each has to
    // fail exactly once.
    for (const std::string& url :
         {std::string("concat:" + file), std::string("ftp://localhost/film.mp4"), std::string("/proc/self/cmdline")}) {
        failed.clear();
        player->SetUrl(url);
        player->Play();
        EXPECT_TRUE(WaitUntil([&] { return failed.size() == 1; })) << url;
        EXPECT_FALSE(player->IsPlaying());
    }
}

// As two clips that were joined without encoding them anew.
TEST_F(Film, SoundMayTurnFromStereoToMono) {
    const std::string joined = file + ".joined.mp4";
    constexpr int frequency = 44100, frames = 40;
    AVFormatContext* clip = nullptr;
    avformat_alloc_output_context2(&clip, nullptr, nullptr, joined.c_str());
    AVStream* stream = avformat_new_stream(clip, nullptr);
    AVPacket* packet = av_packet_alloc();
    std::int64_t time = 0;
    // Two encoders, first stereo and then mono, feed the same stream one after the other.
    for (const int channels : {2, 1}) {
        const AVCodec* codec = avcodec_find_encoder(AV_CODEC_ID_MP3);
        ASSERT_TRUE(codec);
        AVCodecContext* encoder = avcodec_alloc_context3(codec);
        encoder->sample_fmt = AV_SAMPLE_FMT_FLTP;
        encoder->sample_rate = frequency;
        encoder->time_base = stream->time_base = {1, frequency};
        av_channel_layout_default(&encoder->ch_layout, channels);
        ASSERT_GE(avcodec_open2(encoder, codec, nullptr), 0);
        // Only the stereo round writes the header, so the file announces two channels for the mono
        // packets too.
        if (channels == 2) {
            avcodec_parameters_from_context(stream->codecpar, encoder);
            avio_open(&clip->pb, joined.c_str(), AVIO_FLAG_WRITE);
            ASSERT_GE(avformat_write_header(clip, nullptr), 0);
        }
        AVFrame* frame = av_frame_alloc();
        // The encoder dictates how many samples a frame holds, and knows it only once it is open.
        frame->nb_samples = encoder->frame_size;
        frame->format = encoder->sample_fmt;
        frame->sample_rate = frequency;
        av_channel_layout_copy(&frame->ch_layout, &encoder->ch_layout);
        av_frame_get_buffer(frame, 0);
        // In this planar format each channel has its own plane; both are filled with silence.
        for (int channel = 0; channel < channels; ++channel)
            std::fill_n(reinterpret_cast<float*>(frame->extended_data[channel]), frame->nb_samples, 0.0f);
        for (int i = 0; i <= frames; ++i) {
            frame->pts = std::int64_t(i) * frame->nb_samples;
            avcodec_send_frame(encoder, i < frames ? frame : nullptr);
            while (avcodec_receive_packet(encoder, packet) == 0) {
                // Each encoder counts from its own start, so the packets get times from one count
                // that runs on through both clips.
                packet->pts = packet->dts = time;
                packet->duration = encoder->frame_size;
                time += packet->duration;
                av_write_frame(clip, packet);
                // Unlike the interleaved call in the fixture, av_write_frame leaves the packet to
                // the caller.
                av_packet_unref(packet);
            }
        }
        av_frame_free(&frame);
        avcodec_free_context(&encoder);
    }
    av_write_trailer(clip);
    avio_closep(&clip->pb);
    avformat_free_context(clip);
    av_packet_free(&packet);

    const int problems = Log::Problems();
    VideoReader reader(joined);
    // The reader ends as broken because there are no pictures, but the sound must be there all the
    // same.
    ASSERT_TRUE(WaitUntil([&] { return reader.GetState() == VideoReader::State::Broken; })) << "it has no pictures";
    ASSERT_TRUE(reader.Sound());
    // Two times 40 frames of 1152 samples are about 2.1 seconds, so losing the mono half would
    // miss by about one second, far more than the tolerance.
    EXPECT_NEAR(reader.Sound()->Length(), static_cast<double>(time) / frequency, 0.2);
    // The one new problem is the lack of pictures; the change of channels must not add another.
    EXPECT_EQ(Log::Problems(), problems + 1);
    std::filesystem::remove(joined);
}

}
