#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/foundation/storage/LocalDataResetter.h"

namespace kivo {

// The game's only way to the social network's log-in.
class IFacebookManager {
public:
    virtual ~IFacebookManager() = default;
    virtual bool IsSupported() const = 0;
    virtual bool IsInitialized() const = 0;
    virtual bool IsLoggedIn() const = 0;
    virtual void LogIn() = 0; // the outcome comes as a change of the state, or not at all
    virtual void LogOut() = 0;

    Event<> OnClearCaches; // after a log-out
    Event<> OnInitializationFail, OnInitialized, OnLoginStateChanged;
};

class FacebookManager : public KivoBehaviour, public IFacebookManager, public OutsideData {
public:
    static inline bool TEST_DisableFacebookLogin = false; // while the monkey tester runs

    bool IsSupported() const override { return true; }
    bool IsInitialized() const override;
    bool IsLoggedIn() const override;
    void LogIn() override;
    void LogOut() override;
    bool LoginRequested() const { return loginRequested; }
    bool LogoutRequested() const { return logoutRequested; }

    void Awake() override;
    void Update() override;
    void OnApplicationPause(bool paused) override;

private:
    void HandleStarted();

    bool wasLoggedIn = false, loginRequested = false, logoutRequested = false;
};

// For systems without the network's library.
class FacebookManagerDummy : public IFacebookManager {
public:
    bool IsSupported() const override { return false; }
    bool IsInitialized() const override { return true; }
    bool IsLoggedIn() const override { return false; }
    void LogIn() override { Log::Info("Tried to login to Facebook."); }
    void LogOut() override { Log::Info("Tried to logout of Facebook."); }
};

void InstallSocialNetwork(Container& project);

}
