/*
 * Moves a simulated pointer, fingers and keys over a small panel and checks which objects hear of
 * it and in which order. The ear components write their object's name and the event into one
 * shared list; Heard hands the list out and empties it, so an expectation covers what happened
 * since the last call. Press, MoveTo and Release each run a frame in which the input is dealt
 * with, while input set directly needs a call of Frame after it.
 */
#include "tests/engine/ui/Fixture.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

using namespace kivo;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Lives outside the fixture, where the components can reach it, and so outlasts a test; SetUp
// empties it.
std::vector<std::string> heard;

std::vector<std::string> Heard() {
    return std::exchange(heard, {});
}

// Listens to presses but not to drags, so a drag begun on the button goes to the panel above it in
// the tree.
class ClickEar : public Component, public PointerDownHandler, public PointerUpHandler, public PointerClickHandler {
public:
    void Hear(const char* what) { heard.push_back(Name() + " " + what); }
    void OnPointerDown(PointerEvent&) override { Hear("down"); }
    void OnPointerUp(PointerEvent&) override { Hear("up"); }
    void OnPointerClick(PointerEvent&) override { Hear("click"); }
};
KIVO_COMPONENT(ClickEar)

class DragEar : public Component,
                public PotentialDragHandler,
                public BeginDragHandler,
                public DragHandler,
                public EndDragHandler {
public:
    void Hear(const char* what) { heard.push_back(Name() + " " + what); }
    void OnInitializePotentialDrag(PointerEvent&) override { Hear("potential"); }
    void OnBeginDrag(PointerEvent&) override { Hear("begin"); }
    void OnDrag(PointerEvent&) override { Hear("drag"); }
    void OnEndDrag(PointerEvent&) override { Hear("end"); }
};
KIVO_COMPONENT(DragEar)

class DropEar : public Component, public DropHandler {
public:
    void OnDrop(PointerEvent& event) override { heard.push_back(Name() + " got " + event.dragged->Name()); }
};
KIVO_COMPONENT(DropEar)

class PointerTest : public UITest {
protected:
    void SetUp() override { heard.clear(); }
    // A button inside something that can be dragged, and a place to drop on. (100, 100) is the button's middle.
    void ShowPanel() {
        // The panel covers 0 to 400 across and 0 to 200 up, the button 50 to 150 both ways, the
        // place 500 to 600 across and 0 to 100 up.
        Show(R"(<Object id="panel" anchor="bottom-left" at="0 0" size="400 200"><Image/><DragEar/>
                    <Object id="button" anchor="bottom-left" at="50 50" size="100 100"><Image/><ClickEar/></Object>
                </Object>
                <Object id="place" anchor="bottom-left" at="500 0" size="100 100"><Image/><DropEar/></Object>)");
    }
};

TEST_F(PointerTest, AClickEndsWhereItBegan) {
    ShowPanel();
    Click({100, 100});
    EXPECT_THAT(Heard(), ElementsAre("button down", "panel potential", "button up", "button click"));
    Press({100, 100});
    Input::MovePointer({104, 104}); // still below the threshold, but let go beside the button
    Release();
    Heard();
    At<RectTransform>("panel/button").SetAnchoredPosition({50, 50});
    // Begins 2 pixels inside the button's right edge at 150 and ends 2 pixels outside. Four pixels
    // are below the threshold of 10, so no drag starts; the button hears the release but gets no
    // click.
    Press({148, 100});
    MoveTo({152, 100});
    Release();
    EXPECT_THAT(Heard(), ElementsAre("button down", "panel potential", "button up"));
    Press({100, 100});
    // The pointer is still over the button, but a forced release makes no click.
    Input::ReleaseAll(); // another window takes the keyboard
    Frame();
    EXPECT_THAT(Heard(), ElementsAre("button down", "panel potential", "button up"));
}

TEST_F(PointerTest, APressThatMovesBecomesADragOfWhatIsAbove) {
    ShowPanel();
    Press({100, 100});
    MoveTo({105, 100});
    EXPECT_THAT(Heard(), ElementsAre("button down", "panel potential"));
    // Twenty pixels from the press pass the threshold. The button loses its press before the first
    // drag is told, so no click can follow.
    MoveTo({120, 100});
    EXPECT_THAT(Heard(), ElementsAre("panel begin", "button up", "panel drag"));
    MoveTo({550, 50});
    Release();
    EXPECT_THAT(Heard(), ElementsAre("panel drag", "place got panel", "panel end"));
}

