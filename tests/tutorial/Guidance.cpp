/*
 * Checks the lesson's guidance on a page of its own instead of during a game. LessonTest has
 * already started a lesson when the fixture's constructor runs, so it ends that one and loads the
 * page. The tests then let simulated time run with Pass and read back what the widgets show:
 * captions, sprites, alphas, or the place that Wanted reports.
 */
#include "game/tutorial/engine/TutorialStateCleaner.h"
#include "game/tutorial/widgets/TutorialProgressBar.h"
#include "game/tutorial/widgets/TutorialTintController.h"
#include "tests/play/catalogue/pages/TutorialShowroom.h"
#include "tests/tutorial/Lesson.h"

namespace kivo {

// Everything that a lesson can show, as its page shows it.
struct GuidanceTest : LessonTest {
    GuidanceTest() {
        // Must come before the load: a lesson's steps live in the project and would go on in the
        // next scene.
        Scenes::Project().Get<TutorialStateCleaner>()->BreakOff();
        Scenes::Load("Guidance");
        Pass(0.1f);
    }
    std::string Caption() { return world.Find<TutorialShowroom>()->Caption(); }
};

TEST_F(GuidanceTest, EverythingThatCanBeShownIsShownOneAfterTheOther) {
    const int problems = Log::Problems();
    std::vector<std::string> seen{Caption()};
    // Ends when the first caption comes round again. The size check is needed because front and
    // back are the same entry at the start.
    for (float gone = 0; gone < 120 && (seen.size() < 2 || seen.back() != seen.front()); gone += 0.1f) {
        Pass(0.1f);
        if (Caption() != seen.back())
            seen.push_back(Caption());
        if (const auto open = Scenes::Current()->Get<DialogManager>()->ActiveDialogs(); !open.empty())
            open.back()->CloseDialog();
        else if (const auto wanted = Wanted(); wanted && (seen.back() == "Question" || seen.back() == "Prompt"))
            Tap(wanted->first);
    }
    seen.pop_back(); // it begins anew
    EXPECT_EQ(seen, TutorialShowroom::Names());
    EXPECT_EQ(Log::Problems(), problems) << log;
}

TEST_F(GuidanceTest, TheBarShowsWhatIsDoneAndWhatIsStillToCome) {
    const Ref<TutorialProgressBar> bar = Scenes::Current()->Get<TutorialProgressBar>();
    const auto items = [&] {
        std::string colors;
        for (const Ref<Image>& image : bar->GetComponentsInChildren<Image>())
            for (const auto& [sprite, letter] : {std::pair("Green", 'd'), {"Gold", 'c'}, {"Grey", '-'}})
                if (image->GetSprite()->Name().ends_with(sprite))
                    colors += letter;
        return colors;
    };
    EXPECT_EQ(items(), "--------");
    // Stages count from zero: with 2, two are done, the third is current and five are to come. 70
    // lies beyond the eight items, so all are done and none is current.
    bar->SetStage(2, "Deadwood");
    EXPECT_EQ(items(), "ddc-----");
    bar->SetStage(70, "All");
    EXPECT_EQ(items(), "dddddddd");
}

TEST_F(GuidanceTest, ATintLeavesBrightWhatItIsNamedAfter) {
    const Ref<TutorialTintController> tint = Scenes::Current()->Get<TutorialTintController>();
    // Half a second lets the alphas settle. The pair is board, then table; 1 is dark and 0 bright.
    const auto darkness = [&](TutorialTintMode mode) {
        tint->SetTintMode(mode);
        Pass(0.5f);
        std::map<std::string, float> layers;
        for (const Ref<CanvasGroup>& layer : tint->GetComponentsInChildren<CanvasGroup>())
            layers[layer->Owner().Id()] = layer->alpha;
        return std::pair(layers["board"], layers["table"]);
    };
    EXPECT_EQ(darkness(TutorialTintMode::FOCUS_TABLE), std::pair(1.0f, 0.0f));
    EXPECT_EQ(darkness(static_cast<TutorialTintMode>(9)), std::pair(1.0f, 0.0f)); // there is none
    EXPECT_EQ(darkness(TutorialTintMode::FOCUS_BOARD_READY), std::pair(0.0f, 1.0f));
    EXPECT_EQ(darkness(TutorialTintMode::FOCUS_ALL), std::pair(0.0f, 0.0f));
}

// Whoever knows what to press isn't shown again.
TEST_F(GuidanceTest, TheHandTapsAButtonUntilItWasPressed) {
    // With the showroom off and its steps ended, a hand that appears below comes from the new
    // button.
    world.Find<TutorialShowroom>()->SetEnabled(false);
    Scenes::Project().Get<TutorialStateCleaner>()->BreakOff();
    const Ref<SceneObject> button = Scenes::Current()->Instantiate(
        Templates::Parse(R"(<Object layer="UI"><Canvas sortingOrder="300"/><Object size="200 100">
            <Image plain="true"/><Button/><TutorialHandClickAnimator/></Object></Object>)",
                         "a button"));
    const Vec2 middle(static_cast<float>(Screen::Width()) / 2, static_cast<float>(Screen::Height()) / 2);
    Pass(1.4f);
    EXPECT_FALSE(Wanted());
    Pass(0.2f);
    ASSERT_TRUE(Wanted());
    EXPECT_EQ(Wanted()->first, middle);

    Tap(middle);
    EXPECT_FALSE(Wanted());
    // Being switched off and on must not make it forget the press. The 2 seconds are longer than
    // the 1.6 that brought the hand the first time.
    button->SetActive(false);
    button->SetActive(true);
    Pass(2);
    EXPECT_FALSE(Wanted());
}

}
