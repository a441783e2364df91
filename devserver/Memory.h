#pragma once
#include "devserver/World.h"

struct sqlite3;

namespace kivo::devserver {

// The world in a file: whatever is KIVO_KEPT, of the server and of each player. It is written between two actions of
// the server, whole or not at all, so a kill never leaves half of a change.
class Memory {
public:
    Memory(World& world, const std::string& file); // reads it; throws when it can't be used
    ~Memory();                                     // writes once more

    void Save(); // what has changed; throws when it can't, and the world knows

private:
    void Load();
    void Write();
    void SaveRegularly();
    void Run(const char* statement);

    World& world;
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> database;
    std::map<std::pair<std::string, std::string>, std::size_t> written; // by owner and name: the value's hash
    Timer saving;
};

}
