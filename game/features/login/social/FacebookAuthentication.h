#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class AuthenticationManager;
class IFacebookManager;
class MainServerConnection;

// Turns a log-in to the social network into the game's: the player goes on with the account that belongs to it, or
// this account is bound to it. A log-out leads back to the last guest.
class FacebookAuthentication : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Update() override;

private:
    void OnFacebookLoggedIn();
    void OnFacebookLoggedOut();
    void UpgradeToFacebookAccount(const std::string& authToken);
    void SetFacebookData();
    void SetFacebookName(const std::string& name);
    void GiveUp();

    Container* project = nullptr;
    MainServerConnection* mainServer = nullptr;
    AuthenticationManager* authenticationManager = nullptr;
    IFacebookManager* facebookManager = nullptr;
    bool authenticatedWithFB = false; // or being asked: no second request starts
};

}
