/*
 * Checks what the server keeps in its data file across restarts, full disks and kills, and whom
 * its web pages answer. Most tests start a server on a temporary file, change the world, let the
 * server go and open the same file with a new one. Time moves only when a test advances or polls
 * the network itself, so the tests decide when pending work is done. A file has one server at a
 * time, so the earlier one must be gone before the next is built.
 */
#include "devserver/Server.h"
#include "devserver/clubs/Clubs.h"
#include "devserver/services/DataUploadService.h"
#include "protocol/server/AuthEmailService.h"
#include "protocol/server/AuthGeneratedTicketService.h"

#include <arpa/inet.h>
#include <fstream>
#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/wait.h>

namespace kivo::devserver {

namespace {

struct Ticket {
    int tier = 0;
    std::optional<std::string> from;
    // Names the members that are packed, and a reader matches them by name, as the tests below
    // show.
    KIVO_KEPT(Ticket, tier, from)
    friend bool operator==(const Ticket&, const Ticket&) = default;
};

struct Pocket {
    std::int64_t coins = 0;
    std::map<std::string, std::vector<Ticket>> tickets;
    Shared<DataMainServer::UserRep> friendOf;
    KIVO_KEPT(Pocket, coins, tickets, friendOf)
};

// As it was while its tickets were only counted.
struct OldPocket {
    // Here tickets is a number while Pocket has a map under the same name, which gives the reader
    // a member whose type has changed.
    std::int64_t coins = 8, tickets = 7;
    KIVO_KEPT(OldPocket, coins, tickets)
};

struct Till {
    std::int64_t coins = 0;
    KIVO_KEPT(Till, coins)
};

// Stands in for a connection and keeps just the last frame, from which a test reads the answer.
struct Phone : Connection {
    void Send(wire::Bytes frame) override { last = std::move(frame); }
    void Close() override {}
    void Stall() override {}
    wire::Bytes last;
};

struct MemoryTest : testing::Test {
    MemoryTest() {
        // mkdtemp writes the unique letters over the X's in place, so the string has to be
        // writable.
        std::string name = std::filesystem::temp_directory_path() / "kivo-world-XXXXXX";
        folder = mkdtemp(name.data());
        options.port = 0;
        options.isQuiet = true;
        options.dataFile = folder / "world";
    }
    ~MemoryTest() override { std::filesystem::remove_all(folder); }

