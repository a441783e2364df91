/*
 * Routes the frames of one connection to handlers by message id and frames what goes back. Receive
 * takes the ids off a frame, decodes the body, runs the handler and answers if it was a call. Push
 * sends an event with only its message id in front. Handlers take part once Add has set their
 * session and entered their messages in the routes.
 */
#include "protocol/server/ServiceHandler.h"

#include "protocol/wire/Compact.h"

namespace kivo {

namespace {

constexpr std::uint8_t request = 0, success = 1, error = 2;

// Low byte first: 2C 01 gives 300, FF FF gives -1. The callers check that two bytes are there.
std::int16_t Number(wire::ByteView bytes) {
    return static_cast<std::int16_t>(bytes[0] | bytes[1] << 8);
}

void Append(wire::CompactWriter& frame, std::int16_t number) {
    const std::uint8_t bytes[] = {static_cast<std::uint8_t>(number), static_cast<std::uint8_t>(number >> 8)};
    frame.Append(bytes);
}

}

void ServiceHandler::Push(int messageId, const wire::Record& event) const {
    if (session)
        session->Push(messageId, event);
}

ServerSession::~ServerSession() {
    // A handler outlives its session, so its pointer is cleared here and a later Push does
    // nothing.
    for (auto& [id, route] : routes)
        route.handler->session = nullptr;
}

void ServerSession::Add(ServiceHandler& handler) {
    handler.session = this;
    for (const auto& messages : {handler.service.calls, handler.service.oneWays})
        for (const auto& message : messages)
            if (!routes.try_emplace(message.id, Route{&handler, &message}).second)
                throw std::logic_error("two services have a message " + std::to_string(message.id));
}

void ServerSession::Push(int messageId, const wire::Record& event) const {
    wire::CompactWriter frame;
    Append(frame, static_cast<std::int16_t>(messageId));
    frame.Write(event);
    send(frame.Finish());
}

void ServerSession::Receive(wire::ByteView frame) {
    if (frame.size() < 2)
        return Log("A frame without a message id");
    const int id = Number(frame);
    frame = frame.subspan(2);
    const auto found = routes.find(id);
    const bool isKnown = found != routes.end();
    // For an unknown id only the type byte can tell a call, which then still gets an error back.
    const bool isCall = isKnown ? found->second.message->response != nullptr : frame.size() >= 5 && frame[2] == request;

    std::int16_t callId = 0;
    if (isCall) {
        if (frame.size() < 3)
            return Log("A call without a call id");
        callId = Number(frame);
        frame = frame.subspan(3);
    }
    std::optional<wire::Bytes> answer;
    try {
        if (!isKnown)
            throw std::runtime_error("unknown");
        const auto& [handler, message] = found->second;
        if (check)
            check(*message);
        const wire::SharedRecord body(message->body->create());
        wire::CompactReader(frame).Read(*body.Raw());
        if (const wire::SharedRecord record = handler->Handle(id, *body.Raw())) {
            wire::CompactWriter bytes;
            bytes.Write(*record.Raw());
            // Set only once the whole record is encoded, so a failed write ends in an error
            // answer.
            answer = bytes.Finish();
        }
    } catch (const std::exception& problem) {
        Log((isKnown ? found->second.message->name : "Message " + std::to_string(id)) + ": " + problem.what());
    }
    if (!isCall)
        return;
    wire::CompactWriter out;
    // Call 7 of message 300 is answered with 2C 01 07 00 01 and the record, or with 2C 01 07 00 02
    // alone.
    Append(out, static_cast<std::int16_t>(id));
    Append(out, callId);
    const std::uint8_t type[] = {answer ? success : error};
    out.Append(type);
    if (answer)
        out.Append(*answer);
    send(out.Finish());
}

}
