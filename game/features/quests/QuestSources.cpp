/*
 * Turns what happens in network games and in the player's notifications into quest events for
 * IQuestEventHandler. For a network game, the end of a round and the end of the game are each
 * matched against a table of quest types, and the types that apply are handed on one by one. The
 * two are linked by _roundNumber, which is kept up to date as rounds start and decides at the end
 * of the game whether it was won in one round. The invite helper works on its own and shares no
 * state with the game observer.
 */
#include "game/features/quests/QuestSources.h"

#include "game/features/match/playing/NetworkGameController.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/NetworkGameData.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "game/table/results/GameWonEvtBroadcaster.h"
#include "game/table/rounds/RoundSummaryParameters.h"

namespace kivo {

void NetworkGameQuestObserver::Initialize() {
    auto* game = container->Get<NetworkGameController>();
    container->Get<GameWonEvtBroadcaster>()->OnGameWon.Subscribe(
        this, [this](const DataGameServer::GameWonEvt& event) { OnGameWon(event.WinnerSeatId); });
    // It may have ended while the player was away: with the last round played, or given up within the next.
    const DataGameServer::GameState& found = *container->Get<GameLaunchSettings>()->NetworkGameState;
    // The added comparison counts as 1 for OPPONENT_RESIGN and 0 otherwise. A found RoundNumber of
    // 0 with a resignation becomes 1, so the win can still count as won in one round; a found 1
    // becomes 2 and cannot. Without this, _roundNumber would stay 0 when no further round starts.
    if (found.WinState && found.WinState->GameWonEvt)
        _roundNumber = found.RoundNumber +
            (found.WinState->GameWonEvt->GameWinReason == DataGameServer::GameWinReason::OPPONENT_RESIGN);
    game->OnGameStarted.Subscribe(this, [this](int round, int, bool) { _roundNumber = round; });
    game->OnGameRoundEnded.Subscribe(this,
                                     [this](const RoundSummaryParameters& round, bool, const auto&, int difference) {
                                         for (const QuestType type : EventsOfRound(round, difference))
                                             container->Get<IQuestEventHandler>()->HandleQuestEvent(type);
                                     });
}

// Yields nothing for a round the player lost. The OVER types build on each other: a won round with
// gin points and a difference of 37 gives GIN, OVER_30 and OVER_35, but not OVER_40.
std::vector<QuestType> NetworkGameQuestObserver::EventsOfRound(const RoundSummaryParameters& round, int difference) {
    std::vector<QuestType> events;
    for (const auto& [type, happened] : {std::pair{QuestType::GIN, round.GinPoints > 0},
                                         {QuestType::UNDERCUT, round.UnderknockPoints > 0},
                                         {QuestType::OVER_30, difference >= 30},
                                         {QuestType::OVER_35, difference >= 35},
                                         {QuestType::OVER_40, difference >= 40}})
        if (round.PlayerWins && happened)
            events.push_back(type);
    return events;
}

void NetworkGameQuestObserver::OnGameWon(int winnerSeatId) {
    const NetworkGameData& game = container->Get<NetworkGameDataProvider>()->Data;
    LogUtil::Log("GameService_OnGameWon obj.WinnerSeatId = {0}, mySeatId = {1}", winnerSeatId, game.MySeatId());
    const bool won = winnerSeatId == game.MySeatId();
    // Without match data the game counts as a BET match, so neither the arena nor the tournament
    // quest moves.
    const MatchType kind = game.MatchData ? game.MatchData->MatchType : MatchType::BET;
    const auto opponent = game.OpponentUserRep();
    const bool withFriend = opponent && container->Get<FriendsManager>()->IsYourFriend(opponent->UserId);
    // A lost game still counts as played. A win over a friend in the first round of an arena match
    // reports five types: PLAY_GAMES, PLAY_ARENA_GAME, PLAY_WITH_A_FRIEND, WIN_GAMES and
    // WIN_GAME_IN_1_ROUND.
    for (const auto& [type, happened] : {std::pair{QuestType::PLAY_GAMES, true},
                                         {QuestType::PLAY_ARENA_GAME, kind == MatchType::ARENA},
                                         {QuestType::PLAY_TOURNAMENT_GAME, kind == MatchType::RANKED_TOURNAMENT},
                                         {QuestType::PLAY_WITH_A_FRIEND, withFriend},
                                         {QuestType::WIN_GAMES, won},
                                         {QuestType::WIN_GAME_IN_1_ROUND, won && _roundNumber == 1}})
        if (happened)
            container->Get<IQuestEventHandler>()->HandleQuestEvent(type);
}

void InviteFriendToInstallGameQuestHelper::Initialize() {
    container->Get<PersistentNotificationsManager>()->OnNotificationReceived.Subscribe(
        this, [this](const Shared<PersistentNotification>& news) {
            // Both ways of joining feed the same quest, and other notifications pass by without
            // effect.
            if (news->Type == PersistentNotificationType::FacebookFriendJoined ||
                news->Type == PersistentNotificationType::FriendInvitationJoined)
                container->Get<IQuestEventHandler>()->HandleQuestEvent(QuestType::INVITE_FRIEND_TO_INSTALL);
        });
}

}
