/*
 * Keeps the shield's settings as plain values; switching it on or off also drops a planned
 * disabling.
 */
#include "engine/phone/AnrShield.h"

#include <chrono>
#include <thread>

namespace kivo {

void AnrShield::Enable() {
    isEnabled = true;
    disableAfterMilliseconds = 0;
}

void AnrShield::Disable() {
    isEnabled = false;
    disableAfterMilliseconds = 0;
}

void AnrShield::BlockOnPurpose() {
    std::this_thread::sleep_for(std::chrono::seconds(6));
}

}
