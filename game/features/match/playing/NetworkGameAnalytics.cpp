/*
 * Turns two happenings of a network game, a broken server connection and a finished game, into
 * analytics events. Initialize subscribes to both, so Inject must have stored the container before
 * it runs. Match data, coins and the point target are looked up when the event comes in, and are
 * therefore the values of that moment.
 */
#include "game/features/match/playing/NetworkGameAnalytics.h"
#include "game/foundation/time/KivoApplication.h"
#include "game/net/GameServerConnection.h"
#include "game/net/NetworkGameData.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "game/table/results/GameWonEvtBroadcaster.h"

namespace kivo {

void NetworkGameAnalytics::Initialize() {
    // A break is counted only if WentBackFromBackground holds when it is noticed; other breaks go
    // unreported.
    container->Get<GameServerConnection>()->OnUnexpectedDisconnection.Subscribe(this, [this] {
        if (container->Get<KivoApplication>()->WentBackFromBackground())
            Analytics::Event(AnalyticsEvents::GameServer_UnexpectedDisconnection);
    });
    container->Get<GameWonEvtBroadcaster>()->OnGameWon.Subscribe(this, &NetworkGameAnalytics::OnGameWon);
}

void NetworkGameAnalytics::OnGameWon(const DataGameServer::GameWonEvt& event) {
    const NetworkGameData& game = container->Get<NetworkGameDataProvider>()->Data;
    const MatchData match = game.MatchData.value_or(MatchData());
    const bool weWon = event.WinnerSeatId == game.MySeatId();
    Analytics::Event(weWon ? AnalyticsEvents::GameService_GameWon : AnalyticsEvents::GameService_GameLost,
                     {{"InitialBet", match.BetCoins},
                      {"CurrentCoinAmount", container->Get<UserRepStorage>()->UserRepData()->Coins},
                      {"RoomId", match.RoomId},
                      {"MatchType", match.MatchType}});
    // Only the winner of an invited game gets past this, so the loser sends no friend event.
    // Targets of 50 and 100 have their own events; everything else, a missing config's 0 included,
    // counts as FriendGameWon_30.
    if (!weWon || !match.FromInvite)
        return;
    const auto& config = container->Get<GameLaunchSettings>()->NetworkGameConfig;
    const int target = config ? +config->TargetPoints : 0;
    Analytics::Event(target == 50        ? AnalyticsEvents::FriendGameWon_50
                         : target == 100 ? AnalyticsEvents::FriendGameWon_100
                                         : AnalyticsEvents::FriendGameWon_30);
}
}
