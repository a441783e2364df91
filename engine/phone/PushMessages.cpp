/*
 * Hands out a device token and passes messages to listeners, both in steps posted to the main
 * thread. The token is put together from four draws at the first request that succeeds and then
 * saved, so later requests and runs read the same one.
 */
#include "engine/phone/PushMessages.h"
#include "engine/core/MainThread.h"
#include "engine/core/Repeatable.h"
#include "engine/phone/Records.h"

namespace kivo {

static std::string OwnToken() {
    for (const Record& stored : LoadRecords("push"))
        if (const auto token = stored.find("token"); token != stored.end())
            return token->second;
    std::string token;
    for (int i = 0; i < 4; ++i)
        token += std::to_string(Repeatable::Draw());
    SaveRecords("push", {{{"token", token}}});
    return token;
}

void PushMessages::RequestToken(Callback<const std::string&, const std::string&> onDone) {
    // tokenProblem is read when the posted step runs, not at the request. While it is set, no
    // token is made or stored.
    MainThread::Post(
        Callback<>(this, [this, onDone] { onDone(tokenProblem.empty() ? OwnToken() : std::string(), tokenProblem); }));
}

void PushMessages::Deliver(Message message) {
    MainThread::Post(
        Callback<>(this, [this, message = std::move(message)] { OnMessage.RaiseGuarded("push message", message); }));
}

}
