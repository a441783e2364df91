#pragma once
#include "engine/core/Container.h"

namespace kivo {

class GameLaunchSettings;
class GameServerConnection;
class GameServerConnectionManager;

// Keeps a table's connection as long as its scene stands. When it breaks, the scene "GameReconnect" finds the way back.
class GameServerDisconnectHandler : public Initializable, public Disposable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;
    void Dispose() override;

    bool ReconnectWhenDisconnected = true;
    void DisconnectWithoutReconnect();

private:
    void OnConnectionStateChanged(bool connected);

    Ref<GameServerConnectionManager> manager;
    Ref<GameServerConnection> connection;
    GameLaunchSettings* settings = nullptr;
};

}
