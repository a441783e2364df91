// What the wire costs: a log-in answer against stock Thrift C++ of the same schema, and calls by their number at once.
#include "AuthenticateRes_types.h"
#include "game/net/rpc/RpcCallManager.h"
#include "protocol/NetworkUtil.h"
#include "protocol/clients/MatchmakingService.h"
#include "protocol/records/shared/AuthenticateRes.h"
#include "protocol/server/MatchmakingService.h"
#include "tests/protocol/Fill.h"

#include <chrono>
#include <iostream>
#include <thrift/protocol/TCompactProtocol.h>
#include <thrift/transport/TBufferTransports.h>

using namespace kivo;

namespace {

// The fastest of many runs, in nanoseconds: the machine has other work too.
template <class Action> double Fastest(int runs, Action action) {
    // Some 31 years, so the first run replaces it; with no runs it would be returned as it is.
    double best = 1e18;
    for (int i = 0; i < runs; ++i) {
        const auto start = std::chrono::steady_clock::now();
        action();
        best =
            std::min(best, std::chrono::duration<double, std::nano>(std::chrono::steady_clock::now() - start).count());
    }
    return best;
}

// Both sides handle the same values: ours writes the filled record, and the stock record is read
// from those bytes. This needs both to agree on the schema and the compact protocol.
void CompareLogIn() {
    using apache::thrift::protocol::TCompactProtocolT;
    using apache::thrift::transport::TMemoryBuffer;

    DataMainServer::Auth::AuthenticateRes answer;
    Filler(7, 5).Fill(answer);
    const Bytes bytes = NetworkUtil::SerializeThrift(answer);

    const auto buffer = std::make_shared<TMemoryBuffer>();
    TCompactProtocolT<TMemoryBuffer> protocol(buffer);
    Stock::AuthenticateRes::AuthenticateRes stock;
    // The buffer only looks at these bytes, neither copying nor freeing them, so they must outlive
    // it.
    buffer->resetBuffer(const_cast<std::uint8_t*>(bytes.data()), bytes.size());
    stock.read(&protocol);

    constexpr int runs = 2000;
    const double ourRead =
        Fastest(runs, [&] { NetworkUtil::DeserializeThrift<DataMainServer::Auth::AuthenticateRes>(bytes); });
    const double ourWrite = Fastest(runs, [&] { NetworkUtil::SerializeThrift(answer); });
    const double stockRead = Fastest(runs, [&] {
        const auto in = std::make_shared<TMemoryBuffer>(const_cast<std::uint8_t*>(bytes.data()), bytes.size());
        TCompactProtocolT<TMemoryBuffer> reader(in);
        Stock::AuthenticateRes::AuthenticateRes read;
        read.read(&reader);
    });
    std::uint32_t stockSize = 0;
    const double stockWrite = Fastest(runs, [&] {
        const auto out = std::make_shared<TMemoryBuffer>();
        TCompactProtocolT<TMemoryBuffer> writer(out);
        stock.write(&writer);
        stockSize = out->available_read();
    });

    // A ratio below 1 means that ours is faster. The last one compares sums: 2 and 4 against 4 and
    // 4 give 0.5 for reading, 1 for writing and 6 / 8 = 0.75 together.
    std::cout << "login_answer_bytes: " << bytes.size() << '\n'
              << "login_answer_stock_bytes: " << stockSize << '\n'
              << "login_read_us: " << ourRead / 1000 << '\n'
              << "login_write_us: " << ourWrite / 1000 << '\n'
              << "login_read_vs_stock: " << ourRead / stockRead << '\n'
              << "login_write_vs_stock: " << ourWrite / stockWrite << '\n'
              << "login_read_write_vs_stock: " << (ourRead + ourWrite) / (stockRead + stockWrite) << '\n';
}

// The server in the same program; its answers are kept until asked for.
struct Loopback : IServiceWriter, DevServer::MainServer::MatchmakingServiceHandler {
    using Request = DataMainServer::Matchmaking::StartMatchmakingBetReq;
    using Response = DataMainServer::Matchmaking::StartMatchmakingBetRes;

    // This object is both ends of the wire: the manager hands each call to Write, and Answer
    // passes it to the session, which calls the handler below and returns the reply to the
    // manager.
    Loopback() {
        session.Add(*this);
        manager.SetWriter(this);
    }
    Response StartMatchmakingBet(const Request&) override { return {}; }
    bool CanWrite() const override { return true; }
    void Write(int id, ByteView data) override {
        // The id goes in front, low byte first: 1000 becomes 232 and 3, and the session's callback
        // gets back 232 | 3 << 8 = 1000. Only 16 bits travel, so ids must stay below 65536.
        Bytes frame{static_cast<std::uint8_t>(id), static_cast<std::uint8_t>(id >> 8)};
        frame.insert(frame.end(), data.begin(), data.end());
        frames.push_back(std::move(frame));
    }
    void Answer() {
        // Nothing reached from this loop may call Write, since appending could move the frames
        // while they are walked.
        for (const Bytes& frame : frames)
            session.Receive(frame);
        frames.clear();
    }

    RpcCallManager manager{10};
    NetworkClient::MainServer::ServiceMatchmakingService client{manager};
    std::vector<Bytes> frames;
    ServerSession session{
        [this](Bytes frame) { manager.ProcessMessage(frame[0] | frame[1] << 8, ByteView(frame).subspan(2)); }};
};

// Makes so many calls before the first answer comes.
double CostPerCall(int outstanding) {
    Loopback loop;
    int answered = 0;
    // About 20,000 calls in all, but at least 20 runs: 1 outstanding gives 20,000 runs, 100 give
    // 200, and 10,000 give 20 instead of 2.
    const double time = Fastest(std::max(20, 20000 / outstanding), [&] {
        for (int i = 0; i < outstanding; ++i)
            loop.client.StartMatchmakingBet(Loopback::Request()).NotSettingTargetOnPurpose().OnComplete([&] {
                ++answered;
            });
        loop.manager.Update(0.016);
        loop.Answer();
    });
    // The fastest batch is shared out among its calls; 0 tells that no answer came at all.
    return answered ? time / outstanding : 0;
}

}

int main() {
    CompareLogIn();
    for (const int outstanding : {1, 100, 10000})
        std::cout << "call_ns_with_" << outstanding << "_outstanding: " << CostPerCall(outstanding) << '\n';
}
