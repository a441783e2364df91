#include "game/foundation/storage/SettingsService.h"
#include "tests/table/Fixture.h"

namespace kivo {

using testing::HasSubstr;

// A card is carried along the hand: the others make way, and it stays where it was let go.
TEST_F(TableTest, DraggingReordersTheHand) {
    Deal("1s 3h 5c 7d 9s 11h 13c 2d 4s 6h");
    Press(EdgeOf(1));
    ASSERT_TRUE(held->IsCardBeingHeld());
    const GameCardRef card = held->HeldCard();
    EXPECT_EQ(card->Number(), 3);
    EXPECT_EQ(card->cardSceneObject->Layer(), "RaisedCards");
    MoveTo(PlaceOf(hand->GetPosForCard(7)) + Vec2(50, 0)); // past the middle of the one that lies there
    Release();
    Pass(1);
    EXPECT_EQ(Shown(), "1s 5c 7d 9s 11h 13c 2d 3h 4s 6h");
    EXPECT_FALSE(card->Dragged);
    EXPECT_EQ(card->cardSceneObject->Layer(), "Default");
    ExpectCardsInTheirSlots();
}

// Wherever a card is touched, a mere touch leaves the hand as it is.
TEST_F(TableTest, TouchingReordersNothing) {
    Deal("1s 3h 5c 7d 9s 11h 13c 2d 4s 6h 8c");
    const std::string before = Shown();
    for (float x = 300; x < 1600; x += 10) {
        Press({x, 250});
        EXPECT_TRUE(held->IsCardBeingHeld()) << x;
        Pass(0.1f);
        Release();
        Pass(0.5f); // not a double tap
        ASSERT_EQ(Shown(), before) << x;
    }
}

// Cards that jump to catch the player's eye are taken where they lie, and else where they are seen.
TEST_F(TableTest, JumpingCardsAreNotMistakenForTheirNeighbours) {
    constexpr float untilHighest = 0.25f;
    for (std::size_t index = 0; index < 11; ++index)
        for (const bool below : {true, false}) {
            Deal("1s 3h 5c 7d 9s 11h 13c 2d 4s 6h 8c");
            const GameCardRef card = hand->GetAllCards()[index];
            const auto edge = [&] {
                return PlaceOf(card->transform->TransformPoint({-0.08f, 0, below ? -0.15f : 0.15f}));
            };
            const Vec2 lying = edge();
            hand->PlayDeadwoodWave();
            Pass(0.1f * static_cast<float>(10 - index) + untilHighest);
            ASSERT_GT(edge().y, lying.y + 10);
            Press(below ? lying : edge());
            EXPECT_EQ(held->HeldCard(), card) << "card " << index << (below ? ", below" : ", above");
            Release();
            Pass(0.15f);
            if (below) {
                Press(lying);
                Release();
                EXPECT_TRUE(discard->ContainsCard(card)) << "card " << index;
            }
            Pass(1);
        }
}

// One finger holds a card, another one presses the sort button: the card falls back into its new place.
TEST_F(TableTest, TheHandIsSortedAroundAHeldCard) {
    Deal("1s 3h 5c 7d 9s 11h 13c 2d 4s 6h");
    Press(EdgeOf(8));
    MoveTo(EdgeOf(8) + Vec2(0, 400));
    const GameCardRef card = held->HeldCard();
    ASSERT_TRUE(card);
    hand->SortCards(false, false, true);
    ASSERT_NE(hand->GetAllCards()[8], card);
    Release();
    Pass(1);
    ExpectCardsInTheirSlots();
}

// Let go over the middle of the table, a card of a hand that hasn't drawn comes home.
TEST_F(TableTest, CardsAreThrownOnlyAfterDrawing) {
    Deal("1s 3h 5c 7d 9s 11h 13c 2d 4s 6h", "8d");
    int thrown = 0;
    discard->CardDropped.Subscribe(this, [&](const GameCardRef&) { ++thrown; });
    Press(EdgeOf(0));
    MoveTo(EdgeOf(0) + Vec2(0, 400)); // straight out of the hand, so that it keeps its place there
    MoveTo(PlaceOf(discard->GetPosForCard(0)));
    Release();
    Pass(1);
    EXPECT_EQ(Shown(), "1s 3h 5c 7d 9s 11h 13c 2d 4s 6h");
    EXPECT_EQ(thrown, 0);

    stock->SetNextCard(Cards("10c", 60)[0]);
    Press(PlaceOf(stock->GetPosForCard(30)));
    EXPECT_EQ(hand->Count(), 11);
    MoveTo(PlaceOf(discard->GetPosForCard(1)));
    Release(); // too soon to have been looked at
    Pass(1);
    EXPECT_EQ(Shown(), "1s 3h 5c 7d 9s 11h 13c 2d 4s 6h 10c");
    EXPECT_EQ(stock->Count(), 30);

    Press(EdgeOf(3));
    MoveTo(EdgeOf(3) + Vec2(0, 400));
    MoveTo(PlaceOf(discard->GetPosForCard(1)));
    Release();
    Pass(1);
    EXPECT_EQ(Shown(), "1s 3h 5c 9s 11h 13c 2d 4s 6h 10c");
    EXPECT_EQ(thrown, 1);
    EXPECT_EQ(discard->Count(), 2);
}

// The up-card is dragged into a gap of the hand, or taken by a double tap.
TEST_F(TableTest, TheUpCardIsTaken) {
    Deal("1s 3h 5c 7d 9s 11h 13c 2d 4s 6h", "8d 12s");
    discard->SetAllowDrop(false);
    Press(PlaceOf(discard->GetPosForCard(1)));
    MoveTo({finger.x, EdgeOf(5).y}); // straight down
    EXPECT_EQ(hand->Count(), 10);    // not before it is let go
    Pass(0.5f);
    const auto gapBefore = [&](int index) { return EdgeOf(index).x - EdgeOf(index - 1).x; };
    const int place = hand->LastPickedCardIndex();
    ASSERT_GT(place, 2);
    EXPECT_GT(gapBefore(place), 1.5f * gapBefore(2)) << "there is room for it";
    Release();
    Pass(1);
    EXPECT_EQ(hand->Count(), 11);
    EXPECT_EQ(hand->GetAllCards()[static_cast<std::size_t>(place)]->Number(), 12);

    Pass(1);
    discard->CardRemoved.Subscribe(this, [this](const GameCardRef&) { discard->SetAllowPick(false); });
    for (int tap = 0; tap < 2; ++tap) {
        Press(PlaceOf(discard->GetPosForCard(0)));
        Release();
        EXPECT_EQ(hand->Count(), 11 + tap);
        Pass(0.1f);
    }
    Pass(1);
    EXPECT_EQ(discard->Count(), 0);
    EXPECT_FALSE(held->IsCardBeingHeld());
}

struct SmallTableTest : TableTest { // where places lie close together
    SmallTableTest()
        : TableTest(960, 540) {}
};

// Who sorts his hand with quick little drags, or drags by a touchpad, which taps first, keeps his cards and his turn.
TEST_F(SmallTableTest, OnlyTwoTapsUseACard) {
    int thrown = 0;
    discard->CardDropped.Subscribe(this, [&](const GameCardRef&) { ++thrown; });
    const auto touch = [&](Vec2 at, const std::vector<Vec2>& ways) {
        Press(at);
        for (const Vec2 way : ways)
            MoveTo(at + way, 0.05f);
        Release();
        Pass(0.2f);
    };
    const Vec2 trembling(4, 3), on(-45, 0), further(-200, 0);
    const struct {
        const char* what;
        std::vector<Vec2> first, second;
        bool throws;
    } cases[] = {
        {"two taps of an unsteady hand", {trembling}, {trembling}, true},
        {"two drags", {on}, {further}, false},
        {"a tap and a drag", {}, {further}, false},
        {"a drag and a tap", {on}, {}, false},
        {"a card that was put back, and a tap", {{0, 200}, {0, 0}}, {}, false},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        thrown = 0;
        Deal("1s 3h 5c 7d 9s 11h 13c 2d 4s 6h 8c");
        const GameCardRef card = hand->GetAllCards()[6];
        touch(EdgeOf(6), each.first);
        touch(finger, each.second);
        Pass(1);
        EXPECT_EQ(thrown, each.throws);
        EXPECT_EQ(discard->ContainsCard(card), each.throws);
        EXPECT_EQ(hand->Count(), each.throws ? 10 : 11);
        ExpectCardsInTheirSlots();
    }

    Deal("1s 3h 5c 7d 9s 11h 13c 2d 4s 6h", "8d"); // the up-card is looked at twice
    for (int look = 0; look < 2; ++look)
        touch(PlaceOf(discard->GetPosForCard(discard->Count() - 1)), {{0, -60}, {0, 0}});
    EXPECT_EQ(hand->Count(), 10);
}

// One press on a card's face, or a twitch of the hand there, is no discard, whatever the window's shape: the pile takes
// cards that are dropped on it, and none that lies beneath its edge.
struct PressTest : TableTest, testing::WithParamInterface<Vec2> {};
TEST_P(PressTest, ThrowsNoCard) {
    Screen::SetSize(static_cast<int>(GetParam().x), static_cast<int>(GetParam().y));
    Open("Table");
    Scenes::Project().Get<SettingsService>()->SetDoubleTapToUseCard(false); // only for the test's haste
    int thrown = 0, pressed = 0;
    discard->CardDropped.Subscribe(this, [&](const GameCardRef&) { ++thrown; });
    Deal("1h 2h 3h 5c 5d 5s 9c 9d 9s 9h 13d", "8d");
    const float pixels = GetParam().y / 1080;
    for (float x = -0.1f; x <= 0.1f; x += 0.04f)
        for (float y = -0.144f; y <= 0.15f; y += 0.024f)
            for (int index = 0; index < hand->Count(); ++index) {
                const GameCardRef card = hand->GetAllCards()[static_cast<std::size_t>(index)];
                const Vec2 at = PlaceOf(card->transform->TransformPoint({x, 0, y}));
                if (hand->GetCardToPick(camera->ScreenToRay(at)) != card)
                    continue; // its neighbour lies there
                ++pressed;
                Press(at);
                ASSERT_EQ(held->HeldCard(), card) << "card " << index << " can't be taken at " << at.x << " " << at.y;
                if (pressed % 2)
                    MoveTo(at + Vec2(pressed % 3 * 10 - 10, 20) * pixels, 0.05f);
                Release();
                Pass(0.35f);
                ASSERT_EQ(thrown, 0) << "card " << index << ", pressed at " << at.x << " " << at.y;
            }
    EXPECT_GT(pressed, 200);

    // Dropped on the pile, a card is thrown; on the empty felt beside it, it comes home.
    const Vec2 pile = PlaceOf(discard->GetPosForCard(1));
    const float width = PlaceOf(discard->GetPosForCard(1) + Vec3(0.22f, 0, 0)).x - pile.x;
    for (const float away : {1.3f, 0.3f}) {
        Press(EdgeOf(0));
        MoveTo(EdgeOf(0) + Vec2(0, 400) * pixels);
        MoveTo(pile + Vec2(away * width, 0));
        Release();
        Pass(1);
        EXPECT_EQ(thrown, away < 1);
    }
}
INSTANTIATE_TEST_SUITE_P(Windows, PressTest,
                         testing::Values(Vec2(1280, 720), Vec2(1920, 1080), Vec2(960, 1040), Vec2(1440, 1080),
                                         Vec2(2560, 1080)));

// What sends a held card home, and what makes touches count for nothing.
TEST_F(TableTest, HeldCardsGoHome) {
    Deal("1s 3h 5c 7d 9s 11h 13c 2d 4s 6h", "8d");
    const std::string before = Shown();
    const std::function<void()> ways[] = {
        [&] { world.Pause(true), world.Pause(false); },
        [&] { Input::PressKey(Key::Escape), Pass(0.1f), Input::ReleaseKey(Key::Escape); },
        [&] { held->RevertHeldCard(); },
    };
    for (const auto& way : ways) {
        Press(EdgeOf(2));
        ASSERT_TRUE(held->IsCardBeingHeld());
        way();
        EXPECT_FALSE(held->IsCardBeingHeld());
        Release();
        Pass(1);
        EXPECT_EQ(Shown(), before);
    }
    stage = RoundStage::SUMMARY;
    Press(EdgeOf(2));
    EXPECT_FALSE(held->IsCardBeingHeld());
    Release();
    stage = RoundStage::RUNNING;
    won.Raise(10, WinType::NORMAL);
    Press(EdgeOf(2));
    EXPECT_FALSE(held->IsCardBeingHeld());
    EXPECT_FALSE(stock->AllowPick() || discard->AllowPick() || discard->AllowDrop());
}

// A closed pile says no, and is none the worse for it: its card enters the hand without breaking any meld.
TEST_F(TableTest, ClosedPilesRefuse) {
    Deal("1s 3h 5c 7d 9s 11h 13c 2d 4s 6h", "8d");
    const GameCardRef upCard = discard->GetCardToPick({});
    discard->SetAllowPick(false);
    Press(PlaceOf(upCard));
    EXPECT_FALSE(held->IsCardBeingHeld());
    Release();
    Pass(1);
    EXPECT_FALSE(upCard->CardView->HasActiveHighlight());
}

// Swaying to either side, a card is pushed back as strongly.
TEST_F(TableTest, HeldCardsSwayToBothSides) {
    Deal("1s 3h 5c 7d 9s 11h 13c 2d 4s 6h");
    float farthest[2];
    for (const int side : {0, 1}) {
        Press({960, 250});
        ASSERT_TRUE(held->IsCardBeingHeld());
        held->HeldCard()->transform->SetLocalEuler({-35, 0, 0});
        MoveTo({side ? 1900 : 20, 250}, 0.1f);
        float& most = farthest[side] = 0;
        for (int frame = 0; frame < 60; ++frame) {
            Pass(1 / 60.0f);
            const float z = held->HeldCard()->transform->LocalEuler().z;
            most = std::max(most, std::abs(z > 180 ? z - 360 : z));
        }
        held->RevertHeldCard();
        Release();
        Pass(1);
    }
    for (const float most : farthest) {
        EXPECT_GT(most, 5);
        EXPECT_LT(most, 60);
    }
}

}
