/*
 * Keeps the menu in step with the log-in. Three of the classes load "Authentication" again: when
 * the log-in is lost, when the program has been away too long, and when another user is logged in.
 * The fourth stays in the scene and passes changed data from the server to the stores.
 */
#include "game/features/login/scene/LoginWatchers.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/FeatureAuthStateRepStorage.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/AuthenticationManager.h"
#include "protocol/clients/UserService.h"

namespace kivo {

KIVO_COMPONENT(MainMenuAuthenticationHandler)
KIVO_COMPONENT(LoadAuthenticationSceneIfBackgroundedForTooLong)

static void GoBackToAuthentication(std::string_view reason) {
    LogUtil::LogWarning("Loading Authentication scene. {0}", reason);
    Scenes::Load("Authentication");
}

void MainMenuAuthenticationHandler::Describe(Fields& f) {
    f("offlineOverlay", offlineOverlay).Required();
}

void MainMenuAuthenticationHandler::Inject(Container& c) {
    c(authenticationManager);
}

void MainMenuAuthenticationHandler::Awake() {
    authenticationManager->OnAuthenticationStateChanged.Subscribe(this, &MainMenuAuthenticationHandler::HandleState);
    // The state may have changed before the subscription, so it is handled once right away.
    HandleState();
}

void MainMenuAuthenticationHandler::HandleState() {
    const AuthenticationState state = authenticationManager->AuthenticationState();
    offlineOverlay->SetActive(state != AuthenticationState::AUTHENTICATED);
    // Each change of state starts the wait anew: if one comes after four seconds offline, the
    // overlay can last ten seconds in all.
    timer.Stop();
    if (state == AuthenticationState::AUTHENTICATED)
        return;
    timer = RunAfterIndependent(6, [] { GoBackToAuthentication("6 seconds passed with offline overlay on."); });
    // These two states are not waited out; the scene changes at once.
    if (state == AuthenticationState::AUTHENTICATION_FAILED ||
        state == AuthenticationState::AUTHENTICATED_FROM_ANOTHER_DEVICE)
        GoBackToAuthentication(Format("{0}", state));
}

void LoadAuthenticationSceneIfBackgroundedForTooLong::Inject(Container& c) {
    c(mainServer);
}

// The connection may have lasted, but only a new log-in brings what has changed meanwhile.
void LoadAuthenticationSceneIfBackgroundedForTooLong::Update() {
    if (World::Current().IsPaused())
        return; // frames go on behind a window that was put away, only slower
    const DateTime now = DateTime::UtcNow();
    // While paused, lastUpdateCall keeps the time of the last active frame, so the first frame
    // afterwards sees the whole gap. After 4:59 minutes the menu goes on; from 5:00 the log-in
    // starts over.
    if (now - lastUpdateCall >= TimeSpan(0, 5, 0)) {
        mainServer->Disconnect();
        Scenes::Load("Authentication");
    } else {
        lastUpdateCall = now;
    }
}

void MainMenuUserChangedReloader::Inject(Container& c) {
    c(authenticationManager);
}

void MainMenuUserChangedReloader::Initialize() {
    _lastKnownUserId = authenticationManager->AuthenticatedUserId();
    authenticationManager->OnAuthenticationStateChanged.Subscribe(this, [this] {
        const std::string& userId = authenticationManager->AuthenticatedUserId();
        // The id is exchanged only while authenticated. A log-out in between leaves the old one in
        // place, so the same user coming back causes no reload.
        if (authenticationManager->IsAuthenticated() && std::exchange(_lastKnownUserId, userId) != userId)
            Scenes::Load("Authentication");
    });
}

void RefreshAuthFeatureStructsAfterEvent::Inject(Container& c) {
    c.Get<MainServerConnection>()->UserService->OnAuthStructModified.Subscribe(
        this, [&c](const DataMainServer::User::AuthStructModifiedEvt& event) {
            // The stores are looked up at each event, and each gets the same structs. The
            // container is captured by reference and must outlive the subscription.
            for (ISettableFromAuthRes* store : c.GetAll<ISettableFromAuthRes>())
                store->SetIfIsset(event.AuthFeatureStructs);
        });
}

}
