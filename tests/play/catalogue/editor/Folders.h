#pragma once
#include <filesystem>

namespace kivo {

// One line for each difference; empty for equal folders.
struct DirectoryComparer {
    static std::string CompareDirectories(const std::filesystem::path& path1, const std::filesystem::path& path2);
};

// Keeps the logos of the seasons around the present one in the folder that is delivered, and the others in the archive.
struct SeasonLogoChecker {
    static int CalculateCurrentExpectedSeason(int year, int month);
    static int GetSeasonNumber(const std::filesystem::path& file); // "Logo_12_Winter.png"; 0 without one
    static void CheckSeasonLogoConsistency(const std::filesystem::path& dataFolder, int currentSeason);
};

}
