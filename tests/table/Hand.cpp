/*
 * Checks how the hand sorts, knocks, restricts picking and fits the window, on a table without a
 * game controller. Each test deals a known hand, acts on the hand or through the finger, lets time
 * pass and compares cards, positions or picks with what that hand must give. The layout tests work
 * in screen pixels, so they cover the camera together with the hand.
 */
#include "tests/table/Fixture.h"

namespace kivo {

using testing::HasSubstr;
using testing::StartsWith;

TEST_F(TableTest, SortingBringsMeldsTogether) {
    // Holds the run 5h 6h 7h and three nines; 1s, 13s, 2d and 12c belong to no meld.
    Deal("5h 1s 9c 6h 9d 13s 7h 2d 9s 12c");
    int updates = 0;
    hand->OnCardsUpdated.Subscribe(this, [&] { ++updates; });
    EXPECT_TRUE(hand->WillSortLowerDeadwood());
    hand->SortCards(false, false, true);
    // Counted before any time passes: a sort reports one change, not one for each card it moves.
    EXPECT_EQ(updates, 1);
    Pass(1);
    EXPECT_THAT(Shown(), StartsWith("9c 9d 9s 5h 6h 7h"));
    EXPECT_EQ(hand->GetGroups().size(), 2u);
    EXPECT_EQ(hand->GetDeadwood().size(), 4u);
    const GameCards& cards = hand->GetAllCards();
    EXPECT_TRUE(cards[0]->CardView->HasActiveHighlight());
    // Cards 0 to 2 are the nines and 3 to 5 the run. Each meld has its own colour, and card 9 is
    // deadwood without one.
    EXPECT_NE(cards[0]->CardView->GetHighlightColor(), cards[3]->CardView->GetHighlightColor());
    EXPECT_FALSE(cards[9]->CardView->HasActiveHighlight());

    hand->SortCards(false, false, true); // nothing to do: the cards shake and lie as before
    Pass(1.5f);
    for (int i = 0; i < 10; ++i)
        EXPECT_LT(glm::distance(cards[static_cast<std::size_t>(i)]->transform->Position(), hand->GetPosForCard(i)),
                  1e-3f);
}

TEST_F(TableTest, KnockingTakesTheWorstCard) {
    // Three melds with 2c and 13d left over. Throwing the king leaves 2 points, enough for a knock
    // but not for gin.
    Deal("1h 2h 3h 5c 5d 5s 9c 9d 9s 2c 13d");
    EXPECT_TRUE(hand->CanKnockOrGin());
    EXPECT_FALSE(hand->CanGin());
    EXPECT_EQ(hand->CalculateDeadwoodPoints(), 2);
    bool done = false;
    hand->MoveCardToKnockToLeft([&] { done = true; });
    Pass(0.5f);
    EXPECT_TRUE(done);
    EXPECT_EQ(hand->GetAllCards().back()->Number(), 13);

    hand->DespawnCards();
    done = false;
    // No time passes before the check, so the callback has to run within the call. Whoever waits
    // for it would otherwise wait on cards that aren't there.
    hand->UpdateCardsPositions(nullptr, false, [&] { done = true; });
    EXPECT_TRUE(done) << "an empty hand is laid out at once";
}

// The tutorial lets the player pick one card, or none.
TEST_F(TableTest, PickingCanBeRestricted) {
    Deal("1s 3h 5c 7d 9s 11h 13c 2d 4s 6h");
    // The dealt 5c has another id than 99, so the restriction has to go by suit and number.
    hand->SetCardAllowedToPick(Cards("5c", 99)[0]);
    const auto rayAt = [&](int index) { return camera->ScreenToRay(EdgeOf(index)); };
    EXPECT_EQ(hand->GetCardToPick(rayAt(0)), nullptr);
    EXPECT_EQ(hand->GetCardToPick(rayAt(2)), hand->GetAllCards()[2]);
    // No card at all may be picked now, unlike the state after line-up changes below, where
    // picking is free again.
    hand->SetCardAllowedToPick(std::nullopt);
    EXPECT_EQ(hand->GetCardToPick(rayAt(2)), nullptr);
    // Taking a card out lifts the restriction: the first card, refused above, can be picked again.
    hand->RemovedPickedCard(hand->GetAllCards()[9]);
    EXPECT_EQ(hand->GetCardToPick(rayAt(0)), hand->GetAllCards()[0]);

    // The hand holds 13c but not 13d, so the lookup falls back on slot 4 and says so in the log.
    EXPECT_EQ(hand->GetPosForCard(Cards("13d")[0]), hand->GetPosForCard(4));
    EXPECT_THAT(log, HasSubstr("Returning position from center of hand instead."));
}

// In a window of another shape the cards lie where they would have been dealt there.
TEST_F(TableTest, TheHandFollowsTheWindowsShape) {
    // The first shape comes again at the end, so the way back to it is tested too.
    const Vec2 shapes[] = {{1920, 1080}, {1440, 1080}, {2560, 1080}, {1080, 1080}, {1280, 720}, {1920, 1080}};
    const auto resize = [](Vec2 size) { Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y)); };
    // Reads the hand anew at each call, since Open() replaces it in the loop below.
    const auto places = [this] {
        std::vector<Vec2> seen;
        for (const GameCardRef& card : hand->GetAllCards())
            seen.push_back(PlaceOf(card));
        return seen;
    };
    const char* cards = "1s 3h 5c 7d 9s 11h 13c 2d 4s 6h";
    std::vector<std::vector<Vec2>> dealt;
    // First records where a fresh deal puts the cards in each shape. The loop after it resizes a
    // single table and expects the same places within a tenth of a pixel.
    for (const Vec2 shape : shapes) {
        resize(shape);
        Open("Table");
        Deal(cards);
        dealt.push_back(places());
    }
    const auto expectDealt = [&](std::size_t shape) {
        for (std::size_t card = 0; card < dealt[shape].size(); ++card)
            EXPECT_LT(glm::distance(places()[card], dealt[shape][card]), 0.1f) << shape << ", card " << card;
    };
    for (std::size_t shape = 0; shape < std::size(shapes); ++shape) {
        resize(shapes[shape]);
        Pass(0.1f);
        expectDealt(shape);
    }

    // What is dealt or counted isn't disturbed, and follows afterwards.
    stage = RoundStage::SUMMARY;
    const Vec3 onTheTable(0, 0.1f, 0.3f);
    // Puts one card where the layout wouldn't, so that any move by the resize would show.
    hand->GetAllCards()[0]->transform->SetPosition(onTheTable);
    resize(shapes[1]);
    Pass(0.1f);
    EXPECT_EQ(hand->GetAllCards()[0]->transform->Position(), onTheTable);
    stage = RoundStage::RUNNING;
    Pass(0.1f);
    expectDealt(1);

    // The others move under a held card, with a gap for one that comes from a pile.
    Press(EdgeOf(4));
    // Lifts the fifth card 400 pixels away from its slot, far enough to be held apart from the
    // hand.
    MoveTo(PlaceOf(hand->GetPosForCard(4)) + Vec2(0, 400));
    const GameCardRef card = held->HeldCard();
    ASSERT_TRUE(card);
    resize(shapes[0]);
    Pass(0.1f);
    EXPECT_EQ(held->HeldCard(), card);
    Release();
    Pass(1);
    // The released card has gone back to its own slot, in the places of the new shape.
    expectDealt(0);
}

