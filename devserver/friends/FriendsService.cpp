/*
 * Keeps friendships, friend requests and blocks, and pushes news of them to the games that are
 * connected. The handlers look up the players and leave the change to free functions, which edit
 * the Acquaintances of both sides together and then push the event. The residents' delayed answers
 * and the debug pages take the same way. Whereabouts remembers what friends were last told, so
 * TellFriends must run after a record has changed, not before. Logins, closed connections and
 * reported places reach friends through ToFriendsOf.
 */
#include "devserver/friends/FriendsService.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/tables/Tables.h"
#include "protocol/server/FriendsService.h"
#include "protocol/server/UserStateSharingService.h"

#include <set>

namespace kivo::devserver {

namespace friends_wire = DataMainServer::Friends;

namespace {

// A friendship stands in the friends of both players, and a request in the sender's asked and the
// receiver's asking. Change both sides together, or the two games will show different things. A
// block stands only with the one who blocks.
struct Acquaintances {
    std::set<std::string> friends, blocked;
    std::vector<std::string> asking, asked; // requests to and from this player, the oldest first
    KIVO_KEPT(Acquaintances, friends, blocked, asking, asked)
};

struct Whereabouts {
    DataMainServer::UserStateSharing::UserState state;
    Shared<DataMainServer::UserRep> told; // the record as friends know it
};

using FriendsHandler = Service<DevServer::MainServer::FriendsServiceHandler>;
using StateHandler = Service<DevServer::MainServer::UserStateSharingServiceHandler>;

// The handler type picks the service that gets the push, and friends for whom Online finds none
// are passed over. The event is built once by the caller and reused for all of them.
template <class Handler, class Push> void ToFriendsOf(Player& player, Push push) {
    for (const Player* other : FriendsOf(player))
        if (auto* service = Online<Handler>(other))
            push(*service);
}

// Ids without a player are left out, so the result can be shorter than the list. It keeps the
// order of the ids: oldest first for requests, sorted by id for blocked users.
template <class Ids> std::vector<Shared<DataMainServer::UserRep>> RecordsOf(World& world, const Ids& userIds) {
    std::vector<Shared<DataMainServer::UserRep>> records;
    for (const std::string& userId : userIds)
        if (const Player* player = world.FindPlayer(userId))
            records.push_back(player->rep);
    return records;
}

bool IsBlockedEitherWay(Player& one, Player& other) {
    return HasBlocked(one, other.Id()) || HasBlocked(other, one.Id());
}

// Clears both ends of the request. The result says whether one was waiting, and the callers use it
// to stay silent or to refuse when there was nothing to drop.
bool DropFriendRequest(Player& sender, Player& receiver) {
    std::erase(sender.Get<Acquaintances>().asked, receiver.Id());
    return std::erase(receiver.Get<Acquaintances>().asking, sender.Id()) > 0;
}

void WithdrawFriendRequest(Player& sender, Player& receiver) {
    friends_wire::FriendRequestCancelledEvt event;
    event.User = sender.rep;
    // The request is dropped before the service is tested. The other way round, it would stay in
    // the lists whenever the receiver is offline.
    if (auto* service = Online<FriendsHandler>(&receiver); DropFriendRequest(sender, receiver) && service)
        service->PushFriendRequestCancelled(event);
}

void TurnDownFriendRequest(Player& sender, Player& receiver) {
    friends_wire::FriendRequestRejectedEvt event;
    event.User = receiver.rep;
    // As in WithdrawFriendRequest, dropping comes first, so an offline sender loses the request
    // too. Here the sender is told, with the record of the one who declined.
    if (auto* service = Online<FriendsHandler>(&sender); DropFriendRequest(sender, receiver) && service)
        service->PushFriendRequestRejected(event);
}

void BeginFriendship(Player& one, Player& other) {
    one.Get<Acquaintances>().friends.insert(other.Id());
    other.Get<Acquaintances>().friends.insert(one.Id());
}

void TellOfNewFriend(Player& player, Player& newFriend) {
    friends_wire::FriendRequestAcceptedEvt event;
    event.Friend = AsFriend(newFriend);
    if (auto* service = Online<FriendsHandler>(&player))
        service->PushFriendRequestAccepted(event);
}

// Dropping the request is also the check that it still waits: one that was withdrawn or answered
// makes no friendship. Only the sender gets the event, since a player who accepts learns it from
// the answer to their own call.
bool AcceptRequestOf(Player& sender, Player& receiver) {
    if (!DropFriendRequest(sender, receiver))
        return false;
    BeginFriendship(sender, receiver);
    TellOfNewFriend(sender, receiver);
    return true;
}

// Nothing is pushed if they weren't friends, so it can be called without asking first. Only the
// one who is left hears of it; the leaving player's game has the returned value.
bool EndFriendship(Player& leaving, Player& left) {
    if (leaving.Get<Acquaintances>().friends.erase(left.Id()) == 0)
        return false;
    left.Get<Acquaintances>().friends.erase(leaving.Id());
    friends_wire::FriendRemovedEvt event;
    event.UserId = leaving.Id();
    if (auto* service = Online<FriendsHandler>(&left))
        service->PushFriendRemoved(event);
    return true;
}

void AnswerFriendRequestSoon(Player& sender, Player& resident) {
    // The request may be gone when this runs, and then AcceptRequestOf does nothing. Both players
    // are held by reference, so they must still exist by then.
    sender.world.schedule.Later(2, [&sender, &resident] { AcceptRequestOf(sender, resident); });
}

class Friendships : public FriendsHandler {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        Player& player = GetPlayer();
        auto& info = answer.FriendsInfo.Edit();
        // The login answer is filled by the same handlers that the game can call later, so both
        // give the same lists.
        info.Friends = GetFriends({}).Friends;
        info.FriendRequests = GetFriendRequests({}).FriendRequests;
        info.SentFriendRequests = GetSentFriendRequests({}).SentFriendRequests;

