/*
 * Carries binary messages over a WebSocket, with the work split between two threads. WebSocket and
 * its Link belong to the main thread, while a Connection does the network part on the traffic
 * thread, where calls reach it as posted jobs. Its news goes back through Link::Tell, which posts
 * to the main thread and runs the socket's callbacks there. A Link can outlive its WebSocket and
 * then has nobody to tell, so late news is dropped. A Connection reports its end in Finish,
 * whichever operation, timeout or call brought it about.
 */
#include "engine/net/WebSocket.h"
#include "engine/core/MainThread.h"
#include "engine/net/Address.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>
#include <thread>

namespace kivo {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace ws = beast::websocket;
using boost::system::error_code;
using tcp = asio::ip::tcp;

namespace {

// The thread of all connections. The context itself stays when the program ends: taking it apart could mean waiting for
// a name server.
class TrafficThread {
public:
    // Stopping comes first: the work guard keeps run going, so the join would otherwise never
    // return.
    ~TrafficThread() {
        context.stop();
        thread.join();
    }
    // Stands before the thread, which uses it as soon as it starts. The 1 tells asio that a single
    // thread runs it.
    asio::io_context& context = *new asio::io_context(1);

private:
    // The guard keeps run from returning while there is nothing to do; if it comes back without a
    // stop, the loop enters it again.
    std::thread thread{[this] {
        const auto work = asio::make_work_guard(context);
        while (!context.stopped())
            Guard("WebSocket traffic", [this] { context.run(); });
    }};
};

// Settled before the first connection, because jobs ask Traffic for the context each time and must
// get the one their stream belongs to. It also turns off the connect timeouts, but not the one for
// closing.
bool isPumpedByHand = false;

asio::io_context& Traffic() {
    if (isPumpedByHand) {
        static auto* context = new asio::io_context(1);
        return *context;
    }
    // First, so that at the end the thread is gone before the library cleans up behind it.
    [[maybe_unused]] static const int library = OPENSSL_init_ssl(0, nullptr);
    static TrafficThread thread;
    return thread.context;
}

// Shared by all wss connections, so the authorities are set up once. This demands a valid
// certificate; that it belongs to the right host is demanded in Secure.
asio::ssl::context& Trust() {
    static asio::ssl::context* trust = [] {
        auto* made = new asio::ssl::context(asio::ssl::context::tls_client);
        made->set_options(asio::ssl::context::no_tlsv1 | asio::ssl::context::no_tlsv1_1);
        made->set_default_verify_paths(); // the system's authorities, or those that SSL_CERT_FILE names
        made->set_verify_mode(asio::ssl::verify_peer);
        return made;
    }();
    return *trust;
}

// Hides the stream's type, so that a Link can hold a plain or a TLS connection alike.
struct Session {
    virtual ~Session() = default;
    virtual void Open() = 0;
    virtual void Send(std::string message) = 0;
    virtual void Ping() = 0;
    virtual void Close() = 0;
};

}

// Shared by the WebSocket, its Connection and the tasks on their way. The traffic thread calls
// nothing here but Tell.
struct WebSocket::Link : std::enable_shared_from_this<WebSocket::Link> {
    // Main thread only.
    WebSocket* socket = nullptr; // none once detached
    bool isOpen = false;
    // Owns the Link in turn, a circle that lasts until ~WebSocket lets go of the session.
    std::shared_ptr<Session> session;

    // The task holds the Link, so the WebSocket may be gone by the time it runs.
    void Tell(std::function<void(Link&)> what) {
        MainThread::Post([link = shared_from_this(), what = std::move(what)] { what(*link); });
    }
    void Opened() {
        // A handshake that ends after Detach must not make the link look open.
        isOpen = socket != nullptr;
        Call(&WebSocket::OnOpen, "WebSocket open");
    }
    void Closed(int code, const std::string& reason) {
        isOpen = false;
        Call(&WebSocket::OnClosed, "WebSocket closed", code, reason);
    }
    void Broke(const std::string& reason) {
        isOpen = false;
        Call(&WebSocket::OnError, "WebSocket error", reason);
    }

