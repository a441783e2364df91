/*
 * Paints small scenes and compares single pixels, covering the atlas, the joining of draw calls,
 * blending, canvases, broken content and the sizes of sprites; the last tests decode pictures
 * without a window. A painter's callback fills a DrawList with PaintRect, and ColorAt reads the
 * result as hex text. The callbacks hold the tests' locals by reference, so those must live as
 * long as anything is drawn. Content root, standard scale and Input are global and are put back
 * after use.
 */
#include "engine/core/Input.h"
#include "engine/core/Templates.h"
#include "engine/draw/Pictures.h"
#include "tests/engine/draw/Stage.h"

#include <SDL2/SDL.h>
#include <filesystem>
#include <fstream>
#include <set>

namespace kivo {

static const Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};

TEST_F(DrawTest, PicturesSurviveTheGrowthOfTheAtlas) {
    // These pieces are handed out while the atlas still grows, and are used only afterwards. At
    // four to a page, 18 pictures need five pages, and the early pieces must still point at the
    // right pixels.
    std::vector<AtlasPiece> pieces;
    for (int i = 0; i < 18; ++i) // four of these fill a page
        pieces.push_back(Atlas::Add(Plain(900, 900, i % 2 ? red : green)));
    EXPECT_GT(pieces.back().page, pieces.front().page);
    Painter::Create([&](DrawList& list) {
        for (std::size_t i = 0; i < pieces.size(); ++i)
            PaintRect(list, {{static_cast<float>(i) * 10, 0}, {10, 10}}, pieces[i]);
    });
    for (int i = 0; i < 18; ++i)
        EXPECT_EQ(ColorAt(i * 10 + 5, 5), i % 2 ? "#FF0000" : "#00FF00") << i;
}

TEST_F(DrawTest, ASpriteThatIsGoneLeavesItsPlaceInTheAtlas) {
    const auto kept = Sprite::FromImage(Plain(600, 600, green));
    // The sprite must stay alive through the loop, since its place in the atlas is free for others
    // once it's gone.
    const AtlasPiece piece = kept->Pixels(1);
    // Each red sprite is a temporary that dies with its statement. Thirty of them stay on the
    // first page only if the place of the last one is used again.
    for (int i = 0; i < 30; ++i)
        EXPECT_EQ(Sprite::FromImage(Plain(500 + i * 7, 600, red))->Pixels(1).page, piece.page);
    Painter::Create([&](DrawList& list) { PaintRect(list, {{0, 0}, {100, 100}}, piece); });
    EXPECT_EQ(ColorAt(1, 1), "#00FF00");
    EXPECT_EQ(ColorAt(98, 98), "#00FF00");
}

TEST_F(DrawTest, NeighboursOfEqualStateAreOneCallAndTheOrderStays) {
    const AtlasPiece white = Atlas::White();
    AtlasPiece own;
    own.texture = Texture::FromImage(Plain(4, 4, green));
    const auto additive = Material::UI()->Clone();
    additive->blend = Blend::Additive;
    // Three calls: the first three rectangles share one, the additive one needs its own, and the
    // last can't join the first three without being drawn too early. At x = 50 blue is halved by
    // the tint to 80; at x = 70 the additive red is laid over it, which gives FF0080.
    Painter::Create([&](DrawList& list) {
        PaintRect(list, {{0, 0}, {100, 50}}, white, red);
        PaintRect(list, {{20, 0}, {80, 50}}, own); // a texture of its own joins the atlas' pictures
        PaintRect(list, {{40, 0}, {60, 50}}, white, blue, {.tint = {1, 1, 0.5f, 1}});
        PaintRect(list, {{60, 0}, {40, 50}}, white, red, {.material = additive.get()});
        PaintRect(list, {{80, 0}, {20, 50}}, white, green, {.clipped = true, .clip = {{0, 0}, {200, 25}}});
    });
    EXPECT_EQ(ColorAt(10, 10), "#FF0000");
    EXPECT_EQ(ColorAt(30, 10), "#00FF00");
    EXPECT_EQ(ColorAt(50, 10), "#000080") << "tinted without a call of its own";
    EXPECT_EQ(ColorAt(70, 10), "#FF0080");
    EXPECT_EQ(ColorAt(90, 10), "#00FF00");
    EXPECT_EQ(ColorAt(90, 40), "#FF0080") << "outside of the clip";
    EXPECT_EQ(Renderer::Current().LastFrame().drawCalls, 3);
}

