/*
 * Tells whether the newest club message has been read, by comparing its time with a mark that is
 * kept in memory and in the player prefs.
 */
#include "game/player/contacts/club/LastReadClubMessage.h"

#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/player/contacts/club/ClubInfoRepresentation.h"
#include "game/services/account/UserRepStorage.h"

namespace kivo {

static constexpr char readMarkKey[] = "LastReadClubMessage_KEY";

void LastReadClubMessage::Inject(Container& c) {
    c(clubInfo, userRepStorage);
}

void LastReadClubMessage::Set(std::int64_t timestamp) {
    // With a mark of 100, both 100 and 90 are ignored, and OnChange stays silent.
    if (timestamp <= Mark())
        return;
    _cachedTimestamp = timestamp;
    KivoPlayerPrefs::SetString(readMarkKey, std::to_string(timestamp));
    OnChange.RaiseGuarded("read club messages");
}

std::int64_t LastReadClubMessage::GetFromPrefs() {
    // A missing or unreadable entry gives 0, which Mark() takes for not yet loaded, so the prefs
    // are asked again until there is a mark.
    return _cachedTimestamp = ParseNumber<std::int64_t>(KivoPlayerPrefs::GetString(readMarkKey)).value_or(0);
}

bool LastReadClubMessage::DidReadLast() {
    const auto& club = clubInfo->SelfClubInfo();
    if (!club || !club->LastChatMessage || !club->LastChatMessage->MessageData)
        return true;
    const auto& last = *club->LastChatMessage->MessageData;
    return last.UserId == userRepStorage->UserId() || !IsOlderThan(last.SendTimestamp);
}

}
