/*
 * Pins two rules of the calendar: which players an event is meant for, and how JSON text turns
 * into an offer. The first test holds players against the level, purchase and coin ranges of one
 * event, the second feeds whole and broken texts to the reader.
 */
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/calendar/OfferData.h"

#include <gtest/gtest.h>

namespace kivo {

TEST(Calendar, AnEventIsMeantOnlyForThoseWithinAllItsRanges) {
    GameEvent event;
    event.EventId = GameEventId::HOT_BOARD;
    // Zero leaves the lower level to the kind of event: here level 9 fails and 10 passes, although
    // the event's own range would let both in.
    event.LevelRangeStart = 0;
    event.LevelRangeEnd = 20;
    event.IAPCountRangeStart = 1;
    event.IAPCountRangeEnd = 3;
    event.CoinRangeStart = 100;
    event.CoinRangeEnd = 5000;
    const std::pair<GameEventsManager::Audience, bool> cases[] = {
        {{10, 1, 100, "PL"}, true},  {{20, 3, 5000, "PL"}, true},  {{9, 1, 100, "PL"}, false},
        {{21, 1, 100, "PL"}, false}, {{10, 0, 100, "PL"}, false},  {{10, 4, 100, "PL"}, false},
        {{10, 1, 99, "PL"}, false},  {{10, 1, 5001, "PL"}, false},
    };
    for (const auto& [player, meant] : cases)
        EXPECT_EQ(GameEventsManager::IsMeantFor(event, player), meant)
            << player.level << ' ' << player.purchases << ' ' << player.coins;

    event.LevelRangeStart = 2; // the event's own level goes before that of its kind
    EXPECT_TRUE(GameEventsManager::IsMeantFor(event, {2, 1, 100, "PL"}));
}

TEST(OfferData, WhatIsAbsentKeepsItsDefaultAndWhatIsBrokenIsNoOffer) {
    const auto read = OfferDataSerialization::FromJson<WebImageOfferData>;
    // A null counts as absent and an unknown key is passed over, so neither spoils the offer.
    const auto offer = read(R"({"productId": "pack", "showEachTime": false, "imageUrl": null, "unknown": 1})");
    ASSERT_TRUE(offer);
    EXPECT_EQ(offer->productId, "pack");
    EXPECT_TRUE(offer->showAtStart && offer->showTimer && !offer->showEachTime);
    for (const char* text : {"", " \n", "null", "[]", "{", R"({"showTimer": "yes"})"})
        EXPECT_FALSE(read(text)) << text;
}

}
