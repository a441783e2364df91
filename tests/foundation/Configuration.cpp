/*
 * Checks how settings from different sources reach the game, and how the device, the clock and the
 * log react to them. Remote values, overrides, flags and tweaks are read through the same calls
 * the game uses, after a test has put files in its own folder or set values directly. Much of this
 * state is shared by the whole process, so the fixture forgets remote values first and tests put
 * back what they changed, such as the content root or the clock. Services that work together are
 * bound in a container, others are built as locals and stepped by the test itself.
 */
#include "engine/phone/Phone.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/audio/GameAudioMixerGroupsData.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/configuration/EasyTweak.h"
#include "game/foundation/configuration/FeatureFlagManager.h"
#include "game/foundation/configuration/FirebaseInitializer.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/SimpleDI.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/foundation/device/KivoInput.h"
#include "game/foundation/device/ScrollRectFrameRate.h"
#include "game/foundation/device/SettingsHandler.h"
#include "game/foundation/logging/CustomLogHandler.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/logging/TextColorUtils.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/foundation/time/TimeGetter.h"
#include "tests/foundation/Fixture.h"

#include <fstream>

namespace kivo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using Remote = FirebaseRemote;

struct ConfigurationTest : FoundationTest {
    ConfigurationTest() {
        // Remote values are kept statically, so those of an earlier test would otherwise still
        // answer here.
        Remote::Forget();
        Device::Current().isDebugBuild = false;
    }
    // Puts the answer of the remote configuration service into this test's data folder, so it has
    // to run before the fetch.
    void Publish(const std::string& json) {
        std::filesystem::create_directories(folder / "phone");
        std::ofstream(folder / "phone/remote_configuration.json") << json;
    }
};

TEST_F(ConfigurationTest, RemoteValuesThenTheLastOnesThenDefaults) {
    // Each entry tries one reading rule. Spaces around a value are ignored, and \"7.0\" is no
    // whole number and gives the default. The comma in \"0,5\" is skipped rather than taken as a
    // decimal point, so it reads as 5. Lists split at |, comma and slash, and one empty part
    // rejects the whole list.
    Publish(R"([{"Level":" -7 ","Bad":"7.0","Half":"0,5","On":" YES ","List":"1|2,3/4","Odd":"1,,2"}])");
    Phone phone;
    EXPECT_EQ(Remote::Int("Level", 4), 4);
    FirebaseInitializer initializer;
    int fetched = 0;
    initializer.RunAfterRemoteConfigFetched([&] { ++fetched; });
    // Creating the initializer only starts the work; nothing is ready until frames have passed.
    EXPECT_FALSE(initializer.RunIfInitialized([] {}));
    Frames(5);
    EXPECT_EQ(fetched, 1);
    EXPECT_EQ(Remote::Int("Level", 4), -7);
    EXPECT_EQ(Remote::Int("Bad", 4), 4);
    EXPECT_EQ(Remote::Float("Half", 1), 5);
    EXPECT_TRUE(Remote::Bool("On", false));
    EXPECT_THAT(Remote::ListInt("List"), ElementsAre(1, 2, 3, 4));
    EXPECT_THAT(Remote::ListInt("Odd", {9}), ElementsAre(9));
    // Four numbers where 3 are asked for do not fit, so the default is used instead of a shortened
    // list.
    EXPECT_THAT(Remote::ListInt("List", {9}, 3), ElementsAre(9));
    EXPECT_EQ(Remote::Double("Absent", 0.25), 0.25);
    EXPECT_THAT(Remote::ListInt("Absent", {1, 2}, 2), ElementsAre(1, 2));

    Remote::Forget(); // the next start, before the service answers
    // Forgetting drops what is in memory, but the last fetched values are remembered elsewhere and
    // answer with -7. A key that was never fetched still falls back to its default.
    EXPECT_EQ(Remote::Int("Level", 4), -7);
    EXPECT_EQ(Remote::Int("Absent", 3), 3);

    using Overrides = FirebaseRemoteConfigOverrideWithPermanenceSupport;
    Overrides::SetMemoryOverride("Level", "1");
    Overrides::SetPermanentOverride("Level", "2");
    // The permanent override beats the one in memory, and that one beats the fetched -7, as
    // clearing them one after the other shows.
    EXPECT_EQ(Remote::Int("Level", 4), 2);
    Overrides::ClearPermanentOverride("Level");
    EXPECT_EQ(Remote::Int("Level", 4), 1);
    Overrides::ClearMemoryOverride("Level");
}

