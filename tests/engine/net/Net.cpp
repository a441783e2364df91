#include "tests/engine/net/server/LocalServer.h"
#include "engine/core/World.h"
#include "engine/net/Address.h"
#include "engine/net/Http.h"
#include "engine/net/WebSocket.h"

#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <thread>

using namespace kivo;
using testing::ElementsAre;
using testing::HasSubstr;
namespace fs = std::filesystem;

namespace {

class NetTest : public testing::Test {
protected:
    World world;
    std::vector<std::string> diary;

    bool StepUntil(const std::function<bool()>& done, double seconds = 60) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        while (!done()) {
            if (std::chrono::steady_clock::now() > end)
                return false;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            world.Step(0.001f);
        }
        return true;
    }

    std::unique_ptr<WebSocket> Connect(const std::string& address, WebSocket::Limits limits = {}) {
        auto socket = std::make_unique<WebSocket>(address, limits);
        socket->OnOpen = [this] { diary.push_back("open"); };
        socket->OnClosed = [this](int code, const std::string& reason) {
            diary.push_back("closed " + std::to_string(code) + " " + reason);
        };
        socket->OnError = [this](const std::string&) { diary.push_back("error"); };
        socket->OnBinary = [this](const std::string& bytes) { diary.push_back("message " + bytes); };
        socket->OnPong = [this] { diary.push_back("pong"); };
        socket->Open();
        return socket;
    }
    HttpAnswer Fetch(HttpRequest request) {
        const HttpCall call = Http::Send(std::move(request));
        EXPECT_FALSE(call.IsDone());
        EXPECT_TRUE(StepUntil([&] { return call.IsDone(); }));
        return call.Answer();
    }
};

TEST(AddressTest, IsTakenApartAndShownWithoutItsSecrets) {
    const auto parts = [](std::string_view text) {
        const auto a = Address::Parse(text);
        return a ? a->scheme + " " + a->host + " " + a->port + " " + a->target : "none";
    };
    EXPECT_EQ(parts("WSS://example.org/websocketMS"), "wss example.org 443 /websocketMS");
    EXPECT_EQ(parts("ws://127.0.0.1:5000?room=1#x"), "ws 127.0.0.1 5000 /?room=1");
    EXPECT_EQ(parts("https://me:pass@[::1]:81/a"), "https ::1 81 /a");
    for (const char* wrong : {"", "example.org", "file:///etc/passwd", "ws://", "ws://host:port/", "ws://a b/"})
        EXPECT_EQ(parts(wrong), "none") << wrong;

    EXPECT_EQ(Address::ForLog("https://me:pass@example.org/a?token=1#b"), "https://example.org/a");
    EXPECT_EQ(Address::ForLog("/local/file@2?x"), "/local/file@2");
}

TEST_F(NetTest, AWebSocketCarriesMessagesBothWaysAndEndsOnce) {
    LocalServer server;
    const auto socket = Connect(server.At("ws", "/echo"));
    ASSERT_TRUE(StepUntil([&] { return socket->IsOpen(); }));
    for (const char* text : {"one", "two", "three"})
        socket->Send(text);
    socket->Ping();
    ASSERT_TRUE(StepUntil([&] { return diary.size() == 5; }));
    EXPECT_THAT(diary, testing::UnorderedElementsAre("open", "message one", "message two", "message three", "pong"));
    EXPECT_EQ(server.pings, 1);

    diary.clear();
    socket->Send("last words");
    socket->Close();
    EXPECT_FALSE(socket->IsOpen());
    EXPECT_THROW(socket->Send("too late"), std::logic_error);
    ASSERT_TRUE(StepUntil([&] { return !diary.empty() && diary.back().starts_with("closed"); }));
    StepUntil([] { return false; }, 0.05);
    EXPECT_LE(diary.size(), 2u);
}

TEST_F(NetTest, AWebSocketTellsHowItEnded) {
    LocalServer server;
    const auto limits = [](bool patient) {
        return WebSocket::Limits{.connectTimeout = patient ? 60 : 0.1, .maxMessage = 1000};
    };
    struct Case {
        std::string address;
        std::vector<std::string> told;
    };
    const std::string nobody = [] { return LocalServer().At("ws", "/echo"); }();
    const Case cases[] = {
        {server.At("ws", "/bye"), {"open", "closed 4001 enough"}},
        {server.At("ws", "/rude"), {"open", "error"}},
        {server.At("ws", "/mute"), {"error"}},
        {server.At("ws", "/hello"), {"open"}},
        {server.At("http", "/echo"), {"error"}},
        {nobody, {"error"}},
        {"ws://no-such-host.invalid/", {"error"}},
    };
    for (const Case& one : cases) {
        diary.clear();
        const auto socket = Connect(one.address, limits(one.told[0] == "open"));
        EXPECT_TRUE(StepUntil([&] { return diary.size() >= one.told.size(); })) << one.address;
        EXPECT_EQ(diary, one.told) << one.address;
    }

    diary.clear();
    const auto socket = Connect(server.At("ws", "/echo"), limits(true));
    ASSERT_TRUE(StepUntil([&] { return socket->IsOpen(); }));
    socket->Send(std::string(1001, 'x'));
    ASSERT_TRUE(StepUntil([&] { return diary.size() == 2; }));
    EXPECT_THAT(diary, ElementsAre("open", "error")) << "longer than what may be received";
}

