/*
 * Runs the sound code in a world that is stepped by hand, from single clicks and loops to music
 * that fades and features that take the mixer over. The fixture sets up the manual clock and a
 * project container with the mixer groups, and takes both down after each test. Tests start
 * something, let time pass in steps, and then look at which sources play, with what clip and
 * volume, or at the gain of the mixer groups. Nothing has to be heard, so the clips are silent and
 * differ only in name and length.
 */
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/sound/AudioVoices.h"
#include "game/foundation/audio/FeatureMusic.h"
#include "game/foundation/audio/GameAudioMixerGroupsData.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/audio/InterfaceSounds.h"
#include "game/foundation/audio/MusicManager.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/audio/SoundManager3D.h"

#include <gmock/gmock.h>

using namespace kivo;
using testing::HasSubstr;

namespace {

// One channel at 1000 samples a second, so 1.5 seconds take 1500 samples. The name is what tests
// tell the clips apart by.
std::shared_ptr<AudioClip> Silence(float seconds, const char* name = "silence") {
    return AudioClip::FromSamples(name, std::vector<float>(static_cast<std::size_t>(seconds * 1000)), 1, 1000);
}

// The fixture is itself the feature switch that the container hands out, so a test can turn the
// club clash off halfway by changing clubClash.
class GameAudio : public testing::Test, public IClubClashFeature {
protected:
    // The clock comes first, so nothing made here sees real time, and forgetting the assets keeps
    // the mixer levels of one test out of the next. The groups are loaded once and bound as the
    // same object, so the gains a test reads are those the game code changes.
    GameAudio() {
        Time::UseManualClock();
        Asset::Forget();
        groups = Asset::Load<GameAudioMixerGroupsData>("Audio/GameAudioMixerGroupsData");
        auto container = std::make_unique<Container>();
        container->Bind<GameAudioMixerGroupsData>().From(groups);
        container->BindInstance<IClubClashFeature>(this);
        Scenes::SetProject(std::move(container));
    }
    // The container holds a plain pointer to this object, and scene objects live in the world.
    // Both are still alive here, since members are destroyed only after this body.
    ~GameAudio() override {
        Scenes::Shutdown();
        Time::UseRealClock();
    }
    bool ClashFeatureEnabledServerSide() const override { return clubClash; }

    // Time passes in steps of a tenth of a second. Rounding matters: 8.2f * 10 may fall just short
    // of 82, and cutting it would lose a step. Anything below 0.05 passes no time at all.
    void Pass(float seconds) {
        for (int i = 0; i < std::lround(seconds * 10); ++i)
            world.Step(0.1f);
    }
    int PlayingSources() {
        int count = 0;
        for (const Ref<AudioSource>& source : world.FindAll<AudioSource>())
            count += source->IsPlaying();
        return count;
    }
    // Writes a small template from the registered name of the component and the given attributes.
    // Instantiating it through the project container lets the component get what the constructor
    // has bound.
    template <class T> Ref<T> Make(const char* fields) {
        const std::string name = ComponentType::Of<T>().name;
        const Ref<SceneObject> original = Templates::Parse("<Object><" + name + " " + fields + "/></Object>", "music");
        return Scenes::Project().Instantiate(original)->template GetComponent<T>();
    }

