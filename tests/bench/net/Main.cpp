// Calls a second over one loopback connection to the development server, by how many of them wait for their answers.
#include "devserver/Server.h"
#include "engine/core/MainThread.h"
#include "game/net/KivoRpcSocket.h"
#include "protocol/clients/AuthService.h"

#include <chrono>
#include <iostream>
#include <thread>

using namespace kivo;
using namespace DataMainServer::Auth;

namespace {

// Server and client share one process: the server runs on its own thread, while this side moves on
// by calls to Frame. The order of the members matters: the thread uses the server as soon as it
// starts, and client and socket hold on to the manager.
struct Measured {
    devserver::Server server;
    std::thread thread{[this] { server.Run(); }};
    RpcCallManager manager{60};
    NetworkClient::MainServer::ServiceAuthService client{manager};
    KivoRpcSocketConnectionHttp socket{manager};
    std::chrono::steady_clock::time_point lastFrame = std::chrono::steady_clock::now();
    int answered = 0;
    bool isOver = false;

    explicit Measured(devserver::Options options)
        : server(std::move(options)) {
        socket.Connect(server.Address() + "/websocket");
        while (!socket.IsConnected())
            Frame();
    }
    ~Measured() {
        // Run has to end before the join can return, and destroying a thread that was not joined
        // would end the program.
        server.Stop();
        thread.join();
    }

    void Frame() {
        MainThread::RunPending();
        const auto now = std::chrono::steady_clock::now();
        manager.Update(std::chrono::duration<double>(now - std::exchange(lastFrame, now)).count());
    }
    void Call() {
        client.GetUserRepsOfTokens(GetUserRepsOfTokensReq()).NotSettingTargetOnPurpose().OnComplete([this] {
            ++answered;
            // Each answer starts the next call, which keeps the number outstanding level until
            // isOver is set.
            if (!isOver)
                Call();
        });
    }

    double CallsPerSecond(int outstanding, double seconds) {
        isOver = false;
        for (int i = 0; i < outstanding; ++i)
            Call();
        answered = 0;
        const auto begin = std::chrono::steady_clock::now();
        double passed = 0;
        // Goes on past the given time until as many answers have come as calls were made at first,
        // so 10,000 slow ones still count.
        while (passed < seconds || answered < outstanding) {
            Frame();
            passed = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
        }
        const double result = answered / passed;
        isOver = true;
        // Answers start no new calls now, so just the outstanding ones are left. Taking them in
        // lets the next measurement begin with none under way.
        for (const int all = answered + outstanding; answered < all;)
            Frame();
        return result;
    }
};

}

int main() {
    MainThread::Adopt();
    devserver::Options options;
    options.port = 0;
    Measured connection(options);
    connection.CallsPerSecond(100, 0.2); // warm up
    for (const int outstanding : {1, 100, 10'000})
        std::cout << "calls per second, " << outstanding
                  << " outstanding: " << static_cast<int>(connection.CallsPerSecond(outstanding, 2)) << "\n";
}
