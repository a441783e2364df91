/*
 * Keeps the player's friends by user id and follows what the server tells about them. A log-in or
 * a downloaded list replaces all of them, while server events add, remove or alter single ones.
 * Changes to an existing friend go through Change, which edits the shared record and tells
 * observers. Removing, blocking and unblocking share one piece of bookkeeping, built by Parted and
 * run only after the server has agreed.
 */
#include "game/player/contacts/FriendsManager.h"

#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocKey.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/StoreCall.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/notifications/NotificationAssets.h"
#include "protocol/clients/FriendsService.h"
#include "protocol/clients/UserStateSharingService.h"

namespace kivo {

namespace friends_wire = DataMainServer::Friends;

// The log and the banner get the same translated text, with the user's name filled in. The user is
// needed for the name and again for the banner.
static void AnnounceAbout(const Shared<UserRep>& user, std::string_view key, InGameNotificationType type) {
    const std::string text = Translator::T(key, UserRepExtensions::GetLocalizationFixedName(user));
    LogUtil::Log(text);
    Banners::DisplayNotification(text, {.type = type, .user = user});
}

void FriendsManager::Inject(Container& c) {
    c(mainServer, notificationAudio);
}

void FriendsManager::Injected() {
    auto& service = *mainServer->FriendsService;
    // The friend is stored before the banner is shown, so anything that reacts to the banner finds
    // them in the list.
    service.OnFriendRequestAccepted.Subscribe(this, [this](const friends_wire::FriendRequestAcceptedEvt& e) {
        AddOrUpdate(e.Friend, true);
        AnnounceAbout(e.Friend->UserRep, LocKey::FRIEND_REQUEST_ACCEPTED, InGameNotificationType::POSITIVE);
        Analytics::Event("FriendRequestAccepted");
    });
    // Changes nothing here, hence no use of this: the entry is taken out by
    // FriendSentRequestsManager, which hears the same event.
    service.OnFriendRequestRejected.Subscribe(this, [](const friends_wire::FriendRequestRejectedEvt& e) {
        AnnounceAbout(e.User, LocKey::FRIEND_REQUEST_REJECTED, InGameNotificationType::NEGATIVE);
        Analytics::Event("FriendRequestRejected");
    });
    // Only tells the player. FriendRequestsManager stores the request.
    service.OnFriendRequestReceived.Subscribe(this, [this](const friends_wire::FriendRequestReceivedEvt& e) {
        AnnounceAbout(e.User, LocKey::FRIEND_REQUEST_RECEIVED, InGameNotificationType::CHAT);
        notificationAudio->FriendRequest();
    });
    service.OnFriendOnlineState.Subscribe(this, [this](const friends_wire::FriendOnlineStateEvt& e) {
        LogUtil::Log("Friend online state changed - online: {0}.", bool(e.Online));
        // Capturing by reference is fine here, because Change runs the function before it returns.
        Change(e.UserId, [&](FriendRep& one) { one.Online = e.Online; });
    });
    service.OnFriendCoinsChanged.Subscribe(this, [this](const friends_wire::FriendCoinsChangedEvt& e) {
        Change(e.UserId, [&](FriendRep& one) { one.UserRep->Coins = e.CoinsAfter; });
    });
    service.OnFriendRemoved.Subscribe(this, [this](const friends_wire::FriendRemovedEvt& e) {
        LogUtil::Log("You ware remove from friends by: {0}", std::string(e.UserId));
        // Checked first because Remove tells observers even when it found nobody to remove.
        if (IsYourFriend(e.UserId))
            Remove(e.UserId, true);
    });
    service.OnFriendLeveledUp.Subscribe(this, [this](const friends_wire::FriendLeveledUpEvt& e) {
        Change(e.UserId, [&](FriendRep& one) { one.UserRep->Level = e.LevelAfter; });
    });
    service.OnFriendUserRepChanged.Subscribe(this, [this](const friends_wire::FriendUserRepChangedEvt& e) {
        // Swaps the whole user record inside the friend. The friend is looked up by the id of the
        // new record, so the key in the map still matches afterwards.
        Change(e.UserRep->UserId, [&](FriendRep& one) { one.UserRep = e.UserRep; });
    });
    mainServer->UserStateSharingService->OnFriendStateChanged.Subscribe(
        this, [this](const DataMainServer::UserStateSharing::FriendStateChangedEvt& e) {
            LogUtil::Log("Friend state changed - state {0}.",
                         DataMainServer::UserStateSharing::UserSceneState(e.State->State));
            Change(e.UserId, [&](FriendRep& one) { one.UserState = e.State; });
        });
}

// --- the list

Shared<FriendRep> FriendsManager::Get(const std::string& userId) const {
    const auto found = friends.find(userId);
    return found == friends.end() ? nullptr : found->second;
}

std::vector<Shared<FriendRep>> FriendsManager::GetAll() const {
    std::vector<Shared<FriendRep>> all;
    // Copies the pointers, so the caller may loop over the result while friends come and go. The
    // records behind them are still the shared ones.
    for (const auto& [userId, one] : friends)
        all.push_back(one);
    return all;
}

bool FriendsManager::IsFriendOnline(const std::string& userId) const {
    const Shared<FriendRep> one = Get(userId);
    // Somebody who isn't a friend counts as offline.
    return one && one->Online;
}

void FriendsManager::AddOrUpdate(const Shared<FriendRep>& friendRep, bool notifyObservers) {
    // A copy, because observers of the first event may replace the user record that the id lies
    // in, and the second event still needs it. Neither the friend nor its user record may be null.
    const std::string userId = friendRep->UserRep->UserId;
    // Replaces the record of a known friend instead of merging it. Whoever kept the old pointer
    // still holds a valid record, but later changes no longer reach it.
    friends[userId] = friendRep;
    if (!notifyObservers)
        return;
    OnFriendsUpdated.RaiseGuarded("changed friends");
    OnFriendAddedOrUpdated.RaiseGuarded("new friend", userId);
}

void FriendsManager::AddOrUpdate(const std::vector<Shared<FriendRep>>& list, bool notifyObservers) {
    // Adds silently and then raises OnFriendsUpdated once. OnFriendAddedOrUpdated isn't raised for
    // a batch, so its listeners hear nothing of a log-in or a downloaded list.
    for (const Shared<FriendRep>& one : list)
        AddOrUpdate(one, false);
    if (notifyObservers)
        OnFriendsUpdated.RaiseGuarded("changed friends");
}

void FriendsManager::Remove(const std::string& userId, bool notifyObservers) {
    friends.erase(std::string(userId)); // the id may lie in the record that goes
    if (notifyObservers)
        OnFriendsUpdated.RaiseGuarded("changed friends");
}

void FriendsManager::RemoveAll(bool notifyObservers) {
    friends.clear();
    if (notifyObservers)
        OnFriendsUpdated.RaiseGuarded("changed friends");
}

void FriendsManager::Change(const std::string& userId, const std::function<void(FriendRep&)>& change) {
    // The local pointer keeps the record alive even if an observer removes the friend during the
    // event. For an unknown id nothing is changed or raised.
    if (const Shared<FriendRep> one = Get(userId)) {
        change(*one);
        OnFriendUpdated.RaiseGuarded("changed friend", one);
    }
}

// --- the server

void FriendsManager::Tick() {
    // Starts one download at a time. The wish is only used up when none is running, so one made
    // during a download stays and starts the next after it. Three wishes before the same tick
    // still give a single request.
    if (!downloadingFriends && std::exchange(downloadFriendsScheduled, false))
        GetFriendsList();
}

void FriendsManager::GetFriendsList() {
    // Set before the call goes out, so that Tick can't start a second one meanwhile.
    downloadingFriends = true;
    mainServer->FriendsService->GetFriends(friends_wire::GetFriendsReq())
        .NotSettingTargetOnPurpose()
        .OnComplete([this](const friends_wire::GetFriendsRes& answer) {
            LogUtil::Log("On friend list updated.");
            // Cleared before observers are told.
            downloadingFriends = false;
            // Drops friends who are missing from the new list. It stays silent because the next
            // step raises the event for both.
            RemoveAll(false);
            AddOrUpdate(answer.Friends, true);
        })
        .OnFailed([this] { downloadingFriends = false; });
}

Callback<> FriendsManager::Parted(const std::string& userId, const UserEvent& event, const char* analyticsEvent) {
    // The id is copied, but the event is held by reference and the analytics name by pointer, and
    // both are used only when the answer comes. Pass an event that is a member of this object and
    // a string literal, never something local.
    return [this, userId, &event, analyticsEvent] {
        // Comes before the event, so listeners no longer find the user among the friends.
        Remove(userId, true);
        event.RaiseGuarded("lost friend", userId);
        Analytics::Event(analyticsEvent);
    };
}

void FriendsManager::RemoveFriend(const std::string& userId, Callback<const friends_wire::RemoveFriendRes&> onComplete,
                                  Callback<> onFail) {
    friends_wire::RemoveFriendReq request;
    request.TargetUserId = userId;
    CallForScreen(mainServer->FriendsService->RemoveFriend(request), Parted(userId, OnFriendRemoved, "FriendRemoved"),
                  onComplete, onFail);
}

void FriendsManager::BlockUser(const std::string& userId, Callback<const friends_wire::BlockUserRes&> onComplete,
                               Callback<> onFail) {
    friends_wire::BlockUserReq request;
    request.TargetUserId = userId;
    // OnUserBlocked reaches further than this list: FriendRequestsManager drops a request from
    // that user, and BlockedUsersTracker notes the id.
    CallForScreen(mainServer->FriendsService->BlockUser(request), Parted(userId, OnUserBlocked, "UserBlocked"),
                  onComplete, onFail);
}

void FriendsManager::UnblockUser(const std::string& userId, Callback<const friends_wire::BlockUserRes&> onComplete,
                                 Callback<> onFail) {
    friends_wire::BlockUserReq request;
    request.TargetUserId = userId;
    // Goes through Parted as well, although blocking has normally removed the friend already.
    // Remove then finds nobody but still tells observers. The request and answer types are those
    // of blocking.
    CallForScreen(mainServer->FriendsService->UnblockUser(request), Parted(userId, OnUserUnblocked, "UserUnblocked"),
                  onComplete, onFail);
}

// --- blocked players

void BlockedUsersTracker::Inject(Container& c) {
    FriendsManager& friends = *c.Get<FriendsManager>();
    friends.OnUserBlocked.Subscribe(this, [this](const std::string& userId) { blockedUserIds.push_back(userId); });
    friends.OnUserUnblocked.Subscribe(this, [this](const std::string& userId) {
        // An unblocked id may be missing here, since only blocks made while the tracker listened
        // are noted. Erasing the end iterator would be undefined, hence the check.
        if (const auto first = std::ranges::find(blockedUserIds, userId); first != blockedUserIds.end())
            blockedUserIds.erase(first);
    });
}

bool BlockedUsersTracker::WasBlocked(const std::string& userId) const {
    return std::ranges::find(blockedUserIds, userId) != blockedUserIds.end();
}

}
