/*
 * Builds small interface trees from template text, draws them and compares the colours of single
 * pixels. Show clones the parsed template, enters it into the world and steps once without time
 * passing; ColorAt then gives the colour at a point, with y counted from the bottom. One shared
 * template is checked by ExpectQuarters under an overlay canvas and under two camera projections.
 * The other tests look at order, masks, pivots, pictures that come late and room in the atlas.
 */
#include "tests/engine/draw/Stage.h"

#include "engine/core/Templates.h"
#include "engine/draw/LatePictures.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"

#include <thread>

using namespace kivo;

namespace {

// 200 × 100 pixels in memory.
class CanvasDrawTest : public DrawTest {
protected:
    Ref<SceneObject> Show(const std::string& xml) {
        const auto object = Templates::Parse(xml, "test.xml")->Clone();
        object->Enter(nullptr);
        world.Step(0);
        return object;
    }
    // Blue covers the left half of the red. The mask is the square from 80 to 120 across and 0 to
    // 40 up; the green strip in it reaches from 50 to 150 but only from 10 to 30 up, so it is cut
    // at the sides and leaves red above it.
    const std::string quarters = R"(
        <Object anchor="stretch"><Image plain="true" color="#FF0000"/></Object>
        <Object id="group" anchor="stretch"><CanvasGroup alpha="0.5"/>
          <Object anchor="stretch" edges="0 0 100 0"><CanvasGroup alpha="0.5"/><Image plain="true" color="#0000FF"/></Object></Object>
        <Object anchor="bottom" size="40 40"><RectMask/>
          <Object size="100 20"><Image plain="true" color="#00FF00"/></Object></Object>)";
    void ExpectQuarters() {
        EXPECT_EQ(ColorAt(150, 80), "#FF0000");
        // A quarter of blue remains: 0.75 × 255 gives BF for red, 0.25 × 255 gives 40 for blue.
        EXPECT_EQ(ColorAt(50, 80), "#BF0040"); // groups multiply
        EXPECT_EQ(ColorAt(100, 20), "#00FF00");
        EXPECT_EQ(ColorAt(100, 34), "#FF0000");
        EXPECT_EQ(ColorAt(122, 20), "#FF0000"); // cut off by the mask
    }
};

TEST_F(CanvasDrawTest, OverlayAndCameraShowTheSame) {
    const auto overlay = Show("<Object><Canvas referenceSize='0 0'/>" + quarters + "</Object>");
    ExpectQuarters();
    overlay->Destroy();
    EXPECT_EQ(ColorAt(150, 80), "#000000");

    // The eye stands far from the origin and is turned, so the pixels match only if the canvas is
    // placed by the camera.
    for (const char* lens : {"orthographic='true'", "fieldOfView='70'"}) {
        std::string xml = "<Scene><Space id='eye' position='1000 1000 1000' rotation='0 40 0'><Camera ";
        xml += lens;
        xml += " background='#000000'/></Space><Object><Canvas mode='Camera' camera='#eye' referenceSize='0 0'/>";
        const auto scene = Show(xml + quarters + "</Object></Scene>");
        ExpectQuarters();
        scene->DestroyNow();
    }
}

TEST_F(CanvasDrawTest, ALongLineStaysInSightWhileItIsWritten) {
    const auto root = Show(R"(<Object><Canvas referenceSize="0 0"/>
        <Object id="f" anchor="stretch"><RectMask/><Image/><InputField label="#t"/>
          <Object id="t" anchor="stretch"><Text wrap="false" fontSize="60" align="MiddleLeft"/></Object></Object></Object>)");
    const auto field = root->GetComponentInChildren<InputField>(true);
    field->Activate();
    // Letters of size 60 make a line far wider than the field, so the label has to be shifted
    // under the mask.
    for (const int letters : {40, 41}) {
        field->SetText(std::string(letters, 'M'));
        // Called for the drawing it causes; the colour is not used.
        ColorAt(0, 0);
        world.Step(0);
        ColorAt(0, 0);
        EXPECT_FALSE(root->GetComponentInChildren<Text>(true)->IsCulled()) << letters;
    }
}

TEST_F(CanvasDrawTest, OrderIsThatOfTheTreeUnlessACanvasHasItsOwn) {
    const auto root = Show(R"(<Object><Canvas referenceSize="0 0"/>
        <Object anchor="stretch"><Image plain="true" color="#FF0000"/></Object>
        <Object id="thing"/>
        <Object id="top" anchor="stretch" edges="100 0 0 0"><Image plain="true" color="#0000FF"/></Object></Object>)");
    const auto painter = Painter::Create(
        [](DrawList& list) {
            PaintRect(list, {{0, 0}, {200, 100}}, Atlas::White(), Color::FromHex("#00FF00"));
        },
        root->GetTransform().FindChild("thing"));
    // isCanvas changes while the painter is off, so that it joins again under the new value.
    painter->SetEnabled(false); // it joined as a canvas
    painter->isCanvas = false;
    painter->SetEnabled(true);
    EXPECT_EQ(ColorAt(50, 50), "#00FF00"); // other visible things below a canvas stand in its order
    EXPECT_EQ(ColorAt(150, 50), "#0000FF");

    const auto first = root->GetTransform().FindChild("thing")->Owner().AddComponent<Canvas>();
    first->overrideSorting = true;
    first->sortingOrder = 1;
    EXPECT_EQ(ColorAt(150, 50), "#00FF00");
    // Blue goes first, since it would hide whether green is still painted.
    root->GetTransform().FindChild("top")->SetActive(false);
    first->SetEnabled(false); // takes away what stands on it
    EXPECT_EQ(ColorAt(150, 50), "#FF0000");
}

