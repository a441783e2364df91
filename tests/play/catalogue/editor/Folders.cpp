/*
 * Compares two folder trees line by line, and sorts season logos between a recent folder and an
 * archive by the number in their file names. CompareDirectories calls itself for each subfolder
 * that both sides have and joins the lines it gets back. CheckSeasonLogoConsistency lists both
 * logo folders first, then moves files by their distance from the season it is given. Both read
 * folders through EntriesOf, whose sorted set makes the order of reports and moves repeatable.
 */
#include "tests/play/catalogue/editor/Folders.h"

namespace kivo {

namespace fs = std::filesystem;

namespace {

// A folder that can't be opened counts as empty: the error code keeps the iterator from throwing,
// and it then equals the end iterator.
std::set<fs::path> EntriesOf(const fs::path& folder) {
    std::error_code ignored;
    return {fs::directory_iterator(folder, ignored), fs::directory_iterator()};
}

void MoveLogo(const fs::path& file, const fs::path& folder) {
    for (const fs::path& from : {file, fs::path(file.string() + ".meta")}) {
        // A logo without a .meta file is normal and passes silently, but a missing logo still
        // reaches the rename, so that its failure is logged.
        if (from != file && !fs::exists(from))
            continue;
        const std::string way = from.string() + " to " + (folder / from.filename()).string();
        std::error_code problem;
        fs::rename(from, folder / from.filename(), problem);
        problem ? Log::Error("Failed to move file from " + way + ": " + problem.message())
                : Log::Info("Moved file from " + way);
    }
}

}

std::string DirectoryComparer::CompareDirectories(const fs::path& path1, const fs::path& path2) {
    std::string lines;
    // Files come before folders, and the first path before the second. The second pass only
    // reports what the first path lacks; contents and subfolders are handled in the first pass
    // alone, or each difference would appear twice.
    for (const bool folders : {false, true})
        for (const bool isFirst : {true, false})
            for (const fs::path& entry : EntriesOf(fs::absolute(isFirst ? path1 : path2))) {
                const fs::path other = fs::absolute(isFirst ? path2 : path1), namesake = other / entry.filename();
                if (fs::is_directory(entry) != folders)
                    continue;
                // A name that is a file on one side and a folder on the other counts as missing on
                // both, and gives two lines.
                if (!fs::exists(namesake) || fs::is_directory(namesake) != folders)
                    lines +=
                        (folders ? "Directory " : "File ") + entry.string() + " is missing in " + other.string() + "\n";
                else if (isFirst && folders)
                    lines += CompareDirectories(entry, namesake);
                else if (isFirst && Content::ReadText(entry) != Content::ReadText(namesake))
                    lines += "File contents differ: " + entry.string() + " and " + namesake.string() + "\n";
            }
    return lines;
}

// Season 6 lasts up to March 2024, then each month adds one: January 2025 gives 6 + 12 + 1 - 3 =
// 16.
int SeasonLogoChecker::CalculateCurrentExpectedSeason(int year, int month) {
    return 6 + std::max(0, (year - 2024) * 12 + month - 3);
}

int SeasonLogoChecker::GetSeasonNumber(const fs::path& file) {
    const std::string name = file.stem();
    return name.find('_') == name.npos ? 0 : std::atoi(name.c_str() + name.find('_') + 1);
}

void SeasonLogoChecker::CheckSeasonLogoConsistency(const fs::path& dataFolder, int current) {
    const fs::path archive = dataFolder / "Content/Images/SeasonPass/SeasonsLogoImages";
    const fs::path recent = archive.string() + "_MostRecent";
    if (!fs::is_directory(recent))
        return Log::Warning("Directory does not exist: " + recent.string());
    const auto logosIn = [](const fs::path& folder) {
        // A multimap keeps several logos of one season; the highest season comes first.
        std::multimap<int, fs::path, std::greater<>> logos;
        for (const fs::path& file : EntriesOf(folder))
            if (file.extension() == ".png")
                logos.emplace(GetSeasonNumber(file), file);
        return logos;
    };
    const auto move = [&](const fs::path& file, const fs::path& to, const char* why) {
        Log::Error(Format(why, file.filename().string()) + Format(" (current expected season is {0}).", current));
        MoveLogo(file, to);
    };
    const auto delivered = logosIn(recent), archived = logosIn(archive);
    if (delivered.size() > 12)
        Log::Error("There are more than 12 files in SeasonsLogoImages_MostRecent.");
    // For season 16, logos 13 to 24 stay: twelve seasons, which is the limit checked above. A name
    // without a number counts as season 0 and goes to the archive.
    for (const auto& [season, file] : delivered)
        if (season < current - 3)
            move(file, archive, "File {0} in SeasonsLogoImages_MostRecent is too old, moving to SeasonsLogoImages");
        else if (season > current + 8)
            move(file, archive,
                 "File {0} in SeasonsLogoImages_MostRecent is going to be used too far into the future, moving to "
                 "SeasonsLogoImages");
    // Fetches a narrower range than the one that may stay, 15 to 20 for season 16, so a logo
    // brought in here isn't sent back by the next run in the same month.
    for (const auto& [season, file] : archived)
        if (season >= current - 1 && season <= current + 4)
            move(file, recent, "Moving file {0} from SeasonsLogoImages to SeasonsLogoImages_MostRecent");
}

}
