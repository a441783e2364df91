/*
 * Connects the network layer's static logging hooks to the game's log and crash report, then binds
 * the connection objects in the container. The hooks are set first, so they are in place before
 * any bound object can be made.
 */
#include "game/net/Install.h"

#include "game/foundation/logging/CrashReport.h"
#include "game/net/EventBroadcastSubscriber.h"
#include "game/net/GameServerConnection.h"
#include "game/net/NetworkGameData.h"
#include "game/net/SetUserLanguageCodeToServer.h"

namespace kivo {

void InstallConnections(Container& project) {
    NetworkUtil::LogException = [](const std::exception& problem) { Log::Exception(problem); };
    RpcCallManager::CrashReportLine = [](const std::string& line) { CrashReport::Log(line); };
    // GameServerConnection::Inject asks the container for this factory, so game-server connections
    // depend on this binding.
    project.Bind<KivoRpcSocketConnectionFactory>().Eager();
    project.Bind<EventBroadcastSubscriber>();
    project.Bind<MainServerConnection>().OnNewObject().Eager();
    project.Bind<GameServerConnectionManager>().OnNewObject().Eager();
    project.Bind<NetworkGameDataProvider>();
    project.Bind<SetUserLanguageCodeToServer>().WithInterfaces().Eager();
}

}
