#pragma once
#include "game/foundation/content/AssetBundleCatalog.h"
#include "tests/engine/net/server/LocalServer.h"
#include "tests/foundation/Fixture.h"

#include <thread>

namespace kivo {

// A server of its own, the loaders as the game binds them, and frames that wait for the network.
struct ContentTest : FoundationTest {
    ContentTest() { DataFolder::ChooseStreaming(folder / "streaming"); }
    ~ContentTest() override { DataFolder::ChooseStreaming({}); }

    // A new run of the program on the same data folder.
    void Begin(int capacity = 3, std::int64_t largest = 1000) {
        container = std::make_unique<Container>();
        container->Bind<WebContentLoader>().OnNewObject().Eager();
        container->Bind<WebContentLoaderDisk>()
            .With(WebContentLoaderDisk::ConstructorOptions{"Cache", capacity, largest, false})
            .As<IWebContentLoaderDisk>()
            .WithId(AssetBundleCatalog::InjectId_WebContentLoaderDiskAssetBundles);
        container->Complete();
        web = container->Get<WebContentLoader>();
        disk = container->Get<WebContentLoaderDisk>(AssetBundleCatalog::InjectId_WebContentLoaderDiskAssetBundles);
    }

    bool Wait(const std::function<bool()>& done) {
        for (int i = 0; i < 30'000 && !done(); ++i) {
            world.Step(0.1f);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return done();
    }

    // What the disk loader answers: the content, or "none".
    std::string Load(const std::string& address) {
        std::optional<std::string> answer;
        disk->LoadContent(address, [&](const ContentBytes& bytes) { answer = bytes ? *bytes : "none"; });
        EXPECT_TRUE(Wait([&] { return answer.has_value(); })) << address;
        return answer.value_or("nothing");
    }
    std::filesystem::path FileOf(const std::string& address) {
        std::string path;
        disk->TryGetFilePath(address, path);
        return path;
    }

    LocalServer server;
    std::unique_ptr<Container> container;
    WebContentLoader* web = nullptr;
    WebContentLoaderDisk* disk = nullptr;
};

}
