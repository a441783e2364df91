#pragma once
#include <initializer_list>
#include <string>
#include <string_view>

namespace kivo {

// For what players write and are called. The result is in display order and goes straight to a text component, or as
// an argument into a translated text.
class ArabicSupportUtils {
public:
    static bool IsRtl(std::string_view input); // any Arabic or Hebrew letter
    static std::string FixIfRtl(std::string_view str, bool showTashkeel = false, bool useHinduNumbers = false);
    static std::string FixNameIfRtl(std::string_view name); // a name within a text
    // A long name gets gaps with which it counts as one word, and the text around it keeps its direction. It may wrap.
    static std::string AsOneWord(std::string name);
    // Translated words, signs and numbers, which are in display order already, as one line: it begins where one reads.
    static std::string Join(std::initializer_list<std::string_view> parts);
};

}
