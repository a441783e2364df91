#pragma once
#include "engine/core/Callback.h"

#include <string>
#include <string_view>

namespace kivo {

// A WebSocket client connection for binary messages, "ws" or "wss". The traffic runs on a thread of its own; everything
// is told on the main thread, at the beginning of a frame. After opening, a connection ends exactly once: with OnClosed
// or with OnError. It never connects again by itself.
//
//   socket = std::make_unique<WebSocket>(url);
//   socket->OnOpen = {this, [this] { … }};
//   socket->Open();
class WebSocket {
public:
    struct Limits {
        double connectTimeout = 7; // seconds until the connection stands
        double closeTimeout = 3;   // seconds for the other side to answer a close
        std::size_t maxMessage = 16 << 20;
    };
    explicit WebSocket(std::string address);
    WebSocket(std::string address, Limits limits);
    ~WebSocket(); // detaches and closes
    WebSocket(const WebSocket&) = delete;

    Callback<> OnOpen;
    Callback<int, const std::string&> OnClosed; // code and reason that the other side gave
    Callback<const std::string&> OnError;       // why it couldn't be opened, or broke
    Callback<const std::string&> OnBinary;
    Callback<> OnPong;

    void Open();
    bool IsOpen() const;
    void Send(std::string_view message); // throws std::logic_error while not open
    void Ping();                         // with an empty payload; nothing happens while not open
    void Close();                        // OnClosed follows
    void Detach();                       // nothing of this connection is told any more

    // For a test that keeps the time itself: if this comes before the first connection, there is no thread, and the
    // traffic moves only here. Answers whether there was any.
    static bool PumpByHand();

private:
    struct Link; // shared with what is still on its way from the other thread
    std::string address;
    Limits limits;
    std::shared_ptr<Link> link;
};

}
