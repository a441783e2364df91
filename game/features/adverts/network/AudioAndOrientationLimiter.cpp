/*
 * Mutes the game's voices and leaves the unmuting to a named retry job. RemoveLimitationsAsap asks
 * for the job's first attempt at once, while Tick offers it on a touch once enough time has
 * passed. The job repeats RemoveLimitations until AreAllLimitationsRemoved agrees or its tries are
 * used up.
 */
#include "game/features/adverts/network/AudioAndOrientationLimiter.h"
#include "engine/core/Input.h"
#include "engine/sound/AudioVoices.h"
#include "game/foundation/behaviours/RunTillSuccess.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/time/TimeGetter.h"

namespace kivo {

static constexpr char limiterJob[] = "AudioAndOrientationLimiter";

void AudioAndOrientationLimiter::Inject(Container& c) {
    c(_runTillSuccess);
}

static bool IsSilenced() {
    // The volume is set to 0 or 1 here, so a limit in between tells them apart without comparing
    // floats for equality.
    return AudioVoices::Current().volume < 0.9f;
}

void AudioAndOrientationLimiter::Tick() {
    if (IsSilenced() && Input::WasButtonPressed(0))
        _runTillSuccess->RunFirstAttemptIf(limiterJob, [this](const RunTillSuccessData& job) {
            // Measured from the start of the job, so with a minimum of 10 a touch after 8 seconds
            // does nothing and one after 11 brings the sound back.
            return (TimeGetter::UtcNow() - job.StartTimeUtc).TotalSeconds() >
                _minSecsThatNeedToPassAfterLimittingToReenableOnClick;
        });
}

void AudioAndOrientationLimiter::LimitUntilScreenTouched(float minSecondsBeforeATouchCounts) {
    _minSecsThatNeedToPassAfterLimittingToReenableOnClick = minSecondsBeforeATouchCounts;
    AudioVoices::Current().volume = 0;
    _runTillSuccess->Register(limiterJob, std::nullopt, TimeSpan::FromSeconds(RetryAfterFailedAttemptSeconds),
                              RemoveLimitations, AreAllLimitationsRemoved, MaxTryTimes);
}

void AudioAndOrientationLimiter::RemoveLimitationsAsap() {
    _runTillSuccess->RunFirstAttemptInstantly(limiterJob);
}

void AudioAndOrientationLimiter::RemoveLimitations() {
    AudioVoices::Current().volume = 1;
}

bool AudioAndOrientationLimiter::AreAllLimitationsRemoved() {
    LogUtil::Log("hasAudioLimitations: {0}", IsSilenced());
    return !IsSilenced();
}

}
