/*
 * Listens for exceptions that the game server reports and passes each on to the log and to a
 * dialog. Inject has to come before Initialize, which takes the connection from the scene's
 * container.
 */
#include "game/debug/tools/GameExceptionReporter.h"

#include "game/net/GameServerConnection.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/GameService.h"

namespace kivo {

void GameExceptionReporter::Initialize() {
    scene->Get<GameServerConnection>()->GameService->OnDEBUG_ServerGameException.Subscribe(
        this, [this](const Shared<DataGameServer::DebugServerGameExceptionMsg>& event) {
            OnGameServerException(event->Message, event->StackTrace);
        });
}

void GameExceptionReporter::OnGameServerException(const std::string& message, const std::string& stackTrace) {
    const std::string text = "Server Exception Occured!\n\n" + message + "\n\n" + stackTrace + "\n";
    Log::Error(text);
    // The dialog shows only a short notice. The button's callback holds its own copy of the full
    // text, as it runs after this method has returned.
    scene->Get<DialogManager>()->CreateDialog<ConfirmationDialog>()->Set(
        "SERVER ERROR", "Server error occured.\nView console for details.", [text] { Input::SetClipboard(text); },
        "COPY TO CLIPBOARD", nullptr, "OK, DON'T COPY", false);
}

}
