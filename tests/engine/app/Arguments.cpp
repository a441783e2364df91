/*
 * Starts the whole app from within a test, through the same RunApp and command line that a user
 * would have, and judges it by exit code, written picture and log. Exit code 0 is a finished run,
 * 1 a picture that couldn't be written and 2 wrong arguments. Runs are offscreen and end after a
 * fraction of a second. A deliberately failing component shows how far an error spreads.
 */
#include "engine/app/App.h"
#include "engine/core/Scenes.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace kivo {

// Puts the program's name in front, as a real command line has it. The words are taken by value
// because RunApp gets pointers into them, and the pointers are collected only after the insertion,
// which moves the strings.
static int RunWith(std::vector<std::string> words, const AppSetup& setup = {}) {
    words.insert(words.begin(), "kivo");
    std::vector<char*> pointers;
    for (std::string& word : words)
        pointers.push_back(word.data());
    return RunApp(static_cast<int>(pointers.size()), pointers.data(), setup);
}

TEST(AppTest, ValuesAreFoundHoweverTheyAreWritten) {
    // Values follow after a space or an equals sign. --flag is followed by another option and so
    // has no value, while -3, with its single dash, is the value of --shift.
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
    // An unknown scene, a missing value, a size that isn't one, a size of zero, seconds that
    // aren't a number, and a word that belongs to no option.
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
    // A picture left by an earlier run would otherwise pass for this one's.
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

// Throws on every call. Counting before the throw shows that Update is called again in later
// frames; the count is static because the scene's instance is gone when the test reads it.
class Careless : public Component {
public:
    void Awake() override { throw std::runtime_error("in Awake"); }
    void Update() override {
        ++frames;
        throw std::runtime_error("in Update");
    }
    static inline int frames = 0;
};
KIVO_COMPONENT(Careless)

TEST(AppTest, WhatIsBrokenEndsOnlyItself) {
    const std::filesystem::path folder = testing::TempDir() + "/broken";
    std::filesystem::create_directories(folder / "scenes");
    // Each stream is a temporary that closes at the end of its statement, so the files are
    // complete before the app reads them.
    std::ofstream(folder / "scenes/First.xml")
        << "<Scene><Space><Careless/></Space><Space><SpriteRenderer sprite='Not/There'/></Space></Scene>";
    std::ofstream(folder / "scenes/Torn.xml") << "<Scene><Space>";
    setenv("KIVO_CONTENT", folder.c_str(), 1);
    std::vector<std::string> lines;
    const auto listening = Log::Subscribe([&](const LogLine& line) { lines.push_back(line.text); });
    AppSetup setup;
    setup.firstScene = "First";
    setup.install = [](Container&) {
        // Loads the torn scene after 0.1 of the 0.4 seconds, while the first one is running.
        World::Current().GetScheduler().After(nullptr, 0.1f, Clock::Real, Callback<>([] { Scenes::Load("Torn"); }));
    };
    EXPECT_EQ(RunWith({"--offscreen", "--size", "160x90", "--seconds", "0.4"}, setup), 0);
    unsetenv("KIVO_CONTENT");
    // The tests that follow need the usual content again.
    Content::SetRoot("content");
    EXPECT_GT(Careless::frames, 1); // the first scene goes on where the second can't be read
    // Each mistake must have been reported, those in the scenes with file and line.
    for (const std::string text :
         {"in Awake", "in Update", "First.xml:1", "there is no picture Not/There", "Torn.xml:1"})
        EXPECT_TRUE(std::any_of(lines.begin(), lines.end(), [&](const std::string& line) {
            return line.find(text) != std::string::npos;
        })) << text;
}

}