TEST_F(ConfigurationTest, UnreachableServiceLeavesTheDefaults) {
    Phone phone;
    // Set before the initializer is made, so no start ever finds the service reachable.
    phone.remoteConfiguration.isAvailable = false;
    FirebaseInitializer initializer;
    bool ran = false;
    initializer.RunAfterInitialized([&] { ran = true; });
    Frames(5);
    // The waiting callback is simply not called when the service can't be reached, so code that
    // depends on it must do without.
    EXPECT_FALSE(ran);
    EXPECT_FALSE(FirebaseInitializer::IsInitialized());
    EXPECT_EQ(Remote::Int("Level", 4), 4);
}

TEST_F(ConfigurationTest, FeatureFlags) {
    FeatureFlagManager flags;
    EXPECT_TRUE(flags.IsEnabled(FeatureFlags::Clubs));
    FirebaseRemoteConfigOverrideStorage::SetOverride("FeatureFlag_Clubs", "no");
    // The override takes effect although the flag has been read before, so a flag's value must not
    // be frozen at the first question.
    EXPECT_FALSE(flags.IsEnabled(FeatureFlags::Clubs));
    const auto switches = flags.OnDebugConsoleStarted();
    // Starting the debug console brings the flag back on, in spite of the override set above.
    EXPECT_TRUE(flags.IsEnabled(FeatureFlags::Clubs));
    int told = 0;
    const Subscription heard = flags.OnFeatureFlagsUpdated.Watch([&] { ++told; });
    ASSERT_EQ(switches.size(), 2 * flags.GetAllFlags().size());
    switches[0].set(false);
    EXPECT_FALSE(switches[0].get());
    EXPECT_EQ(told, 1);
    // A flag nobody defined counts as enabled and leaves a line in the log, so a misspelt name
    // does not hide a feature.
    EXPECT_TRUE(flags.IsEnabled("Unknown"));
    EXPECT_THAT(log, HasSubstr("Feature flag definition is null"));
    FirebaseRemoteConfigOverrideStorage::ClearAllOverrides();
    EXPECT_THAT(Deployment::Current().MAINSERVER_PRODUCTION_WSS_1, testing::StartsWith("wss://"));
}

TEST_F(ConfigurationTest, ScreensFollowTheirFlag) {
    Container scene;
    scene.Bind<FeatureFlagManager>();
    // The two components answer the same flag in different ways: one switches the object off, the
    // other makes its canvas group stop reacting.
    const Ref<SceneObject> shown = scene.Instantiate(Templates::Parse(
        R"(<Object><UIFeatureFlagObjectActiveness featureFlag="Clubs"/><UIFeatureFlagSetNonInteractive featureFlag="Clubs"/></Object>)",
        "club button"));
    EXPECT_TRUE(shown->IsActive());
    scene.Get<FeatureFlagManager>()->ForceSetFlagEnabled("Clubs", false);
    EXPECT_FALSE(shown->IsActive());
    EXPECT_FALSE(shown->GetComponent<CanvasGroup>()->IsInteractable());
    scene.Get<FeatureFlagManager>()->ForceSetFlagEnabled("Clubs", true);
    // The object was inactive when the flag changed back, so its component has to keep listening
    // while it is switched off.
    EXPECT_TRUE(shown->IsActive());
}

TEST_F(ConfigurationTest, ReadyMadeObjectsAreFilledAndCalled) {
    struct Lamp : Initializable, Tickable, Disposable {
        void Inject(Container& c) { c(flags); }
        // A question mark in the calls would show that initializing came before filling.
        void Initialize() override { calls += flags ? "i" : "?"; }
        void Tick() override { calls += "t"; }
        void Dispose() override { calls += "d"; }
        FeatureFlagManager* flags = nullptr;
        // These are declared before the container and the SimpleDI, so they are destroyed after
        // both and outlive every pointer to them.
        std::string calls;
    } lamp, late;
    Container container;
    container.Bind<FeatureFlagManager>();
    SimpleDI objects(container);
    objects.Bind<Disposable>(lamp);
    // The second bind of the same object throws, yet the lamp stays registered under its own type
    // as well. That is why it is found as Lamp below and why each call reaches it twice.
    EXPECT_THROW(objects.Bind(lamp), std::invalid_argument);
    objects.Initialize();
    Tickable& asInterface = late;
    objects.Bind(asInterface, "late"); // bound as what it is
    objects.Tick();
    objects.Dispose();
    EXPECT_EQ(lamp.calls, "iittdd") << "once for each type";
    // Bound after Initialize, so it gets no i, but it takes part in everything that follows.
    EXPECT_EQ(late.calls, "td");
    EXPECT_EQ(objects.Resolve<Lamp>(), &lamp);
    EXPECT_EQ(objects.Resolve<Lamp>("late"), &late);
    EXPECT_EQ(objects.Resolve<Disposable>(), &lamp);
    EXPECT_EQ(objects.TryResolve<Lamp>("unknown"), nullptr);
    EXPECT_THROW(objects.Resolve<Lamp>("unknown"), std::out_of_range);
    EXPECT_EQ(objects.ResolveAll<Lamp>()->size(), 2u);
    // The second object came in through a Tickable reference but is listed by its real type Lamp,
    // so nothing is found under Tickable.
    EXPECT_FALSE(objects.ResolveAll<Tickable>());
}

