#include "engine/app/App.h"
#include "engine/core/Scenes.h"

#include <filesystem>
#include <gtest/gtest.h>

namespace kivo {

static int RunWith(std::vector<std::string> words, const AppSetup& setup = {}) {
    words.insert(words.begin(), "kivo");
    std::vector<char*> pointers;
    for (std::string& word : words)
        pointers.push_back(word.data());
    return RunApp(static_cast<int>(pointers.size()), pointers.data(), setup);
}

TEST(AppTest, ValuesAreFoundHoweverTheyAreWritten) {
    const char* words[] = {"kivo", "--offscreen", "--server", "ws://x", "--seconds=1.5", "--flag", "--shift", "-3"};
    const Arguments arguments(8, words);
    EXPECT_TRUE(arguments.Has("offscreen"));
    EXPECT_EQ(arguments.Get("server"), "ws://x");
    EXPECT_EQ(arguments.Number("seconds", 0), 1.5);
    EXPECT_EQ(arguments.Number("shift", 0), -3);
    EXPECT_TRUE(arguments.Has("flag"));
    EXPECT_EQ(arguments.Get("absent", "standard"), "standard");
}

TEST(AppTest, WrongArgumentsEndWithTwoBeforeAnyWindowOpens) {
    for (const std::vector<std::string>& words : {std::vector<std::string>{"--scene", "Nowhere"},
                                                  {"--scene"},
                                                  {"--size", "wide"},
                                                  {"--size", "0x5"},
                                                  {"--seconds", "soon"},
                                                  {"Tour"}})
        EXPECT_EQ(RunWith(words, {.firstScene = Scenes::Names().front()}), 2) << words.back();
}

TEST(AppTest, TheGameGetsItsArgumentsAndLeavesAPicture) {
    const std::string file = testing::TempDir() + "/shot.png";
    std::filesystem::remove(file);
    AppSetup setup;
    setup.firstScene = Scenes::Names().front();
    std::string server;
    setup.install = [&](Container& project) { server = project.Get<Arguments>()->Get("server"); };
    EXPECT_EQ(
        RunWith({"--offscreen", "--size", "160x90", "--seconds", "0.1", "--shot", file, "--server", "there"}, setup),
        0);
    EXPECT_EQ(server, "there");
    EXPECT_GT(std::filesystem::file_size(file), 100u);
    EXPECT_EQ(RunWith({"--offscreen", "--seconds", "0.1", "--shot", "/nowhere/shot.png"}, setup), 1);
}

}
