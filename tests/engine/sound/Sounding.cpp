/*
 * Checks audio playback, mixing and recording without anyone listening. The timing tests step a
 * world by hand and ask sources and the voice count what would be playing, while the loudspeaker
 * test runs in real time and measures the wave file that the sound library wrote. The settings
 * object has to be built before that library is first used, which is why it is a global. The clock
 * mode is shared by the whole process, so tests that make it manual switch it back.
 */
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/sound/AudioVoices.h"
#include "engine/sound/Microphone.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <sndfile.h>
#include <thread>
#include <unistd.h>

using namespace kivo;
using testing::HasSubstr;

namespace {

// What would be heard, written to a file by the sound library itself. It reads these settings when it is first used.
const std::string heard = testing::TempDir() + "/kivo-heard-" + std::to_string(getpid()) + ".wav";
// Globals of one file are built in order and destroyed in reverse, so the path above exists both
// when this constructor writes it and when the destructor removes the files.
const struct SoundSettings {
    SoundSettings() {
        std::ofstream(file) << "[general]\ndrivers = wave\nfrequency = 44100\nchannels = stereo\n[wave]\nfile = "
                            << heard << "\n";
        setenv("ALSOFT_CONF", file.c_str(), 1);
        // OpenAL Soft lets this variable override the drivers named in the settings file, so a
        // value left in the environment would bypass the wave writer.
        unsetenv("ALSOFT_DRIVERS");
    }
    ~SoundSettings() {
        std::error_code ignored;
        std::filesystem::remove(heard, ignored);
        std::filesystem::remove(file, ignored);
    }
    const std::string file = heard + ".conf";
} soundSettings;

// Samples are interleaved, and the integer division gives all channels of a frame the same value:
// with two channels, samples 6 and 7 both belong to frame 3. Steps of 0.06 radians at 44100 frames
// a second make a tone of about 421 Hz.
std::shared_ptr<AudioClip> Tone(float seconds, int channels = 1) {
    constexpr int frequency = 44100;
    std::vector<float> samples(static_cast<std::size_t>(seconds * frequency) * channels);
    for (std::size_t i = 0; i < samples.size(); ++i)
        samples[i] = 0.5f * std::sin(static_cast<float>(i / channels) * 0.06f);
    return AudioClip::FromSamples("tone", std::move(samples), channels, frequency);
}

class SilentMachine : public testing::Test {
protected:
    SilentMachine() { Time::UseManualClock(); }
    ~SilentMachine() override { Time::UseRealClock(); }
    void Pass(float seconds) { world.Step(seconds); }
    World world;
    Ref<AudioSource> source = SceneObject::Create("source")->AddComponent<AudioSource>();
};

// The clip lasts 2 seconds and the play time advances by the step times the pitch: 0.5 at pitch 1,
// then 0.5 at pitch 2, make 1.5. Pausing keeps that position, and Play goes on from it.
TEST_F(SilentMachine, KeepsTime) {
    source->volume = 0; // nothing to hear: the loudspeakers aren't even asked
    source->clip = Tone(2);
    source->Play();
    Pass(0.5f);
    EXPECT_NEAR(source->PlayTime(), 0.5f, 1e-3);
    source->pitch = 2;
    Pass(0.5f);
    EXPECT_NEAR(source->PlayTime(), 1.5f, 1e-3);
    source->Pause();
    Pass(5);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    EXPECT_NEAR(source->PlayTime(), 1.5f, 1e-3);
    source->loop = true;
    Pass(0.5f);
    EXPECT_NEAR(source->PlayTime(), 0.5f, 1e-3);
    source->loop = false;
    // Looping has wrapped 2.5 to 0.5. Adding 1.4 gives 1.9, just short of the end, and the next
    // step would reach 2.1, which ends the sound.
    Pass(0.7f);
    EXPECT_TRUE(source->IsPlaying());
    Pass(0.1f);
    EXPECT_FALSE(source->IsPlaying());

    source->Play();
    Pass(0.2f);
    source->Play(); // begins anew
    EXPECT_EQ(source->PlayTime(), 0);
    world.Pause(true);
    Pass(60);
    world.Pause(false);
    Pass(0.1f);
    EXPECT_NEAR(source->PlayTime(), 0.2f, 1e-3);
    source->SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
}

// The first sound lasts from 0 to 1 and the second from 0.5 to 1.5. At 1.2 the second still plays;
// at 1.6 neither does, although loop is set by then.
TEST_F(SilentMachine, OneShotsOverlapAndEndWithTheirSource) {
    source->volume = 0;
    source->PlayOneShot(Tone(1));
    Pass(0.5f);
    source->PlayOneShot(Tone(1));
    source->loop = true; // is for the source's own clip
    Pass(0.7f);
    EXPECT_TRUE(source->IsPlaying());
    Pass(0.4f);
    EXPECT_FALSE(source->IsPlaying());
    source->PlayOneShot(Tone(1));
    source->PlayOneShot(Tone(1));
    source->Stop();
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_THROW(source->PlayOneShot(nullptr), NullReference);
}

// Five plays of one clip within one step count as a single audible sound. The second round comes
// 0.1 seconds later, while the first still has 0.9 to go, so it is counted separately and makes
// two.
TEST_F(SilentMachine, LikeSoundsThatBeginTogetherAreOne) {
    const auto tone = Tone(1);
    for (const int heard : {1, 2}) {
        for (int i = 0; i < 5; ++i)
            source->PlayOneShot(tone, 0.01f);
        Pass(0.1f);
        EXPECT_EQ(AudioVoices::Current().AudibleCount(), heard);
    }
    source->Stop();
}

TEST_F(SilentMachine, MoreSoundsThanLoudspeakers) {
    const auto tone = Tone(3);
    source->priority = 10;
    source->PlayOneShot(tone, 0.01f);
    const auto crowd = SceneObject::Create("crowd")->AddComponent<AudioSource>();
    // Each call of Tone makes a clip of its own, so these aren't joined as like sounds.
    for (int i = 0; i < 100; ++i)
        crowd->PlayOneShot(Tone(3));
    Pass(0.1f);
    EXPECT_EQ(AudioVoices::Current().AudibleCount(), Speakers::count);
    crowd->Stop();
    source->Stop();
    Pass(0.1f);
    EXPECT_EQ(AudioVoices::Current().AudibleCount(), 0);
}

// Loudness of both sides of a part of the file.
Vec2 Loudness(float from, float to) {
    SF_INFO info{};
    SNDFILE* file = sf_open(heard.c_str(), SFM_READ, &info);
    if (!file)
        return {-1, -1};
    // Two samples to a frame, as the settings ask for stereo; sf_readf_float counts frames, hence
    // the half below. If the file is shorter than asked for, the mean is taken over the frames it
    // had.
    std::vector<float> samples(static_cast<std::size_t>((to - from) * info.samplerate) * 2);
    sf_seek(file, static_cast<sf_count_t>(from * info.samplerate), SEEK_SET);
    const auto read = sf_readf_float(file, samples.data(), static_cast<sf_count_t>(samples.size() / 2));
    sf_close(file);
    Vec2 sum{0, 0};
    for (sf_count_t i = 0; i < read; ++i)
        sum += Vec2(std::abs(samples[i * 2]), std::abs(samples[i * 2 + 1]));
    return sum / static_cast<float>(std::max<sf_count_t>(read, 1));
}

TEST(Loudspeakers, PlayWhatIsAskedFor) {
    struct Case {
        const char* what;
        float seconds, pan, volume;
        int channels;
    };
    // The second is long enough to be read while it plays.
    for (const Case& c : {Case{"left", 1, -1, 1, 1}, Case{"right, stereo, streamed", 10, 1, 1, 2}}) {
        {
            // The 50 steps with their sleeps take at least a second of real time, enough for the
            // 0.8 seconds measured. The world is gone before the file is opened for reading.
            World world;
            const auto source = SceneObject::Create("source")->AddComponent<AudioSource>();
            source->clip = Tone(c.seconds, c.channels);
            source->pan = c.pan;
            source->volume = c.volume;
            source->Play();
            for (int i = 0; i < 50; ++i) {
                world.Step(0.02f);
                std::this_thread::sleep_for(std::chrono::milliseconds(20));
            }
        }
        const Vec2 sides = Loudness(0, 0.8f);
        const float wanted = c.pan < 0 ? sides.x : sides.y, other = c.pan < 0 ? sides.y : sides.x;
        // A sine with a peak of 0.5 has a mean magnitude of about 0.32, so 0.1 leaves room for a
        // late start.
        EXPECT_GT(wanted, 0.1f) << c.what;
        EXPECT_LT(other, wanted / 4) << c.what;
    }
}

// The machine's stand-in for a microphone records silence, but at the right pace.
TEST(Microphone, RecordsRoundAndRound) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_FALSE(Microphone::Devices().empty());
    const std::string device = Microphone::Devices().front();
    const auto clip = Microphone::Start(device, true, 0.2f, 24000);
    EXPECT_EQ(clip->Samples().size(), 4800u);
    std::int64_t last = 0;
    bool wrapped = false;
    // A position below the last one seen means that a new round has begun. After 3000 sleeps of 10
    // milliseconds the loop gives up, so a stuck recording fails the test and doesn't hang it.
    for (int i = 0; i < 3'000 && !wrapped; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        const std::int64_t position = Microphone::Position(device);
        wrapped = position < std::exchange(last, position);
    }
    EXPECT_TRUE(wrapped);
    EXPECT_TRUE(Microphone::IsRecording(device));
    Microphone::End(device);
    EXPECT_FALSE(Microphone::IsRecording(device));
}

