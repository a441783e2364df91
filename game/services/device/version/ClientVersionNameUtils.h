#pragma once
#include <string_view>

namespace kivo {

class ClientVersionNameUtils {
public:
    enum class ComparisonResult { EQUAL, GREATER, LESS };

    // Part by part, by their digits alone: 1.2 is 1.2.0, 2.0-beta is 2.0, and 1.10 comes after 1.9. Throws
    // std::out_of_range for a part that is too long to be a number.
    static ComparisonResult Compare(std::string_view versionLhs, std::string_view versionRhs);
};

}
