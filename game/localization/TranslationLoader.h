#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace kivo {

struct TextHash : std::hash<std::string_view> {
    using is_transparent = void;
};
using TextTable = std::unordered_map<std::string, std::string, TextHash, std::equal_to<>>;

// Reads a language's texts. A line is   "KEY" = "The text";   where \n breaks the shown line, comments stand between
// /* and */, quotes inside the text are plain quotes, and of several entries with one key the last one counts.
class TranslationLoader {
public:
    explicit TranslationLoader(std::string_view locale, bool loadOnlySingleFile = false);
    explicit TranslationLoader(const std::vector<std::optional<std::string>>& localeFileContents);

    // Answers how many entries were read. Throws std::out_of_range for a key or text too short to have quotes.
    int loadStrings(std::string_view stringsText);

    const TextTable& Translations() const { return transTable; }
    auto begin() const { return transTable.begin(); }
    auto end() const { return transTable.end(); }

private:
    TextTable transTable;
};

}
