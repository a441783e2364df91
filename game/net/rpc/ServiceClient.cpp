/*
 * Ties the message table of one service to the call manager. The constructor registers every
 * message, after which pushed events come back through HandleEvent to the subclass's Deliver.
 * Requests go out through Call, which decodes the answer before it completes the caller's handle.
 */
#include "game/net/rpc/ServiceClient.h"

#include "protocol/NetworkUtil.h"

namespace kivo {

static wire::SharedRecord Decode(const wire::RecordInfo& type, ByteView data) {
    wire::SharedRecord record(type.create());
    NetworkUtil::DeserializeThrift(data, *record.Raw());
    return record;
}

ServiceClient::ServiceClient(IRpcCallManager& callManager, const wire::ServiceInfo& service)
    : callManager(callManager)
    , service(service) {
    // The handler keeps a bare `this` and nothing here takes it back, so the client has to live as
    // long as the manager may deliver events.
    for (const auto& event : service.events)
        callManager.RegisterHandler(event.id, [this](int id, ByteView data) { HandleEvent(id, data); });
    for (const auto& call : service.calls)
        callManager.RegisterRpcMessageId(call.id);

    for (const auto& messages : {service.events, service.calls, service.oneWays})
        for (const auto& message : messages)
            callManager.RegisterMessageName(message.id, message.name);
    for (const auto& messages : {service.events, service.calls})
        for (const auto& message : messages) {
            const wire::RecordInfo* const received = message.response ? message.response : message.body;
            callManager.RegisterMessageDeserializer(message.id,
                                                    [received](ByteView data) { return Decode(*received, data); });
        }
}

const std::string& ServiceClient::GetNameForMessageId(int messageId) const {
    for (const auto& messages : {service.calls, service.oneWays})
        for (const auto& message : messages)
            if (message.id == messageId)
                return callManager.GetMessageName(messageId);
    throw std::invalid_argument("Given MessageId is not valid for this Message Processor.");
}

void ServiceClient::HandleEvent(int messageId, ByteView data) {
    // The decoded record lives only until Deliver returns; a pointer or reference to it must not
    // be kept.
    for (const auto& event : service.events)
        if (event.id == messageId)
            return Deliver(messageId, *Decode(*event.body, data).Raw());
}

std::shared_ptr<RpcCallInternals> ServiceClient::Call(int messageId, wire::SharedRecord request,
                                                      const wire::RecordInfo& response) {
    const auto call = std::make_shared<RpcCallInternals>();
    call->CallManager = &callManager;
    // The handle holds the scheduled call, whose callbacks hold the handle.
    // RpcScheduledCall::Finish breaks that circle by clearing both callbacks. `response` is held
    // by reference and has to outlive the call.
    const auto answered = [call, &response](ByteView data) {
        wire::SharedRecord answer;
        // Only the decoding is guarded: an unreadable answer fails the call, while an exception
        // from the caller's own callback isn't mistaken for one.
        if (Guard("Answer to " + call->MessageName(), [&] { answer = Decode(response, data); }))
            call->TriggerOnComplete(*answer.Raw());
        else
            call->TriggerOnFailed();
    };
    call->RpcCall = callManager.RpcCall(messageId, std::move(request), answered, [call] { call->TriggerOnFailed(); });
    return call;
}

}
