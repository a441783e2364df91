#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "game/features/match/AfterTheGame.h"
#include "game/table/ending/GameEndDialogBase.h"
#include "protocol/records/GameService.h"

namespace DataMainServer::Rematch {
struct JoinNewGameEvt;
struct RematchInfo;
}

namespace kivo {

class GameController;
class GameLaunchSettings;
class IDialog;
class MainServerConnection;
class SequenceRunner;
class SuspiciousUserBehaviour;
class UserRepStorage;
class GameLauncher;
struct Entrances;

// What the opponent has said about a rematch since the game began.
class OpponentRematchTracker : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;

    bool DidDeclared = false, WantRematch = false;
    Event<bool> OnOpponentIntentChanged;

private:
    MainServerConnection* connection = nullptr;
};

// In which the opponent says it.
class RematchSpeechBubble : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Show(const std::string& message);
    void Hide();
    bool IsShown = false;

private:
    Ref<Text> messageText;
    Ref<CanvasGroup> canvasGroup;
};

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
    MainServerConnection* connection = nullptr;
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
    // For a rematch: asked for, known to the server, or none after all.
    enum class Wish { UNDECIDED, SENT, KNOWN, NONE };

    void Refresh();
    void ShowOpponentsIntent();
    void OnOpponentIntentChanged(bool wantRematch);
    void DeclareIntent(bool wantRematch);
    void Decide(Wish wish);
    void ForgetWish();
    void OfferOwnTable();
    bool HasEnoughCoins();
    void LoadMainMenuAndStartNewMatch();
    void OnJoinNewGame(const DataMainServer::Rematch::JoinNewGameEvt& event);
    void ReportLosingOnPurpose();

    Ref<CanvasGroup> contentCanvasGroup;
    Ref<SceneObject> wantRemachSpinner;
    Ref<RematchSpeechBubble> opponentSpeechBubble;
    Ref<Button> rematchButton;
    Ref<Text> rematchButtonText, winReason;
    Ref<Transform> _boardSwitchRoot;

    Wish ownWish = Wish::UNDECIDED;
    bool suspiciousBehaviourDetected = false;
    MatchData matchData;

    Ref<IDialog> dialog;
    GameLaunchSettings* settings = nullptr;
    SequenceRunner* sequence = nullptr;
    SuspiciousUserBehaviour* suspicious = nullptr;
    OpponentRematchTracker* opponentIntent = nullptr;
    UserRepStorage* localUser = nullptr;
    GameLauncher* launcher = nullptr;
    Entrances* entrances = nullptr;
    MainMenuStartMatchMaking* nextMatch = nullptr;
    IInterstitialAdverts* adverts = nullptr;
    IBoardSwitchEnablerPopup* ownTable = nullptr;
};

}