TEST_F(DrawTest, TransparentColoursMixOnceWhereverTheyPass) {
    const auto target = Texture::CreateTarget(10, 10, false, 4);
    // Stored with alpha 0.5, so 127 or 128 out of 255 comes back.
    const auto half = Texture::FromImage(Plain(10, 10, {1, 0.5f, 0, 0.5f}));
    half->CopyTo(*target);
    const PixelImage copy = target->ReadBack();
    EXPECT_EQ(ColorIn(copy, 5, 5), "#FF8000") << "read back without its alpha";
    EXPECT_NEAR(copy.pixels[3], 127, 1);
    Painter::Create([&](DrawList& list) {
        PaintRect(list, {{0, 0}, {100, 100}}, Atlas::White());
        PaintRect(list, {{0, 0}, {50, 100}}, {.texture = target});
    });
    EXPECT_EQ(ColorAt(20, 20).substr(0, 3), "#FF");
    // Over white, red is 0.5 + 0.5 = 1 and blue is 0 + 0.5, about 128. If alpha were applied to
    // the colour twice, red would fall to 0.25 + 0.5 = 0.75.
    EXPECT_NEAR(std::stoi(ColorAt(20, 20).substr(5), nullptr, 16), 128, 2);
}

TEST_F(DrawTest, WhatStandsBelowACanvasIsDrawnByIt) {
    const auto camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    camera->orthographic = true;
    camera->clear = ClearMode::DepthOnly;
    int drawn = 0;
    const auto canvas = Painter::Create([](DrawList&) {});
    const auto below = SceneObject::Create("below", &canvas->GetTransform());
    const auto inner = Painter::Create([&](DrawList&) { ++drawn; }, &below->GetTransform());
    // Create has already enabled the painter as a canvas, so the changed flag takes effect only
    // when it is enabled again.
    inner->isCanvas = false;
    inner->SetEnabled(false);
    inner->SetEnabled(true); // joins anew, as a thing
    world.Step(0);
    EXPECT_EQ(drawn, 0);
    // Below the canvas its callback didn't run in the Step; without a parent it runs once in the
    // next.
    inner->GetTransform().SetParent(nullptr);
    world.Step(0);
    EXPECT_EQ(drawn, 1);
}

TEST_F(DrawTest, BrokenThingsAreALineInTheLogAndGlaring) {
    namespace fs = std::filesystem;
    const fs::path folder = fs::path(testing::TempDir()) / "broken_content";
    // Clears what an earlier run left behind. The broken files go into a copy, so the real content
    // stays as it is.
    fs::remove_all(folder);
    fs::create_directories(folder / "pictures");
    fs::copy("content/shaders", folder / "shaders", fs::copy_options::recursive);
    // The stream is a temporary, so the file is closed and complete by the end of the statement.
    std::ofstream(folder / "shaders/ui/Bad.glsl") << "vec4 Shade() { return nonsense; }";
    std::ofstream(folder / "pictures/Bad.svg") << "<svg><unclosed";
    Content::SetRoot(folder.string());

    int problems = Log::Problems();
    const auto sprite = Sprite::Load("Bad");
    EXPECT_GT(Log::Problems(), problems);
    ASSERT_TRUE(sprite);
    // A picture that can't be read still gives a sprite, which shows magenta; one that doesn't
    // exist gives null. Callers have to check only for the latter.
    EXPECT_EQ(Sprite::Load("Absent"), nullptr);

    problems = Log::Problems();
    const auto bad = Material::Create("UI/Bad"), absent = Material::Create("UI/Absent");
    Painter::Create([&](DrawList& list) {
        PaintRect(list, {{0, 0}, {20, 20}}, sprite->Pixels(1));
        PaintRect(list, {{20, 0}, {20, 20}}, Atlas::White(), {}, {.material = bad.get()});
        PaintRect(list, {{40, 0}, {20, 20}}, Atlas::White(), {}, {.material = absent.get()});
    });
    EXPECT_EQ(ColorAt(2, 18), "#FF00FF");
    EXPECT_EQ(ColorAt(30, 10), "#FF00FF");
    EXPECT_EQ(ColorAt(50, 10), "#FF00FF");
    EXPECT_EQ(Log::Problems(), problems + 2) << "once each, not every frame";
    // The root is global; left as it is, later tests would load from the broken folder.
    Content::SetRoot("content");
}

