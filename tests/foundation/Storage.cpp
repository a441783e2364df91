/*
 * Tests what the game keeps between runs: preferences, records, settings, statistics, cached
 * values, the data store with its backup, and the reset that wipes it all. Most tests write
 * through one object and read through a new one or from the raw preferences, so that only what
 * reached the storage counts. Damaged texts and files are put in place by hand, and the reader is
 * expected to carry on with a default or a backup. Expiry is reached by moving the clock, and
 * answers that come later are given by calling the kept callbacks.
 */
#include "engine/storage/Digest.h"
#include "engine/storage/Files.h"
#include "game/foundation/storage/DataStore.h"
#include "game/foundation/storage/ExpiringValue.h"
#include "game/foundation/storage/FeatureAuthStateRepStorage.h"
#include "game/foundation/storage/LocalDataResetter.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/foundation/storage/PlayerPrefsCache.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/foundation/storage/TripleDes.h"
#include "tests/foundation/Fixture.h"

#include <fstream>

namespace kivo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Prefs = KivoPlayerPrefs;

struct StorageTest : FoundationTest {};

TEST_F(StorageTest, StringArraysSurviveAndDamageIsRefused) {
    // The stored form has a bar of its own, so an entry with a bar must not be split at it. Empty
    // and multi-byte entries have to come back as well, and 255 bytes is the longest that fits.
    const std::vector<std::string> entries{"a|b", "", "żółć 😀", std::string(255, 'x')};
    EXPECT_TRUE(Prefs::SetStringArray("list", entries));
    EXPECT_EQ(Prefs::GetStringArray("list"), entries);
    Prefs::SetStringArray("list", {});
    EXPECT_EQ(Prefs::GetString("list"), "Aw==|");
    // One entry that is too long refuses the whole array, and what was stored before stays
    // untouched.
    EXPECT_FALSE(Prefs::SetStringArray("list", {std::string(256, 'x')}));
    EXPECT_EQ(Prefs::GetString("list"), "Aw==|");

    // Each of these breaks the head, the bar or the match between the two. The answer is an empty
    // array and a line in the log, not an exception.
    for (const char* damaged : {"", "|abc", "Aw=|", "AwU=|abc", "????|a", "no bar"}) {
        Prefs::SetString("damaged", damaged);
        EXPECT_THAT(Prefs::GetStringArray("damaged"), IsEmpty()) << damaged;
    }
    EXPECT_THAT(log, HasSubstr("Corrupt preference file for damaged"));
    // The default, repeated as often as asked, is for a key that doesn't exist.
    EXPECT_THAT(Prefs::GetStringArray("absent", "z", 2), ElementsAre("z", "z"));
}

TEST_F(StorageTest, PrefixKeepsEnvironmentsApart) {
    Preferences store(folder / "prefs.db");
    // Both write the same key to one store. Only the prefix keeps 5 and 7 apart, and it is part of
    // the key the store sees.
    PlayerPrefsEngineCached production({}, store), staging("__STAGING__", store);
    production.SetInt("coins", 5);
    staging.SetInt("coins", 7);
    EXPECT_EQ(production.GetInt("coins", 0), 5);
    EXPECT_EQ(store.GetInt("__STAGING__coins"), 7);
}

TEST_F(StorageTest, ABrowserKeepsOneText) {
    {
        PlayerPrefsWebGLLocalStorage browser("kivo/prefs");
        browser.SetInt("coins", 5);
        browser.SetFloat("volume", 0.1f);
        browser.SetString("name", "żółć");
        // A key holds one kind of value, so setting it as a number takes the text away and the
        // other way round. Otherwise an old value could turn up again under its former kind.
        browser.SetInt("name", 1); // one kind at a time
        browser.SetString("name", "Ann");
        browser.Save();
        // This comes after Save and must be lost: the next object reads 5, so the end of an object
        // doesn't save by itself.
        browser.SetInt("coins", 6);
    }
    PlayerPrefsWebGLLocalStorage next("kivo/prefs");
    EXPECT_EQ(next.GetInt("coins", 0), 5);
    // Compared exactly, so the text has to carry enough digits to bring back the same float.
    EXPECT_EQ(next.GetFloat("volume", 0), 0.1f);
    EXPECT_EQ(next.GetString("name", ""), "Ann");
    // DeleteAll needs no Save. Another object made right afterwards finds nothing.
    next.DeleteAll();
    EXPECT_FALSE(PlayerPrefsWebGLLocalStorage("kivo/prefs").HasKey("coins"));
}

