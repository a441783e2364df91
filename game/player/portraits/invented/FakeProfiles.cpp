/*
 * Invents a profile around a user record: a history of won and lost games with matching totals.
 * Both classes keep what they made and hand out the same shared object again, one by a seed taken
 * from the record, the other as a single profile.
 */
#include "game/player/portraits/invented/FakeProfiles.h"
#include "engine/core/Random.h"
#include "game/net/NetworkGameData.h"
#include "game/player/portraits/avatars/AvatarData.h"

namespace kivo {

namespace {

using InventedProfile = Shared<DataMainServer::User::GetProfileInfoRes>;

InventedProfile Invent(const Shared<DataMainServer::UserRep>& user, Random& random) {
    const auto profile = InventedProfile::New();
    profile->UserRep = user;
    profile->EarnedTrophies.Edit();
    profile->FrienshipState = DataMainServer::User::ProfileFrienshipState::NONE;
    // The clamp bounds the loop below whatever the record says. Level 5 adds 10 games to the
    // random base, and a negative level adds none.
    const int games = random.Range(2, 10) + 2 * std::clamp(+user->Level, 0, 1000);
    int wins = 0;
    for (int i = 0; i < games; ++i) {
        const bool won = random.Value() < 0.35f;
        profile->GameWinHistory.push_back(won);
        wins += won;
    }
    profile->GameWinCount = wins;
    profile->GameLoseCount = games - wins;
    return profile;
}

}

InventedProfile MainMenuFakeProfile::GetProfileData(const Shared<DataMainServer::UserRep>& userRep) {
    const auto coins = static_cast<std::uint64_t>(userRep->Coins);
    // The upper half of the coins is folded onto the lower, so amounts beyond 32 bits still affect
    // the seed. A change of name, coins or level leads to a different past.
    const auto seed = static_cast<std::uint32_t>(StableHash(userRep->Name) + (coins ^ coins >> 32) + userRep->Level);
    InventedProfile& profile = _cacheResultMap[seed];
    if (!profile) {
        // A generator of its own makes the result depend on the seed alone and leaves the shared
        // one untouched.
        Random random(seed);
        profile = Invent(userRep, random);
    }
    return profile;
}

void GameFakeProfileDataStorage::Inject(Container& c) {
    c(gameDataProvider);
}

InventedProfile GameFakeProfileDataStorage::GetProfileData() {
    NetworkGameData& game = gameDataProvider->Data;
    const auto opponent = game.SeatUserReps().find(game.OpponentUserSeatId);
    // Without an opponent this returns an empty result and a later call tries again; once made,
    // the profile stays.
    if (generatedData || opponent == game.SeatUserReps().end() || !opponent->second)
        return generatedData;
    generatedData = Invent(opponent->second, Random::Shared());
    const int wins = generatedData->GameWinCount;
    // Below needs a positive bound. With 8 wins it gives at most 7, so at most 5 gins, and the
    // other 3 wins become knocks.
    const int gins = wins > 0 ? Random::Shared().Below(wins) * 3 / 4 : 0;
    generatedData->GameRoundGinCount = gins;
    generatedData->GameRoundKnockCount = wins - gins;
    return generatedData;
}

}
