/*
 * Runs a real server inside the test process, on the loopback or any other IPv4 address. A
 * constructor starts one thread that accepts connections, and each connection gets a thread of its
 * own that reads requests, counts them and picks an answer by path. An upgrade request leaves the
 * HTTP loop and goes on as a WebSocket. The test's thread and the visits share the offered and
 * asked maps, which are guarded by the lock, and the atomic counters. The destructor ends the
 * accept thread first and the visits afterwards.
 */
#include "tests/engine/net/server/LocalServer.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <thread>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using tcp = asio::ip::tcp;

struct LocalServer::Impl {
    asio::io_context context;
    // Port 0 lets the system pick a free port, so several servers can run side by side; At() reads
    // the chosen port back.
    tcp::acceptor acceptor{context, tcp::endpoint(tcp::v4(), 0)};
    std::unique_ptr<asio::ssl::context> secure;
    std::thread thread;
    std::vector<std::thread> visits;
    std::vector<int> open; // shut down at the end, so that no visit waits for ever
    LocalServer* owner = nullptr;

    // Blocks in accept until the destructor shuts the listening socket down, which makes accept
    // report an error and ends the loop.
    void Run() {
        for (;;) {
            boost::system::error_code stopped;
            tcp::socket socket(context);
            acceptor.accept(socket, stopped);
            if (stopped)
                return;
            // The socket itself moves into the visit's thread and dies there, so a duplicate
            // handle is kept for the destructor. Because this duplicate would hold the connection
            // open after the visit's own socket is closed, the visit ends with a shutdown, which
            // works on the connection and not just on one handle.
            const int handle = ::dup(socket.native_handle());
            open.push_back(handle);
            visits.emplace_back([this, handle, socket = std::move(socket)]() mutable {
                try {
                    if (secure) {
                        beast::ssl_stream<tcp::socket> stream(std::move(socket), *secure);
                        stream.handshake(asio::ssl::stream_base::server);
                        Serve(stream);
                    } else
                        Serve(socket);
                } catch (const std::exception&) { // the client went away
                }
                ::shutdown(handle, SHUT_RDWR);
            });
        }
    }

    // Throws away whatever arrives, byte by byte, until the client leaves or the destructor shuts
    // the connection down.
    void WaitForTheEnd(auto& stream) {
        char byte;
        boost::system::error_code gone;
        while (!gone)
            stream.read_some(asio::buffer(&byte, 1), gone);
    }

    void Serve(auto& stream) {
        beast::flat_buffer buffer;
        for (;;) {
            http::request<http::string_body> request;
            http::read(stream, buffer, request);
            ++owner->requests;
            // Without a '?' find gives npos and substr keeps the whole target; "/hello?code=7"
            // becomes "/hello".
            const std::string path(request.target().substr(0, request.target().find('?')));
            // Called before the path is looked at, so silent paths and upgrades are counted as
            // well.
            const std::optional<std::string> offered = owner->Take(path);
            if (path == "/slow" || path == "/mute")
                return WaitForTheEnd(stream);
            if (beast::websocket::is_upgrade(request))
                return Talk(stream, request, path);

            http::response<http::string_body> answer(http::status::ok, 11);
            answer.keep_alive(request.keep_alive());
            // Offered content goes before the built-in bodies, and a PUT replaces either of them
            // below.
            answer.body() = offered ? *offered : path == "/big" ? std::string(1'000'000, 'b') : "hello";
            if (request.method() == http::verb::put)
                answer.body() = request.body();
            if (path == "/missing")
                answer.result(http::status::not_found);
            if (path == "/moved") {
                answer.result(http::status::found);
                answer.set(http::field::location, "/hello?code=7");
            }
            // An answer to HEAD must carry no body, or the client would take those bytes for the
            // start of the next answer.
            if (request.method() == http::verb::head)
                answer.body().clear();
            // Derives the length header from the body, so it has to follow the last change to the
            // body.
            answer.prepare_payload();
            http::write(stream, answer);
            if (!request.keep_alive())
                return;
        }
    }

