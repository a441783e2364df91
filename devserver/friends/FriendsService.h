#pragma once
#include "devserver/World.h"
#include "protocol/records/shared/CoinChangeReason.h"
#include "protocol/records/shared/Friends.h"

namespace kivo::devserver {

bool AreFriends(Player& player, const std::string& otherId);
bool HasBlocked(Player& player, const std::string& otherId);
bool HasAsked(Player& player, const std::string& otherId); // to be friends, and waits for the answer
std::vector<Player*> FriendsOf(Player& player);
bool IsOnline(const Player& player);                         // two of three residents always are
DataMainServer::Friends::FriendRep AsFriend(Player& player); // with where they are

// Hears of every player who comes to the menu or to a table, also back to one:  const WhenArriving followed(Follow);
struct WhenArriving {
    using Place = DataMainServer::UserStateSharing::UserSceneState;
    explicit WhenArriving(void (*tell)(Player&, Place)) { All().push_back(tell); }
    static std::vector<void (*)(Player&, Place)>& All();
};

// Both games hear of it, as of a request that was accepted. False where one has blocked the other.
bool MakeFriends(Player& one, Player& other);
bool AskToBeFriends(Player& sender, Player& receiver); // whether a request waits now

// Call it after a change of a player's record; friends who are online are told what is new to them. ChangeCoins and
// EarnXp do so themselves.
void TellFriends(Player& player, std::optional<DataMainServer::CoinChangeReason> whyCoins = {});

}