TEST_F(StorageTest, RecordsTravelThroughPreferences) {
    NetworkGameLog game;
    game.BetCoins = 500;
    Prefs::SetThrift("game", game);
    EXPECT_EQ(Prefs::GetThrift<NetworkGameLog>("game")->BetCoins, 500);
    // A text that can't be decoded gives an empty result, just as if there were no record.
    Prefs::SetString("game", "no base64!");
    EXPECT_FALSE(Prefs::GetThrift<NetworkGameLog>("game"));
}

TEST_F(StorageTest, SettingsKeepWhatIsWholeOfADamagedText) {
    {
        SettingsService service;
        // Making the service writes nothing; the key appears only after a change.
        EXPECT_FALSE(Prefs::HasKey("Settings"));
        int told = 0;
        // Listeners hear of each call, also of the second one that sets the same value again.
        const Subscription heard = service.OnSettingsChanged.Watch([&] { ++told; });
        service.SetMenuMusicEnabled(false);
        service.SetMenuMusicEnabled(false);
        EXPECT_EQ(told, 2);
    }
    const std::string whole = Prefs::GetString("Settings");
    EXPECT_FALSE(SettingsService().MenuMusicEnabled());

    // A partial text is read field by field. The unknown 99 is skipped, what is missing keeps its
    // default, so the music stays on, and the version remains the 3 that was read.
    Prefs::SetString("Settings", R"({"1":{"i32":3},"7":{"tf":0},"99":{"str":"from the future"}})");
    SettingsService old;
    EXPECT_FALSE(old.SoundFXEnabled());
    EXPECT_TRUE(old.MenuMusicEnabled());
    EXPECT_EQ(old.Settings().Version, 3);

    // Half a text can't be parsed at all. The service starts with defaults and keeps the damaged
    // text under a second key, so that it isn't lost when the settings are saved again.
    const std::string half = whole.substr(0, whole.size() / 2);
    Prefs::SetString("Settings", half);
    SettingsService damaged;
    EXPECT_TRUE(damaged.SoundFXEnabled());
    EXPECT_EQ(Prefs::GetString("Settings_damaged"), half);
    EXPECT_THAT(log, HasSubstr("the stored Settings are damaged"));
}

TEST_F(StorageTest, StatisticsCountStartsAndForgetTheFirstVersion) {
    // Each construction counts as a start and stores it at once: the temporary here is 1, second
    // is 2, and the next temporary is 3.
    EXPECT_EQ(LocalStatsService().AppStartCount(), 1);
    EXPECT_THAT(Prefs::GetString("LocalStats"), testing::Not(HasSubstr(R"("40":)"))); // nobody has set it yet
    LocalStatsService second;
    second.Modify([](LocalStats& s) { s.TotalWinCount = 12; });
    EXPECT_EQ(LocalStatsService().AppStartCount(), 3);
    EXPECT_EQ(LocalStatsService().Stats().TotalWinCount, 12);

    // A record of version 1 is dropped as a whole and not converted, so counting begins again at
    // 1, with the wins at 0 and the version at 4.
    Prefs::SetString("LocalStats", R"({"1":{"i32":1},"2":{"i32":50},"17":{"i32":9}})");
    LocalStatsService fresh;
    EXPECT_EQ(fresh.AppStartCount(), 1);
    EXPECT_EQ(fresh.Stats().TotalWinCount, 0);
    EXPECT_EQ(fresh.Stats().Version, 4);
}

