#pragma once
#include "engine/core/DateTime.h"

#include <optional>
#include <string_view>

namespace kivo {

// For offers that come back after a while: how long ago the time under this preference is. None where there is no time.
std::optional<TimeSpan> TimeSinceLastShown(std::string_view key);
void NoteAsShownNow(std::string_view key);

}
