/*
 * Checks animations and highlights by sampling scale, position, colour or material while frames go
 * by. The tests ask two things: whether the motion reaches the expected values on the way, and
 * whether the object is as it was once the motion ends, is interrupted or is switched off. Where a
 * component has to restore something as it is disabled, the check follows with no frame between.
 * Tests that show several trees in a loop destroy each before the next, so that At finds the new
 * one.
 */
#include "engine/ui/Button.h"
#include "game/ui/effects/ColorUtils.h"
#include "game/ui/effects/Highlighters.h"
#include "game/ui/motion/Appearances.h"
#include "game/ui/motion/BezierCurve.h"
#include "game/ui/motion/ButtonClickScaler.h"
#include "game/ui/motion/KivoFillableImage.h"
#include "game/ui/motion/Pulses.h"
#include "game/ui/motion/SimpleSpring.h"
#include "game/ui/rewards/ClaimableView.h"
#include "tests/engine/ui/Fixture.h"

namespace kivo {

class MotionTest : public UITest {};

TEST_F(MotionTest, BarsAreCutAtTheEndAwayFromTheirOrigin) {
    struct Case {
        const char* origin;
        Rect quarter; // of a bar of 200 × 100 around the middle
    };
    for (const Case& c : {Case{"Left", {{-100, -50}, {50, 100}}}, Case{"Right", {{50, -50}, {50, 100}}},
                          Case{"Top", {{-100, 25}, {200, 25}}}, Case{"Bottom", {{-100, -50}, {200, 25}}}}) {
        Show("<Object name='frame' size='200 100'><Object name='bar' anchor='stretch'><Image/><KivoFillableImage "
             "_origin='" +
             std::string(c.origin) + "'/></Object></Object>");
        auto& bar = At<KivoFillableImage>("frame/bar");
        auto& rect = At<RectTransform>("frame/bar");
        // The bar's rectangle in the frame's coordinates. Position and size are taken together
        // because a cut may change either.
        const auto shown = [&] { return Rect{Vec2(rect.LocalPosition()) + rect.GetRect().min, rect.GetRect().size}; };
        // A time of 0 sets the amount at once, with no frame needed. From the left, a quarter of
        // 200 is 50 wide and starts at -100; from the right it starts at 50.
        bar.Set(0.25f, 0);
        EXPECT_EQ(shown(), c.quarter) << c.origin;
        bar.Set(2, 0.5f); // no fuller than full
        Frame(16);
        // Still under way after 16 frames of a half-second fill. The amount asked for was 2, and
        // the bar must stop at 1.
        EXPECT_GT(bar.FillAmount(), 0.25f);
        EXPECT_LT(bar.FillAmount(), 1);
        Frame(30);
        EXPECT_EQ(shown(), (Rect{{-100, -50}, {200, 100}})) << c.origin;
        bar.Set(0.5f, 0);
        At<RectTransform>("frame").SetSizeDelta({400, 200}); // another layout
        Frame();
        // The frame grew after the amount was set, so the bar has to follow by itself. Half of 400
        // × 200 is 200 × 200 for the sideways origins, recognised by a quarter as high as the bar,
        // and 400 × 100 for the others.
        EXPECT_EQ(shown().size, c.quarter.size.y == 100 ? Vec2(200, 200) : Vec2(400, 100));
        root->DestroyNow();
    }
}

TEST_F(MotionTest, AButtonYieldsUnderTheFingerAndPopsAfterATap) {
    Show("<Object name='it' size='100 100'><Image/><Button/><ButtonClickScaler/></Object>");
    const auto scale = [&] { return At<Transform>("it").LocalScale().x; };
    Press({500, 250});
    Frame(20);
    EXPECT_NEAR(scale(), 0.9f, 1e-4f);
    Release();
    Frame(8);
    EXPECT_NEAR(scale(), 1, 1e-4f);

    Click({500, 250});
    float smallest = 1;
    // A tap is over before the button can shrink under the finger, so the dip comes afterwards. It
    // is sampled before each frame to catch its lowest point, and must have gone by the end.
    for (int i = 0; i < 16; ++i, Frame())
        smallest = std::min(smallest, scale());
    EXPECT_NEAR(smallest, 0.9f, 0.01f);
    EXPECT_NEAR(scale(), 1, 1e-4f);

    Press({500, 250}); // and is switched off under the finger
    Frame(20);
    // No release reaches a button that is switched off, so disabling it has to restore the scale
    // at once.
    At<Transform>("it").SetActive(false);
    EXPECT_NEAR(scale(), 1, 1e-4f);
}

TEST_F(MotionTest, RowsPopInToTheirFullSizeHoweverOftenTheyAreInterrupted) {
    Show("<Object name='row' scale='0.5 0.5 1'/>");
    // Added to an object whose own scale is 0.5, so that a pop which ends at 1 instead of the own
    // size is noticed.
    const Ref<ScaleInAtEnable> pop = At<RectTransform>("row").Owner().AddComponent<ScaleInAtEnable>();
    auto& row = At<Transform>("row");
    EXPECT_EQ(row.LocalScale().x, 0.5f); // nobody has said when
    pop->Set(0.1f);
    EXPECT_EQ(row.LocalScale().x, 0);
    Frame(12);
    // Interrupted part of the way. The second run must still end at 0.5; had it taken the scale of
    // that moment for the full size, the row would shrink with each interruption.
    row.SetActive(false);
    row.SetActive(true);
    Frame(30);
    EXPECT_EQ(row.LocalScale(), Vec3(0.5f, 0.5f, 1));
    EXPECT_EQ(At<CanvasGroup>("row").alpha, 1);
}

TEST_F(MotionTest, PulsesLeaveTheirObjectAsItWas) {
    Show("<Object name='scale'><PulseScale interval='0.1'/></Object>"
         "<Object name='color'><Image/><PulseColor color1='#FF0000' duration='0.2'/></Object>"
         "<Object name='fade'><CanvasGroup/><PulseFade interval='0'/></Object>"
         "<Object name='move' at='5 5'><MoveBackAndForth positionOffset='50 0' delayAfterMove2='0'/></Object>"
         "<Object name='arrow' at='5 5'><HighlightingArrowAnimation interval='0' goDownTime='0.01'/></Object>");
    Frame(13);
    EXPECT_GT(At<Transform>("scale").LocalScale().x, 1.05f);
    EXPECT_LT(At<Image>("color").GetColor().r, 0.3f);
    EXPECT_LT(At<CanvasGroup>("fade").alpha, 0.5f);
    EXPECT_GT(At<RectTransform>("move").AnchoredPosition().x, 10);
    for (const char* name : {"scale", "color", "fade", "move", "arrow"})
        At<Transform>(name).SetActive(false);
    EXPECT_EQ(At<Transform>("scale").LocalScale().x, 1);
    EXPECT_EQ(At<Image>("color").GetColor().r, 1);
    EXPECT_EQ(At<CanvasGroup>("fade").alpha, 1);
    EXPECT_EQ(At<RectTransform>("move").AnchoredPosition(), Vec2(5));
    EXPECT_EQ(At<RectTransform>("arrow").AnchoredPosition(), Vec2(5));
}

TEST_F(MotionTest, WobblesGoToEitherSideAlsoWhenTheyWereHiddenAtFirst) {
    Show("<Object name='it' size='10 10'><AnimMoveXY AnimTime='0.2'/></Object>");
    auto& it = At<RectTransform>("it");
    it.SetActive(false);
    Frame();
    it.SetActive(true);
    float left = 0, right = 0;
    for (int i = 0; i < 60; ++i, Frame()) {
        left = std::min(left, it.LocalPosition().x);
        right = std::max(right, it.LocalPosition().x);
    }
    EXPECT_NEAR(left, -10, 1);
    EXPECT_NEAR(right, 10, 1);
}

TEST_F(MotionTest, PulsesAreShiftedWithinTheirCycle) {
    // With an interval of 1, an offset of 0.5 leaves half an interval until the first beat, and a
    // whole interval or more leaves none. The negative offset of -0.75 makes it wait 0.75.
    for (const auto& [offset, firstBeat] : {std::pair{0.0f, 1.0f}, {0.5f, 0.5f}, {1, 0}, {3, 0}, {-0.75f, 0.75f}}) {
        Show("<Object name='it'><PulseScale interval='1'/></Object>");
        At<PulseScale>("it").Set(1, offset, 1.2f, true);
        int frames = 0;
        // The limit of 100 frames ends the loop if no beat comes, and 100 / 60 is then too far
        // from every expected time to pass.
        for (; At<Transform>("it").LocalScale().x < 1.01f && frames < 100; ++frames)
            Frame();
        EXPECT_NEAR(static_cast<float>(frames) / 60, firstBeat, 0.1f) << offset;
        root->DestroyNow();
    }
}

TEST_F(MotionTest, PathsBendAndKeepWithinTheirLimit) {
    std::vector<Vec3> bow{{0, 0, 0}, {1, 2, 0}, {2, 0, 0}};
    // Halfway along, the three points weigh 0.25, 0.5 and 0.25: x is 0.5 + 0.5 = 1 and y is 0.5 ×
    // 2 = 1. Outside 0 to 1 the curve stays at its ends.
    EXPECT_EQ(BezierCurve::Point3(0.5f, bow), Vec3(1, 1, 0));
    EXPECT_EQ(BezierCurve::Point3(-0.2f, bow), bow.front());
    EXPECT_EQ(BezierCurve::Point3(1.3f, bow), bow.back());
    // Steps of 0.02 cut the path into 50 pieces, which have 51 ends.
    EXPECT_EQ(BezierCurve::PointList3(bow, 0.02f).size(), 51u);

    std::vector<Vec3> most(17, Vec3(1));
    // All points are equal, so the result is 1 only if the weights add up to 1. The list passed in
    // must also keep its 17 points.
    EXPECT_NEAR(BezierCurve::Point3(0.3f, most).x, 1, 1e-4f);
    EXPECT_EQ(most.size(), 17u);

    Show("<Object id='a' at='0 0'/><Object id='b' at='100 0'/><Object name='path'><BezierCurveComponent _points='#a "
         "#b'/></Object>");
    auto& path = At<BezierCurveComponent>("path");
    const auto before = path.GetVec3PtsBezier(0.02f);
    EXPECT_EQ(path.GetVec3PtsBezier(0.02f), before);
    At<Transform>("b").SetPosition({3, 3, 0});
    // Asking twice gives the same list, but a moved point must show in the next one, so a list
    // that was worked out earlier can't be returned unchecked.
    EXPECT_NE(path.GetVec3PtsBezier(0.02f), before);
}

TEST_F(MotionTest, TintsGoAndComeBack) {
    const Color own{1, 0.5f, 0, 0.5f}, dark{0.4f, 0.4f, 0.4f, 1};
    Show("<Object name='item'><Object name='picture' active='false'><Image color='#FF800080'/></Object>"
         "<Object name='sparks'><ParticleSystem/></Object></Object>");
    const Ref<SceneObject> item(&At<Transform>("item").Owner());
    auto& picture = At<Image>("item/picture");
    auto& sparks = At<ParticleSystem>("item/sparks");
    // Set in code because 80 in hex is 128 / 255 and not exactly 0.5, and the comparisons below
    // are exact. The picture is inactive, so tinting has to reach hidden children too.
    picture.SetColor(own);
    ColorUtils::ColorAllImagesAndParticlesInside(item, dark);
    // If the second call took the dark tint for the original colour, the revert below would bring
    // back dark.
    ColorUtils::ColorAllImagesAndParticlesInside(item, dark); // the same again changes nothing
    // The picture takes the tint's colour but keeps its own alpha of 0.5.
    EXPECT_EQ(picture.GetColor(), dark.WithAlpha(0.5f));
    EXPECT_EQ(sparks.startColor.color, dark);
    ColorUtils::RevertColorAllImagesAndParticlesInside(item);
    EXPECT_EQ(picture.GetColor(), own);
    EXPECT_EQ(sparks.startColor.color, Color::White());
}

TEST_F(MotionTest, ASlotRunsOnlyWhatItWasToldLast) {
    Show("<Object id='slot' size='100 100'><Image/><Button/><ClaimableView _button='#slot' _lockedSceneObject='#a' "
         "_claimableSceneObject='#b' _claimedSceneObject='#c'/><Object id='a'/><Object id='b'/><Object "
         "id='c'/></Object>");
    auto& slot = At<ClaimableView>("slot");
    std::string ran;
    slot.SetClaimable([&] { ran += "claim "; });
    Click({500, 250});
    // Replaces the earlier action and doesn't add to it; otherwise the second click would also run
    // "claim " again.
    slot.SetClaimed([&] { ran += "look"; });
    Click({500, 250});
    EXPECT_EQ(ran, "claim look");
    EXPECT_TRUE(At<Transform>("slot/c").Owner().IsActive());
    EXPECT_FALSE(At<Transform>("slot/b").Owner().IsActive());
}

TEST_F(MotionTest, ASpringHoldsWhatIsPulledTooFarAndBringsItBack) {
    Show("<Object name='it' at='10 0'><SimpleSpring springK='40' dampingK='6'/></Object>");
    auto& it = At<Transform>("it");
    it.SetLocalPosition({310, 0, 0});
    Frame();
    // The rest place is 10, where it was shown. Pulled 300 away, it is held at 200 from there,
    // which is 210, within the first frame.
    EXPECT_NEAR(it.LocalPosition().x, 210, 1);
    Frame(200);
    EXPECT_NEAR(it.LocalPosition().x, 10, 1);
}

TEST_F(MotionTest, HighlightsEndWithTheirSweep) {
    Show("<Object name='one'><Image/><UIImageHighlighter autoHighlight_initialWait='0'/></Object>"
         "<Object name='two'><Image/><UIImageHighlighterV2 autoHighlight_initialWait='0'/></Object>");
    Frame(5);
    // The first highlighter switches a keyword on a material that stays in place, while the second
    // gives the image a material and takes it away again. So the two need different checks.
    const auto lit = [&] { return At<Image>("one").GetMaterial()->HasKeyword("ENABLE_HIGHLIGHT"); };
    EXPECT_TRUE(lit());
    EXPECT_TRUE(At<Image>("two").GetMaterial());
    At<UIImageHighlighter>("one").SetEnabled(false);
    At<UIImageHighlighterV2>("two").SetEnabled(false);
    EXPECT_FALSE(lit());
    EXPECT_FALSE(At<Image>("two").GetMaterial());
}

TEST_F(MotionTest, SweepsFollowOneAnother) {
    Show("<Object name='it'><Image/><UIImageHighlighterV2 autoHighlight_initialWait='0' autoHighlight_Duration='0.1' "
         "autoHighlight_loopWait='0.1'/></Object>");
    int dark = 0;
    for (int i = 0; i < 60; ++i, Frame())
        dark += !At<Image>("it").GetMaterial();
    // Counts frames without a material. Were the wait of 0.1 added after each sweep of 0.1, about
    // half of the 60 frames would be dark; at most a fifth may be.
    EXPECT_LE(dark, 12);
}

}
