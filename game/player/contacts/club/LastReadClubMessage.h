#pragma once
#include "engine/core/Container.h"

namespace kivo {

class ClubInfoRepresentation;
class UserRepStorage;

// When the newest club message that the player has seen was sent. The mark only moves forward.
class LastReadClubMessage {
public:
    void Inject(Container& c);

    void Set(std::int64_t timestamp);
    std::int64_t GetFromPrefs();
    bool DidReadLast(); // also where there is nothing to read, or only the player's own words
    bool IsOlderThan(std::int64_t timestamp) { return Mark() < timestamp; }

    Event<> OnChange;

private:
    std::int64_t Mark() { return _cachedTimestamp != 0 ? _cachedTimestamp : GetFromPrefs(); }

    ClubInfoRepresentation* clubInfo = nullptr;
    UserRepStorage* userRepStorage = nullptr;
    std::int64_t _cachedTimestamp = 0;
};

}
