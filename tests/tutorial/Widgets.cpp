/*
 * Checks the hostess and the prompt box while a lesson runs, mainly when a new request arrives
 * before the last one is finished. The tests show, hide or close something at an awkward moment,
 * let time pass, and look at what is visible and which callbacks have run.
 */
#include "game/tutorial/widgets/HostessUI.h"
#include "tests/tutorial/Lesson.h"

namespace kivo {

TEST_F(LessonTest, TheHostessTurnsToHerBubble) {
    auto* hostess = Scenes::Project().Get<HostessUI>();
    // Includes inactive elements, as the hidden pose and bubble side are looked up too.
    const auto find = [&](std::string_view id) { return Below(*hostess, id, true); };
    std::string told;
    const auto tell = [&](const char* what) { return Callback<>([&told, what] { told += what; }); };

    hostess->ShowText(HostessPosition::POS_L_1, HostessState::HAPPY, "Hello", std::nullopt, tell("never "));
    // Replaces the first text before a frame has passed, so "never " must not be told.
    hostess->ShowText(HostessPosition::POS_R_2, HostessState::CHEER, "You won", "OK", tell("said "));
    Pass(0.3f);
    EXPECT_LT(find("cheering")->GetTransform().LocalScale().x, 0);
    EXPECT_FALSE(find("greeting")->IsActiveSelf());
    EXPECT_TRUE(find("left")->IsActiveSelf());
    EXPECT_FALSE(find("right")->IsActiveSelf());

    hostess->setOnOkCallback(tell("ok"));
    Tap(ScreenSpace::FromWorld(nullptr, hostess->OkButtonPosition()));
    EXPECT_EQ(told, "said "); // the lesson refuses clicks on all but its own buttons
    hostess->UI_Ok();
    // The second call must do nothing: the callback is used up by the first.
    hostess->UI_Ok();
    EXPECT_EQ(told, "said ok");
}

TEST_F(LessonTest, TheHostessStaysAwayWhenSheIsHiddenBeforeSheAppears) {
    auto* hostess = Scenes::Project().Get<HostessUI>();
    hostess->AppearSoon([&] { hostess->ShowText(HostessPosition::POS_L_1, HostessState::HAPPY, "Hello", {}); });
    // No frame has run since AppearSoon, so the pending appearance must be dropped. Otherwise she
    // would block touches.
    hostess->Hide();
    Pass(0.3f);
    EXPECT_FALSE(hostess->GetComponent<CanvasGroup>()->blocksRaycasts);
}

TEST_F(LessonTest, ABoxThatIsShownAgainWhileItClosesStays) {
    ASSERT_TRUE(PassUntil([&] { return Wanted().has_value(); }));
    const Ref<PromptBox> box = world.Find<PromptBox>();
    int closed = 0;
    box->ShowPrompt("One", {0, 0}, PromptBox::ArrowStyle::NONE, Callback<>([&] { ++closed; }));
    Pass(0.6f);
    box->OnCloseRequested();
    Pass(0.2f);
    // Asked to close again while already closing. The hint that follows must survive both
    // requests, so the box is still active a second later.
    box->OnCloseRequested();
    box->ShowHint("Two", {0, 0});
    Pass(1);
    EXPECT_TRUE(box->Owner().IsActive());
    box->HideHint();
    Pass(1);
    EXPECT_FALSE(box->Owner().IsActive());
    EXPECT_EQ(closed, 0); // the hint took its place
}

TEST_F(LessonTest, HerWordsStandInShortLines) {
    ASSERT_TRUE(PassUntil([&] { return Wanted().has_value(); }));
    const Ref<PromptBox> box = world.Find<PromptBox>();
    const auto lines = [&](const char* words) {
        box->ShowHint(words, {0, 0});
        return box->GetComponentInChildren<Text>()->GetText();
    };
    // Six words make 27 letters and spaces; the seventh would make 33 and moves down. In the
    // Hebrew text the last four words, 23 in all, form the upper line.
    EXPECT_EQ(lines("one two three four five six seven"), "one two three four five six\nseven");
    // From right to left, in display order: the last word is the first.
    EXPECT_EQ(lines("זזזזז ווווו ההההה דדדדד גגגגג בבבבב אאאאא"), "דדדדד גגגגג בבבבב אאאאא\nזזזזז ווווו ההההה");
}

}
