#pragma once
#include "engine/core/Enum.h"
#include "engine/core/Time.h"

#include <compare>
#include <cstdint>

namespace kivo {

// A length of time in ticks of 100 ns.
class TimeSpan {
public:
    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(std::int64_t ticks)
        : ticks(ticks) {}
    constexpr TimeSpan(std::int64_t hours, std::int64_t minutes, std::int64_t seconds)
        : ticks(((hours * 60 + minutes) * 60 + seconds) * Time::ticksPerSecond) {}

    static TimeSpan FromSeconds(double value); // throws std::out_of_range where the ticks can't hold it
    static TimeSpan FromMinutes(double value) { return FromSeconds(value * 60); }
    static TimeSpan FromHours(double value) { return FromSeconds(value * 3600); }
    static TimeSpan FromDays(double value) { return FromSeconds(value * 86400); }
    static constexpr TimeSpan Max() { return TimeSpan(INT64_MAX); }

    constexpr std::int64_t Ticks() const { return ticks; }
    constexpr double TotalMilliseconds() const { return static_cast<double>(ticks) / 10'000; }
    constexpr double TotalSeconds() const { return static_cast<double>(ticks) / Time::ticksPerSecond; }
    constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
    constexpr double TotalHours() const { return TotalSeconds() / 3600; }
    constexpr double TotalDays() const { return TotalSeconds() / 86400; }

    // What a clock would show: 1 day, 2 hours, 3 minutes … Negative spans have negative parts.
    constexpr int Days() const { return static_cast<int>(ticks / (86400 * Time::ticksPerSecond)); }
    constexpr int Hours() const { return static_cast<int>(ticks / (3600 * Time::ticksPerSecond) % 24); }
    constexpr int Minutes() const { return static_cast<int>(ticks / (60 * Time::ticksPerSecond) % 60); }
    constexpr int Seconds() const { return static_cast<int>(ticks / Time::ticksPerSecond % 60); }
    constexpr int Milliseconds() const { return static_cast<int>(ticks / 10'000 % 1000); }

    constexpr TimeSpan operator-() const { return TimeSpan(-ticks); }
    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return TimeSpan(a.ticks + b.ticks); }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return TimeSpan(a.ticks - b.ticks); }
    friend constexpr auto operator<=>(const TimeSpan&, const TimeSpan&) = default;

private:
    std::int64_t ticks = 0;
};

// Whose clock a date was read from.
KIVO_ENUM(DateKind, Unspecified, Utc, Local)

// A moment on the calendar, in ticks of 100 ns since the first of January of year 1.
class DateTime {
public:
    constexpr DateTime() = default;
    // These throw std::out_of_range for what is no date of the years 1 to 9999.
    explicit DateTime(std::int64_t ticks, DateKind kind = DateKind::Unspecified);
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
             DateKind kind = DateKind::Unspecified);

    static DateTime UtcNow() { return DateTime(Time::UtcTicks(), DateKind::Utc); } // the device's own clock
    static DateTime Now() { return DateTime(Time::LocalTicks(), DateKind::Local); }
    static DateTime FromUnixSeconds(double seconds);
    double ToUnixSeconds() const; // of the same moment in UTC
    static DateTime Max();

    std::int64_t Ticks() const { return ticks; }
    DateKind Kind() const { return kind; }
    DateTime WithKind(DateKind other) const { return DateTime(ticks, other); }
    DateTime ToLocal() const; // what is not local counts as UTC
    DateTime ToUtc() const;   // what is not UTC counts as local

    int Year() const;
    int Month() const;
    int Day() const;
    int DayOfWeek() const; // 0 is Sunday
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    DateTime Date() const { return DateTime(ticks - TimeOfDay().Ticks(), kind); }
    TimeSpan TimeOfDay() const { return TimeSpan(ticks % (86400 * Time::ticksPerSecond)); }

    DateTime AddSeconds(double value) const { return *this + TimeSpan::FromSeconds(value); }
    DateTime AddHours(double value) const { return *this + TimeSpan::FromHours(value); }
    DateTime AddDays(double value) const { return *this + TimeSpan::FromDays(value); }

    // Kinds play no part in sums and comparisons.
    friend DateTime operator+(const DateTime& a, TimeSpan b) { return DateTime(a.ticks + b.Ticks(), a.kind); }
    friend DateTime operator-(const DateTime& a, TimeSpan b) { return DateTime(a.ticks - b.Ticks(), a.kind); }
    friend TimeSpan operator-(const DateTime& a, const DateTime& b) { return TimeSpan(a.ticks - b.ticks); }
    friend bool operator==(const DateTime& a, const DateTime& b) { return a.ticks == b.ticks; }
    friend auto operator<=>(const DateTime& a, const DateTime& b) { return a.ticks <=> b.ticks; }

private:
    std::int64_t ticks = 0;
    DateKind kind = DateKind::Unspecified;
};

}
