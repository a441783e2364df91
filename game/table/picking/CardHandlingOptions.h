#pragma once

namespace kivo {

// How cards follow the finger. Testers may change it.
struct CardHandlingOptions {
    bool MoveCardsWithNoLerp = true; // a held card is exactly under the finger
    bool DoubleTapToDiscard = true;
    bool GrabCardsInstantly = true; // without a dead zone at first
    static inline bool HapticPick = true, HapticRelease = false;
};

}