    // The handler is copied first: it may replace or end the socket it belongs to.
    template <class Handler, class... Args>
    void Call(Handler WebSocket::*which, std::string_view during, const Args&... args) {
        if (socket) {
            const Handler handler = socket->*which;
            handler.Run(during, args...);
        }
    }
};

namespace {

// One connection on the traffic thread; Stream is the socket, or TLS over it. Members are touched there only.
template <class Stream, class Events>
class Connection : public Session, public std::enable_shared_from_this<Connection<Stream, Events>> {
public:
    // The further arguments go to the stream: none for ws, the TLS context for wss.
    template <class... Args>
    Connection(std::shared_ptr<Events> events, Address address, WebSocket::Limits limits, Args&... args)
        : events(std::move(events))
        , address(std::move(address))
        , limits(limits)
        , resolver(Traffic())
        , deadline(Traffic())
        , stream(Traffic(), args...) {}

    // The one deadline covers the name lookup, all attempts to connect, TLS and the WebSocket
    // handshake, which cancels it at its end.
    void Open() override {
        Run([](Connection& c) {
            if (!isPumpedByHand) // there a slow frame would count as a slow server
                c.EndAfter(c.limits.connectTimeout, "no connection within the time allowed");
            const auto connect = [](Connection& c, const tcp::resolver::results_type& found) {
                c.places.assign(found.begin(), found.end());
                // Where one kind of address leads nowhere, the other gets its turn at once.
                const auto other = std::find_if(c.places.begin(), c.places.end(), [&](const tcp::endpoint& place) {
                    return place.protocol() != c.places.front().protocol();
                });
                // Moves the first place of the other kind to the second position and keeps the
                // rest in order: 6a, 6b, 4a, 4b becomes 6a, 4a, 6b, 4b.
                if (other != c.places.end())
                    std::rotate(c.places.begin() + 1, other, other + 1);
                c.Connect(0);
            };
            error_code isName; // numbers need no name server
            const auto places = c.resolver.resolve(c.address.host, c.address.port, tcp::resolver::numeric_host, isName);
            if (isName)
                c.resolver.async_resolve(c.address.host, c.address.port, c.Then(connect));
            else
                connect(c, places);
        });
    }

    // Beast allows one write at a time. The message being written stays at the front until it is
    // out, so a size of 1 after the push means that none was under way.
    void Send(std::string message) override {
        Run([message = std::move(message)](Connection& c) mutable {
            c.outgoing.push_back(std::move(message));
            if (c.outgoing.size() == 1)
                c.Write();
        });
    }

    void Ping() override {
        Run([](Connection& c) {
            // The mark is set only when the stage is Open; otherwise a ping that came too early
            // would block all later ones.
            if (c.stage != Stage::Open || std::exchange(c.isPinging, true))
                return; // one at a time: the earlier one hasn't left yet
            // This ends when the ping has been sent. The pong arrives through the control callback
            // in ShakeHands.
            c.stream.async_ping({}, c.Then([](Connection& c) { c.isPinging = false; }));
        });
    }

    // Before the handshake is complete there is nobody to say goodbye to, so the connection ends
    // at once with code 0. Once open, it first sends what is queued: Write then says goodbye after
    // the last message, all within closeTimeout.
    void Close() override {
        Run([](Connection& c) {
            if (c.stage == Stage::Opening)
                return c.Finish([](Events& events) { events.Closed(0, "closed before it was open"); });
            if (std::exchange(c.stage, Stage::Closing) == Stage::Closing)
                return;
            c.EndAfter(c.limits.closeTimeout, {});
            if (c.outgoing.empty())
                c.SayGoodbye();
        });
    }

private:
    // Moves only forward, and Over is final.
    enum class Stage { Opening, Open, Closing, Over };

    // Work for the traffic thread; dropped once the connection has ended.
    template <class Action> void Run(Action action) {
        asio::post(Traffic(), [self = this->shared_from_this(), action = std::move(action)]() mutable {
            if (self->stage != Stage::Over)
                action(*self);
        });
    }

    // The continuation of an operation: an error ends the connection.
    template <class Action> auto Then(Action action) {
        // Operations that Finish cancels still come back here with an error; the check for Over
        // keeps them from reporting a second end. An action gets the results only if it can take
        // them: the lookup's does, while those of reads and writes leave out the byte count.
        return [self = this->shared_from_this(), action](error_code problem, auto&&... results) mutable {
            if (self->stage == Stage::Over)
                return;
            if (problem)
                self->Fail(problem);
            else if constexpr (std::is_invocable_v<Action&, Connection&, decltype(results)...>)
                action(*self, results...);
            else if constexpr (std::is_invocable_v<Action&, Connection&>)
                action(*self);
        };
    }

