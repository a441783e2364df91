/*
 * Handles the request for permission to track: at launch it waits for the remote values, then asks
 * if both they and the system allow it.
 */
#include "game/services/device/tracking/AppTrackingTransparency.h"

#include "game/foundation/configuration/FirebaseInitializer.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

void AlwaysAllowedAppTrackingTransparency::RequestPermission() {
    LogUtil::LogError("No support of permissions for this platform yet.");
}

void AppTrackingTransparencyAppLaunchPrompt::Inject(Container& c) {
    c(_appTrackingTransparency, _firebaseInitializer);
}

void AppTrackingTransparencyAppLaunchPrompt::Initialize() {
    _firebaseInitializer->RunAfterRemoteConfigFetched(
        {this, [this] {
             // The default is false, so nothing is asked without the remote value.
             // CanRequestPermission keeps the always-allowed variant from logging its error.
             if (FirebaseRemote::Bool("RequestATTInstantlyUponAppLaunch", false) &&
                 _appTrackingTransparency->CanRequestPermission())
                 _appTrackingTransparency->RequestPermission();
         }});
}

}
