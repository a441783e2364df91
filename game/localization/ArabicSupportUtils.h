#pragma once
#include <string>
#include <string_view>

namespace kivo {

// For what players write and are called. The result is in display order and goes straight to a text component, or as
// an argument into a translated text.
class ArabicSupportUtils {
public:
    static bool IsRtl(std::string_view input); // any Arabic or Hebrew letter
    static std::string FixIfRtl(std::string_view str, bool showTashkeel = false, bool useHinduNumbers = false);
};

}
