#include "game/table/board/TableCameras.h"
#include "tests/table/Fixture.h"

namespace kivo {

// However a game opens, the camera comes to rest where the player sits.
TEST_F(TableTest, OpeningsEndAtTheTable) {
    Transform& view = camera->GetTransform();
    const Vec3 seat = view.Position();
    world.Find<PvPOpeningCameraAnimController>()->Play();
    EXPECT_GT(glm::distance(view.Position(), seat), 1);
    Pass(1.5f);
    EXPECT_LT(glm::distance(view.Position(), seat), 1e-4f);

    Scenes::Current()->Get<IOpeningAnimationController>()->Play();
    Pass(0.1f);
    EXPECT_GT(glm::distance(view.Position(), seat), 0.5f);
    Pass(2);
    EXPECT_LT(glm::distance(view.Position(), seat), 1e-4f);
    EXPECT_NEAR(view.LocalEuler().x, 0, 1e-3f);
    EXPECT_NEAR(view.Forward().y, -std::sin(glm::radians(55.0f)), 1e-4f);
}

// Two players at one screen see the table from both sides first.
TEST_F(TableTest, AGameForTwoOpensInItsOwnWay) {
    const auto opening = [] { return Scenes::Current()->Get<IOpeningAnimationController>(); };
    EXPECT_TRUE(dynamic_cast<OpeningCameraAnimController*>(opening()));
    Play({10, PlayerType::LOCAL, 0}, {20, PlayerType::LOCAL, 1});
    Open("Table");
    EXPECT_TRUE(dynamic_cast<PvPOpeningCameraAnimController*>(opening()));
}

// Dark and close: the game goes on after two seconds, the effect after six.
TEST_F(TableTest, LosingDarkensTheTable) {
    GameLoseAnimController* losing = Scenes::Current()->Get<GameLoseAnimController>();
    const SceneObject& dark = losing->GetTransform().FindChild("losingDark")->Owner();
    const Ref<Image> image = dark.GetComponent<Image>();
    int told = 0;
    losing->PlayAnimation([&] { ++told; });
    Pass(1.9f);
    EXPECT_EQ(told, 0);
    Pass(0.2f);
    EXPECT_EQ(told, 1);
    EXPECT_NEAR(image->GetColor().a, 0.5f, 0.05f);
    Pass(1.1f);
    EXPECT_NEAR(camera->fieldOfView, 25, 1e-3f);
    EXPECT_TRUE(dark.IsActiveSelf());
    Pass(3);
    EXPECT_FALSE(dark.IsActiveSelf());
    EXPECT_EQ(told, 1);
}

}
