/*
 * Checks small interface and camera parts one by one: countdowns, tabs, pages, gestures, springs,
 * notches, layouts and cameras. A test builds objects from markup, changes an input such as
 * pointer, size, time or device state, runs frames and compares the result with numbers worked out
 * by hand. Most of these numbers rest on a screen of 1000 by 500. Device and Screen are shared by
 * all tests, so those that set an orientation, insets or acceleration put them back at the end.
 */
#include "engine/phone/Device.h"
#include "game/ui/cameras/CameraFitting.h"
#include "game/ui/cameras/TiltParallax.h"
#include "game/ui/input/Gestures.h"
#include "game/ui/input/SpringDrags.h"
#include "game/ui/layout/Fitters.h"
#include "game/ui/layout/SafeArea.h"
#include "game/ui/lists/UIPagination.h"
#include "game/ui/text/Countdowns.h"
#include "game/ui/widgets/Tabs.h"
#include "tests/engine/ui/Fixture.h"

namespace kivo {

class WidgetTest : public UITest {};

TEST_F(WidgetTest, CountdownsTellHoursOrDaysAndStopAtZero) {
    Show("<Object id='hours'><Text/><DateTimeTimer timeLeftText='#hours'/></Object>"
         "<Object id='days'><Text/><DateTimeTimer_Above1dayDH_Under1dayHMS timeLeftText='#days'/></Object>");
    // 123.5 hours are 5 days and 3.5 hours, so one timer shows "05d 03h" and the other 27, which
    // is 24 + 3. Below a day both show hours, and a time in the past stays at zero. The half hours
    // keep the hour from changing while the test runs, and only the beginning is compared because
    // the seconds go on.
    for (const auto& [left, hours, days] : {std::tuple(123.5, "27:", "05d 03h"),
                                            {26.5, "26:", "01d 02h"},
                                            {23.5, "23:", "23:"},
                                            {-1.0, "00:00:00", "00:00:00"}}) {
        At<DateTimeTimer>("hours").SetDateTime(DateTime::UtcNow().AddHours(left));
        At<DateTimeTimer_Above1dayDH_Under1dayHMS>("days").SetDateTime(DateTime::UtcNow().AddHours(left));
        Frame(2);
        EXPECT_TRUE(At<Text>("hours").GetText().starts_with(hours)) << left;
        EXPECT_TRUE(At<Text>("days").GetText().starts_with(days)) << left;
    }
}

TEST_F(WidgetTest, TabsShowOnePageEach) {
    Show("<Object id='tabs' size='1000 500'><TabsUi tabs='#a #b' darkenUnselectedTabs='true'/>"
         "<Object id='a' anchor='bottom-left' size='100 100'><Image/><Button/><TabUiItem Button='#a' "
         "Page='#pageA'/></Object>"
         "<Object id='b' anchor='bottom-left' at='100 0' size='100 100'><Image/><Button/><TabUiItem Button='#b' "
         "Page='#pageB'/></Object>"
         "<Object id='c' anchor='bottom-left' at='200 0' size='100 100'><Image/><Button/></Object>"
         "<Object id='pageA' size='9 9'/><Object id='pageB' size='9 9'/><Object id='pageC' size='9 9'/></Object>");
    auto& tabs = At<TabsUi>("tabs");
    const auto shown = [&] {
        std::string pages;
        for (const char* page : {"pageA", "pageB", "pageC"})
            if (root->GetTransform().FindChild(std::string("tabs/") + page)->Owner().IsActive())
                pages += page;
        return pages;
    };
    // The first tab is chosen at the start, which hides pageB. No tab knows pageC yet, so it stays
    // on until AddDynamically takes it over.
    EXPECT_EQ(shown(), "pageApageC");
    tabs.AddDynamically(&At<Button>("tabs/c"), &At<Transform>("tabs/pageC"));
    Frame(2);
    EXPECT_EQ(shown(), "pageA");
    Click({250, 50});
    EXPECT_EQ(shown(), "pageC");
    // The tabs behind the removed one move up: "c" goes from 2 to 1 and stays selected, and "b",
    // now 0, must still open its own page.
    tabs.DisableTab(0); // the others keep what they do
    EXPECT_EQ(tabs.TabsCount(), 2);
    EXPECT_EQ(tabs.SelectedIndex(), 1);
    Click({150, 50});
    EXPECT_EQ(shown(), "pageB");
    EXPECT_EQ(root->GetTransform().FindChild("tabs/b")->ChildCount(), 1) << "the tinted copy, switched off";
}

TEST_F(WidgetTest, PagesSlideOneAtATime) {
    Show("<Object id='pages' size='400 200'><Image/><UIPagination/><UITouchPageSwitch/>"
         "<Object id='one'><UIPage pageName='first'/></Object><Object id='two'><UIPage pageName='second'/></Object>"
         "<Object id='three'><UIPage/></Object></Object>");
    auto& pages = At<UIPagination>("pages");
    int changes = 0;
    pages.OnPageChange.Subscribe(&pages, [&] { ++changes; });
    // Going back from the first page leads round to the last, which is 2 as pages count from 0.
    pages.SwitchToPrevious();
    EXPECT_FALSE(pages.SwitchTo("second", UIPagination::Transition::NONE)) << "one is on its way";
    Frame(80);
    EXPECT_EQ(pages.CurrentIndex(), 2);
    EXPECT_EQ(At<RectTransform>("pages/three").AnchoredPosition(), Vec2(0));
    EXPECT_FALSE(At<RectTransform>("pages/one").Owner().IsActive());
    EXPECT_TRUE(pages.SwitchTo("second", UIPagination::Transition::NONE));
    // Page 1 is the one shown and 3 doesn't exist, so both are refused and not counted as changes.
    EXPECT_FALSE(pages.SwitchTo(1, UIPagination::Transition::FORWARD));
    EXPECT_FALSE(pages.SwitchTo(3, UIPagination::Transition::FORWARD));

    Press({500, 250});
    for (int x = 500; x >= 300; x -= 20) // one drag, one page
        MoveTo({static_cast<float>(x), 250});
    Release();
    Frame(80);
    EXPECT_EQ(pages.CurrentIndex(), 2);
    // The step back, the jump to "second" and the drag make three; the refused requests add none.
    EXPECT_EQ(changes, 3);

    At<RectTransform>("pages").SetSizeDelta({300, 250}); // the window changed
    Frame();
    EXPECT_EQ(At<RectTransform>("pages/three").GetRect().size, Vec2(300, 250));
}

TEST_F(WidgetTest, GesturesAreTold) {
    Show("<Object id='swipe' size='1000 500'><Image/><SwipeDetector/></Object>");
    auto& swipe = At<SwipeDetector>("swipe");
    int left = 0, right = 0;
    swipe.OnLeftSwipe.Subscribe(&swipe, [&] { ++left; });
    swipe.OnRightSwipe.Subscribe(&swipe, [&] { ++right; });
    // Press and start of the drag share x = 500, so the length is the same from either: 551 gives
    // 51 and counts, 549 gives 49 and doesn't. The frames in between decide how slow the stroke
    // is.
    const auto stroke = [&](float to, int frames) {
        Press({500, 250});
        MoveTo({500, 270}); // the drag begins here
        Frame(frames);
        Input::MovePointer({to, 270});
        Release();
    };
    stroke(551, 2);
    stroke(549, 2); // too short
    stroke(300, 2);
    stroke(300, 40); // too slow
    EXPECT_EQ(std::pair(left, right), std::pair(1, 1));
}

TEST_F(WidgetTest, AStretchedSpringTakesTheClickAndGivesItBack) {
    Show("<Object id='thing'><Image/><Button/><SimpleSpring/><DisableClickOnDrag Treshold='50'/></Object>");
    auto& button = At<Button>("thing");
    // An active spring would pull the button back while its place is being set by hand.
    At<SimpleSpring>("thing").SetSpringActive(false);
    const auto isUsableAt = [&](float x) {
        button.GetTransform().SetLocalPosition({x, 0, 0});
        Frame(3);
        return button.IsInteractable();
    };
    EXPECT_FALSE(isUsableAt(60));
    EXPECT_TRUE(isUsableAt(10));
    // What was switched off elsewhere must stay off when the spring is back within 50; just the
    // part's own lock may be undone.
    button.SetInteractable(false); // somebody else's doing
    EXPECT_FALSE(isUsableAt(60));
    EXPECT_FALSE(isUsableAt(10));
}

TEST_F(WidgetTest, ANotchIsCutOffOnItsSide) {
    // Insets are in pixels and anchors are shares of the screen: 100 of 1000 on the left gives
    // 0.1, and 50 of 500 at the top gives 1 - 0.1 = 0.9. With both set, the left notch is also cut
    // off on the right, at 0.9.
    const struct {
        ScreenOrientation held;
        Vec4 insets; // left, bottom, right, top
        bool both;
        Vec4 anchors; // lower left, upper right
    } cases[] = {
        {ScreenOrientation::LandscapeLeft, {100, 0, 0, 0}, false, {0.1f, 0, 1, 1}},
        {ScreenOrientation::LandscapeRight, {0, 0, 100, 0}, false, {0, 0, 0.9f, 1}},
        {ScreenOrientation::LandscapeLeft, {100, 0, 0, 0}, true, {0.1f, 0, 0.9f, 1}},
        {ScreenOrientation::Portrait, {0, 0, 0, 50}, false, {0, 0, 1, 0.9f}},
        {ScreenOrientation::PortraitUpsideDown, {0, 50, 0, 0}, false, {0, 0.1f, 1, 1}},
        {ScreenOrientation::LandscapeLeft, {0, 0, 0, 0}, false, {0, 0, 1, 1}},
    };
    Container container;
    container.Bind<SafeAreaHelper>();
    auto* helper = container.Get<SafeAreaHelper>();
    for (const auto& c : cases) {
        Device::Current().orientation = c.held;
        Screen::SetSafeInsets(c.insets);
        // Has to follow the orientation and the insets, so that the helper works with those of
        // this case before the adjuster is created.
        helper->Initialize();
        root = container.Instantiate(Templates::Parse(
            std::string("<Object><Canvas referenceSize='0 0'/><Object id='safe' anchor='stretch' size='0 0'>"
                        "<RectTransformSafeAreaAdjuster bothSides='") +
                (c.both ? "true" : "false") + "'/></Object></Object>",
            "Test.xml"));
        const auto& rect = At<RectTransform>("safe");
        const Vec4 anchors(rect.AnchorMin(), rect.AnchorMax());
        EXPECT_LT(glm::distance(anchors, c.anchors), 0.0001f) << EnumName(c.held);
        root->DestroyNow();
    }
    Device::Current().orientation = ScreenOrientation::LandscapeLeft;
    Screen::SetSafeInsets(Vec4(0));
}

TEST_F(WidgetTest, CamerasKeepClearOfANotch) {
    Device::Current().orientation = ScreenOrientation::LandscapeRight;
    Screen::SetSafeInsets({0, 0, 100, 0});
    Container container;
    container.Bind<SafeAreaHelper>();
    container.Get<SafeAreaHelper>()->Initialize();
    root = container.Instantiate(Templates::Parse(
        "<Space><Space id='whole'><Camera/></Space><Space id='safe'><Camera/><CameraSafeAreaAdjuster "
        "referenceCamera='#whole'/></Space><Space id='aside' position='2 3 4'><CameraTransformSafeAreaAdjuster "
        "notchToXShiftRatio='5'/></Space></Space>",
        "Test.xml"));
    // The notch is on the right, so the picture still begins at 0 and is 1000 - 100 = 900 wide.
    const Rect seen = At<Camera>("safe").PixelRect();
    EXPECT_EQ(seen.min, Vec2(0));
    EXPECT_EQ(seen.size, Vec2(900, 500));
    // The notch takes 100 / 1000 = 0.1 of the width; times the ratio of 5 that is 0.5, and x moves
    // away from it from 2 to 1.5.
    EXPECT_EQ(At<Transform>("aside").LocalPosition(), Vec3(1.5f, 3, 4));
    Device::Current().orientation = ScreenOrientation::LandscapeLeft;
    Screen::SetSafeInsets(Vec4(0));
}

TEST_F(WidgetTest, RectanglesKeepTheirShapes) {
    Show("<Object id='room'><Object id='fit'><RectTransformAspectRatioFitter rt='#fit'/></Object></Object>");
    // In the second case the width decides: 500 * 9 / 16 = 281.25. In the two flat rooms the
    // height follows the room, even down to 0, but the width is expected to stay at 100.
    const struct {
        Vec2 room, shape, size;
    } cases[] = {{{1000, 500}, {1, 1}, {500, 500}},
                 {{500, 1000}, {16, 9}, {500, 281.25f}},
                 {{1000, 50}, {1, 1}, {100, 50}},
                 {{1000, 0}, {1, 1}, {100, 0}}};
    for (const auto& c : cases) {
        At<RectTransform>("room").SetSizeDelta(c.room);
        At<RectTransformAspectRatioFitter>("room/fit").SetTargetSize(c.shape);
        Frame();
        EXPECT_LT(glm::distance(At<RectTransform>("room/fit").GetRect().size, c.size), 0.01f);
    }
}

TEST_F(WidgetTest, AShortListStandsInTheMiddle) {
    Show("<Object id='view' size='400 500'><Object id='rows' anchor='stretch-top' pivot='0.5 1' size='0 0'>"
         "<VerticalLayout spacing='10' padding='0 20 0 20'/><ContentSizeFitter vertical='PreferredSize'/>"
         "<VerticalCenterAndThenDown viewport='#view' vertical='#rows'/>"
         "<Object size='100 100'/><Object size='100 100'/><Object size='100 100'/></Object></Object>");
    Frame(2);
    auto& rows = At<VerticalLayout>("view/rows");
    // Three rows of 100, each with 10 of spacing, make 330, and half of the remaining 170 is 85.
    EXPECT_EQ(rows.GetPadding().top, 85);
    At<RectTransform>("view").SetSizeDelta({400, 300});
    rows.SetPadding({0, 20, 0, 86}); // it looks again when its height changes
    Frame(3);
    // 330 no longer fits into 300, so the list starts at its ordinary padding instead of being
    // centred.
    EXPECT_EQ(rows.GetPadding().top, 20);
}

TEST_F(WidgetTest, CamerasFrameWhatTheyAreGiven) {
    Screen::SetSize(500, 1000);
    root = Templates::Parse(
               "<Space><Space name='eye' position='0 0 -10'><Camera orthographic='true'/><CameraAlignWithMap "
               "MapSpriteTransform='#map' OrtographicSizePadding='0.05'/></Space>"
               "<Space id='map'><Space name='CameraMarkers'><Space name='markerLeft' position='-5 0 0'/>"
               "<Space name='markerRight' position='5 0 0'/><Space name='markerTop' position='0 8 0'/></Space></Space>"
               "<Space name='box'><Camera orthographic='true'/><BoxCollider2D size='12 1'/><CameraFitWidth/></Space>"
               "<Space name='part'><Camera/><CameraViewportFit TargetWidth='500' TargetHeight='800'/></Space></Space>",
               "Test.xml")
               ->Clone();
    root->Enter(nullptr);
    Frame();
    // The markers are 10 apart and the screen is half as wide as high, so a height of 20 is
    // needed, which is a size of 10; the padding of 0.05 makes it 10.5.
    EXPECT_FLOAT_EQ(At<Camera>("eye").orthographicSize, 10.5f);
    // The upper edge is laid on markerTop with the size before padding: 8 - 10 = -2.
    EXPECT_EQ(At<Transform>("eye").Position(), Vec3(0, -2, -10));
    // A width of 12 needs a height of 24 on this screen, and the size is half of that.
    EXPECT_FLOAT_EQ(At<Camera>("box").orthographicSize, 12);
    const Camera& part = At<Camera>("part");
    EXPECT_EQ(part.PixelRect(), (Rect{{0, 0}, {500, 800}}));
    // There and back must give the same point, so both directions have to reckon with the reduced
    // viewport.
    EXPECT_LT(glm::distance(Vec2(part.WorldToScreen(part.ScreenToWorld({100, 700, 5}))), Vec2(100, 700)), 0.01f);
}

TEST_F(WidgetTest, AShakenCameraComesToRestWhereItWas) {
    Show("<Space name='eye' position='1 2 3'><CameraShake/></Space>");
    auto& eye = At<CameraShake>("eye");
    eye.Shake(1, 0.5f);
    Frame(9);
    EXPECT_GT(glm::distance(eye.GetTransform().LocalPosition(), Vec3(1, 2, 3)), 0.01f);
    // This one starts while the camera is away from its place. It must not take the shaken
    // position for the resting one, or the camera would end up beside (1, 2, 3).
    eye.Shake(1, 0.5f); // on top
    Frame(60);
    EXPECT_LT(glm::distance(eye.GetTransform().LocalPosition(), Vec3(1, 2, 3)), 0.001f);
}

TEST_F(WidgetTest, ThingsTiltWithTheDevice) {
    Device::Current().acceleration = {-0.5f, -0.5f, 0};
    Show("<Object id='moved' at='3 4'><AccelerometerOffset/></Object><Object "
         "id='turned'><AccelerometerRotation/></Object>");
    Frame();
    // A tilt of -0.5 moves both axes by -25, from (3, 4) to (-22, -21).
    EXPECT_EQ(Vec2(At<Transform>("moved").LocalPosition()), Vec2(-22, -21));
    // The turn is -15 degrees, which reads as 345 because angles are given from 0 to 360.
    EXPECT_NEAR(At<Transform>("turned").LocalEuler().z, 345, 0.01f);
    // Switching it off must take the offset away at once, without another frame.
    At<AccelerometerOffset>("moved").SetEnabled(false);
    EXPECT_EQ(Vec2(At<Transform>("moved").LocalPosition()), Vec2(3, 4));
    Device::Current().acceleration = {0, -1, 0};
}

}
