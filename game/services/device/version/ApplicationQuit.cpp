/*
 * Saves both preference stores and only then asks the world to quit, so that values set during the
 * run are handed to storage before shutdown begins.
 */
#include "game/services/device/version/ApplicationQuit.h"
#include "engine/core/World.h"
#include "engine/phone/Device.h"
#include "engine/storage/Preferences.h"
#include "game/foundation/configuration/MonkeyTester.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"

namespace kivo {

void ApplicationQuit::Quit() {
    if (MonkeyTester::MonkeyTesterActive || Device::Current().platform == Platform::Browser)
        return;
    KivoPlayerPrefs::Save();
    Preferences::Program().Save();
    World::Current().RequestQuit();
}

}
