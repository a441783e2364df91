/*
 * Checks the tools used while debugging: the monkey that clicks buttons, key shortcuts, the text
 * for memory sizes, the pairing of notification texts and the comparison of server and local
 * collections. Input is shared by all tests, so the shortcut test resets it before and after.
 */
#include "game/debug/console/Shortcut.h"
#include "game/debug/monkey/Monkey.h"
#include "game/debug/options/Options.h"
#include "game/debug/tools/CollectionEditorVerifier.h"
#include "game/debug/tools/MemoryUsageTracker.h"

namespace kivo {

TEST(DebugTools, TheMonkeyPrefersWhatItHasNotClicked) {
    const std::vector<std::string> buttons = {"A", "B", "Dialog/frameClose"};
    // Once everything has been clicked the close button is still passed over, and A is taken,
    // which comes before B in the list of clicks.
    EXPECT_EQ(Monkey::Choose(buttons, {"Dialog/frameClose", "A", "B"}), 1u);
    // The close button is the only one not clicked yet, so now it is its turn.
    EXPECT_EQ(Monkey::Choose(buttons, {"A", "B"}), 2u);
    // The choice among fresh buttons may vary, so it is made many times.
    for (int i = 0; i < 20; ++i)
        EXPECT_NE(Monkey::Choose(buttons, {}), 2u);
}

TEST(DebugTools, AShortcutFiresOnceWithItsLastKey) {
    Input::Reset();
    const Shortcut shortcut("Shift + g+1");
    std::vector<bool> fired;
    // No key is released in between. The shortcut fires in the frame in which 1 goes down while
    // the others are held, and not again when Space follows.
    for (const Key key : {Key::LeftShift, Key{'g'}, Key{'1'}, Key::Space}) {
        Input::PressKey(key);
        Input::BeginFrame();
        fired.push_back(shortcut.WasPressed());
    }
    EXPECT_THAT(fired, testing::ElementsAre(false, false, true, false));
    Input::Reset();
}

TEST(DebugTools, BytesAreWrittenShort) {
    // The next unit starts above 1024, not at it: 1024 stays in bytes, 1025 is rounded to 1 KB,
    // and 1 << 30 is still written as 1024 MB.
    for (const auto& [bytes, text] : {std::pair<std::int64_t, const char*>(1, "0 Bytes"),
                                      {1024, "1024 Bytes"},
                                      {1025, "1 KB"},
                                      {1536, "1.5 KB"},
                                      {1 << 30, "1024 MB"},
                                      {5'368'709'120, "5 GB"}})
        EXPECT_EQ(MemoryUsageTracker::FormatBytes(bytes), text);
}

TEST(DebugTools, EveryNotificationFindsItsText) {
    const auto pairs = NotificationPairsFinder::FindNotificationPairs();
    EXPECT_EQ(pairs.size(), 20u);
    // A title belongs to the body with the same name and number.
    EXPECT_THAT(
        pairs,
        testing::Contains(testing::Pair("PUSHNOTIFICATION_TIMETOPLAY_TITLE_2", "PUSHNOTIFICATION_TIMETOPLAY_BODY_2")));
}

TEST(DebugTools, CollectionsThatDifferAreReported) {
    // Each item begins with its id and tier. Against itself the list has no differences; against
    // the local one id 1 is missing and id 7 differs in tier.
    const CollectionEditorVerifier::Items server = {{1, 1, true, false, 0, -1}, {7, 2, true, false, 0, -1}};
    EXPECT_FALSE(CollectionEditorVerifier::Differences("Dice", server, server));
    EXPECT_EQ(CollectionEditorVerifier::Differences("Dice", server, {{7, 3, true, false, 0, -1}}),
              "✗ Server Only collectableItems Dice ID's: 1.\n✓ No collectableItems Dice that only exist locally.\n"
              "✗ CollectableItems Dice with mismatches: Dice (id 7): server tier: 2, local tier: 3, \n.\n");
}

}
