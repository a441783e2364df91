#pragma once
#include "devserver/World.h"

namespace kivo::devserver {

// A new token that logs this player in.
std::string AddToken(World& world, Player& player);
bool IsTokenOf(Player& player, const std::string& token);

// No token, address or social account leads to it any more, and nothing of its owner stays in its record.
void DeleteAccount(Player& player);
bool IsDeleted(Player& player);

// The account that an e-mail address or a social account leads to: "mail:robin@example.org", "social:1000001".
Player* OwnerOf(World& world, const std::string& identity);
void SetOwner(const std::string& identity, Player& player);
std::string IdentityOf(Player& player, std::string_view kind); // what stands behind "mail:"; empty without one

}
