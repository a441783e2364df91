#pragma once
#include "engine/core/Callback.h"

namespace kivo {

// What the first turns of a round allow; one for each scene.
class GameStateTracker {
public:
    bool CanPickCardFromDiscardPile = true;

    bool PassEnabled() const { return passEnabled; }
    void SetPassEnabled(bool value) {
        passEnabled = value;
        PassStateChanged.RaiseGuarded("pass state", value);
    }
    Event<bool> PassStateChanged; // also when it stays what it was

private:
    bool passEnabled = true;
};

}
