#pragma once
#include "tests/play/player/Player.h"

namespace kivo::play {

// Looks for tokens, receipts and log-in codes where none may stand. It overhears the server's log as long as it lives.
class Secrets {
public:
    Secrets();
    ~Secrets();

    void Watch(Player& player);                          // lets the game log every message that it sends and gets
    void HandOutEveryKind(Player& player, Venue& venue); // a purchase, a ticket and a mailed link
    void ExpectNoneInTheClear(Player& player) const;
    const std::string& ServerLog() const { return serverLog; }

private:
    std::FILE* terminal = stderr;
    std::string serverLog;
    std::map<std::string, std::string> known; // by what they are
};

}
