/*
 * Checks the exact text that Format makes of placeholders, numbers, dates and spans in several
 * cultures, along with the DateTime and ParseNumber that belong to it. The tests compare whole
 * strings, so a changed separator, sign or space fails them. They share nothing but the English
 * culture, so their order doesn't matter.
 */
#include "engine/core/Format.h"

#include <gtest/gtest.h>

namespace kivo {
namespace {

const Culture& english = Culture::Find("en");

TEST(Format, Placeholders) {
    EXPECT_EQ(Format("{1}, {0} and {{0}}", "a", 5), "5, a and {0}");
    // Width counts characters, not bytes: é is more than one byte in UTF-8, yet "né" gets three
    // spaces to fill 5. A width below the length, here 1, cuts nothing off.
    EXPECT_EQ(Format("[{0,5}|{0,-5}|{0,1}]", "né"), "[   né|né   |né]");
    EXPECT_EQ(Format("{0}{1}", nullptr, true), "True");
    // With one argument, index 0 is the only valid one. An absurd width must throw as well, rather
    // than be padded out.
    for (const char* broken : {"{1}", "{", "}", "{}", "{a}", "{0", "{0,}", "{0,99999999}", "{0:q}", "{-1}", "{0;2}"})
        EXPECT_THROW(Format(broken, 1), FormatError) << broken;
}

TEST(Format, Numbers) {
    // The edges are here: INT64_MIN has no positive counterpart in 64 bits, -0.04 loses its sign
    // once it rounds to 0, the sign of -7 isn't counted by D2, and 0.256 is multiplied by 100
    // before it rounds to 26.
    const struct {
        const char* format;
        FormatValue value;
        const char* expected;
    } cases[] = {
        {"{0:n0}", 1234567, "1,234,567"},
        {"{0:n0}", -50000, "-50,000"},
        {"{0:N2}", 999.995, "1,000.00"},
        {"{0:n0}", INT64_MIN, "-9,223,372,036,854,775,808"},
        {"{0:0.#}K", 12, "12K"},
        {"{0:0.#}M", 1.24f, "1.2M"},
        {"{0:0.#}M", 1.999999f, "2M"},
        {"{0:0.#}", 2.45, "2.5"},
        {"{0:0.#}", -0.04, "0"},
        {"{0:#.##}", 0.5, ".5"},
        {"{0:00}:{0:00}", 7, "07:07"},
        {"{0:D2}", -7, "-07"},
        {"{0:0%}", 0.256, "26%"},
        {"-{0:0%}", 0.3f, "-30%"},
        {"{0:P0}", 0.25, "25%"},
        {"{0:P}", 0.0125, "1.25%"},
        {"{0:##-##-##-##-##}", 1234567890, "12-34-56-78-90"},
        {"{0:#,##0.00}", 1234.5, "1,234.50"},
        {"{0:+0;-0;none}", 0, "none"},
        {"{0:X4}", 255, "00FF"},
        {"{0}", 0.1f, "0.1"},
        {"{0}", 1e20, "1E+20"},
        {"{0}", 1234.5678, "1234.5678"},
        {"{0:F1}", 0.05, "0.1"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(Format(english, c.format, c.value), c.expected) << c.format;
    // 1234567.25 is an exact tie in binary, so the 3 shows that halves round away from zero;
    // rounding to even would give 2.
    EXPECT_EQ(Format(Culture::Find("de"), "{0:n1} {1}", 1234567.25, 0.5), "1.234.567,3 0,5");
    EXPECT_EQ(Format(Culture::Find("tr"), "{0:P0}", 0.5), "%50");
}

TEST(Format, DatesAndSpans) {
    const DateTime evening(2024, 3, 5, 18, 7, 9, DateKind::Utc);
    EXPECT_EQ(Format(Culture::Invariant(), "{0:d}, {0:t}", evening), "03/05/2024, 18:07");
    EXPECT_EQ(Format(english, "{0}", evening), "3/5/2024 6:07:09 PM");
    EXPECT_EQ(Format(english, "{0:hh:mm:ss}", evening), "06:07:09");
    EXPECT_EQ(Format(english, "{0:dddd d MMM yy 'at' H}", evening), "Tuesday 5 Mar 24 at 18");
    EXPECT_EQ(Format(Culture::Find("pl"), "{0:D}", evening), "wtorek, 5 marca 2024");
    EXPECT_EQ(Format(english, "{0:o}", evening), "2024-03-05T18:07:09.0000000Z");
    // Day 5 and month 3 tell the two orders apart. The Thai date keeps the Gregorian year, not
    // 2567.
    const std::pair<const char*, const char*> shortDates[] = {
        {"en", "3/5/2024"},      {"en_GB", "05/03/2024"}, {"en_IN", "05/03/2024"}, {"de", "05.03.2024"},
        {"pl_PL", "05.03.2024"}, {"sv_SE", "2024-03-05"}, {"ar_EG", "5/3/2024"},   {"th_TH", "5/3/2024"},
    };
    for (const auto& [locale, date] : shortDates)
        EXPECT_EQ(Format(Culture::OfLocale(locale), "{0:d}", evening), date) << locale;

    EXPECT_EQ(Format("{0}", TimeSpan(27, 2, 3)), "1.03:02:03");
    // hh is what remains after whole days: 27 hours are 1 day and 3 hours, and this pattern drops
    // the day.
    EXPECT_EQ(Format("{0:hh\\:mm\\:ss}", TimeSpan(27, 2, 3)), "03:02:03");
    EXPECT_EQ(Format("{0}", TimeSpan::FromSeconds(-0.5)), "-00:00:00.5000000");
}

TEST(DateTime, CalendarAndZones) {
    const DateTime leap = DateTime(2024, 2, 28).AddDays(1);
    EXPECT_EQ(leap.Month(), 2);
    EXPECT_EQ(leap.Day(), 29);
    EXPECT_EQ(leap.DayOfWeek(), 4);
    EXPECT_EQ(DateTime().Year(), 1);
    EXPECT_EQ(DateTime::Max().Year(), 9999);
    EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
    EXPECT_THROW(DateTime::Max().AddDays(1), std::out_of_range);

    const DateTime utc = DateTime::FromUnixSeconds(1.9);
    EXPECT_EQ(utc.ToLocal().ToUtc(), utc);
    EXPECT_DOUBLE_EQ(utc.ToLocal().ToUnixSeconds(), 1.9);
}

TEST(ParseNumber, TakesWholeNumbersOnly) {
    EXPECT_EQ(ParseNumber<int>(" +12 "), 12);
    EXPECT_EQ(ParseNumber<float>("-1.5e1"), -15.0f);
    // The last one is a proper number but exceeds a 32-bit int; it gives nullopt instead of
    // wrapping round.
    for (const char* wrong : {"", " ", "12a", "+-1", "1.5", "99999999999"})
        EXPECT_EQ(ParseNumber<int>(wrong), std::nullopt) << wrong;
}

}
}