TEST_F(StorageTest, ExpiringValues) {
    // Builds a new wrapper for each call, so a value can only come from the preferences and not
    // from a member.
    const auto make = [](std::optional<std::string> uniqueness) {
        const auto same = [](const std::string& text) { return text; };
        return GetSetWrapperWithPrefsAndTimeouting<std::string>(TimeSpan::FromMinutes(20), "cost", uniqueness, same,
                                                                same);
    };
    // The value lives 20 minutes and belongs to its uniqueness: it is there after 19 minutes and
    // gone after 21. Another uniqueness, or none, finds nothing even while it is fresh.
    make("game_1").Set("25");
    Time::Advance(19 * 60);
    EXPECT_EQ(make("game_1").Get(), "25");
    EXPECT_EQ(make("game_2").Get(), "");
    EXPECT_EQ(make({}).Get(), "");
    Time::Advance(2 * 60);
    EXPECT_EQ(make("game_1").Get(), "");

    // A stored text that can't be parsed counts as no value, and it must not stop the next Set
    // from replacing it.
    Prefs::SetString("cost", "{broken");
    auto broken = make("game_1");
    EXPECT_EQ(broken.Get(), "");
    broken.Set("30");
    EXPECT_EQ(make("game_1").Get(), "30");
}

TEST_F(StorageTest, CachedTextIsMadeOnceForAllAndSurvivesFailure) {
    StringPlayerPrefsCache cache("FacebookSelfData", 1, TimeSpan::FromHours(1));
    int made = 0, updates = 0;
    StringPlayerPrefsCache::Done done;
    StringPlayerPrefsCache::Failed failed;
    bool throws = false;
    // The generator only keeps its two callbacks, so the test decides when an answer or a failure
    // arrives.
    cache.SetGenerator([&](auto onDone, auto onError) {
        ++made;
        if (throws)
            throw std::runtime_error("offline");
        done = onDone;
        failed = onError;
    });
    const Subscription heard = cache.OnUpdated.Watch([&] { ++updates; });
    std::vector<std::string> answers;
    const auto answer = [&](const std::string& text) { answers.push_back(text); };
    // The second request comes while the first is still under way and joins it: one making, one
    // update and two answers.
    cache.Get(answer);
    cache.Get(answer);
    done("Ann");
    EXPECT_THAT(answers, ElementsAre("Ann", "Ann"));
    EXPECT_EQ(made, 1);
    EXPECT_EQ(updates, 1);
    EXPECT_EQ(Prefs::GetString("cache_FacebookSelfData_V1_data"), "Ann");
    EXPECT_EQ(Prefs::GetString("cache_FacebookSelfData_V1_expiry")[0], '-');

    // One second past the hour. The old text is answered at once while a second making starts, and
    // its failure leaves the old text in place.
    Time::Advance(3601);
    cache.Get(answer); // old, and renewed behind the scene
    EXPECT_EQ(answers.size(), 3u);
    EXPECT_EQ(made, 2);
    failed(std::runtime_error("offline"));
    EXPECT_EQ(cache.GetCache(), "Ann");

    throws = true;
    bool told = false;
    // GetFresh doesn't settle for the cached text. An exception thrown by the generator reaches
    // the caller through the error callback.
    cache.GetFresh(answer, [&] { told = true; });
    EXPECT_TRUE(told);
    throws = false;
    cache.GetFresh(answer); // a generator that threw isn't waited for
    // The first, the renewal, the one that threw and this one. Were the cache still waiting for
    // the third, the last request would only have joined it and the count would stay at 3.
    EXPECT_EQ(made, 4);
}

