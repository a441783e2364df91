#pragma once
#include "protocol/wire/Record.h"

#include <string_view>

namespace kivo {

// A record of the player's that is kept as JSON under one preference. What the stored text lacks keeps its value; where
// it is damaged that is logged, what stood before the fault counts, and the damaged text is set aside under the key with
// "_damaged" behind it.
void LoadRecord(std::string_view key, wire::Record& record);
void SaveRecord(std::string_view key, const wire::Record& record); // reaches the disk at once

}