TEST_F(DrawTest, EveryShaderOfTheContentBuilds) {
    const int problems = Log::Problems();
    for (const std::string& resource : Content::List("Shaders", ".glsl", true)) {
        // Cuts off the leading folder, as in Shaders/World/Unlit, which becomes World/Unlit, the
        // form Material::Create takes.
        const std::string name = resource.substr(resource.find('/') + 1);
        if (name == "Prelude" || name == "Main")
            continue;
        // Both keywords are switched together, so each shader is tried with neither and with both,
        // not with one alone.
        for (const bool keyword : {false, true}) {
            const auto material = Material::Create(name);
            material->SetKeyword("ENABLE_HIGHLIGHT", keyword);
            material->SetKeyword("ENABLE_HUE_SHIFT", keyword);
            material->GetVector("_Anything");
        }
        EXPECT_EQ(Log::Problems(), problems) << name;
    }
}

TEST_F(DrawTest, ACrispPictureForEverySizeButNotForEveryFrame) {
    auto sprite = Sprite::Load("Icons/Coin");
    Sprite::SetStandardScale(1.37f);
    // 64 * 1.37 is 87.68, so the picture is 88 pixels wide.
    EXPECT_EQ(sprite->Pixels(1.37f).width, std::lround(64 * 1.37f)) << "exact at the standard scale";
    // A sprite that grows through 101 scales may use at most 8 widths; a new picture for each
    // frame would fill the atlas. In return a picture may be up to 3 pixels narrower than it
    // appears.
    std::set<int> widths;
    for (int frame = 0; frame <= 100; ++frame) {
        const float scale = static_cast<float>(frame) / 100 * 1.37f;
        const int drawn = sprite->Pixels(scale).width;
        widths.insert(drawn);
        EXPECT_GE(drawn + 3, 64 * scale) << "never blurred by growing";
    }
    EXPECT_LE(widths.size(), 8u);
    Sprite::SetStandardScale(1);

    sprite = Sprite::FromImage(Plain(200, 200, red));
    // At 0.27 the sprite covers 54 pixels and still uses the picture made for 0.5; at 0.15 it
    // covers 30 and gets a smaller one.
    const int whole = sprite->Pixels(0.5f).width;
    EXPECT_EQ(sprite->PixelsInMotion(0.27f).width, whole) << "what flies away keeps its picture";
    EXPECT_LT(sprite->PixelsInMotion(0.15f).width, whole) << "until it would flicker";
    EXPECT_GT(sprite->PixelsInMotion(0.95f).width, whole) << "what comes near is crisp";
}

TEST_F(DrawTest, CodeDrawsAPictureUnderAName) {
    // The size is in units, but the function is asked for pixels: at scale 2 it has to paint 60 by
    // 40.
    Sprite::Register("Test/Flag", {30, 20}, [](int width, int height) { return Plain(width, height, red); });
    const auto flag = Sprite::Load("Test/Flag");
    ASSERT_TRUE(flag);
    EXPECT_EQ(flag->Size(), Vec2(30, 20));
    EXPECT_EQ(flag->Pixels(2).width, 60) << "in the size in which it appears";
    EXPECT_EQ(flag->AlphaAt({0.5f, 0.5f}), 1);
}

