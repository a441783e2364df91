/*
 * Lets connection tests run without a network, a login service or real time. MainServerConnection
 * is built by a container that hands it a fake socket factory, a fake login and listeners that do
 * nothing. A test moves the socket and the login from state to state by hand, reads what was sent
 * from `written` and `urls`, and replies with Answer. Work that waits for a frame, such as sending
 * a call, needs a Step.
 */
#pragma once
#include "engine/app/Arguments.h"
#include "engine/core/Container.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/phone/Device.h"
#include "engine/storage/DataFolder.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/net/MainServerConnection.h"
#include "tests/net/Listeners.h"

#include <gmock/gmock.h>

namespace kivo {

// A socket that does as the test says. Calls arrive in `written`.
struct FakeSocket : IKivoRpcSocketConnection, IServiceWriter {
    explicit FakeSocket(RpcCallManager& manager)
        : manager(manager) {}

    bool IsConnected() const override { return state == KivoRpcSocketState::CONNECTED; }
    void Connect(const std::string& url) override {
        urls.push_back(url);
        Set(KivoRpcSocketState::CONNECTING);
    }
    void Disconnect() override { Set(KivoRpcSocketState::DISCONNECTED); }
    void BeforeLongLoad() override {}
    void Update() override {}
    void Dispose() override {}
    bool CanWrite() const override { return IsConnected(); }
    void Write(int id, ByteView data) override { written.push_back({id, Bytes(data.begin(), data.end())}); }

    void Set(KivoRpcSocketState next) {
        const auto previous = std::exchange(state, next);
        if (previous == next)
            return;
        // Done before the event, so that its listeners can write at once, or on a loss find the
        // writer gone.
        manager.SetWriter(IsConnected() ? this : nullptr);
        OnStateChanged.Raise(next, previous);
    }
    // Answers a call with a record, or with an error where there is none.
    void Answer(std::size_t call, const wire::Record* record) {
        const auto& [id, request] = written.at(call);
        // The request begins with its call id in two bytes, which the answer repeats; then 1 marks
        // a result and 2 an error, which has no body.
        Bytes answer = {request[0], request[1], static_cast<std::uint8_t>(record ? 1 : 2)};
        if (record) {
            const Bytes body = NetworkUtil::SerializeThrift(*record);
            answer.insert(answer.end(), body.begin(), body.end());
        }
        manager.ProcessMessage(id, answer);
    }

    RpcCallManager& manager;
    KivoRpcSocketState state = KivoRpcSocketState::DISCONNECTED;
    std::vector<std::string> urls;
    std::vector<std::pair<int, Bytes>> written;
};

struct FakeSockets : KivoRpcSocketConnectionFactory {
    std::unique_ptr<IKivoRpcSocketConnection> CreateSocketConnection(RpcCallManager& manager) override {
        auto made = std::make_unique<FakeSocket>(manager);
        // The connection owns the socket; this pointer follows the newest one and isn't cleared
        // when that dies.
        last = made.get();
        return made;
    }
    FakeSocket* last = nullptr;
};

struct FakeLogin : IAuthenticationManager {
    void TryToAuthenticate(Callback<bool> onComplete) override { complete = std::move(onComplete); }
    kivo::AuthenticationState AuthenticationState() const override { return state; }
    // Raises the event even when the state stays the same, unlike the socket's Set.
    void Set(kivo::AuthenticationState next) {
        const auto old = std::exchange(state, next);
        OnAuthenticationStateChanged.Raise(next, old);
    }
    void Succeed() {
        Set(kivo::AuthenticationState::AUTHENTICATED);
        // Needs a TryToAuthenticate before it, which leaves the callback here.
        complete(true);
    }
    Callback<bool> complete;
    kivo::AuthenticationState state = kivo::AuthenticationState::NOT_AUTHENTICATED;
};

// The main server's connection over a fake socket, with clocks that only the test moves.
struct ConnectionFixture : testing::Test {
    ConnectionFixture() {
        // mkdtemp replaces the X's in place, so it needs a string that can be written to.
        std::string name = (std::filesystem::temp_directory_path() / "kivo-net-XXXXXX").string();
        folder = mkdtemp(name.data());
        DataFolder::Choose(folder);
        KivoPlayerPrefs::SetImplementation(std::make_shared<PlayerPrefsInMemory>());
        Time::UseManualClock();
        listening = Log::Subscribe([this](const LogLine& line) { log += line.text + "\n"; });
        container.BindInstance(&sockets).As<KivoRpcSocketConnectionFactory>();
        container.BindInstance(&login).As<IAuthenticationManager>();
        Listeners::Bind(container);
        container.BindInstance(&arguments);
        container.Bind<MainServerConnection>().OnNewObject();
    }
    ~ConnectionFixture() override {
        // The scene's objects go first, while the log, the clock and the storage they may use are
        // still there.
        world.ClearScene();
        listening.reset();
        Time::UseRealClock();
        KivoPlayerPrefs::SetImplementation(nullptr);
        std::filesystem::remove_all(folder);
    }

    void Open() {
        connection = container.Get<MainServerConnection>();
        world.Step(0.01f);
    }
    FakeSocket& Socket() { return *sockets.last; }
    void Step(float seconds = 0.01f) { world.Step(seconds); }
    // Until the next attempt begins.
    double SecondsUntilAttempt() {
        const std::size_t before = Socket().urls.size();
        double seconds = 0;
        for (; Socket().urls.size() == before && seconds < 200; seconds += 0.1)
            Step(0.1f);
        return seconds;
    }

    std::filesystem::path folder;
    World world;
    std::string log;
    std::shared_ptr<void> listening;
    FakeSockets sockets;
    FakeLogin login;
    Arguments arguments;
    // Stands behind the fakes it points to, so that it is destroyed before them.
    Container container;
    Ref<MainServerConnection> connection;
};

}
