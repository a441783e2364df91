#pragma once
#include "engine/core/DateTime.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/net/KivoRpcSocket.h"

namespace NetworkClient::GameServer {
class IServiceGameService;
class IServiceJoinService;
class IServiceInGameChatService;
}

namespace kivo {

// The connection of one match. It connects once, when told to, and never again: whoever plays decides what a lost
// connection leads to.
class GameServerConnection : public Object {
public:
    using OnGameServerConnectHandler = Callback<bool>; // success?

    GameServerConnection();

    RpcCallManager callManager{10};

private:
    std::vector<std::shared_ptr<void>> clients;
    template <class Client> Client* Make();

public:
    NetworkClient::GameServer::IServiceGameService* const GameService;
    NetworkClient::GameServer::IServiceJoinService* const JoinService;
    NetworkClient::GameServer::IServiceInGameChatService* const InGameChatService;

    Event<bool> OnConnectionStateChanged; // connected?
    Event<> OnUnexpectedDisconnection;

    // Tokens go over this connection: an address that isn't encrypted is refused unless it is this machine's own.
    void Connect(const std::string& url, OnGameServerConnectHandler onDone);
    void Disconnect();
    bool IsConnected() const { return connection && connection->IsConnected(); }

    // Game events wait, but for those with the given ids.
    void PauseEventCallbacks(std::vector<int> pauseIgnoreEventIds = {}) {
        callManager.PauseEventCallbacks(std::move(pauseIgnoreEventIds));
    }
    void ResumeEventCallbacks() { callManager.ResumeEventCallbacks(); }
    void SendPingBeforeLongLoad();

    void Inject(Container& c);
    void Update();
    void Dispose();

private:
    void HandleStateChange(KivoRpcSocketState newState, KivoRpcSocketState prevState);

    KivoRpcSocketConnectionFactory* socketConnectionFactory = nullptr;
    std::unique_ptr<IKivoRpcSocketConnection> connection;
    bool disconnectCalled = false;
    DateTime lastStateChangeTime;
    OnGameServerConnectHandler onConnectDoneCallback;
};

// Makes the matches' connections and drives them.
class GameServerConnectionManager : public KivoBehaviour {
public:
    RpcDebugMode DebugMode = RpcDebugMode::OFF;
    RpcLogMode LogMode = RpcLogMode::OFF;

    Ref<GameServerConnection> CreateConnection();
    void RemoveConnection(const Ref<GameServerConnection>& connection); // closes it, if it is one of these

    void Inject(Container& c) override { container = &c; }
    void Update() override;
    void OnDestroy() override;

private:
    Container* container = nullptr;
    std::vector<Ref<GameServerConnection>> connections;
};

}
