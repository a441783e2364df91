/*
 * Gives the rest of the game one place to ask who is a friend, and to befriend, part from or block
 * somebody. The methods that take notifyObservers change the local list only; RemoveFriend,
 * BlockUser and UnblockUser ask the server and change the list after its answer. Inject has to run
 * before Injected, which subscribes through the pointers that it fills. A small tracker remembers
 * blocks, as a blocked user leaves no trace in the list.
 */
#pragma once
#include "engine/core/Container.h"
#include "protocol/records/FriendsService.h"

#include <map>

namespace kivo {

class INotificationAudioPlayer;
class MainServerConnection;

using DataMainServer::UserRep;
using DataMainServer::Friends::FriendRep;

// The player's friends as the server last told. The records are shared and changed in place.
class FriendsManager : public Tickable {
public:
    void Inject(Container& c);
    void Injected();
    void Tick() override;

    Shared<FriendRep> Get(const std::string& userId) const; // none for a stranger
    std::vector<Shared<FriendRep>> GetAll() const;          // in no order to rely on
    // An empty id is nobody's, so it is refused before the lookup.
    bool IsYourFriend(const std::string& userId) const { return !userId.empty() && friends.contains(userId); }
    bool IsFriendOnline(const std::string& userId) const;
    int Count() const { return static_cast<int>(friends.size()); }

    void AddOrUpdate(const Shared<FriendRep>& friendRep, bool notifyObservers);
    void AddOrUpdate(const std::vector<Shared<FriendRep>>& list, bool notifyObservers);
    void Remove(const std::string& userId, bool notifyObservers);
    void RemoveAll(bool notifyObservers);
    // Only leaves a note for Tick, so it is cheap to call repeatedly.
    void ScheduleFriendListRequest() { downloadFriendsScheduled = true; }

    void RemoveFriend(const std::string& userId,
                      Callback<const DataMainServer::Friends::RemoveFriendRes&> onComplete = {},
                      Callback<> onFail = {});
    void BlockUser(const std::string& userId, Callback<const DataMainServer::Friends::BlockUserRes&> onComplete = {},
                   Callback<> onFail = {});
    void UnblockUser(const std::string& userId, Callback<const DataMainServer::Friends::BlockUserRes&> onComplete = {},
                     Callback<> onFail = {});

    using UserEvent = Event<const std::string&>;
    Event<> OnFriendsUpdated;                        // who is a friend may have changed
    Event<const Shared<FriendRep>&> OnFriendUpdated; // something about one of them
    // The first three follow the server's answer to the player's own call. OnFriendAddedOrUpdated
    // comes from adding a single friend with notifyObservers set.
    UserEvent OnUserBlocked, OnUserUnblocked, OnFriendRemoved, OnFriendAddedOrUpdated;

private:
    void GetFriendsList();
    // Use this for edits to a stored friend, so that OnFriendUpdated isn't forgotten.
    void Change(const std::string& userId, const std::function<void(FriendRep&)>& change);
    Callback<> Parted(const std::string& userId, const UserEvent& event, const char* analyticsEvent);

    MainServerConnection* mainServer = nullptr;
    INotificationAudioPlayer* notificationAudio = nullptr;
    // The key is the UserId of the record's UserRep, and the two must stay equal.
    std::map<std::string, Shared<FriendRep>> friends;
    // The first is true while a request is on its way, the second while another is wanted. Both
    // may be true at once.
    bool downloadingFriends = false, downloadFriendsScheduled = false;
};

// Whom the player has blocked since logging in.
class BlockedUsersTracker {
public:
    void Inject(Container& c);
    bool WasBlocked(const std::string& userId) const;
    void Forget() { blockedUserIds.clear(); }

private:
    // In the order of blocking; an unblock takes out the first match.
    std::vector<std::string> blockedUserIds;
};

}
