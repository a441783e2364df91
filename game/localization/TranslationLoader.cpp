/*
 * Builds one table of keys and texts out of a language's files. loadStrings drops the comments,
 * cuts the rest into lines, splits each at its first '=' and takes the quotes off both halves. All
 * files go into the same table in order, so a later file overrides a key of an earlier one.
 */
#include "game/localization/TranslationLoader.h"

#include "game/foundation/helpers/StringExtensions.h"
#include "game/localization/LocalizationConfiguration.h"

#include <stdexcept>

namespace kivo {

namespace {

// Runs before the text is cut into lines, so a comment may span several. Its line breaks vanish
// with it, and what follows joins the line it began on.
std::string WithoutComments(std::string_view text) {
    std::string plain;
    plain.reserve(text.size());
    bool inComment = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const std::string_view two = text.substr(i, 2);
        if (two == "*/") {
            inComment = false;
            ++i;
            continue;
        }
        if (two == "/*")
            inComment = true;
        if (!inComment)
            plain += text[i];
    }
    return plain;
}

bool ContinuesCharacter(char byte) {
    return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

// Whatever stands first and last is taken for the quotes, also the curly ones that some editors put in.
std::string_view Unquote(std::string_view part) {
    // Both ends step over whole UTF-8 characters. A curly quote takes three bytes, so “Go” has 8
    // bytes with first = 3 and last = 5, which leaves Go.
    std::size_t first = 1, last = part.size();
    while (first < part.size() && ContinuesCharacter(part[first]))
        ++first;
    while (last > 0 && ContinuesCharacter(part[--last]))
        ;
    // Two straight quotes give first = last = 1, an empty text; a single one gives last = 0 and
    // throws.
    if (part.empty() || last < first)
        throw std::out_of_range("no quotes around \"" + std::string(part) + "\"");
    return part.substr(first, last - first);
}

std::string WithLineBreaks(std::string_view text) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i)
        if (text.substr(i, 2) == "\\n") {
            result += '\n';
            ++i;
        } else
            result += text[i];
    return result;
}

}

TranslationLoader::TranslationLoader(std::string_view locale, bool loadOnlySingleFile) {
    transTable.reserve(2000);
    auto files = LocalizationConfiguration().GetStringFileContentsForLocale(locale);
    // Leaves out the notification texts.
    if (loadOnlySingleFile)
        files.resize(1);
    for (const auto& file : files)
        if (file)
            loadStrings(*file);
}

TranslationLoader::TranslationLoader(const std::vector<std::optional<std::string>>& localeFileContents) {
    transTable.reserve(2000);
    for (const auto& file : localeFileContents)
        if (file)
            loadStrings(*file);
}

int TranslationLoader::loadStrings(std::string_view stringsText) {
    const std::string plain = WithoutComments(stringsText);
    int count = 0;
    for (std::size_t at = 0; at < plain.size();) {
        const std::size_t end = std::min(plain.find_first_of("\r\n", at), plain.size());
        std::string_view line = Trimmed(std::string_view(plain).substr(at, end - at));
        at = end + 1;
        while (line.ends_with(';'))
            line.remove_suffix(1);
        // A text may contain further '=' signs, a key can't. Lines without one are skipped.
        const std::size_t equals = line.find('=');
        if (equals == std::string_view::npos)
            continue;
        transTable.insert_or_assign(std::string(Unquote(Trimmed(line.substr(0, equals)))),
                                    WithLineBreaks(Unquote(Trimmed(line.substr(equals + 1)))));
        // Repeated keys count each time, so the sum can exceed the size of the table.
        ++count;
    }
    return count;
}

}
