/*
 * Checks effects that change what a surface shows: a wipe between two pictures, a mirrored texture
 * and a colour shift. The tests step the world by hand and then look at drawn colours, at texture
 * pixels read back or at material values. Sources and materials are held beside the effects, so a
 * test can tell a changed copy from a changed original.
 */
#include "engine/core/Templates.h"
#include "engine/ui/Image.h"
#include "game/ui/effects/MaterialEffects.h"
#include "game/ui/effects/TextureTransition.h"
#include "tests/engine/draw/Stage.h"

namespace kivo {

class SurfaceTest : public DrawTest {
protected:
    // Goes in small steps, as frames would. Rounding can leave a tiny rest and so cost one step
    // more, which is why the checks keep away from the exact end of a wipe.
    void Pass(float seconds) {
        for (; seconds > 0; seconds -= 0.05f)
            world.Step(0.05f);
    }
    static std::shared_ptr<Material> Picture(const PixelImage& image) {
        auto material = Material::Create("World/Picture");
        material->SetTexture("_MainTex", Texture::FromImage(image, false));
        return material;
    }
};

TEST_F(SurfaceTest, OnePictureIsWipedOverAnother) {
    const auto camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    camera->orthographic = true;
    camera->GetTransform().SetPosition({0, 0, -10});
    const auto board = SceneObject::Create("Board");
    board->AddComponent<MeshRenderer>()->mesh = Mesh::Quad({20, 10});
    const auto wipe = board->AddComponent<TextureTransition>();
    // One point near the left edge and one near the right show from which side the new picture
    // comes.
    const auto colors = [&] { return ColorAt(10, 50) + " " + ColorAt(190, 50); };
    const auto red = Picture(Plain(4, 4, {1, 0, 0})), blue = Picture(Plain(4, 4, {0, 0, 1}));

    wipe->Set(*red, blue, 1, 1, true);
    EXPECT_EQ(colors(), "#FF0000 #FF0000");
    Pass(0.5f);
    EXPECT_EQ(colors(), "#0000FF #FF0000");
    wipe->Set(*blue, red, 1, 1, false); // before the first has ended, from the other side
    Pass(0.6f);
    // The same colours as before the second Set, but reached the other way: blue is now the ground
    // and red has come in from the right. The wipe starts again at 0, so it takes 0.6 + 0.5 to
    // pass its full second.
    EXPECT_EQ(colors(), "#0000FF #FF0000");
    Pass(0.5f);
    EXPECT_EQ(colors(), "#FF0000 #FF0000");
}

TEST_F(SurfaceTest, APictureIsMirroredAndItsSourceStays) {
    PixelImage image = Plain(16, 16, {1, 0, 0});
    image.pixels[0] = 0; // the upper left corner
    const auto material = Picture(image);
    const auto source = material->GetTexture("_MainTex");
    const auto flip = SceneObject::Create("Trail")->AddComponent<Flip>();
    flip->Set(material);
    // A step of 0 lets Flip do its work without time passing. The texture is fetched from the
    // material again each time, since Flip may have put another in its place. Rows count from
    // below, so the upper left corner of 16 by 16 is (0, 15).
    const auto cornerIs = [&](int x, int y) {
        world.Step(0);
        return ColorIn(material->GetTexture("_MainTex")->ReadBack(), x, y) == "#000000";
    };
    EXPECT_TRUE(cornerIs(0, 15));
    flip->FlipXAxis = true;
    EXPECT_TRUE(cornerIs(15, 15));
    flip->FlipYAxis = true;
    EXPECT_TRUE(cornerIs(15, 0));
    EXPECT_EQ(ColorIn(source->ReadBack(), 0, 15), "#000000");
}

TEST_F(SurfaceTest, ColoursAreShiftedByAMaterialOfTheirOwn) {
    const auto parent = Templates::Parse(R"(<Object>
        <Object><Image/><HueSaturationShiftMaterial SaturationShift="0.5"/><HueSaturationShiftMaterialAnimatable SaturationShift="0.505"/></Object>
        <Object><Image/><HueSaturationShiftMaterial SaturationShift="0.5"/><HueSaturationShiftMaterialAnimatable SaturationShift="0.52"/></Object>
    </Object>)",
                                         "Test.xml");
    parent->Enter(nullptr);
    world.Step(0.02f);
    const auto images = parent->GetComponentsInChildren<Image>();
    const auto saturation = [&](std::size_t i) { return images[i]->GetMaterial()->GetFloat("_SaturationAdjust"); };
    // The animated value differs from the first by 0.005 here and by 0.02 in the other object;
    // only the larger step reaches the material.
    EXPECT_EQ(saturation(0), 0.5f) << "nobody sees so small a step";
    EXPECT_EQ(saturation(1), 0.52f);

    const auto shift = images[0]->GetComponent<HueSaturationShiftMaterial>();
    shift->SetSaturationShiftPublic(-1);
    EXPECT_EQ(saturation(0), -1);
    shift->SetEnabled(false);
    EXPECT_FALSE(images[0]->GetMaterial());
    parent->DestroyNow();
}

}
