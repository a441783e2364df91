/*
 * Looks after the landscape lock, the shield against Android's unresponsive-app check, and the end
 * of the process. The shield's initializer reads the remote values at the start, after their fetch
 * and whenever the game regains focus, and hands them to thin wrappers round the phone's plug-in.
 */
#include "game/services/device/system/AndroidSystem.h"

#include "engine/core/World.h"
#include "engine/phone/Phone.h"
#include "game/foundation/configuration/FirebaseInitializer.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(KivoAnrShieldInitializer)
KIVO_COMPONENT(ApplicationQuitAndroidHelper)

void OrientationUtils::LockOrientationToCurrentLandscape() {
    ScreenOrientation& orientation = Device::Current().orientation;
    // LandscapeLeft stays as it is; any other value, AutoRotation included, becomes
    // LandscapeRight.
    if (orientation != ScreenOrientation::LandscapeLeft)
        orientation = ScreenOrientation::LandscapeRight;
    LogUtil::Log("Locking the orientation to {0}.", orientation);
}

void OrientationUtils::RestoreAutoRotationLandscape() {
    LogUtil::Log("Restoring auto rotation to Lanscape Left/Right orientation.");
    Device::Current().orientation = ScreenOrientation::AutoRotation;
}

void KivoAnrShieldAndroid::EnableANRShield() {
    Phone::Current().anrShield.Enable();
}

void KivoAnrShieldAndroid::DisableANRShield() {
    Phone::Current().anrShield.Disable();
}

void KivoAnrShieldAndroid::SetANRShieldChances(float shieldReactivenessChances) {
    Phone::Current().anrShield.SetChances(shieldReactivenessChances);
}

void KivoAnrShieldAndroid::DisableANRShieldAfterTime(TimeSpan delay) {
    Phone::Current().anrShield.DisableAfter(static_cast<std::int64_t>(delay.TotalMilliseconds()));
}

void KivoAnrShieldAndroid::TEST_TriggerANROnPurpose() {
    AnrShield::BlockOnPurpose();
}

void KivoAnrShieldInitializer::ConfigureANRShield() {
    // Both defaults mean off, so the shield rests until the remote values ask for it. Chances of
    // 0.5 without AnrShieldActive still disable it; with the flag, the chances are set before the
    // shield goes on.
    const float chances = FirebaseRemote::Float("AnrShieldReactionChances", 0);
    if (chances <= 0 || !FirebaseRemote::Bool("AnrShieldActive", false))
        return KivoAnrShieldAndroid::DisableANRShield();
    KivoAnrShieldAndroid::SetANRShieldChances(chances);
    KivoAnrShieldAndroid::EnableANRShield();
}

void KivoAnrShieldInitializer::Inject(Container& c) {
    c(firebaseInitializer);
}

void KivoAnrShieldInitializer::Start() {
    // The first call uses the values at hand, the second one those that the fetch has brought.
    ConfigureANRShield();
    firebaseInitializer->RunAfterRemoteConfigFetched({this, ConfigureANRShield});
}

// Losing focus starts a delay of 3 minutes, handed to the plug-in as 180000 milliseconds;
// regaining it applies the remote values again.
void KivoAnrShieldInitializer::OnApplicationFocus(bool focused) {
    if (focused)
        ConfigureANRShield();
    else
        KivoAnrShieldAndroid::DisableANRShieldAfterTime(TimeSpan::FromMinutes(3));
}

void ApplicationQuitAndroidHelper::OnDestroy() {
    World::Current().RequestQuit();
}

}
