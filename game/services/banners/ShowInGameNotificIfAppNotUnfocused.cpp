/*
 * Runs the given action, then watches the focus frame by frame. The watch ends silently once the
 * focus is lost or a gap between frames exceeds the wait; if the wait passes with the focus kept,
 * it shows the banner.
 */
#include "game/services/banners/ShowInGameNotificIfAppNotUnfocused.h"

#include "engine/core/World.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/time/TimeGetter.h"

namespace kivo {

KIVO_COMPONENT(ShowInGameNotificIfAppNotUnfocused)

void ShowInGameNotificIfAppNotUnfocused::TryShowAfter(float waitSeconds, InGameNotificationType type, std::string text,
                                                      Callback<> onStart) {
    StartRoutine(Watch(TimeSpan::FromSeconds(waitSeconds), type, std::move(text), std::move(onStart)));
}

Routine ShowInGameNotificIfAppNotUnfocused::Watch(TimeSpan wait, InGameNotificationType type, std::string text,
                                                  Callback<> onStart) {
    const DateTime start = TimeGetter::UtcNow();
    DateTime previous = start;
    // The clock already runs, so time spent inside onStart counts towards the wait and the first
    // gap.
    KivoRun::TryRun("ShowInGameNotificIfAppNotUnfocused", [&] { onStart(); });
    while (World::Current().HasFocus()) {
        const DateTime now = TimeGetter::UtcNow();
        if (KivoDebugCheck::IsDebugWeakCheck())
            LogUtil::Log("Time diff between frames is {0}ms", (now - previous).TotalMilliseconds());
        // Must come before the elapsed test, which a long gap would pass too: with a wait of 2
        // seconds, a jump from 0.5 to 4 ends here without a banner.
        if (now - previous > wait) // the program was suspended, so the other one did open
            co_return;
        if (now - start >= wait) {
            Banners::DisplayNotification(text, type);
            co_return;
        }
        previous = now;
        co_await NextFrame();
    }
}

}
