#pragma once
#include <cstdint>

namespace kivo {

// Android's plug-in against "the application isn't responding". A desktop needs none; what it is told is kept to see.
struct AnrShield {
    bool isEnabled = false;
    float reactionChances = 0;
    std::int64_t disableAfterMilliseconds = 0; // 0: nothing is planned

    void Enable();
    void Disable();
    void SetChances(float chances) { reactionChances = chances; }
    void DisableAfter(std::int64_t milliseconds) { disableAfterMilliseconds = milliseconds; }
    static void BlockOnPurpose(); // the main thread stands still for some seconds
};

}
