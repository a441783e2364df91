#include "engine/storage/Preferences.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/storage/DataFolder.h"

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
            Prepare("INSERT OR REPLACE INTO preferences VALUES(?1, ?2)", put) &&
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

Preferences& Preferences::Program() {
    static Preferences program(DataFolder::Persistent() / "preferences.db");
    return program;
}

Preferences::Preferences(fs::path path)
    : file(std::move(path))
    , database(std::make_unique<Database>()) {
    std::error_code ignored;
    fs::create_directories(file.parent_path(), ignored);

    int result = database->Open(file);
    if (result == SQLITE_OK)
        result = database->Read("SELECT key, value FROM preferences", values);
    if (result == SQLITE_OK)
        return;
    if (IsDamage(result)) {
        Values behind; // what lies behind the damaged place is reached from the other end
        if (database->handle)
            database->Read("SELECT key, value FROM preferences ORDER BY rowid DESC", behind);
        values.merge(behind);
        StartAnew();
        Commit();
        return;
    }
    Log::Warning("Preferences can't be written (" + database->Problem() +
                 "); changes last for this run only: " + file.string());
    if (database->OpenReadOnly(file))
        database->Read("SELECT key, value FROM preferences", values);
    database->Close();
}

Preferences::~Preferences() {
    if (database->handle)
        Save();
}

void Preferences::StartAnew() {
    database->Close();
    const std::string aside = file.string() + ".damaged-" + std::to_string(Time::UtcTicks());
    std::error_code problem;
    fs::rename(file, aside, problem);
    for (const char* companion : {"-wal", "-shm"}) {
        std::error_code ignored;
        fs::rename(file.string() + companion, aside + companion, ignored);
    }
    Log::Error("The preferences were damaged. " + std::to_string(values.size()) +
               " values are known and stay; the damaged file is now " + aside);
    if (!problem && database->Open(file) != SQLITE_OK)
        database->Close();
    unsaved = values;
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

bool Preferences::Save() {
    if (unsaved.empty() && !clearFirst)
        return true;
    if (!database->handle)
        return false; // said when it was opened
    int result = Commit();
    if (IsDamage(result)) {
        StartAnew();
        result = database->handle ? Commit() : SQLITE_CANTOPEN;
    }
    return result == SQLITE_OK;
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
    unsaved.clear();
    clearFirst = false;
    return SQLITE_OK;
}

}
