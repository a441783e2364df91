/*
 * A list of friends and their conversations is turned into an order for removal, written as one
 * string in which a star marks those who look inactive.
 */
#include "game/features/friends/RemovalCandidates.h"

#include <gtest/gtest.h>

namespace kivo {

TEST(RemovalCandidates, ThoseMissedLeastComeFirstAndAreChosen) {
    const auto user = [](const char* name) {
        const auto rep = Shared<DataMainServer::UserRep>::New();
        rep->UserId = rep->Name = name;
        return rep;
    };
    const auto talk = [&](const char* name, std::int64_t last, bool isOpen) {
        const auto conversation = Shared<DataMainServer::PrivateChat::Conversation>::New();
        conversation->UserRep = user(name);
        conversation->LastMessageTimestampUTC = last;
        conversation->AllowWriting = isOpen;
        return conversation;
    };
    std::string order;
    // Stranger has a conversation but is no friend and leads. Adam and Zoe have none and follow by
    // name, whatever the case. Closed cannot be written to. The open ones come last, the older
    // message, 1, before 9.
    for (const RemovalCandidate& one : RemovalCandidates(
             {user("Recent"), user("Zoe"), user("Old"), user("adam"), user("Closed")},
             {talk("Recent", 9, true), talk("Stranger", 8, true), talk("Old", 1, true), talk("Closed", 7, false)}))
        order += one.user->Name + (one.LooksInactive() ? "* " : " ");
    EXPECT_EQ(order, "Stranger* adam* Zoe* Closed* Old Recent ");
}

}
