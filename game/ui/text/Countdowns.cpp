/*
 * Turns the time left until a moment into text, on request or through two timers that write to a
 * Text. What has run out is clamped to zero. Both timers remember the last whole second and set
 * their text only when it changes.
 */
#include "game/ui/text/Countdowns.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/Translator.h"

namespace kivo {

KIVO_COMPONENT(DateTimeTimer)
KIVO_COMPONENT(DateTimeTimer_Above1dayDH_Under1dayHMS)

namespace {

constexpr TimeSpan wholeDay(24, 0, 0);

std::string AsClock(std::string_view format, TimeSpan left) {
    left = std::max(left, TimeSpan());
    // The hours are total hours, so days run into them: 1 day and 3 hours read as 27 hours.
    return Format(format, static_cast<std::int64_t>(left.TotalHours()), left.Minutes(), left.Seconds());
}

}

DateTime UtcMoment(std::int64_t ticks) {
    // Clamped first, so that the DateTime gets ticks within its range whatever number comes in.
    return DateTime(std::clamp<std::int64_t>(ticks, 0, DateTime::Max().Ticks()), DateKind::Utc);
}

std::string TimeLeftText::Clock(TimeSpan left) {
    return AsClock("{0:00}:{1:00}:{2:00}", left);
}

std::string TimeLeftText::DaysOrClock(TimeSpan left) {
    return left >= wholeDay ? Translator::T("DAYS_AND_HOURS_TIME", left.Days(), left.Hours()) : Clock(left);
}

void DateTimeTimer::Describe(Fields& f) {
    f("timeLeftText", timeLeftText).Required()("timeFormat", timeFormat);
}

void DateTimeTimer::SetTimestampUTC(std::int64_t ticks) {
    SetDateTime(UtcMoment(ticks));
}

void DateTimeTimer::Update() {
    // Clamped before the remainder is taken, so it can't be negative. With 4 days and 1 hour left
    // the clock shows 01:00:00.
    const TimeSpan left(std::max(endUtcTime - DateTime::UtcNow(), TimeSpan()).Ticks() % (4 * wholeDay.Ticks()));
    const auto seconds = static_cast<std::int64_t>(left.TotalSeconds());
    if (std::exchange(lastTotalSeconds, seconds) != seconds)
        timeLeftText->SetText(AsClock(timeFormat, left));
}

void DateTimeTimer_Above1dayDH_Under1dayHMS::Describe(Fields& f) {
    f("timeLeftText", timeLeftText).Required();
    f("timeFormatUnder1Day", timeFormatUnder1Day);
}

void DateTimeTimer_Above1dayDH_Under1dayHMS::SetTimestampUTC(std::int64_t ticks) {
    SetDateTime(UtcMoment(ticks));
}

void DateTimeTimer_Above1dayDH_Under1dayHMS::SetDateTime(DateTime end) {
    endUtcTime = end;
    Refresh(); // some set it in every frame
}

void DateTimeTimer_Above1dayDH_Under1dayHMS::Refresh() {
    const TimeSpan left = std::max(endUtcTime - TimeGetter::UtcNow(), TimeSpan());
    const auto seconds = static_cast<std::int64_t>(left.TotalSeconds());
    // Calls within the same second end here. The field starts at -1, so the first call writes even
    // a zero.
    if (std::exchange(lastTotalSeconds, seconds) == seconds)
        return;
    timeLeftText->SetText(left > wholeDay ? Format("{0:00}d {1:00}h", left.Days(), left.Hours())
                                          : AsClock(timeFormatUnder1Day, left));
}

}
