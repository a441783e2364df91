#pragma once
#include "engine/core/Callback.h"

#include <filesystem>
#include <string>
#include <vector>

namespace kivo {

struct HttpRequest {
    enum class Method { Get, Head, Put };

    std::string address;
    Method method = Method::Get;
    std::string body; // of a PUT, sent unchanged
    std::vector<std::pair<std::string, std::string>> headers;

    float connectTimeout = 20, totalTimeout = 60; // seconds
    std::size_t maxBytes = 64 << 20;              // a longer answer counts as a failure
    bool keepAlive = true;                        // whether the connection may serve other requests

    // Lets an address without "http" be a file beneath this folder; without it only the network is asked.
    std::filesystem::path localFolder;
};

struct HttpAnswer {
    int status = 0; // 0: there was no answer, and problem says why
    std::string statusText;
    std::string bytes;
    std::string problem;
    bool wasRedirected = false;
    std::string finalAddress;

    bool HasArrived() const { return status != 0; }
    bool IsSuccess() const { return (status >= 200 && status < 300) || status == 304; }
};

// A request under way. Dropping it changes nothing.
class HttpCall {
public:
    bool IsDone() const;
    const HttpAnswer& Answer() const; // empty until done
    void Abort();                     // the callback won't come

    struct State;

private:
    friend class Http;
    std::shared_ptr<State> state;
};

// Requests run beside the frames; what arrived is told once a frame, on the main thread, before the updates.
// Redirects are followed, and certificates are checked against the system's (or those that SSL_CERT_FILE names).
class Http {
public:
    // The callback never comes before this returns.
    static HttpCall Send(HttpRequest request, Callback<const HttpAnswer&> onDone = {});
    static HttpCall Get(std::string address, Callback<const HttpAnswer&> onDone = {});

    static void Poll(); // called every frame by the World; without one, by whoever waits
};

}