TEST_F(CanvasDrawTest, AMaskCutsToTheShapeOfItsImage) {
    const auto root = Show(R"(<Object><Canvas referenceSize="0 0"/>
        <Object size="80 80"><Image sprite="Interface/Circle"/><Mask/>
          <Object anchor="stretch"><Image plain="true" color="#00FF00"/></Object></Object></Object>)");
    EXPECT_EQ(ColorAt(100, 50), "#00FF00");
    // 34 pixels off the middle both ways, about 48 in all: inside the square, but outside the
    // circle's radius of 40.
    EXPECT_EQ(ColorAt(66, 84), "#000000");
    root->GetComponentInChildren<Mask>()->SetEnabled(false);
    EXPECT_EQ(ColorAt(66, 84), "#00FF00");
}

TEST_F(CanvasDrawTest, AnImageFollowsItsPivot) {
    const auto root =
        Show("<Object><Canvas referenceSize='0 0'/><Object size='80 80'><Image plain='true'/></Object></Object>");
    EXPECT_EQ(ColorAt(70, 50), "#FFFFFF");
    // The position stays and the rectangle moves around it, from 60 to 140 across to 100 to 180.
    root->GetComponentInChildren<Image>()->GetRect().SetPivot({0, 0.5f});
    EXPECT_EQ(ColorAt(70, 50), "#000000");
    EXPECT_EQ(ColorAt(170, 50), "#FFFFFF");
}

TEST_F(CanvasDrawTest, ALargePictureComesLateButNotForAScreenshot) {
    world.Step(0); // the first frame waits for everything
    // Compares a running count, so misses of earlier frames do not matter.
    const auto isMissedBy = [](const std::function<void()>& frame) {
        const int before = LatePictures::Missed();
        frame();
        return LatePictures::Missed() > before;
    };
    const auto show = [&](const std::string& size) {
        Show("<Object><Canvas referenceSize='0 0'/><Object size='" + size +
             "'><Image sprite='Interface/Square'/></Object></Object>");
    };
    EXPECT_TRUE(isMissedBy([&] { show("300 300"); }));
    EXPECT_FALSE(isMissedBy([] { EXPECT_EQ(ColorIn(Screen::Capture(), 100, 50), "#FFFFFF"); }));

    EXPECT_TRUE(isMissedBy([&] { show("600 600"); }));
    while (isMissedBy([&] { world.Step(0); })) // until another thread has made it
        continue;
}

TEST_F(CanvasDrawTest, WhatTextsStandOnComesInTheFullestFrame) {
    const LatePictures late;
    LatePictures::InTime([] { std::this_thread::sleep_for(std::chrono::milliseconds(5)); });
    Sprite::Load("Interface/Button_Green")->Pixels(1);
    EXPECT_FALSE(late.WereMissed());
    // The check between the two loads shows that the miss belongs to the icon.
    Sprite::Load("Icons/Coin")->Pixels(1);
    EXPECT_TRUE(late.WereMissed());
}

TEST_F(CanvasDrawTest, ACrowdedAtlasDropsWhatIsOutOfSightAndKeepsTheRest) {
    Show("<Object><Canvas/><Object anchor='stretch'><Image sprite='Interface/Square'/></Object></Object>");
    // Keeps the sprites alive, so that room has to come from dropping what is out of sight and not
    // from sprites that died.
    std::vector<std::shared_ptr<Sprite>> held;
    for (int i = 0; i < 24; ++i) { // six pages of them
        held.push_back(Sprite::FromImage(Plain(900, 900, Color::FromHex("#FF0000"))));
        EXPECT_LT(held.back()->Pixels(1).page, 4);
        // Seventy steps pass with drawing in every frame turned off, then one frame is drawn by
        // hand with the white square in sight.
        Renderer::Current().drawsEveryFrame = false;
        for (int frame = 0; frame < 70; ++frame)
            world.Step(0);
        Renderer::Current().DrawFrame();
    }
    EXPECT_EQ(ColorAt(100, 50), "#FFFFFF");
}

TEST_F(CanvasDrawTest, AnImageWithoutASpriteShowsNothing) {
    const auto root = Show("<Object><Canvas/><Object anchor='stretch'><Image sprite='Interface/Rounded' "
                           "type='Sliced'/></Object></Object>");
    EXPECT_EQ(ColorAt(100, 50), "#FFFFFF");
    // A plain image draws its rectangle without a sprite; this one is not plain, so nothing is
    // left.
    root->GetComponentInChildren<Image>()->SetSprite(nullptr);
    EXPECT_EQ(ColorAt(100, 50), "#000000");
}

}