TEST_F(DrawTest, ALetterOfAnotherAlphabetCountsByItsPlace) {
    SDL_Event stroke{};
    stroke.type = SDL_KEYDOWN;
    stroke.key.keysym.sym = 0x441; // Cyrillic, where others have a C
    stroke.key.keysym.scancode = SDL_SCANCODE_C;
    // The stroke takes the way of a real one: into SDL's queue, out of it by PumpEvents, and then
    // a Step.
    SDL_PushEvent(&stroke);
    window.PumpEvents();
    world.Step(0);
    EXPECT_TRUE(Input::WasKeyPressed(static_cast<Key>('c')));
    // No release was sent, so without this the key would stay down for the next test.
    Input::Reset();
}

TEST(PicturesTest, BytesFromAnywhereAreNoDanger) {
    const std::string png = EncodePng({2, 1, {255, 0, 0, 255, 0, 255, 0, 128}});
    const std::string jpeg = EncodeJpeg({16, 16, std::vector<std::uint8_t>(16 * 16 * 4, 200)});
    // PNG loses nothing, so the bytes must match, half-transparent pixel included. JPEG does lose,
    // so only its width is compared.
    EXPECT_EQ(DecodePicture(png).pixels, (std::vector<std::uint8_t>{255, 0, 0, 255, 0, 255, 0, 128}));
    EXPECT_EQ(DecodePicture(jpeg).width, 16);
    const int many = 4200; // more than are unpacked
    const std::string photo = EncodeJpeg({many, many, std::vector<std::uint8_t>(std::size_t(many) * many * 4, 200)});
    // Unpacked in full it would take 4200 * 4200 * 4 bytes, about 70 million; it comes back at
    // half the width.
    EXPECT_EQ(DecodePicture(photo).width, many / 2);

    std::string huge = png;
    // The width is the big-endian number at bytes 16 to 19, after the signature and the header's
    // length and type. A 1 in byte 17 adds 65536 to the 2.
    huge[17] = 1; // claims to be 65538 pixels wide
    EXPECT_TRUE(DecodePicture(huge).IsEmpty());
    for (const std::string& whole : {png, jpeg})
        for (std::size_t length = 0; length < whole.size(); length += 7)
            DecodePicture(std::string_view(whole).substr(0, length)); // only must come back
    EXPECT_TRUE(DecodePicture("GIF89a").IsEmpty());
    EXPECT_TRUE(DecodePicture("").IsEmpty());
}

TEST(PicturesTest, APhotographStandsUprightHoweverTheCameraWasHeld) {
    constexpr int width = 32, height = 16; // white at the left, black at the right
    PixelImage taken{width, height, std::vector<std::uint8_t>(width * height * 4, 255)};
    // Only three of the four bytes are blackened, so alpha stays 255.
    for (int i = 0; i < width * height; ++i)
        if (i % width >= width / 2)
            std::fill_n(&taken.pixels[static_cast<std::size_t>(i) * 4], 3, std::uint8_t(0));
    const std::string jpeg = EncodeJpeg(taken);
    // The literal ends after \x22 because a hex escape would swallow the E of "Exif". The length
    // 34 counts itself and all that follows: 27 bytes here, the orientation and six zeros.
    constexpr char exif[] = "\xFF\xE1\0\x22" // 34 bytes, in which a directory has one entry
                            "Exif\0\0MM\0*\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0";
    const struct {
        // Orientation 3 is a half turn, so white moves to the right. 6 and 8 are quarter turns:
        // the picture becomes 16 wide and 32 high, with white at the top or at the bottom.
        char orientation;
        int width, whiteX, whiteY; // of the upright picture
    } cases[] = {{1, 32, 4, 8}, {3, 32, 28, 8}, {6, 16, 8, 4}, {8, 16, 8, 28}};
    for (const auto& c : cases) {
        // The length is given because the bytes contain zeros; without it the string would end at
        // the first one.
        std::string entry(exif, sizeof(exif) - 1);
        entry += c.orientation;
        entry.append(6, '\0');
        // The segment has to stand right after the two bytes that open a JPEG.
        const PixelImage upright = DecodePicture(jpeg.substr(0, 2) + entry + jpeg.substr(2));
        ASSERT_EQ(upright.width, c.width) << int(c.orientation);
        EXPECT_GT(upright.pixels[static_cast<std::size_t>(c.whiteY * upright.width + c.whiteX) * 4], 200)
            << int(c.orientation);
    }
}

}
