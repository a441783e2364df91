/*
 * Picks a random named picture from a country's asset list. RandomFemale first settles which code
 * has a list, then loads that list and draws from it.
 */
#include "game/player/portraits/invented/FakeProfileList.h"
#include "engine/core/Random.h"

namespace kivo {

KIVO_ASSET(FakeProfileList)

void FakeProfileList::FakeProfile::Describe(Fields& f) {
    f("userName", userName)("pictureResource", pictureResource);
}

std::string FakeProfileList::FakeProfile::PictureResURL() const {
    return pictureResource.HasAnything() ? "res://" + pictureResource.RelativePath() : "";
}

void FakeProfileList::Describe(Fields& f) {
    f("fakeProfiles", fakeProfiles);
}

std::optional<FakeProfileList::FakeProfile> FakeProfileList::RandomFemale(const std::string& countryCode,
                                                                          std::string& nameCountryCode) {
    const auto listOf = [](const std::string& code) {
        const bool isCode = std::ranges::all_of(code, [](unsigned char c) { return std::isalpha(c); });
        return isCode ? Load<FakeProfileList>("FakeProfiles/Female/" + code) : nullptr;
    };
    nameCountryCode = listOf(countryCode) ? countryCode : "us";
    const auto list = listOf(nameCountryCode);
    // The "us" list may be missing or empty too, and Below needs at least one entry to choose
    // from.
    if (!list || list->fakeProfiles.empty())
        return std::nullopt;
    return list->fakeProfiles[Random::Shared().Below(static_cast<int>(list->fakeProfiles.size()))];
}

}
