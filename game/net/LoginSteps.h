#pragma once
#include "engine/core/Container.h"
#include "protocol/records/shared/AuthenticateRes.h"

namespace kivo {

using DataMainServer::Auth::AuthenticateRes;

// One store's share of the log-in's answer. After every log-in all steps run, the lowest number first. Some build on
// what others have brought: the player's record (1), the calendar (6), the charges (20), the owned items (32) and those
// in use (33). Apart from that the order is free.
struct LoginStep {
    LoginStep(int number, std::function<void(const AuthenticateRes&)> take)
        : number(number)
        , take(std::move(take)) {}
    int number;
    std::function<void(const AuthenticateRes&)> take;
};

//   OnLogin<ChargesManager>(project, 20, [](ChargesManager& charges, const AuthenticateRes& answer) { … });
template <class Store, class Take> void OnLogin(Container& project, int number, Take take) {
    const std::function<void(const AuthenticateRes&)> step = [&project, take](const AuthenticateRes& answer) {
        take(*project.Get<Store>(), answer);
    };
    project.Bind<LoginStep>().With(number, step);
}

}