        auto& [state, told] = player.Get<Whereabouts>();
        // From here on, TellFriends reports changes against the record as it was at login.
        told = player.rep;
        if (!TableOf(player)) // after a cut during a match the game doesn't say again that it plays
            state = {};
        TellOfPresence(player);
        // Asking for an answer twice does no harm: the first one drops the request, and the second
        // finds none.
        for (const std::string& userId : player.Get<Acquaintances>().asked) // a restart may have come between
            if (Player* other = GetWorld().FindPlayer(userId); other && other->isResident)
                AnswerFriendRequestSoon(player, *other);
    }
    void Closed() override {
        // A player who has a client again by now, as after a quick reconnect, is still online, so
        // friends aren't told otherwise.
        if (Player* gone = GetClient().player; gone && !gone->client)
            TellOfPresence(*gone);
    }
    static void TellOfPresence(Player& player) {
        friends_wire::FriendOnlineStateEvt event;
        event.UserId = player.Id();
        event.Online = IsOnline(player);
        ToFriendsOf<FriendsHandler>(player, [&](auto& service) { service.PushFriendOnlineState(event); });
    }

    // For calls that make no sense without a second player: an unknown id or the player's own ends
    // the call with an exception. SendFriendRequest looks the player up itself, because it can
    // answer false instead.
    Player& Other(const std::string& userId) const {
        Player* other = GetWorld().FindPlayer(userId);
        if (!other || other == &GetPlayer())
            throw std::runtime_error("there is no such other player");
        return *other;
    }

