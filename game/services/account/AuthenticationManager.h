#pragma once
#include "engine/core/Container.h"
#include "game/net/Neighbours.h"

namespace DataMainServer::Auth {
struct AuthenticateRes;
enum class ClientPlatform : std::int32_t;
}

namespace kivo {

class AuthTokenStorage;
class IFacebookManager;
class MainServerConnection;

// Logs the player in after every connect, as a new guest where the server knows none of the device's tokens, and hands
// the answer to the stores (game/net/LoginSteps.h). What fails is tried again every three seconds.
class AuthenticationManager : public IAuthenticationManager, public Initializable, public Mortal {
public:
    using State = kivo::AuthenticationState;

    State AuthenticationState() const override { return state; }
    bool IsAuthenticated() const { return state == State::AUTHENTICATED; }
    const std::string& AuthenticatedToken() const { return authenticatedToken; } // both empty before the first log-in
    const std::string& AuthenticatedUserId() const { return authenticatedUserId; }

    void TryToAuthenticate(Callback<bool> onComplete) override;

    // Other accounts. Where the switch fails the player is back on the stored one, and OnSwitchFailed says so.
    void AuthenticateUser(const std::string& authToken);
    void AuthenticateUserAndAddAsPrimaryTokenUponSuccess(const std::string& authToken);
    void CreateAndAuthenticateNewGuestAccount() { CreateNewGuestAccount(false); }
    void CreateAndAuthenticateNewGuestAccountAsPrimary() { CreateNewGuestAccount(true); }
    void RevertToLastGuestAccount();

    bool HasFacebookToken() const;
    void SetFacebookAuthToken(const std::string& authToken);
    static DataMainServer::Auth::ClientPlatform DetermineClientPlatform();

    Event<> OnSwitchFailed;

    AuthTokenStorage* tokenStorage = nullptr;

    void Inject(Container& c);
    void Initialize() override;

private:
    struct Attempt {
        std::vector<std::string> tokens;
        bool isSwitch = false, asPrimary = false;
    };

    void SetState(State newState);
    void AuthenticateWithStoredTokens();
    void CreateNewGuestAccount(bool asPrimary);
    void Authenticate(const Attempt& attempt);
    void HandleAnswer(const Attempt& attempt, const DataMainServer::Auth::AuthenticateRes& answer);
    void HandleSuccess(const Attempt& attempt, const DataMainServer::Auth::AuthenticateRes& answer);
    void HandOut(const DataMainServer::Auth::AuthenticateRes& answer);
    void HandleAuthFailure(State failedState, bool wasSwitch);

    Container* container = nullptr;
    MainServerConnection* connection = nullptr;
    IFacebookManager* facebookManager = nullptr;

    State state = State::NOT_AUTHENTICATED;
    std::string authenticatedToken, authenticatedUserId;
    Callback<bool> completion;
    int latestCall = 0;               // the outcome of an earlier one counts no more
    std::shared_ptr<void> firstGuest; // held while this device's first account is made
};

}
