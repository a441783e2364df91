/*
 * Tidies and judges a typed e-mail address by plain string rules. Both checks build on DomainOf:
 * without exactly one @ the domain is empty, and the address is then neither valid nor called
 * mistyped.
 */
#include "game/features/login/email/EmailAddress.h"
#include "engine/core/Utf.h"
#include "game/foundation/helpers/StringExtensions.h"

namespace kivo {

// Letters of other scripts count as letters.
static bool IsAddressWord(std::string_view text) {
    return !text.empty() && std::ranges::all_of(text, [](unsigned char c) {
        // The bytes are taken as unsigned, since isalnum must not get negative values.
        return std::isalnum(c) || c >= 0x80 || c == '_' || c == '-' || c == '.';
    });
}

std::string EmailAddress::CleanUp(std::string_view typed) {
    return ToLower(Trimmed(typed), "en");
}

std::string EmailAddress::DomainOf(std::string_view address) {
    return std::ranges::count(address, '@') == 1 ? ToLower(address.substr(address.find('@') + 1), "en") : "";
}

bool EmailAddress::IsValid(std::string_view address) {
    const std::string domain = DomainOf(address);
    // The ending needs two characters: "a.de" gives 4 - 1 = 3 and passes, "a.d" gives 2 and fails.
    const std::size_t lastPoint = domain.rfind('.');
    return IsAddressWord(address.substr(0, address.find('@'))) && IsAddressWord(domain) && lastPoint != domain.npos &&
        !domain.starts_with('.') && domain.find("..") == domain.npos && domain.size() - lastPoint > 2;
}

bool EmailAddress::LooksMistyped(std::string_view address) {
    const std::string domain = DomainOf(address);
    // The score is read as likeness: above 0.85 means nearly the same.
    return !domain.empty() && domain != WebMailDomain &&
        TypoScorer::GetStringLevenshteinDistance(domain, WebMailDomain) > 0.85;
}

}
