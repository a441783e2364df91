/*
 * Checks that preferences survive killed processes, damaged files and full or read-only disks, and
 * tests the file helpers beside them. Tests write through one Preferences object, do harm to its
 * files in a temporary folder, then open another object on the same path and compare. Opening is
 * what rescues damaged data, and destruction saves what Save hasn't, so the scopes of these
 * objects matter. Tests that give up rights or limit file sizes do so in a child process, which
 * keeps the others unaffected.
 */
#include "engine/storage/Preferences.h"
#include "engine/core/Log.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Files.h"

#include <csignal>
#include <fstream>
#include <gtest/gtest.h>
#include <limits>
#include <sqlite3.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace kivo;
namespace fs = std::filesystem;

namespace {

class PreferencesTest : public testing::Test {
protected:
    PreferencesTest() {
        std::string name = (fs::temp_directory_path() / "kivo-preferences-XXXXXX").string();
        folder = ::mkdtemp(name.data());
        file = folder / "preferences.db";
    }
    ~PreferencesTest() override {
        // One test takes away the right to write in the folder, without which its files couldn't
        // be removed.
        fs::permissions(folder, fs::perms::owner_all);
        fs::remove_all(folder);
    }
    fs::path folder, file;
};

TEST_F(PreferencesTest, KeepsValuesOfEveryKindFromRunToRun) {
    // The length is given because the text holds a zero byte, at which a plain literal would end:
    // six bytes and an emoji of four make 10.
    const std::string odd("a\0b | 🎲", 10);
    {
        Preferences first(file);
        first.SetInt("int", std::numeric_limits<int>::min());
        first.SetFloat("float", 0.1f);
        first.SetString("text", odd);
        first.SetString("gone", "soon");
        first.Save();
        // No Save follows, so this deletion reaches the file only through the destructor.
        first.DeleteKey("gone");
    }
    Preferences second(file);
    EXPECT_EQ(second.GetInt("int"), std::numeric_limits<int>::min());
    EXPECT_EQ(second.GetFloat("float"), 0.1f);
    EXPECT_EQ(second.GetString("text"), odd);
    EXPECT_EQ(second.GetInt("text", 5), 5) << "a value of another kind is not converted";
    EXPECT_FALSE(second.HasKey("gone"));

    second.DeleteAll();
    second.SetInt("new", 1);
    EXPECT_TRUE(second.Save());
    Preferences third(file);
    EXPECT_FALSE(third.HasKey("int"));
    EXPECT_EQ(third.GetInt("new"), 1);
}

TEST_F(PreferencesTest, NobodyElseCanReadTheFiles) {
    // With no mask, the permissions found are those the code asked for itself. The database is
    // still open, so files that SQLite keeps beside it are checked too.
    const mode_t before = ::umask(0);
    Preferences preferences(file);
    preferences.SetString("token", "secret");
    preferences.Save();
    ::umask(before);
    for (const auto& entry : fs::directory_iterator(folder))
        EXPECT_EQ(entry.status().permissions(), fs::perms::owner_read | fs::perms::owner_write) << entry.path();
}

// A child saves without pause and notes each number once Save has returned; however it dies, at least the noted number
// is there, and the two values of one save belong together.
TEST_F(PreferencesTest, NoSavedValueIsLostWhenTheProcessIsKilled) {
    // Both processes see this memory after the fork, so the parent can read the child's last
    // number even after killing it.
    void* shared = ::mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    auto* saved = new (shared) std::atomic<int>(0);
    const int problemsBefore = Log::Problems();
    for (int round = 0; round < 100; ++round) {
        const int start = *saved;
        const pid_t child = ::fork();
        if (child == 0) {
            Preferences preferences(file);
            for (int i = start + 1;; ++i) {
                preferences.SetInt("number", i);
                preferences.SetString("text", std::string(i % 5000, 'x') + std::to_string(i));
                if (!preferences.Save())
                    ::_exit(1);
                *saved = i;
            }
        }
        // Ends with the first noted save or with the child's own end. The pause after it changes
        // with the round and stays below 3 milliseconds (round 50 gives 650 microseconds), so the
        // kills fall on different moments of a save.
        while (*saved == start && ::waitpid(child, nullptr, WNOHANG) == 0)
            ::usleep(100);
        ::usleep(round * 73 % 3000);
        ::kill(child, SIGKILL);
        ::waitpid(child, nullptr, 0);

        Preferences preferences(file);
        const int number = preferences.GetInt("number");
        ASSERT_GT(*saved, start) << "nothing was saved in round " << round;
        // The file may be ahead of the note, if the kill fell between the save and the note, but
        // never behind it. The next round counts on from the number found in the file.
        ASSERT_GE(number, *saved);
        ASSERT_EQ(preferences.GetString("text"), std::string(number % 5000, 'x') + std::to_string(number));
        *saved = number;
    }
    EXPECT_EQ(Log::Problems(), problemsBefore);
    ::munmap(shared, sizeof(int));
}

// What a file of 500 values still gives after something happened to it.
class DamagedPreferencesTest : public PreferencesTest {
protected:
    void Fill() const {
        Preferences preferences(file);
        for (int i = 0; i < 500; ++i)
            preferences.SetString("key" + std::to_string(i), std::string(100, 'v'));
    }
    // Opening for both reading and writing keeps the rest of the file; writing alone would
    // truncate it.
    void Overwrite(std::streamoff from, int length) const {
        std::fstream stream(file, std::ios::binary | std::ios::in | std::ios::out);
        stream.seekp(from);
        stream << std::string(length, '\xff');
    }
    // Opens the file afresh, so counting also sets off any rescue that is due.
    int CountKept() const { return CountKept(Preferences(file)); }
    static int CountKept(const Preferences& preferences) {
        int kept = 0;
        for (int i = 0; i < 500; ++i)
            kept += preferences.GetString("key" + std::to_string(i)) == std::string(100, 'v');
        return kept;
    }
    fs::path copy = folder / "preferences.db.before";
};

TEST_F(DamagedPreferencesTest, GivesWhatCanBeReadAndIsMovedAside) {
    Fill();
    // Without the copy only the damaged file itself can supply values, so some loss is allowed
    // here: up to 149 of the 500.
    fs::remove(copy);
    Overwrite(static_cast<std::streamoff>(fs::file_size(file) / 2), 4096);
    {
        Preferences preferences(file);
        EXPECT_GT(CountKept(preferences), 350);
        preferences.SetInt("after", 1);
        EXPECT_TRUE(preferences.Save());
    }
    EXPECT_GT(CountKept(), 350) << "what was rescued stays";
    const auto isAside = [](const auto& entry) { return entry.path().string().find(".damaged") != std::string::npos; };
    EXPECT_GE(std::count_if(fs::directory_iterator(folder), fs::directory_iterator(), isAside), 1);
}

TEST_F(DamagedPreferencesTest, TakesTheRestFromTheLastCopy) {
    // From an empty file to one that lacks only its last half percent. The copy makes up for
    // whatever was cut off, so all 500 are expected each time.
    for (const double share : {0.0, 0.01, 0.5, 0.995}) {
        fs::remove(file);
        Fill();
        fs::resize_file(file, static_cast<std::uintmax_t>(static_cast<double>(fs::file_size(file)) * share));
        const int before = Log::Problems();
        EXPECT_EQ(CountKept(), 500) << "cut to " << share;
        EXPECT_GT(Log::Problems(), before) << "it says so";
    }
    Overwrite(0, 100);
    EXPECT_EQ(CountKept(), 500);
    fs::remove(file);
    EXPECT_EQ(CountKept(), 500);
    {
        Preferences preferences(file);
        preferences.DeleteAll();
    }
    Overwrite(0, 100);
    EXPECT_EQ(CountKept(), 0) << "what was deleted doesn't come back";
}

TEST_F(DamagedPreferencesTest, FoldersMakeWay) {
    // The file itself, SQLite's write-ahead log and its shared index, and the copy. The folder put
    // in its place isn't empty, so a plain remove can't clear it.
    for (const char* ending : {"", "-wal", "-shm", ".before"}) {
        Fill();
        const fs::path taken = file.string() + ending;
        fs::remove(taken);
        fs::create_directories(taken / "inside");
        EXPECT_EQ(CountKept(), 500) << taken;
        Preferences preferences(file);
        preferences.SetString("since", ending);
        EXPECT_TRUE(preferences.Save()) << taken;
    }
}

TEST_F(DamagedPreferencesTest, FilesFromAReadOnlyPlaceAreWrittenAgain) {
    Fill();
    constexpr uid_t nobody = 65534; // the administrator may write everywhere
    for (const auto& path : {folder, file, copy}) {
        ASSERT_TRUE(::geteuid() != 0 || ::chown(path.c_str(), nobody, nobody) == 0);
        // The folder stays writable, so files that can't be changed can still be replaced by new
        // ones.
        if (path != folder)
            fs::permissions(path, fs::perms::owner_read);
    }
    // Runs in the child that EXPECT_EXIT starts, since giving up root this way can't be undone.
    const auto use = [&] {
        if (::geteuid() == 0 && ::setuid(nobody) != 0)
            return false;
        Preferences preferences(file);
        preferences.SetInt("new", 7);
        return CountKept(preferences) == 500 && preferences.Save();
    };
    EXPECT_EXIT(std::_Exit(use() ? 0 : 1), testing::ExitedWithCode(0), "");
}

TEST_F(DamagedPreferencesTest, AFullDiskLosesNothing) {
    Fill();
    Overwrite(static_cast<std::streamoff>(fs::file_size(file) / 2), 4096);
    const auto use = [&] {
        // Unless ignored, this signal would kill the process at the size limit; now the write
        // fails with an error. Only the soft limit is 0, so it can be raised again below.
        std::signal(SIGXFSZ, SIG_IGN);
        rlimit room{0, RLIM_INFINITY};
        ::setrlimit(RLIMIT_FSIZE, &room);
        Preferences preferences(file);
        preferences.SetInt("new", 7);
        // While nothing can be written, all 500 values must still be readable and Save must report
        // failure. The change stays in memory, and the same object saves it once there is room.
        const bool whole = CountKept(preferences) == 500 && !preferences.Save();
        room.rlim_cur = RLIM_INFINITY;
        ::setrlimit(RLIMIT_FSIZE, &room);
        return whole && preferences.Save();
    };
    EXPECT_EXIT(std::_Exit(use() ? 0 : 1), testing::ExitedWithCode(0), "were damaged");
    EXPECT_EQ(CountKept(), 500);
    EXPECT_EQ(Preferences(file).GetInt("new"), 7);
}

TEST_F(PreferencesTest, ATableOfALaterVersionIsReadAndWritten) {
    sqlite3* later = nullptr;
    ASSERT_EQ(sqlite3_open(file.c_str(), &later), SQLITE_OK);
    // This table has a third column. An insert that relied on there being only two would fail
    // here.
    sqlite3_exec(later,
                 "CREATE TABLE preferences(key TEXT PRIMARY KEY, value, changed INT);"
                 "INSERT INTO preferences VALUES('coins', 5, 1)",
                 nullptr, nullptr, nullptr);
    sqlite3_close(later);
    { Preferences(file).SetInt("new", 1); }
    EXPECT_EQ(Preferences(file).GetInt("coins"), 5);
    EXPECT_EQ(Preferences(file).GetInt("new"), 1);
}

TEST_F(PreferencesTest, AReadOnlyDiskIsReadAndTheProgramGoesOn) {
    { Preferences(file).SetInt("kept", 7); }
    constexpr uid_t nobody = 65534; // the administrator may write everywhere
    if (::geteuid() == 0) {
        ASSERT_EQ(::chown(folder.c_str(), nobody, nobody), 0);
        ASSERT_EQ(::chown(file.c_str(), nobody, nobody), 0);
    }
    fs::permissions(file, fs::perms::owner_read);
    // The folder is closed to writing as well, so no replacement file can be made: Save has to
    // fail, while the new value still counts in memory.
    fs::permissions(folder, fs::perms::owner_read | fs::perms::owner_exec);
    const auto use = [&] {
        if (::geteuid() == 0 && ::setuid(nobody) != 0)
            return false;
        Preferences preferences(file);
        const bool read = preferences.GetInt("kept") == 7;
        preferences.SetInt("kept", 8);
        return read && !preferences.Save() && preferences.GetInt("kept") == 8 && !WriteFile(folder / "other", "x");
    };
    EXPECT_EXIT(std::exit(use() ? 0 : 1), testing::ExitedWithCode(0), "changes last for this run only");
}

TEST_F(PreferencesTest, FilesAreReplacedWholeAndLeaveNothingBehind) {
    const fs::path target = folder / "below" / "file";
    EXPECT_TRUE(WriteFile(target, "old"));
    EXPECT_TRUE(WriteFile(target, std::string("n\0w", 3)));
    EXPECT_EQ(ReadFile(target), std::string("n\0w", 3));
    EXPECT_EQ(std::distance(fs::directory_iterator(folder / "below"), {}), 1);
    EXPECT_FALSE(ReadFile(folder / "missing"));
    // Opening this works, but reading from address 0 fails, so it covers an error that comes after
    // a successful open.
    EXPECT_FALSE(ReadFile("/proc/self/mem")) << "what the disk refuses to give";
}

TEST_F(PreferencesTest, TheDataFolderIsClosedToOthersAndAlwaysUsable) {
    DataFolder::Choose(folder / "data");
    EXPECT_EQ(fs::status(DataFolder::Persistent()).permissions(), fs::perms::owner_all);
    WriteFile(folder / "taken", "");
    // A file stands where the parent folder would have to be, so this path can't be created and
    // Persistent has to give a folder that works instead.
    DataFolder::Choose(folder / "taken" / "data");
    EXPECT_TRUE(WriteFile(DataFolder::Persistent() / "file", "x"));
    fs::remove_all(DataFolder::Persistent());
    DataFolder::Choose({});
}

}
