/*
 * Starts the journeys, either one in this process or several in a process each. A filter that can
 * fit more than one makes this program list the fitting tests by calling itself, and then call
 * itself again for each name. A filter that fits nothing counts as a failure.
 */
#include "tests/ThisProgram.h"
#include "tests/play/player/OtherPlayer.h"

#include <sstream>

namespace {

// A game lives once in a process, as its singletons do: every journey gets a process of its own.
int RunEachAlone() {
    const std::string filter = GTEST_FLAG_GET(filter);
    // The listing gets its filter through the environment, so the shell never sees its "*" or "?".
    setenv("GTEST_FILTER", filter.c_str(), true);
    FILE* listing = popen((kivo::ThisProgram() + " --gtest_list_tests").c_str(), "r");
    std::vector<std::string> journeys;
    std::string suite;
    for (char line[1000]; std::fgets(line, sizeof line, listing);) {
        std::string name;
        std::istringstream(line) >> name;
        // The list has suites at the start of a line, as "Table.", and their tests indented below,
        // so the two parts join to "Table.Deals".
        if (line[0] == ' ')
            journeys.push_back(suite + name);
        else
            suite = name;
    }
    pclose(listing);

    int failed = 0;
    for (const std::string& journey : journeys) {
        const bool passed =
            std::system((kivo::ThisProgram() + " --gtest_brief=1 --gtest_filter=" + journey).c_str()) == 0;
        std::printf("%s %s\n", passed ? "passed:" : "FAILED:", journey.c_str());
        std::fflush(stdout);
        failed += !passed;
    }
    if (journeys.empty())
        std::fprintf(stderr, "no journey fits %s\n", filter.c_str());
    return failed > 0 || journeys.empty();
}

}

int main(int argc, char** argv) {
    // A value set from outside wins here, as setenv does not overwrite; TZ below is set
    // regardless.
    for (const auto& [name, value] : {std::pair("SDL_VIDEODRIVER", "offscreen"),
                                      {"SDL_AUDIODRIVER", "dummy"},
                                      {"ALSOFT_DRIVERS", "null"},
                                      {"LP_NUM_THREADS", "0"}})
        setenv(name, value, false);
    setenv("TZ", "UTC", true);
    if (!std::getenv("KIVO_LOG"))
        setenv("KIVO_QUIET", "1", true);
    testing::InitGoogleMock(&argc, argv);
    if (const std::optional<int> result = kivo::play::OtherPlayer::ServeIfAsked())
        return *result;
    // The default filter "*" comes here too. Listing has to be excluded: the listing child
    // inherits the same filter and would otherwise list again without end. The children that play
    // get a full name and pass by.
    if (!GTEST_FLAG_GET(list_tests) && GTEST_FLAG_GET(filter).find_first_of("*:?") != std::string::npos)
        return RunEachAlone();
    setenv("KIVO_JOURNEY", GTEST_FLAG_GET(filter).c_str(), true);
    const int result = RUN_ALL_TESTS();
    // A run without tests returns success, so the count is asked as well.
    if (GTEST_FLAG_GET(list_tests) || testing::UnitTest::GetInstance()->test_to_run_count() > 0)
        return result;
    std::fprintf(stderr, "there is no such journey\n");
    return 1;
}
