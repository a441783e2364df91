#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "engine/phone/Device.h"

namespace kivo {

class FirebaseInitializer;

struct AndroidBuild {
    static int SDKInt() { return Device::Current().androidApiLevel; }
};

struct OrientationUtils {
    static void LockOrientationToCurrentLandscape();
    static void RestoreAutoRotationLandscape();
};

// The plug-in that keeps Android from calling the game unresponsive.
struct KivoAnrShieldAndroid {
    static void EnableANRShield();
    static void DisableANRShield();
    static void SetANRShieldChances(float shieldReactivenessChances);
    static void DisableANRShieldAfterTime(TimeSpan delay);
    static void TEST_TriggerANROnPurpose();
};

// Sets the shield as the remote values say, and lets it rest while the game is in the background.
class KivoAnrShieldInitializer : public Component {
public:
    static void ConfigureANRShield();

    void Inject(Container& c) override;
    void Start() override;
    void OnApplicationFocus(bool focused) override;
    void OnDestroy() override { KivoAnrShieldAndroid::DisableANRShield(); }

private:
    FirebaseInitializer* firebaseInitializer = nullptr;
};

// Android keeps the process of a closed game for later. This one ends with its services, and starts afresh.
class ApplicationQuitAndroidHelper : public Component {
public:
    void OnDestroy() override;
};

}
