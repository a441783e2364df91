/*
 * Leads the player from a chosen room to a running game. A target is set first; Start then listens
 * to the server and loads the board, FindMatch sends the request that fits the kind of match,
 * OnMatchFound shows the opponent, and JoinGame hands over to the launcher. The phase goes from
 * WAITING through SEARCHING to FOUND, or to OVER from wherever it is given up, and the handlers
 * check it to drop events that come too late. The delayed step in nextStep is shared by the
 * phases, so it must be stopped when one of them ends.
 */
#include "game/features/matchmaking/MatchMakingDialog.h"
#include "game/features/match/AfterTheGame.h"
#include "game/features/matchmaking/MatchMakingStage.h"
#include "game/features/matchmaking/OpponentRules.h"
#include "game/features/matchmaking/friends/FriendGameInvitations.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/portraits/invented/FakeUserRep.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/device/gates/DebugSwitches.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/table/board/BoardLoader.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/NotificationContainer.h"
#include "protocol/clients/FriendsGameService.h"
#include "protocol/clients/MatchmakingService.h"

namespace kivo {

KIVO_COMPONENT(MatchMakingDialog)

namespace Search = DataMainServer::Matchmaking;

static constexpr float opponentShownSeconds = 2.5f, refusedCancelSeconds = 5;

template <class Room>
static MatchData MatchIn(const Room& room, MatchType type, const std::string& board = {},
                         const std::string& name = {}) {
    // An empty board or name becomes no value, so that readers of the match data can tell "not
    // chosen" from a chosen one.
    const auto unlessEmpty = [](const std::string& text) { return text.empty() ? std::nullopt : std::optional(text); };
    return {room->RoomId, type, room->BetCoins, unlessEmpty(board), false, unlessEmpty(name)};
}

bool MatchMakingDialog::ShouldMatchmakeWithAI(std::int64_t betCoins, Container& container) {
    return NeedsAnEasyGame(container.Get<LocalStatsService>()->Stats(),
                           container.Get<UserRepStorage>()->UserRepData()->Level, betCoins);
}

void MatchMakingDialog::Describe(Fields& f) {
    f("stage", stage).Required()("cancelButton", cancelButton).Required()("canvasGroup", canvasGroup).Required();
    f("loadingPanel", loadingPanel).Required()("_matchmakeWithAiInstead", _matchmakeWithAiInstead).Required();
    f("_boardSwitchRoot", _boardSwitchRoot).Required()("matchStartSound", matchStartSound).Required();
}

void MatchMakingDialog::Inject(Container& c) {
    container = &c;
    c(dialog, connection, ownTable);
}

void MatchMakingDialog::Awake() {
    container->Get<MainMenuStartMatchMaking>()->Clear();
}

// The target must be set before Start runs, because the stake and the board are read there.
void MatchMakingDialog::SetTarget(const BetRoom& room, const std::string& overrideBoardId,
                                  const std::string& customMatchName) {
    SetTarget(MatchIn(room, MatchType::BET, overrideBoardId, customMatchName));
}

void MatchMakingDialog::SetTarget(const Shared<DataMainServer::RoomInfosNS::RoomInfoArena>& room,
                                  const std::string& overrideBoardId, const std::string& customMatchName) {
    SetTarget(MatchIn(room, MatchType::ARENA, overrideBoardId, customMatchName));
}

void MatchMakingDialog::SetTarget(const Shared<DataMainServer::RoomInfosNS::RoomInfoTournamentRank>& room,
                                  const std::string& overrideBoardId, const std::string& customMatchName) {
    SetTarget(MatchIn(room, MatchType::RANKED_TOURNAMENT, overrideBoardId, customMatchName));
}

void MatchMakingDialog::SetFakeGameTarget(const BetRoom& room, AIType type) {
    SetFakeGameTarget(MatchIn(room, MatchType::BET), type);
}

// The type takes effect for a BET match, where FindMatch then asks for a computer opponent; other
// kinds of match ignore it. The debug controls are kept until JoinGame decides whether they may be
// used.
void MatchMakingDialog::SetFakeGameTarget(const kivo::MatchData& matchData, AIType type,
                                          const GameLauncher::DebugControls& debugControls) {
    MatchData = matchData;
    aiType = type;
    _debugControls = debugControls;
}

void MatchMakingDialog::Start() {
    constexpr int keyPriority = 10;
    ownTable->Show(&Owner(), _boardSwitchRoot);
    dialog->OnFadingOut.Subscribe(this, [this] { ownTable->Hide(); });
    container->Get<KeyInputHandler>()->AddListener(keyPriority, this);
    StartSequence::WaitWhileOpen(*container, dialog);
    cancelButton->OnClick(this, &MatchMakingDialog::OnCancelMatchClick);
    _matchmakeWithAiInstead->OnClick(this, &MatchMakingDialog::MatchWithComputerInstead);
    connection->OnConnectionStateChanged.Subscribe(this, [this](bool connected) {
        if (!connected && phase != Phase::FOUND) // a table that is laid needs the main server no more
            CancelMatchmaking();
    });
    // The listeners are in place before the board starts loading, and so before the first request,
    // so that a quick answer from the server is not missed.
    connection->MatchmakingService->OnMatchFound.Subscribe(this, &MatchMakingDialog::OnMatchFound);
    connection->MatchmakingService->OnMatchCancelled.Subscribe(this, [this](const Search::MatchCancelledEvt& event) {
        LogUtil::Log("OnMatchCancelled: {0}", Search::MatchCancelledReason(event.Reason));
        Banners::DisplayNotification(LocText::MATCH_MAKING_INTERNAL_SERVER_ERROR());
        CancelMatchmaking();
    });
    // Whoever has accepted a friend's invitation meanwhile plays there; a match that was found is given up.
    connection->FriendsGameService->OnGameStart.Subscribe(this, &MatchMakingDialog::CancelMatchmaking);
    container->Get<FriendGameInvitationState>()->OnReady.Subscribe(this, [this] {
        if (phase == Phase::WAITING) // the server ends a search that has begun, and not one that comes later
            CancelMatchmaking();
    });

    stage->Begin(container->Get<UserRepStorage>()->UserRepData(), MatchData ? MatchData->BetCoins : 0);
    // Without a target no board is loaded and so no search begins; the dialog can then just be
    // cancelled.
    if (MatchData)
        container->Get<BoardLoader>()->LoadBoard(*MatchData, BoardLoader::Done(this, &MatchMakingDialog::OnBoardLoaded),
                                                 false, this);
}

// --- the search

void MatchMakingDialog::OnBoardLoaded() {
    const bool isTester = KivoDebugCheck::IsDebugWeakCheck();
    // A tester who holds the left shift key skips the delay and asks for a computer opponent at
    // once.
    if (isTester && Input::IsKeyDown(Key::LeftShift))
        return FindMatch(true);
    // Kept in nextStep, so that cancelling during the delay also prevents the search. The testers'
    // button appears after FindMatch, since there is no search to replace before.
    nextStep = RunAfter(FIND_MATCH_DELAY, {this, [this, isTester] {
                                               FindMatch(false);
                                               _matchmakeWithAiInstead->SetActive(isTester);
                                           }});
}

void MatchMakingDialog::MatchWithComputerInstead() {
    // Locked at once, so that a second press does not send the cancel request again.
    _matchmakeWithAiInstead->SetInteractable(false);
    connection->MatchmakingService->TryCancelMatchmaking(Search::TryCancelMatchmakingReq())
        .SetTarget(this)
        .OnComplete([this] {
            // FindMatch starts from WAITING alone, so the phase is set back for the new search. If
            // a match was found meanwhile or the dialog was given up, the phase stays, and the
            // call below does nothing.
            if (phase == Phase::SEARCHING)
                phase = Phase::WAITING;
            FindMatch(true);
        })
        .OnFailed([this] { CloseDialog(); });
}

void MatchMakingDialog::FindMatch(bool instant) {
    if (phase != Phase::WAITING)
        return;
    // Set before the request goes out, because OnMatchFound drops what arrives in another phase.
    phase = Phase::SEARCHING;
    // A switch to the computer passes here again, so the duration reported later counts from the
    // latest search.
    matchMakingStartTime = DateTime::Now();
    stage->SetSearching(true);

    // Shared by the kinds of request below; it is generic because their calls differ in type.
    const auto follow = [this, instant](const auto& call) {
        call.SetTarget(this)
            .OnComplete([this, instant] {
                if (instant && Device::Current().isDebugBuild)
                    Banners::DisplayNotification("Instantly matched with AI (debug notification)");
                // Stored for the scenes that follow: the reconnect dialog takes the board from it,
                // and the panels beside the table the kind of match.
                container->Get<NetworkGameDataProvider>()->Data.MatchData = MatchData;
            })
            .OnFailed([this] {
                // The news of a match can overtake a failure of the call that asked for it, and a
                // found match must not be cancelled by that.
                if (phase == Phase::FOUND)
                    return;
                LogUtil::LogError("Matchmaking Failed");
                Banners::DisplayNotification(LocText::MATCH_MAKING_FAILED_NOTIFICATION());
                CancelMatchmaking();
            });
    };
    // Fills in what the requests have in common. The block with the list of users is compiled just
    // for request types that have that field, so the others can pass through the same lambda.
    const auto filled = [this, instant](auto request) {
        request.RoomId = MatchData->RoomId;
        request.DebugInstantMatchWithAI = instant;
        if constexpr (requires { request.DontMatchWithUsers; }) {
            // The debug switch lifts both barriers together: blocks are ignored and the list of
            // unwanted opponents is empty.
            const bool meetsAnybody = DebugSwitches::Current().IgnoreDontMatchWithUsers;
            request.IgnoreAllMatchmakingBlocks = meetsAnybody;
            request.DontMatchWithUsers = meetsAnybody
                ? std::vector<std::string>()
                : GetDontMatchWithUsers(container->Get<LocalStatsService>()->Stats());
        }
        return request;
    };

    auto& service = *connection->MatchmakingService;
    if (MatchData->MatchType == MatchType::RANKED_TOURNAMENT) {
        follow(service.StartMatchmakingTournament(filled(Search::StartMatchmakingTournamentReq())));
    } else if (MatchData->MatchType == MatchType::ARENA) {
        follow(service.StartMatchmakingArena(filled(Search::StartMatchmakingArenaReq())));
    } else if (MatchData->MatchType == MatchType::BET && aiType) {
        // Reached by a BET match with a computer type set. The same match without one goes to the
        // last branch, as does JUST_GIN, which differs there by its game mode.
        auto request = filled(Search::StartMatchmakingAIReq());
        request.AIType = *aiType;
        request.MatchDelaySecs = 1;
        follow(service.StartMatchmakingAI(request));
    } else {
        auto request = filled(Search::StartMatchmakingBetReq());
        request.GameMode =
            MatchData->MatchType == MatchType::JUST_GIN ? Search::GameMode::JUST_GIN : Search::GameMode::NORMAL;
        follow(service.StartMatchmakingBet(request));
    }
}

void MatchMakingDialog::OnMatchFound(const Search::MatchFoundEvt& event) {
    // A second event, or one that comes after cancelling, is dropped here.
    if (phase != Phase::SEARCHING)
        return;
    phase = Phase::FOUND;
    // After a refused cancel a timer may be running that would give up the match just found.
    nextStep.Stop();
    container->Get<NotificationContainer>()->SetTipTextEnabled(false); // it asks for patience
    // An opponent without user data is the computer, and gets an invented player to show in its
    // place.
    const bool isAI = !event.OpponentUserRep;
    const GameLauncher::User opponent = isAI ? container->Get<FakeUserRep>()->CreateFakeRandomly()
                                             : static_cast<const GameLauncher::User&>(event.OpponentUserRep);
    LogUtil::Log("OnMatchFound");
    stage->ShowOpponent(opponent);
    // From here on the match is settled, so cancelling is left to the debug switch;
    // OnCancelMatchClick applies the same rule to the Escape key.
    cancelButton->SetInteractable(DebugSwitches::Current().CancelMatchMakingAnytime);
    _matchmakeWithAiInstead->SetActive(false);
    Report(AnalyticsEvents::MatchMaking_MatchFound, isAI);
    // A JUST_GIN match is reported twice, once among all matches and once under its own event.
    if (MatchData->MatchType == MatchType::JUST_GIN)
        Report(AnalyticsEvents::MatchMaking_MatchFound_JustGin, isAI);
    // The opponent stays in view for 2.5 seconds before the join. Start data and opponent are
    // copied into the lambda, because the event does not last that long.
    nextStep =
        RunAfter(opponentShownSeconds,
                 {this, [this, startData = static_cast<const GameLauncher::JoinData&>(event.StartData), opponent] {
                      JoinGame(startData, opponent);
                  }});
}

void MatchMakingDialog::JoinGame(const GameLauncher::JoinData& startData, const GameLauncher::User& opponent) {
    OnGameStart.RaiseGuarded("start of a game", *MatchData);
    matchStartSound->Play();
    // No more input while the launcher works; the failure handler below gives it back before it
    // closes the dialog.
    canvasGroup->SetInteractable(false);
    loadingPanel->SetActive(true);
    const auto failed = [this](ConnectFailReason reason) {
        LogUtil::LogError("Matchmaking Failed: {0}", reason);
        Banners::DisplayNotification(LocText::MATCH_MAKING_FAILED_NOTIFICATION());
        canvasGroup->SetInteractable(true);
        loadingPanel->SetActive(false);
        CancelMatchmaking();
    };
    // The debug controls are passed on for the staging server alone; elsewhere the launcher gets
    // the default ones.
    const bool mayPrepareDeal = MainServerConnection::TargetServerKind() == ServerKind::STAGING;
    container->Get<GameLauncher>()->JoinNetworkGame(startData, opponent, *MatchData, {this, failed},
                                                    mayPrepareDeal ? _debugControls : GameLauncher::DebugControls());
}

// --- giving it up

bool MatchMakingDialog::KeyDown(Key keycode) {
    // A dialog on top of this one gets the key first, and a search already given up needs it no
    // more. Otherwise the key counts as used, even when the cancel itself is then refused.
    if (keycode != Key::Escape || phase == Phase::OVER || container->Get<DialogManager>()->Covers(*this))
        return false;
    OnCancelMatchClick();
    return true;
}

void MatchMakingDialog::OnCancelMatchClick() {
    if (_disallowCanceling || (phase == Phase::FOUND && !DebugSwitches::Current().CancelMatchMakingAnytime))
        return;
    // In WAITING the server knows of no search yet, so there is nobody to ask. A FOUND match gets
    // this far just with the debug switch.
    if (phase != Phase::SEARCHING)
        return CancelByPlayer();
    // During a search the server decides, since it may have matched the player already.
    connection->MatchmakingService->TryCancelMatchmaking(Search::TryCancelMatchmakingReq())
        .SetTarget(this)
        .OnComplete([this](const Search::TryCancelMatchmakingRes& answer) {
            if (answer.CancelSuccess) {
                LogUtil::Log("Cancelled matchmaking. CancelSuccess=true");
                return CancelByPlayer();
            }
            LogUtil::Log("Cancel matchmaking failed. CancelSuccess=false");
            // If no match arrives within 5 seconds, the search is given up after all. OnMatchFound
            // stops this timer, and the check for a pending step keeps further presses from
            // starting it anew.
            if (phase == Phase::SEARCHING && !nextStep.IsPending()) // the news of a match may be on its way
                nextStep = RunAfter(refusedCancelSeconds, {this, &MatchMakingDialog::CancelMatchmaking});
        })
        .OnFailed([this] {
            LogUtil::Log("Cancel matchmaking failed!");
            // Without an answer the dialog gives up by itself, unless a match has come in
            // meanwhile.
            if (phase != Phase::FOUND)
                CancelMatchmaking();
        });
}

void MatchMakingDialog::CancelByPlayer() {
    // Reported before the phase becomes OVER, and so at most once. Report reads MatchData without
    // a check, hence the test here.
    if (MatchData && phase != Phase::OVER)
        Report(AnalyticsEvents::MatchMaking_Canceled);
    CancelMatchmaking();
}

void MatchMakingDialog::CancelMatchmaking() {
    // Events, timers and failed calls can all lead here, some of them more than once; the exchange
    // lets the first through and turns the others away.
    if (std::exchange(phase, Phase::OVER) == Phase::OVER)
        return;
    nextStep.Stop();
    stage->SetSearching(false);
    CloseDialog();
}

void MatchMakingDialog::CloseDialog() {
    dialog->CloseDialog();
}

void MatchMakingDialog::Report(const char* event, std::optional<bool> isAI) const {
    // Zero when the player cancels before a search has begun, since no start time exists then.
    const double seconds = matchMakingStartTime ? (DateTime::Now() - *matchMakingStartTime).TotalSeconds() : 0;
    AnalyticsParameters parameters{{"Bet", MatchData->BetCoins},
                                   {"MatchMakingDuration", seconds},
                                   {"RoomId", MatchData->RoomId},
                                   {"MatchType", MatchData->MatchType}};
    // Left out when the caller does not say, as with a cancelled search, where there is no
    // opponent to describe.
    if (isAI)
        parameters.emplace_back("IsAI", *isAI);
    Analytics::Event(event, parameters);
}

}
