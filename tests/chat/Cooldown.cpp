/*
 * Checks that repeated chat locks double from 3 up to 20 seconds.
 */
#include "game/features/table_extras/chat/ChatCooldown.h"

#include <gtest/gtest.h>

namespace kivo {

TEST(ChatCooldown, DoublesWhileThePlayerKeepsSendingAndShrinksInSilence) {
    ChatCooldown cooldown;
    for (const float seconds : {3, 6, 12, 20, 20}) {
        cooldown.Lock();
        EXPECT_EQ(cooldown.SecondsLeft(), seconds);
        cooldown.Pass(seconds);
    }
    // Fifteen silent seconds come off the 20, leaving a lock of 5.
    cooldown.Pass(15);
    cooldown.Lock();
    EXPECT_EQ(cooldown.SecondsLeft(), 5);
}

}
