/*
 * Serves HTTP, WebSockets and timers from one io_context. Impl accepts a socket and gives it to a
 * Visitor, which reads one request; that becomes either a SocketConnection handed to onConnected,
 * or a reply from onHttp after which the sending side is shut. Timers wait in a map sorted by
 * time, and one alarm is set for the earliest. The clock stands still until Run starts it, while
 * Poll and Advance stop it again and let the caller move it by hand.
 */
#include "devserver/Network.h"

#include <boost/asio.hpp>
#include <boost/beast.hpp>

#include <charconv>
#include <csignal>
#include <deque>

namespace kivo::devserver {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace ws = beast::websocket;
using asio::ip::tcp;
using beast::error_code;

namespace {

// 16 * 1,048,576 = 16,777,216 bytes, for a request's body as well as for a WebSocket message.
constexpr std::size_t largestMessage = 16 << 20;

// Each operation under way holds the connection through self, so it lives on until its last
// handler has run, even when nobody else keeps it.
class SocketConnection : public Connection, public std::enable_shared_from_this<SocketConnection> {
public:
    SocketConnection(beast::tcp_stream stream, Schedule& schedule)
        : stream(std::move(stream))
        , schedule(schedule) {}

    template <class Request> void Accept(Request request, std::function<void()> opened) {
        stream.binary(true);
        stream.read_message_max(largestMessage);
        // The handshake reads the request until its handler runs, so the handler shares it.
        auto kept = std::make_shared<Request>(std::move(request));
        stream.async_accept(*kept, [self = shared_from_this(), kept, opened](error_code problem) {
            if (problem)
                return;
            // Comes before the first Read, so that onFrame can be set before a frame arrives.
            // After a failed handshake it isn't called at all.
            opened();
            self->Read();
        });
    }

    void Send(wire::Bytes frame) override {
        if (isClosed || isStalled)
            return;
        outgoing.push_back(std::move(frame));
        // Beast allows one write at a time. The frame being written stays at the front, so a size
        // of 1 means that none was under way; with 2 or more, the handler in Write goes on to the
        // next.
        if (outgoing.size() == 1)
            Write();
    }

    void Close() override {
        if (std::exchange(isClosed, true))
            return;
        beast::get_lowest_layer(stream).close();
        // Posted, since Close may be called from within onFrame, and a function must not be
        // destroyed while it runs. Clearing both also lets go of whatever they hold.
        asio::post(stream.get_executor(), [self = shared_from_this()] {
            if (self->onClosed)
                self->onClosed();
            self->onFrame = nullptr;
            self->onClosed = nullptr;
        });
    }

    void Stall() override {
        if (isClosed || std::exchange(isStalled, true))
            return;
        beast::get_lowest_layer(stream).cancel(); // a waiting read would go on answering pings
        // The action holds the connection and the connection holds the timer, so a stalled one
        // stays alive until the 60 seconds are over or ~Network empties the action.
        forgetting = schedule.After(60, [self = shared_from_this()] { self->Close(); });
    }

private:
    void Broke() {
        // The cancelled read and write of a stalled connection end here with an error, and must
        // not close the socket that is meant to hang.
        if (!isStalled)
            Close();
    }

    void Read() {
        if (isClosed || isStalled)
            return;
        stream.async_read(incoming, [self = shared_from_this()](error_code problem, std::size_t) {
            if (problem)
                return self->Broke();
            if (self->onFrame && !self->isClosed && self->stream.got_binary()) {
                const auto data = self->incoming.cdata();
                // The view is valid only until consume below; who needs the bytes for longer must
                // copy them.
                self->onFrame({static_cast<const std::uint8_t*>(data.data()), data.size()});
            }
            self->incoming.consume(self->incoming.size());
            self->Read();
        });
    }

    void Write() {
        stream.async_write(asio::buffer(outgoing.front()),
                           [self = shared_from_this()](error_code problem, std::size_t) {
                               if (problem)
                                   return self->Broke();
                               self->outgoing.pop_front();
                               if (!self->outgoing.empty())
                                   self->Write();
                           });
    }

