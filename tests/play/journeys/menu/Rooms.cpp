/*
 * Covers the rooms of the menu: their locks, their stakes and the marks on new ones. The first two
 * tests press buttons, the later ones mostly use the storage classes directly. Those write with
 * one object and read with another, or damage the stored text first, so that what is checked has
 * passed through storage.
 */
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/rooms/CompetitionData.h"
#include "game/services/rooms/NewRoomsStorage.h"
#include "tests/play/player/Matches.h"

namespace kivo::play {

TEST(Rooms, ALockedRoomOffersAllRoomsAndADearOneTheStore) {
    Venue venue;
    Player anna(venue, {.level = 2, .coins = 120});
    GoToRoom(anna, "BetRoomButton1x0");
    anna.Touch("BetRoomButton1x0");
    anna.Await("NotEnoughLevelDialog");
    EXPECT_TRUE(anna.Sees("BetRoomButton1x0/lock") && anna.Sees("ArenaButton1/lock"));
    anna.Touch("BuyButton");
    anna.AwaitGone("NotEnoughLevelDialog");
    // Neither lock may remain: one purchase opens the bet rooms and the arenas alike.
    EXPECT_FALSE(anna.Sees("BetRoomButton1x0/lock") || anna.Sees("ArenaButton1/lock"));
    anna.CloseDialogs();
    anna.Shoot("MainMenu_all_rooms");

    // No longer locked, but too dear for this purse, so the press leads to a store.
    anna.Touch("BetRoomButton1x2");
    EXPECT_TRUE(anna.PassUntil([&] { return anna.ForemostDialog().find("Store") != std::string::npos; }));
}

TEST(Rooms, NobodyPlaysForAStakeByAPressMeantForSomethingElse) {
    Venue venue;
    // The dialogs must stay open until the test closes them, as the presses on them are what it is
    // about.
    Player anna(venue, {.level = 10, .coins = 20'000, .closesDialogs = false});
    anna.CloseDialogsUntil([&] { return anna.Sees("tableForWinsHint"); });
    anna.Pass(0.5f);
    anna.Tap(anna.PlaceOf("tableForWinsHint"));
    anna.Leave("RoomGroupUnlockedDialog");

    // A slow double click closes a window, and its second half comes to the table behind the button.
    anna.Back();
    anna.Pass(1);
    // Kept for three taps: the first closes the question, the second, 0.35 seconds later, must be
    // ignored by the table behind it.
    const Vec2 place = anna.PlaceOf("ConfirmationDialog/left");
    anna.Tap(place);
    anna.Pass(0.35f);
    anna.Tap(place);
    anna.Pass(1);
    EXPECT_EQ(anna.ForemostDialog(), "");
    // The same tap a second later does start a match, which proves that a table lies there and
    // that the earlier tap was held back.
    anna.Tap(place);
    anna.Await("MatchMakingDialog");
}

TEST(Rooms, PlayingInOneTakesTheMarkFromAllBelowIt) {
    Venue venue;
    Player anna(venue);
    NewRoomsStorage marks;
    for (const auto& [group, bet] : {std::pair{0, 2}, {1, 0}, {1, 1}})
        marks.SetBetRoomAsNew(group, bet);
    // Rooms are ordered by group, then by bet. Removing 1x0 therefore also clears 0x2, while 1x1
    // lies above it and keeps its mark.
    marks.RemoveBetRoomFromNew(1, 0);

    NewRoomsStorage nextVisit;
    EXPECT_FALSE(nextVisit.IsNewBetRoom(0, 2));
    EXPECT_FALSE(nextVisit.IsNewBetRoom(1, 0));
    EXPECT_TRUE(nextVisit.IsNewBetRoom(1, 1));
}

TEST(Rooms, DamagedRecordsCountAsNone) {
    Venue venue;
    Player anna(venue);
    anna.Tolerate();
    ArenaDataProvider& arena = anna.Get<ArenaDataProvider>();
    // One record for each of the three readers below, all cut off in the middle of the JSON.
    for (const std::string& key :
         {std::string(NewRoomsStorage::NEW_ROOMS_STORAGE_KEY), arena.ArenaDataKey(), std::string("ssrl_x")})
        KivoPlayerPrefs::SetString(key, "{\"cut\": ");

    EXPECT_FALSE(NewRoomsStorage().IsNewBetRoom(0, 0));
    arena.RestoreData();
    EXPECT_FALSE(arena.HasRestorationData());
    EXPECT_EQ(StartSequenceRateLimiter::GetBehaviourInfo("x").successfulShows, 0);
}

TEST(Opening, AVisitShowsThreeCountedThingsAndRemembersThem) {
    Venue venue;
    Player anna(venue);
    std::string shown;
    const auto visit = [&] {
        // Made anew for each visit, so what the second visit knows of the first must have been
        // stored.
        StartSequenceRateLimiter limiter(&anna.Get<SequenceRunner>(), false, TimeGetter::UtcNow());
        const auto ask = [&](char key, WhenToShow when, bool counted = true) {
            // The key is copied, because the action runs during the later Pass, when the parameter
            // of ask is gone.
            limiter.AddAction([&, key] { shown += key; }, {when, {key}, {}, counted, TimeSpan::FromDays(2)});
        };
        ask('a', WhenToShow::OncePerPhone);
        ask('b', WhenToShow::OnFreshLaunch);
        ask('c', WhenToShow::EveryXTimePassed);
        ask('d', WhenToShow::OnEveryMenuEntry);
        ask('e', WhenToShow::OnEveryMenuEntry);
        ask('f', WhenToShow::OnEveryMenuEntry, false);
        anna.Pass(2);
        // Hands out the letters and empties the string, so that the next visit starts from
        // nothing.
        return std::exchange(shown, {});
    };
    // Here a, c and d use up the three counted places, so e is left out; f isn't counted and still
    // runs.
    EXPECT_EQ(visit(), "acdf");
    // Now a has had its one showing and c must wait two days, which makes room for e beside d.
    EXPECT_EQ(visit(), "def");
}

}