// Every card can be seen and touched, whatever the shape of the screen.
struct NarrowTableTest : TableTest, testing::WithParamInterface<Vec2> {
    // The parameter is set before the fixture is constructed, so the window has its size before
    // the scene loads.
    NarrowTableTest()
        : TableTest(static_cast<int>(GetParam().x), static_cast<int>(GetParam().y)) {}
};
TEST_P(NarrowTableTest, TheHandFitsTheScreen) {
    // Eleven cards, as after a draw, lie closer together than the usual ten.
    Deal("1s 3h 5c 7d 9s 11h 13c 2d 4s 6h 8d");
    const Rect screen{{0, 0}, GetParam()};
    // At a height of 1080 this is about 14 pixels, so two neighbouring edges must lie more than 84
    // pixels apart.
    const float millimetre = GetParam().y / 77;
    for (int i = 0; i < 11; ++i) {
        const GameCardRef card = hand->GetAllCards()[static_cast<std::size_t>(i)];
        for (const Vec3 corner : {Vec3(-0.11f, 0, -0.154f), Vec3(0.11f, 0, 0.154f)})
            EXPECT_TRUE(screen.Contains(PlaceOf(card->transform->TransformPoint(corner)))) << i;
        if (i > 0) {
            EXPECT_GT(EdgeOf(i).x - EdgeOf(i - 1).x, 6 * millimetre) << i;
        }
        // The touch must find this very card and not a neighbour that overlaps it.
        EXPECT_EQ(hand->GetCardToPick(camera->ScreenToRay(EdgeOf(i))), card);
    }
}
INSTANTIATE_TEST_SUITE_P(Screens, NarrowTableTest,
                         testing::Values(Vec2(1920, 1080), Vec2(1440, 1080), Vec2(2520, 1080), Vec2(1080, 1000)));
}