    friends_wire::SendFriendRequestRes SendFriendRequest(const friends_wire::SendFriendRequestReq& request) override {
        Player* other = GetWorld().FindPlayer(request.TargetUserId);
        friends_wire::SendFriendRequestRes answer;
        // False also when the other had asked already and the two became friends at once; the game
        // then learns of it from the accepted event.
        answer.RequestAdded = other && AskToBeFriends(GetPlayer(), *other);
        return answer;
    }
    friends_wire::AcceptFriendRequestRes
    AcceptFriendRequest(const friends_wire::AcceptFriendRequestReq& request) override {
        Player& sender = Other(request.TargetUserId);
        friends_wire::AcceptFriendRequestRes answer;
        answer.BecameFriends = AcceptRequestOf(sender, GetPlayer());
        if (answer.BecameFriends)
            answer.FriendRep = AsFriend(sender);
        return answer;
    }
    friends_wire::RejectFriendRequestRes
    RejectFriendRequest(const friends_wire::RejectFriendRequestReq& request) override {
        // The roles are swapped against CancelFriendRequest: here the other player is the sender
        // and the caller the receiver.
        TurnDownFriendRequest(Other(request.TargetUserId), GetPlayer());
        return {};
    }
    friends_wire::CancelFriendRequestRes
    CancelFriendRequest(const friends_wire::CancelFriendRequestReq& request) override {
        WithdrawFriendRequest(GetPlayer(), Other(request.TargetUserId));
        return {};
    }
    friends_wire::RemoveFriendRes RemoveFriend(const friends_wire::RemoveFriendReq& request) override {
        friends_wire::RemoveFriendRes answer;
        answer.RemovedFriend = EndFriendship(GetPlayer(), Other(request.TargetUserId));
        return answer;
    }
    friends_wire::BlockUserRes BlockUser(const friends_wire::BlockUserReq& request) override {
        Player& other = Other(request.TargetUserId);
        // A block also ends whatever stood between the two: the friendship and a request in either
        // direction. The three helpers do nothing where there is nothing to end, so the other game
        // hears only of what really changed.
        GetPlayer().Get<Acquaintances>().blocked.insert(other.Id());
        EndFriendship(GetPlayer(), other);
        TurnDownFriendRequest(other, GetPlayer());
        WithdrawFriendRequest(GetPlayer(), other);
        return {};
    }
    friends_wire::BlockUserRes UnblockUser(const friends_wire::BlockUserReq& request) override {
        // The id isn't looked up, so a block can be lifted even if that player no longer exists.
        // The friendship that the block ended doesn't come back.
        GetPlayer().Get<Acquaintances>().blocked.erase(request.TargetUserId);
        return {};
    }

    friends_wire::GetFriendsRes GetFriends(const friends_wire::GetFriendsReq&) override {
        friends_wire::GetFriendsRes answer;
        answer.Friends.Edit();
        for (Player* other : FriendsOf(GetPlayer()))
            answer.Friends.push_back(AsFriend(*other));
        return answer;
    }
    friends_wire::GetFriendRequestsRes GetFriendRequests(const friends_wire::GetFriendRequestsReq&) override {
        friends_wire::GetFriendRequestsRes answer;
        answer.FriendRequests = RecordsOf(GetWorld(), GetPlayer().Get<Acquaintances>().asking);
        return answer;
    }
    friends_wire::GetSentFriendRequestsRes
    GetSentFriendRequests(const friends_wire::GetSentFriendRequestsReq&) override {
        friends_wire::GetSentFriendRequestsRes answer;
        answer.SentFriendRequests = RecordsOf(GetWorld(), GetPlayer().Get<Acquaintances>().asked);
        return answer;
    }
    friends_wire::GetBlockedUsersRes GetBlockedUsers(const friends_wire::GetBlockedUsersReq&) override {
        friends_wire::GetBlockedUsersRes answer;
        answer.BlockedUsers = RecordsOf(GetWorld(), GetPlayer().Get<Acquaintances>().blocked);
        return answer;
    }

