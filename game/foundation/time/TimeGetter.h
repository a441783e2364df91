#pragma once
#include "engine/core/DateTime.h"

namespace kivo {

// The clock of the game's own logic: timers, expiries, refills and events all ask it.
class TimeGetter {
public:
    static DateTime UtcNow() { return DateTime::UtcNow() + diff; }
    static void SetDiff(std::int64_t diffFromRealUtcNowTicks); // testers may move the game's time

private:
    static TimeSpan diff;
};

class TimeUtils {
public:
    static double ToUnixTimestamp(const DateTime& date); // whole seconds; what is not UTC counts as local
};

class FrameTime {
public:
    static float DeltaTime() { return Time::Delta(); }
};

// Readable names for comparing a date with the game's clock.
namespace DateTimeReadabilityHelperExtensions {
inline bool IsFuture(const DateTime& d) {
    return d > TimeGetter::UtcNow();
}
inline bool IsPast(const DateTime& d) {
    return !IsFuture(d);
}
inline bool WillOccurInFutureOrOccuredWithinLast(const DateTime& d, TimeSpan s) {
    return d - TimeGetter::UtcNow() > -s;
}
inline bool OccuredMoreThanXAgo(const DateTime& d, TimeSpan s) {
    return !WillOccurInFutureOrOccuredWithinLast(d, s);
}
inline bool OccuredWithinLast(const DateTime& d, TimeSpan s) {
    return IsPast(d) && WillOccurInFutureOrOccuredWithinLast(d, s);
}
inline bool WillOccureAfter(const DateTime& d, TimeSpan s) {
    return d - TimeGetter::UtcNow() > s;
}
inline bool AlreadyOccuredOrWillOccurWithinNext(const DateTime& d, TimeSpan s) {
    return !WillOccureAfter(d, s);
}
inline bool WillOccurWithinNext(const DateTime& d, TimeSpan s) {
    return IsFuture(d) && AlreadyOccuredOrWillOccurWithinNext(d, s);
}
}

}
