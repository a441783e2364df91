#pragma once
#include "game/net/rpc/RpcCall.h"
#include "protocol/wire/Service.h"

namespace kivo {

// What the clients of all services share: they register their messages with the call manager, turn requests into calls
// and pushed messages into events.
class ServiceClient {
public:
    // The name of one of the service's calls or one-way messages; any other id is an error.
    const std::string& GetNameForMessageId(int messageId) const;

    // Reads an event and hands it to its subscribers. Other ids are ignored.
    void HandleEvent(int messageId, ByteView data);

protected:
    ServiceClient(IRpcCallManager& callManager, const wire::ServiceInfo& service);
    ServiceClient(const ServiceClient&) = delete;
    ~ServiceClient() = default;

    std::shared_ptr<RpcCallInternals> Call(int messageId, wire::SharedRecord request, const wire::RecordInfo& response);
    void Send(int messageId, wire::SharedRecord message) { callManager.OneWay(messageId, std::move(message)); }

    virtual void Deliver(int messageId, const wire::Record& event) = 0;

private:
    IRpcCallManager& callManager;
    const wire::ServiceInfo& service;
};

}
