/*
 * Constructs one client for each entry of KIVO_MAIN_SERVICES and keeps them all alive as long as
 * this object lives. The constructor expands the list into member initializers, and each of them
 * calls Make, which builds the concrete client on the shared call manager and returns a plain
 * pointer to it. A service added to the list therefore also needs its client header included here,
 * where the concrete type must be complete. After construction the only work left is Update, which
 * passes the frame's time to the call manager.
 */
#include "game/net/ConnectionServices.h"

#include "engine/core/Time.h"

#include "protocol/clients/ActivatableCollectablesService.h"
#include "protocol/clients/ArenaService.h"
#include "protocol/clients/AuthAppleSignInService.h"
#include "protocol/clients/AuthEmailService.h"
#include "protocol/clients/AuthFacebookService.h"
#include "protocol/clients/AuthGeneratedTicketService.h"
#include "protocol/clients/AuthGoogleGamesService.h"
#include "protocol/clients/AuthService.h"
#include "protocol/clients/BattlePassService.h"
#include "protocol/clients/BoardsForWinsService.h"
#include "protocol/clients/ChargesService.h"
#include "protocol/clients/ClubClashService.h"
#include "protocol/clients/ClubService.h"
#include "protocol/clients/CoinPromoCodesService.h"
#include "protocol/clients/CollectForRewardsEventService.h"
#include "protocol/clients/CollectablesService.h"
#include "protocol/clients/CustomCodeGameService.h"
#include "protocol/clients/DataStorageService.h"
#include "protocol/clients/DataUploadService.h"
#include "protocol/clients/DebugService.h"
#include "protocol/clients/EventBroadcastService.h"
#include "protocol/clients/FreeCoinsService.h"
#include "protocol/clients/FreeRewardsService.h"
#include "protocol/clients/FriendInvitationService.h"
#include "protocol/clients/FriendsGameService.h"
#include "protocol/clients/FriendsService.h"
#include "protocol/clients/GameEventsService.h"
#include "protocol/clients/GiftPurchaseService.h"
#include "protocol/clients/GiftboxesService.h"
#include "protocol/clients/HotBoardService.h"
#include "protocol/clients/HourlyBonusService.h"
#include "protocol/clients/InAppPurchaseService.h"
#include "protocol/clients/KeyGameEventService.h"
#include "protocol/clients/LeaderboardGameEventService.h"
#include "protocol/clients/LeaderboardsService.h"
#include "protocol/clients/LuckyBoxService.h"
#include "protocol/clients/MatchmakingService.h"
#include "protocol/clients/NonStandardGameModeService.h"
#include "protocol/clients/PersistentNotificationsService.h"
#include "protocol/clients/PiggyBankService.h"
#include "protocol/clients/PiggySecretPrizeEventService.h"
#include "protocol/clients/PrivateChatService.h"
#include "protocol/clients/QuestsService.h"
#include "protocol/clients/RankedTournamentService.h"
#include "protocol/clients/RematchService.h"
#include "protocol/clients/ScratchCardService.h"
#include "protocol/clients/SetsService.h"
#include "protocol/clients/SpinTheWheelService.h"
#include "protocol/clients/SpinningFrenzyEventService.h"
#include "protocol/clients/SystemService.h"
#include "protocol/clients/UserService.h"
#include "protocol/clients/UserStateSharingService.h"
#include "protocol/clients/WeeklyQuestsProgressionService.h"
#include "protocol/clients/WelcomeBonusService.h"

namespace kivo {

// Ownership goes into the vector and the caller gets a plain pointer. A shared_ptr<void> made from
// a shared_ptr<Client> still runs Client's destructor, and the returned pointer stays valid when
// the vector grows, because only the shared_ptr is moved.
template <class Client> Client* ConnectionServices::Make() {
    const auto client = std::make_shared<Client>(callManager);
    clients.push_back(client);
    return client.get();
}

// Members are initialized in the order of their declaration, so callManager and clients exist
// before the first Make uses them. Each entry brings its own leading comma, which is why clients()
// stands ahead of the expansion: UserService becomes ",
// UserService(Make<NetworkClient::MainServer::ServiceUserService>())".
ConnectionServices::ConnectionServices()
    : clients()
#define SERVICE(Name) , Name(Make<NetworkClient::MainServer::Service##Name>())
          KIVO_MAIN_SERVICES(SERVICE)
#undef SERVICE
{
}

// Members die in reverse order, so the clients are released before the callManager they were built
// on.
ConnectionServices::~ConnectionServices() = default;

void ConnectionServices::Update() {
    callManager.Update(Time::Delta());
}

}
