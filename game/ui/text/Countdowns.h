#pragma once
#include "engine/core/DateTime.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// What is left of a time, in words. What is over reads as zero.
struct TimeLeftText {
    static std::string Clock(TimeSpan left);       // 27:10:05
    static std::string DaysOrClock(TimeSpan left); // from a day on days and hours, in the player's language
};

// Counts down in hours, minutes and seconds by the device's clock. Whole periods of four days are left out.
//
//   <Timer id="left"><DateTimeTimer timeLeftText="#left/time"/></Timer>
class DateTimeTimer : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Update() override;

    void SetTimestampUTC(std::int64_t ticks);
    void SetDateTime(DateTime end) { endUtcTime = end; }

private:
    Ref<Text> timeLeftText;
    std::string timeFormat = "{0:00}:{1:00}:{2:00}";
    DateTime endUtcTime;
    std::int64_t lastTotalSeconds = -1;
};

// Counts down by the game's clock: "02d 05h", and during the last day "23:59:59".
class DateTimeTimer_Above1dayDH_Under1dayHMS : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Update() override { Refresh(); }

    void SetTimestampUTC(std::int64_t ticks);
    void SetDateTime(DateTime end);

private:
    void Refresh();

    Ref<Text> timeLeftText;
    std::string timeFormatUnder1Day = "{0:00}:{1:00}:{2:00}";
    DateTime endUtcTime;
    std::int64_t lastTotalSeconds = -1;
};

// A moment as the server names it; what lies outside the calendar is its first or last day.
DateTime UtcMoment(std::int64_t ticks);

}
