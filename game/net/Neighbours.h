#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Enum.h"
#include "engine/phone/EventSink.h"

// What the connections ask of features that stand above them. Each is bound to its feature's service in the project's
// container:  project.Bind<AuthenticationManager>().As<IAuthenticationManager>();

namespace kivo {

KIVO_ENUM(AuthenticationState, AUTHENTICATED, NOT_AUTHENTICATED, AUTHENTICATED_FROM_ANOTHER_DEVICE,
          AUTHENTICATION_FAILED, INPROGRESS_CREATING_NEW_USER, INPROGRESS_AUTHENTICATING)

// Logs the player in after every connect.
class IAuthenticationManager {
public:
    virtual ~IAuthenticationManager() = default;

    // Ignored while a log-in is under way or done. The callback comes once it has succeeded.
    virtual void TryToAuthenticate(Callback<bool> onComplete) = 0;
    virtual kivo::AuthenticationState AuthenticationState() const = 0;

    Event<kivo::AuthenticationState, kivo::AuthenticationState> OnAuthenticationStateChanged; // new, old
    Event<> OnAccountChanging; // another player's answer is about to be handed out: forget what was the last one's
};

// Whose device this is.
class ILocalUser {
public:
    virtual ~ILocalUser() = default;
    virtual std::string UserId() const = 0;
};

class IAnalytics {
public:
    virtual ~IAnalytics() = default;
    virtual void Event(const std::string& name, const EventParameters& parameters) = 0;
};

class IDebugConsole {
public:
    virtual ~IDebugConsole() = default;
    virtual void WARNING_InitializeDebugConsole() = 0;
};

}