TEST(Mixers, SnapshotsAndExposedLevelsDontDisturbEachOther) {
    World world;
    Time::UseManualClock();
    const auto mixer = std::dynamic_pointer_cast<AudioMixer>(Asset::Parse(R"(
        <AudioMixer>
            <groups>
                <Group name="All" exposed="masterVol"/>
                <Group name="Menu" parent="All"/>
                <Group name="Arena" parent="All"/>
            </groups>
            <snapshots>
                <Snapshot name="Default" levels="Arena:-80"/>
                <Snapshot name="ArenaMusic" levels="Menu:-40"/>
            </snapshots>
        </AudioMixer>)",
                                                                          "mixer"));
    const AudioMixerGroup menu = mixer->FindGroup("Menu"), arena = mixer->FindGroup("Arena");
    EXPECT_EQ(menu.Gain(), 1);
    EXPECT_EQ(arena.Gain(), 0);
    EXPECT_FALSE(mixer->FindSnapshot("Giftbox"));

    // Menu goes from 0 to -40 in 0.4 seconds and its parent from 0 to -20 in 0.2. After 0.1 both
    // stand at -10, and a group's decibels add up with its parent's to -20.
    mixer->FindSnapshot("ArenaMusic").TransitionTo(0.4f);
    mixer->FadeExposedLevel("masterVol", -20, 0.2f);
    world.Step(0.1f);
    EXPECT_NEAR(menu.Decibels(), -10 - 10, 0.01f);
    EXPECT_NEAR(*mixer->ExposedLevel("masterVol"), -10, 0.01f);
    world.Step(0.1f);
    // Menu is now at -20 and Arena at -40, and the new transition starts from there. Halfway
    // through it they are at -10 and -60, while the parent keeps its faded -20.
    mixer->FindSnapshot("Default").TransitionTo(0.4f); // turns round halfway
    world.Step(0.2f);
    EXPECT_NEAR(menu.Decibels(), -10 - 20, 0.01f);
    EXPECT_NEAR(arena.Decibels(), -60 - 20, 0.01f);
    world.Step(0.3f);
    EXPECT_NEAR(menu.Gain(), 0.1f, 1e-4);
    EXPECT_FALSE(mixer->ExposedLevel("other"));
    Time::UseRealClock();

    try {
        Asset::Parse(R"(<AudioMixer><groups><Group name="A"/></groups>
            <snapshots><Snapshot name="S" levels="B:-3"/></snapshots></AudioMixer>)",
                     "broken");
        FAIL();
    } catch (const ContentError& problem) {
        EXPECT_THAT(problem.what(), HasSubstr("there is no group B"));
    }
}

}
