/*
 * Names the main server's services once, in a macro list, and lets each use expand it with its own
 * definition of SERVICE. Here the list yields the forward declarations and the public pointer
 * fields; the constructor expands it again to fill those fields. SERVICE is undefined after each
 * expansion so that the next one can define it differently. The debug and log modes are not stored
 * here but read from and written to the call manager.
 */
#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/net/rpc/RpcCallManager.h"

// The services of the main server, in the order in which their clients are made.
// clang-format off
#define KIVO_MAIN_SERVICES(SERVICE) \
    SERVICE(MatchmakingService) \
    SERVICE(AuthService) \
    SERVICE(AuthFacebookService) \
    SERVICE(AuthEmailService) \
    SERVICE(AuthGoogleGamesService) \
    SERVICE(AuthGeneratedTicketService) \
    SERVICE(AuthAppleSignInService) \
    SERVICE(UserService) \
    SERVICE(FriendsService) \
    SERVICE(PrivateChatService) \
    SERVICE(RematchService) \
    SERVICE(LeaderboardsService) \
    SERVICE(CoinPromoCodesService) \
    SERVICE(RankedTournamentService) \
    SERVICE(ArenaService) \
    SERVICE(PersistentNotificationsService) \
    SERVICE(CustomCodeGameService) \
    SERVICE(HourlyBonusService) \
    SERVICE(DataStorageService) \
    SERVICE(FriendsGameService) \
    SERVICE(InAppPurchaseService) \
    SERVICE(QuestsService) \
    SERVICE(WeeklyQuestsProgressionService) \
    SERVICE(EventBroadcastService) \
    SERVICE(GameEventsService) \
    SERVICE(FreeCoinsService) \
    SERVICE(UserStateSharingService) \
    SERVICE(PiggyBankService) \
    SERVICE(FriendInvitationService) \
    SERVICE(CollectForRewardsEventService) \
    SERVICE(SystemService) \
    SERVICE(ChargesService) \
    SERVICE(GiftboxesService) \
    SERVICE(DebugService) \
    SERVICE(GiftPurchaseService) \
    SERVICE(FreeRewardsService) \
    SERVICE(LeaderboardGameEventService) \
    SERVICE(SpinningFrenzyEventService) \
    SERVICE(KeyGameEventService) \
    SERVICE(ScratchCardService) \
    SERVICE(DataUploadService) \
    SERVICE(PiggySecretPrizeEventService) \
    SERVICE(SpinTheWheelService) \
    SERVICE(BattlePassService) \
    SERVICE(ClubService) \
    SERVICE(HotBoardService) \
    SERVICE(CollectablesService) \
    SERVICE(ActivatableCollectablesService) \
    SERVICE(BoardsForWinsService) \
    SERVICE(SetsService) \
    SERVICE(LuckyBoxService) \
    SERVICE(WelcomeBonusService) \
    SERVICE(ClubClashService) \
    SERVICE(NonStandardGameModeService)
// clang-format on

namespace NetworkClient::MainServer {
// UserService becomes "class IServiceUserService;". An incomplete type is enough for the pointer
// fields below, so code that calls a service has to include that service's client header itself.
#define SERVICE(Name) class IService##Name;
KIVO_MAIN_SERVICES(SERVICE)
#undef SERVICE
}

namespace kivo {

// Everything the game can say to the main server:
//     #include "protocol/clients/UserService.h"
//     connection->UserService->GetCoinLog(request).SetTarget(this).OnComplete(…);
class ConnectionServices : public KivoBehaviour {
protected:
    // Must stay declared above the service pointers, whose initializers hand it to the clients
    // they make.
    RpcCallManager callManager{10};

private:
    // Owns the objects behind the service pointers; void lets unrelated client types share one
    // vector. It must also stay declared above those pointers, since making each of them appends
    // to it.
    std::vector<std::shared_ptr<void>> clients;
    template <class Client> Client* Make();

public:
    ConnectionServices();
    ~ConnectionServices() override;

// UserService becomes "NetworkClient::MainServer::IServiceUserService* const UserService;". The
// pointer can't be redirected and owns nothing: it must not be deleted, nor used once this object
// is gone.
#define SERVICE(Name) NetworkClient::MainServer::IService##Name* const Name;
    KIVO_MAIN_SERVICES(SERVICE)
#undef SERVICE

    RpcDebugMode DebugMode() const {
        return callManager.DebugMode;
    }
    void SetDebugMode(RpcDebugMode mode) {
        callManager.DebugMode = mode;
    }
    RpcLogMode LogMode() const {
        return callManager.LogMode;
    }
    void SetLogMode(RpcLogMode mode) {
        callManager.LogMode = mode;
    }

    // A derived class that overrides this has to call it, or drive callManager itself, for the
    // call manager to keep receiving time.
    void Update() override;
};

}
