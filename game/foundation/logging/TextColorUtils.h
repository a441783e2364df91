#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace kivo {

// Gives the data in a log line a colour of its own, always the same for the same text, so that an id can be followed
// through the log by eye.
class TextColorUtils {
public:
    // Colours ids, JSON, dates, time spans, paths, addresses and numbers; the first 21 of a message.
    static std::string ColorLog(std::string_view message);
    // Without a colour ("#rrggbb") it follows from the text. Texts shorter than the count stay as they are.
    static std::string FormatWithColorFirstChars(std::string_view text, std::size_t count, std::string color = {});
    // Reads a number to the base of 52: a to z are 0 to 25, A to Z 26 to 51. Throws for anything else.
    static std::int64_t LettersToNumber(std::string_view letters);
};

}
