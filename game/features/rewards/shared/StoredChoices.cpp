/*
 * Keeps small facts about the reward games in the player preferences, under keys given by the
 * owner of each object. Nothing is cached: each read goes to the preferences.
 */
#include "game/features/rewards/shared/StoredChoices.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"

namespace kivo {

WheelOrigin RemembersOrigin::Origin() const {
    // A missing or unknown name counts as NONE.
    return EnumFromName<WheelOrigin>(KivoPlayerPrefs::GetString(key)).value_or(WheelOrigin::NONE);
}

void RemembersOrigin::SetOrigin(WheelOrigin origin) const {
    KivoPlayerPrefs::SetString(key, EnumName(origin));
}

int AdvertTickets::Count() const {
    return KivoPlayerPrefs::GetInt(key);
}

void AdvertTickets::Store(int count) const {
    KivoPlayerPrefs::SetInt(key, count);
    KivoPlayerPrefs::Save();
}

int RememberedTier::Tier() const {
    return KivoPlayerPrefs::GetInt(tierKey);
}

void RememberedTier::SetTier(int tier) const {
    KivoPlayerPrefs::SetInt(tierKey, tier);
    KivoPlayerPrefs::Save();
}

std::string RememberedTier::Event() const {
    return KivoPlayerPrefs::GetString(eventKey);
}

void RememberedTier::SetEvent(const std::string& guid) const {
    KivoPlayerPrefs::SetString(eventKey, guid);
}

void RememberedTier::BeginAnewUnless(const std::string& runningEvent) const {
    if (runningEvent == Event())
        return;
    // The tier is set last because SetTier also saves, which SetEvent doesn't.
    SetEvent(runningEvent);
    SetTier(0);
}

int RememberedTier::Clamp(int tier, std::size_t tierCount) {
    const int enabled = FirebaseRemote::Int(FirebaseRemoteKeys::MaxEnabledScratchTier, 6);
    // With 4 tiers and 6 enabled, tier 5 becomes 3. The lower bound is applied last, so an empty
    // list gives 0, not -1.
    return std::max(0, std::min({tier, enabled, static_cast<int>(tierCount) - 1}));
}

}