TEST_F(StorageTest, OneFetchForAllWhoWait) {
    std::vector<std::string> heard;
    int fetches = 0;
    std::function<void(const int&)> answer;
    bool throws = false;
    // Unlike the text cache this keeps no value: once the waiting are answered, the next request
    // fetches again. The 3 fetches are the one shared by two, the one that throws and the last.
    AsyncValueWait<int> coins([&](auto onValue, auto) {
        ++fetches;
        if (throws)
            throw std::runtime_error("offline");
        answer = onValue;
    });
    const auto ask = [&] {
        coins.GetValue([&](int value) { heard.push_back(std::to_string(value)); },
                       [&](const std::exception& problem) { heard.push_back(problem.what()); });
    };
    ask();
    ask();
    answer(5);
    throws = true;
    ask(); // a fetch that fails at once keeps nobody waiting
    throws = false;
    ask();
    answer(6);
    EXPECT_THAT(heard, ElementsAre("5", "5", "offline", "6"));
    EXPECT_EQ(fetches, 3);
}

TEST_F(StorageTest, FeatureStateFollowsTheLogIn) {
    using Mode = DataMainServer::NonStandardGameMode::NonStandardGameModeAuthInfo;
    Container project;
    BindFeatureAuthStates(project);
    project.Complete();
    auto* store = ContainerExtensions::GetFeatureAuthState<Mode>(project);
    int told = 0;
    const Subscription heard = store->OnChanged.Watch([&] { ++told; });

    AuthFeatureStructs answer;
    answer.NonStandardGameModeAuthInfo.Edit();
    // Hands the answer to every bound store through the interface, without knowing their features,
    // as a log-in has to.
    for (ISettableFromAuthRes* one : project.GetAll<ISettableFromAuthRes>())
        one->Set(answer);
    EXPECT_TRUE(store->Data);
    // An answer without this feature is ignored by SetIfIsset, and nobody is told. Set takes the
    // same absence as a fact, clears the data and tells the listeners.
    store->SetIfIsset(AuthFeatureStructs());
    EXPECT_TRUE(store->Data);
    EXPECT_EQ(told, 1);
    store->Set(Shared<AuthFeatureStructs>(AuthFeatureStructs()));
    EXPECT_FALSE(store->Data);
    EXPECT_EQ(told, 2);
}

TEST_F(StorageTest, ResetWipesEverythingWhateverFails) {
    // Logging out works but erasing throws. The local wipe has to go on all the same.
    struct Cloud : OutsideData {
        void LogOut() override { ++calls; }
        void Erase() override { throw std::runtime_error("no connection"); }
        int calls = 0;
    } cloud;
    std::filesystem::create_directories(folder / "WebImageCache");
    std::ofstream(folder / "WebImageCache/a") << "picture";
    const std::filesystem::path elsewhere = folder.string() + "-elsewhere";
    std::filesystem::create_directories(elsewhere);
    std::ofstream(elsewhere / "kept") << "mine";
    // A link inside the folder leads out of it. The wipe has to remove the link itself and not
    // follow it, or it would delete files that aren't the game's.
    std::filesystem::create_directory_symlink(elsewhere, folder / "link");

    Container project;
    project.Bind<SettingsService>();
    project.Bind<LocalStatsService>();
    project.BindInstance<OutsideData>(&cloud);
    project.Bind<LocalDataResetter>();
    // The reset finishes some frames after the call. With the time scale at 0 it would never get
    // there if it waited on scaled time.
    Time::SetScale(0);
    project.Get<LocalDataResetter>()->WARNING_ResetAndQuit();
    EXPECT_EQ(cloud.calls, 1);
    EXPECT_TRUE(Prefs::HasKey("LocalStats"));
    Frames(15);
    Time::SetScale(1);
    EXPECT_FALSE(Prefs::HasKey("LocalStats"));
    EXPECT_TRUE(std::filesystem::is_empty(folder));
    EXPECT_TRUE(std::filesystem::exists(elsewhere / "kept"));
    EXPECT_TRUE(world.IsQuitting());
    // It lies beside the test folder, not in it, so it has to be removed here.
    std::filesystem::remove_all(elsewhere);

    // Emptying one of these would be a disaster, so they are refused before anything is deleted.
    // HOME has to be set for this line, as a std::string can't be made from a null pointer.
    for (const std::string& wrong : {std::string(), std::string("/"), std::string(std::getenv("HOME"))})
        EXPECT_THROW(EmptyDataFolder(wrong), std::invalid_argument) << wrong;
}

