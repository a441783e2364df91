/*
 * Tests how text becomes lines, boxes, carets and meshes, and how right-to-left text is put into
 * display order. Shaping comes first: ShapeRightToLeft reorders a string and TextLayout is given
 * the result, so line breaking has to cope with text whose reading order is partly backwards. The
 * tests read a layout back through its character boxes. Many boxes take their width from a sample
 * phrase, which keeps the expected lines free of pixel counts.
 */
#include "engine/core/Utf.h"
#include "engine/text/RightToLeft.h"
#include "engine/text/TextLayout.h"
#include "tests/engine/Allocations.h"

#include <gtest/gtest.h>

using namespace kivo;

namespace {

TextStyle Style(float size = 20) {
    TextStyle style;
    style.size = size;
    style.align = TextAlign::UpperLeft;
    return style;
}

// A width of 0 sets no limit, so this is the length of the unbroken line.
float WidthOf(std::string_view text, const TextStyle& style) {
    return TextLayout::Measure(text, style, 0).x;
}

// What stands on each line from left to right, as the boxes tell.
std::vector<std::string> LinesOf(const TextLayout& layout, const std::string& text) {
    // Keyed by the lower edge, greatest first, as y grows upwards; within a line the left edge
    // sorts. Characters without width, such as a line break, are left out.
    std::map<float, std::map<float, std::string>, std::greater<>> lines;
    for (std::size_t at = 0, next; at < text.size(); at = next) {
        next = NextCharacter(text, at);
        const Rect box = layout.CharacterBox(at);
        if (box.Width() > 0)
            lines[box.min.y][box.min.x] = text.substr(at, next - at);
    }
    std::vector<std::string> result;
    for (const auto& [y, characters] : lines) {
        result.emplace_back();
        for (const auto& [x, character] : characters)
            result.back() += character;
    }
    return result;
}

TEST(TextLayout, BreaksLinesAsReadersExpect) {
    const std::string hebrew = ShapeRightToLeft("אחת שתיים שלוש ארבע");
    const std::string mixed = ShapeRightToLeft("שלום לכולם Gin Rummy");
    const std::string family = "👨‍👩‍👧";
    // Each box is exactly as wide as the second text. In the French case the "!" doesn't fit and
    // takes "toi" along, as the two aren't parted. In the mixed case "Gin" would still fit beside
    // the Hebrew words, but moves down to stay with "Rummy".
    struct {
        std::string text, asWideAs;
        std::vector<std::string> lines;
    } cases[] = {
        {"one two three", "one two", {"one two", "three"}},
        {"Bonjour toi !", "Bonjour toi", {"Bonjour", "toi !"}},
        {"a\nb c", "b c", {"a", "b c"}},
        {"abcdef gh", "abc", {"abc", "def", "gh"}},
        {family + family + family, family + family, {family + family, family}},
        // Display order: the reader begins at the right end, so the first line is the end of the string.
        {hebrew, ShapeRightToLeft("אחת שתיים"), {ShapeRightToLeft("אחת שתיים"), ShapeRightToLeft("שלוש ארבע")}},
        {"a b c " + hebrew + " d e",
         ShapeRightToLeft("אחת שתיים"),
         {"a b c", ShapeRightToLeft("אחת שתיים"), ShapeRightToLeft("שלוש ארבע"), "d e"}},
        {mixed, ShapeRightToLeft("שלום לכולם Gin"), {ShapeRightToLeft("שלום לכולם"), "Gin Rummy"}},
        {ShapeRightToLeft("שלום abcdef לך"), "abcd", {ShapeRightToLeft("שלום"), "abcd", "ef", ShapeRightToLeft("לך")}},
        {ShapeRightToLeft("שלום שלום ab cdef"),
         "ab cde",
         {ShapeRightToLeft("שלום"), ShapeRightToLeft("שלום"), "ab", "cdef"}},
    };
    for (const auto& c : cases) {
        TextLayout layout;
        layout.Set(c.text, Style(), {WidthOf(c.asWideAs, Style()), 500}, 1);
        EXPECT_EQ(LinesOf(layout, c.text), c.lines) << c.text;
    }

    // A centred text leaves no word alone at its end, if that takes no further line.
    TextStyle centered = Style();
    centered.align = TextAlign::MiddleCenter;
    TextLayout layout;
    // Plain filling would put three words on the first line and leave "you." alone. Two lines are
    // needed either way, so "waits for" moves down to join it.
    layout.Set("Somebody waits for you.", centered, {WidthOf("Somebody waits for", centered), 500}, 1);
    EXPECT_EQ(LinesOf(layout, "Somebody waits for you."), (std::vector<std::string>{"Somebody", "waits for you."}));
}

TEST(TextLayout, LinesBeginWhereTheirReadersLookForThem) {
    const std::string latin = "one two twenty", hebrew = ShapeRightToLeft("אחת שתיים שלושים");
    for (const bool fromRight : {false, true}) {
        const std::string& text = fromRight ? hebrew : latin;
        TextLayout layout;
        layout.Set(text, Style(), {WidthOf(text, Style()) * 0.8f, 500}, 1);
        std::map<float, float> starts; // of each line: its first letter's outer edge
        for (std::size_t at = 0; at < text.size(); at = NextCharacter(text, at))
            if (const Rect box = layout.CharacterBox(at); box.Width() > 0) {
                // Negating the right edge lets one minimum find the outermost letter for both
                // directions: right edges of 90 and 100 become -90 and -100, and the smaller is
                // -100.
                const float edge = fromRight ? -box.Max().x : box.min.x;
                starts[box.min.y] = std::min(starts.emplace(box.min.y, edge).first->second, edge);
            }
        ASSERT_EQ(starts.size(), 2u);
        EXPECT_NEAR(starts.begin()->second, starts.rbegin()->second, 0.01f);
    }
}

TEST(TextLayout, TagsChangeStyleAndUnknownOnesAreText) {
    // Only a tag that is understood disappears. An unknown name, a colour that can't be read and
    // an end without a beginning stay as text, while an opening tag that is never closed still
    // counts as a tag.
    struct {
        std::string text, shown;
    } cases[] = {
        {"<b>a</b> <color=#FFC200>b</color><size=30>c</size>", "a bc"},
        {"<u>a</u> 1 < 2 <color=nonsense>", "<u>a</u> 1 < 2 <color=nonsense>"},
        {"a</b><i>", "a</b>"},
    };
    for (const auto& c : cases) {
        TextStyle style = Style();
        style.richText = true;
        TextLayout layout;
        layout.Set(c.text, style, {900, 100}, 1);
        std::string shown;
        for (const std::string& line : LinesOf(layout, c.text))
            shown += line;
        EXPECT_EQ(shown, c.shown);
    }

    TextStyle style = Style();
    style.richText = true;
    TextLayout layout;
    layout.Set("a<color=#FF0000>b</color>", style, {100, 100}, 1);
    MeshData mesh;
    layout.Build(mesh, {0, 0}, Color{0, 0, 1, 0.5f});
    // Four vertices for each of the two letters and none for the tags, so index 4 is where "b"
    // begins. Its tag replaces red, green and blue, while the opacity of 0.5 given to Build stays.
    ASSERT_EQ(mesh.vertices.size(), 8u);
    EXPECT_EQ(mesh.vertices[0].color, (Color{0, 0, 1, 0.5f}.Pack()));
    EXPECT_EQ(mesh.vertices[4].color, (Color{1, 0, 0, 0.5f}.Pack()));
}

TEST(TextLayout, BestFitTakesTheLargestSizeThatFits) {
    const std::string text = "Surprising victories";
    TextStyle style = Style();
    style.bestFit = true;
    const Vec2 box{130, 90};
    TextLayout layout;
    layout.Set(text, style, box, 1);
    const float chosen = layout.ChosenSize();
    EXPECT_EQ(layout.LineCount(), 2);
    EXPECT_LE(TextLayout::Measure(text, Style(chosen), box.x).y, box.y);
    EXPECT_GT(WidthOf("Surprising", Style(chosen + 1)), box.x); // no word is split to become larger

    // No size fits this box, so the smallest allowed is the result.
    layout.Set(text, style, {20, 5}, 1);
    EXPECT_EQ(layout.ChosenSize(), style.minSize);
}

// A name, say. The sign stands where its reader ends.
TEST(TextLayout, WhatDoesNotFitEndsInASign) {
    const std::string hebrew = ShapeRightToLeft("אלף בית גימל"), withName = ShapeRightToLeft("הזמנה מאת Guest 5021"),
                      hearts = ShapeRightToLeft("דנה ♥♥♥♥♥"), family = "👨‍👩‍👧";
    const struct {
        // The width of "fits" makes the box, and "shown" holds the expected lines without the
        // sign, which isn't part of the text and so has no character box.
        std::string text, fits;
        std::vector<std::string> shown;
        bool wraps = false;
    } cases[] = {
        {"Al Wonderful", "Al Wonderful", {"Al Wonderful"}},
        {"Al Wonderful", "Al Won…", {"Al Won"}},
        {"Al Wonderful", "Al …", {"Al"}}, // no gap before it
        {"Alwonderful", "Alwo…", {"Alwo"}},
        {family + family + family, family + "…", {family}},
        {hebrew, ShapeRightToLeft("אלף ב…"), {ShapeRightToLeft("אלף ב")}},
        {withName, withName.substr(4), {ShapeRightToLeft("הזמנה מאת")}}, // no name without its beginning
        {withName, withName, {withName}},
        {hearts, hearts.substr(6) + "…", {hearts.substr(6)}},
        {"one\ntwo", "one…", {"one"}},
        {"12 3456 7890 1234 56", "3456 7890", {"12 3456", "7890 12"}, true},
    };
    for (const auto& c : cases) {
        TextStyle style = Style();
        style.shorten = true;
        style.wrap = c.wraps;
        const Vec2 line = TextLayout::Measure(c.fits, Style(), 0);
        // As many lines high as are expected; the extra 0.1 keeps rounding from pushing out what
        // fits exactly.
        const Vec2 box = line * Vec2(1, static_cast<float>(c.shown.size())) + Vec2(0.1f);
        TextLayout layout;
        layout.Set(c.text, style, box, 1);
        EXPECT_EQ(LinesOf(layout, c.text), c.shown);
        EXPECT_LE(layout.Size().x, box.x);
        const float left = layout.CharacterBox(c.text.find(c.shown.back())).min.x;
        // In shortened right-to-left text the sign takes the left edge and moves the letters in;
        // otherwise the line starts at that edge.
        EXPECT_EQ(left > 1, HasRightToLeftLetters(c.text) && c.shown[0] != c.text) << "the sign stands on the left";
        // The mesh holds the sign too, which the character boxes don't tell, so its right edge
        // shows whether the sign stays within the box.
        MeshData mesh;
        layout.Build(mesh, {0, 0}, Color());
        float right = 0;
        for (const auto& vertex : mesh.vertices)
            right = std::max(right, vertex.position.x);
        EXPECT_LE(right, box.x + 1);
    }
}

TEST(TextLayout, CaretsStandBetweenWholeCharacters) {
    const std::string text = "a👨‍👩‍👧🇷🇴e\u0301 b👍🏽\nlast";
    TextLayout layout;
    layout.Set(text, Style(), {900, 100}, 1);
    float before = -1;
    for (std::size_t at = 0; at < text.size(); at = NextCharacter(text, at)) {
        const Rect caret = layout.Caret(at);
        // A point just right of a caret has to lead back to the same character. NextCharacter
        // steps over a whole family, flag or accented letter, so no caret is asked for inside one.
        EXPECT_EQ(layout.CharacterAt(caret.Center() + Vec2(0.01f, 0)), at);
        // The letter l first occurs where the second line begins, and there x starts again from
        // the left.
        if (text[at] == 'l')
            before = -1;
        EXPECT_GT(caret.min.x, before);
        before = caret.min.x;
    }
    EXPECT_EQ(layout.CharacterAt({800, 1}), text.size());
    // After a final line break the caret stands on a new, lower line, though no character is on
    // it.
    layout.Set("a\n", Style(), {900, 100}, 1);
    EXPECT_LT(layout.Caret(2).min.y, layout.Caret(1).min.y);
}

TEST(TextLayout, StrangeTextIsShownAndHarmless) {
    TextLayout layout;
    // The first byte never occurs in UTF-8, and the next three encode half of a surrogate pair,
    // which is invalid too. Something visible must still stand in their place.
    layout.Set("\xFF\xED\xA0\xBD!", Style(), {900, 100}, 1);
    EXPECT_GT(layout.CharacterBox(0).Width(), 0);
    EXPECT_GT(layout.CharacterBox(1).Width(), 0);

    std::string marks = "a";
    for (int i = 0; i < 50000; ++i)
        marks += "\u0301";
    // One letter with a great many marks, one very long word, possible tag starts and empty lines,
    // each in boxes down to a negative size. Getting through with at least one line is all that is
    // asked.
    for (const std::string& text : {marks, std::string(50000, 'x'), std::string(50000, '<'), std::string(50000, '\n')})
        for (const Vec2 box : {Vec2(100, 100), Vec2(0, 0), Vec2(-5, -5), Vec2(1, 1)}) {
            TextStyle style = Style();
            style.richText = style.shorten = true;
            layout.Set(text, style, box, 1);
            MeshData mesh;
            layout.Build(mesh, {0, 0}, Color());
            EXPECT_GE(layout.LineCount(), 1);
        }
}

TEST(TextLayout, NothingIsDoneTwice) {
    const std::string text = "A text that is long enough to stand on the heap";
    TextLayout layout;
    layout.Set(text, Style(), {100, 100}, 1);
    TextLayout copy = layout;
    // Made before the count is read, so that building it isn't mistaken for work done by Set.
    const TextStyle style = Style();
    const int before = allocations;
    layout.Set(text, style, {100, 100}, 1);
    EXPECT_EQ(allocations, before);

    copy.Set("other", style, {100, 100}, 1);
    EXPECT_EQ(copy.LineCount(), 1);
    EXPECT_GT(layout.LineCount(), 1);
}

TEST(RightToLeft, TextsAreShapedIntoDisplayOrder) {
    // Runs change places as a whole, while numbers and Latin words keep their inner order: in the
    // second case "12" and "(Gin Rummy)" stay readable and the final "!" comes first. The text
    // that begins with a Hebrew name but goes on in English is still laid out from the left.
    struct {
        std::string text, display;
    } cases[] = {
        {"שלום", "םולש"},
        {"יש לך 12 נקודות (Gin Rummy)!", "!(Gin Rummy) תודוקנ 12 ךל שי"},
        {"John שלח לך מתנה", "הנתמ ךל חלש John"},
        {"I said שלום to him", "I said םולש to him"},
        {"ראית את The Lord of the Rings אתמול?", "?לומתא The Lord of the Rings תא תיאר"},
        {"(1) שיר: Over the hills and far away, של דנה 12!", "!12 הנד לש ,Over the hills and far away :ריש (1)"},
        {"דנה, we play at eight tonight", "הנד, we play at eight tonight"},
        {"Hello (1)!", "Hello (1)!"},
        {"משפחה 👨‍👩‍👧🇷🇴", "🇷🇴👨‍👩‍👧 החפשמ"},
        {"א\nב ג", "א\nג ב"},
        {"سلام", "\uFEE1\uFEFC\uFEB3"}, // joined, with the ligature of lam and alef
        {"مَ", "\uFEE1"},                // vowel marks are left out
    };
    const auto isFromRight = [](std::string_view text) {
        return ReadsRightToLeft(std::u32string(CodePoints(text).begin(), CodePoints(text).end()));
    };
    for (const auto& c : cases) {
        EXPECT_EQ(ShapeRightToLeft(c.text), c.display) << c.text;
        // A layout is given the display order, so the reading direction must be recognised from it
        // just as from the original.
        EXPECT_EQ(isFromRight(c.text), isFromRight(c.display)) << c.text;
    }
    // The third argument turns the digits into Arabic ones; the second, used below, keeps the
    // vowel marks that are otherwise left out.
    EXPECT_EQ(ShapeRightToLeft("אב 12", false, true), "١٢ בא");
    EXPECT_EQ(ShapeRightToLeft("مَ", true), "\uFEE1\u064E");
}

}