    friends_wire::DEBUG_AddFriendRes DEBUG_AddFriend(const friends_wire::DEBUG_AddFriendReq& request) override {
        Player& self = GetPlayer();
        // A name counts before an id, and an id before the free choice among residents outside the
        // list to avoid.
        const auto isWanted = [&](const Player& other) {
            if (!request.FriendName.empty())
                return other.rep.Name == request.FriendName;
            if (!request.TargetUserGuid.empty())
                return other.Id() == request.TargetUserGuid;
            return other.isResident && std::ranges::count(request.AvoidThesesUserIds, other.Id()) == 0;
        };
        friends_wire::DEBUG_AddFriendRes answer;
        for (const auto& other : GetWorld().Players())
            if (isWanted(*other) && MakeFriends(self, *other)) {
                answer.Friend = AsFriend(*other);
                break;
            }
        return answer;
    }
};

class SharedStates : public StateHandler {
    DataMainServer::UserStateSharing::SetUserStateRes
    SetUserState(const DataMainServer::UserStateSharing::SetUserStateReq& request) override {
        DataMainServer::UserStateSharing::FriendStateChangedEvt event;
        event.UserId = GetPlayer().Id();
        // Stored as well as pushed, so that friends who log in later find the same state through
        // AsFriend.
        event.State = GetPlayer().Get<Whereabouts>().state = *request.State;
        ToFriendsOf<StateHandler>(GetPlayer(), [&](auto& service) { service.PushFriendStateChanged(event); });
        // Runs at each report, even if the place is the same as before, so listeners must bear
        // repeats.
        for (const auto tell : WhenArriving::All())
            tell(GetPlayer(), event.State->State);
        return {};
    }
};

const MainService<Friendships> friendshipsOffered;
const MainService<SharedStates> sharedStatesOffered;

// Does something with so many residents for everybody who is logged in.
void WithResidents(World& world, const HttpRequest& request, bool (*action)(Player& resident, Player& player)) {
    for (const auto& player : world.Players()) {
        // Players without a client get 0, so nothing is done for them. Only an action that returns
        // true uses up the count: with count=2 and a first resident who is a friend already, the
        // next two are taken. A count of 1.5 also gives two, as 0.5 is still above 0.
        double left = player->client ? QueryNumber(request, "count", 1) : 0;
        for (Player* resident : world.Residents())
            if (left > 0 && action(*resident, *player))
                --left;
    }
}

const Page askPage("/debug/friends/ask", "?count=1: residents ask everybody who is online to be friends",
                   [](World& world, const HttpRequest& request) { WithResidents(world, request, AskToBeFriends); });
const Page befriendPage("/debug/friends/add", "?count=1: residents become their friends",
                        [](World& world, const HttpRequest& request) { WithResidents(world, request, MakeFriends); });
const Page unfriendPage("/debug/friends/leave", "?count=1: residents end the friendship",
                        [](World& world, const HttpRequest& request) { WithResidents(world, request, EndFriendship); });

}

std::vector<void (*)(Player&, WhenArriving::Place)>& WhenArriving::All() {
    // A static inside the function exists as soon as the first listener registers, whichever
    // file's globals start first.
    static std::vector<void (*)(Player&, Place)> all;
    return all;
}

bool AreFriends(Player& player, const std::string& otherId) {
    return player.Get<Acquaintances>().friends.contains(otherId);
}

// Looks only at requests that this player sent; for the other direction, swap the players.
bool HasAsked(Player& player, const std::string& otherId) {
    return std::ranges::count(player.Get<Acquaintances>().asked, otherId) > 0;
}

bool HasBlocked(Player& player, const std::string& otherId) {
    return player.Get<Acquaintances>().blocked.contains(otherId);
}

std::vector<Player*> FriendsOf(Player& player) {
    std::vector<Player*> friends;
    // Friends whose player can't be found are left out, so this can be shorter than the stored
    // set. The order is that of the ids, not of the friendships.
    for (const std::string& userId : player.Get<Acquaintances>().friends)
        if (Player* other = player.world.FindPlayer(userId))
            friends.push_back(other);
    return friends;
}

bool IsOnline(const Player& player) {
    // The hash makes a resident's presence depend on the name alone, so it doesn't flicker between
    // calls: a hash of 7 leaves 1 and is online, a hash of 9 leaves 0 and is not.
    return player.client || (player.isResident && std::hash<std::string>()(player.rep.Name) % 3 != 0);
}

