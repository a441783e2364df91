#pragma once
#include "engine/core/Container.h"

namespace kivo {

class IRunTillSuccess;

// Silences the game under a network's advert. Should nobody say that it is over, a later touch brings the sound back.
class AudioAndOrientationLimiter : public Tickable {
public:
    static constexpr int MaxTryTimes = 3, RetryAfterFailedAttemptSeconds = 5;

    void Inject(Container& c);
    void Tick() override;

    void LimitUntilScreenTouched(float minSecondsBeforeATouchCounts);
    void RemoveLimitationsAsap();
    static void RemoveLimitations();
    static bool AreAllLimitationsRemoved();

private:
    IRunTillSuccess* _runTillSuccess = nullptr;
    float _minSecsThatNeedToPassAfterLimittingToReenableOnClick = 0;
};

}
