/*
 * Starts the social network's library, tells the game of the outcome by events, and watches the
 * log-in by polling. Awake leads to HandleStarted at once or through the library's answer. Update
 * compares the current log-in state with the last one seen and raises the events on which the
 * profile cache depends. LogIn and LogOut merely ask; their outcome shows up in Update.
 */
#include "game/services/device/social/FacebookManager.h"
#include "engine/phone/Phone.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/services/device/social/FacebookInitialization.h"
#include "game/services/device/social/FacebookSelfData.h"

namespace kivo {

KIVO_COMPONENT(FacebookManager)

void InstallSocialNetwork(Container& project) {
    if (Device::Current().platform == Platform::Windows)
        project.Bind<FacebookManagerDummy>().As<IFacebookManager>();
    else
        project.Bind<FacebookManager>().As<IFacebookManager, OutsideData>().OnNewObject().Eager();
    project.Bind<FacebookSelfData>().Eager();
    project.Bind<FacebookInitialization>().Eager();
}

void FacebookManager::Awake() {
    if (IsInitialized())
        HandleStarted();
    else
        Phone::Current().socialNetwork.Start({this, &FacebookManager::HandleStarted});
}

void FacebookManager::HandleStarted() {
    // The library's answer doesn't say how the start went, so its state decides which event goes
    // out.
    if (!IsInitialized()) {
        LogUtil::Log("Failed to initialize the Facebook SDK");
        return OnInitializationFail.RaiseGuarded("the social network's failure");
    }
    Phone::Current().socialNetwork.ActivateApp();
    OnInitialized.RaiseGuarded("the social network's start");
}

void FacebookManager::OnApplicationPause(bool paused) {
    // Coming back before the library has started needs nothing here, since HandleStarted makes the
    // same call.
    if (!paused && IsInitialized())
        Phone::Current().socialNetwork.ActivateApp();
}

bool FacebookManager::IsInitialized() const {
    return Phone::Current().socialNetwork.IsInitialized();
}

bool FacebookManager::IsLoggedIn() const {
    return Phone::Current().socialNetwork.IsLoggedIn(); // this library is never logged in without a token
}

void FacebookManager::LogIn() {
    if (TEST_DisableFacebookLogin || IsLoggedIn())
        return;
    loginRequested = true;
    Phone::Current().socialNetwork.LogIn({"gaming_profile", "gaming_user_picture"});
}

void FacebookManager::LogOut() {
    if (TEST_DisableFacebookLogin)
        return;
    logoutRequested = true;
    Phone::Current().socialNetwork.LogOut();
}

void FacebookManager::Update() {
    const bool loggedIn = IsLoggedIn();
    // wasLoggedIn starts as false, so a log-in kept from an earlier run counts as a change at the
    // first update. When nothing has changed, the method ends here.
    if (std::exchange(wasLoggedIn, loggedIn) == loggedIn)
        return;
    OnLoginStateChanged.RaiseGuarded("a change of the social log-in");
    if (!loggedIn)
        OnClearCaches.RaiseGuarded("a social log-out");
    (loggedIn ? loginRequested : logoutRequested) = false;
    LogUtil::Log("Facebook login status changed: {0}", loggedIn);
    if (const auto token = Phone::Current().socialNetwork.CurrentToken())
        LogUtil::Log("Facebook user: {0}", token->userId);
}

}
