/*
 * Pictures are followed from their request to the sprite on the screen: by the rule of the image,
 * by a fade over a preview, and from plain bytes. Two more tests cover what lies beneath, a
 * preload shared by its listeners and a loader that finds resources by key. Slow stands in for an
 * asset whose loading the test itself fails or finishes, so no real waiting is needed there.
 */
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/content/AssetBundleImage.h"
#include "game/foundation/content/DelayedImage.h"
#include "game/foundation/content/Images.h"
#include "tests/foundation/content/Fixture.h"

namespace kivo {

using namespace testing;

struct DelayedImages : FoundationTest {
    Window window{{"test", 400, 200, true}};
};

// Four images by the four rules, first seen, then scrolled out of their mask, back, and switched off.
TEST_F(DelayedImages, LoadAndUnloadByTheirRule) {
    const auto screen = Templates::Parse(R"(<Object><Canvas referenceSize="0 0"/>
        <Object id="mask" size="100 100"><RectMask/>
          <Object id="list" size="100 100">
            <Object><DelayedImage delayedAsset="Interface/Circle" loadBehaviour="LOAD_ON_ENABLE_KEEP_LOADED"/></Object>
            <Object><DelayedImage delayedAsset="Interface/Circle" loadBehaviour="LOAD_ON_ENABLE_UNLOAD_ON_DISABLE"/></Object>
            <Object><DelayedImage delayedAsset="Interface/Circle" loadBehaviour="LOAD_ON_DRAW_UNLOAD_ON_CULL"/></Object>
            <Object><DelayedImage delayedAsset="Interface/Circle"/></Object>
            <Object><DelayedImage delayedAsset="Interface/Circle" sprite="Interface/Ring"/></Object>
          </Object></Object></Object>)",
                                         "test.xml")
                            ->Clone();
    SceneObject& list = screen->GetTransform().FindChild("mask/list")->Owner();
    // One sign for an image, in the order of the template: x with a sprite, - without. The
    // argument true counts inactive images too, so the string keeps its five signs after the list
    // is switched off.
    const auto loaded = [&] {
        std::string all;
        for (const auto& image : list.GetComponentsInChildren<DelayedImage>(true))
            all += image->GetSprite() ? 'x' : '-';
        return all;
    };
    // The two frames let the images be drawn or culled at their new place before their sprites are
    // looked at.
    const auto scroll = [&](float to) {
        list.GetRect().SetAnchoredPosition({to, 0});
        Frames(2);
        return loaded();
    };
    // The list leaves its mask, which is 100 wide, before the screen is entered. Otherwise the
    // images that load when drawn could do so at once.
    list.GetRect().SetAnchoredPosition({300, 0});
    screen->Enter(nullptr);
    // The first two load on being enabled and the fifth brings a sprite of its own. The third and
    // fourth wait until they are drawn.
    EXPECT_EQ(scroll(300), "xx--x");
    EXPECT_EQ(scroll(0), "xxxxx");
    // Out of sight again, only the third gives its sprite back. The fourth, which names no rule,
    // keeps it until it is disabled, as the check after SetActive shows.
    EXPECT_EQ(scroll(300), "xx-xx");
    EXPECT_EQ(scroll(0), "xxxxx");
    list.SetActive(false);
    // The first image keeps its sprite by its rule, and the fifth still has one because it did not
    // start empty.
    EXPECT_EQ(loaded(), "x---x");

    const auto image = list.GetComponentsInChildren<DelayedImage>(true)[0];
    list.SetActive(true);
    // A new asset set from code shows at once, without a frame between. One that does not exist
    // leaves the image empty and not with its former sprite.
    DelayedImageExtensions::SetSpriteDelayedAsset(Ref<Image>(image), DelayedAsset("Interface/Check"));
    EXPECT_EQ(image->GetSprite()->Name(), "Interface/Check");
    DelayedImageExtensions::SetSpriteDelayedAsset(Ref<Image>(image), DelayedAsset("Interface/Missing"));
    EXPECT_FALSE(image->GetSprite());
}