    // Tries the places in turn. Each but the last gets a share of connectTimeout, divided by at
    // most 3: of 7 seconds, the first of two places gets 3500 ms, and with three places the first
    // two get 2333 ms each. The last is bound only by the deadline.
    void Connect(std::size_t place) {
        auto& line = beast::get_lowest_layer(stream);
        error_code ignored;
        line.socket().close(ignored); // what the last attempt left
        if (place + 1 < places.size() && !isPumpedByHand) {
            const double share = limits.connectTimeout / static_cast<double>(std::min<std::size_t>(places.size(), 3));
            line.expires_after(std::chrono::milliseconds(static_cast<int>(share * 1000)));
        }
        // Not through Then, because an error here leads to the next place and ends the connection
        // only after the last one.
        line.async_connect(places[place], [self = this->shared_from_this(), place](error_code problem) {
            if (self->stage == Stage::Over)
                return;
            // Otherwise the time allowed for this attempt would go on to cut off later reads and
            // writes.
            beast::get_lowest_layer(self->stream).expires_never();
            if (!problem)
                self->Secure();
            else if (place + 1 < self->places.size())
                self->Connect(place + 1);
            else
                self->Fail(problem);
        });
    }

    void Secure() {
        // Small messages leave at once instead of waiting to be sent together.
        beast::get_lowest_layer(stream).socket().set_option(tcp::no_delay(true));
        // Only the TLS stream has such a handle, so a plain connection goes straight to the
        // WebSocket handshake.
        if constexpr (requires { stream.next_layer().native_handle(); }) {
            auto& secured = stream.next_layer();
            // Names the host in the TLS greeting, so that a server with several certificates can
            // choose the right one.
            SSL_set_tlsext_host_name(secured.native_handle(), address.host.c_str());
            X509_VERIFY_PARAM* expected = SSL_get0_param(secured.native_handle());
            // Fails for a host that isn't a numeric address, and then the name is expected
            // instead. Without either, a valid certificate of any other host would do.
            if (!X509_VERIFY_PARAM_set1_ip_asc(expected, address.host.c_str()))
                X509_VERIFY_PARAM_set1_host(expected, address.host.c_str(), 0);
            secured.async_handshake(asio::ssl::stream_base::client, Then([](Connection& c) { c.ShakeHands(); }));
        } else
            ShakeHands();
    }

    void ShakeHands() {
        stream.binary(true);
        // A longer message makes the read fail, which ends the connection.
        stream.read_message_max(limits.maxMessage);
        // Beast calls this only while a read is under way, which Read sees to. The plain this is
        // enough, since the stream that keeps the callback is a member.
        stream.control_callback([this](ws::frame_type kind, beast::string_view) {
            if (kind == ws::frame_type::pong)
                events->Tell([](Events& events) { events.Call(&WebSocket::OnPong, "WebSocket pong"); });
        });
        // The colon before the port needs brackets around IPv6: "::1" and "8080" give
        // "[::1]:8080".
        const bool isIpv6 = address.host.find(':') != std::string::npos;
        const std::string host = (isIpv6 ? "[" + address.host + "]" : address.host) + ":" + address.port;
        stream.async_handshake(host, address.target, Then([](Connection& c) {
                                   c.stage = Stage::Open;
                                   c.deadline.cancel();
                                   c.events->Tell([](Events& events) { events.Opened(); });
                                   c.Read();
                               }));
    }

    // Starts itself again after each message, so one read is always waiting until an error ends
    // it. That read also notices pongs and a close by the other side.
    void Read() {
        stream.async_read(incoming, Then([](Connection& c) {
                              // A text message is dropped without a word.
                              if (c.stream.got_binary())
                                  c.events->Tell([bytes = beast::buffers_to_string(c.incoming.data())](Events& events) {
                                      events.Call(&WebSocket::OnBinary, "WebSocket message", bytes);
                                  });
                              // Without this the next message would be added behind the old one.
                              c.incoming.consume(c.incoming.size());
                              c.Read();
                          }));
    }

    // The buffer only points into the front message, so that is removed after the write. Messages
    // pushed meanwhile don't move it, as a deque leaves its elements in place.
    void Write() {
        stream.async_write(asio::buffer(outgoing.front()), Then([](Connection& c) {
                               c.outgoing.pop_front();
                               if (!c.outgoing.empty())
                                   c.Write();
                               else if (c.stage == Stage::Closing)
                                   c.SayGoodbye();
                           }));
    }

