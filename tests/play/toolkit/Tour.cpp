// The tour without a picture: every page opens, and cards go where the mouse takes them.
#include "tests/play/catalogue/tour/Tour.h"
#include "engine/core/Container.h"
#include "engine/core/Input.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/draw/Screen.h"
#include "tests/play/catalogue/tour/CardFan.h"

#include <gtest/gtest.h>

namespace kivo {

class TourTest : public testing::Test {
protected:
    // The count of problems is taken when the members are made, before this body runs, so errors
    // while the scene loads also fail the test. The 150 frames give the page two and a half
    // seconds to settle.
    TourTest() {
        Input::Reset();
        Screen::SetSize(1280, 720);
        Scenes::SetProject(std::make_unique<Container>());
        Scenes::Load("Tour");
        Frames(150);
    }
    ~TourTest() override {
        Scenes::Shutdown();
        EXPECT_EQ(Log::Problems(), problems);
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i)
            world.Step(1.0f / 60);
    }
    // A place lies flat in the fan's own space: its y becomes the z there, at height 0.
    Vec2 PixelOf(Vec2 place) const {
        const Transform& fan = world.Find<CardFan>()->GetTransform();
        return Vec2(Camera::Main()->WorldToScreen(fan.TransformPoint({place.x, 0, place.y})));
    }
    // Both ends are places in the fan, not pixels. The mouse rests half a second before the press
    // and again before the release, and the card then has a second to settle.
    void Drag(Vec2 from, Vec2 to) {
        Input::MovePointer(PixelOf(from));
        Frames(30);
        Input::PressButton();
        Frames(2);
        Input::MovePointer(PixelOf(to));
        Frames(30);
        Input::ReleaseButton();
        Frames(60);
    }

    int problems = Log::Problems();
    World world;
};

TEST_F(TourTest, ACardGoesWhereTheMouseTakesItAndComesBack) {
    const auto cards = world.FindAll<FanCard>();
    ASSERT_EQ(cards.size(), 60u);
    const auto last = cards.back(); // lies on top of the others, at the right end
    const Vec2 home = last->Goal().place, middle(0.1f, 0);
    Drag(home, middle);
    EXPECT_LT(glm::distance(last->Goal().place, middle), 0.1f);
    EXPECT_EQ(last->Goal().height, 0);

    // Once the last card has moved to the middle, its neighbour, number 58, is the one at the
    // right end and must take over the old home.
    Drag(last->Goal().place, {0, 0.55f}); // between the two in the middle of the half circle
    EXPECT_LT(std::abs(last->Goal().turn), 4);
    EXPECT_LT(glm::distance(cards[58]->Goal().place, home), 0.01f) << "the others close the gap";
}

TEST_F(TourTest, EveryPageOpens) {
    const auto tour = world.Find<Tour>();
    // Counts down so that the first page is shown last, and its fan must be there again.
    for (int page = 3; page >= 0; --page) {
        tour->Show(page);
        Frames(60);
    }
    EXPECT_TRUE(world.Find<CardFan>());
}

}
