/*
 * Puts input state right after a change of scene. Each fixer subscribes to Scenes::Changed in its
 * Initialize and hears nothing before that; one picks the current EventSystem, the other puts away
 * an open keyboard.
 */
#include "game/ui/input/SceneChangeFixers.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/phone/Device.h"
#include "engine/phone/ScreenKeyboard.h"
#include "engine/ui/EventSystem.h"
#include "game/ui/input/KivoStandaloneInputModule.h"

namespace kivo {

KIVO_COMPONENT(KivoStandaloneInputModule)

void EventSystemFixer::Initialize() {
    Scenes::Changed().Subscribe(this, &EventSystemFixer::OnActiveSceneChange);
}

void EventSystemFixer::OnActiveSceneChange() {
    // If the world has no EventSystem, the current one is left as it is.
    if (const Ref<EventSystem> first = World::Current().Find<EventSystem>())
        first->MakeCurrent();
}

void MobileKeyboardSceneChangeFixer::Initialize() {
    Scenes::Changed().Subscribe(this, &MobileKeyboardSceneChangeFixer::OnSceneChange);
}

void MobileKeyboardSceneChangeFixer::OnSceneChange() {
    // The keyboard is hidden only on mobile platforms; elsewhere it is left alone.
    if (const auto keyboard = ScreenKeyboard::Visible(); keyboard && Device::Current().IsMobilePlatform())
        keyboard->Hide();
}

}
