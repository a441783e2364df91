#include "engine/storage/Preferences.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Files.h"

#include <cmath>
#include <fcntl.h>
#include <limits>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

namespace kivo {

namespace fs = std::filesystem;

// One table of keys and values, written ahead into a log beside the file: a save is one short append, and what it
// wrote belongs to the operating system when it returns.
struct Preferences::Database {
    sqlite3* handle = nullptr;
    sqlite3_stmt *put = nullptr, *remove = nullptr;

    ~Database() { Close(); }

    void Close() {
        sqlite3_finalize(std::exchange(put, nullptr));
        sqlite3_finalize(std::exchange(remove, nullptr));
        sqlite3_close(std::exchange(handle, nullptr));
    }

    bool Run(const char* command) { return sqlite3_exec(handle, command, nullptr, nullptr, nullptr) == SQLITE_OK; }

    std::string Problem() const { return handle ? sqlite3_errmsg(handle) : "not open"; }

    // Answers SQLite's own result code, extended codes reduced to their kind.
    int Open(const fs::path& file) {
        Close();
        // Made here, not by the library, so that no moment exists in which others could read it.
        const int descriptor = ::open(file.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
        if (descriptor >= 0) {
            ::fchmod(descriptor, 0600);
            ::close(descriptor);
        }
        const int opened = sqlite3_open_v2(file.c_str(), &handle, SQLITE_OPEN_READWRITE, nullptr);
        if (opened != SQLITE_OK)
            return opened & 0xff;
        sqlite3_busy_timeout(handle, 2000);
        const bool ready = Run("PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL;"
                               "CREATE TABLE IF NOT EXISTS preferences(key TEXT PRIMARY KEY, value)") &&
            Prepare("INSERT OR REPLACE INTO preferences(key, value) VALUES(?1, ?2)", put) &&
            Prepare("DELETE FROM preferences WHERE key = ?1", remove);
        return ready ? SQLITE_OK : sqlite3_errcode(handle) & 0xff;
    }

    // A disk that can't be written may still be read; then nothing can be saved.
    bool OpenReadOnly(const fs::path& file) {
        Close();
        std::string address = "file:";
        for (const char c : file.string())
            if (c == '?' || c == '#' || c == '%')
                address += c == '?' ? "%3f" : c == '#' ? "%23" : "%25";
            else
                address += c;
        return sqlite3_open_v2((address + "?immutable=1").c_str(), &handle, SQLITE_OPEN_READONLY | SQLITE_OPEN_URI,
                               nullptr) == SQLITE_OK;
    }

    bool Prepare(const char* command, sqlite3_stmt*& statement) {
        return sqlite3_prepare_v3(handle, command, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr) == SQLITE_OK;
    }

    // Reads rows until the end or the first damaged place.
    int Read(const char* query, Values& into) {
        sqlite3_stmt* rows = nullptr;
        int result = sqlite3_prepare_v2(handle, query, -1, &rows, nullptr);
        while (result == SQLITE_OK || result == SQLITE_ROW) {
            result = sqlite3_step(rows);
            if (result != SQLITE_ROW)
                break;
            std::string key = TextOf(rows, 0);
            switch (sqlite3_column_type(rows, 1)) {
            case SQLITE_INTEGER:
                into.insert_or_assign(std::move(key), sqlite3_column_int(rows, 1));
                break;
            case SQLITE_FLOAT:
                into.insert_or_assign(std::move(key), static_cast<float>(sqlite3_column_double(rows, 1)));
                break;
            case SQLITE_NULL: // how the library keeps what is not a number
                into.insert_or_assign(std::move(key), std::numeric_limits<float>::quiet_NaN());
                break;
            default:
                into.insert_or_assign(std::move(key), TextOf(rows, 1));
            }
        }
        sqlite3_finalize(rows);
        return result == SQLITE_DONE ? SQLITE_OK : result & 0xff;
    }

    // Everything up to a damaged place, and what lies behind it, from the other end.
    int ReadAll(Values& into) {
        Run("PRAGMA writable_schema=ON"); // reads on where the file ends too early
        const int result = Read("SELECT key, value FROM preferences", into);
        if (result != SQLITE_OK) {
            Values behind;
            Read("SELECT key, value FROM preferences ORDER BY rowid DESC", behind);
            into.merge(behind);
        }
        return result;
    }

    static std::string TextOf(sqlite3_stmt* row, int column) {
        const void* bytes = sqlite3_column_blob(row, column);
        return bytes ? std::string(static_cast<const char*>(bytes), sqlite3_column_bytes(row, column)) : std::string();
    }

    bool Write(const std::string& key, const Value& value) {
        sqlite3_stmt* statement = std::holds_alternative<std::monostate>(value) ? remove : put;
        sqlite3_bind_text(statement, 1, key.data(), static_cast<int>(key.size()), SQLITE_STATIC);
        if (const int* number = std::get_if<int>(&value))
            sqlite3_bind_int(statement, 2, *number);
        else if (const float* fraction = std::get_if<float>(&value))
            sqlite3_bind_double(statement, 2, *fraction);
        else if (const std::string* text = std::get_if<std::string>(&value))
            sqlite3_bind_text(statement, 2, text->data(), static_cast<int>(text->size()), SQLITE_STATIC);
        const bool done = sqlite3_step(statement) == SQLITE_DONE;
        sqlite3_reset(statement);
        sqlite3_clear_bindings(statement);
        return done;
    }
};

static bool IsDamage(int result) {
    return result == SQLITE_CORRUPT || result == SQLITE_NOTADB;
}

static fs::path Beside(const fs::path& file, std::string_view ending) {
    return file.string() + std::string(ending);
}

// Another run may have died before its log was folded in; the two belong to their file.
static constexpr const char* companions[] = {"-wal", "-shm"};

// The file as it was when the program last started or ended, should it ever be damaged.
static constexpr const char* copyEnding = ".before";

Preferences& Preferences::Program() {
    static Preferences program(DataFolder::Persistent() / "preferences.db");
    return program;
}

Preferences::Preferences(fs::path path)
    : file(std::move(path))
    , database(std::make_unique<Database>()) {
    std::error_code ignored;
    fs::create_directories(file.parent_path(), ignored);
    if (!Open())
        Log::Warning("Preferences can't be written (" + problem +
                     "); until they can, changes last for this run only: " + file.string());
}

Preferences::~Preferences() {
    Save();
    std::error_code unclear;
    if (database->handle && isCopyOld && fs::exists(file, unclear)) // whoever deleted the file wants no copy either
        KeepCopy();
}

static bool IsEmptyOrGone(const fs::path& file) {
    std::error_code missing;
    return fs::file_size(file, missing) == 0 || missing;
}

// Folders make way where a file belongs, and files that were copied from somewhere read-only become ours again.
static void ClearTheWay(const fs::path& file) {
    std::error_code unclear;
    if (fs::is_regular_file(file, unclear))
        ::chmod(file.c_str(), 0600);
    if (!fs::is_directory(fs::symlink_status(file, unclear)))
        return;
    const fs::path aside = Beside(file, ".damaged-" + std::to_string(Time::UtcTicks()));
    fs::rename(file, aside, unclear);
    if (!unclear)
        Log::Warning("A folder stood where " + file.string() + " belongs; it is now " + aside.string());
}

// The library would read the missing end of a page as zeros. Answers whether nothing is left.
static bool CutTornPage(const fs::path& file) {
    constexpr std::uintmax_t page = 4096;
    std::error_code problem;
    const std::uintmax_t size = fs::file_size(file, problem);
    if (problem || size % page == 0)
        return false;
    fs::resize_file(file, size - size % page, problem);
    return size < page;
}

// Answers whether the file can be written. Either way everything that it holds is known afterwards.
bool Preferences::Open() {
    ClearTheWay(file);
    for (const char* ending : {companions[0], companions[1], copyEnding})
        ClearTheWay(Beside(file, ending));
    std::error_code unclear;
    const bool wasLost = CutTornPage(file) || (IsEmptyOrGone(file) && fs::exists(Beside(file, copyEnding), unclear));
    Values stored;
    int result = wasLost ? SQLITE_CORRUPT : database->Open(file);
    if (result == SQLITE_OK)
        result = database->Read("SELECT key, value FROM preferences", stored);
    if (result == SQLITE_OK) {
        Adopt(std::move(stored));
        KeepCopy();
        return true;
    }
    const bool isDamaged = IsDamage(result) || result == SQLITE_ERROR; // the latter: a table of another shape
    problem = database->Problem();
    if ((database->handle && isDamaged) || database->OpenReadOnly(file))
        result = database->ReadAll(stored);
    const std::size_t whole = stored.size();
    if (result != SQLITE_OK && database->OpenReadOnly(Beside(file, copyEnding))) {
        Values before;
        database->ReadAll(before);
        stored.merge(before);
    }
    database->Close();
    const std::size_t fromCopy = stored.size() - whole;
    Adopt(std::move(stored));
    return isDamaged && StartAnew(fromCopy);
}

// What changed in this run goes before what is stored.
void Preferences::Adopt(Values stored) {
    if (clearFirst)
        return;
    for (auto& [key, value] : stored)
        if (!unsaved.contains(key))
            values.insert_or_assign(key, std::move(value));
}

void Preferences::KeepCopy() {
    isCopyOld = false;
    sqlite3_int64 size = 0;
    unsigned char* bytes = values.empty() ? nullptr : sqlite3_serialize(database->handle, "main", &size, 0);
    if (bytes)
        WriteFile(Beside(file, copyEnding), {reinterpret_cast<const char*>(bytes), static_cast<std::size_t>(size)});
    sqlite3_free(bytes);
}

// The damaged file stays where it is until the new one is whole.
bool Preferences::StartAnew(std::size_t fromCopy) {
    std::error_code ignored;
    const fs::path fresh = Beside(file, ".new");
    fs::remove(fresh, ignored);
    for (const char* companion : companions)
        fs::remove(Beside(fresh, companion), ignored);
    unsaved = values;
    clearFirst = true; // these are all, whatever an old file says
    const bool written = database->Open(fresh) == SQLITE_OK && Commit() == SQLITE_OK;
    database->Close();
    if (!written) {
        fs::remove(fresh, ignored);
        return false;
    }
    const fs::path aside = Beside(file, ".damaged-" + std::to_string(Time::UtcTicks()));
    const bool wasThere = fs::exists(file, ignored);
    fs::rename(file, aside, ignored);
    for (const char* companion : companions)
        fs::rename(Beside(file, companion), Beside(aside, companion), ignored);
    fs::rename(fresh, file, ignored);
    Log::Error("The preferences were " + std::string(wasThere ? "damaged" : "gone") + ". " +
               std::to_string(values.size()) + " values are known and stay, " + std::to_string(fromCopy) +
               " of them from the copy of an earlier run" +
               (wasThere ? "; the damaged file is now " + aside.string() : ""));
    if (database->Open(file) != SQLITE_OK) {
        database->Close(); // the next Save tries again
        return false;
    }
    KeepCopy();
    return true;
}

std::string Preferences::GetString(std::string_view key, std::string_view fallback) const {
    const auto found = values.find(key);
    const std::string* text = found == values.end() ? nullptr : std::get_if<std::string>(&found->second);
    return text ? *text : std::string(fallback);
}

void Preferences::Set(std::string_view key, Value value) {
    const auto found = values.find(key);
    if (found != values.end() && found->second == value)
        return;
    unsaved.insert_or_assign(std::string(key), value);
    if (found != values.end())
        found->second = std::move(value);
    else
        values.emplace(key, std::move(value));
}

void Preferences::DeleteKey(std::string_view key) {
    const auto found = values.find(key);
    if (found == values.end())
        return;
    values.erase(found);
    unsaved.insert_or_assign(std::string(key), std::monostate());
}

void Preferences::DeleteAll() {
    values.clear();
    unsaved.clear();
    clearFirst = true;
}

void Preferences::Refresh() {
    Values stored;
    if (database->handle && database->Read("SELECT key, value FROM preferences", stored) == SQLITE_OK)
        Adopt(std::move(stored));
}

bool Preferences::Save() {
    if (unsaved.empty() && !clearFirst)
        return true;
    if (!database->handle && !Open()) // the disk may have room again
        return false;
    const int result = Commit();
    return IsDamage(result) ? StartAnew(0) : result == SQLITE_OK;
}

int Preferences::Commit() {
    bool done = database->Run("BEGIN IMMEDIATE") && (!clearFirst || database->Run("DELETE FROM preferences"));
    for (auto entry = unsaved.begin(); done && entry != unsaved.end(); ++entry)
        done = database->Write(entry->first, entry->second);
    if (!done || !database->Run("COMMIT")) {
        const int reason = sqlite3_errcode(database->handle) & 0xff;
        Log::Error("Saving the preferences failed: " + database->Problem());
        database->Run("ROLLBACK");
        return reason;
    }
    if (std::exchange(clearFirst, false)) {
        std::error_code ignored;
        fs::remove(Beside(file, copyEnding), ignored); // gone is gone
    }
    unsaved.clear();
    isCopyOld = true;
    return SQLITE_OK;
}

}