TEST_F(PointerTest, FiltersWithholdClicksAndDragsOnly) {
    ShowPanel();
    // A filter that answers false withholds the event. This one refuses clicks to the button; the
    // next refuses every drag, which silences the potential drag too.
    module->OnFilterClick = [](SceneObject& object) { return object.Name() != "button"; };
    module->OnFilterDrag = [](SceneObject&) { return false; };
    Press({100, 100});
    MoveTo({102, 100});
    Release();
    EXPECT_THAT(Heard(), ElementsAre("button down", "button up"));
    Press({100, 100});
    MoveTo({300, 100});
    Release();
    EXPECT_THAT(Heard(), ElementsAre("button down", "button up"));
}

TEST_F(PointerTest, OnlyWhatIsVisibleAndWillingIsHit) {
    ShowPanel();
    const auto top = [&](Vec2 at) {
        const auto object = EventSystem::HitAt(at).object;
        return object ? object->Name() : "";
    };
    EXPECT_EQ(top({100, 100}), "button");
    EXPECT_EQ(top({700, 300}), "");
    SceneObject& panel = At<Transform>("panel").Owner();
    const auto group = At<Transform>("panel/button").Owner().AddComponent<CanvasGroup>();
    group->blocksRaycasts = false;
    EXPECT_EQ(top({100, 100}), "panel");
    group->blocksRaycasts = true;

    // The mask leaves its children the first 100 of the panel's 400 pixels, but does not cut the
    // panel itself, which is still hit at 110.
    panel.AddComponent<RectMask>()->padding = {0, 0, 300, 0}; // the right half of the button is cut off
    EXPECT_EQ(top({90, 100}), "button");
    EXPECT_EQ(top({110, 100}), "panel");
    const auto above = At<Transform>("panel/button").Owner().AddComponent<Canvas>();
    above->overrideSorting = true;
    above->sortingOrder = 5;
    // No frame runs between the hits, so the canvases are brought up to date by hand.
    Canvas::UpdateAll();
    EXPECT_EQ(top({110, 100}), "button"); // a canvas of its own leaves the mask
    root->GetComponent<Canvas>()->interactive = false;
    EXPECT_EQ(top({300, 100}), "");
}

TEST_F(PointerTest, AHandlerMayEndEverything) {
    ShowPanel();
    const auto button = At<Transform>("panel/button").Owner().AddComponent<Button>();
    // Destroys the event system and the whole tree while the click is being delivered, so the code
    // that called the handler must not touch them afterwards.
    button->OnClick(this, [&] {
        events->Owner().DestroyNow();
        root->DestroyNow();
    });
    Click({100, 100});
    EXPECT_FALSE(EventSystem::Current());
    Frame();
}

TEST_F(PointerTest, KeysMoveTheSelectionAndRepeat) {
    Show(R"(<Object id="a" at="-200 0"><Image/><Button/></Object><Object id="b"><Image/><Button/></Object>
            <Object id="c" at="200 0"><Image/><Button/></Object>)");
    int clicks = 0;
    At<Button>("c").OnClick(this, [&] { ++clicks; });
    Click({700, 250});
    Stroke(Key::Return);
    EXPECT_EQ(clicks, 1) << "keys press nothing, until a screen wants it";

    events->sendNavigationEvents = true;
    At<Button>("a").Select();
    Input::PressKey(Key::Right);
    Frame();
    EXPECT_EQ(events->Selected(), At<Button>("b").Owner().IsAlive() ? &At<Button>("b").Owner() : nullptr);
    // 30 frames of 1/64 second are about 0.47 seconds and three more make 0.52; the first repeat
    // falls between the two.
    Frame(30); // less than the delay before a held key repeats
    EXPECT_EQ(events->Selected(), &At<Button>("b").Owner());
    Frame(3);
    EXPECT_EQ(events->Selected(), &At<Button>("c").Owner());
    Stroke(Key::Return);
    EXPECT_EQ(clicks, 2);
}

TEST_F(PointerTest, EveryFingerHasItsOwnRecord) {
    ShowPanel();
    Input::MoveFinger(1, TouchPhase::Began, {100, 100});
    Frame();
    EXPECT_TRUE(EventSystem::IsPointerOverUI());
    Input::MoveFinger(2, TouchPhase::Began, {100, 60});
    Frame();
    // The second finger is still down on the same button, yet this release makes a click. The
    // cancelled finger below gets a release without one.
    Input::MoveFinger(1, TouchPhase::Ended, {100, 100});
    Frame();
    EXPECT_THAT(
        Heard(),
        ElementsAre("button down", "panel potential", "button down", "panel potential", "button up", "button click"));
    Input::MoveFinger(2, TouchPhase::Canceled, {100, 60});
    Frame();
    EXPECT_THAT(Heard(), ElementsAre("button up"));
}

}