TEST_F(ConfigurationTest, TweaksLeaveProductionAlone) {
    std::filesystem::create_directories(folder / "content/easytweak");
    std::ofstream(folder / "content/easytweak/Table.xml")
        << R"(<EasyTweakConfig><ValueByParamName><Item Key="Speed" Value="2.5"/></ValueByParamName></EasyTweakConfig>)";
    const Ref<EasyTweak> tweak = EasyTweak::Instance();
    // Asked before the reload, while the table written above is not loaded yet.
    EXPECT_FALSE(tweak->TryString("Table", "Speed"));
    const std::string usual = Content::Root();
    Content::SetRoot((folder / "content").string());
    tweak->ReloadFromResources();
    // The root is global, so it goes back as soon as the tweaks have been read.
    Content::SetRoot(usual);
    EXPECT_EQ(tweak->TryString("Table", "Speed"), "2.5");
    EXPECT_FALSE(tweak->TryString("Table", "Size"));
    EXPECT_THAT(log, HasSubstr("Param name not found for Table - Size"));
    // The table does say 2.5, but this is no debug build, so the value passed by the caller wins.
    EXPECT_EQ(EasyTweak::Float("Table", "Speed", 1.5f), 1.5f);
}

TEST_F(ConfigurationTest, OnlyTestersMoveTheClock) {
    const DateTime before = TimeGetter::UtcNow();
    TimeGetter::SetDiff(TimeSpan::FromDays(1).Ticks());
    // The clock is a manual one and no frame is stepped, so the times can be compared exactly.
    // Outside debug builds the shift is ignored.
    EXPECT_EQ(TimeGetter::UtcNow(), before);
    Device::Current().isDebugBuild = true;
    TimeGetter::SetDiff(TimeSpan::FromDays(1).Ticks());
    EXPECT_EQ(TimeGetter::UtcNow() - before, TimeSpan::FromDays(1));
    // Done while the build still counts as a debug one, since otherwise the reset itself would be
    // ignored and the shift would stay for later tests.
    TimeGetter::SetDiff(0);
}

TEST_F(ConfigurationTest, BurstsOfFrameRate) {
    FrameRateControl rate;
    rate.Initialize();
    // The control is a local object, so the test ticks it by hand after each step and returns the
    // rate that results.
    const auto pass = [&](float seconds) {
        Frames(1, seconds);
        rate.Tick();
        return Time::TargetFrameRate();
    };
    EXPECT_EQ(Time::TargetFrameRate(), 30);
    rate.BurstToHighFPS(0.5f);
    // A shorter burst must not cut the longer one: after 0.4 seconds the rate is still 60.
    rate.BurstToHighFPS(0.3f);
    rate.SetConfig(15, 30);
    // A new configuration during a burst leaves the running rate alone; its low rate of 15 shows
    // when the burst has ended.
    EXPECT_EQ(Time::TargetFrameRate(), 60);
    EXPECT_EQ(pass(0.4f), 60);
    EXPECT_EQ(pass(0.2f), 15);
    rate.BurstToHighFPS(0.5f);
    rate.SetConfig(20, 50);
    // It adds no time to the burst, but it does bring the new high rate of 50 into use.
    rate.BurstToHighFPS(0.1f); // also one that changes nothing else
    EXPECT_EQ(Time::TargetFrameRate(), 50);
    rate.RevertToLowFPS();
    rate.SetConfig(15, 30);
    rate.OverrideConfig(10, 20);
    // The override wins over the configuration set just before, so the low rate is 10 and not 15.
    EXPECT_EQ(Time::TargetFrameRate(), 10);
    rate.BurstToHighFPS(1);
    rate.RevertToDefaultConfig();
    EXPECT_EQ(Time::TargetFrameRate(), 30);
}

