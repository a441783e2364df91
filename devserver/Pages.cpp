// What a browser or a script sees and steers, for example:  curl 'http://127.0.0.1:5000/debug/faults?drop=20'
#include "devserver/Pages.h"

#include "devserver/Client.h"
#include "devserver/services/SystemService.h"
#include "devserver/tables/Tables.h"

#include <charconv>
#include <sstream>

namespace kivo::devserver {

namespace {

struct Offered {
    std::string description;
    Page::Answer answer;
};

// Made on the first call, so that Page constants in other files can register whatever order the
// files are initialized in. The map keeps its paths sorted, and the search in AnswerPage relies on
// that.
std::map<std::string, Offered>& AllPages() {
    static std::map<std::string, Offered> all;
    return all;
}

HttpReply Overview(World& world, const HttpRequest&) {
    std::ostringstream page;
    page << "Pages of this server:\n";
    for (const auto& [path, offered] : AllPages())
        page << "  " << path << "\n      " << offered.description << "\n";
    const Faults& faults = world.options.faults;
    page << "\nFaults now: drop=" << faults.dropEvery << " delay=" << faults.answerDelay
         << " errors=" << faults.errorShare << " stall=" << faults.stall << "\n\nConnected:\n";
    for (const Client* client : world.clients)
        page << "  " << (client->kind == Client::Kind::Game ? "at a table" : "main server") << "  "
             << (client->player ? std::string(client->player->rep.Name) : "") << "\n";
    page << "\nFinished matches:\n";
    // A match without scores is passed over, because back() on an empty list is undefined; the
    // others show their last entry.
    for (const MatchReport& report : world.Get<Tables>().finished)
        if (!report.scores.empty())
            page << "  " << report.scores.back()[0] << " : " << report.scores.back()[1]
                 << (report.wasResigned ? " resigned" : "") << "\n";
    return {200, page.str()};
}

// What the query leaves out keeps its present value, so drop=20 alone changes dropEvery and
// nothing else. All four values are stored before the first client is touched.
void SetFaults(World& world, const HttpRequest& request) {
    Faults& faults = world.options.faults;
    faults.dropEvery = QueryNumber(request, "drop", faults.dropEvery);
    faults.answerDelay = QueryNumber(request, "delay", faults.answerDelay);
    faults.errorShare = QueryNumber(request, "errors", faults.errorShare);
    // The bool goes in as 0 or 1 and comes back by a comparison with zero, so stall=2 switches it
    // on as well.
    faults.stall = QueryNumber(request, "stall", faults.stall) != 0;
    for (Client* client : world.clients) {
        client->DropSomeTime();
        if (faults.stall)
            client->Stall();
    }
}

// These constants exist for their constructor alone: it files the path, the description and the
// action in AllPages, and nothing reads the constants afterwards.
const Page overview("/debug", "this page", Overview);
const Page faults("/debug/faults",
                  "?drop=SECONDS&delay=SECONDS&errors=SHARE&stall=0|1: connections break after that time on the "
                  "average; answers come late; that share of the calls fails; nothing is answered, pings included",
                  SetFaults);
const Page drop("/debug/drop", "breaks all connections now", [](World& world, const HttpRequest&) {
    for (Client* client : world.clients)
        client->Drop();
});
const Page restart("/debug/restart", "?wait=30: announces a restart", [](World& world, const HttpRequest& request) {
    AnnounceRestart(world, QueryNumber(request, "wait", 30));
});
const Page minimumVersion("/minversion.txt", "the oldest version of the game that may play",
                          [](World& world, const HttpRequest&) {
                              return HttpReply{200, world.options.minimumVersion + "\n"};
                          });

}

// When a path is offered twice, the later page replaces the earlier one without an error.
void Page::Add(std::string path, std::string description, Answer answer) {
    AllPages()[std::move(path)] = {std::move(description), std::move(answer)};
}

std::string QueryText(const HttpRequest& request, const std::string& name, std::string otherwise) {
    const auto found = request.query.find(name);
    return found == request.query.end() ? otherwise : found->second;
}

// from_chars leaves value alone when the text doesn't begin with a number or the number is out of
// range, so a missing name, "abc" and "1e999" all give otherwise. Whatever follows a number is
// ignored: "20s" is 20. "inf" and "nan" do parse, which is why the result must also be finite.
double QueryNumber(const HttpRequest& request, const std::string& name, double otherwise) {
    const std::string text = QueryText(request, name);
    double value = otherwise;
    std::from_chars(text.data(), text.data() + text.size(), value);
    return std::isfinite(value) ? value : otherwise;
}

HttpReply AnswerPage(World& world, const HttpRequest& request) {
    const Offered* found = nullptr;
    // Whatever fits is the request's path or a beginning of it, and a beginning sorts before
    // everything that extends it. So for "/a/b/c" the page "/a/b/" comes after "/a/" and wins.
    for (const auto& [path, offered] : AllPages()) // the last that fits is the longest
        if (path == request.path || (path.ends_with('/') && request.path.starts_with(path)))
            found = &offered;
    if (!found)
        return {404, "There is no such page; see /debug\n"};
    // An exception becomes a 400 with its message as the text, but what the page had changed
    // before throwing stays changed.
    try {
        return found->answer(world, request);
    } catch (const std::exception& refusal) {
        return {400, std::string(refusal.what()) + "\n"};
    }
}

}
