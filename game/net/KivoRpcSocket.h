#pragma once
#include "engine/core/Enum.h"
#include "engine/net/WebSocket.h"
#include "game/net/rpc/RpcCallManager.h"

namespace kivo {

KIVO_ENUM(KivoRpcSocketState, DISCONNECTED, CONNECTING, CONNECTED)

// One server's socket, bound to the call engine that speaks through it. It never connects again by itself.
class IKivoRpcSocketConnection {
public:
    virtual ~IKivoRpcSocketConnection() = default;
    virtual bool IsConnected() const = 0;
    virtual void Connect(const std::string& url) = 0;
    virtual void Disconnect() = 0;
    virtual void BeforeLongLoad() = 0; // so that the load isn't taken for a dead connection
    virtual void Update() = 0;
    virtual void Dispose() = 0; // closes without a word

    Event<KivoRpcSocketState, const std::string&, bool> OnClose;  // previous state, reason, whether cleanly
    Event<KivoRpcSocketState> OnOpen;                             // previous state
    Event<KivoRpcSocketState, KivoRpcSocketState> OnStateChanged; // new, previous
};

class IWebsocketPingSender {
public:
    virtual ~IWebsocketPingSender() = default;
    virtual void SendPing() = 0;
};

// Pings every six seconds and notices when the other side has stopped answering. Runs on real time.
class WebSocketPingPongHandler {
public:
    static constexpr float WEBSOCKET_PING_REPEAT_TIME = 6;
    static constexpr float WEBSOCKET_PONG_TIMEOUT = 15;

    explicit WebSocketPingPongHandler(IWebsocketPingSender& sender);
    std::function<void(float secondsWithoutPong)> OnPongTimedout; // in every update until a pong comes

    void Update();
    void SendPing();
    void MarkPongReceived();
    void BeforeLongLoad();
    void HandleConnectionOpen() { MarkPongReceived(); }

private:
    IWebsocketPingSender& sender;
    double lastPingSentTime, lastPongRecvTime;
};

class KivoRpcSocketConnectionHttp : public IKivoRpcSocketConnection,
                                    public IServiceWriter,
                                    public IWebsocketPingSender {
public:
    explicit KivoRpcSocketConnectionHttp(RpcCallManager& callManager)
        : callManager(callManager) {}
    ~KivoRpcSocketConnectionHttp() override { Dispose(); }

    bool IsConnected() const override { return state == KivoRpcSocketState::CONNECTED; }
    void Connect(const std::string& url) override;
    void Disconnect() override;
    void BeforeLongLoad() override;
    void Update() override;
    void Dispose() override;

    bool CanWrite() const override { return IsConnected(); }
    void Write(int id, ByteView data) override;

private:
    void SendPing() override;
    void DropSocket();
    void SetState(KivoRpcSocketState newState);
    void HandleOpen();
    void HandleClosed(int code, const std::string& reason);
    void HandleMessage(const std::string& message);
    void HandlePongTimeout(float seconds);

    RpcCallManager& callManager;
    std::shared_ptr<WebSocket> websocket;
    std::unique_ptr<WebSocketPingPongHandler> pingSender;
    KivoRpcSocketState state = KivoRpcSocketState::DISCONNECTED;
};

class KivoRpcSocketConnectionFactory {
public:
    virtual ~KivoRpcSocketConnectionFactory() = default;
    virtual std::unique_ptr<IKivoRpcSocketConnection> CreateSocketConnection(RpcCallManager& callManager) {
        return std::make_unique<KivoRpcSocketConnectionHttp>(callManager);
    }
};

}