TEST_F(StorageTest, DataStoreFallsBackToTheFileBefore) {
    const std::string path = (folder / "store").string();
    // Opens the store anew each time, so it tells what is on the disk.
    const auto coins = [&] { return DataStoreService::Get(path)->GetValue("coins"); };
    const IDataStore::Value five = std::int64_t(5), six = std::int64_t(6);
    {
        PersistentFileStore store(path);
        store.SetValue("coins", five);
        store.Save();
        // Saving keeps the file before as ".old", and the first save has none. After the second, 6
        // is in the main file and 5 in the old one. The end of the block has to wait for
        // SaveAsync, since the file is read right after it.
        EXPECT_FALSE(std::filesystem::exists(path + ".old"));
        store.SetValue("coins", six);
        store.SaveAsync();
    }
    EXPECT_EQ(coins(), six);
    std::filesystem::remove(path); // as after a write that found no room
    EXPECT_EQ(coins(), five);

    DataStoreService::Get(path)->Save();
    {
        const FullDisk full(4);
        const std::unique_ptr<IDataStore> store = DataStoreService::Get(path);
        store->SetValue("coins", six);
        // Saved twice on purpose: a first failure must not put a broken file in the backup's
        // place, where the second would then lose the last good value.
        store->Save();
        store->Save();
    }
    EXPECT_EQ(coins(), five);
    const std::string whole = ReadFile(path).value();
    // Cuts the file at every length, the empty file included. None may pass as whole. Both files
    // are written again in each round, so no round depends on what loading did in the one before.
    for (std::size_t length = 0; length < whole.size(); ++length) {
        WriteFile(path, whole.substr(0, length));
        WriteFile(path + ".old", whole);
        EXPECT_EQ(coins(), five) << length;
    }
    EXPECT_THAT(log, HasSubstr("Couldn't load the main file, restored backup: Signature mismatch"));
    WriteFile(path, "KIVOENCdamaged");
    EXPECT_EQ(coins(), std::nullopt);
    EXPECT_THAT(log, HasSubstr("and got no backup"));
}

TEST(DataStore, InMemory) {
    // The switch is static, so it is turned off again at the end, or later tests would never touch
    // their files.
    DataStoreService::SetUseInMemoryService(true);
    const auto first = DataStoreService::Get("/nowhere/store");
    first->SetValue("coins", std::int64_t(5));
    first->Save();
    // Clearing changes only this object. The image made by Save is kept by path, so a second store
    // of the same path still finds the coins.
    first->Clear();
    EXPECT_TRUE(DataStoreService::Get("/nowhere/store")->HasValue("coins"));
    EXPECT_FALSE(DataStoreService::Get("/nowhere/other")->HasValue("coins"));
    DataStoreService::ResetInMemoryService();
    EXPECT_FALSE(DataStoreService::Get("/nowhere/store")->HasValue("coins"));
    first->Load(); // its own image is still there
    EXPECT_TRUE(first->HasValue("coins"));
    DataStoreService::SetUseInMemoryService(false);
}

TEST(TripleDes, IsTheCommonOne) {
    const TripleDes cipher("TheTableAndCards");
    // A fixed pair of text and cipher, which a mere round trip can't replace, as that would also
    // succeed with a cipher that is wrong in both directions. Three letters fill one block of 8
    // bytes, so there are 16 hex digits.
    EXPECT_EQ(ToHex(cipher.Encrypt("gin")), "E56D7FA247F038C8");
    EXPECT_EQ(cipher.Decrypt(cipher.Encrypt("knock, knock")), "knock, knock");
    // 3 bytes can't be whole blocks of 8, so this is refused.
    EXPECT_THROW(cipher.Decrypt("gin"), std::runtime_error);
    EXPECT_TRUE(TripleDes::IsWeakKey("") && !TripleDes::IsWeakKey("short"));
}

}
}
