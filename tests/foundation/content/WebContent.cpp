/*
 * Downloads are tested against a local server, first through the loader that keeps contents in
 * memory, then through the one that keeps them on the disk. Callbacks are answered while Wait
 * steps the world, or within the call itself when the content is known. The server's count of
 * requests shows whether an answer was fetched or kept. Calling Begin again drops the memory but
 * not the Cache folder, which is how the disk tests restart the program.
 */
#include "engine/storage/Files.h"
#include "tests/foundation/content/Fixture.h"

#include <fstream>

namespace kivo {

using namespace testing;

TEST_F(ContentTest, EverybodyWhoAsksSharesOneDownload) {
    Begin();
    server.Offer("/face", "a face");
    const std::string address = server.At("http", "/face");
    std::vector<std::string> heard;
    const auto hear = [&](const std::string& who) {
        return [&heard, who](const ContentBytes& bytes) { heard.push_back(who + (bytes ? *bytes : "none")); };
    };
    web->LoadContent(address, hear("1 "));
    // This listener stands between the other two, so its exception must not keep the later one
    // from being told.
    web->LoadContent(address, [](const ContentBytes&) { throw std::runtime_error("a broken listener"); });
    // Spaces and line ends around an address do not count, so this request joins the running
    // download.
    web->LoadContent("  " + address + "\n", hear("2 "));
    EXPECT_TRUE(web->IsLoading(address));
    EXPECT_TRUE(Wait([&] { return heard.size() == 2; }));
    EXPECT_FALSE(web->IsLoading(address));

    // A known content is answered before LoadContent returns. With the last argument true, as in
    // the next call, the answer waits for a frame, and so the count is still 3 right after it.
    web->LoadContent(address, hear("known "));
    EXPECT_THAT(heard, ElementsAre("1 a face", "2 a face", "known a face"));
    web->LoadContent(address, hear("later "), 15, true, true);
    EXPECT_EQ(heard.size(), 3u);
    Frames(2);
    EXPECT_EQ(heard.back(), "later a face");
    EXPECT_EQ(server.Asked("/face"), 1);
}

TEST_F(ContentTest, FailuresAreForgottenAndTellNoSecrets) {
    Begin();
    std::ofstream(folder / "private") << "private";
    // Without this folder the path "../private" would lead nowhere and fail for that reason alone.
    // With it the path reaches a real file, which must be refused.
    std::filesystem::create_directories(folder / "streaming");
    for (const std::string& address :
         {server.At("http", "/missing?token=secret"), server.At("http", "/missing?token=secret"),
          "file://" + (folder / "private").string(), (folder / "private").string(), std::string("../private"),
          std::string("no address"), std::string()}) {
        // Empty means that no answer came, false that the answer was null. Both the wait and the
        // check need the difference.
        std::optional<bool> came;
        web->LoadContent(address, [&](const ContentBytes& bytes) { came = bytes != nullptr; });
        EXPECT_TRUE(Wait([&] { return came.has_value(); })) << address;
        EXPECT_FALSE(came.value_or(true)) << address;
    }
    // The same address was asked for twice and reached the server twice, so a failure is not kept
    // as an answer.
    EXPECT_EQ(server.Asked("/missing"), 2);
    EXPECT_THAT(log, AllOf(HasSubstr("StatusCode: 404"), Not(HasSubstr("secret"))));

    std::optional<bool> came;
    // The last argument limits the size for this one request, and a content above it is answered
    // with null.
    web->LoadContent(
        server.At("http", "/big"), [&](const ContentBytes& bytes) { came = bytes != nullptr; }, 15, true, false, 999);
    EXPECT_TRUE(Wait([&] { return came.has_value(); }));
    EXPECT_FALSE(*came);
}

TEST_F(ContentTest, MemoryKeepsWhatWasUsedLast) {
    Begin();
    const auto ask = [&](const std::string& path) {
        bool came = false;
        web->LoadContent(server.At("http", path), [&](const ContentBytes&) { came = true; });
        EXPECT_TRUE(Wait([&] { return came; }));
    };
    for (const char* path : {"/a", "/b", "/c"})
        server.Offer(path, std::string(400'000, 'x'));
    // Two of these contents fit into memory and a third does not. The second /a is answered from
    // memory and makes /b the one unused longest, so /c pushes /b out. Then /a is still known and
    // /b is fetched a second time.
    for (const char* path : {"/a", "/b", "/a", "/c", "/a", "/b"})
        ask(path);
    EXPECT_EQ(server.Asked("/a"), 1);
    EXPECT_EQ(server.Asked("/b"), 2);
}

// No frame passes between the requests, so none can finish. The loader holds 200, and numbers 200
// and 201 push out 0 and 1, whose callers are told with null within the call.
TEST_F(ContentTest, AFullQueueLosesItsOldest) {
    Begin();
    std::vector<int> lost;
    for (int i = 0; i < 202; ++i)
        web->LoadContent(server.At("http", "/" + std::to_string(i)), [&lost, i](const ContentBytes& bytes) {
            if (!bytes)
                lost.push_back(i);
        });
    EXPECT_THAT(lost, ElementsAre(0, 1));
}

TEST_F(ContentTest, TheDiskKeepsWhatWasUsedLast) {
    Begin(3, 1000);
    server.Offer("/limit", std::string(1000, 'x'));
    server.Offer("/above", std::string(1001, 'x'));
    // The first three fill the cache, and the second use of /1 leaves /2 as the oldest. The
    // content of 1001 bytes is delivered but not stored, so it costs no other file its place. /4
    // then replaces /2, while a content of exactly 1000 bytes is allowed.
    for (const char* path : {"/1", "/2", "/limit", "/1", "/above", "/4"}) {
        Load(server.At("http", path));
        // The order of use is read from the times of the files. Without the pause two of them
        // could be equal and the wrong file might go.
        std::this_thread::sleep_for(std::chrono::milliseconds(10)); // files tell their time in ticks of the kernel
    }
    std::vector<bool> kept;
    for (const char* path : {"/1", "/2", "/limit", "/above", "/4"})
        kept.push_back(std::filesystem::exists(FileOf(server.At("http", path))));
    EXPECT_THAT(kept, ElementsAre(true, false, true, false, true));

    Begin();
    const int before = server.requests;
    disk->PreloadContent(server.At("http", "/1"));
    EXPECT_EQ(Load(" " + server.At("http", "/1")), "hello");
    EXPECT_EQ(server.requests, before);
    // A file's name is 64 characters and the extension of the address. An address with a query
    // gets no extension.
    EXPECT_EQ(FileOf("http://x/Film.mp4").filename().string().substr(64), ".mp4");
    EXPECT_EQ(FileOf("http://x/Film.mp4?a=1").filename().string().size(), 64u);
}

// Whatever happened to the folder: what was whole is still there, the rest is named, dropped and fetched again.
TEST_F(ContentTest, DamagedFilesAreFetchedAgain) {
    // There is room for more than the four files, so a second download can only come from damage.
    Begin(10);
    const std::vector<std::string> names = {"whole", "short", "empty", "changed"};
    for (const std::string& name : names) {
        server.Offer("/" + name, "the content of " + name);
        Load(server.At("http", "/" + name));
    }
    const auto file = [&](const std::string& name) { return FileOf(server.At("http", "/" + name)); };
    std::filesystem::resize_file(file("short"), 5);
    std::filesystem::resize_file(file("empty"), 0);
    // Opened this way the file is not cut, and only its first three bytes change. Its length stays
    // right, so the damage shows in the content alone.
    std::fstream(file("changed")) << "THE";
    // This is what a write leaves behind when it is interrupted: part of the content under the
    // file's name with an ending. The next run must remove it without harm to the whole file
    // beside it.
    const std::string leftover = file("whole").string() + ".Ab12Cd";
    std::ofstream(leftover) << "the con";

    Begin(10);
    for (const std::string& name : names) {
        EXPECT_EQ(Load(server.At("http", "/" + name)), "the content of " + name);
        EXPECT_EQ(server.Asked("/" + name), name == "whole" ? 1 : 2);
        EXPECT_EQ(log.find("dropped " + file(name).string()) != log.npos, name != "whole") << log;
    }
    EXPECT_FALSE(std::filesystem::exists(leftover));
}

// The cache is full at two files, so storing a third would push one out. As the write fails, both
// must still be there, with no partial file beside them, and the caller gets all 50,000 bytes
// nevertheless.
TEST_F(ContentTest, AFullDiskCostsNothingThatWasStored) {
    Begin(2, 100'000);
    Load(server.At("http", "/1"));
    Load(server.At("http", "/2"));
    server.Offer("/large", std::string(50'000, 'x'));

    {
        const FullDisk full(20'000);
        EXPECT_EQ(Load(server.At("http", "/large")).size(), 50'000u);
    }
    EXPECT_THAT(log, HasSubstr("Failed save file"));
    std::vector<std::filesystem::path> left;
    for (const auto& entry : std::filesystem::directory_iterator(folder / "Cache"))
        left.push_back(entry.path());
    EXPECT_THAT(left, UnorderedElementsAre(FileOf(server.At("http", "/1")), FileOf(server.At("http", "/2"))));
}

}
