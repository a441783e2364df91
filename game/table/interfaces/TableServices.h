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

}
