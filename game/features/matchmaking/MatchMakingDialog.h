/*
 * Declares the dialog that takes a target, either ready match data or a room of one of three
 * kinds, towards a game with a person or with the computer. The target rests in an optional and
 * the progress in phase, which starts at WAITING. One delayed call, nextStep, is shared by the
 * timed steps, and OnGameStart hands the match data to subscribers. Looks are left to the
 * MatchMakingStage it refers to.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "game/features/match/GameLauncher.h"
#include "game/foundation/audio/AudioUnit.h"
#include "game/ui/dialogs/KeyInputHandler.h"
#include "protocol/records/MatchmakingService.h"
#include "protocol/records/shared/RoomInfos.h"

namespace kivo {

class IBoardSwitchEnablerPopup;
class IDialog;
class MainServerConnection;
class MatchMakingStage;

// Turns a chosen room into a running game. Give it its target right after opening it:
//
//   dialogManager->CreateDialog<MatchMakingDialog>()->SetTarget(room);
class MatchMakingDialog : public KivoBehaviour, public IKeyInputHandler {
public:
    using AIType = DataMainServer::Matchmaking::AIType;
    using BetRoom = Shared<DataMainServer::RoomInfosNS::RoomInfoBet>;
    static constexpr char resource[] = "UI/MatchMakingDialog";
    static constexpr float FIND_MATCH_DELAY = 1;

    // A beginner who keeps losing at low stakes gets an easy game against the computer.
    static bool ShouldMatchmakeWithAI(std::int64_t betCoins, Container& container);

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void Start() override;

    // Copies the whole match over any earlier target and does nothing else, so setting it does not
    // begin a search by itself.
    void SetTarget(const kivo::MatchData& matchData) { MatchData = matchData; }
    void SetTarget(const BetRoom& room, const std::string& overrideBoardId = {},
                   const std::string& customMatchName = {});
    void SetTarget(const Shared<DataMainServer::RoomInfosNS::RoomInfoArena>& room,
                   const std::string& overrideBoardId = {}, const std::string& customMatchName = {});
    void SetTarget(const Shared<DataMainServer::RoomInfosNS::RoomInfoTournamentRank>& room,
                   const std::string& overrideBoardId = {}, const std::string& customMatchName = {});
    void SetFakeGameTarget(const BetRoom& room, AIType type);
    void SetFakeGameTarget(const kivo::MatchData& matchData, AIType type,
                           const GameLauncher::DebugControls& debugControls = {});
    // Sets the flag and the button together so that they can't disagree. It uses cancelButton
    // unchecked, so call it only once that reference has been filled.
    void SetDisallowCanceling(bool disallow) {
        _disallowCanceling = disallow;
        cancelButton->SetInteractable(!disallow);
    }

    void CloseDialog();
    bool KeyDown(Key keycode) override;

    // Empty until a target is set, so test it before reading. The member hides the type of the
    // same name inside the class, which is why the type is written kivo::MatchData here.
    std::optional<kivo::MatchData> MatchData;
    Event<const kivo::MatchData&> OnGameStart;

private:
    enum class Phase { WAITING, SEARCHING, FOUND, OVER };

    void OnBoardLoaded();
    void MatchWithComputerInstead();
    void FindMatch(bool instant);
    void OnMatchFound(const DataMainServer::Matchmaking::MatchFoundEvt& event);
    void JoinGame(const GameLauncher::JoinData& startData, const GameLauncher::User& opponent);
    void OnCancelMatchClick();
    void CancelByPlayer();
    void CancelMatchmaking();
    // Leaving out isAI is a third case, distinct from passing false.
    void Report(const char* event, std::optional<bool> isAI = {}) const;

    Ref<MatchMakingStage> stage;
    Ref<Button> cancelButton, _matchmakeWithAiInstead;
    Ref<CanvasGroup> canvasGroup;
    Ref<SceneObject> loadingPanel;
    Ref<Transform> _boardSwitchRoot;
    AssetRef<AudioUnit> matchStartSound;

    Phase phase = Phase::WAITING;
    bool _disallowCanceling = false;
    // Empty as long as no kind of computer opponent has been set.
    std::optional<AIType> aiType; // of a game against the computer
    GameLauncher::DebugControls _debugControls;
    // There is one handle for all of these, so scheduling one step gives up the hold on the step
    // before.
    DelayedCall nextStep; // the search begins, the game is joined, or a refused cancelling counts after all
    std::optional<DateTime> matchMakingStartTime;

    // The raw pointers are null until filled, so a constructor or field initialiser must not use
    // them.
    Container* container = nullptr;
    Ref<IDialog> dialog;
    MainServerConnection* connection = nullptr;
    IBoardSwitchEnablerPopup* ownTable = nullptr;
};

}
