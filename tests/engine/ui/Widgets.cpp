/*
 * Drives buttons, toggles, sliders, scroll views, input fields and drop-downs through a simulated
 * mouse and keyboard and checks their values, texts and callbacks. Each test shows a template,
 * fetches its widgets by path and acts on them, mostly through helpers that run the frames
 * themselves. Widgets given no place stand around the window's middle at (500, 250), which is why
 * so many clicks go there.
 */
#include "tests/engine/ui/Fixture.h"

#include "engine/ui/Button.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"

using namespace kivo;
using testing::ElementsAre;

namespace {

class Counter : public Component {
public:
    // These are the names by which a template binds an event to a method, as in #row.Count.
    void Describe(Fields& f) override { f("Count", &Counter::Count)("Note", &Counter::Note); }
    void Count() { ++count; }
    void Note(bool on) { notes.push_back(on); }
    int count = 0;
    std::vector<bool> notes;
};
KIVO_COMPONENT(Counter)

class WidgetTest : public UITest {};

TEST_F(WidgetTest, ACopiedButtonCallsItsOwnParts) {
    Show(
        R"(<Object id="row" size="400 100"><Counter/><Object id="b"><Image/><Button click="#row.Count"/></Object></Object>)");
    int original = 0;
    At<Button>("row/b").OnClick(this, [&] { ++original; });
    // The template's binding has to lead to the copy's own Counter, while the listener added in
    // code stays with the original.
    const Ref<SceneObject> copy = At<Transform>("row").Owner().Clone();
    copy->Enter(&root->GetTransform());
    const auto button = copy->GetComponentInChildren<Button>();
    int heard = 0;
    button->OnClick(this, [&] { ++heard; });
    button->Press();
    // The first press reaches the listener and the bound method, the second the bound method
    // alone, hence 1 and 2 below.
    button->RemoveListeners(); // what the template bound stays
    button->Press();
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(original, 0);
    EXPECT_EQ(copy->GetComponent<Counter>()->count, 2);
    EXPECT_EQ(At<Counter>("row").count, 0);

    const auto group = copy->AddComponent<CanvasGroup>();
    // A group above the button disables it for a call of Press as well as for the mouse.
    group->SetInteractable(false);
    button->Press();
    Click({500, 250});
    EXPECT_EQ(copy->GetComponent<Counter>()->count, 2);
    EXPECT_EQ(button->State(), SelectionState::Disabled);
}

TEST_F(WidgetTest, OneToggleOfAGroupIsOn) {
    Show(R"(<Object id="tabs"><ToggleGroup/><Counter/>
              <Object id="a"><Toggle group="#tabs" changed="#tabs.Note"/></Object>
              <Object id="b"><Toggle group="#tabs" changed="#tabs.Note"/></Object></Object>)");
    Toggle &a = At<Toggle>("tabs/a"), &b = At<Toggle>("tabs/b");
    // The template switches neither on, so the group has chosen the first.
    EXPECT_TRUE(a.IsOn());
    b.SetOn(true);
    // Changes nothing and must add no note.
    b.SetOn(true);
    EXPECT_FALSE(a.IsOn());
    // Refused, since it would leave the group with none on.
    b.SetOn(false);
    EXPECT_TRUE(b.IsOn());
    // The group still switches b off, but neither change is noted.
    a.SetOnWithoutEvent(true);
    EXPECT_FALSE(b.IsOn());
    EXPECT_THAT(At<Counter>("tabs").notes, ElementsAre(true, false, true)); // a at the start; then a off, b on
}

TEST_F(WidgetTest, SliderFollowsTheHandle) {
    Show(R"(<Object id="s" anchor="bottom-left" at="100 100" size="200 40"><Image/>
              <Slider minimum="0" maximum="10" wholeNumbers="true" handle="#h"/>
              <Object id="h" size="20 40"><Image/></Object></Object>)");
    std::vector<float> values;
    At<Slider>("s").OnChanged(this, [&](float value) { values.push_back(value); });
    // The slider reaches from 100 to 300, so the press alone gives 5. 243 is a little past seven
    // tenths and becomes 7; the last point is far outside and is held at 10.
    Press({200, 120});
    MoveTo({243, 120});
    MoveTo({900, 300});
    Release();
    EXPECT_THAT(values, ElementsAre(5, 7, 10));
}

class ScrollTest : public UITest {
protected:
    // 200 high, over 1000 of content; the top is shown.
    void ShowList(const char* options = "") {
        Show(std::string(R"(<Object id="list" anchor="bottom-left" at="0 0" size="300 200"><Image/><RectMask/>
                <ScrollView content="#content" horizontal="false" )") +
             options + R"(/>
                <Object id="content" anchor="stretch-top" at="0 0" size="0 1000"><Image plain="true"/>
                  <Object id="b" anchor="top" at="0 -50" size="100 50"><Image/><Button/></Object></Object></Object>)");
        view = &At<ScrollView>("list");
        content = &At<RectTransform>("list/content");
    }
    // Grows as the content moves up: 0 shows the top, and 1000 - 200 = 800 the bottom.
    float Place() const { return content->AnchoredPosition().y; }
    Ref<ScrollView> view;
    Ref<RectTransform> content;
};

TEST_F(ScrollTest, LetGoItCoastsAndComesToRest) {
    ShowList();
    EXPECT_FLOAT_EQ(view->VerticalNormalizedPosition(), 1);
    Press({150, 100});
    float finger = 100;
    for (int i = 0; i < 20; ++i)
        MoveTo({150, finger += 10}); // 640 units a second
    EXPECT_NEAR(Place(), 190, 1);    // the way after the threshold
    Release();
    EXPECT_NEAR(view->Velocity().y, 640, 60);
    const float left = Place();
    Frame(64);
    EXPECT_GT(Place(), left + 200);
    // Five more seconds, after which the speed must be exactly zero and the place must not creep.
    Frame(64 * 5);
    EXPECT_EQ(view->Velocity(), Vec2(0));
    const float rest = Place();
    Frame(10);
    EXPECT_EQ(Place(), rest);

    view->SetVelocity({0, 500});
    // Press runs a frame, in which a speed of 500 would have moved the content by almost 8 units.
    Press({150, 100}); // a finger stops it
    EXPECT_EQ(Place(), rest);
    Release();
}

TEST_F(ScrollTest, PulledTooFarItGivesWayAndComesBack) {
    ShowList();
    Press({150, 150});
    // These 11 pixels only pass the threshold and start the drag; the next 100 pull the content
    // beyond its top.
    MoveTo({150, 139});
    MoveTo({150, 39});
    EXPECT_LT(Place(), -30);
    EXPECT_GT(Place(), -60); // a part of the finger's way
    Release();
    Frame(128);
    EXPECT_NEAR(Place(), 0, 0.01f);

    view->movement = ScrollMovement::Clamped;
    Press({150, 150});
    MoveTo({150, 39});
    MoveTo({150, 20});
    EXPECT_EQ(Place(), 0);
    Release();
}

TEST_F(ScrollTest, CodeMayMoveTheContentUnderAFinger) {
    ShowList();
    Press({150, 100});
    MoveTo({150, 111});
    MoveTo({150, 121});
    EXPECT_FLOAT_EQ(Place(), 10);
    // Moves the content by 400 in the middle of a drag. The next 10 pixels count from the new
    // place; taken as movement, the jump within one frame would mean 400 × 64 = 25600 units a
    // second.
    content->SetAnchoredPosition({0, 410});
    MoveTo({150, 131});
    EXPECT_FLOAT_EQ(Place(), 420);
    EXPECT_LT(view->Velocity().y, 1000); // the jump was no movement of the finger
    Release();

    // 1 is the top and 0 the bottom, so 0.25 puts three quarters of the 800 above: 600.
    view->SetVerticalNormalizedPosition(0.25f);
    EXPECT_FLOAT_EQ(Place(), 600);
    EXPECT_FLOAT_EQ(view->VerticalNormalizedPosition(), 0.25f);
    view->SetEnabled(false);
    Frame(10);
    EXPECT_FLOAT_EQ(Place(), 600);
}

class InputFieldTest : public UITest {
protected:
    void ShowField(const std::string& options) {
        Show("<Object id='f' size='300 50'><Image/><InputField label='#t' " + options +
             "/><Object id='t' anchor='stretch'><Text align='MiddleLeft' wrap='false'/></Object></Object>");
        field = &At<InputField>("f");
        Click({500, 250});
    }
    void Type(const char* text) {
        Input::Type(text);
        Frame(2);
    }
    Ref<InputField> field;
};

TEST_F(InputFieldTest, KeepsToItsKindAndLimit) {
    // The emoji counts as two units, so a limit of 2 leaves no room for it after the letter. The
    // numbers keep a minus sign at the front and one decimal point, the pin turns its digits into
    // Latin ones where an ordinary field keeps them, and the address drops the space and the
    // second at sign. In a single line the break between words becomes one space and the one at
    // the end vanishes.
    const struct {
        const char *options, *typed, *text;
    } cases[] = {
        {"characterLimit='3'", "a😀b", "a😀"}, // counted in UTF-16 units, never half a character
        {"characterLimit='2'", "a😀", "a"},
        {"contentKind='WholeNumber'", "-1-2.x3\n", "-123"},
        {"contentKind='DecimalNumber'", "1.5.2", "1.52"},
        {"contentKind='Pin'", "٠١٩۰۴", "01904"},
        {"", "٠١٩", "٠١٩"},
        {"contentKind='EmailAddress'", "a b@c.d@", "ab@c.d"},
        {"", "two\r\nlines\r\n", "two lines"},
        {"lineKind='MultiLineNewline'", "two\nlines", "two\nlines"},
    };
    for (const auto& each : cases) {
        ShowField(each.options);
        Type(each.typed);
        EXPECT_EQ(field->GetText(), each.text) << each.options;
        root->DestroyNow();
    }
}

TEST_F(InputFieldTest, EditsLikeAnyOther) {
    ShowField("");
    std::vector<std::string> ends;
    field->OnEndEdit(this, [&](const std::string& text) { ends.push_back(text); });
    Type("one tw");
    // The caret steps back over the w, Backspace removes the t and the capital takes its place.
    Stroke(Key::Left);
    Stroke(Key::Backspace);
    Type("T");
    EXPECT_EQ(field->GetText(), "one Tw");
    Input::PressKey(Key::LeftControl);
    Stroke(Key::A);
    Stroke(static_cast<Key>('x'));
    EXPECT_EQ(field->GetText(), "");
    EXPECT_EQ(Input::Clipboard(), "one Tw");
    // Two pastes give "one Twone Tw"; a word back is before the last Tw, so Delete takes its T.
    Stroke(static_cast<Key>('v'));
    Stroke(static_cast<Key>('v'));
    Stroke(Key::Left); // a word back
    Input::ReleaseKey(Key::LeftControl);
    Frame();
    Stroke(Key::Delete);
    EXPECT_EQ(field->GetText(), "one Twone w");
    // Return, Escape and a click elsewhere each end an edit and report the text, hence three equal
    // entries.
    Stroke(Key::Return);
    EXPECT_FALSE(field->IsFocused());
    Click({500, 250});
    Type("!");
    Stroke(Key::Escape); // takes back what was written since
    Click({500, 250});
    Click({10, 10});
    EXPECT_THAT(ends, ElementsAre("one Twone w", "one Twone w", "one Twone w"));

    Click({500, 250});
    // Text set by code during an edit becomes what Escape returns to.
    field->SetText("by the program");
    Type("!");
    Stroke(Key::Escape);
    EXPECT_EQ(field->GetText(), "by the program");
}

TEST_F(InputFieldTest, WritesFromRightToLeft) {
    ShowField("");
    Type("שלום ab");
    EXPECT_EQ(At<Text>("f/t").GetText(), "ab םולש") << "as it is read";
    Click({640, 250}); // its beginning
    Type("א");
    // Left goes forward in Hebrew, past the word's former first letter, so the next letter becomes
    // the third.
    Stroke(Key::Left);
    Type("ב");
    EXPECT_EQ(field->GetText(), "אשבלום ab");
    Click({10, 10});   // else the next is a double click
    Click({352, 250}); // before the Latin letters
    Type("x");
    EXPECT_EQ(field->GetText(), "אשבלום xab");
}

// Three lines of the text are in sight.
TEST_F(InputFieldTest, SeveralLinesFollowTheCaret) {
    // Once for each direction of writing; the Hebrew letter takes two bytes, which the positions
    // below allow for.
    for (const std::string letter : {"a", "ש"}) {
        Show("<Object id='f' size='300 100'><Image/><InputField label='#t' lineKind='MultiLineNewline'/>"
             "<Object id='t' anchor='stretch'><Text fontSize='24' align='UpperLeft'/></Object></Object>");
        field = &At<InputField>("f");
        Text& label = At<Text>("f/t");
        const float line = TextLayout::Measure(letter, label.GetStyle(), 0).y;
        // The label is shifted up as the text scrolls, so this tells how many lines are hidden
        // above.
        const auto first = [&] { return label.GetRect().AnchoredPosition().y / line; }; // of the lines in sight
        const auto write = [&](int lines) {
            std::string text;
            for (int i = 0; i < lines; ++i)
                text += (i ? "\n" : "") + letter;
            return text;
        };
        Click({500, 250});
        Type(write(8).c_str());
        EXPECT_NEAR(first(), 5, 0.3f);
        // From the eighth line the caret climbs to the fourth, which becomes the first in sight
        // with three above it.
        for (int i = 0; i < 4; ++i)
            Stroke(Key::Up);
        EXPECT_NEAR(first(), 3, 0.1f);
        Type("x");
        Click({500, 250 - line}); // right of the last line in sight
        Type("y");
        std::string text = write(8);
        text.insert(4 * (letter.size() + 1) - 1, "x");
        // On the sixth line, counting the x already put in. For the Latin letter 6 × 2 = 12 is
        // after it; for the Hebrew one 6 × 3 - 2 = 16 is before it, since its line begins on the
        // right.
        text.insert(6 * (letter.size() + 1) - (letter == "a" ? 0 : letter.size()), "y");
        EXPECT_EQ(field->GetText(), text);
        Input::PressKey(Key::LeftControl);
        Stroke(Key::A);
        Input::ReleaseKey(Key::LeftControl);
        Stroke(Key::Delete);
        EXPECT_EQ(first(), 0);
        field->SetText(write(5));
        Frame();
        EXPECT_NEAR(first(), 2, 0.3f);
        // Removes four letters and four breaks, which leaves one line.
        for (int i = 0; i < 2 * 4; ++i)
            Stroke(Key::Backspace);
        EXPECT_EQ(first(), 0) << "nothing stays hidden above";
        root->DestroyNow();
    }
}

TEST_F(InputFieldTest, ADoubleClickSelectsEverything) {
    ShowField("text='draft'");
    // ShowField has clicked already; a second has to pass, so that its click does not count with
    // the next.
    Frame(64);
    Click({500, 250});
    Click({500, 250});
    Frame(64);
    Click({640, 250}); // at its end, and much later: nothing is selected
    Type("s");
    EXPECT_EQ(field->GetText(), "drafts");
    Frame(64);
    Click({500, 250});
    Click({500, 250});
    Type("new");
    EXPECT_EQ(field->GetText(), "new");
}

TEST_F(WidgetTest, DropDownOpensAListOfItsOptions) {
    // The list hangs from the lower edge at 300 and is 120 high, so its rows of 40 start at 260,
    // 220 and 180; a click at 200 meets the third, index 2.
    Show(R"(<Object id="d" anchor="bottom-left" at="100 300" size="200 40"><Image/>
              <DropDown options="red green blue" caption="#c" list="#l" item="#i"/>
              <Object id="c"><Text/></Object>
              <Object id="l" anchor="stretch-bottom" pivot="0.5 1" at="0 0" size="0 120"><VerticalLayout/>
                <Object id="i" size="200 40"><Image/><Toggle/><Object><Text/></Object></Object></Object></Object>)");
    DropDown& down = At<DropDown>("d");
    int chosen = -1;
    down.OnChanged(this, [&](int index) { chosen = index; });
    Click({150, 320});
    ASSERT_TRUE(down.IsOpen());
    Frame();
    Click({900, 20}); // beside the list
    EXPECT_FALSE(down.IsOpen());
    Click({150, 320});
    Frame();
    Click({150, 200}); // the third row below the drop-down
    EXPECT_EQ(chosen, 2);
    EXPECT_EQ(At<Text>("d/c").GetText(), "blue");
    EXPECT_FALSE(down.IsOpen());
}

}
