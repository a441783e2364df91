/*
 * Real bundles are packed from tiny drawings and loaded back through the catalogue, so that a
 * picture's width tells which version of it arrived. Publish puts the same bundles on the test's
 * server and in the streaming folder. BeginRun must come before a Request, because it makes the
 * catalogue, and a second BeginRun stands for a restart on the same disk cache. The last test
 * leaves the server aside and checks the bundle format in memory.
 */
#include "engine/phone/Device.h"
#include "engine/storage/Files.h"
#include "game/foundation/behaviours/Run.h"
#include "tests/foundation/content/Fixture.h"
#include "tools/pack/Publish.h"

namespace kivo {

using namespace testing;

// Publishes pictures of different widths, packed by the authors' tool, on the test's server or in the program's folder.
struct BundleTest : ContentTest {
    BundleTest() {
        Device::Current().platform = Platform::Android;
        AssetBundleProjectSettings::Load().BaseURL = server.At("http", "/bundles");
        Draw("boards/Board_010", 30);
        Draw("boards/Board_011", 31);
        Draw("faces/Face_1", 20);
        Publish();
    }
    // The settings outlive the test, so the address of its server must not stay in them.
    ~BundleTest() override { AssetBundleProjectSettings::Load().BaseURL.clear(); }

    void Draw(const std::string& name, int width) {
        WriteFile(folder / "content/assets/pictures" / (name + ".svg"),
                  "<svg xmlns='http://www.w3.org/2000/svg' width='" + std::to_string(width) + "' height='10'/>");
    }
    void Publish() {
        const std::filesystem::path target = folder / "streaming/AssetBundles";
        PublishBundles(folder / "content", "Assets/Pictures", target);
        // The file names are those that the packer chose, so a bundle or catalogue published again
        // under the same name takes the place of the old answer.
        for (const auto& entry : std::filesystem::directory_iterator(target))
            server.Offer("/bundles/Android/" + entry.path().filename().string(), ReadFile(entry.path()).value());
    }
    void BeginRun() {
        // Ten files of up to 100,000 bytes instead of the fixture's 3 and 1000, so that the limits
        // of the disk cache play no part in these tests.
        Begin(10, 100'000);
        container->Bind<AssetBundleCatalog>().OnNewObject().Eager();
        catalog = container->Get<AssetBundleCatalog>();
    }
    void Request(const std::string& name) {
        // The callbacks keep an index and not a reference, since a later push_back may move the
        // vector while this load is still running. A width of -1 means no answer yet.
        const std::size_t place = widths.size();
        widths.push_back(-1);
        Run::Routine(catalog->LoadAsset(
            name, [this, place](const BundleAsset& asset) { widths[place] = asset.texture->Width(); },
            [this, place] { widths[place] = 0; }));
    }
    int Width(const std::string& name) { // 0 where the load fails
        Request(name);
        EXPECT_TRUE(Wait([&] { return widths.back() >= 0; })) << name;
        return widths.back();
    }

    AssetBundleCatalog* catalog = nullptr;
    std::vector<int> widths;
};

// Two pictures of one bundle and one that does not exist are asked for together: the widths become
// 30, 31 and 0 after a single download of the bundle. Names match whatever their case, and with
// .png or no extension, though the files drawn are .svg.
TEST_F(BundleTest, OneBundleServesAllWhoAskAndTheNextRun) {
    BeginRun();
    Request("Assets/Pictures/Boards/Board_010.png");
    Request("assets/pictures/boards/board_011");
    Request("Assets/Pictures/Boards/Board_012.png");
    EXPECT_TRUE(Wait([&] { return std::ranges::min(widths) >= 0; }));
    EXPECT_THAT(widths, ElementsAre(30, 31, 0));
    EXPECT_EQ(server.Asked("/bundles/Android/boards"), 1);

    BeginRun();
    // The new run has an empty memory but the old cache folder, so the load that follows must not
    // cost a request.
    const int before = server.requests;
    EXPECT_EQ(Width("Assets/Pictures/Boards/Board_011.png"), 31);
    EXPECT_EQ(server.requests, before);
}

// The boards are loaded before the second Publish and the faces only after it. The faces' new
// bundle must therefore be found within the same run, while the new width of the board, 35 instead
// of 30, is asked for after a restart although the old bundle was stored.
TEST_F(BundleTest, WhatIsPublishedAnewReplacesTheOld) {
    BeginRun();
    EXPECT_EQ(Width("Assets/Pictures/Boards/Board_010.png"), 30);
    Draw("boards/Board_010", 35);
    Draw("faces/Face_1", 25);
    Draw("faces/Face_2", 26);
    Publish();
    EXPECT_EQ(Width("Assets/Pictures/Faces/Face_1.png"), 25); // the known catalogue still names the old bundle
    EXPECT_EQ(Width("Assets/Pictures/Faces/Face_2.png"), 26);

    BeginRun();
    EXPECT_EQ(Width("Assets/Pictures/Boards/Board_010.png"), 35);
}

TEST_F(BundleTest, ABundleThatTheCatalogueDoesNotNameIsRefused) {
    BeginRun();
    // A well-formed bundle, but not the one that was published. It must give no picture and must
    // not stay on the disk, where a later run would find it. After Publish the same run loads the
    // picture, so the refusal is not remembered.
    server.Offer("/bundles/Android/faces", AssetBundle::Pack({{"assets/pictures/faces/face_1.svg", "<svg/>"}}));
    EXPECT_EQ(Width("Assets/Pictures/Faces/Face_1.png"), 0);
    EXPECT_FALSE(std::filesystem::exists(FileOf(server.At("http", "/bundles/Android/faces"))));
    Publish();
    EXPECT_EQ(Width("Assets/Pictures/Faces/Face_1.png"), 20);
}

TEST_F(BundleTest, WithoutAServerTheDeliveredBundlesServe) {
    // This must precede BeginRun, so that the catalogue starts without a server and reads from the
    // streaming folder that Publish filled.
    AssetBundleProjectSettings::Load().BaseURL.clear();
    BeginRun();
    EXPECT_EQ(Width("Assets/Pictures/Faces/Face_1.jpg"), 20);
    EXPECT_EQ(server.requests, 0);
}

TEST(AssetBundle, ReadsOnlyWholeBundles) {
    const std::string whole = AssetBundle::Pack({{"one", "first"}, {"two", ""}, {"three", "last"}});
    const auto open = [](std::string bytes) {
        return AssetBundle::FromMemory("b", std::make_shared<std::string>(bytes));
    };
    ASSERT_TRUE(open(whole));
    // The third file given is the third one read, so packing keeps the order, and the empty file
    // before it takes its place like the others.
    EXPECT_EQ(open(whole)->Files()[2].bytes, "last");
    // Every shorter beginning, from no bytes up to one byte less than the whole, must be refused.
    for (std::size_t length = 0; length < whole.size(); ++length)
        EXPECT_FALSE(open(whole.substr(0, length))) << length;
    std::string greedy = whole;
    // The length stays as it was and only the count of files becomes absurd, so it must be checked
    // against the bytes at hand before it is relied on.
    greedy.replace(12, 8, 8, '\xFF'); // more files than there are atoms
    EXPECT_FALSE(open(greedy));
}

}
