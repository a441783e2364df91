/*
 * Supplies invented player names from one asset, which holds a male and a female list for each
 * country and nicknames for everywhere else. The public name functions all go through Pick and
 * differ in the list they point to and in whether they pass an index.
 */
#include "engine/core/Random.h"
#include "engine/core/Templates.h"
#include "engine/core/Utf.h"
#include "game/player/portraits/invented/FakeUserRep.h"

namespace kivo {

class FakeUserNames : public Asset {
public:
    struct Country {
        std::string code;
        std::vector<std::string> male, female;
        void Describe(Fields& f) { f("code", code)("male", male).Required()("female", female).Required(); }
    };
    using List = std::vector<std::string> Country::*;

    void Describe(Fields& f) override { f("countries", countries).Required()("nicknames", nicknames).Required(); }
    static std::shared_ptr<FakeUserNames> Get() { return Asset::Load<FakeUserNames>("Avatar/FakeUserNames"); }

    // Without an index, any.
    std::string Pick(const std::string& countryCode, List list, std::optional<int> index) const {
        // Only the argument is lowered, so the codes in the asset must be lower case to be found.
        const auto country = std::ranges::find(countries, ToLower(countryCode, "en"), &Country::code);
        // `list` is a pointer to a member, which lets one function read either the male or the
        // female names of the country found.
        const std::vector<std::string>& names = country == countries.end() ? nicknames : (*country).*list;
        // For an unknown country a given index is ignored, so repeated calls with the same index
        // can return different nicknames.
        if (!index || country == countries.end())
            index = Random::Shared().Below(static_cast<int>(names.size()));
        // The index wraps round: in a list of 12 names, 14 gives the one at place 2. The list must
        // not be empty, as the remainder would then divide by zero.
        return names[static_cast<std::size_t>(*index) % names.size()];
    }

    std::vector<Country> countries;
    std::vector<std::string> nicknames;
};
KIVO_ASSET(FakeUserNames)

std::string FakeUserName::RandomMale(const std::string& countryCode) {
    return FakeUserNames::Get()->Pick(countryCode, &FakeUserNames::Country::male, {});
}

std::string FakeUserName::RandomFemale(const std::string& countryCode) {
    return FakeUserNames::Get()->Pick(countryCode, &FakeUserNames::Country::female, {});
}

std::string FakeUserName::Male(const std::string& countryCode, int index) {
    return FakeUserNames::Get()->Pick(countryCode, &FakeUserNames::Country::male, index);
}

std::string FakeUserName::Female(const std::string& countryCode, int index) {
    return FakeUserNames::Get()->Pick(countryCode, &FakeUserNames::Country::female, index);
}

std::vector<std::string> FakeUserName::CountriesWeHaveDataFor() {
    // This pointer keeps the asset alive while the loop reads from it.
    const auto names = FakeUserNames::Get();
    std::vector<std::string> codes;
    for (const auto& country : names->countries)
        codes.push_back(country.code);
    return codes;
}

}