    ws::stream<beast::tcp_stream> stream;
    Schedule& schedule;
    Timer forgetting;
    beast::flat_buffer incoming;
    std::deque<wire::Bytes> outgoing;
    bool isClosed = false, isStalled = false;
};

std::string Decoded(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        int code = 0;
        // Both characters must be hex digits: "%41" becomes A, while "%4G" and a "%4" at the end
        // stay as they are.
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(&text[i + 1], &text[i + 1] + 2, code, 16).ptr == &text[i + 1] + 2) {
            plain += static_cast<char>(code);
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}

HttpRequest Parse(const http::request<http::string_body>& request) {
    HttpRequest parsed;
    parsed.method = std::string(request.method_string());
    parsed.body = request.body();
    const std::string target(request.target());
    const auto question = target.find('?');
    parsed.path = Decoded(std::string_view(target).substr(0, question));
    if (question == std::string::npos)
        return parsed;
    // Split before decoding, so that an encoded & or = remains part of its text. "a=1&b" gives a
    // as "1" and b as an empty text; of two equal names the later one wins.
    std::string_view rest = std::string_view(target).substr(question + 1);
    while (!rest.empty()) {
        const std::string_view pair = rest.substr(0, rest.find('&'));
        // Skips the & as well; the last pair has none, so the step is limited to what is left.
        rest.remove_prefix(std::min(rest.size(), pair.size() + 1));
        const auto equals = pair.find('=');
        parsed.query[Decoded(pair.substr(0, equals))] =
            equals == std::string_view::npos ? "" : Decoded(pair.substr(equals + 1));
    }
    return parsed;
}

bool NamesThisMachine(std::string_view host) {
    // Cuts off the port: "localhost:8080" becomes "localhost". Without a colon the whole text
    // stays.
    host = host.substr(0, host.rfind(':'));
    return host == "127.0.0.1" || host == "localhost";
}

// A web page of another site can make a browser ask us, also under a name of its own that leads here.
bool IsForeign(const http::request<http::string_body>& request) {
    const std::string host(request[http::field::host]), origin(request[http::field::origin]),
        site(request["Sec-Fetch-Site"]);
    // Absent headers read as empty: without a host the request is foreign, but without the other
    // two it can pass, as programs other than browsers leave them out. The origin has to match
    // with its port, so a page from another port of this machine is foreign too.
    return !NamesThisMachine(host) || (!origin.empty() && origin != "http://" + host) ||
        (!site.empty() && site != "none" && site != "same-origin");
}

// A visitor before it is clear whether a web page or a WebSocket is wanted.
class Visitor : public std::enable_shared_from_this<Visitor> {
public:
    Visitor(tcp::socket socket, Network& network)
        : stream(std::move(socket))
        , network(network) {
        parser.body_limit(largestMessage);
    }

    void Read() {
        // The whole request has to arrive within this time. After an error no handler holds the
        // visitor any longer, and it goes with its socket.
        stream.expires_after(std::chrono::seconds(30));
        http::async_read(stream, buffer, parser, [self = shared_from_this()](error_code problem, std::size_t) {
            if (!problem)
                self->Answer();
        });
    }

private:
    void Answer() {
        // The deadline would otherwise move along with the stream into the WebSocket and cut it
        // off.
        stream.expires_never();
        auto request = parser.release();
        const HttpRequest parsed = Parse(request);
        const bool isForeign = IsForeign(request);
        // An upgrade on a path that hasPath doesn't know goes on to onHttp like any other request.
        if (!isForeign && ws::is_upgrade(request) && network.hasPath && network.hasPath(parsed.path)) {
            beast::get_lowest_layer(stream).socket().set_option(tcp::no_delay(true));
            const auto connection = std::make_shared<SocketConnection>(std::move(stream), network);
            connection->Accept(std::move(request), [&network = network, path = parsed.path, connection] {
                network.onConnected(path, connection);
            });
            return;
        }
        const HttpReply reply =
            isForeign ? HttpReply{403, "This server speaks with this machine only\n"} : network.onHttp(parsed);
        if (!reply.location.empty())
            response.set(http::field::location, reply.location);
        response.result(static_cast<unsigned>(reply.status));
        response.set(http::field::content_type, reply.type);
        response.keep_alive(false);
        response.body() = parsed.method == "HEAD" ? "" : reply.body;
        // Derives the length header from the body, so the body must be set before.
        response.prepare_payload();
        http::async_write(stream, response, [self = shared_from_this()](error_code, std::size_t) {
            error_code ignored;
            // Tells the other side that the reply is complete.
            self->stream.socket().shutdown(tcp::socket::shutdown_send, ignored);
        });
    }

    beast::tcp_stream stream;
    Network& network;
    beast::flat_buffer buffer;
    http::request_parser<http::string_body> parser;
    http::response<http::string_body> response;
};

}

struct Network::Impl {
    explicit Impl(unsigned short port)
        : acceptor(context, tcp::endpoint(asio::ip::address_v4::loopback(), port)) {}

    void Accept(Network& network) {
        acceptor.async_accept([this, &network](error_code problem, tcp::socket socket) {
            // The acceptor is closing, so the chain ends; after any other error it goes on with
            // the next visitor.
            if (problem == asio::error::operation_aborted)
                return;
            if (!problem)
                std::make_shared<Visitor>(std::move(socket), network)->Read();
            Accept(network);
        });
    }

