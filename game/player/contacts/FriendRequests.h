/*
 * Holds the friend requests that still wait for an answer, and counts how often the player asked
 * or refused the same person. A common base owns the list and its change event, while one subclass
 * for each direction adds the server calls and the subscriptions. The trackers stand apart from
 * the lists: an entry leaves a list when it is settled, but its id stays with a tracker until
 * Forget.
 */
#pragma once
#include "game/player/contacts/FriendsManager.h"

namespace kivo {

// Requests for friendship that wait for an answer, each known by the other player, the oldest first.
class PendingFriendRequests {
public:
    Shared<UserRep> Get(const std::string& userId) const;
    // Hands out the live list and not a copy. Don't add or remove requests while looping over it,
    // as that invalidates the iterators.
    const std::vector<Shared<UserRep>>& GetAll() const { return friendRequests; }
    // An empty id is never looked up, so a player without an id doesn't count as asked.
    bool IsFriendRequested(const std::string& userId) const { return !userId.empty() && Get(userId); }
    int Count() const { return static_cast<int>(friendRequests.size()); }

    void AddOrUpdate(const Shared<UserRep>& user, bool notifyObservers);
    void AddOrUpdate(const std::vector<Shared<UserRep>>& requests, bool notifyObservers);
    void Remove(const std::string& userId, bool notifyObservers);
    void RemoveAll(bool notifyObservers);
    void Replace(const std::vector<Shared<UserRep>>& requests); // tells once

    // Carries no details; listeners read the list again.
    Event<> OnFriendRequestsUpdated;

protected:
    // Null until the Inject of the subclass has run.
    MainServerConnection* mainServer = nullptr;

private:
    // Holds at most one record for an id, as entries come in through AddOrUpdate only.
    std::vector<Shared<UserRep>> friendRequests;
};

// Those that the player received.
class FriendRequestsManager : public PendingFriendRequests {
public:
    void Inject(Container& c);
    void Injected();

    void GetFriendRequests();
    // The store updates itself before onComplete runs, so a screen can read the new lists there.
    void AcceptRequest(const std::string& userId,
                       Callback<const DataMainServer::Friends::AcceptFriendRequestRes&> onComplete = {},
                       Callback<> onFail = {});
    void RejectRequest(const std::string& userId,
                       Callback<const DataMainServer::Friends::RejectFriendRequestRes&> onComplete = {},
                       Callback<> onFail = {});

    // Raised once the server has answered, after the list has changed.
    FriendsManager::UserEvent OnFriendRequestAccept, OnFriendRequestReject;

private:
    FriendsManager* friendsManager = nullptr;
};

// Those that the player sent.
class FriendSentRequestsManager : public PendingFriendRequests {
public:
    void Inject(Container& c);
    void Injected();

    void GetFriendRequests();
    // Takes the whole record, not only the id, because the sent list shows it before the server
    // sends a list again.
    void SendFriendRequest(const Shared<UserRep>& user,
                           Callback<const DataMainServer::Friends::SendFriendRequestRes&> onComplete = {},
                           Callback<> onFail = {});
    void CancelFriendRequest(const std::string& userId,
                             Callback<const DataMainServer::Friends::CancelFriendRequestRes&> onComplete = {},
                             Callback<> onFail = {});

    FriendsManager::UserEvent OnFriendRequestSent, OnFriendRequestCanceled;
};

// How often the player turned somebody down since logging in.
class FriendRequestsRejectTracker {
public:
    void Inject(Container& c);
    int GetRejectCount(const std::string& userId) const;
    void Forget() { rejectedUsers.clear(); }

private:
    // One id for each rejection, repeats included.
    std::vector<std::string> rejectedUsers;
};

// How often the player asked somebody since logging in.
class FriendSentRequestsTracker {
public:
    void Inject(Container& c);
    int GetSentRequestCount(const std::string& userId) const;
    // The first request is fine and the second one tips it: a count of 1 gives false, 2 gives
    // true.
    bool IsConsideredAsSpamming(const std::string& userId) const { return GetSentRequestCount(userId) > 1; }
    void Forget() { friendRequestedUsers.clear(); }

private:
    std::vector<std::string> friendRequestedUsers;
};

}
