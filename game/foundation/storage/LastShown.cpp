/*
 * Keeps a moment as decimal UTC ticks in a text preference and measures the time since then, which
 * is negative if the clock was set back meanwhile.
 */
#include "game/foundation/storage/LastShown.h"
#include "engine/core/Format.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"

namespace kivo {

std::optional<TimeSpan> TimeSinceLastShown(std::string_view key) {
    const auto ticks = ParseNumber<std::int64_t>(KivoPlayerPrefs::GetString(key));
    // Checked before a DateTime is made, so a number outside its range counts as no time.
    if (!ticks || *ticks < 0 || *ticks > DateTime::Max().Ticks())
        return std::nullopt;
    return DateTime::UtcNow() - DateTime(*ticks);
}

void NoteAsShownNow(std::string_view key) {
    KivoPlayerPrefs::SetString(key, std::to_string(DateTime::UtcNow().Ticks()));
}

}
