/*
 * Starts the server from the command line. Read fills Arguments from pairs of name and value, then
 * Main picks a port if an address file is wanted, builds the Server, begins to watch the lock
 * file, writes the address and runs until the server stops. The exit code is 0 after a normal end,
 * 1 for an exception and 2 for wrong arguments.
 */
#include "devserver/Server.h"

#include <charconv>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <fstream>
#include <sys/file.h>

namespace kivo::devserver {

namespace {

constexpr char help[] =
    R"(The development server: everything the game talks to, on the loopback address.
  --data FILE         remembers the world there; without it nothing is kept
  --port N            5000 unless said otherwise
  --speed N           everything at a table goes N times faster
  --target N          points that win a match, 100 unless said otherwise
  --opponent-after N  seconds until the computer steps in for a missing opponent; -1 for never
  --min-version V     the oldest version of the game that may play
  --drop N            connections break after N seconds, on the average
  --delay N           every answer comes N seconds late
  --errors N          that share of the calls (0 to 1) is answered with an error
  --stall 1           no message and no ping is answered
  --while-locked FILE ends when nobody holds a lock on that file any more
  --tell-address FILE writes its address there once it listens, and takes the next free port if its own is taken
The same can be steered while it runs: see http://127.0.0.1:5000/debug
)";

struct Arguments {
    Options options;
    // Empty means that the option wasn't given, and Main then skips what belongs to it.
    std::string lockFile, addressFile;
};

// Answers what is wrong, or nothing.
std::string Read(int argc, char** argv, Arguments& arguments) {
    Options& options = arguments.options;
    // These are read as doubles and moved into the options after the range check, because their
    // fields have other types or need a conversion. The other numbers go straight into the
    // options.
    double port = options.port, target = options.targetPoints, speed = 1, stall = 0;
    const std::map<std::string_view, double*> numbers = {
        {"--port", &port},
        {"--speed", &speed},
        {"--target", &target},
        {"--opponent-after", &options.computerAfter},
        {"--drop", &options.faults.dropEvery},
        {"--delay", &options.faults.answerDelay},
        {"--errors", &options.faults.errorShare},
        {"--stall", &stall},
    };
    const std::map<std::string_view, std::string*> texts = {
        {"--min-version", &options.minimumVersion},
        {"--data", &options.dataFile},
        {"--while-locked", &arguments.lockFile},
        {"--tell-address", &arguments.addressFile},
    };
    // Names stand at the odd places and their values behind them, hence the step of two. With
    // "--port 5000 --speed", i reaches 3 while argc is 4, so "--speed" is reported as lacking its
    // value.
    for (int i = 1; i < argc; i += 2) {
        const std::string name = argv[i];
        if (i + 1 == argc)
            return name + " wants a value";
        const char* text = argv[i + 1];
        const char* end = text + std::strlen(text);
        const auto number = numbers.find(name);
        // Text options take their value as it is. A number has to use up its whole text, so "5x"
        // is refused, and the comparison of text with end refuses an empty value.
        if (texts.contains(name))
            *texts.at(name) = text;
        else if (number == numbers.end())
            return "there is no " + name;
        else if (std::from_chars(text, end, *number->second).ptr != end || text == end)
            return name + " wants a number";
    }
    // This has to come before the casts below: a double that doesn't fit into the integer type
    // would make the conversion undefined.
    if (port < 0 || port > 65535 || speed <= 0 || target < 1)
        return "a number is out of range";
    options.timing = options.timing.FasterBy(speed);
    options.port = static_cast<unsigned short>(port);
    options.targetPoints = static_cast<int>(target);
    options.faults.stall = stall != 0;
    return {};
}

// Ends with the last game, also when that one was killed.
void EndWhenUnlocked(Server& server, int lock) {
    // The attempt doesn't block, so the server goes on working. It succeeds once no other open
    // file holds a lock, and the system releases the lock of a killed process by itself. Until
    // then the function schedules itself again every half second.
    if (flock(lock, LOCK_EX | LOCK_NB) == 0)
        return server.Stop();
    server.GetWorld().schedule.Later(0.5, [&server, lock] { EndWhenUnlocked(server, lock); });
}

bool IsTaken(unsigned short port) {
    try {
        // The Network is a temporary that is gone at the end of the expression, so the probe
        // itself doesn't keep the port.
        return Network(port), false;
    } catch (const std::exception&) {
        return true;
    }
}

// The same one in every run, as long as the same programs are about: games remember addresses of this server.
unsigned short FreePortFrom(unsigned short wanted) {
    constexpr int attempts = 50;
    // The counter is an int because an unsigned short would wrap around after 65535. From 5000 the
    // ports up to 5049 are tried, from 65530 those up to 65535.
    for (int port = wanted; port < std::min(wanted + attempts, 65'536); ++port)
        if (!IsTaken(static_cast<unsigned short>(port)))
            return static_cast<unsigned short>(port);
    return 0;
}

// Whoever waits for it would wait for ever if it were lost.
void Tell(const std::string& address, const std::string& file) {
    // The flush makes a failed write show in the state of the stream here; otherwise it could go
    // unnoticed until the destructor closes the file. An empty name means that nobody asked for
    // the address.
    if (!file.empty() && !(std::ofstream(file) << address << "\n" << std::flush))
        throw std::runtime_error("its address can't be written to " + file);
}

int Main(int argc, char** argv) {
    if (argc > 1 && std::string_view(argv[1]) == "--help") {
        std::fputs(help, stdout);
        return 0;
    }
    Arguments arguments;
    if (const std::string fault = Read(argc, argv, arguments); !fault.empty()) {
        std::fprintf(stderr, "%s\n%s", fault.c_str(), help);
        return 2;
    }
    try {
        // Another port is acceptable just when the address gets written to a file. Without one the
        // wanted port stays, and a failure to take it ends in the handler below.
        if (!arguments.addressFile.empty())
            arguments.options.port = FreePortFrom(arguments.options.port);
        Server server(arguments.options);
        server.StopOnSignals();
        // The file is created if it is missing. Its descriptor stays open because every later
        // attempt to lock uses it again.
        if (!arguments.lockFile.empty())
            EndWhenUnlocked(server, open(arguments.lockFile.c_str(), O_RDONLY | O_CREAT, 0600));
        // This comes before Run, which returns when the server is done.
        Tell(server.Address(), arguments.addressFile);
        server.Run();
        return 0;
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "The development server can't run: %s\n", problem.what());
        return 1;
    }
}

}

}

int main(int argc, char** argv) {
    return kivo::devserver::Main(argc, argv);
}
