#pragma once
#include "protocol/wire/Record.h"

#include <functional>
#include <limits>
#include <memory>

namespace kivo {

using wire::Bytes;
using wire::ByteView;

// Whether the server may have done what the latest try asked for: it has left, and no answer has come.
enum class RpcAnswer { NOT_DUE, AWAITED, LOST /* with its connection */ };

// One outstanding call, shared by the manager and the caller's handle.
class RpcScheduledCall {
public:
    int MessageId = 0;
    std::int16_t CallId = 0;
    double CallStartTime = 0; // on the manager's clock
    double TimeoutSeconds = 0;
    std::function<void(ByteView)> OnResponse;
    std::function<void()> OnError;
    std::function<bool()> DelayUntilTrue;
    wire::SharedRecord RequestData;
    double RetryUponFailureDelaySecs = 0;
    bool RetryUponFailure = false;
    bool WarnAboutMissingSetTargetConfiguration = false;
    bool TakesLateAnswer = false;
    bool RetryUponLoss = false; // of its connection; a refusal fails it
    bool IsSent = false;
    bool IsOverdue = false; // has failed by its time-out, and is still answered
    bool IsDone = false;
    RpcAnswer Answer = RpcAnswer::NOT_DUE;
    bool Cancelled = false;
    bool HasTarget = false;
    bool CancellationObjectSet = false; // the target can end before the call
    bool CancellationObjectIsNotSetPurposefully = false;
    std::weak_ptr<void> CancellationObject; // the target's life

    bool IsCancelled() const { return Cancelled || (CancellationObjectSet && CancellationObject.expired()); }
    void SetTimeout(double seconds);

    // Each call ends once: whatever comes after the first of these does nothing.
    void TriggerError();
    void TriggerResponse(ByteView bytes);
    void Finish(); // without any callback

private:
    friend class RpcCallManager;
    std::uint64_t order = 0;                // among the outstanding calls
    std::shared_ptr<double> earliestExpiry; // the manager looks for time-outs no sooner
};

using RpcCallEventHandler = std::function<void(int messageId, ByteView data)>;
using RpcMessageDeserializeHandler = std::function<wire::SharedRecord(ByteView data)>;

class IRpcCallManager {
public:
    virtual ~IRpcCallManager() = default;

    // The request is encoded at once and leaves on a later frame. It is kept for resends.
    virtual std::shared_ptr<RpcScheduledCall> RpcCall(int messageId, wire::SharedRecord requestData,
                                                      std::function<void(ByteView)> onResponse,
                                                      std::function<void()> onError) = 0;
    virtual void OneWay(int messageId, wire::SharedRecord data) = 0;
    virtual void RegisterMessageName(int messageId, std::string name) = 0;
    virtual void RegisterHandler(int messageId, RpcCallEventHandler handler) = 0;
    virtual void RegisterRpcMessageId(int messageId) = 0;
    virtual void RegisterMessageDeserializer(int messageId, RpcMessageDeserializeHandler handler) = 0;
    virtual const std::string& GetMessageName(int messageId) const = 0;
};

// Where frames leave: the socket.
class IServiceWriter {
public:
    virtual ~IServiceWriter() = default;
    virtual void Write(int id, ByteView data) = 0;
    virtual bool CanWrite() const = 0;
};

}
