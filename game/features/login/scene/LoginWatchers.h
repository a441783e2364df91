#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

// The menu shows what the last log-in brought. Where that may be out of date, these lead back to "Authentication", or
// bring it up to date.

namespace kivo {

class AuthenticationManager;
class MainServerConnection;

// Covers the menu while the player is logged out, and gives up after six seconds.
class MainMenuAuthenticationHandler : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

private:
    void HandleState();

    Ref<SceneObject> offlineOverlay;
    AuthenticationManager* authenticationManager = nullptr;
    DelayedCall timer;
};

// Notices when the window was put away, or the machine asleep, for five minutes.
class LoadAuthenticationSceneIfBackgroundedForTooLong : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Update() override;

private:
    MainServerConnection* mainServer = nullptr;
    DateTime lastUpdateCall = DateTime::UtcNow();
};

class MainMenuUserChangedReloader : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;

private:
    AuthenticationManager* authenticationManager = nullptr;
    std::string _lastKnownUserId;
};

// Hands the server's later changes of the features' log-in data to their stores.
class RefreshAuthFeatureStructsAfterEvent : public Mortal {
public:
    void Inject(Container& c);
};

}
