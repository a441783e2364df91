/*
 * Keeps the unanswered friend requests, received and sent, in step with the server. Each list is
 * replaced whole by a server answer and then changed entry by entry, by server events and by the
 * answers to the player's own calls. Those calls touch nothing until the server has answered; then
 * the list changes first, the event about the one user follows, and the caller's callback comes
 * last. Two trackers listen to such per-user events and keep one id for each, so that repeats can
 * be counted.
 */
#include "game/player/contacts/FriendRequests.h"

#include "game/net/MainServerConnection.h"
#include "game/player/contacts/StoreCall.h"
#include "game/services/analytics/Analytics.h"
#include "protocol/clients/FriendsService.h"

namespace kivo {

namespace friends_wire = DataMainServer::Friends;

Shared<UserRep> PendingFriendRequests::Get(const std::string& userId) const {
    // Walks the whole list, because it is kept in order of arrival and not by id.
    const auto found = std::ranges::find_if(friendRequests, [&](const auto& user) { return user->UserId == userId; });
    return found == friendRequests.end() ? nullptr : *found;
}

void PendingFriendRequests::AddOrUpdate(const Shared<UserRep>& user, bool notifyObservers) {
    // A known id keeps its place and only its record is swapped: with A, B, C in the list, a new B
    // gives A, B, C again, while D goes to the end. This is what keeps an id from appearing twice.
    // The user must not be null, since its id is read at once.
    if (const Shared<UserRep> known = Get(user->UserId))
        *std::find(friendRequests.begin(), friendRequests.end(), known) = user;
    else
        friendRequests.push_back(user);
    if (notifyObservers)
        OnFriendRequestsUpdated.RaiseGuarded("changed friend requests");
}

void PendingFriendRequests::AddOrUpdate(const std::vector<Shared<UserRep>>& requests, bool notifyObservers) {
    // Adds silently, so that a batch of twenty raises one event instead of twenty. An empty batch
    // still raises it if the caller asked to notify.
    for (const Shared<UserRep>& user : requests)
        AddOrUpdate(user, false);
    if (notifyObservers)
        OnFriendRequestsUpdated.RaiseGuarded("changed friend requests");
}

void PendingFriendRequests::Remove(const std::string& userId, bool notifyObservers) {
    // This copy of the pointer keeps the record alive while std::erase compares the entries with
    // it. An id that isn't in the list changes nothing and raises nothing.
    const Shared<UserRep> known = Get(userId);
    if (known && std::erase(friendRequests, known) > 0 && notifyObservers)
        OnFriendRequestsUpdated.RaiseGuarded("changed friend requests");
}

void PendingFriendRequests::RemoveAll(bool notifyObservers) {
    friendRequests.clear();
    // Raised even if the list was empty already, unlike in Remove.
    if (notifyObservers)
        OnFriendRequestsUpdated.RaiseGuarded("changed friend requests");
}

void PendingFriendRequests::Replace(const std::vector<Shared<UserRep>>& requests) {
    // Clears without a word, so observers go straight from the old list to the new one and never
    // see it empty in between. Don't pass the result of GetAll of the same store: it is this very
    // list, and would be emptied before it is read.
    RemoveAll(false);
    AddOrUpdate(requests, true);
}

// --- received

void FriendRequestsManager::Inject(Container& c) {
    c(mainServer, friendsManager);
}

void FriendRequestsManager::Injected() {
    // Needs the pointers that Inject fills. FriendsManager listens to the same event for the
    // banner and the sound; here only the list changes.
    mainServer->FriendsService->OnFriendRequestReceived.Subscribe(
        this, [this](const friends_wire::FriendRequestReceivedEvt& e) { AddOrUpdate(e.User, true); });
    mainServer->FriendsService->OnFriendRequestCancelled.Subscribe(
        this, [this](const friends_wire::FriendRequestCancelledEvt& e) { Remove(e.User->UserId, true); });
    // Blocking somebody also drops the request they had sent. If there was none, Remove stays
    // silent.
    friendsManager->OnUserBlocked.Subscribe(this, [this](const std::string& userId) { Remove(userId, true); });
}

void FriendRequestsManager::GetFriendRequests() {
    // Only success is handled, so a failed call leaves the old list standing.
    mainServer->FriendsService->GetFriendRequests(friends_wire::GetFriendRequestsReq())
        .NotSettingTargetOnPurpose()
        .OnComplete([this](const friends_wire::GetFriendRequestsRes& answer) { Replace(answer.FriendRequests); });
}

void FriendRequestsManager::AcceptRequest(const std::string& userId,
                                          Callback<const friends_wire::AcceptFriendRequestRes&> onComplete,
                                          Callback<> onFail) {
    friends_wire::AcceptFriendRequestReq request;
    request.TargetUserId = userId;
    // Takes the id by value, since the answer arrives after this method has returned and the
    // caller's string may be gone by then.
    const auto accepted = [this, userId](const friends_wire::AcceptFriendRequestRes& answer) {
        // The friend is stored before the request goes, so whoever reacts to the shorter request
        // list already finds the new friend in FriendsManager. Without BecameFriends the request
        // is still removed and the accept event still raised, so that event alone doesn't prove a
        // friendship.
        if (answer.BecameFriends)
            friendsManager->AddOrUpdate(answer.FriendRep, true);
        Remove(userId, true);
        OnFriendRequestAccept.RaiseGuarded("accepted friend request", userId);
    };
    CallForScreen(mainServer->FriendsService->AcceptFriendRequest(request), accepted, onComplete, onFail);
}

void FriendRequestsManager::RejectRequest(const std::string& userId,
                                          Callback<const friends_wire::RejectFriendRequestRes&> onComplete,
                                          Callback<> onFail) {
    friends_wire::RejectFriendRequestReq request;
    request.TargetUserId = userId;
    // Runs on success only, and needs nothing from the answer itself. After a failed call the
    // request stays in the list and can be rejected again.
    const auto rejected = [this, userId] {
        Remove(userId, true);
        OnFriendRequestReject.RaiseGuarded("rejected friend request", userId);
    };
    CallForScreen(mainServer->FriendsService->RejectFriendRequest(request), rejected, onComplete, onFail);
}

// --- sent

void FriendSentRequestsManager::Inject(Container& c) {
    c(mainServer);
}

void FriendSentRequestsManager::Injected() {
    // An answer from the other player, yes or no, ends the wait and takes the entry out. Adding
    // the friend and showing the banner is done by FriendsManager, which listens to both events as
    // well.
    mainServer->FriendsService->OnFriendRequestAccepted.Subscribe(
        this, [this](const friends_wire::FriendRequestAcceptedEvt& e) { Remove(e.Friend->UserRep->UserId, true); });
    mainServer->FriendsService->OnFriendRequestRejected.Subscribe(
        this, [this](const friends_wire::FriendRequestRejectedEvt& e) { Remove(e.User->UserId, true); });
}

void FriendSentRequestsManager::GetFriendRequests() {
    mainServer->FriendsService->GetSentFriendRequests(friends_wire::GetSentFriendRequestsReq())
        .NotSettingTargetOnPurpose()
        .OnComplete(
            [this](const friends_wire::GetSentFriendRequestsRes& answer) { Replace(answer.SentFriendRequests); });
}

void FriendSentRequestsManager::SendFriendRequest(const Shared<UserRep>& user,
                                                  Callback<const friends_wire::SendFriendRequestRes&> onComplete,
                                                  Callback<> onFail) {
    friends_wire::SendFriendRequestReq request;
    request.TargetUserId = user->UserId;
    // Holds the shared record and not just its id, because the record itself goes into the list
    // once the server has answered.
    const auto sent = [this, user](const friends_wire::SendFriendRequestRes& answer) {
        // Without RequestAdded the list and the analytics stay as they are, but
        // OnFriendRequestSent is raised all the same, so FriendSentRequestsTracker counts that
        // attempt too.
        if (answer.RequestAdded) {
            AddOrUpdate(user, true);
            Analytics::Event("FriendRequestSent");
        }
        OnFriendRequestSent.RaiseGuarded("sent friend request", user->UserId);
    };
    CallForScreen(mainServer->FriendsService->SendFriendRequest(request), sent, onComplete, onFail);
}

void FriendSentRequestsManager::CancelFriendRequest(const std::string& userId,
                                                    Callback<const friends_wire::CancelFriendRequestRes&> onComplete,
                                                    Callback<> onFail) {
    friends_wire::CancelFriendRequestReq request;
    request.TargetUserId = userId;
    // The list is already without the entry when OnFriendRequestCanceled is raised, so its
    // listeners can read the new state.
    const auto cancelled = [this, userId] {
        Remove(userId, true);
        Analytics::Event("FriendRequestCanceled");
        OnFriendRequestCanceled.RaiseGuarded("cancelled friend request", userId);
    };
    CallForScreen(mainServer->FriendsService->CancelFriendRequest(request), cancelled, onComplete, onFail);
}

// --- trackers

void FriendRequestsRejectTracker::Inject(Container& c) {
    // Appends without looking for an earlier entry, since the repeats are what is counted.
    c.Get<FriendRequestsManager>()->OnFriendRequestReject.Subscribe(
        this, [this](const std::string& userId) { rejectedUsers.push_back(userId); });
}

int FriendRequestsRejectTracker::GetRejectCount(const std::string& userId) const {
    // After rejecting A, B and A again, the answer is 2 for A, 1 for B and 0 for anybody else.
    return static_cast<int>(std::ranges::count(rejectedUsers, userId));
}

void FriendSentRequestsTracker::Inject(Container& c) {
    // Counts the requests that the server answered. One whose call failed never raises the event
    // and isn't counted.
    c.Get<FriendSentRequestsManager>()->OnFriendRequestSent.Subscribe(
        this, [this](const std::string& userId) { friendRequestedUsers.push_back(userId); });
}

int FriendSentRequestsTracker::GetSentRequestCount(const std::string& userId) const {
    return static_cast<int>(std::ranges::count(friendRequestedUsers, userId));
}

}
