#pragma once
#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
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

    void Offer(const std::string& path, std::string content); // from now on, also in place of those above
    int Asked(const std::string& path);                       // how often, without regard to queries

private:
    struct Impl;
    std::optional<std::string> Take(const std::string& path);

    std::mutex lock;
    std::map<std::string, std::string> offered;
    std::map<std::string, int> asked;
    std::unique_ptr<Impl> impl;
};
