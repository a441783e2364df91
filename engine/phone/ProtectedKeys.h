#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace kivo {

// Secrets at rest. The key is made at the first use and lies apart from what it protects, in a file that only its
// owner can read. Who copies a preference file therefore holds nothing.
class ProtectedKeys {
public:
    static std::string Seal(std::string_view secret); // text; a different one each time
    // None for a text that wasn't sealed with this device's key, or was changed since.
    static std::optional<std::string> Unseal(std::string_view sealed);
};

}
