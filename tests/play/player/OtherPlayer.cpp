/*
 * Runs a player's game in a second process and lets the journey steer it over a socket pair. The
 * journey's side sends an order with Ask and blocks until "done" or "failed" comes back. Meanwhile
 * it answers requests for time by letting the venue pass a frame. The other side sits in
 * ServeIfAsked, which owns the Player and carries out one order after the other. Start has to come
 * before Run or Frame, as it creates both the process and its Player.
 */
#include "tests/play/player/OtherPlayer.h"

#include <csignal>
#include <fcntl.h>
#include <spawn.h>
#include <sys/auxv.h>
#include <sys/socket.h>
#include <sys/wait.h>

namespace kivo::play {

namespace {

constexpr char lineVariable[] = "KIVO_OTHER_PLAYER";
constexpr int theirLine = 100;

// The journey orders "start", "run", "frame" and "end". The other process answers "done" or "failed", and asks for
// "time" whenever its player waits.
struct Message {
    std::string word;
    // UTC ticks with "start" and "frame", a function's distance from the program's head with
    // "run", new failures with "done".
    std::int64_t number = 0;
    std::string text = {};
    KIVO_KEPT(Message, word, number, text)
};

struct Settings {
    std::string folder, server;
    bool isNewcomer, closesDialogs;
    std::vector<std::string> arguments;
    KIVO_KEPT(Settings, folder, server, isNewcomer, closesDialogs, arguments)
};

void Send(int line, const Message& message) {
    std::string row;
    devserver::kept::Append(row, devserver::kept::Pack(message));
    // MSG_NOSIGNAL turns writing to a dead process into an error instead of a SIGPIPE that would
    // end this one.
    send(line, row.data(), row.size(), MSG_NOSIGNAL);
}

// Empty once the other end is closed, which is how either side learns that its partner is gone.
std::optional<Message> Receive(int line) {
    std::uint32_t length = 0;
    if (recv(line, &length, sizeof length, MSG_WAITALL) != sizeof length)
        return {};
    std::string row(length, 0);
    if (recv(line, row.data(), length, MSG_WAITALL) != length)
        return {};
    Message message;
    devserver::kept::Unpack(row, message);
    return message;
}

// Both processes are the same program: a function lies as far from its head in either.
std::int64_t ProgramHead() {
    return static_cast<std::int64_t>(getauxval(AT_PHDR));
}

// No test runs in the other process, so googletest books its failures under the ad hoc result.
int Failures() {
    const testing::TestResult& result = testing::UnitTest::GetInstance()->ad_hoc_test_result();
    int count = 0;
    for (int i = 0; i < result.total_part_count(); ++i)
        count += result.GetTestPartResult(i).failed();
    return count;
}

void WaitForTime(Player& player) {
    Send(theirLine, {"time"});
    const std::optional<Message> time = Receive(theirLine);
    // The journey has ended in the middle of an action, so there is nobody left to answer.
    if (!time)
        _exit(1);
    player.Frame(time->number);
}

}

OtherPlayer::OtherPlayer(Venue& venue, Arrival arrival)
    : venue(venue)
    , device{venue.NewDeviceFolder(), venue.Address(),       0,
             arrival.isNewcomer,      arrival.closesDialogs, arrival.arguments} {
    venue.Expect(arrival, userId);
    Start();
    device.isNewcomer = true; // from now on the device remembers by itself
}

OtherPlayer::~OtherPlayer() {
    if (!process)
        return;
    // Leaving first keeps the venue from ordering frames on a closed line. Closing the line then
    // ends the loop in ServeIfAsked, and with it the process.
    venue.Leave(*this);
    close(line);
    int status = 0;
    waitpid(process, &status, 0);
    EXPECT_EQ(status, 0) << "the other player's game ended badly";
}

void OtherPlayer::Start() {
    int ends[2];
    socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends);
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, ends[1], theirLine);
    for (int file = 3; file < theirLine; ++file) // the server's sockets must end with the server
        posix_spawn_file_actions_addclose(&files, file);
    setenv(lineVariable, "1", true);
    char name[] = "other-player";
    char* const arguments[] = {name, nullptr};
    std::fflush(nullptr);
    posix_spawn(&process, "/proc/self/exe", &files, nullptr, arguments, environ);
    unsetenv(lineVariable);
    posix_spawn_file_actions_destroy(&files);
    // With this copy left open, Receive would wait forever after a crash instead of seeing the
    // line end.
    close(ends[1]);
    line = ends[0];
    const Settings settings{device.folder, device.server, device.isNewcomer, device.closesDialogs, device.arguments};
    Ask("start", Venue::UtcTicks(), devserver::kept::Pack(settings));
    // Entered only now, so that no frame is ordered while "start" is still being answered.
    venue.Enter(*this);
}

void OtherPlayer::Kill() {
    venue.Leave(*this);
    kill(process, SIGKILL);
    // A process of 0 tells the destructor that nothing is left to wait for.
    waitpid(std::exchange(process, 0), nullptr, 0);
    close(line);
}

std::string OtherPlayer::Run(Function function, const std::string& argument) {
    return Ask("run", reinterpret_cast<std::int64_t>(function) - ProgramHead(), argument);
}

void OtherPlayer::Frame(std::int64_t utcTicks) {
    Ask("frame", utcTicks, {});
}

std::string OtherPlayer::Ask(std::string_view order, std::int64_t number, const std::string& text) {
    Send(line, {std::string(order), number, text});
    while (const std::optional<Message> answer = Receive(line)) {
        if (answer->word == "failed")
            throw std::runtime_error("The other player: " + answer->text);
        if (answer->word == "done") {
            EXPECT_EQ(answer->number, 0) << "failures of the other player, see above";
            return answer->text;
        }
        // Any other word is a request for time: the venue moves on, then the waiting player gets
        // the new ticks.
        venue.Frame(this);
        Send(line, {"frame", Venue::UtcTicks()});
    }
    throw std::runtime_error("The other player's game has crashed");
}

std::optional<int> OtherPlayer::ServeIfAsked() {
    if (!std::getenv(lineVariable))
        return {};
    std::optional<Player> player;
    int told = 0;
    while (const std::optional<Message> order = Receive(theirLine)) {
        try {
            std::string answer;
            if (order->word == "start") {
                Settings s{};
                devserver::kept::Unpack(order->text, s);
                player.emplace(
                    Player::Device{s.folder, s.server, order->number, s.isNewcomer, s.closesDialogs, s.arguments},
                    WaitForTime);
            } else if (order->word == "run") {
                answer = reinterpret_cast<Function>(ProgramHead() + order->number)(*player, order->text);
            } else {
                player->Frame(order->number);
            }
            // Failures are reported once: with 2 told and 3 counted now, the answer carries 1.
            const int before = std::exchange(told, Failures());
            std::fflush(stdout);
            Send(theirLine, {"done", told - before, answer});
        } catch (const std::exception& problem) {
            Send(theirLine, {"failed", 0, problem.what()});
        }
    }
    // The game is taken down before the last count, so failures while it ends still reach the exit
    // code.
    player.reset();
    return Failures() > told;
}

}
