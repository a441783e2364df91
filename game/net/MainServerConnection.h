#pragma once
#include "engine/core/DateTime.h"
#include "game/net/ConnectionServices.h"
#include "game/net/Endpoints.h"
#include "game/net/KivoRpcSocket.h"
#include "game/net/Neighbours.h"
#include "game/net/ServerChange.h"

namespace kivo {

class Arguments;

// The one connection to the main server. It connects by itself and never gives up: a lost connection is opened again, a
// failed attempt moves on to the next endpoint, and every connect logs the player in.
class MainServerConnection : public ConnectionServices {
public:
    // Which servers are the right ones. Another choice takes effect with the next start, so it ends the program.
    static ServerKind TargetServerKind();
    static void SetTargetServerKind(ServerKind kind);

    Event<> OnUnexpectedDisconnection;
    Event<bool> OnConnectionStateChanged; // connected?
    Event<bool> OnAuthenticated;          // success?

    bool IsConnected() const { return connection && connection->IsConnected(); }
    bool IsAuthenticated() const;
    bool HasTriedToConnectToEachEndPoint() const { return UrlsIndex >= std::ssize(Urls); }
    const std::string& CurrentUrl() const { return currentUrl; }

    // At once when logged in, else after the next log-in. An action whose owner is gone by then is dropped.
    void RunAfterAuthentication(Callback<> action);

    // For every call that spends, pays or claims: see ServerChange.
    template <class Answer>
    std::shared_ptr<OpenChange> SendChange(const RpcCall<Answer>& call,
                                           std::type_identity_t<ServerChange<Answer>> change,
                                           std::source_location where = std::source_location::current()) {
        return changes.Send(call, std::move(change), where);
    }

    void SendPingBeforeLongLoad() { connection->BeforeLongLoad(); }
    void Disconnect();             // and connect anew
    void AuthenticateConnection(); // every connect does it; again, to take the account back from another device

    // For testers: from now on only one of the two servers. Takes effect with the next connect.
    void ForceMS1() { KeepWithout("ms2"); }
    void ForceMS2() { KeepWithout("ms1"); }

    void Inject(Container& c) override;
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

private:
    void DetermineURLToConnectTo();
    void KeepWithout(std::string_view part);
    void TryConnect(const std::string& url);
    void HandleStateChange(KivoRpcSocketState newState, KivoRpcSocketState prevState);
    void HandleConnected();
    void ConnectAgain(bool attemptFailed);
    float DelayAfterRestartNotice(float delay);
    void HandleAuthenticated(bool success);

    KivoRpcSocketConnectionFactory* socketConnectionFactory = nullptr;
    IAuthenticationManager* authenticationManager = nullptr;
    IDebugConsole* debugConsole = nullptr;
    IAnalytics* analytics = nullptr;
    Arguments* arguments = nullptr;

    std::unique_ptr<IKivoRpcSocketConnection> connection;
    std::vector<std::string> Urls;
    std::ptrdiff_t UrlsIndex = 0; // grows with every failed attempt
    std::string currentUrl;
    double connectionAttemptStartTime = 0;

    std::optional<double> restartWaitDelay; // as the server's notice said
    int upcomingRestartConnectAttempts = 0;
    DateTime upcomingRestartEvtReceiveTime;

    std::vector<Callback<>> scheduledAuthenticatedCalls;
    ServerChanges changes;
    double mayReopenAt = 0; // real seconds
};

}
