/*
 * Wraps a single-use socket connection to a game server and a manager that creates, drives and
 * closes such connections. CreateConnection injects the socket factory, which Connect needs. From
 * then on the socket's state changes arrive in HandleStateChange, which raises the events and
 * answers the connect callback. The manager's Update advances the call manager and then the socket
 * of each connection it holds. Both RemoveConnection and OnDestroy take a connection off the list
 * before they dispose of it.
 */
#include "game/net/GameServerConnection.h"

#include "engine/core/Container.h"
#include "engine/core/Format.h"
#include "engine/core/World.h"
#include "engine/net/Address.h"
#include "game/foundation/behaviours/Run.h"
#include "game/net/Endpoints.h"
#include "protocol/clients/GameService.h"
#include "protocol/clients/InGameChatService.h"
#include "protocol/clients/JoinService.h"

namespace kivo {

KIVO_COMPONENT(GameServerConnectionManager)

using namespace NetworkClient::GameServer;

template <class Client> Client* GameServerConnection::Make() {
    const auto client = std::make_shared<Client>(callManager);
    clients.push_back(client);
    return client.get();
}

// The initializers call Make, which needs callManager and clients; both are declared above the
// three pointers and so exist already.
GameServerConnection::GameServerConnection()
    : GameService(Make<ServiceGameService>())
    , JoinService(Make<ServiceJoinService>())
    , InGameChatService(Make<ServiceInGameChatService>())
    , lastStateChangeTime(DateTime::UtcNow()) {}

void GameServerConnection::Inject(Container& c) {
    c(socketConnectionFactory);
}

void GameServerConnection::Connect(const std::string& url, OnGameServerConnectHandler onDone) {
    // The socket object is never reset, so a second Connect also throws after a refused address, a
    // disconnection or Dispose.
    if (connection)
        throw std::logic_error("a game-server connection connects once");
    connection = socketConnectionFactory->CreateSocketConnection(callManager);
    connection->OnStateChanged.Subscribe(this, &GameServerConnection::HandleStateChange);
    onConnectDoneCallback = std::move(onDone);
    if (!Endpoints::IsSafe(url)) {
        Log::Error("The game server's address is neither encrypted nor this machine's own: " + Address::ForLog(url));
        // The refusal is reported a frame later, so that the caller doesn't get its answer while
        // still inside Connect. The Ref is checked because the connection may be gone by then.
        Run::NextFrame([self = Ref<GameServerConnection>(this)] {
            if (self)
                std::exchange(self->onConnectDoneCallback, nullptr)(false);
        });
        return;
    }
    Log::Warning("Connecting to: " + Address::ForLog(url));
    connection->Connect(url);
}

void GameServerConnection::Disconnect() {
    // Set before the socket is told, because it may report DISCONNECTED from within its
    // Disconnect, and HandleStateChange reads the flag at that moment.
    disconnectCalled = true;
    if (connection)
        connection->Disconnect();
}

void GameServerConnection::SendPingBeforeLongLoad() {
    if (connection)
        connection->BeforeLongLoad();
}

void GameServerConnection::HandleStateChange(KivoRpcSocketState newState, KivoRpcSocketState prevState) {
    const DateTime now = DateTime::UtcNow();
    // exchange stores the new time and returns the old one, so the log shows how long the previous
    // state lasted. The first value counts from construction.
    Log::Warning(Format("GAME SERVER {0} -> {1} - {2} ms", prevState, newState,
                        (now - std::exchange(lastStateChangeTime, now)).TotalMilliseconds()));
    if (newState == KivoRpcSocketState::CONNECTING)
        return;
    const bool isConnected = newState == KivoRpcSocketState::CONNECTED;
    // Only a drop from CONNECTED without a call to this class's Disconnect counts as unexpected. A
    // pong timeout closes the socket from within, leaves the flag unset and so counts too; a
    // failed attempt goes from CONNECTING to DISCONNECTED and doesn't.
    if (isConnected)
        disconnectCalled = false;
    else if (prevState == KivoRpcSocketState::CONNECTED && !disconnectCalled)
        OnUnexpectedDisconnection.RaiseGuarded("unexpected disconnection");
    OnConnectionStateChanged.RaiseGuarded("connection state", isConnected);
    // Leaving CONNECTING settles the attempt either way. The callback is taken out of the field
    // before it runs, so it can't be run a second time.
    if (prevState == KivoRpcSocketState::CONNECTING)
        std::exchange(onConnectDoneCallback, nullptr).Run("game server connect", isConnected);
}

void GameServerConnection::Update() {
    callManager.Update(Time::Delta());
    if (connection)
        connection->Update();
}

void GameServerConnection::Dispose() {
    Log::Warning("GameServerConnection.Dispose");
    // Dropped first, so that closing the socket no longer answers a pending Connect.
    onConnectDoneCallback = nullptr;
    if (connection)
        connection->Dispose();
    MarkDead(); // its callbacks end here
}

Ref<GameServerConnection> GameServerConnectionManager::CreateConnection() {
    const auto connection = Ref<GameServerConnection>::Adopt(new GameServerConnection);
    container->InjectInto(*connection);
    connections.push_back(connection);
    return connection;
}

void GameServerConnectionManager::RemoveConnection(const Ref<GameServerConnection>& connection) {
    // A null, foreign or already removed connection is ignored, so removing one twice does no
    // harm.
    const auto found = std::find(connections.begin(), connections.end(), connection);
    if (!connection || found == connections.end())
        return;
    // This may be inside one of its own callbacks: its memory stays until the frame is over.
    World::Current().AfterThisFrame([last = *found] {});
    connections.erase(found);
    connection->Dispose();
}

void GameServerConnectionManager::Update() {
    // Callbacks run during an update may create or remove connections and so change the list; the
    // loop goes over a copy. A connection created meanwhile gets its first update in the next
    // round.
    const auto snapshot = connections;
    for (const auto& connection : snapshot) {
        if (!connection)
            continue;
        // Copied on each update, so a changed mode also reaches connections that already exist.
        connection->callManager.DebugMode = DebugMode;
        connection->callManager.LogMode = LogMode;
        Guard("game-server connection", [&] { connection->Update(); });
    }
}

void GameServerConnectionManager::OnDestroy() {
    // The member is emptied before the first Dispose, so a RemoveConnection that results from it
    // finds nothing and leaves this loop alone.
    for (const auto& connection : std::exchange(connections, {}))
        if (connection)
            connection->Dispose();
}

}
