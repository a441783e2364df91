/*
 * Sends one restart notice to each client in the world that has a System service, and passes over
 * the others. The service itself adds nothing to its handler and is needed here for the push.
 */
#include "devserver/services/SystemService.h"

#include "devserver/Client.h"
#include "protocol/server/SystemService.h"

namespace kivo::devserver {

namespace {

class System : public Service<DevServer::MainServer::SystemServiceHandler> {};
const MainService<System> system;

}

void AnnounceRestart(World& world, double seconds) {
    DataMainServer::System::ServerUpcomingRestartEvt notice;
    notice.WaitDelay = seconds;
    for (Client* client : world.clients)
        if (System* service = client->Find<System>())
            service->PushServerUpcomingRestart(notice);
}

}
