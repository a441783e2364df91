#pragma once
#include "engine/core/Callback.h"
#include "game/net/rpc/IRpcCallManager.h"

namespace kivo {

// What a call's handle and the client's callbacks share. Its type doesn't depend on the answer's, which keeps the
// clients of two hundred calls quick to compile.
class RpcCallInternals {
public:
    IRpcCallManager* CallManager = nullptr;
    std::shared_ptr<RpcScheduledCall> RpcCall;
    Callback<const wire::Record&> OnComplete;
    Callback<> OnFailed;

    // Where OnComplete was chained.
    std::string CallerMemberName = "??", CallerFilePath = "??";
    int CallerLineNumber = 0;

    int MessageId() const { return RpcCall->MessageId; }
    const std::string& MessageName() const { return CallManager->GetMessageName(MessageId()); }
    std::string GetDebugString() const;

    void TriggerOnComplete(const wire::Record& response);
    void TriggerOnFailed();

    void SetOnComplete(Callback<const wire::Record&> callback);
    void SetOnFailed(Callback<> callback);
    void SetDelayUntil(std::function<bool()> predicate);
    void SetTarget(std::weak_ptr<void> life, bool lives);
    void NotSettingTargetOnPurpose();

private:
    void NeedTarget();
};

struct RpcCallExtensions {
    // Whether the player is logged in; the main server's connection says it.
    static std::function<bool()> IsAuthenticated;
};

// The handle of a server call. What is chained right after the call takes effect before the request leaves:
//
//     matchmaking->StartMatchmakingBet(request).SetTarget(this)
//         .OnComplete([this](const StartMatchmakingBetRes& answer) { … })
//         .OnFailed([this] { … });
//
// Exactly one of the two runs, once, unless the call is cancelled or its target gone.
template <class T> class RpcCall {
public:
    using Answer = T;
    explicit RpcCall(std::shared_ptr<RpcCallInternals> internals)
        : internalData(std::move(internals)) {}

    // Takes the answer or nothing. An owner before it drops the callback with the owner's end.
    RpcCall OnComplete(Callback<const T&> callback) const {
        const std::source_location place = callback.Place();
        internalData->SetOnComplete({[callback = std::move(callback)](const wire::Record& response) {
                                         callback(static_cast<const T&>(response));
                                     },
                                     place});
        return *this;
    }
    template <class Owner, class Action>
    RpcCall OnComplete(Owner* owner, Action action,
                       std::source_location where = std::source_location::current()) const {
        return OnComplete(Callback<const T&>(owner, std::move(action), where));
    }

    RpcCall OnFailed(Callback<> callback) const {
        internalData->SetOnFailed(std::move(callback));
        return *this;
    }
    template <class Owner, class Action>
    RpcCall OnFailed(Owner* owner, Action action, std::source_location where = std::source_location::current()) const {
        return OnFailed(Callback<>(owner, std::move(action), where));
    }

    // The call counts as cancelled once the object is destroyed.
    template <class Target> RpcCall SetTarget(const Target* target) const {
        if (!target)
            throw NullReference(typeid(Target));
        const std::weak_ptr<void> life = LifeOf(target);
        bool lives = !life.expired();
        if constexpr (std::is_convertible_v<const Target*, const Object*>)
            lives = true;
        internalData->SetTarget(life, lives);
        return *this;
    }
    template <class Target> RpcCall SetTarget(const Ref<Target>& target) const {
        return SetTarget(target.operator->());
    }
    RpcCall NotSettingTargetOnPurpose() const {
        internalData->NotSettingTargetOnPurpose();
        return *this;
    }

    // Counted from the call's creation.
    RpcCall SetTimeout(double seconds) const {
        rpcCall().SetTimeout(seconds);
        return *this;
    }
    // Holds the request back until the predicate answers true; asked once a frame.
    RpcCall DelayUntil(std::function<bool()> predicate) const {
        internalData->SetDelayUntil(std::move(predicate));
        return *this;
    }
    // Holds it back until the player is logged in. The time-out counts from the call all the same.
    RpcCall DelayUntilAuthenticated() const {
        return DelayUntil([] { return RpcCallExtensions::IsAuthenticated && RpcCallExtensions::IsAuthenticated(); });
    }
    // Sends again this many seconds after an error, until an answer comes or the time is up.
    RpcCall RetryUponFailure(double delaySeconds) const {
        rpcCall().Retry = RpcRetry::UPON_FAILURE;
        rpcCall().RetryUponFailureDelaySecs = delaySeconds;
        return *this;
    }
    // A lost connection, if nothing else, is no failure: the request leaves again as soon as it may.
    RpcCall RetryUponLoss() const {
        rpcCall().Retry = std::max(rpcCall().Retry, RpcRetry::UPON_LOSS);
        return *this;
    }
    // After the time-out's failure an answer is still taken, and runs its own callback behind it.
    RpcCall TakeLateAnswer() const {
        rpcCall().TakesLateAnswer = true;
        return *this;
    }
    void Cancel() const { rpcCall().Cancel(); }

    bool IsDone() const { return rpcCall().IsDone(); }
    const std::shared_ptr<RpcScheduledCall>& Scheduled() const { return internalData->RpcCall; }
    std::string GetDebugString() const { return internalData->GetDebugString(); }

private:
    RpcScheduledCall& rpcCall() const { return *internalData->RpcCall; }

    std::shared_ptr<RpcCallInternals> internalData;
};

// The outcome of one call for several listeners.
template <class T> struct RpcEventDistributor {
    std::shared_ptr<Event<const T&>> OnSuccess;
    std::shared_ptr<Event<>> OnFailed;

    RpcEventDistributor(std::shared_ptr<Event<const T&>> onSuccess, std::shared_ptr<Event<>> onFailed)
        : OnSuccess(std::move(onSuccess))
        , OnFailed(std::move(onFailed)) {}
};

}