    static double MachineSeconds() {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    }
    double Now() const { return stoppedAt ? *stoppedAt : MachineSeconds() - origin; }
    void StartClock() {
        // Goes on from where the clock stood: stopped at 5 with the machine at 1000, origin is
        // 995, and at 1001 Now gives 6. It needs the old stoppedAt, so the reset comes after.
        origin = MachineSeconds() - Now();
        stoppedAt.reset();
        SetAlarm();
    }
    void StopClock() {
        if (!stoppedAt)
            alarm.cancel();
        stoppedAt = Now();
    }

    void SetAlarm() {
        if (stoppedAt || waiting.empty())
            return;
        // Setting a new time cancels the former wait, whose handler then returns at its first
        // test. A timer further away than an hour just takes several rounds: after 3600 seconds
        // nothing is due yet and the alarm is set again.
        alarm.expires_after(std::chrono::duration_cast<std::chrono::steady_clock::duration>(
            std::chrono::duration<double>(std::min(waiting.begin()->first - Now(), 3600.0))));
        alarm.async_wait([this](error_code problem) {
            if (problem)
                return;
            // The time is taken once, so an action that keeps asking for no delay can't hold the
            // thread in this loop.
            for (const double now = Now(); !waiting.empty() && waiting.begin()->first <= now;)
                RunFirst();
            SetAlarm();
        });
    }

    void RunFirst() {
        // Taken out first, because the action may add timers itself. The lock fails when the owner
        // has dropped its Timer, which is how one is cancelled.
        const auto action = waiting.extract(waiting.begin()).mapped().lock();
        try {
            if (action)
                std::exchange(*action, nullptr)();
        } catch (const std::exception& fault) { // ends only itself
            std::fprintf(stderr, "devserver: a delayed action failed: %s\n", fault.what());
        }
    }

    asio::io_context context{1};
    tcp::acceptor acceptor;
    asio::signal_set signals{context};
    asio::steady_timer alarm{context};
    // Weak, so that the Timer given to the caller is the only owner. A cancelled entry stays until
    // its time and is then skipped; entries of equal time run in the order they were added.
    std::multimap<double, std::weak_ptr<std::function<void()>>> waiting; // by their time
    std::optional<double> stoppedAt = 0; // until it runs: who steps it by hand gets the same times in every run
    double origin = 0;
};

Network::Network(unsigned short port)
    : impl(std::make_unique<Impl>(port)) {
    // No handler runs before Run or Poll, so the callbacks can still be set after construction.
    impl->Accept(*this);
}

Network::~Network() {
    // The map is emptied first, since what an action held may reach for it while being destroyed.
    for (const auto& [time, timer] : std::exchange(impl->waiting, {})) // those that nobody cancels hold themselves
        if (const auto action = timer.lock())
            std::exchange(*action, nullptr);
}

unsigned short Network::Port() const {
    return impl->acceptor.local_endpoint().port();
}

void Network::Run() {
    const auto work = asio::make_work_guard(impl->context);
    // Sets the alarm for the timers that were added before.
    impl->StartClock();
    impl->context.run();
}

void Network::Stop() {
    impl->context.stop();
}

void Network::StopOnSignals() {
    for (const int signal : {SIGINT, SIGTERM, SIGHUP})
        impl->signals.add(signal);
    impl->signals.async_wait([this](error_code, int) { Stop(); });
}

void Network::Post(std::function<void()> action) {
    asio::post(impl->context, std::move(action));
}

bool Network::Poll() {
    impl->StopClock();
    // A poll that runs out of work leaves the context stopped, and the next would do nothing
    // without this.
    impl->context.restart();
    return impl->context.poll() > 0;
}

void Network::Advance(double seconds) {
    impl->StopClock();
    const double end = Now() + seconds;
    while (!impl->waiting.empty() && impl->waiting.begin()->first <= end) {
        // Each action sees the time it was due: from 10, Advance(5) runs one due at 12, and if
        // that asks for 2 more seconds, the next at 14, and ends at 15. An overdue one doesn't
        // turn the clock back.
        impl->stoppedAt = std::max(Now(), impl->waiting.begin()->first);
        impl->RunFirst();
    }
    impl->stoppedAt = end;
}

double Network::Now() const {
    return impl->Now();
}

Timer Network::After(double seconds, std::function<void()> action) {
    const auto timer = std::make_shared<std::function<void()>>(std::move(action));
    const auto entry = impl->waiting.emplace(Now() + std::max(0.0, seconds), timer);
    // Only a new earliest entry changes the alarm; while the clock is stopped, SetAlarm does
    // nothing.
    if (entry == impl->waiting.begin())
        impl->SetAlarm();
    return timer;
}

}