    // A completed close is passed on as the error closed, so that it ends in the same way as one
    // begun by the other side.
    void SayGoodbye() {
        stream.async_close(ws::close_code::normal, Then([](Connection& c) { c.Fail(ws::error::closed); }));
    }

    // With a reason the end is an error, without one a close that the other side never answered.
    void EndAfter(double seconds, std::string reason) {
        // A new time cancels an earlier wait, so opening and closing can share this timer.
        deadline.expires_after(std::chrono::milliseconds(static_cast<int>(seconds * 1000)));
        // Not through Then, where a cancelled wait would count as an error and end the connection.
        deadline.async_wait([self = this->shared_from_this(), reason](error_code cancelled) {
            if (!cancelled)
                self->Finish([reason](Events& events) {
                    reason.empty() ? events.Closed(0, "the other side didn't answer") : events.Broke(reason);
                });
        });
    }

    // Any error while closing counts as a close, too. The code and reason are those the other side
    // sent; the code is 0 if it sent none.
    void Fail(error_code problem) {
        if (problem == ws::error::closed || stage == Stage::Closing)
            Finish([code = stream.reason().code, text = std::string(stream.reason().reason.c_str())](Events& events) {
                events.Closed(code, text);
            });
        else
            Finish([text = problem.message()](Events& events) { events.Broke(text); });
    }

    // The first call wins, so the end is told once. Closing the stream makes waiting operations
    // return and release their hold on this object. What is told runs on the main thread and must
    // carry copies instead of touching the Connection.
    void Finish(std::function<void(Events&)> tell) {
        if (std::exchange(stage, Stage::Over) == Stage::Over)
            return;
        deadline.cancel();
        resolver.cancel();
        beast::get_lowest_layer(stream).close();
        events->Tell(std::move(tell));
    }

    std::shared_ptr<Events> events;
    Address address;
    WebSocket::Limits limits;
    tcp::resolver resolver;
    std::vector<tcp::endpoint> places; // the server's addresses
    asio::steady_timer deadline;
    ws::stream<Stream> stream;
    beast::flat_buffer incoming;
    std::deque<std::string> outgoing;
    Stage stage = Stage::Opening;
    bool isPinging = false;
};

}

WebSocket::WebSocket(std::string address)
    : WebSocket(std::move(address), Limits()) {}

WebSocket::WebSocket(std::string address, Limits limits)
    : address(std::move(address))
    , limits(limits)
    , link(std::make_shared<Link>()) {
    link->socket = this;
}

// Detaches first, so that no callback reaches a socket that is gone. The Connection lives on
// through its own operations until the close is through.
WebSocket::~WebSocket() {
    Detach();
    Close();
    link->session.reset(); // which knows the link in turn
}

bool WebSocket::PumpByHand() {
    isPumpedByHand = true;
    // Once poll runs out of work, the context counts as stopped and would do nothing more without
    // this.
    Traffic().restart();
    return Traffic().poll() > 0;
}

void WebSocket::Open() {
    if (link->session)
        throw std::logic_error("a WebSocket opens once");
    const auto parts = Address::Parse(address);
    // Address also accepts http and https. Such an address is told as an error like any other
    // failure to connect, not thrown.
    if (!parts || !parts->scheme.starts_with("ws")) {
        link->Tell([](Link& link) { link.Broke("not a WebSocket address"); });
        return;
    }
    if (parts->scheme == "wss")
        link->session =
            std::make_shared<Connection<beast::ssl_stream<beast::tcp_stream>, Link>>(link, *parts, limits, Trust());
    else
        link->session = std::make_shared<Connection<beast::tcp_stream, Link>>(link, *parts, limits);
    // Can't happen in the constructor: the job needs shared_from_this, which works only once a
    // shared_ptr owns the object.
    link->session->Open();
}

bool WebSocket::IsOpen() const {
    return link->isOpen;
}

void WebSocket::Send(std::string_view message) {
    if (!link->isOpen)
        throw std::logic_error("the WebSocket is not open");
    // Copied, because the caller's text may be gone when the traffic thread gets to it. If the
    // connection has ended meanwhile, the message is dropped.
    link->session->Send(std::string(message));
}

void WebSocket::Ping() {
    if (link->session)
        link->session->Ping();
}

void WebSocket::Close() {
    // Sending throws from here on, although OnClosed is still to come.
    link->isOpen = false;
    if (link->session)
        link->session->Close();
}

// Leaves the connection itself running; only Close ends it.
void WebSocket::Detach() {
    link->socket = nullptr;
    link->isOpen = false;
}

}
