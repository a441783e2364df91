/*
 * Builds user records for invented players, with a name, a face, a country, a level, coins and an
 * avatar frame. CreateFakeRandomly chooses the gender and can swap in a seeded generator for the
 * duration; CreateFake and its helpers draw from the shared generator, so they follow that seed.
 * Only the frame has its own generator, seeded by the finished name. Photographs come from
 * numbered files, each paired with a name for the chosen country.
 */
#include "game/player/portraits/invented/FakeUserRep.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "game/player/portraits/avatars/AvatarDataParser.h"
#include "game/player/portraits/avatars/AvatarFrames.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"

namespace kivo {

// The list must have an entry. The result is a copy, so a temporary list can be passed in.
template <class T> static T AnyOf(const std::vector<T>& list) {
    return list[Random::Shared().Below(static_cast<int>(list.size()))];
}

void FakeUserRep::Inject(Container& c) {
    c(userRepresentation, avatarImageProvider, frames);
}

Shared<DataMainServer::UserRep> FakeUserRep::CreateFakeRandomly(int seed) {
    const auto create = [this] { return CreateFake(Random::Shared().Below(100) > 49 ? Gender::Female : Gender::Male); };
    // -1 stands for no seed, and the shared generator then simply runs on.
    if (seed == -1)
        return create();
    // What the rest of the game leaves to chance must not repeat itself after every seeded player.
    const Random unseeded = std::exchange(Random::Shared(), Random(static_cast<std::uint32_t>(seed)));
    // The seed fixes the sequence of draws made in here, so adding, removing or reordering a draw
    // changes the player that a seed gives.
    const auto user = create();
    Random::Shared() = unseeded;
    return user;
}

Shared<DataMainServer::UserRep> FakeUserRep::CreateFake(Gender gender) {
    using Photos = FakeProfileWithCdnPictureUrlList;
    Random& random = Random::Shared();
    const bool isFemale = gender == Gender::Female;
    const auto self = userRepresentation->UserRepData();
    // Without a loaded record the own country is empty, and the name lookup then falls back to
    // nicknames if that country is used.
    const std::string country = FigureOutCountryCode(self ? std::string(self->CountryCode) : std::string());

    const auto user = Shared<DataMainServer::UserRep>::New();
    user->Name = Format("Guest{0}", random.Range(1000, 10000));
    // Half of the players get a photograph with its name. Of the rest, 80 in 100 get a name from
    // the lists, which is 40% of all, and the last 10% stay "Guest" with a number.
    if (random.Below(100) <= 49) {
        const Photos::FakeProfile photo = isFemale ? Photos::RandomFemale(country) : Photos::RandomMale(country);
        user->Name = photo.UserName;
        user->PictureURL = photo.PictureUrl();
    } else if (random.Below(100) <= 79)
        user->Name = isFemale ? FakeUserName::RandomFemale(country) : FakeUserName::RandomMale(country);

    int level = 0;
    std::int64_t coins = 0;
    LevelAndCoins(level, coins);
    // An avatar is drawn only for a player without a photograph.
    if (user->PictureURL.empty())
        user->AvatarData = isFemale ? avatarImageProvider->GetRandomFemale() : avatarImageProvider->GetRandomMale();
    user->Coins = coins;
    user->CountryCode = country;
    // The name must be final by now, as the frame is derived from it.
    user->AvatarFrameId = GetAvatarFrame(user->Name);
    user->Level = level;
    user->UserId = UserRepExtensions::FakeUserId;
    return user;
}

std::string FakeUserRep::FigureOutCountryCode(const std::string& localUserCountryCode) {
    // In 20 of 100 cases the player comes from the user's own country, otherwise from any country
    // with names, which may be the same one.
    return Random::Shared().Below(100) < 20 ? localUserCountryCode : AnyOf(FakeUserName::CountriesWeHaveDataFor());
}

void FakeUserRep::LevelAndCoins(int& level, std::int64_t& coins) {
    level = Random::Shared().Range(2, 8);
    // Integer division rounds the coins down to a multiple of 60: at level 5 a draw of 1000
    // becomes 960.
    coins = Random::Shared().Range(level * 200, level * 800) / 60 * 60;
}

int FakeUserRep::GetAvatarFrame(const std::string& userName) const {
    // Seeding with the name gives the same name the same frame for as long as the set of frames
    // stays the same.
    Random random(StableHash(userName));
    const bool isPlain = random.Value() < 0.3f;
    std::vector<AvatarFrames::Frame> candidates = frames->All();
    // About 30% of names choose among the frames unlocked by default, the others among those a
    // giftbox can drop. If none fits, the frame is 0.
    std::erase_if(candidates,
                  [&](const auto& frame) { return !(isPlain ? frame.isUnlockedByDefault : frame.canDropFromGiftbox); });
    return candidates.empty() ? 0 : candidates[random.Below(std::max(1, static_cast<int>(candidates.size()) - 1))].id;
}

std::vector<FakeProfileWithCdnPictureUrlList::FakeProfile>
FakeProfileWithCdnPictureUrlList::CreateList(bool isFemale, const std::string& countryCode) {
    std::vector<FakeProfile> list;
    // The bounds are the numbers of pictures for each gender. Files count from 1 with three
    // digits, so index 0 is "_001.jpg", and the same index selects the name. In a country with its
    // own lists a photograph therefore keeps its name from call to call.
    for (int i = 0; i < (isFemale ? 16 : 27); ++i)
        list.push_back({Format("Assets/AssetBundleAssets/FakeProfilePictures/{0}_{1:D3}.jpg",
                               isFemale ? "Female/Avatar_photo_woman" : "Male/Avatar_photo_man", i + 1),
                        isFemale ? FakeUserName::Female(countryCode, i) : FakeUserName::Male(countryCode, i)});
    return list;
}

FakeProfileWithCdnPictureUrlList::FakeProfile
FakeProfileWithCdnPictureUrlList::RandomFemale(const std::string& countryCode) {
    return AnyOf(CreateList(true, countryCode));
}

FakeProfileWithCdnPictureUrlList::FakeProfile
FakeProfileWithCdnPictureUrlList::RandomMale(const std::string& countryCode) {
    return AnyOf(CreateList(false, countryCode));
}

}
