/*
 * Binds the device services to the project, choosing implementations by platform. Callers ask for
 * interfaces such as IEmailAppOpener and needn't know which one they get. The social network and
 * version check have install functions of their own, called from here.
 */
#include "game/services/device/browser/BrowserShims.h"
#include "game/services/device/gates/DebugSwitches.h"
#include "game/services/device/gates/DeveloperAids.h"
#include "game/services/device/gates/OfficeIPChecker.h"
#include "game/services/device/links/DeepLinkSources.h"
#include "game/services/device/social/FacebookManager.h"
#include "game/services/device/system/AndroidSystem.h"
#include "game/services/device/system/KivoUrlOpener.h"
#include "game/services/device/tracking/AppTrackingTransparency.h"
#include "game/services/device/version/VersionCheck.h"

namespace kivo::install {

void Device(Container& project) {
    // The type needs its full name, because plain Device means this function here.
    const kivo::Device& device = kivo::Device::Current();
    const bool isIPhone = device.platform == Platform::iOS;
    // The editor is tested first, so it gets the dummy whatever platform it reports.
    if (device.isEditor)
        project.Bind<EmailAppOpener_Dummy>().As<IEmailAppOpener>();
    else if (isIPhone)
        project.Bind<EmailAppOpener_iOS>().As<IEmailAppOpener>();
    else
        project.Bind<EmailAppOpener_Android>().As<IEmailAppOpener>();
    // The editor has no case of its own here: it follows its platform, and everything but iOS gets
    // the Android opener.
    if (isIPhone)
        project.Bind<AppleAppStoreUrlOpener>().As<INativeAppStoreUrlOpener>();
    else
        project.Bind<AndroidAppStoreUrlOpener>().As<INativeAppStoreUrlOpener>();
    project.Bind<OfficeIPChecker>().Eager();
    DeepLinkDependencyBinder::BindToContainer(project);
    // Tests for Android itself, unlike the choices above, where Android is simply what remains.
    if (device.platform == Platform::Android) {
        project.Bind<KivoAnrShieldInitializer>().OnNewObject().Eager();
        project.Bind<ApplicationQuitAndroidHelper>().OnNewObject().Eager();
    }
    project.Bind<AlwaysAllowedAppTrackingTransparency>().As<IAppTrackingTransparency>().Eager();
    project.Bind<AppTrackingTransparencyAppLaunchPrompt>().Eager();
    project.Bind<WebGLExternalAPIHandler>().OnNewObject().Eager();

    InstallSocialNetwork(project);
    InstallVersionCheck(project);
    project.Bind<DebugPrefsOptions>();
    project.Bind<SetServerConnectionSettingsForDevelopers>().Eager();
}

}
