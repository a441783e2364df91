/*
 * Keeps the debug switches as a part of the current World, and the developers' options in
 * KivoPlayerPrefs on debug builds or in a plain member otherwise.
 */
#include "game/services/device/gates/DebugSwitches.h"

#include "engine/core/World.h"
#include "engine/phone/Device.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"

namespace kivo {

DebugSwitches& DebugSwitches::Current() {
    return World::Current().Part<DebugSwitches>();
}

bool DebugPrefsOptions::Switch::Get() const {
    return Device::Current().isDebugBuild ? KivoPlayerPrefs::GetBool(key) : inMemory;
}

void DebugPrefsOptions::Switch::Set(bool on) {
    if (Device::Current().isDebugBuild)
        KivoPlayerPrefs::SetBool(key, on);
    else
        inMemory = on;
}

}
