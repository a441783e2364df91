/*
 * Runs a development server on its own thread while the test's thread steps the game's frames, so
 * both ends of a real connection live in one process. A test starts the server, builds a player's
 * services on its address, then steps frames until a condition holds. The server's world belongs
 * to the server's thread: while that runs, questions go there as posted actions, and after the
 * stop the world can be read directly.
 */
#pragma once
#include "devserver/Server.h"
#include "engine/app/Arguments.h"
#include "engine/core/Container.h"
#include "engine/core/World.h"
#include "game/net/MainServerConnection.h"
#include "protocol/clients/AuthService.h"
#include "tests/net/Listeners.h"

#include <future>
#include <gmock/gmock.h>
#include <thread>

namespace kivo {

// A development server on a thread of its own, and the frames of a game that talks to it.
struct LiveServer {
    explicit LiveServer(devserver::Options options = {})
        : server(WithFreePort(std::move(options)))
        , thread([this] { server.Run(); }) {}
    ~LiveServer() { Stop(); }

    // A second call finds nothing to join and returns, so a test may stop early to read the world
    // and the destructor may still call this.
    void Stop() {
        if (!thread.joinable())
            return;
        server.Stop();
        thread.join();
    }

    // On the server's thread; waits for the end.
    template <class Action> auto Ask(Action action) {
        // The action runs by reference to this stack frame, which holds because the caller blocks
        // until the answer is set. It must return a value, and asking from the server's own thread
        // would wait forever.
        std::promise<decltype(action(server.GetWorld()))> answer;
        server.Post([&](devserver::World& world) { answer.set_value(action(world)); });
        return answer.get_future().get();
    }

    bool StepUntil(const std::function<bool()>& done, double seconds = 20) {
        const auto begin = std::chrono::steady_clock::now();
        auto last = begin;
        while (!done()) {
            std::this_thread::sleep_for(std::chrono::microseconds(200));
            const auto now = std::chrono::steady_clock::now();
            if (std::chrono::duration<double>(now - begin).count() > seconds)
                return false;
            // The exchange yields the previous time and stores the new one, so each frame gets the
            // time really passed, sleep included.
            frames.Step(std::chrono::duration<float>(now - std::exchange(last, now)).count());
        }
        return true;
    }

    World frames;
    devserver::Server server;

private:
    static devserver::Options WithFreePort(devserver::Options options) {
        options.port = 0;
        return options;
    }
    // Declared after the server because members are built in order and the thread uses the server
    // at once.
    std::thread thread;
};

// Logs in as a guest, and with the same token again.
class GuestLogin : public IAuthenticationManager {
public:
    Ref<MainServerConnection> connection;
    std::string token;
    Shared<DataMainServer::Auth::AuthenticateRes> answer;

    void TryToAuthenticate(Callback<bool> onComplete) override {
        complete = std::move(onComplete);
        if (!token.empty())
            return Authenticate();
        connection->AuthService->NewGuest(DataMainServer::Auth::NewGuestReq())
            .NotSettingTargetOnPurpose()
            .OnComplete([this](const DataMainServer::Auth::NewGuestRes& guest) {
                token = guest.AuthToken;
                Authenticate();
            });
    }
    kivo::AuthenticationState AuthenticationState() const override { return state; }

    // The new state is in place before listeners hear of it, and setting the same state again
    // raises nothing.
    void SetState(kivo::AuthenticationState next) {
        if (const auto old = std::exchange(state, next); old != next)
            OnAuthenticationStateChanged.Raise(next, old);
    }

private:
    void Authenticate() {
        DataMainServer::Auth::AuthenticateReq request;
        request.AuthTokenList = {token};
        connection->AuthService->Authenticate(request).NotSettingTargetOnPurpose().OnComplete(
            [this](const DataMainServer::Auth::AuthenticateRes& result) {
                answer = result;
                // The answer is stored first, so listeners to the state can already read it.
                SetState(kivo::AuthenticationState::AUTHENTICATED);
                complete(true);
            });
    }
    Callback<bool> complete;
    kivo::AuthenticationState state = kivo::AuthenticationState::NOT_AUTHENTICATED;
};

// One player's services, as the game's project container binds them.
struct PlayerServices {
    explicit PlayerServices(const std::string& address) {
        const std::string url = address + "/websocket";
        const char* words[] = {"game", "--server", url.c_str()};
        arguments = Arguments(3, words);
        container.BindInstance(&arguments);
        container.BindInstance(&login).As<IAuthenticationManager>();
        Listeners::Bind(container);
        container.Bind<KivoRpcSocketConnectionFactory>();
        container.Bind<MainServerConnection>().OnNewObject();
        connection = container.Get<MainServerConnection>();
        // The connection is built with the login bound, and the login needs the connection, so
        // this half of the circle is closed by hand.
        login.connection = connection;
        // Falling back here makes the next login a change again, which listeners then hear.
        connection->OnConnectionStateChanged.Subscribe(&login, [this](bool connected) {
            if (!connected)
                login.SetState(AuthenticationState::NOT_AUTHENTICATED);
        });
    }

    Container container;
    Arguments arguments;
    GuestLogin login;
    Ref<MainServerConnection> connection;
};

}
