#include "game/player/contacts/club/LastReadClubMessage.h"

#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/player/contacts/club/ClubInfoRepresentation.h"

#include <charconv>

namespace kivo {

static constexpr char readMarkKey[] = "LastReadClubMessage_KEY";

void LastReadClubMessage::Inject(Container& c) {
    c(clubInfo);
}

void LastReadClubMessage::Set(std::int64_t timestamp) {
    if (timestamp <= Mark())
        return;
    _cachedTimestamp = timestamp;
    KivoPlayerPrefs::SetString(readMarkKey, std::to_string(timestamp));
    OnChange.RaiseGuarded("read club messages");
}

std::int64_t LastReadClubMessage::GetFromPrefs() {
    const std::string text = KivoPlayerPrefs::GetString(readMarkKey, "0");
    _cachedTimestamp = 0;
    std::from_chars(text.data(), text.data() + text.size(), _cachedTimestamp);
    return _cachedTimestamp;
}

bool LastReadClubMessage::DidReadLast() {
    const auto& club = clubInfo->SelfClubInfo();
    if (!club || !club->LastChatMessage || !club->LastChatMessage->MessageData)
        return true;
    return !IsOlderThan(club->LastChatMessage->MessageData->SendTimestamp);
}

}