    // Holds the stream by reference, so the same code serves plain and TLS connections while Serve
    // keeps ownership.
    template <class Stream> void Talk(Stream& below, const auto& request, const std::string& path) {
        beast::websocket::stream<Stream&> stream(below);
        // Runs inside the read calls below, on the visit's thread; pings with a payload are not
        // counted.
        stream.control_callback([this](beast::websocket::frame_type kind, beast::string_view payload) {
            if (kind == beast::websocket::frame_type::ping && payload.empty())
                ++owner->pings;
        });
        stream.accept(request);
        // Returning here sends no close frame; the visit's shutdown then cuts the connection.
        if (path == "/rude")
            return;
        // After the close the loop's read throws, and the handler in Run ends the visit.
        if (path == "/bye")
            stream.close(beast::websocket::close_reason(beast::websocket::close_code(4001), "enough"));
        for (;;) {
            beast::flat_buffer message;
            stream.read(message);
            // Echoes text as text and binary as binary.
            stream.binary(stream.got_binary());
            stream.write(message.data());
        }
    }
};

LocalServer::LocalServer()
    : impl(std::make_unique<Impl>()) {
    // The owner must be set before the thread starts, since visits use it without a check.
    impl->owner = this;
    impl->thread = std::thread([this] { impl->Run(); });
}

LocalServer::LocalServer(const Certificate& proof)
    : impl(std::make_unique<Impl>()) {
    impl->owner = this;
    // The whole TLS context is ready before the thread starts, because its presence decides
    // whether a visit begins with a handshake.
    impl->secure = std::make_unique<asio::ssl::context>(asio::ssl::context::tls_server);
    impl->secure->use_certificate(asio::buffer(proof.certificate), asio::ssl::context::pem);
    impl->secure->use_private_key(asio::buffer(proof.key), asio::ssl::context::pem);
    impl->thread = std::thread([this] { impl->Run(); });
}

void LocalServer::Offer(const std::string& path, std::string content) {
    const std::lock_guard guard(lock);
    offered[path] = std::move(content);
}

int LocalServer::Asked(const std::string& path) {
    const std::lock_guard guard(lock);
    // Asking for an unknown path inserts it with the count 0.
    return asked[path];
}

std::optional<std::string> LocalServer::Take(const std::string& path) {
    const std::lock_guard guard(lock);
    ++asked[path];
    const auto found = offered.find(path);
    return found == offered.end() ? std::nullopt : std::optional(found->second);
}

// Joining the accept thread comes before the loops, because that thread is the one that appends to
// both vectors. Visits that still wait in a read are woken by the shutdown of their connection;
// without it the joins would hang.
LocalServer::~LocalServer() {
    ::shutdown(impl->acceptor.native_handle(), SHUT_RDWR);
    impl->thread.join();
    for (const int socket : impl->open) {
        ::shutdown(socket, SHUT_RDWR);
        ::close(socket);
    }
    for (std::thread& visit : impl->visits)
        visit.join();
}

std::string LocalServer::At(const std::string& scheme, const std::string& path, const std::string& host) const {
    return scheme + "://" + host + ":" + std::to_string(impl->acceptor.local_endpoint().port()) + path;
}

// Makes a self-signed certificate: issuer and subject are the same name, and its own key signs it.
// A client accepts it only if it is told to trust this very certificate.
LocalServer::Certificate LocalServer::Certificate::For(const std::string& host) {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* proof = X509_new();
    // Versions count from zero, so 2 means X.509 v3, which extensions require.
    X509_set_version(proof, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(proof), 1);
    // Valid from an hour ago until an hour from now.
    X509_gmtime_adj(X509_getm_notBefore(proof), -3600);
    X509_gmtime_adj(X509_getm_notAfter(proof), 3600);
    X509_set_pubkey(proof, key);
    X509_NAME* name = X509_get_subject_name(proof);
    const auto* text = reinterpret_cast<const unsigned char*>(host.c_str());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, text, -1, -1, 0);
    X509_set_issuer_name(proof, name);
    // Clients compare the host with this alternative name, not just with the common name.
    X509_EXTENSION* names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, ("DNS:" + host).c_str());
    X509_add_ext(proof, names, -1);
    // The signature covers all the fields above, so it has to come last.
    X509_sign(proof, key, EVP_sha256());

    // The bytes belong to the memory BIO, so they are copied into a string before it is freed.
    const auto pem = [](auto write) {
        BIO* memory = BIO_new(BIO_s_mem());
        write(memory);
        char* bytes = nullptr;
        const long size = BIO_get_mem_data(memory, &bytes);
        std::string result(bytes, static_cast<std::size_t>(size));
        BIO_free(memory);
        return result;
    };
    Certificate made{pem([&](BIO* to) { PEM_write_bio_X509(to, proof); }),
                     pem([&](BIO* to) { PEM_write_bio_PrivateKey(to, key, nullptr, nullptr, 0, nullptr, nullptr); })};
    X509_EXTENSION_free(names);
    X509_free(proof);
    EVP_PKEY_free(key);
    return made;
}
