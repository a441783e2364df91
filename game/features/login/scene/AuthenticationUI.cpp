/*
 * Runs the loading screen during the log-in and picks the scene that follows. Start settles the
 * consent first; until then Update does nothing. After that Update moves the bar, shows the panels
 * for a missing server or another device, and polls the log-in state each frame. Once
 * authenticated, HandleAuthenticated runs a single time and tries to rejoin a stored match. If
 * there is none, or the table refuses, AuthenticationDone leads to the menu or the tutorial.
 */
#include "game/features/login/scene/AuthenticationUI.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/features/adverts/AdManager.h"
#include "game/features/adverts/consent/GDPRDialog.h"
#include "game/features/match/GameLauncher.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/net/NetworkGameData.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/rooms/CompetitionData.h"
#include "game/table/board/BoardLoader.h"
#include "game/tutorial/script/FirstTimeUserExperienceStarter.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(AuthenticationUI)

void AuthenticationUI::Describe(Fields& f) {
    f("disconnectedPanel", disconnectedPanel)("takeControlPanel", takeControlPanel)("progressBar", progressBar);
    f("loadingInfoText", loadingInfoText)("percentageText", percentageText)("infoTexts", infoTexts).Required();
}

void AuthenticationUI::Inject(Container& c) {
    scene = &c;
    c(mainServer, authenticationManager, localStatsService);
}

void AuthenticationUI::Start() {
    Random& random = Random::Shared();
    ShowProgress(0);
    // The bar has no real measure behind it. It runs to a random target of about 70 to 85, moves
    // on to 90 to 97 once connected, and gets to 100 when the log-in is done.
    progressBarValue = random.Range(70, 85);
    mainServer->OnConnectionStateChanged.Subscribe(this, [this](bool connected) {
        if (connected && !handlingPostAuthenticationState)
            progressBarValue = Random::Shared().Range(90, 97);
    });
    // Picks one of the texts by chance; the list must hold at least one.
    loadingInfoText->SetText(Translator::T(infoTexts[random.Below(static_cast<int>(infoTexts.size()))]));

    GDPR_Accepted = localStatsService->Stats().GDPR_Accepted;
    // With consent from an earlier run the flag is already true, so Update can start with the next
    // frame.
    if (GDPR_Accepted)
        return HandleConsent();
    scene->Get<DialogManager>()->CreateDialog<GDPRDialog>()->Set({this, [this] {
                                                                      HandleConsent();
                                                                      // Holds Update back for another 0.2 seconds after
                                                                      // the consent, so the scene can't change the moment
                                                                      // the dialog is answered.
                                                                      RunAfter(0.2f, [this] { GDPR_Accepted = true; });
                                                                  }});
}

void AuthenticationUI::HandleConsent() {
    scene->Get<IAdManager>()->KivoGDPRAccepted();
    // The six seconds count from the consent, not from the start of the scene; otherwise reading
    // the dialog would use them up.
    RunAfter(6, [this] { waitedLong = true; });
}

void AuthenticationUI::ShowProgress(float percent) {
    progressBar->SetValue(percent);
    percentageText->SetText(Format("{0}%", percent));
}

void AuthenticationUI::Update() {
    if (!GDPR_Accepted || handlingPostAuthenticationState)
        return;
    // Moves 50 points a second, so a target of 80 takes 1.6 seconds. The minimum stops the last
    // step from overshooting: 79.5 plus 1 gives 80, not 80.5.
    if (progressBar->Value() < progressBarValue)
        ShowProgress(std::min<float>(progressBar->Value() + 50 * Time::Delta(), progressBarValue));

    // A server that is silent or answers only with errors is as good as none.
    const AuthenticationState state = authenticationManager->AuthenticationState();
    const bool isElsewhere = state == AuthenticationState::AUTHENTICATED_FROM_ANOTHER_DEVICE;
    const bool isWaiting = !isElsewhere && state != AuthenticationState::AUTHENTICATED;
    // When each end point has been tried in vain, the panel appears at once without waiting for
    // the six seconds.
    const bool triedAll = !mainServer->IsConnected() && mainServer->HasTriedToConnectToEachEndPoint();
    disconnectedPanel->SetActive((waitedLong && isWaiting) || triedAll);
    takeControlPanel->SetActive(isElsewhere);
    if (state == AuthenticationState::AUTHENTICATED)
        HandleAuthenticated();
}

// Whatever is wrong with what an earlier run left behind, the player gets on.
void AuthenticationUI::HandleAuthenticated() {
    // Set before anything else, as the next Update would otherwise find the same state and start a
    // second rejoin.
    handlingPostAuthenticationState = true;
    ShowProgress(100);
    bool rejoining = false;
    // The result is assigned only when TryToRejoin returns. If it breaks off halfway, rejoining
    // stays false and the player goes on without the old match.
    Guard("returning to the game", [&] { rejoining = TryToRejoin(); });
    if (rejoining)
        return;
    scene->Get<GameLauncher>()->ForgetGame();
    AuthenticationDone();
}

// The records stay until the table has answered: neither a second end of the program nor a bad connection costs the
// match.
bool AuthenticationUI::TryToRejoin() {
    const auto restore = [](auto* provider) {
        if (provider->HasRestorationData())
            provider->RestoreData();
    };
    // Tournament and arena data are optional extras of a match. They are restored before the
    // network data, which alone decides whether there is a game to go back to.
    restore(scene->Get<TournamentDataProvider>());
    restore(scene->Get<ArenaDataProvider>());

    auto* network = scene->Get<NetworkGameDataProvider>();
    if (!network->HasRestorationData() || !network->RestoreData())
        return false;
    // A table that turns the player down ends the match for good, and the normal way on follows.
    // For other reasons the match may still be running, so "GameReconnect" takes over.
    const auto failed = [this](ConnectFailReason reason) {
        if (reason != ConnectFailReason::JOIN_RETURNED_FALSE)
            return Scenes::Load("GameReconnect");
        scene->Get<GameLauncher>()->AbandonGame();
        AuthenticationDone();
    };
    // Runs once the board is loaded, long after this method has returned, which is why failed is
    // captured by copy.
    const auto rejoin = [this, failed] { scene->Get<GameLauncher>()->Reconnect({this, failed}); };
    scene->Get<BoardLoader>()->LoadBoard(network->Data.MatchData.value_or(MatchData()), BoardLoader::Done(this, rejoin),
                                         false, this);
    // True means that the way back has begun, not that it has succeeded; a later failure arrives
    // in failed.
    return true;
}

void AuthenticationUI::AuthenticationDone() {
    // From level 2 on the tutorials count as done, for instance when the local records are new but
    // the account is not. This must precede the question about the tutorial below. Without user
    // data nothing is marked.
    if (const UserRepRef& user = scene->Get<UserRepStorage>()->UserRepData(); user && user->Level > 1) {
        LogUtil::LogWarning("Marking tutorials as done, as the user is already level {0}", +user->Level);
        localStatsService->Modify([](LocalStats& stats) {
            stats.TutorialFinished = 1;
            stats.MenuTutorialFinished = 1;
        });
    }
    auto* firstTime = scene->Get<FirstTimeUserExperienceStarter>();
    if (firstTime->FinishedInGameTutorial())
        Scenes::Load("MainMenu");
    else
        firstTime->StartGameTutorial();
}

}
