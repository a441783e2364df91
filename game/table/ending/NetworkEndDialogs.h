#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "game/table/ending/GameEndDialogBase.h"
#include "game/table/interfaces/AfterTheGame.h"
#include "protocol/records/GameService.h"

namespace DataMainServer::Rematch {
struct JoinNewGameEvt;
struct RematchInfo;
}

namespace kivo {

class BoardLoader;
class GameController;
class GameLaunchSettings;
class IDialog;
class MainServerConnection;
class SequenceRunner;
class SuspiciousUserBehaviour;

// The end of a game against another player. The game controller makes it and says how it ended.
class NetworkEndDialogBase : public GameEndDialogBase {
public:
    void Inject(Container& c) override;
    void Start() override;
    virtual void SetWon();
    void SetLost();

protected:
    const DataGameServer::GameWonEvt& GameWonEvt() const; // throws before the game is won
    void SendIntent(bool wantRematch, const Shared<DataMainServer::Rematch::RematchInfo>& info, Callback<> onDone,
                    Callback<> onFailed);

    std::string opponentUserId;
    Shared<NetworkGameData::UserRep> opponentUserRep;
    MainServerConnection* connection = nullptr; // may be none
    NetworkGameDataProvider* network = nullptr;
    GameController* game = nullptr;
};

// Of tournaments and the arena.
class GameEndDialog : public NetworkEndDialogBase {
public:
    void Describe(Fields& f) override;
    void UI_Leave();
};

// Of games for coins: another one against the same player, or a new one.
class GameEndRematchDialog : public NetworkEndDialogBase {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void SetWon() override;
    bool OnBackPressed() override;

    void UI_NewGame();
    void UI_Rematch();
    void UI_Close() { OnBackPressed(); }

private:
    void Refresh();
    void OnOpponentIntentChanged(bool wantRematch);
    void DeclareIntent(bool wantRematch);
    void IntentAnswered(bool wantsRematch);
    void OfferOwnTable();
    bool HasEnoughCoins();
    void LoadMainMenuAndStartNewMatch();
    void OnJoinNewGame(const DataMainServer::Rematch::JoinNewGameEvt& event);
    void ReportLosingOnPurpose();

    Ref<CanvasGroup> contentCanvasGroup;
    Ref<SceneObject> wantRemachSpinner, opponentSpeechBubble;
    Ref<Button> rematchButton;
    Ref<Text> rematchButtonText, winReason, opponentSays;
    Ref<Transform> _boardSwitchRoot;

    bool hasAsked = false;      // the player wants a rematch, whatever comes of it
    bool didDeclared = false;   // the own intent was answered, or has failed
    bool meWantRematch = false; // as the server accepted it
    bool suspiciousBehaviourDetected = false;
    MatchData matchData;

    Ref<IDialog> dialog;
    GameLaunchSettings* settings = nullptr;
    SequenceRunner* sequence = nullptr;
    // These may be none.
    BoardLoader* boards = nullptr;
    SuspiciousUserBehaviour* suspicious = nullptr;
    IOpponentRematchTracker* opponentIntent = nullptr;
    UserRepStorage* localUser = nullptr;
    IGameLauncher* launcher = nullptr;
    ICoinStoreOpener* store = nullptr;
    IInterstitialAdverts* adverts = nullptr;
    IMainMenuStartMatchMaking* nextMatch = nullptr;
    IBoardSwitchEnablerPopup* ownTable = nullptr;
    IInGameBanners* banners = nullptr;
    class IAnalytics* analytics = nullptr;
};

}
