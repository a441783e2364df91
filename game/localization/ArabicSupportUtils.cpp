/*
 * Prepares right-to-left text for display: it looks for such letters, has them shaped and puts
 * parts in display order. Text without them comes back unchanged from the two Fix methods.
 */
#include "game/localization/ArabicSupportUtils.h"

#include "engine/core/Utf.h"
#include "engine/text/RightToLeft.h"

namespace kivo {

bool ArabicSupportUtils::IsRtl(std::string_view input) {
    // One letter is enough. The range spans the basic Hebrew and Arabic blocks; joined Arabic
    // forms lie above it.
    for (const char32_t c : CodePoints(input))
        if (c >= 0x590 && c <= 0x6FF)
            return true;
    return false;
}

std::string ArabicSupportUtils::FixIfRtl(std::string_view str, bool showTashkeel, bool useHinduNumbers) {
    return IsRtl(str) ? ShapeRightToLeft(str, showTashkeel, useHinduNumbers) : std::string(str);
}

std::string ArabicSupportUtils::FixNameIfRtl(std::string_view name) {
    return IsRtl(name) ? AsOneWord(FixIfRtl(name)) : std::string(name);
}

std::string ArabicSupportUtils::AsOneWord(std::string name) {
    // The new gap contains no plain space, so searching on from the same place can't find it
    // again.
    for (std::size_t at = 0; (at = name.find(' ', at)) != name.npos;)
        name.replace(at, 1, "\u2005");
    return name;
}

std::string ArabicSupportUtils::Join(std::initializer_list<std::string_view> parts) {
    std::string line, turned;
    bool isRtl = false;
    for (const std::string_view part : parts) {
        line += part;
        // Both orders are built at once, since a later part may decide: "a", "b", "c" give "abc"
        // or "cba".
        turned.insert(0, part);
        isRtl = isRtl || HasRightToLeftLetters(part); // also letters that are joined already
    }
    return isRtl ? turned : line;
}

}