TEST_F(ConfigurationTest, SimulatedPressesReachTheGameButNoButtonOfTheScreen) {
    const auto seen = [] {
        return Format("{0}{1}{2}{3}", KivoInput::GetMouseButtonDown(0) ? "down " : "",
                      KivoInput::GetMouseButton(0) ? "held " : "", KivoInput::GetMouseButtonUp(0) ? "up " : "",
                      KivoInput::touchCount());
    };
    // A second round shows that the first press left nothing behind.
    for (int press = 0; press < 2; ++press) {
        KivoInput::TEST_SetMousePosition(3, 4);
        KivoInput::TEST_SimulateMouseButtonDown();
        Frames(1);
        // Down holds for a single frame, held stays until the release, and a held press counts as
        // one touch.
        EXPECT_EQ(seen(), "down held 1");
        // The real input must not see the press, or buttons on the screen would react to it.
        EXPECT_FALSE(Input::IsButtonDown());
        Frames(1);
        EXPECT_EQ(seen(), "held 1");
        KivoInput::TEST_SimulateMouseButtonUp();
        Frames(1);
        EXPECT_EQ(seen(), "up 0");
        Frames(1);
        EXPECT_EQ(seen(), "0");
    }
    EXPECT_EQ(KivoInput::mousePosition(), Vec3(3, 4, 0));
    // From here on positions come from the real pointer again.
    KivoInput::TEST_Disable();
    EXPECT_EQ(KivoInput::mousePosition(), Vec3(Input::PointerPosition(), 0));
}

TEST_F(ConfigurationTest, ScrollingIsDrawnQuickly) {
    Container scene;
    scene.Bind<FrameRateControl>().WithInterfaces();
    const auto* rate = scene.Get<IFrameRateControl>();
    const Ref<SceneObject> list = scene.Instantiate(Templates::Parse(
        R"(<Object size="100 100"><ScrollView content="#rows" viewport="#view"/><ScrollRectFrameRate/>
             <Object id="view" anchor="stretch"><Object id="rows" size="100 900"/></Object></Object>)",
        "list"));
    Frames(2);
    EXPECT_EQ(rate->HighFpsTimeLeft(), 0);
    list->GetComponent<ScrollView>()->SetVerticalNormalizedPosition(0);
    Frames(2);
    // The move started a burst, and two frames of 0.1 seconds later 0.1 of it is still left.
    EXPECT_FLOAT_EQ(rate->HighFpsTimeLeft(), 0.1f);
}

TEST_F(ConfigurationTest, SwitchesTurnVolumesAndRates) {
    const auto mixers = Asset::Load<GameAudioMixerGroupsData>("Audio/GameAudioMixerGroupsData");
    Container project;
    project.BindInstance(mixers.get());
    project.Bind<SettingsService>();
    project.Bind<FrameRateControl>().WithInterfaces();
    // Nothing in this test asks for the handler, so it has to be made with the project, or no
    // switch would reach the mixer.
    project.Bind<SettingsHandler>().Eager();
    project.Complete();
    auto* settings = project.Get<SettingsService>();
    const auto volumes = [&] {
        // The levels are read after a few frames, because a switch need not reach the mixer within
        // the call.
        Frames(4);
        std::vector<float> levels;
        for (const char* name : {"MusicVolume", "SFXVolume", "AllWithoutAudioRecordingVolume"})
            levels.push_back(*mixers->MasterMixer->ExposedLevel(name));
        return levels;
    };
    settings->SetMenuMusicEnabled(false);
    // Off is -80 and on is 0. With just the music off the overall level stays up; with both off it
    // goes down too.
    EXPECT_THAT(volumes(), ElementsAre(-80, 0, 0));
    settings->SetSoundFXEnabled(false);
    EXPECT_THAT(volumes(), ElementsAre(-80, -80, -80));
    settings->SetMenuMusicEnabled(true);
    settings->SetSoundFXEnabled(true);
    EXPECT_THAT(volumes(), ElementsAre(0, 0, 0));
    settings->SetLowPowerModeEnabled(true);
    // Low power lowers the high rate as well, from the usual 60 to 30.
    EXPECT_EQ(project.Get<FrameRateControl>()->ConfigHighFPS(), 30);
}

