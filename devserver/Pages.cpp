// What a browser or a script sees and steers, for example:  curl 'http://127.0.0.1:5000/debug/faults?drop=20'
#include "devserver/Server.h"
#include "devserver/services/SystemService.h"
#include "devserver/tables/Tables.h"

#include <charconv>
#include <sstream>

namespace kivo::devserver {

namespace {

constexpr char overview[] = R"(Pages that steer this server:
  /debug/faults?drop=SECONDS&delay=SECONDS&errors=SHARE&stall=0|1
                             connections break after that time on the average; answers come late; that share of the
                             calls is answered with an error; nothing is answered any more, pings included
  /debug/drop                breaks all connections now
  /debug/restart?wait=30     announces a restart
  /minversion.txt            the oldest version of the game that may play
)";

double Number(const HttpRequest& request, const std::string& name, double otherwise) {
    const auto found = request.query.find(name);
    if (found == request.query.end())
        return otherwise;
    double value = otherwise;
    std::from_chars(found->second.data(), found->second.data() + found->second.size(), value);
    return value;
}

HttpReply Overview(World& world, const HttpRequest&) {
    std::ostringstream page;
    const Faults& faults = world.options.faults;
    page << overview << "\nFaults now: drop=" << faults.dropEvery << " delay=" << faults.answerDelay
         << " errors=" << faults.errorShare << " stall=" << faults.stall << "\n\nConnected:\n";
    for (const Client* client : world.clients)
        page << "  " << (client->kind == Client::Kind::Game ? "at a table" : "main server") << "  "
             << (client->player ? std::string(client->player->rep.Name) : "") << "\n";
    page << "\nFinished matches:\n";
    for (const MatchReport& report : world.Get<Tables>().finished)
        page << "  " << report.scores.back()[0] << " : " << report.scores.back()[1]
             << (report.wasResigned ? " resigned" : "") << "\n";
    return {200, page.str()};
}

HttpReply SetFaults(World& world, const HttpRequest& request) {
    Faults& faults = world.options.faults;
    faults.dropEvery = Number(request, "drop", faults.dropEvery);
    faults.answerDelay = Number(request, "delay", faults.answerDelay);
    faults.errorShare = Number(request, "errors", faults.errorShare);
    faults.stall = Number(request, "stall", faults.stall) != 0;
    for (Client* client : world.clients)
        client->DropSomeTime();
    return {200, "done\n"};
}

HttpReply DropAll(World& world, const HttpRequest&) {
    for (Client* client : world.clients)
        client->Drop();
    return {200, "done\n"};
}

HttpReply Restart(World& world, const HttpRequest& request) {
    AnnounceRestart(world, Number(request, "wait", 30));
    return {200, "done\n"};
}

HttpReply MinimumVersion(World& world, const HttpRequest&) {
    return {200, world.options.minimumVersion + "\n"};
}

const std::map<std::string, HttpReply (*)(World&, const HttpRequest&)> pages = {
    {"/debug", Overview},        {"/debug/faults", SetFaults},        {"/debug/drop", DropAll},
    {"/debug/restart", Restart}, {"/minversion.txt", MinimumVersion},
};

}

HttpReply AnswerPage(World& world, const HttpRequest& request) {
    const auto found = pages.find(request.path);
    return found == pages.end() ? HttpReply{404, "There is no such page; see /debug\n"} : found->second(world, request);
}

}
