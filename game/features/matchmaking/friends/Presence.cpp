/*
 * Writes the server's online events into the friend records, announces friends who come online,
 * and counts those online on a badge. Each event runs through OnOnlineState, which updates the
 * record first and then decides whether to notify. The badge keeps no tally of its own: it
 * recounts the list in FriendsManager when the friends change or the connection authenticates.
 */
#include "game/features/matchmaking/friends/Presence.h"
#include "engine/ui/Text.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/notifications/NotificationAssets.h"
#include "protocol/clients/FriendsService.h"

namespace kivo {

void FriendsOnlineStateMonitor::Initialize() {
    container->Get<MainServerConnection>()->FriendsService->OnFriendOnlineState.Subscribe(
        this, [this](const DataMainServer::Friends::FriendOnlineStateEvt& event) {
            OnOnlineState(event.UserId, event.Online);
        });
    // Changed account data drops the remembered times, so no earlier quiet period holds back the
    // next popup.
    container->Get<UserRepStorage>()->OnUserRepChanged.Subscribe(this, [this] { lastOnlineStateChange.clear(); });
}

void FriendsOnlineStateMonitor::OnOnlineState(const std::string& userId, bool online) {
    constexpr double quietSeconds = 10;
    const auto known = container->Get<FriendsManager>()->Get(userId);
    // An id that is not among the friends leaves here, before it could get an entry in the map.
    if (!known)
        return;
    known->Online = online;
    // Stores the time of this change and takes out the one before, for going offline too and with
    // popups switched off. Offline at 12:00:00 and back at 12:00:06 gives 6 seconds, under 10, so
    // nothing is shown; back at 12:00:15 it is announced.
    const DateTime before = std::exchange(lastOnlineStateChange[userId], DateTime::UtcNow());
    if (!online || !container->Get<SettingsService>()->FriendOnlinePopup() ||
        (DateTime::UtcNow() - before).TotalSeconds() < quietSeconds)
        return;
    Banners::DisplayNotification(Translator::T(LocKey::FRIEND_IS_ONLINE_NOTIFICATION,
                                               UserRepExtensions::GetLocalizationFixedName(known->UserRep)),
                                 {.type = InGameNotificationType::POSITIVE, .user = known->UserRep});
    container->Get<INotificationAudioPlayer>()->FriendOnline();
}

// A badge with the number of friends who are online, if there are any.
class OnlineFriendsCountText : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("countText", countText).Required(); }
    void Inject(Container& c) override { c(friends, connection); }
    void Start() override {
        friends->OnFriendsUpdated.Subscribe(this, &OnlineFriendsCountText::Refresh);
        friends->OnFriendUpdated.Subscribe(this, &OnlineFriendsCountText::Refresh);
        connection->OnAuthenticated.Subscribe(this, &OnlineFriendsCountText::Refresh);
        Refresh();
    }

private:
    void Refresh() {
        const auto count =
            std::ranges::count_if(friends->GetAll(), [](const auto& one) -> bool { return one->Online; });
        countText->SetText(std::to_string(count));
        // With nobody online the badge hides its object instead of showing 0.
        SetActive(count > 0);
    }

    Ref<Text> countText;
    FriendsManager* friends = nullptr;
    MainServerConnection* connection = nullptr;
};
KIVO_COMPONENT(OnlineFriendsCountText)

}
