#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace kivo {

// Finds authored files. A resource "UI/CreditsDialog" is the file content/ui/CreditsDialog.xml: folders are lower case
// on disk.
class Content {
public:
    static void SetRoot(std::string folder); // "content" unless said otherwise
    static const std::string& Root();
    // A second folder, named from the root, for what that one lacks: the screens of a program beside the game.
    static void LookAlsoIn(std::string folder);

    // The path on disk, existing or not.
    static std::string FileOf(std::string_view resource, std::string_view extension);
    static bool Exists(std::string_view resource, std::string_view extension);
    // Resources directly in a folder, sorted by name, without extension: List("FeatureFlags", ".xml").
    static std::vector<std::string> List(std::string_view folder, std::string_view extension,
                                         bool withSubfolders = false);
    static std::string ReadText(const std::string& file); // throws ContentError
};

}
