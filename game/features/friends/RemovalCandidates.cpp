/*
 * Merges friends and conversations into one record per user id and returns the records sorted for
 * removal.
 */
#include "game/features/friends/RemovalCandidates.h"
#include "engine/core/Utf.h"
#include "engine/phone/Device.h"

namespace kivo {

// Standing is compared as a tuple in which false sorts before true, so friendship outweighs
// writability, and that outweighs having a conversation.
static bool IsMissedLess(const RemovalCandidate& a, const RemovalCandidate& b) {
    const auto standing = [](const RemovalCandidate& one) {
        return std::tuple(one.areFriends, one.CanBeWrittenTo(), static_cast<bool>(one.conversation));
    };
    if (standing(a) != standing(b))
        return standing(a) < standing(b);
    // Equal standing means both have a conversation or neither does, so checking a is enough
    // before reading b's timestamp.
    return a.conversation ? a.conversation->LastMessageTimestampUTC < b.conversation->LastMessageTimestampUTC
                          : CompareText(a.user->Name, b.user->Name, Device::Current().language) < 0;
}

std::vector<RemovalCandidate>
RemovalCandidates(const std::vector<Shared<DataMainServer::UserRep>>& friends,
                  const std::vector<Shared<DataMainServer::PrivateChat::Conversation>>& conversations) {
    std::map<std::string, RemovalCandidate> byUserId;
    for (const auto& user : friends)
        if (user)
            byUserId[user->UserId] = {user, nullptr, true};
    for (const auto& conversation : conversations)
        if (conversation->UserRep) {
            // Finds the friend's record and keeps its areFriends, or creates one for a stranger
            // with areFriends false.
            RemovalCandidate& candidate = byUserId[conversation->UserRep->UserId];
            candidate.user = conversation->UserRep;
            candidate.conversation = conversation;
        }
    std::vector<RemovalCandidate> candidates;
    for (const auto& [userId, candidate] : byUserId)
        candidates.push_back(candidate);
    std::ranges::stable_sort(candidates, IsMissedLess);
    return candidates;
}

}
