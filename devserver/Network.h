#pragma once
#include "devserver/Schedule.h"
#include "protocol/wire/Compact.h"

#include <map>
#include <string>

namespace kivo::devserver {

// One WebSocket of a game.
class Connection {
public:
    virtual ~Connection() = default;
    virtual void Send(wire::Bytes frame) = 0;
    virtual void Close() = 0; // at once and without a word, as when the network breaks
    virtual void Stall() = 0; // reads nothing any more, so that pings stay unanswered, too

    std::function<void(wire::ByteView frame)> onFrame;
    std::function<void()> onClosed; // never inside a call of the above
};

struct HttpRequest {
    std::string method, path;
    std::map<std::string, std::string> query;
    std::string body;
};
struct HttpReply {
    int status = 200;
    std::string body;
    std::string type = "text/plain; charset=utf-8";
    std::string location = {}; // of a redirect
};

// The sockets on the loopback address, and the clock that they share a thread with.
class Network : public Schedule {
public:
    explicit Network(unsigned short port); // 0 takes a free one
    ~Network() override;

    unsigned short Port() const;

    // Answers whether somebody speaks WebSocket on this path.
    std::function<bool(const std::string& path)> hasPath;
    std::function<void(const std::string& path, std::shared_ptr<Connection>)> onConnected;
    std::function<HttpReply(const HttpRequest&)> onHttp;

    void Run();                              // until Stop
    void Stop();                             // from any thread
    void StopOnSignals();                    // as on Ctrl+C
    void Post(std::function<void()> action); // from any thread

    // For a test that shares its thread with the server, in place of Run: time then passes only by Advance.
    bool Poll(); // answers whether anything had come
    void Advance(double seconds);

    double Now() const override;
    [[nodiscard]] Timer After(double seconds, std::function<void()> action) override;

private:
    struct Impl;
    std::unique_ptr<Impl> impl;
};

}
