#pragma once
#include "protocol/wire/Record.h"

#include <functional>
#include <memory>
#include <optional>

namespace kivo {

// When a call is sent again in place of failing. Past its time-out it never is.
enum class RpcRetry { NEVER, UPON_LOSS /* of its connection */, UPON_FAILURE };

// Whether a call ends with somebody. Who gives it callbacks has to decide that.
enum class RpcTarget { NOT_NEEDED, MISSING, NONE_ON_PURPOSE, GIVEN };

// One outstanding call, shared by the manager and the caller's handle.
class RpcScheduledCall {
public:
    int MessageId = 0;
    std::int16_t CallId = 0;
    double CallStartTime = 0; // on the manager's clock
    double TimeoutSeconds = 0;
    std::function<void(wire::ByteView)> OnResponse;
    std::function<void()> OnError;
    std::function<bool()> DelayUntilTrue;
    wire::SharedRecord RequestData;
    RpcRetry Retry = RpcRetry::NEVER;
    double RetryUponFailureDelaySecs = 0;
    bool TakesLateAnswer = false; // after the time-out has failed it
    RpcTarget Target = RpcTarget::NOT_NEEDED;
    std::optional<std::weak_ptr<void>> CancellationObject; // the life of a target that can end before the call

    bool IsCancelled() const { return isCancelled || (CancellationObject && CancellationObject->expired()); }
    void Cancel() { isCancelled = true; }
    void SetTimeout(double seconds);

    bool IsDone() const { return state == State::DONE; }
    // The request has left, and its answer may still come.
    bool IsAwaited() const { return state == State::SENT || state == State::OVERDUE; }
    // The answer was lost with its connection: nobody knows whether the server has done what was asked.
    bool IsInDoubt() const { return isInDoubt; }
    void EndDoubt() { isInDoubt = false; } // it hasn't

    // Each call ends once: whatever comes after the first of these does nothing.
    void TriggerError();
    void TriggerResponse(wire::ByteView bytes);
    void Finish(); // without any callback

private:
    friend class RpcCallManager;
    enum class State {
        QUEUED, // to leave, for the first time or again
        SENT,
        OVERDUE, // has failed by its time-out, and is still answered
        DONE
    };

    State state = State::QUEUED;
    bool isInDoubt = false, isCancelled = false;
    std::uint64_t order = 0;                // among the outstanding calls
    std::shared_ptr<double> earliestExpiry; // the manager looks for time-outs no sooner
};

}
