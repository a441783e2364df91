/*
 * Separates those who send requests from the socket their frames leave by. Clients send and
 * register through the manager, which hands encoded bytes to the writer. A message id is
 * registered either with a handler, for what the server sends by itself, or as an RPC id, whose
 * messages are matched with an open call.
 */
#pragma once
#include "game/net/rpc/RpcScheduledCall.h"

namespace kivo {

using wire::Bytes;
using wire::ByteView;

using RpcCallEventHandler = std::function<void(int messageId, ByteView data)>;
using RpcMessageDeserializeHandler = std::function<wire::SharedRecord(ByteView data)>;

class IRpcCallManager {
public:
    virtual ~IRpcCallManager() = default;

    // The request is encoded at once and leaves on a later frame. It is kept for resends.
    virtual std::shared_ptr<RpcScheduledCall> RpcCall(int messageId, wire::SharedRecord requestData,
                                                      std::function<void(ByteView)> onResponse,
                                                      std::function<void()> onError) = 0;
    // Carries no call id and gets no answer, so the sender isn't told whether it arrived.
    virtual void OneWay(int messageId, wire::SharedRecord data) = 0;
    virtual void RegisterMessageName(int messageId, std::string name) = 0;
    virtual void RegisterHandler(int messageId, RpcCallEventHandler handler) = 0;
    virtual void RegisterRpcMessageId(int messageId) = 0;
    virtual void RegisterMessageDeserializer(int messageId, RpcMessageDeserializeHandler handler) = 0;
    // An id without a name gives "?".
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
