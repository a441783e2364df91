#pragma once
#include "devserver/Network.h"
#include "devserver/World.h"

namespace kivo::devserver {

// A page for people and programs, offered by a line in any file:
//
//     const Page endDay("/debug/quests/end-day", "ends the quests' day", [](World& world, const HttpRequest&) { … });
//
// One that answers nothing says "done"; an exception is a refusal. A path that ends with "/" takes all below it.
struct Page {
    using Answer = std::function<HttpReply(World&, const HttpRequest&)>;

    template <class Action> Page(std::string path, std::string description, Action action) {
        Add(std::move(path), std::move(description), [action](World& world, const HttpRequest& request) -> HttpReply {
            if constexpr (std::is_void_v<decltype(action(world, request))>)
                return action(world, request), HttpReply{200, "done\n"};
            else
                return action(world, request);
        });
    }

private:
    static void Add(std::string path, std::string description, Answer answer);
};

std::string QueryText(const HttpRequest& request, const std::string& name, std::string otherwise = {});
double QueryNumber(const HttpRequest& request, const std::string& name, double otherwise);

HttpReply AnswerPage(World& world, const HttpRequest& request);

}
