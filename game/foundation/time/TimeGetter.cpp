/*
 * Holds the offset between the game's clock and the real one, and makes Unix times of dates.
 */
#include "game/foundation/time/TimeGetter.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/logging/LogUtil.h"

#include <cmath>

namespace kivo {

TimeSpan TimeGetter::diff;

void TimeGetter::SetDiff(std::int64_t diffFromRealUtcNowTicks) {
    const bool allowed = KivoDebugCheck::IsDebugWeakCheck();
    if (!allowed)
        LogUtil::LogWarning("Calling this will not work in non-debug!");
    // Without debug the offset isn't merely left alone but set back to zero.
    diff = TimeSpan(allowed ? diffFromRealUtcNowTicks : 0);
}

double TimeUtils::ToUnixTimestamp(const DateTime& date) {
    // Rounds down also before 1970: -0.5 becomes -1.
    return std::floor(date.ToUnixSeconds());
}

}
