/*
 * Carries RPC messages over a WebSocket and watches the link with pings. Connect replaces any
 * earlier socket and routes the new one's callbacks to the handlers here. Once open, this object
 * becomes the call manager's writer; incoming frames go the other way, through HandleMessage to
 * ProcessMessage. A frame is a two-byte id, low byte first, followed by the payload. Pings and the
 * pong timeout are checked in Update, so it has to be called regularly.
 */
#include "game/net/KivoRpcSocket.h"

#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "engine/phone/Device.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

WebSocketPingPongHandler::WebSocketPingPongHandler(IWebsocketPingSender& sender)
    : sender(sender)
    , lastPingSentTime(Time::RealSinceStart())
    , lastPongRecvTime(lastPingSentTime) {}

void WebSocketPingPongHandler::Update() {
    const double now = Time::RealSinceStart();
    if (now - lastPingSentTime > WEBSOCKET_PING_REPEAT_TIME)
        SendPing();
    // Fires on each update until the pong time moves on. HandlePongTimeout ignores the repeats, as
    // it acts only while connected.
    if (now - lastPongRecvTime > WEBSOCKET_PONG_TIMEOUT && OnPongTimedout)
        OnPongTimedout(static_cast<float>(now - lastPongRecvTime));
}

void WebSocketPingPongHandler::SendPing() {
    // The interval restarts even if the sender sends nothing, as it does while the socket isn't
    // connected.
    lastPingSentTime = Time::RealSinceStart();
    sender.SendPing();
}

void WebSocketPingPongHandler::MarkPongReceived() {
    lastPongRecvTime = Time::RealSinceStart();
}

// Counts as a pong although none has come: the timeout starts afresh, and a load shorter than it
// doesn't look like a dead connection afterwards.
void WebSocketPingPongHandler::BeforeLongLoad() {
    SendPing();
    MarkPongReceived();
}

void KivoRpcSocketConnectionHttp::Connect(const std::string& url) {
    // On a first Connect there is no earlier socket, and so no writer of this object to withdraw.
    const bool isGivenUp = websocket != nullptr;
    DropSocket();
    if (isGivenUp)
        callManager.SetWriter(nullptr); // what was sent over the old connection will never be answered

    websocket = std::make_shared<WebSocket>(url);
    websocket->OnOpen = [this] { HandleOpen(); };
    websocket->OnClosed = [this](int code, const std::string& reason) { HandleClosed(code, reason); };
    // An error ends the connection just as a close does, with 0 in place of a close code.
    websocket->OnError = [this](const std::string& reason) {
        const std::string message = "Websocket_OnError(" + reason + ")";
        LogUtil::LogWarning("WebSocket.OnError " + message);
        HandleClosed(0, message);
    };
    websocket->OnBinary = [this](const std::string& message) { HandleMessage(message); };
    websocket->OnPong = [this] {
        if (pingSender)
            pingSender->MarkPongReceived();
    };
    websocket->Open();
    SetState(KivoRpcSocketState::CONNECTING);
    pingSender = std::make_unique<WebSocketPingPongHandler>(*this);
    pingSender->OnPongTimedout = [this](float seconds) { HandlePongTimeout(seconds); };
}

void KivoRpcSocketConnectionHttp::Dispose() {
    DropSocket();
    // Assigned directly and not through SetState, so disposing raises no state event.
    state = KivoRpcSocketState::DISCONNECTED;
}

void KivoRpcSocketConnectionHttp::DropSocket() {
    pingSender.reset();
    websocket.reset(); // which detaches and closes it
}

void KivoRpcSocketConnectionHttp::Disconnect() {
    // The state changes before the socket closes. An open reported late is then ignored by
    // HandleOpen, and a close reported late causes no second state change, though OnClose is still
    // raised.
    SetState(KivoRpcSocketState::DISCONNECTED);
    if (websocket)
        websocket->Close();
}

void KivoRpcSocketConnectionHttp::SetState(KivoRpcSocketState newState) {
    // Stored before the event is raised, so listeners that ask for the state already see the new
    // one. Setting the same state again raises nothing.
    const KivoRpcSocketState previous = std::exchange(state, newState);
    if (previous != newState)
        OnStateChanged.RaiseGuarded("socket state", newState, previous);
}

void KivoRpcSocketConnectionHttp::HandleOpen() {
    const KivoRpcSocketState previous = state;
    if (previous != KivoRpcSocketState::CONNECTING)
        return; // disconnected while it was opening
    if (pingSender)
        pingSender->HandleConnectionOpen();
    // Set before the state event, so a listener can send calls as soon as it hears of CONNECTED.
    callManager.SetWriter(this);
    SetState(KivoRpcSocketState::CONNECTED);
    OnOpen.RaiseGuarded("socket open", previous);
}

void KivoRpcSocketConnectionHttp::HandleClosed(int code, const std::string& reason) {
    LogUtil::Log_OnlyDebugBuilds("Websocket.OnClose Code: {0} - Reason: {1}", code, reason);
    const KivoRpcSocketState previous = state;
    // A listener of the state change may call Connect and replace the socket. The copy tells the
    // two apart, so the new socket's writer isn't cleared, and it keeps the ended socket alive
    // while its own callback is running.
    const std::shared_ptr<WebSocket> ended = websocket;
    SetState(KivoRpcSocketState::DISCONNECTED);
    if (ended == websocket) // nobody has connected again meanwhile
        callManager.SetWriter(nullptr);
    OnClose.RaiseGuarded("socket closed", previous, reason, true);
}

void KivoRpcSocketConnectionHttp::HandleMessage(const std::string& message) {
    try {
        const ByteView bytes(reinterpret_cast<const std::uint8_t*>(message.data()), message.size());
        if (bytes.size() < 2)
            throw std::runtime_error("a message of " + std::to_string(bytes.size()) + " bytes");
        // The bytes 0x34 0x12 give 0x34 | 0x1200, which is 0x1234. The cast makes the id signed,
        // so 0xFF 0xFF becomes -1. The payload starts at the third byte and may be empty.
        callManager.ProcessMessage(static_cast<std::int16_t>(bytes[0] | bytes[1] << 8), bytes.subspan(2));
    } catch (const std::exception& problem) {
        LogUtil::LogException(problem);
    }
}

void KivoRpcSocketConnectionHttp::Write(int id, ByteView data) {
    // Mirrors HandleMessage: 0x1234 is written as 0x34 0x12. Only the low 16 bits of id are sent.
    std::string frame{static_cast<char>(id), static_cast<char>(id >> 8)};
    frame.append(reinterpret_cast<const char*>(data.data()), data.size());
    websocket->Send(frame);
}

void KivoRpcSocketConnectionHttp::SendPing() {
    if (websocket && IsConnected())
        websocket->Ping();
}

void KivoRpcSocketConnectionHttp::HandlePongTimeout(float seconds) {
    if (!IsConnected())
        return;
    LogUtil::LogWarning("NO PONG FROM SERVER for {0} secs (more than {1})", seconds,
                        WebSocketPingPongHandler::WEBSOCKET_PONG_TIMEOUT);
    // Goes through the ordinary Disconnect, so listeners get the same change to DISCONNECTED as
    // for a requested one.
    Disconnect();
}

void KivoRpcSocketConnectionHttp::BeforeLongLoad() {
    if (pingSender)
        pingSender->BeforeLongLoad();
}

void KivoRpcSocketConnectionHttp::Update() {
    if (pingSender)
        pingSender->Update();
}

}
