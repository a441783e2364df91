/*
 * Checks three rules of the events on fixed values, without a world or frames: the shares of a
 * ladder, room ids and the daily key count.
 */
#include "game/features/events/hot_board/HotBoardInfoDialog.h"
#include "game/features/events/just_gin/JustGinDialog.h"
#include "game/features/events/key_event/KeyGameEvent.h"

#include <gmock/gmock.h>

namespace kivo {

TEST(HotBoardLadder, ItsSharesAreAlwaysAHundredAndNeverNegative) {
    // The first share is for 5 wins and more, the last for 1. In the third case 37.5 and 12.5
    // round up to 38, 38 and 13, so 2 wins get the remaining 11.
    const std::pair<std::map<int, int>, std::vector<int>> cases[] = {
        {{}, {0, 0, 0, 0, 100}},
        {{{0, 500}, {1, 6}, {2, 3}, {9, 1}}, {10, 0, 0, 30, 60}}, // those without a win don't count
        {{{2, 1}, {3, 1}, {4, 3}, {5, 3}}, {38, 38, 13, 11, 0}},
    };
    for (const auto& [players, shares] : cases) {
        HotBoardInfoDialogItem::Histogram histogram;
        for (const auto& [run, count] : players)
            histogram[run] = count;
        EXPECT_EQ(HotBoardInfoDialog::Percentages(histogram, 5), shares);
    }
}

TEST(JustGinRooms, FollowTheRemoteListButForItsLastEntry) {
    EXPECT_EQ(JustGinDialog::RoomIdAt(1, {0, 1, 2}), "room1-justgin");
    // Position 2 holds the last entry, which gives no room.
    EXPECT_EQ(JustGinDialog::RoomIdAt(2, {0, 1, 2}), "");
    EXPECT_EQ(JustGinDialog::RoomIdAt(5, {5}), "");
    EXPECT_EQ(JustGinDialog::RoomIdAt(0, {}), "");
}

TEST(CalendarKeys, ThoseOfYesterdayDoNotCountToday) {
    const DateTime evening(2024, 12, 5, 23, 59, 0, DateKind::Utc);
    KeyGameEventUserState state;
    state.KeysEarnedTodayCount = 3;
    state.LastSaveTimeTicks = evening.Ticks();
    // The calendar day decides, not the time passed: 03:59 is still the same day, 00:59 already
    // the next.
    EXPECT_EQ(KeyGameEvent::KeysEarnedOn(evening.AddHours(-20), state), 3);
    EXPECT_EQ(KeyGameEvent::KeysEarnedOn(evening.AddHours(1), state), 0);
}

}
