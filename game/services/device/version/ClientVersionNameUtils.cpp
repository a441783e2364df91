/*
 * Compares two version texts by turning each into a list of numbers and comparing the lists from
 * the left.
 */
#include "game/services/device/version/ClientVersionNameUtils.h"

#include <stdexcept>

namespace kivo {

namespace {

std::vector<int> VersionNumbers(std::string_view version) {
    // The first zero is there from the start, so a text without digits counts as version 0.
    std::vector<int> numbers{0};
    for (const char sign : version) {
        if (sign == '.')
            numbers.push_back(0);
        if (sign < '0' || sign > '9')
            continue;
        // Worked out in 64 bits, since 2147483647 * 10 + 9 would overflow an int before the check.
        const std::int64_t longer = numbers.back() * std::int64_t(10) + (sign - '0');
        if (longer > INT32_MAX)
            throw std::out_of_range("a part of the version is too long");
        numbers.back() = static_cast<int>(longer);
    }
    return numbers;
}

}

ClientVersionNameUtils::ComparisonResult ClientVersionNameUtils::Compare(std::string_view versionLhs,
                                                                         std::string_view versionRhs) {
    std::vector<int> left = VersionNumbers(versionLhs), right = VersionNumbers(versionRhs);
    // Without the added zeros, {1, 2} would count as less than {1, 2, 0}.
    left.resize(std::max(left.size(), right.size()));
    right.resize(left.size());
    return left == right ? ComparisonResult::EQUAL : left > right ? ComparisonResult::GREATER : ComparisonResult::LESS;
}

}