TEST_F(NetTest, ADetachedOrReplacedWebSocketIsSilent) {
    LocalServer server;
    auto first = Connect(server.At("ws", "/echo"));
    ASSERT_TRUE(StepUntil([&] { return first->IsOpen(); }));
    first->Send("on its way");
    StepUntil([] { return false; }, 0); // the answer may wait in the queue already
    first->Detach();
    StepUntil([] { return false; }, 0.05);
    EXPECT_THAT(diary, ElementsAre("open"));

    auto second = Connect(server.At("ws", "/bye"));
    second->OnClosed = [&] { second = Connect(server.At("ws", "/echo")); }; // from inside its own callback
    ASSERT_TRUE(StepUntil([&] { return diary.size() == 3 && second->IsOpen(); }));
}

TEST_F(NetTest, OnlyTrustedServersAreSpokenTo) {
    const auto known = LocalServer::Certificate::For("localhost");
    const fs::path authorities = fs::temp_directory_path() / ("kivo-trust-" + std::to_string(::getpid()));
    std::ofstream(authorities) << known.certificate;
    ::setenv("SSL_CERT_FILE", authorities.c_str(), 1);
    LocalServer trusted(known), stranger(LocalServer::Certificate::For("localhost"));

    const auto good = Connect(trusted.At("wss", "/echo"));
    EXPECT_TRUE(StepUntil([&] { return good->IsOpen(); }));
    EXPECT_EQ(Fetch({.address = trusted.At("https", "/hello")}).bytes, "hello");
    for (const std::string& host : {stranger.At("", ""), trusted.At("", "", "127.0.0.1")}) {
        diary.clear();
        const auto bad = Connect("wss" + host + "/echo");
        EXPECT_TRUE(StepUntil([&] { return !diary.empty(); }));
        EXPECT_THAT(diary, ElementsAre("error")) << host;
        EXPECT_FALSE(Fetch({.address = "https" + host + "/hello"}).HasArrived()) << host;
    }
    fs::remove(authorities);
}

TEST_F(NetTest, HttpAnswersWithEverythingThatIsAsked) {
    LocalServer server;
    const HttpAnswer hello = Fetch({.address = server.At("http", "/hello")});
    EXPECT_TRUE(hello.IsSuccess());
    EXPECT_EQ(hello.bytes, "hello");
    EXPECT_FALSE(hello.wasRedirected);

    const HttpAnswer missing = Fetch({.address = server.At("http", "/missing"), .keepAlive = false});
    EXPECT_EQ(missing.status, 404);
    EXPECT_EQ(missing.statusText, "Not Found");
    EXPECT_FALSE(missing.IsSuccess());

    const HttpAnswer head = Fetch({.address = server.At("http", "/moved"), .method = HttpRequest::Method::Head});
    EXPECT_TRUE(head.wasRedirected);
    EXPECT_EQ(head.finalAddress, server.At("http", "/hello?code=7"));

    const std::string body(900'000, 'p');
    EXPECT_EQ(Fetch({.address = server.At("http", "/put"), .method = HttpRequest::Method::Put, .body = body}).bytes,
              body);
}

TEST_F(NetTest, HttpFailuresSayWhy) {
    LocalServer server;
    const std::string nobody = [] { return LocalServer().At("http", "/"); }();
    const HttpRequest failing[] = {
        {.address = server.At("http", "/slow"), .totalTimeout = 0.1f},
        {.address = server.At("http", "/big"), .maxBytes = 999'999},
        {.address = nobody},
        {.address = "file:///etc/hostname"},
        {.address = "not an address"},
    };
    for (const HttpRequest& request : failing) {
        const HttpAnswer answer = Fetch(request);
        EXPECT_FALSE(answer.HasArrived()) << request.address;
        EXPECT_FALSE(answer.problem.empty()) << request.address;
        EXPECT_TRUE(answer.bytes.empty());
    }

    bool told = false;
    HttpCall aborted = Http::Get(server.At("http", "/hello"), [&] { told = true; });
    aborted.Abort();
    StepUntil([] { return false; }, 0.05);
    EXPECT_FALSE(told);
    EXPECT_TRUE(aborted.IsDone());
}

TEST_F(NetTest, LocalFilesAreReadBeneathTheirFolderOnly) {
    const fs::path folder = fs::temp_directory_path() / ("kivo-local-" + std::to_string(::getpid()));
    fs::create_directories(folder / "open");
    std::ofstream(folder / "open/file") << "inside";
    std::ofstream(folder / "secret") << "outside";
    fs::create_symlink(folder / "secret", folder / "open/link");

    const auto read = [&](const std::string& address) {
        return Fetch({.address = address, .localFolder = folder / "open"});
    };
    EXPECT_EQ(read((folder / "open/file").string()).bytes, "inside");
    EXPECT_EQ(read("file").bytes, "inside");
    for (const std::string& path : {std::string("../secret"), std::string("link"), (folder / "secret").string()})
        EXPECT_EQ(read(path).status, 404) << path;
    EXPECT_FALSE(Fetch({.address = (folder / "open/file").string()}).HasArrived()) << "not without being asked to";
    fs::remove_all(folder);
}

}
