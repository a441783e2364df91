/*
 * Converts between ticks, calendar dates, Unix seconds and local time. Ticks count from year 1 and
 * the C and chrono calls count from 1970, so the conversions shift by unixEpoch. The DateTime
 * constructor that takes ticks checks the range, and the sums and conversions here end in it.
 */
#include "engine/core/DateTime.h"

#include <chrono>
#include <cmath>
#include <ctime>
#include <stdexcept>

namespace kivo {

namespace {

using namespace std::chrono;

constexpr std::int64_t ticksPerDay = 86400 * Time::ticksPerSecond;
constexpr std::int64_t unixEpoch = Time::unixEpoch;
constexpr std::int64_t lastTick = 3155378975999999999;

// Each side is divided before subtracting, because ticks are never negative and so round down. One
// tick before 1970 gives 719161 - 719162 = -1, the last day of 1969; dividing the difference would
// give 0.
year_month_day CalendarOf(std::int64_t ticks) {
    return sys_days(days(ticks / ticksPerDay - unixEpoch / ticksPerDay));
}

std::int64_t TicksOf(int year, int month, int day, int hour, int minute, int second) {
    const auto date = std::chrono::year(year) / month / day;
    if (!date.ok() || hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59)
        throw std::out_of_range("there is no such date");
    return sys_days(date).time_since_epoch().count() * ticksPerDay + unixEpoch + TimeSpan(hour, minute, second).Ticks();
}

// Division rounds toward zero, so a negative remainder takes one more second off: -1 tick is
// second -1, not 0.
std::time_t UnixOf(std::int64_t ticks) {
    const std::int64_t since = ticks - unixEpoch;
    return since / Time::ticksPerSecond - (since % Time::ticksPerSecond < 0);
}

std::int64_t Within(std::int64_t ticks) { // near the ends of the calendar a time zone may lead out of it
    return std::clamp<std::int64_t>(ticks, 0, lastTick);
}

}

TimeSpan TimeSpan::FromSeconds(double value) {
    const double ticks = std::round(value * Time::ticksPerSecond);
    // Written as a negation so that NaN throws as well. The limit lies just below the largest
    // 64-bit integer, since casting a double beyond that is undefined.
    if (!(std::abs(ticks) < 9.2e18))
        throw std::out_of_range("a time span that long doesn't fit");
    return TimeSpan(static_cast<std::int64_t>(ticks));
}

DateTime::DateTime(std::int64_t ticks, DateKind kind)
    : ticks(ticks)
    , kind(kind) {
    if (ticks < 0 || ticks > lastTick)
        throw std::out_of_range("a date outside the years 1 to 9999");
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateKind kind)
    : DateTime(TicksOf(year, month, day, hour, minute, second), kind) {}

DateTime DateTime::Max() {
    return DateTime(lastTick);
}

DateTime DateTime::FromUnixSeconds(double seconds) {
    return DateTime(unixEpoch, DateKind::Utc).AddSeconds(seconds);
}
double DateTime::ToUnixSeconds() const {
    return (ToUtc() - DateTime(unixEpoch)).TotalSeconds();
}

DateTime DateTime::ToLocal() const {
    if (kind == DateKind::Local)
        return *this;
    const std::time_t seconds = UnixOf(ticks);
    std::tm local{};
    localtime_r(&seconds, &local);
    // The offset is the one in force at that moment, daylight saving included. Adding it to the
    // ticks keeps the fraction of a second.
    return DateTime(Within(ticks + local.tm_gmtoff * Time::ticksPerSecond), DateKind::Local);
}

DateTime DateTime::ToUtc() const {
    if (kind == DateKind::Utc)
        return *this;
    std::tm local{};
    local.tm_year = Year() - 1900;
    local.tm_mon = Month() - 1;
    local.tm_mday = Day();
    local.tm_hour = Hour();
    local.tm_min = Minute();
    local.tm_sec = Second();
    // Lets mktime decide whether daylight saving applies on that date.
    local.tm_isdst = -1;
    // mktime knows whole seconds only, so the ticks below a second are added back.
    const std::int64_t utc = std::mktime(&local) * Time::ticksPerSecond + unixEpoch + ticks % Time::ticksPerSecond;
    return DateTime(Within(utc), DateKind::Utc);
}

int DateTime::Year() const {
    return static_cast<int>(CalendarOf(ticks).year());
}
int DateTime::Month() const {
    return static_cast<int>(static_cast<unsigned>(CalendarOf(ticks).month()));
}
int DateTime::Day() const {
    return static_cast<int>(static_cast<unsigned>(CalendarOf(ticks).day()));
}
int DateTime::DayOfWeek() const {
    // Day 0, the first of January of year 1, is a Monday, hence the 1.
    return static_cast<int>((ticks / ticksPerDay + 1) % 7);
}

}