friends_wire::FriendRep AsFriend(Player& player) {
    friends_wire::FriendRep rep;
    auto& [state, told] = player.Get<Whereabouts>();
    // A friend is about to see this record, so it becomes the one to compare with. Without it, the
    // first TellFriends would have no old coins or level and couldn't report their change.
    if (!told)
        told = player.rep;
    rep.UserRep = player.rep;
    rep.Online = IsOnline(player);
    rep.UserState = state;
    return rep;
}

bool MakeFriends(Player& one, Player& other) {
    if (&one == &other || AreFriends(one, other.Id()) || IsBlockedEitherWay(one, other))
        return false;
    // Requests in both directions go first, or they would still be waiting between two friends.
    // Unlike AcceptRequestOf, this then tells both players, as neither need have called it.
    WithdrawFriendRequest(one, other);
    WithdrawFriendRequest(other, one);
    BeginFriendship(one, other);
    TellOfNewFriend(one, other);
    TellOfNewFriend(other, one);
    return true;
}

bool AskToBeFriends(Player& sender, Player& receiver) {
    // Refuses the player themselves, a present friend, a block on either side and a second request
    // while the first one waits.
    auto& mine = sender.Get<Acquaintances>();
    if (&sender == &receiver || mine.friends.contains(receiver.Id()) || IsBlockedEitherWay(sender, receiver) ||
        std::ranges::count(mine.asked, receiver.Id()) > 0)
        return false;
    if (std::ranges::count(mine.asking, receiver.Id()) > 0) { // both want it
        MakeFriends(sender, receiver);
        // They are friends now, but no request waits, and that is what the result stands for.
        return false;
    }
    // Both lists are filled before the push and before a resident's answer is planned, since
    // AcceptRequestOf needs to find the request there.
    mine.asked.push_back(receiver.Id());
    receiver.Get<Acquaintances>().asking.push_back(sender.Id());

    friends_wire::FriendRequestReceivedEvt event;
    event.User = sender.rep;
    if (auto* service = Online<FriendsHandler>(&receiver))
        service->PushFriendRequestReceived(event);
    if (receiver.isResident)
        AnswerFriendRequestSoon(sender, receiver);
    return true;
}

void TellFriends(Player& player, std::optional<DataMainServer::CoinChangeReason> whyCoins) {
    // The new record is stored at once and the old one taken out, so a second call without a
    // change in between sends nothing. The old one is null if the record was never shown to
    // friends, and then only the whole record is sent.
    const Shared<DataMainServer::UserRep> before = std::exchange(player.Get<Whereabouts>().told, player.rep);
    if (before && before->Coins != player.rep.Coins) {
        friends_wire::FriendCoinsChangedEvt event;
        event.UserId = player.Id();
        event.CoinsDiff = player.rep.Coins - before->Coins;
        // The old record takes the new coins so that the last comparison doesn't count them again.
        // From 500 to 800 coins, friends get a difference of 300, and the whole record follows
        // only if something else changed too. Spending gives a negative difference.
        event.CoinsAfter = before->Coins = player.rep.Coins;
        if (whyCoins)
            event.Reason = *whyCoins;
        ToFriendsOf<FriendsHandler>(player, [&](auto& service) { service.PushFriendCoinsChanged(event); });
    }
    if (before && before->Level != player.rep.Level) {
        friends_wire::FriendLeveledUpEvt event;
        event.UserId = player.Id();
        event.LevelBefore = before->Level;
        // The level is evened out in the same way as the coins.
        event.LevelAfter = before->Level = player.rep.Level;
        ToFriendsOf<FriendsHandler>(player, [&](auto& service) { service.PushFriendLeveledUp(event); });
    }
    // Comparing the serialized records covers name, picture or whatever else they hold, without
    // listing the fields here.
    if (!before || NetworkUtil::SerializeThrift(*before) != NetworkUtil::SerializeThrift(player.rep)) {
        friends_wire::FriendUserRepChangedEvt event;
        event.UserRep = player.rep;
        ToFriendsOf<FriendsHandler>(player, [&](auto& service) { service.PushFriendUserRepChanged(event); });
    }
}

}
