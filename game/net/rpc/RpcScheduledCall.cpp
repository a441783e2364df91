/*
 * Ends a call once: the callback is moved out and the call marked done before it runs, so a second
 * ending finds nothing to tell.
 */
#include "game/net/rpc/RpcScheduledCall.h"

namespace kivo {

void RpcScheduledCall::SetTimeout(double seconds) {
    TimeoutSeconds = seconds;
    // The shared expiry is only lowered here, so it is never later than this call's own.
    if (earliestExpiry)
        *earliestExpiry = std::min(*earliestExpiry, CallStartTime + seconds);
}

void RpcScheduledCall::TriggerError() {
    const auto tell = std::move(OnError);
    Finish();
    if (tell)
        tell();
}

void RpcScheduledCall::TriggerResponse(wire::ByteView bytes) {
    const auto tell = std::move(OnResponse);
    Finish();
    if (tell)
        tell(bytes);
}

// The callbacks hold the caller's state, which holds this call.
void RpcScheduledCall::Finish() {
    state = State::DONE;
    OnError = nullptr;
    OnResponse = nullptr;
}

}
