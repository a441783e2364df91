/*
 * Checks how UTF-8 text is split into the characters a reader sees, measured and cut in UTF-16
 * units, repaired, and cased and ordered by language. NextCharacter and PreviousCharacter work
 * with byte offsets, Utf16Length and Utf16Prefix with UTF-16 units; the two must not be mixed.
 */
#include "engine/core/Utf.h"

#include <gtest/gtest.h>

using namespace kivo;

namespace {

const std::string family = "👨‍👩‍👧", flag = "🇷🇴", hand = "👍🏽", accent = "e\u0301";

TEST(Utf, CharactersAreWhatAReaderSees) {
    // The two flags are four regional indicators in a row. Walking backwards has to pair them just
    // as walking forwards does.
    const std::string text = "a" + family + flag + flag + hand + accent + "1️⃣\r\nß";
    const std::vector<std::string> expected{"a", family, flag, flag, hand, accent, "1️⃣", "\r\n", "ß"};
    std::vector<std::string> forwards, backwards;
    // The step is the call itself, so the loop ends only if NextCharacter moves on.
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t next = NextCharacter(text, at);
        forwards.push_back(text.substr(at, next - at));
        at = next;
    }
    for (std::size_t at = text.size(); at > 0;) {
        const std::size_t previous = PreviousCharacter(text, at);
        backwards.insert(backwards.begin(), text.substr(previous, at - previous));
        at = previous;
    }
    EXPECT_EQ(forwards, expected);
    EXPECT_EQ(backwards, expected);
}

TEST(Utf, PrefixesCountUnitsAndKeepCharactersWhole) {
    // One unit each for a, ß and €, and a surrogate pair for the emoji: 1 + 1 + 1 + 2 = 5.
    EXPECT_EQ(Utf16Length("aß€😀"), 5u);
    // The family takes 8 units, so after "x" none of it fits into 5. When it comes first, leaving
    // it out would give nothing, so it is cut between code points instead: 2 units for the man and
    // 1 for the joiner.
    struct {
        std::string text;
        std::size_t units;
        std::string prefix;
    } cases[] = {
        {"hello", 3, "hel"},
        {"hello", 9, "hello"},
        {"ab😀", 3, "ab"},
        {"ab😀c", 4, "ab😀"},
        {"", 4, ""},
        {"x" + family + "y", 5, "x"},
        {"x" + flag, 5, "x" + flag},
        {family, 3, "👨\u200d"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(Utf16Prefix(c.text, c.units), c.prefix) << c.text << " " << c.units;
}

TEST(Utf, BrokenBytesBecomeReplacementSigns) {
    struct {
        std::string_view bytes;
        std::string_view shown;
    } cases[] = {
        {"a\xFF z", "a\uFFFD z"},
        {"\xE2\x82", "\uFFFD"},                           // cut off
        {"\xED\xA0\xBD!", "\uFFFD!"},                     // half of a pair
        {"\xC0\xAF", "\uFFFD\uFFFD"},                     // too long a spelling
        {"\xF4\x90\x80\x80", "\uFFFD\uFFFD\uFFFD\uFFFD"}, // beyond the last code point
    };
    for (const auto& c : cases)
        EXPECT_EQ(ToValidUtf8(c.bytes), c.shown);
    EXPECT_EQ(FromUtf16(u"a\xD83D"), "a\uFFFD");
    EXPECT_EQ(FromUtf16(ToUtf16("ß€😀")), "ß€😀");
}

TEST(Utf, CaseAndOrderFollowTheLanguage) {
    EXPECT_EQ(ToUpper("istanbul ışık", "tr"), "İSTANBUL IŞIK");
    EXPECT_EQ(ToUpper("istanbul", "en"), "ISTANBUL");
    EXPECT_EQ(ToLower("IŞIK İ", "tr"), "ışık i");
    // Casing can change the length, so offsets into the old text don't fit the new one.
    EXPECT_EQ(ToUpper("Straße", "de"), "STRASSE");
    EXPECT_EQ(ToUpper("Καλημέρα", "el"), "ΚΑΛΗΜΕΡΑ");
    // Plain byte order would put Ä after B, and "anna" after "Zoe".
    EXPECT_LT(CompareText("Äpfel", "Birne", "de"), 0);
    EXPECT_LT(CompareText("anna", "Zoe", "en"), 0);
    EXPECT_EQ(CompareText("a", "a", "iw"), 0);
}

}
