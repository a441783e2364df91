#pragma once
#include <string_view>

namespace kivo::devserver {

// What players write reaches the records and the files of others, so what is broken ends here. A text is valid UTF-8
// without control characters, and has at most that many UTF-16 units, as the games count.
bool IsText(std::string_view text, std::size_t longest);
bool IsLine(std::string_view text, std::size_t longest); // also without line breaks, and with something to see
bool IsCountryCode(std::string_view text);               // two letters, or "??" for none

}
