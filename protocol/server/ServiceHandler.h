#pragma once
#include "protocol/wire/Record.h"
#include "protocol/wire/Service.h"

#include <functional>
#include <unordered_map>

// The server's side of a connection. A server derives from the generated handlers and overrides the calls it answers:
//
//     class Friends : public DevServer::MainServer::FriendsServiceHandler {
//         GetFriendsRes GetFriends(const GetFriendsReq& request) override;
//     };
//     ServerSession session(sendFrame);      // one per connection, as are the handlers
//     session.Add(friends);
//     session.Receive(frame);                // answers through sendFrame
//     friends.PushFriendOnline(event);       // whenever there is something to tell

namespace kivo {

// What a call throws that this server doesn't answer.
class NotAnswered : public std::runtime_error {
public:
    NotAnswered()
        : std::runtime_error("not answered by this server") {}
};

class ServerSession;

class ServiceHandler {
public:
    virtual ~ServiceHandler() = default;

protected:
    explicit ServiceHandler(const wire::ServiceInfo& service)
        : service(service) {}
    ServiceHandler(const ServiceHandler&) = delete;

    // Sends an event. Without a session, nobody hears it.
    void Push(int messageId, const wire::Record& event) const;

private:
    friend class ServerSession;
    virtual wire::SharedRecord Handle(int messageId, const wire::Record& message) = 0;

    const wire::ServiceInfo& service;
    ServerSession* session = nullptr;
};

// One connected client: frames in, frames out.
class ServerSession {
public:
    explicit ServerSession(std::function<void(wire::Bytes frame)> send)
        : send(std::move(send)) {}
    ~ServerSession();
    ServerSession(const ServerSession&) = delete;

    // The handler must outlive the session.
    void Add(ServiceHandler& handler);

    // Handles a message and sends the answer of a call: an error when the handler throws or nobody answers it. What
    // isn't a message is dropped.
    void Receive(wire::ByteView frame);

    void Push(int messageId, const wire::Record& event) const;

    // Sees every message that a handler would get; what it throws refuses the message.
    std::function<void(const wire::ServiceMessage&)> check;

    // Hears what went wrong, by message name.
    std::function<void(const std::string&)> log;

private:
    struct Route {
        ServiceHandler* handler;
        const wire::ServiceMessage* message;
    };

    void Log(const std::string& line) const {
        if (log)
            log(line);
    }

    std::function<void(wire::Bytes)> send;
    std::unordered_map<int, Route> routes;
};

}
