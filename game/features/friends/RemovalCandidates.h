#pragma once
#include "protocol/records/PrivateChatService.h"

namespace kivo {

// A friend, or somebody with whom a conversation exists.
struct RemovalCandidate {
    Shared<DataMainServer::UserRep> user;
    Shared<DataMainServer::PrivateChat::Conversation> conversation; // may be none
    bool areFriends = false;

    bool CanBeWrittenTo() const { return conversation && conversation->AllowWriting; }
    bool LooksInactive() const { return !areFriends || !CanBeWrittenTo(); }
};

// One for each player, those first who are missed least: strangers, friends who never wrote, closed conversations, and
// the oldest of the open ones.
std::vector<RemovalCandidate>
RemovalCandidates(const std::vector<Shared<DataMainServer::UserRep>>& friends,
                  const std::vector<Shared<DataMainServer::PrivateChat::Conversation>>& conversations);

}
