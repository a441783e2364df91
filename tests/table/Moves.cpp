#include "game/table/rounds/SummaryCardStacks.h"
#include "tests/table/Fixture.h"

namespace kivo {

// The opponent's moves come at once and are shown one after the other.
TEST_F(TableTest, OpponentMovesPlayInOrder) {
    Deal("1s 3h 5c 7d 9s 11h 13c 2d 4s 6h", "8d");
    std::string story;
    queue->AppendMovingCardFromDiscardToOpponent();
    queue->AppendCallback([&] { story += "a" + std::to_string(discard->Count()); });
    queue->AppendCallback([&] { story += "b"; });
    queue->AppendOpponentDiscardingCard(Cards("10c", 60)[0], Cards("11c", 61)[0]);
    queue->AppendCallback([&] { story += "c" + std::to_string(discard->Count()); });
    Pass(0.3f);
    EXPECT_EQ(story, "");
    Pass(1.5f);
    EXPECT_EQ(story, "a0bc1");
    const GameCardRef thrown = discard->GetCardToPick({});
    EXPECT_LT(glm::distance(thrown->transform->Position(), discard->GetPosForCard(0)), 1e-4f);
    EXPECT_NEAR(thrown->transform->LocalScale().x, 1, 1e-4f);
    EXPECT_EQ(stock->GetCardToPick({})->Number(), 11);

    // Nothing to take: the queue goes on all the same.
    stock->ClearCards();
    queue->AppendMovingCardFromStockToOpponent();
    queue->AppendCallback([&] { story += "d"; });
    queue->ClearQueue();
    queue->AppendMovingCardFromStockToOpponent();
    queue->AppendCallback([&] { throw std::runtime_error("a broken turn"); });
    queue->AppendCallback([&] { story += "e"; });
    Pass(0.2f);
    EXPECT_EQ(story, "a0bc1e");
}

// A pause counts from the moment of asking, not from its turn.
TEST_F(TableTest, DelaysCountFromTheirAppending) {
    bool done = false;
    queue->AppendDelay(1);
    queue->AppendDelay(1);
    queue->AppendCallback([&] { done = true; });
    Pass(0.9f);
    EXPECT_FALSE(done);
    Pass(0.25f);
    EXPECT_TRUE(done);
}

TEST_F(TableTest, FlightsAreTimedByDistance) {
    const auto flight = std::make_shared<GameCardAnimationData>();
    const GameCardRef card = factory->Create(Cards("1s")[0]);
    card->transform->SetPosition(Vec3(0));
    struct {
        float distance, seconds;
    } cases[] = {{2, 0.275f}, {10, 0.675f}, {0, 0.175f}};
    for (const auto& [distance, seconds] : cases)
        EXPECT_NEAR(flight->GetAnimTime(*card, {distance, 0, 0}), seconds, 1e-5f);

    int landed = 0;
    flight->Animate(card, {2, 0, 0}, FromEuler({0, 90, 0}), 0.5f, [&] { ++landed; });
    Pass(0.4f);
    EXPECT_EQ(card->transform->Position(), Vec3(0));
    Pass(0.5f);
    EXPECT_EQ(landed, 1);
    EXPECT_EQ(card->transform->Position(), Vec3(2, 0, 0));
    // A newer move takes the card over; the older one never reports.
    flight->Animate(card, Vec3(0), Quat(1, 0, 0, 0), 0, [&] { landed = 100; });
    Pass(0.1f);
    GameCardAnimationInstant().Animate(card, {1, 0, 0}, Quat(1, 0, 0, 0), 0, [&] { ++landed; });
    flight->Animate(card, {1, 0, 0}, Quat(1, 0, 0, 0), 0, [&] { ++landed; });
    Pass(0.5f);
    EXPECT_EQ(landed, 3);
    factory->Despawn(card);
}

// Every kind of move brings its card to the place and reports its arrival; the queue relies on it.
TEST_F(TableTest, EveryPresetArrives) {
    for (const PlaceCardAnimation kind : EnumValues<PlaceCardAnimation>()) {
        const GameCardRef card = factory->Create(Cards("1s")[0]);
        bool arrived = false;
        const float seconds =
            mover->MoveCardToPosition(card, {0.5f, 0, 0.2f}, Quat(1, 0, 0, 0), kind, 0, [&] { arrived = true; });
        Pass(seconds + 0.1f);
        EXPECT_TRUE(arrived) << EnumName(kind);
        EXPECT_LT(glm::distance(card->transform->Position(), Vec3(0.5f, 0, 0.2f)), 1e-4f) << EnumName(kind);
        factory->Despawn(card);
    }
    EXPECT_THROW(mover->GetAnimDataToUse(static_cast<PlaceCardAnimation>(99)), std::invalid_argument);
}

// Melds lie in rows of four, each a little to the right of the one above; of a very long one the last row is full.
TEST_F(TableTest, LongMeldsLieInRows) {
    int id = 0;
    const auto cards = [&](const char* text) {
        GameCards made;
        for (const Card& card : Cards(text, id += 20))
            made.push_back(factory->Create(card));
        return made;
    };
    const GameCards run = cards("4c 5c 6c 7c 8c"), laidOff = cards("9c 10c 11c 12c");
    const Ref<SummaryCardStacks> stacks = world.Find<SummaryCardStacks>();
    stacks->AnimateMovingCards({run}, {}, SummaryStackPlayer::PLAYER);
    Pass(3);
    const Vec3 first = run[0]->transform->Position();
    const float step = run[1]->transform->Position().x - first.x;
    EXPECT_GT(step, 0.079f) << "each card's rank can be read";
    const auto expectAt = [&](const GameCards& meld, const std::vector<Vec2>& places) { // to the side, and down
        for (std::size_t i = 0; i < meld.size(); ++i) {
            const Vec3 place = (meld[i]->transform->Position() - first) / step;
            EXPECT_NEAR(place.x, places[i].x, 0.01f) << i;
            EXPECT_NEAR(place.z, -places[i].y, 0.01f) << i;
        }
    };
    expectAt(run, {{0, 0}, {1, 0}, {2, 0}, {3, 0}, {0.2f, 1}});
    GameCards longer = run;
    longer.insert(longer.end(), laidOff.begin(), laidOff.end());
    stacks->AnimateMeldingCards({run}, {longer}, SummaryStackPlayer::PLAYER);
    Pass(4);
    expectAt(longer, {{2.8f, -1}, {0, 0}, {1, 0}, {2, 0}, {3, 0}, {0.2f, 1}, {1.2f, 1}, {2.2f, 1}, {3.2f, 1}});
}

// Both hands laid open without a movement: melds first, deadwood beside them, each player's on his own side.
TEST_F(TableTest, HandsLieOpenAtOnce) {
    const auto cards = [&](const char* text, int firstId) {
        GameCards made;
        for (const Card& card : Cards(text, firstId))
            made.push_back(factory->Create(card));
        return made;
    };
    const GameCards mine = cards("1s 2s 3s", 0), left = cards("13d", 10), theirs = cards("7d 7h 7c", 20);
    world.Find<SummaryCardStacks>()->SetCards({mine}, left, {theirs}, {});
    const auto at = [](const GameCardRef& card) { return card->transform->Position(); };
    EXPECT_LT(at(mine[0]).x, at(mine[2]).x);
    EXPECT_LT(at(mine[2]).x, at(left[0]).x);
    EXPECT_FLOAT_EQ(at(left[0]).z, at(mine[0]).z);
    EXPECT_LT(at(mine[0]).z, at(theirs[0]).z);
}

}
