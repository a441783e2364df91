/*
 * Checks components that derive a size, scale, position, tint or active state from something else:
 * a parent, a neighbour, the window or their children. Each test shows a small tree, changes the
 * source, lets frames pass so that layout and updates catch up, and compares the result with
 * numbers worked out by hand. The expected values rest on a window of 1000 × 500, which one test
 * enlarges.
 */
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "game/ui/effects/ColorUtils.h"
#include "game/ui/layout/Fitters.h"
#include "tests/engine/ui/Fixture.h"

namespace kivo {

class FittingTest : public UITest {
protected:
    // Rounded to whole units, so that sizes can be compared exactly despite small layout errors.
    Vec2 SizeOf(std::string_view path) { return glm::round(At<RectTransform>(path).GetRect().size); }
};

TEST_F(FittingTest, ContentsGrowButNeverBelowTheirField) {
    Show("<Object id='least' size='50 120'/>"
         "<Object id='box'><VerticalLayout controlHeight='true'/><ContentSizeFitterKivo vertical='PreferredSize' "
         "minSizeAreaRect='#least'/><Object id='content'><LayoutElement preferredHeight='80'/></Object></Object>");
    // The content asks for 80, less than the 120 of "least", so the lower limit wins. At 150 the
    // content is the larger and decides.
    EXPECT_EQ(SizeOf("box").y, 120);
    At<LayoutElement>("box/content").SetPreferredHeight(150);
    Frame(2);
    EXPECT_EQ(SizeOf("box").y, 150);
}

TEST_F(FittingTest, PicturesKeepTheirShapeWhicheverIsShown) {
    Show("<Object id='room' size='300 300'><Object id='picture'><Image sprite='Interface/Button_Blue'/>"
         "<ImageAspectRatioFitter aspectMode='FitInParent'/></Object></Object>");
    auto& image = At<Image>("room/picture");
    auto& fitter = At<ImageAspectRatioFitter>("room/picture");
    // The room is a square of 300, so only the picture's ratio matters. With a ratio of 2, fitting
    // gives 300 × 150 and enveloping 600 × 300. Both modes are set anew on each call, which lets
    // the same check serve for the second sprite.
    const auto expectFit = [&] {
        const Vec2 shape = image.GetSprite()->Size();
        const float ratio = shape.x / shape.y;
        fitter.SetAspectMode(AspectMode::FitInParent);
        Frame();
        EXPECT_EQ(SizeOf("room/picture"), glm::round(300.0f * Vec2(std::min(ratio, 1.0f), std::min(1 / ratio, 1.0f))));
        fitter.SetAspectMode(AspectMode::EnvelopeParent);
        Frame();
        EXPECT_EQ(SizeOf("room/picture"), glm::round(300.0f * Vec2(std::max(ratio, 1.0f), std::max(1 / ratio, 1.0f))));
    };
    expectFit();
    image.SetSprite(Sprite::Load("People/Hostess_Greeting"));
    Frame();
    expectFit();
}

TEST_F(FittingTest, LabelsSideBySideHaveOneSize) {
    Show("<Object id='row'><FontSizeKeepConsistent texts='#a #b'/><Object id='a' size='300 60'><Text "
         "text='Yes'/></Object>"
         "<Object id='b' size='300 60'><Text text='Whoever reads this reads it in small letters'/></Object></Object>");
    Frame(2);
    // The long sentence has to shrink to fit its field, while "Yes" would have room for larger
    // letters in a field of the same size. Equal sizes therefore mean that the short label has
    // followed the long one.
    const float size = At<Text>("row/b").GetLayout().ChosenSize();
    EXPECT_EQ(At<Text>("row/a").GetLayout().ChosenSize(), size);
    EXPECT_GE(size, 20);
    EXPECT_LT(size, 40);
}

TEST_F(FittingTest, ScalesFollowTheWindowAndARectangle) {
    const auto camera = SceneObject::Create("Camera");
    camera->SetTag("MainCamera");
    camera->AddComponent<Camera>();
    Show("<Object id='shape'><ChangeScaleBasedOnAspectRatio scaleAtMinAspectRatio='0.8' scaleAtMaxAspectRatio='1.2' "
         "minAspectRatio='1.5' maxAspectRatio='2.5'/></Object>"
         "<Object id='field' size='200 50'/><Object id='free'><ModifyLocalScaleToMatchTargetRTWidth "
         "ReferenceRectTransform='#field' TargetSize='100 50'/></Object><Object id='kept'>"
         "<ModifyLocalScaleToMatchTargetRTWidth ReferenceRectTransform='#field' TargetSize='100 50' "
         "preserveAspect='true'/></Object>");
    Frame();
    // An aspect ratio of 2 is halfway between 1.5 and 2.5, which gives the scale halfway between
    // 0.8 and 1.2.
    EXPECT_NEAR(At<RectTransform>("shape").LocalScale().x, 1, 0.001f) << "the window is twice as wide as high";
    // The field is 200 × 50 and the target size 100 × 50, so the axes ask for 2 and 1. Without
    // preserveAspect each axis gets its own factor; with it both take the smaller, 1.
    EXPECT_EQ(At<RectTransform>("free").LocalScale(), Vec3(2, 1, 1));
    EXPECT_EQ(At<RectTransform>("kept").LocalScale(), Vec3(1, 1, 1));
}

TEST_F(FittingTest, AFarBackgroundIsPushedToTheMiddle) {
    Show("<Object id='page' anchor='stretch'><Canvas/><Object id='thing' anchor='bottom-left' pivot='0 0'>"
         "<ParallaxPositionEffect canvas='#page' parallaxImg='#far' strength='100'/></Object><Object "
         "id='far'/></Object>");
    const auto shift = [&] {
        Frame();
        return At<RectTransform>("page/far").AnchoredPosition();
    };
    // The direction from the bottom left corner, where the thing starts, to the middle of the
    // window. Only the direction is used; the length comes from the strength of 100.
    const Vec2 toMiddle = glm::normalize(Vec2(1000, 500));
    EXPECT_LT(glm::distance(shift(), toMiddle * 100.0f), 0.01f);
    At<RectTransform>("page/thing").SetAnchoredPosition({500, 250});
    EXPECT_LT(glm::length(shift()), 0.01f);
    Screen::SetSize(2000, 1000); // the window grows
    Frame();
    // The middle is now at (1000, 500), and the thing at (500, 250) is half as far from it as the
    // corner is. The shift is 25 and not 50, so it falls faster than the distance, as the square
    // of one half does.
    EXPECT_LT(glm::distance(shift(), toMiddle * 25.0f), 0.01f);
}

TEST_F(FittingTest, DriftingThingsStayNearTheirPlace) {
    Time::UseManualClock();
    Show("<Object id='leaf' at='100 50'><RandomMovementAnim maxPositionOffset='30 0' positionMoveSeconds='0.05' "
         "maxScaleOffset='0.2 0 0' uniformScaleOnlyX='true' scaleMoveSeconds='0.05'/></Object>");
    const auto& rect = At<RectTransform>("leaf");
    Vec2 least(1e9f), most(-1e9f);
    float smallest = 1, largest = 1;
    for (int i = 0; i < 300; ++i) {
        Frame();
        least = glm::min(least, rect.AnchoredPosition());
        most = glm::max(most, rect.AnchoredPosition());
        smallest = std::min(smallest, rect.LocalScale().x);
        largest = std::max(largest, rect.LocalScale().x);
        // Only x has a scale offset in the XML, so y can change only by following x.
        ASSERT_EQ(rect.LocalScale().x, rect.LocalScale().y);
    }
    // The outer bounds are the place and the offset: 100 ± 30, and for the scale 1 ± 0.2 with a
    // little tolerance. The inner ones make sure that it really drifts to both sides. y has no
    // offset and must stay at exactly 50.
    EXPECT_TRUE(least.x >= 70 && least.x < 95 && most.x > 105 && most.x <= 130 && least.y == 50 && most.y == 50);
    EXPECT_TRUE(smallest >= 0.799f && smallest < 0.95f && largest > 1.05f && largest <= 1.201f);
    Time::UseRealClock();
}

TEST_F(FittingTest, ColoursAreMultipliedForAWhile) {
    Show("<Object id='group'><ColorMultiplier multiplierColor='#80808080'/><Object id='late' active='false'>"
         "<Image plain='true' color='#FF8000'/></Object></Object>");
    auto& image = At<Image>("group/late");
    // 80 in hex is 128 of 255, about 0.502, hence the tolerance. The image has been inactive from
    // the start, so the tint must reach inactive children too.
    EXPECT_NEAR(image.GetTint().r, 0.5f, 0.01f);
    EXPECT_NEAR(image.GetTint().a, 0.5f, 0.01f);
    At<ColorMultiplier>("group").SetEnabled(false);
    EXPECT_EQ(image.GetTint().r, 1);
}

// Both groups have an inactive child, so what counts is whether an active one stands beside it,
// not the number of children.
TEST_F(FittingTest, EmptyGroupsGo) {
    Show("<Object id='empty'><DisableIfHasNoActiveChildren/><Object active='false'/></Object>"
         "<Object id='full'><DisableIfHasNoActiveChildren/><Object active='false'/><Object/></Object>");
    Frame(2);
    EXPECT_FALSE(At<RectTransform>("empty").Owner().IsActive());
    EXPECT_TRUE(At<RectTransform>("full").Owner().IsActive());
}

}