    World world;
    std::shared_ptr<GameAudioMixerGroupsData> groups;
    bool clubClash = true;
};

TEST_F(GameAudio, EveryBankIsFilled) {
    const int before = Log::Problems();
    EXPECT_TRUE(groups);
    EXPECT_TRUE(Asset::Load<InGameAudioPlayer>(InGameAudioPlayer::resource));
    EXPECT_TRUE(Asset::Load<CoinAudioResources>(CoinAudioResources::resource));
    EXPECT_TRUE(Asset::Load<EarningSounds>(EarningSounds::resource));
    EXPECT_TRUE(Asset::Load<AudioUnit>(PlayButtonSoundOnClick::resource));
    EXPECT_EQ(Log::Problems(), before); // a missing sound is a line in the log
}

TEST_F(GameAudio, AUnitDrawsItsNumbersInTheirOrder) {
    AudioUnit unit;
    // The numbers after a clip are its volume range, its weight and its pitch range. The two clips
    // have ranges that don't overlap, so a mix-up of clip and numbers shows.
    unit.units = {{Silence(1, "a"), 0.1f, 0.2f, 1, 0.5f, 0.6f}, {Silence(1, "b"), 0.3f, 0.4f, 3, 1.5f, 1.6f}};
    unit.panMin = -1;
    unit.volumeMin = 0.5f;
    std::map<std::string, int> chosen;
    for (int seed = 0; seed < 200; ++seed) {
        Random::Shared().Seed(static_cast<std::uint64_t>(seed));
        // A second generator with the same seed replays the draws in the order choice, volume,
        // pitch, pan, volume of the unit. One draw more, less or swapped in Play shifts all that
        // follow.
        Random same(static_cast<std::uint64_t>(seed));
        unit.Play();
        // The weights are 1 and 3, so a draw up to 0.25 takes the first clip. Over 200 seeds that
        // is about 50 times.
        const AudioUnit::Clip& clip = unit.units[same.Value() * 4 <= 1 ? 0 : 1];
        const float volume = glm::mix(clip.volumeMin, clip.volumeMax, same.Value());
        const float pitch = glm::mix(clip.pitchMin, clip.pitchMax, same.Value());
        // Only panMin was set and the maximum is still 0, so the pan lies between -1 and 0. In the
        // same way the volume of the unit lies between 0.5 and 1.
        const float pan = -1 + same.Value();
        const float unitVolume = 0.5f + same.Value() * 0.5f;

        Ref<AudioSource> source;
        for (const Ref<AudioSource>& one : world.FindAll<AudioSource>())
            if (one->IsPlaying())
                source = one;
        ASSERT_TRUE(source);
        EXPECT_EQ(source->clip, clip.clip);
        EXPECT_NEAR(source->volume, volume * unitVolume, 1e-5);
        EXPECT_NEAR(source->pitch, pitch, 1e-5);
        EXPECT_NEAR(source->pan, pan, 1e-5);
        ++chosen[source->clip->Name()];
        // The search above takes whichever playing source it finds last, so each round has to
        // leave none behind.
        SoundManager2D::stopAllOneShotSounds();
    }
    EXPECT_NEAR(chosen["a"], 50, 20);

    AudioUnit quiet;
    // In decibels the two volumes are added, not multiplied: -6 + 0 is -6, and 10^(-6/20) is about
    // 0.501.
    quiet.units = {{Silence(1), -6, -6, 1, 2, 2}};
    quiet.volumeMin = quiet.volumeMax = 0;
    quiet.volumeType = VolumeMultiplierType::DECIBELS;
    quiet.Play();
    EXPECT_EQ(PlayingSources(), 1);
    for (const Ref<AudioSource>& one : world.FindAll<AudioSource>())
        if (one->IsPlaying()) {
            EXPECT_NEAR(one->volume, 0.501f, 1e-3);
        }
}

TEST_F(GameAudio, OneShotsAndLoops) {
    const auto clip = Silence(1);
    // Tells whether the sound just played went through the shared source: only then is one still
    // playing after the stop. It silences everything before it returns, so each check starts from
    // nothing.
    const auto sharedOnly = [&] {
        SoundManager2D::StopOneShotSound(clip); // reaches all but the shared source
        const bool shared = PlayingSources() == 1;
        SoundManager2D::stopAllOneShotSounds();
        return shared;
    };
    // With 0 as the last argument and normal pitch the shared source will do. As little as 0.01
    // there takes a source of its own.
    SoundManager2D::playOneShotSoundPitch(clip, 1, 1, 0);
    EXPECT_TRUE(sharedOnly());
    SoundManager2D::playOneShotSoundPitch(clip, 1, 1, 0.01f);
    EXPECT_FALSE(sharedOnly());

    std::string warning;
    const auto listening = Log::Subscribe([&](const LogLine& line) { warning = line.text; });
    // 32 sounds of their own pitch fit without a word. The 33rd makes the pool grow, with a
    // warning, and still plays.
    for (int i = 0; i < 32; ++i)
        SoundManager2D::playOneShotSoundPitch(clip, 2, 1, 0);
    EXPECT_EQ(warning, "");
    SoundManager2D::playOneShotSoundPitch(clip, 2, 1, 0);
    EXPECT_EQ(warning, "Expanding one shot pitch sources from 0 to 4");
    EXPECT_EQ(PlayingSources(), 33);
    // At double pitch a clip of one second lasts half a second, so all of them are over by now.
    Pass(0.6f);
    EXPECT_EQ(PlayingSources(), 0);

    const Ref<AudioSource> loop = SoundManager2D::playLoopingSound(clip, "0", 1, 1);
    // A name that is already playing keeps its source; the other clip and values don't start a
    // second one.
    EXPECT_EQ(loop, SoundManager2D::playLoopingSound(Silence(2), "0", 9, 1));
    for (int i = 1; i < 32; ++i)
        SoundManager2D::playLoopingSound(clip, std::to_string(i), 1, 1);
    // There is room for 32 loops. Unlike the one-shot sources these don't grow, and one more
    // throws.
    EXPECT_THROW(SoundManager2D::playLoopingSound(clip, "one too many", 1, 1), std::runtime_error);
    EXPECT_THROW(SoundManager2D::playLoopingSound(clip, "0", 0, 1), std::invalid_argument);
    // Five times the length of the clip, so only real loops are still playing.
    Pass(5);
    EXPECT_EQ(PlayingSources(), 32);
    SoundManager2D::stopAllLoopingSounds();
    EXPECT_FALSE(SoundManager2D::isLoopingSoundPlaying("0"));
    // Stopping a name that isn't playing is an error, so callers have to ask first.
    EXPECT_THROW(SoundManager2D::stopLoopingSound("0", true), std::runtime_error);
}

TEST_F(GameAudio, PositionalSoundsFollowAndComeBack) {
    const Ref<SceneObject> target = SceneObject::Create("target");
    const Ref<AudioSource> source =
        SoundManager3D::Instance()->PlaySound(Silence(1), Vec3(0), 1, 1, &target->GetTransform());
    // The source was given the transform and not just its place, so it has to move along with the
    // next step.
    target->GetTransform().SetPosition({3, 0, 0});
    Pass(0.1f);
    EXPECT_EQ(source->GetTransform().Position().x, 3);
    // Starts at 1 because the source above takes up the first place. With all in use the next
    // sound throws, and once the clips of one second have ended the sources can be lent again.
    for (int i = 1; i < SoundManager3D::NUM_SOURCES; ++i)
        SoundManager3D::Instance()->PlaySound(Silence(1), Vec3(0));
    EXPECT_THROW(SoundManager3D::Instance()->PlaySound(Silence(1), Vec3(0)), std::out_of_range);
    Pass(1.2f);
    EXPECT_TRUE(SoundManager3D::Instance()->PlaySound(Silence(1), Vec3(0)));
}

TEST_F(GameAudio, MusicGoesFromTrackToTrack) {
    MusicManagerDJBasic dj;
    dj.Musics = {Silence(10, "0"), Silence(10, "1"), Silence(10, "2")};
    dj.Activate(true);
    const auto current = [] { return MusicManager::Instance()->GetCurrentClip()->Name(); };
    EXPECT_EQ(current(), "0");
    std::string heard;
    // A track of 10 seconds hands over after 8, so each wait of 8.2 ends just inside the next one.
    // The switches come at 8, 16 and 24 seconds, the looks at 8.2, 16.4 and 24.6, and after the
    // third track the first comes again.
    for (int i = 0; i < 4; ++i) {
        heard += current();
        Pass(8.2f); // each next one begins 2 seconds before the end
    }
    EXPECT_EQ(heard, "0120");

    // While one fades into the other, requests wait, and the latest wins.
    Pass(3);
    const Ref<MusicManager> manager = MusicManager::Instance();
    const auto a = Silence(100, "a"), b = Silence(100, "b"), c = Silence(100, "c");
    manager->PlayMusic(a, 1, true);
    manager->PlayMusic(b, 1, true);
    manager->PlayMusic(c, 1, true);
    // Exactly one source may be left, with the right clip and at full volume. A fade that was cut
    // short would leave a second source playing or this one too quiet.
    const auto expectOnly = [&](const MusicManager::Clip& clip) {
        int playing = 0;
        for (const Ref<AudioSource>& source : manager->Owner().GetComponentsInChildren<AudioSource>())
            if (source->IsPlaying()) {
                ++playing;
                EXPECT_EQ(source->clip, clip);
                EXPECT_EQ(source->volume, 1);
            }
        EXPECT_EQ(playing, 1);
    };
    // Long enough for two fades of a second each, the one into a and the one into c; b is never
    // played.
    Pass(2.5f);
    expectOnly(c);

    // Also when the old track ends before its fade does.
    manager->PlayMusic(Silence(1, "short"), 0.2f, false);
    Pass(0.5f);
    // The short clip has half a second left, but this fade takes two. The old source stops by
    // itself in the middle, and the fade still has to come to its end, or c would wait forever.
    manager->PlayMusic(b, 2, true);
    Pass(1);
    manager->PlayMusic(c, 1, true);
    Pass(3);
    expectOnly(c);
    // One more change shows that the manager isn't stuck in the fade before.
    manager->PlayMusic(a, 1, true);
    Pass(1.5f);
    expectOnly(a);

    manager->PlayMusic(b, 1, true);
    manager->PlayMusic(c, 1, true);
    // Stopping also drops c, which was waiting for the fade into b. Otherwise it would start once
    // the music is silent.
    manager->StopMusic();
    Pass(2.1f);
    EXPECT_EQ(manager->GetCurrentClip(), nullptr) << "nor what waited";
    EXPECT_EQ(groups->GroupMusic.Gain(), 0);
    // StopMusic took the whole group down to 0, so playing again has to bring the group up as well
    // as the source.
    manager->PlayMusic(a, true);
    Pass(2.1f);
    EXPECT_EQ(groups->GroupMusic.Gain(), 1);
    dj.Deactivate();
}

TEST_F(GameAudio, FeaturesTakeTheMusicOverAndGiveItBack) {
    const auto menu = Make<MenuMusicManager>(R"(audioMixer="Audio/MusicMixer" arenaMusic="Sounds/Music_Arena"
        tournamentMusic="Sounds/Music_Tournament" giftboxMusic="Sounds/Music_Giftbox")");
    const auto wheel = Make<SpinTheWheelMusic>(R"(audioMixer="Audio/MusicMixer" arenaMusic="Sounds/Music_Wheel")");
    const auto clash = Make<ClubClashMusic>(
        R"(audioMixer="Audio/MusicMixer" snapshotName="ClubClashMusic" music="Sounds/Music_ClubClash")");
    const auto recording = Make<RecordingAudioTransition>(R"(audioMixer="Audio/MasterMixer")");
    // Waits half a second for the mixer to settle and names the groups that are nearly at full
    // level. A group that is still fading or was lowered isn't named.
    const auto audible = [&] {
        Pass(0.5f);
        std::string names;
        for (const AudioMixerGroup& group :
             {groups->GroupMusic, groups->Arena, groups->SpinTheWheel, groups->ClubClash})
            if (group.Gain() > 0.9f)
                names += group.Name() + " ";
        return names;
    };
    EXPECT_EQ(audible(), "Background ");
    // Nothing has been chosen yet, so Stop has to fall back on the background music without a
    // remembered one.
    wheel->Play(); // before anything else changed the music
    EXPECT_EQ(audible(), "SpinTheWheel ");
    wheel->Stop();
    EXPECT_EQ(audible(), "Background ");

    menu->ChangeToArenaMusic();
    EXPECT_EQ(audible(), "Arena ");
    // Two locks, for 1 and 2 seconds. Giving the first back leaves the second in force. The checks
    // take 0.5 + 0.5 and the wait 1.1 seconds, so at 2.1 the second has run out, and the arena
    // music returns, not the background.
    const AudioRecordingLock first = recording->TransitionToAudioRecordingSnapshot(1);
    recording->TransitionToAudioRecordingSnapshot(2);
    EXPECT_EQ(audible(), "");
    recording->TransitionBackToNormalSnapshot(first);
    EXPECT_EQ(audible(), ""); // somebody still listens
    Pass(1.1f);
    EXPECT_EQ(audible(), "Arena "); // and goes by itself

    clash->Play();
    EXPECT_EQ(audible(), "ClubClash ");
    // With the feature switched off, Play doesn't merely do nothing: it ends the clash music that
    // is playing and gives the level back to the arena.
    clubClash = false;
    clash->Play();
    EXPECT_EQ(audible(), "Arena ");
    EXPECT_FALSE(clash->IsPlaying());
    menu->ChangeToMenuMusic();
    EXPECT_EQ(audible(), "Background ");
    EXPECT_EQ(PlayingSources(), 0);

    // A scene that ends in the middle of it all takes its moods along.
    wheel->Play();
    recording->TransitionToAudioRecordingSnapshot(100);
    EXPECT_EQ(audible(), "");
    // The lock would last 100 seconds, so within half a second only the destruction of its owner
    // can bring the wheel back.
    recording->Owner().Destroy();
    EXPECT_EQ(audible(), "SpinTheWheel ");
    wheel->Owner().Destroy();
    EXPECT_EQ(audible(), "Background ");
}

TEST_F(GameAudio, ASwitchedOffGroupSilencesWhatHasNoOtherGroup) {
    const Ref<AudioSource> alarm = SceneObject::Create("alarm")->AddComponent<AudioSource>();
    alarm->clip = Silence(100);
    alarm->Play();
    // The alarm names no group, so it goes through the default one. Lowering the effects level of
    // the master mixer has to reach it there. AudibleCount is what counts, since a silenced source
    // may go on playing.
    AudioVoices::Current().defaultOutput = groups->GroupGame;
    Pass(0.1f);
    EXPECT_EQ(AudioVoices::Current().AudibleCount(), 1);
    groups->MasterMixer->FadeExposedLevel("SFXVolume", AudioMixer::silence, 0.02f);
    Pass(0.2f);
    EXPECT_EQ(AudioVoices::Current().AudibleCount(), 0);
}

TEST_F(GameAudio, CardsSoundFromWhereTheyLie) {
    const Ref<SceneObject> camera = SceneObject::Create("camera");
    camera->SetTag("MainCamera");
    const Ref<Camera> eye = camera->AddComponent<Camera>();
    eye->orthographic = true;
    // Half the visible width in world units. It turns x, a share of the screen from 0 to 1, into a
    // place: 0.75 lies at half of it, and the pan is 0.5 * 0.65 = 0.325. Beyond the edges, at -0.2
    // and 1.4, the pan stays at 0.65 to either side.
    const float half = eye->orthographicSize * eye->Aspect();
    for (const auto& [x, pan] :
         {std::pair(0.5f, 0.0f), {-0.2f, -0.65f}, {0.0f, -0.65f}, {0.75f, 0.325f}, {1.4f, 0.65f}})
        EXPECT_NEAR(InGameAudioPlayer::GetStereoPanning({(x * 2 - 1) * half, 0, 5}), pan, 1e-3) << x;
}

TEST_F(GameAudio, OfGroupedTogglesOnlyTheChosenClicks) {
    const Ref<SceneObject> original = Templates::Parse(R"(<Object>
        <Object id="group"><ToggleGroup/></Object>
        <Object id="a"><Toggle on="true" group="#group"/><PlayButtonSoundOnToggle/></Object>
        <Object id="b"><Toggle group="#group"/><PlayButtonSoundOnToggle/></Object>
        <Object id="free"><Toggle on="true"/><PlayButtonSoundOnToggle/></Object>
        <Object id="button"><Button/><PlayButtonSoundOnClick/></Object></Object>)",
                                                       "toggles");
    const Ref<SceneObject> root = Scenes::Project().Instantiate(original);
    // Counts only the sounds of this action, as older ones are stopped first. The step of no
    // length lets the voices take up new sounds while no time passes.
    const auto clicks = [&](const std::function<void()>& action) {
        SoundManager2D::stopAllOneShotSounds();
        action();
        world.Step(0);
        return AudioVoices::Current().AudibleCount();
    };
    const auto toggle = [&](const char* id) {
        return root->GetTransform().FindChild(id)->Owner().GetComponent<Toggle>();
    };
    // Switching b on also switches a off through the group. Both toggles change, but only the
    // chosen one may click. The toggle without a group clicks both ways.
    EXPECT_EQ(clicks([&] { toggle("b")->SetOn(true); }), 1);
    EXPECT_EQ(clicks([&] { toggle("free")->SetOn(false); }), 1);
    EXPECT_EQ(clicks([&] { toggle("free")->SetOn(true); }), 1);

    const Ref<Button> button = root->GetComponentInChildren<Button>();
    EXPECT_EQ(clicks([&] { button->Press(); }), 1);
    // This takes the sound's own listener away too, so the button falls silent until
    // EnsureSoundAdded puts it back. Calling that twice must not add it twice, or one press would
    // give two clicks.
    button->RemoveListeners();
    EXPECT_EQ(clicks([&] { button->Press(); }), 0);
    const auto sound = button->GetComponent<PlayButtonSoundOnClick>();
    sound->EnsureSoundAdded();
    sound->EnsureSoundAdded();
    EXPECT_EQ(clicks([&] { button->Press(); }), 1);
}

}
