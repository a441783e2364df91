/*
 * Leads a player whose connection broke back to the table in two stages.
 * GameServerDisconnectHandler lives in the game's scene, watches the connection and, on a break,
 * loads the scene "GameReconnect" with a copy of the launch settings. There GameReconnect opens a
 * dialog that loads the board, asks the launcher to join again, and waits a little longer after
 * each failure. The dialog ends its attempts through GiveUp, which abandons the game and opens the
 * menu.
 */
#include "game/features/match/playing/Reconnecting.h"
#include "engine/core/Scenes.h"
#include "game/features/match/GameLauncher.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/GameServerConnection.h"
#include "game/services/account/SafeMainMenuSceneOpener.h"
#include "game/table/board/BoardLoader.h"
#include "game/table/hud/PauseMenuPanel.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

void GameServerDisconnectHandler::Inject(Container& c) {
    c(manager, connection, settings);
}

// Subscribes first and then handles the present state by hand, so a connection that broke before
// this point is noticed too.
void GameServerDisconnectHandler::Initialize() {
    connection->OnConnectionStateChanged.Subscribe(this, &GameServerDisconnectHandler::OnConnectionStateChanged);
    OnConnectionStateChanged(connection->IsConnected());
}

void GameServerDisconnectHandler::OnConnectionStateChanged(bool connected) {
    if (connected || !ReconnectWhenDisconnected)
        return;
    // Events are held back before the scene goes, so that they do not reach a table that is being
    // torn down.
    connection->PauseEventCallbacks();
    // The settings are copied now, because the lambda runs for the new scene, when those of this
    // scene may be gone.
    Scenes::Load("GameReconnect", [launched = std::make_shared<GameLaunchSettings>(*settings)](Container& scene) {
        scene.Bind<GameLaunchSettings>().From(launched);
    });
}

void GameServerDisconnectHandler::DisconnectWithoutReconnect() {
    // Must come before Disconnect: the state change that follows would otherwise load the
    // reconnect scene.
    ReconnectWhenDisconnected = false;
    if (connection->IsConnected())
        connection->Disconnect();
}

// Leaving the scene ends the connection on purpose, so no reconnect may start from here. The
// manager is checked because it may be gone by then.
void GameServerDisconnectHandler::Dispose() {
    DisconnectWithoutReconnect();
    if (manager)
        manager->RemoveConnection(connection);
}

class GameReconnect : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(dialogManager); }
    void Start() override { dialogManager->CreateDialog("UI/GameReconnectDialog"); }

private:
    DialogManager* dialogManager = nullptr;
};
KIVO_COMPONENT(GameReconnect)

// Tries again and again, until the player is back, the server knows the game no more, or the player gives up.
class GameReconnectDialog : public KivoBehaviour {
public:
    static constexpr float MAX_RECONNECT_INTERVAL = 3, INCREMENT_INTERVAL_BY = 1;

    void Describe(Fields& f) override { f("UI_GiveUp", &GameReconnectDialog::UI_GiveUp); }
    void Inject(Container& c) override { c(launcher, network, mainMenu, boardLoader, dialogManager); }
    void UI_GiveUp() { PauseMenuPanel::AskBeforeResigning(*dialogManager, {this, &GameReconnectDialog::GiveUp}); }
    void Start() override { Connect(); }

    void Update() override {
        if (reachability == Device::Current().reachability)
            return;
        reachability = Device::Current().reachability;
        LogUtil::Log("OnInternetReachabilityChange: {0}", reachability);
        // A new network makes waiting pointless, so the pending attempt is replaced by one without
        // delay. Without a pending wait an attempt is already under way, and a second one must not
        // start beside it.
        if (reachability != Reachability::NotReachable && wait.IsPending()) {
            wait.Stop();
            reconnectInterval = 0;
            RetryLater();
        }
    }

private:
    void Connect() {
        LogUtil::Log("Try to connect");
        // The board may finish loading after the player has given up, and then no join may follow.
        const auto join = [this] {
            if (!hasGivenUp)
                launcher->Reconnect({this, &GameReconnectDialog::OnFailed});
        };
        boardLoader->LoadBoard(network->Data.MatchData.value_or(MatchData()), BoardLoader::Done(this, join), true,
                               this);
    }

    void OnFailed(ConnectFailReason reason) {
        // The server's refusal to let the player in is final; other reasons lead to another
        // attempt.
        if (reason == ConnectFailReason::JOIN_RETURNED_FALSE)
            return GiveUp();
        LogUtil::Log("Failed to connect");
        RetryLater();
    }

    void RetryLater() {
        LogUtil::Log("ReconnectAfter: {0}", reconnectInterval);
        wait = RunAfter(reconnectInterval, {this, &GameReconnectDialog::Connect});
        // The delay used is the one before the increase, so failures in a row wait 0, 1, 2, 3 and
        // then 3 seconds again.
        reconnectInterval = std::min(reconnectInterval + INCREMENT_INTERVAL_BY, MAX_RECONNECT_INTERVAL);
    }

    void GiveUp() {
        // Both the player and a refused join can lead here, and the game must be abandoned once.
        if (std::exchange(hasGivenUp, true))
            return;
        wait.Stop();
        launcher->AbandonGame();
        mainMenu->OpenMainMenuOrAuthSceneIfNotAuthenticated();
    }

    DelayedCall wait;
    bool hasGivenUp = false;
    float reconnectInterval = 0;
    Reachability reachability = Device::Current().reachability;

    GameLauncher* launcher = nullptr;
    NetworkGameDataProvider* network = nullptr;
    SafeMainMenuSceneOpener* mainMenu = nullptr;
    BoardLoader* boardLoader = nullptr;
    DialogManager* dialogManager = nullptr;
};
KIVO_COMPONENT(GameReconnectDialog)

}