    std::filesystem::path folder;
    // Shared by the servers of one test, which is how a later one finds the earlier one's file.
    Options options;
};

}

TEST_F(MemoryTest, WhatIsKeptOutlivesRestartsInWhichNobodyAsksForIt) {
    std::string id;
    const std::vector<Ticket> tickets = {{2, "Ben"}, {3, {}}};
    {
        // The inner scope ends this server before the next one opens the file.
        Server server(options);
        Player& player = server.GetWorld().NewPlayer("Ada");
        id = player.Id();
        player.Get<Pocket>() = {-7, {{"boxes", tickets}}, player.rep};
    }
    { const Server unused(options); }
    // The server in between never asked for a Pocket, yet must have carried it along to this third
    // start.
    Server server(options);
    const Pocket& pocket = server.GetWorld().FindPlayer(id)->Get<Pocket>();
    EXPECT_EQ(pocket.coins, -7);
    EXPECT_EQ(pocket.tickets.at("boxes"), tickets);
    EXPECT_EQ(pocket.friendOf->Name, "Ada");
    // Still 40 after three starts, so residents are not added anew to a stored world.
    EXPECT_EQ(server.GetWorld().Residents().size(), 40u);
}

// Unpacking fills the members found in the data and leaves the others as they were. A Till gives a
// Pocket its 9 coins and spares the tickets; an OldPocket gives 8 coins, and its ticket count does
// not touch the map.
TEST(Kept, MembersMayComeAndGo) {
    Pocket pocket{5, {{"boxes", {{1, {}}}}}, nullptr};
    Till till;
    kept::Unpack(kept::Pack(pocket), till);
    EXPECT_EQ(till.coins, 5);
    kept::Unpack(kept::Pack(Till{9}), pocket);
    EXPECT_EQ(pocket.coins, 9);
    EXPECT_EQ(pocket.tickets.size(), 1u);
    kept::Unpack(kept::Pack(OldPocket()), pocket);
    EXPECT_EQ(pocket.coins, 8);
    EXPECT_EQ(pocket.tickets.size(), 1u);
    // Data that is cut short is an error, unlike data that lacks a member.
    EXPECT_THROW(kept::Unpack(kept::Pack(pocket).substr(0, 25), pocket), std::runtime_error);
}

TEST_F(MemoryTest, APromiseHoldsAfterARestartOnAnotherPort) {
    namespace mail = DataMainServer::AuthEmail;
    namespace ticket = DataMainServer::AuthGeneratedTicket;
    std::string id;
    ticket::FindTicketReq code;
    {
        Server server(options);
        World& world = server.GetWorld();
        Player& ada = world.NewPlayer("Ada");
        id = ada.Id();
        ada.SetLevel(10);
        ada.rep.PictureURL = StoreFile(world, "\xFF\xD8 a photograph");
        Client game(world, Client::Kind::Main, std::make_shared<Phone>());
        game.Login(ada);
        mail::SendEmailLoginLinkReq link;
        link.Email = "ada@example.org";
        game.Find<Service<DevServer::MainServer::AuthEmailServiceHandler>>()->SendEmailLoginLink(link);
        code.Code =
            game.Find<Service<DevServer::MainServer::AuthGeneratedTicketServiceHandler>>()->GenerateTicket({}).Code;
        for (auto& [clubId, club] : world.Get<ClubRegister>().clubs)
            if (club.info.ClubName == "Gin Palace") {
                // Leaves two matters open at the restart: Ada's application, and an invitation to
                // a resident.
                ApplyTo(club, ada);
                club.invited[world.Residents().front()->Id()] =
                    club.members.front().userId; // a beginner, who must refuse
            }
    }
    Server server(options);
    World& world = server.GetWorld();
    Player& ada = *world.FindPlayer(id);
    const std::string picture = ada.rep.PictureURL, here = world.WebAddress("");
    // The address was stored under the first server's port, so it has to follow the port of this
    // one.
    ASSERT_TRUE(picture.starts_with(here + "/files/")) << picture;
    EXPECT_EQ(AnswerPage(world, {"GET", picture.substr(here.size()), {}, {}}).body, "\xFF\xD8 a photograph");
    EXPECT_THAT(AnswerPage(world, {"GET", "/debug/mail", {}, {}}).body, testing::HasSubstr("ada@example.org kivo://"));
    // Gives the new server time to settle both: Ada is then a member, and no invitation is left
    // open.
    server.GetNetwork().Advance(10);
    ASSERT_TRUE(ClubOf(ada));
    EXPECT_TRUE(ClubOf(ada)->invited.empty());
    // The code must work for another client and a new guest, not just for the one who had it made.
    Client elsewhere(world, Client::Kind::Main, std::make_shared<Phone>());
    elsewhere.Login(world.NewPlayer("Guest"));
    auto* tickets = elsewhere.Find<Service<DevServer::MainServer::AuthGeneratedTicketServiceHandler>>();
    EXPECT_EQ(tickets->FindTicket(code).Result, ticket::FindTicketResult::FOUND);
}

TEST_F(MemoryTest, NothingIsPromisedThatCannotBeStored) {
    Server server(options);
    const auto phone = std::make_shared<Phone>();
    const Client game(server.GetWorld(), Client::Kind::Main, phone);
    const auto isMadeAGuest = [&] {
        constexpr std::uint8_t newGuest[] = {200, 0, 1, 0, 0, 0}, success = 1;
        phone->onFrame(newGuest);
        return phone->last.at(4) == success;
    };
    const auto limitFiles = [](rlim_t bytes) {
        rlimit limit;
        getrlimit(RLIMIT_FSIZE, &limit);
        // Only the soft limit is changed, so it can be raised again afterwards.
        limit.rlim_cur = std::min(bytes, limit.rlim_max);
        setrlimit(RLIMIT_FSIZE, &limit);
    };
    // A write beyond the limit would otherwise kill the process; with the signal ignored, it fails
    // with an error that the server can handle.
    const auto before = signal(SIGXFSZ, SIG_IGN); // as a full disk answers
    limitFiles(1);
    // The first request still succeeds under the limit. After the advance the server has met the
    // failure and must refuse the next.
    EXPECT_TRUE(isMadeAGuest());
    server.GetNetwork().Advance(1);
    // The limit holds for the whole process, output to files included, so the result is checked
    // after it is lifted.
    const bool isMadeOnAFullDisk = isMadeAGuest();
    limitFiles(RLIM_INFINITY);
    signal(SIGXFSZ, before);
    EXPECT_FALSE(isMadeOnAFullDisk);
    server.GetNetwork().Advance(1);
    EXPECT_TRUE(isMadeAGuest());
}

// Each step moves one coin from the till to one of two residents, so the pockets together must
// equal what the till has paid. A half-stored step would break that sum.
TEST_F(MemoryTest, AKillNeverLeavesHalfOfAChange) {
    for (int round = 0; round < 5; ++round) {
        int ready[2];
        ASSERT_EQ(pipe(ready), 0);
        const pid_t child = fork();
        if (child == 0) {
            Server server(options);
            for (int step = 0;; ++step) {
                --server.GetWorld().Get<Till>().coins;
                ++server.GetWorld().Residents()[step % 2]->Get<Pocket>().coins;
                server.GetNetwork().Advance(1);
                // Tells the parent that four steps are through; the child then goes on until it is
                // killed.
                if (step == 3 && write(ready[1], "!", 1) != 1)
                    _exit(1);
            }
        }
        // With the parent's copy closed, a child that dies early ends the read below instead of
        // leaving it waiting.
        close(ready[1]);
        char sign;
        ASSERT_EQ(read(ready[0], &sign, 1), 1);
        close(ready[0]);
        // Moves the kill from 0 to 6.8 milliseconds after the sign, to hit different moments of a
        // step.
        usleep(1'700 * round);
        kill(child, SIGKILL);
        // The child must be gone before its file is opened again.
        waitpid(child, nullptr, 0);

        Server server(options);
        const std::vector<Player*> residents = server.GetWorld().Residents();
        const std::int64_t paid = -server.GetWorld().Get<Till>().coins;
        // Each round adds at least four steps to the stored ones: after round 2 at least 12 coins
        // are paid.
        EXPECT_GE(paid, 4 * (round + 1));
        EXPECT_EQ(residents[0]->Get<Pocket>().coins + residents[1]->Get<Pocket>().coins, paid);
    }
}

TEST_F(MemoryTest, AFileThatIsInUseOrNoWorldIsLeftAlone) {
    {
        const Server first(options);
        // The first server still holds the file, so the second must fail to start.
        EXPECT_THROW(Server second(options), std::runtime_error);
    }
    options.dataFile = folder / "letter";
    std::ofstream(options.dataFile) << std::string(200, 'x');
    EXPECT_THROW(Server server(options), std::runtime_error);
    // Being refused must not cost the file its content: the 200 letters are still there.
    EXPECT_EQ(std::filesystem::file_size(options.dataFile), 200u);
}

TEST_F(MemoryTest, OnlyThisMachineIsAnswered) {
    Server server(options);
    const auto status = [&](const std::string& headers) {
        const sockaddr_in address{AF_INET, htons(server.GetNetwork().Port()), {htonl(INADDR_LOOPBACK)}};
        const int line = socket(AF_INET, SOCK_STREAM, 0);
        EXPECT_EQ(connect(line, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
        const std::string request = "GET /debug HTTP/1.1\r\n" + headers + "\r\n\r\n";
        send(line, request.data(), request.size(), 0);
        char answer[13] = {};
        // Server and client share this thread, so the read must not block: each empty attempt
        // polls the server once, for about five seconds at most.
        for (int attempt = 0; attempt < 5'000 && recv(line, answer, 12, MSG_DONTWAIT) < 0; ++attempt, usleep(1'000))
            server.GetNetwork().Poll();
        close(line);
        // Twelve characters reach to the end of "HTTP/1.1 200", and the number starts at the
        // tenth. Without an answer the buffer stays zero and the status is 0.
        return std::atoi(answer + 9);
    };
    EXPECT_EQ(status("Host: 127.0.0.1:5000"), 200);
    EXPECT_EQ(status("Host: localhost:5000\r\nOrigin: http://localhost:5000"), 200);
    // The connection is local in each case, so the headers alone decide: a foreign host name, a
    // foreign origin or a cross-site fetch is turned away.
    EXPECT_EQ(status("Host: rebound.example:5000"), 403);
    EXPECT_EQ(status("Host: 127.0.0.1:5000\r\nOrigin: https://page.example"), 403);
    EXPECT_EQ(status("Host: 127.0.0.1:5000\r\nSec-Fetch-Site: cross-site"), 403);
}

}
