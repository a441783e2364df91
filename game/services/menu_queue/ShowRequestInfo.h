#pragma once
#include "engine/core/DateTime.h"
#include "engine/core/Enum.h"

#include <functional>
#include <limits>
#include <optional>
#include <string>

namespace kivo {

KIVO_ENUM(WhenToShow, OncePerPhone, OnFreshLaunch, OnFreshLaunch_OrUntilFirstShowInAppSession, OnEveryMenuEntry,
          EveryXTimePassed, Never)

// Says when something may interrupt the player in the menu.
struct ShowRequestInfo {
    kivo::WhenToShow WhenToShow;
    std::string Key;                               // names it in the log and in the preferences
    std::function<bool()> Precondition = {};       // may be none
    bool RateLimit = true;                         // it counts against what one visit of the menu allows
    std::optional<TimeSpan> everyXTimePassed = {}; // for the rule of that name

    bool operator==(const ShowRequestInfo& other) const; // two preconditions are never the same
    std::string ToString() const;
};

// When and how often it was shown.
struct BehaviourInfo {
    std::int64_t lastShowTimeTicks = std::numeric_limits<std::int64_t>::min(); // never
    int successfulShows = 0;

    bool operator==(const BehaviourInfo&) const = default;
    std::string ToString() const;
};

}
