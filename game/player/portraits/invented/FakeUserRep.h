#pragma once
#include "engine/core/Container.h"
#include "protocol/records/shared/User.h"

namespace kivo {

class AvatarFrames;
class AvatarImageProvider;
class UserRepStorage;

// Makes up a plausible player: for games against the computer, and for whoever has no profile. Such a record carries
// the all-zero user id.
class FakeUserRep {
public:
    enum class Gender { Male, Female };

    void Inject(Container& c);

    // The same player for the same seed; -1 leaves it to chance.
    Shared<DataMainServer::UserRep> CreateFakeRandomly(int seed = -1);
    Shared<DataMainServer::UserRep> CreateFake(Gender gender);
    static std::string FigureOutCountryCode(const std::string& localUserCountryCode);
    int GetAvatarFrame(const std::string& userName) const;
    static void LevelAndCoins(int& level, std::int64_t& coins);

private:
    UserRepStorage* userRepresentation = nullptr;
    AvatarImageProvider* avatarImageProvider = nullptr;
    AvatarFrames* frames = nullptr;
};

// First names by country; where there are none, a nickname.
class FakeUserName {
public:
    static std::string RandomMale(const std::string& countryCode);
    static std::string RandomFemale(const std::string& countryCode);
    static std::string Male(const std::string& countryCode, int index); // the list repeats
    static std::string Female(const std::string& countryCode, int index);
    static std::vector<std::string> CountriesWeHaveDataFor();
};

// Photographs of invented people. In one country a photograph always carries the same name.
class FakeProfileWithCdnPictureUrlList {
public:
    struct FakeProfile {
        std::string AssetBundleName, UserName;
        std::string PictureUrl() const { return "assetbundle://" + AssetBundleName; }
    };
    static std::vector<FakeProfile> CreateList(bool isFemale, const std::string& countryCode);
    static FakeProfile RandomFemale(const std::string& countryCode);
    static FakeProfile RandomMale(const std::string& countryCode);
};

}
