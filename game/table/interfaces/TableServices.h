#pragma once
#include "game/foundation/device/HapticFeedback.h"

#include <optional>
#include <string>

// What the table takes from features around it. All are optional: without one the table does without.
namespace kivo {

// Is the game that is played now one in which only gin ends a round?
class IJustGinMode {
public:
    virtual ~IJustGinMode() = default;
    virtual bool IsPlayingJustGinGameNow() const = 0;
};

// Switches of the debug console, as they stand unless somebody changes them.
struct CardHandlingOptions {
    bool MoveCardsWithNoLerp = true; // a held card is exactly under the finger
    bool DoubleTapToDiscard = true;
    bool GrabCardsInstantly = true; // without a dead zone at first
    static inline bool HapticPick = true, HapticRelease = false;
};

// The rooms as the server lists them; of several with one id the first counts.
class IRoomCatalogue {
public:
    virtual ~IRoomCatalogue() = default;
    virtual std::optional<int> BetRoomGroup(const std::string& roomId) const = 0;
    virtual std::optional<int> ArenaRoomGroup(const std::string& roomId) const = 0;
    virtual std::optional<int> TournamentRank(const std::string& roomId) const = 0;
    virtual std::string TournamentBoardId(int rank) const = 0; // empty for a rank without a board
};

}
