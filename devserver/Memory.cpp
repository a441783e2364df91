/*
 * Keeps the world's values in one SQLite table, with a row for each pair of owner and name. The
 * constructor opens the file and reads the rows back into the world; from then on Save runs on a
 * timer and whenever world.save is called. Save packs the kept values anew, compares their hashes
 * with those in written, and stores the ones that differ in one transaction. A failure sets
 * world.isForgetful, on which Client::Check refuses calls to the main server.
 */
#include "devserver/Memory.h"

#include <sqlite3.h>

namespace kivo::devserver {

namespace {

constexpr double saveEvery = 0.5;
constexpr char theWorld[] = "", account[] = "Account";

class Statement {
public:
    Statement(sqlite3* database, const char* text)
        : database(database) {
        Check(sqlite3_prepare_v2(database, text, -1, &statement, nullptr));
    }
    ~Statement() { sqlite3_finalize(statement); }

    // SQLite doesn't copy SQLITE_STATIC values, so their bytes must live until the step is done.
    // Places count from 1.
    void RunWith(std::initializer_list<std::string_view> values) {
        int place = 0;
        for (const std::string_view value : values)
            sqlite3_bind_blob64(statement, ++place, value.data(), value.size(), SQLITE_STATIC);
        Next();
        sqlite3_reset(statement);
    }
    bool Next() { return Check(sqlite3_step(statement)) == SQLITE_ROW; }
    std::string Column(int place) const {
        const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, place));
        return bytes ? std::string(bytes, sqlite3_column_bytes(statement, place)) : "";
    }

private:
    int Check(int result) const {
        if (result == SQLITE_OK || result == SQLITE_ROW || result == SQLITE_DONE)
            return result;
        const char* file = sqlite3_db_filename(database, "main");
        throw std::runtime_error("the world's file " + std::string(file ? file : "") + ": " + sqlite3_errmsg(database));
    }

    sqlite3* database;
    sqlite3_stmt* statement = nullptr;
};

}

Memory::Memory(World& world, const std::string& file)
    : world(world)
    , database(nullptr, sqlite3_close) {
    sqlite3* opened = nullptr;
    sqlite3_open(file.c_str(), &opened);
    // SQLite hands out a handle even when opening fails, so it gets its owner before anything can
    // throw.
    database.reset(opened);
    Run("PRAGMA locking_mode = EXCLUSIVE"); // two servers would undo each other's changes
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = NORMAL");
    Run("CREATE TABLE IF NOT EXISTS kept (owner, name, value, PRIMARY KEY (owner, name))");
    std::error_code ignored; // it holds the players' tokens
    for (const char* ending : {"", "-wal"})
        std::filesystem::permissions(file + ending, std::filesystem::perms(0600), ignored);
    Load();
    world.save = [this] { Save(); };
    saving = world.schedule.After(saveEvery, [this] { SaveRegularly(); });
}

Memory::~Memory() {
    // This starts the timer once more, but saving is destroyed right afterwards, which cancels it.
    SaveRegularly();
}

void Memory::Run(const char* statement) {
    Statement(database.get(), statement).Next();
}

void Memory::Load() {
    // Rows come in the order of their first insertion, which an update keeps. So the account row
    // makes the player before the rows that belong to it look for one.
    Statement rows(database.get(), "SELECT owner, name, value FROM kept ORDER BY rowid");
    while (rows.Next()) {
        const std::string owner = rows.Column(0), name = rows.Column(1), value = rows.Column(2);
        // Lets the first save skip what hasn't changed since it was stored.
        written[{owner, name}] = std::hash<std::string>()(value);
        if (name == account)
            kept::Unpack(value, world.NewPlayer(""));
        else if (owner == theWorld)
            world.Remember(name, value);
        else if (Player* player = world.FindPlayer(owner))
            player->Remember(name, value);
    }
}

void Memory::Save() {
    try {
        Write();
        world.isForgetful = false;
    } catch (const std::exception& problem) { // the next attempt writes this change too
        if (!std::exchange(world.isForgetful, true))
            World::Log(std::string(problem.what()) + ". Until it can be written, no call is answered");
        throw;
    }
}

void Memory::Write() {
    std::map<std::pair<std::string, std::string>, std::string> changed;
    // The map sorts a player's rows by name, where ABTest would come before Account; stored in
    // that order, it would find no player in Load.
    std::vector<decltype(changed)::iterator> inOrder; // an account before what belongs to it
    const auto note = [&](const std::string& owner, std::string_view name, std::string value) {
        const std::pair key(owner, std::string(name));
        const auto found = written.find(key);
        if (found == written.end() || found->second != std::hash<std::string>()(value))
            inOrder.push_back(changed.emplace(key, std::move(value)).first);
    };
    world.ForEachKept([&](std::string_view name, std::string value) { note(theWorld, name, std::move(value)); });
    for (const auto& player : world.Players()) {
        note(player->Id(), account, kept::Pack(*player));
        player->ForEachKept(
            [&](std::string_view name, std::string value) { note(player->Id(), name, std::move(value)); });
    }
    if (changed.empty())
        return;

    Run("BEGIN");
    try {
        Statement write(database.get(), "INSERT INTO kept VALUES (?1, ?2, ?3) ON CONFLICT DO UPDATE SET value = ?3");
        for (const auto& row : inOrder)
            write.RunWith({row->first.first, row->first.second, row->second});
        Run("COMMIT");
    } catch (...) {
        // Not through Run, which could throw and hide the first problem.
        sqlite3_exec(database.get(), "ROLLBACK", nullptr, nullptr, nullptr);
        throw;
    }
    // Only after the commit: when that fails, the old hashes make the same rows differ again at
    // the next attempt.
    for (const auto& [key, value] : changed)
        written[key] = std::hash<std::string>()(value);
}

void Memory::SaveRegularly() {
    try {
        Save();
    } catch (const std::exception&) { // the log has it
    }
    saving = world.schedule.After(saveEvery, [this] { SaveRegularly(); });
}

}
