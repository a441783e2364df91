/*
 * Puts questions to the player as dialogs, phone sheets and tooltips and checks that one answer
 * runs one action. The tests open something, run frames so that it can come in, answer it by
 * button, pointer or Escape key, and run frames again so that it can go. Answers made with Tell
 * arrive as labels in told, in the order in which they ran, while the phone's answers are button
 * numbers.
 */
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/phone/PhoneSheet.h"
#include "game/ui/tooltips/TooltipManager.h"
#include "game/ui/tooltips/TooltipWithOptionsManager.h"
#include "tests/ui/Fixture.h"

namespace kivo {

using testing::ElementsAre;

class QuestionTest : public DialogTest {
protected:
    // Looks through switched-off buttons too, as MustBeAnswered asks for one that is inactive. An
    // unknown id throws, so the test ends there instead of going on without a button.
    Button& Inside(const Component& dialog, std::string_view id) {
        for (const Ref<Button>& button : dialog.GetComponentsInChildren<Button>(true))
            if (button->Owner().Id() == id)
                return *button;
        throw std::out_of_range(std::string(id));
    }
};

TEST_F(QuestionTest, OneAnswerCounts) {
    const auto question = manager->CreateDialog<ConfirmationDialog>();
    question->Set("Title", "Text", Tell("no"), "No", Tell("yes"), "Yes", true, Tell("cancelled"));
    Frame(20);
    Inside(*question, "right").Press();
    Inside(*question, "right").Press(); // a double tap
    // No frame runs between the presses and this key, so all three reach the question before it
    // can go. The first has used up the answer.
    Stroke(Key::Escape);
    Frame(20);
    EXPECT_THAT(told, ElementsAre("yes"));
    ExpectNothingLeft();
}

TEST_F(QuestionTest, MustBeAnswered) {
    const auto question = manager->CreateDialog<ConfirmationDialog>();
    question->CloseDialogOnLeftButtonClick = false;
    // With false the question can't be cancelled, so the key and the click leave told empty. As
    // CloseDialogOnLeftButtonClick is off too, "OK" runs its action and the question still stands.
    question->Set("Title", "Text", Tell("ok"), "OK", false, Tell("cancelled"));
    Frame(20);
    Stroke(Key::Escape);
    Click({5, 5}); // beside the panel
    Frame(20);
    EXPECT_TRUE(question);
    EXPECT_TRUE(told.empty());
    EXPECT_FALSE(Inside(*question, "right").Owner().IsActive());
    Inside(*question, "left").Press();
    Frame(20);
    EXPECT_TRUE(question);
    EXPECT_THAT(told, ElementsAre("ok"));
}

TEST_F(QuestionTest, ThePhoneTakesTheBackKeyBeforeTheGame) {
    PhoneSheet phone;
    phone.Inject(project);
    const Ref<IDialog> below = Open();
    Frame(20);
    // Choices count from 0, so -1 means no answer yet; the back key gives 1, "Don't allow".
    int answer = -1;
    phone.Ask({"Permission", "May it?", {"Allow", "Don't allow"}}, Callback<int>([&](int choice) { answer = choice; }));
    Frame();
    Stroke(Key::Escape);
    Frame(20);
    EXPECT_EQ(answer, 1);
    ASSERT_TRUE(below);
    Stroke(Key::Escape);
    Frame(20);
    EXPECT_FALSE(below);
}

TEST_F(QuestionTest, ASecondClickDoesNotAnswerThePhone) {
    Time::UseManualClock();
    PhoneSheet phone;
    phone.Inject(project);
    int answer = -1, below = -1;
    phone.Ask({"Store", "Charges", {"Buy", "Cancel"}}, Callback<int>([&](int choice) { below = choice; }));
    Time::Advance(1);
    Frame(2);
    phone.Ask({"Store", "Coins", {"Buy", "Cancel"}}, Callback<int>([&](int choice) { answer = choice; }));
    Frame(2);
    const auto buttons = world.FindAll<Button>();
    const auto buy = std::ranges::find(buttons, "Buy", [](const Ref<Button>& button) { return button->Name(); });
    ASSERT_NE(buy, buttons.end());
    // Measured anew for each click, as the sheet may still be moving. Corners 0 and 2 lie opposite
    // each other, so half their sum is the centre.
    const auto middle = [&] {
        const auto corners = (*buy)->GetRect().WorldCorners();
        return (Vec2(corners[0]) + Vec2(corners[2])) / 2.0f;
    };
    // Frames have run, but the clock hasn't moved since Ask, so the sheet is too new to take a
    // click.
    Click(middle());
    EXPECT_EQ(answer, -1);
    Press(middle());
    Time::Advance(1);
    Frame(2);
    Release(); // it stands by now, but wasn't there when the button went down
    EXPECT_EQ(answer, -1);
    const Vec2 place = middle(); // both sheets have their button there
    Click(place);
    EXPECT_EQ(answer, 0);
    // The answer has uncovered the first sheet, and a hasty second click would buy there too. It
    // counts again once the clock has moved on.
    Click(place);
    EXPECT_EQ(below, -1);
    Time::Advance(1);
    Frame(2);
    Click(place);
    EXPECT_EQ(below, 0);
    Time::UseRealClock();
}

TEST_F(QuestionTest, CanBeCancelledBesideThePanel) {
    const auto question = manager->CreateDialog<ConfirmationDialog>();
    question->Set("Title", "Text", Tell("ok"), "OK", true, Tell("cancelled"));
    Frame(20);
    Click({5, 5});
    Frame(20);
    EXPECT_THAT(told, ElementsAre("cancelled"));
    ExpectNothingLeft();
}

TEST_F(QuestionTest, FixedQuestionsRunExactlyOneAction) {
    for (const bool answered : {true, false}) {
        told.clear();
        const auto question = manager->CreateDialog<ConfirmationDialogSimple>("UI/FacebookLogOutWarningDialog");
        question->Set(Tell("left"), Tell("right"), Tell("closed"));
        Frame(20);
        if (answered)
            Inside(*question, "right").Press();
        else
            Stroke(Key::Escape);
        Frame(20);
        EXPECT_THAT(told, ElementsAre(answered ? "right" : "closed"));
    }
}

TEST_F(QuestionTest, TooltipsStayOnTheScreenAndGo) {
    const Ref<TooltipManager> tooltips = scene.Get<TooltipManager>();
    // On a screen of 1000 by 500 a margin of 4 is kept: at (0, 0) the box is pushed in to 4, at
    // (1000, 500) back to 996 and 496. No frame runs before measuring, so DisplayTooltip has to
    // place it at once.
    for (const Vec2 at : {Vec2(0, 0), Vec2(1000, 500), Vec2(500, 250)}) {
        tooltips->DisplayTooltip(at, "A few words about a thing", true);
        const Ref<Tooltip> tooltip = world.Find<Tooltip>();
        const auto corners = tooltip->tooltipRoot->WorldCorners();
        EXPECT_GE(corners[0].x, 4);
        EXPECT_GE(corners[0].y, 4);
        EXPECT_LE(corners[2].x, 996);
        EXPECT_LE(corners[2].y, 496);
        EXPECT_GT(corners[2].x - corners[0].x, 100); // its box knows its text already
    }
    Frame(64);
    Click({500, 250});
    ExpectNothingLeft();
    tooltips->DisplayTooltip({500, 250}, "Goes by itself", true);
    Frame(200);
    ExpectNothingLeft();
}

TEST_F(QuestionTest, OneOptionIsDoneOnce) {
    const Ref<TooltipWithOptionsManager> tooltips = scene.Get<TooltipWithOptionsManager>();
    using Color = OptionButtonItem::ButtonColor;
    tooltips->DisplayTooltip({500, 250}, {{Color::Green, Tell("visit"), "Visit"}, {Color::Red, Tell("kick"), "Kick"}},
                             "", true);
    Frame(20);
    std::vector<Ref<OptionButtonItem>> items = world.FindAll<OptionButtonItem>();
    ASSERT_EQ(items.size(), 2u);
    // The items come in the order of the options, so 1 is "Kick".
    const Ref<Button> kick = items[1]->GetComponentInChildren<Button>();
    kick->Press();
    kick->Press();
    Frame(20);
    EXPECT_THAT(told, ElementsAre("kick"));
    ExpectNothingLeft();

    const Ref<IDialog> below = Open();
    Frame(20);
    tooltips->DisplayTooltip({500, 250}, {{Color::Green, Tell("visit"), "Visit"}}, "", true);
    Frame(20);
    Stroke(Key::Escape); // it is the options that go
    Frame(20);
    EXPECT_FALSE(world.Find<TooltipWithOptions>());
    EXPECT_TRUE(below);
}

}
