/*
 * Keeps the player company until the match begins and offers a way out after a time. Update asks
 * the game controller in each frame whether a round has started or the stage has moved on, and
 * closes the dialog then. Leave asks the server to release the player: success or a failed call
 * leads to the menu, a refusal back to the table.
 */
#include "game/features/match/GameLauncher.h"
#include "game/features/match/playing/NetworkGameControllerBase.h"
#include "game/net/GameServerConnection.h"
#include "game/services/account/SafeMainMenuSceneOpener.h"
#include "game/ui/dialogs/IDialog.h"
#include "protocol/clients/GameService.h"

namespace kivo {

// Stands at the table until the opponent has come. After a while the player may leave, and has lost nothing.
class WaitForOpponentDialog : public KivoBehaviour {
public:
    static constexpr float SHOW_LEAVE_BUTTON_DELAY = 20;

    void Describe(Fields& f) override {
        f("leaveContainer", leaveContainer).Required()("Leave", &WaitForOpponentDialog::Leave);
    }
    void Inject(Container& c) override { c(dialog, connection, mainMenu, game, launcher); }

    void Start() override {
        leaveContainer->SetActive(false);
        // The delay counts from the end of the fade-in, so the button comes 20 seconds after the
        // dialog is fully visible.
        dialog->OnFadeInComplete.Subscribe(this, [this] {
            RunAfter(SHOW_LEAVE_BUTTON_DELAY, {this, [this] { leaveContainer->SetActive(true); }});
        });
    }
    void Update() override {
        if (game->HasRoundStartedEvt() || game->GameStage != GameStage::CREATED)
            Close();
    }

private:
    void Leave() {
        DataGameServer::LeaveGameReq request;
        request.Reason = DataGameServer::LeaveGameReason::RESIGN_IF_NOT_STARTED;
        connection->PauseEventCallbacks(); // the server calls leaving a lost game; there was none
        connection->GameService->LeaveGame(request)
            .SetTarget(this)
            .OnComplete([this](const DataGameServer::LeaveGameRes& answer) {
                // A refusal means that the game goes on, so the events held back above must flow
                // again before the dialog closes.
                if (!answer.Success) {
                    connection->ResumeEventCallbacks();
                    return Close();
                }
                // The game is forgotten before the menu opens, so that the menu does not find it
                // still on record.
                launcher->ForgetGame();
                mainMenu->OpenMainMenuOrAuthSceneIfNotAuthenticated();
            })
            .OnFailed([this] { mainMenu->OpenMainMenuOrAuthSceneIfNotAuthenticated(); });
    }

    void Close() {
        // Update calls this in each frame while its condition holds. During the fade-in nothing
        // happens and a later frame tries again; once closing has begun, the state keeps it from
        // being asked twice.
        if (dialog->CurrentState() == DialogState::SHOWN)
            dialog->CloseDialog();
    }

    Ref<SceneObject> leaveContainer;
    Ref<IDialog> dialog;
    Ref<GameServerConnection> connection;
    SafeMainMenuSceneOpener* mainMenu = nullptr;
    NetworkGameControllerBase* game = nullptr;
    GameLauncher* launcher = nullptr;
};
KIVO_COMPONENT(WaitForOpponentDialog)

}