TEST_F(ContentTest, APictureFromABundleFadesInOverItsPreview) {
    Begin();
    DataFolder::ChooseStreaming({}); // the program's own bundles
    container->Bind<AssetBundleCatalog>().OnNewObject().Eager();
    const auto object = Templates::Parse(R"(<Object size="100 60"><Image sprite="Interface/Rounded"/>
        <AssetBundleImage boardTextureAsset="Assets/AssetBundleAssets/Boards/Board_010.png"/></Object>)",
                                         "test.xml");
    const Ref<SceneObject> shown = container->Instantiate(object);
    const auto image = shown->GetComponent<Image>();
    const auto preview = image->GetSprite();
    // The child appears once the picture has come and carries it during the fade, while the image
    // below still shows the preview. At the end the image takes the picture over and the child is
    // switched off.
    EXPECT_TRUE(Wait([&] { return shown->GetTransform().FindChild("LoadedImage") != nullptr; })) << log;
    EXPECT_EQ(image->GetSprite(), preview);
    EXPECT_TRUE(Wait([&] { return image->GetSprite() != preview; }));
    // The sprite has the size of the picture itself, not the 100 by 60 of the object that shows
    // it.
    EXPECT_EQ(image->GetSprite()->Size(), Vec2(1920, 1200));
    EXPECT_FALSE(shown->GetTransform().FindChild("LoadedImage")->Owner().IsActive());
}

// Only a null pointer gives no texture. Bytes that cannot be read, or a picture of 70000 by 70000,
// still give one that is 2 wide, so a caller with bytes in hand can use the result without a
// check.
TEST_F(FoundationTest, BytesFromAnywhereBecomeATexture) {
    EXPECT_FALSE(ByteArrayExtensions::ToTexture2d(nullptr));
    const auto width = [](std::string bytes) {
        return ByteArrayExtensions::ToTexture2d(std::make_shared<std::string>(std::move(bytes)))->Width();
    };
    EXPECT_EQ(width("<svg xmlns='http://www.w3.org/2000/svg' width='7' height='5'/>"), 7);
    EXPECT_EQ(width("<svg xmlns='http://www.w3.org/2000/svg' width='70000' height='70000'/>"), 2);
    EXPECT_EQ(width("no picture"), 2);
}

// The first preload throws, and later ones only keep their callback, so the test decides when they
// end. The count rises before the throw and so includes the failed attempt.
struct Slow : LoadableAsset {
    void Describe(Fields&) override {}
    bool NeedsPreload() const override { return !Loaded(); }
    void PerformAsyncPreload(PreloadCallback onComplete) override {
        ++begun;
        if (begun == 1)
            throw std::runtime_error("no connection");
        finish = onComplete;
    }
    int begun = 0;
    PreloadCallback finish;
};

// The exception reaches the first listener as FAIL and leaves the asset free to begin again. The
// second call begins the second preload and the third joins it. Finishing tells both, which makes
// three results, and the last call is answered at once from the loaded asset: four results from
// two preloads.
TEST_F(FoundationTest, EverybodyHearsOfARunningPreload) {
    Slow asset;
    std::vector<AssetLoadingResult> heard;
    const auto hear = [&](AssetLoadingResult result) { heard.push_back(result); };
    asset.Preload(hear);
    EXPECT_THAT(heard, ElementsAre(AssetLoadingResult::FAIL));
    asset.Preload(hear);
    asset.Preload(hear);
    EXPECT_EQ(asset.begun, 2);
    EXPECT_TRUE(asset.Loading());
    asset.finish(AssetLoadingResult::SUCCESS);
    asset.Preload(hear);
    EXPECT_EQ(heard.size(), 4u);
    EXPECT_EQ(asset.begun, 2);
}

TEST_F(FoundationTest, ResourcesByKey) {
    ResourceLoader<int, Sprite> shapes("Interface/");
    shapes.Bind(1, "Circle");
    EXPECT_THROW(shapes.Bind(1, "Ring"), std::invalid_argument);
    const auto circle = shapes.Get(1);
    // A new path does not touch what is loaded: Get returns the circle until Release lets go of
    // it, and only then is the ring read.
    shapes.Rebind(1, "Ring");
    EXPECT_EQ(shapes.Get(1), circle);
    EXPECT_TRUE(shapes.Release(1));
    EXPECT_EQ(shapes.Get(1)->Name(), "Interface/Ring");
    // Unbinding forgets the path but not the sprite, so the ring is still counted.
    shapes.Unbind(1);
    EXPECT_EQ(shapes.GetAll().size(), 1u);
    EXPECT_THROW(shapes.Get(2), std::filesystem::filesystem_error);
}

}
