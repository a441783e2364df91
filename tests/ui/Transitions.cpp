/*
 * Runs scene changes under each kind of cover and checks that loading waits until the screen is
 * covered, happens once and leaves no objects behind.
 */
#include "engine/core/Scenes.h"
#include "game/ui/transitions/SceneTransition.h"
#include "tests/ui/Fixture.h"

namespace kivo {

using TransitionTest = DialogTest;

TEST_F(TransitionTest, EveryKindCoversLoadsOnceAndLeavesNothing) {
    using Effect = std::unique_ptr<TransitionBase>;
    using Iris = SceneTransition::GameTransitionType;
    // Functions rather than finished effects, because each change needs new ones, one to cover and
    // one to uncover.
    Effect (*const kinds[])(FadeType) = {
        [](FadeType way) -> Effect {
            return std::make_unique<SceneTransition::CanvasColorTransitionType>(way, Color(0, 0, 0, 1), 0.15f);
        },
        [](FadeType way) -> Effect { return std::make_unique<SceneTransition::FadeTransitionType>(way, 0.15f); },
        [](FadeType way) -> Effect { return std::make_unique<Iris>(way, Iris::waitingCanvas); },
    };
    Frame();
    SceneTransition::IntroFadeOut({}, 0, {}); // brings up what lasts: the host of delayed calls
    Frame(10);
    // Taken anew so that the lasting host isn't counted as a leftover by ExpectNothingLeft.
    emptyScene = Standing();

    for (const auto kind : kinds) {
        int loads = 0;
        const auto load = [&](const Callback<>& onLoaded) {
            ++loads;
            onLoaded();
        };
        // The second request comes while the first is running and must not load again.
        for (int impatient = 0; impatient < 2; ++impatient)
            SceneTransition::LoadSceneCustom(
                load, [=] { return kind(FadeType::IN); }, [=] { return kind(FadeType::OUT); });
        Frame(8);
        EXPECT_EQ(loads, 0) << "the screen isn't covered yet";
        Frame(80);
        EXPECT_EQ(loads, 1);
        ExpectNothingLeft();
    }
}

}
