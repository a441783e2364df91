#pragma once
#include <atomic>
#include <memory>
#include <string>

// A small HTTP and WebSocket server for the tests; what it does depends on the path that is asked for.
//   HTTP: /hello, /moved (to /hello), /big (a million bytes), /slow (never answers), /missing; a PUT gets its body back
//   WebSocket: /echo, /bye (closes with 4001 "enough"), /rude (drops the line), /mute (never answers the upgrade)
class LocalServer {
public:
    struct Certificate {
        std::string certificate, key; // PEM
        static Certificate For(const std::string& host);
    };
    LocalServer();                                  // plain
    explicit LocalServer(const Certificate& proof); // TLS
    ~LocalServer();

    std::string At(const std::string& scheme, const std::string& path, const std::string& host = "localhost") const;
    std::atomic<int> pings{0}, requests{0};

private:
    struct Impl;
    std::unique_ptr<Impl> impl;
};