TEST_F(ConfigurationTest, LogLines) {
    LogUtil::Log("Did a full reset in {0}ms", 5);
    // The tag comes from the name of this file and the method gtest makes of the test, so renaming
    // the file breaks the check.
    EXPECT_THAT(log, HasSubstr("[Configuration - TestBody:"));
    EXPECT_THAT(log, HasSubstr("] Did a full reset in 5ms"));
    // Without arguments the text is not treated as a format, so braces pass through. With
    // arguments, a number beyond the last one throws.
    LogUtil::Log("as it {stands}");
    EXPECT_THAT(log, HasSubstr("as it {stands}"));
    EXPECT_THROW(LogUtil::Log("{1}", 5), FormatError);
    LogUtil::LogException(std::runtime_error("broken"));
    EXPECT_THAT(log, testing::ContainsRegex("Configuration - TestBody:[0-9]+. Exception occured - EXCEPTION: broken"));
    LogUtil::Log_OnlyDebugBuilds("hidden");
    EXPECT_THAT(log, testing::Not(HasSubstr("hidden")));

    KivoPlayerPrefs::SetBool("LogUtil_Store", true);
    for (int i = 0; i < 3; ++i)
        LogUtil::LogWarning("entry {0}", i);
    KivoPlayerPrefs::SetBool("LogUtil_Store", false);
    LogUtil::Log("not kept");
    // Clears what was printed live, so the match below sees just the stored lines.
    log.clear();
    LogUtil::PrintAllLogsToConsole();
    // The end anchor proves that the line logged after storing was switched off is not among them.
    EXPECT_THAT(log, testing::ContainsRegex("frame.*entry 0\n.*entry 1\n.*entry 2\n$"));
}

TEST_F(ConfigurationTest, ColorsOfTheLog) {
    std::string numbers;
    for (int i = 0; i < 25; ++i)
        numbers += std::to_string(i) + " ";
    const std::string colored = TextColorUtils::ColorLog(numbers);
    EXPECT_EQ(Log::WithoutColors(colored), numbers);
    // Colouring stops after a limit: 20 is the last number in colour, and the rest follows as
    // plain text.
    EXPECT_THAT(colored, testing::EndsWith("</color> 21 22 23 24 "));

    const std::string id = "0f8fad5b-d9cb-469f-a165-70867728950e";
    // Just the first four characters of an id are coloured; the remainder stays as it is.
    EXPECT_THAT(TextColorUtils::ColorLog("user " + id), testing::EndsWith(">0f8f</color>" + id.substr(4)));
    EXPECT_THAT(TextColorUtils::ColorLog("{" + id + "}"), HasSubstr(">0f8f</color>")) << "also in a block";
    // Blocks left open, dates, paths, half tags and characters of several bytes: a line may look
    // like anything, and colouring it must not throw.
    for (const char* text : {"{\"a\":{\"b\":1}} {", "3/5/2024 18:07:09", "01:02:03.1234567", "C:\\a\\b.txt",
                             "/tmp/a.txt", "wss://host:5000/path?q=1", "(12.5)", "</color>", "<color=#", "ü😀7"})
        EXPECT_NO_THROW(TextColorUtils::ColorLog(text)) << text;

    // With a to z as 0 to 25 and A to Z as 26 to 51 in base 52, this is 1 * 52 + 51 = 103. A digit
    // is rejected.
    EXPECT_EQ(TextColorUtils::LettersToNumber("bZ"), 103);
    EXPECT_ANY_THROW(TextColorUtils::LettersToNumber("b1"));
}

TEST_F(ConfigurationTest, NoiseIsFiltered) {
    CustomLogHandler handler;
    LogLine once{LogType::Warning,
                 "There are 2 event systems in the scene. Please ensure there is always exactly one "
                 "event system in the scene"};
    // The copy is taken before the first pass, since passing rewrites the text of the line it is
    // given.
    LogLine again = once, other{LogType::Info, "hello"};
    EXPECT_TRUE(handler.Passes(once));
    EXPECT_THAT(once.text, testing::StartsWith("Event systems: "));
    EXPECT_FALSE(handler.Passes(again));
    EXPECT_TRUE(handler.Passes(other));
    // Ordinary lines may repeat; just the known noise is held back after its first time.
    EXPECT_TRUE(handler.Passes(other));
}

}
}
