#pragma once
#include "devserver/World.h"
#include "protocol/records/shared/AuthenticateRes.h"
#include "protocol/server/ServiceHandler.h"

// How a service is added: a class that answers the calls, in the folder where it belongs, and a line that offers it.
//
//     class Quests : public Service<DevServer::MainServer::QuestsServiceHandler> {
//         void AddToLogin(AuthenticateRes& answer) override { answer.UserQuestsInfo = … }
//         ClaimQuestRes ClaimQuest(const ClaimQuestReq& request) override {
//             auto& quests = GetPlayer().Get<QuestState>(); // what this service keeps for the player
//             …
//         }
//     };
//     const MainService<Quests> offered;
//
// There is one instance for each connection. An exception answers the call with an error.

namespace kivo::devserver {

class Client;

class ServicePart {
public:
    virtual ~ServicePart() = default;
    virtual ServiceHandler& Handler() = 0;

    virtual void AddToLogin(DataMainServer::Auth::AuthenticateRes&) {} // the service's share of the log-in answer
    virtual void Closed() {} // the player has left, with the connection or for another account

protected:
    World& GetWorld() const;
    Player& GetPlayer() const; // throws for a connection that isn't logged in
    Client& GetClient() const { return *client; }

private:
    friend class Client;
    Client* client = nullptr;
};

template <class HandlerType> class Service : public HandlerType, public ServicePart {
public:
    ServiceHandler& Handler() override { return *this; }
};

using ServiceFactory = std::unique_ptr<ServicePart> (*)();
std::vector<ServiceFactory>& MainServices();
std::vector<ServiceFactory>& GameServices();

template <class S> struct MainService {
    MainService() {
        MainServices().push_back([]() -> std::unique_ptr<ServicePart> { return std::make_unique<S>(); });
    }
};
template <class S> struct GameService {
    GameService() {
        GameServices().push_back([]() -> std::unique_ptr<ServicePart> { return std::make_unique<S>(); });
    }
};

}
