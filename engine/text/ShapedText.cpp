/*
 * Turns a text that is already in display order into placed glyphs, before anyone knows how wide
 * its box is. Shape lets Read split the source into cells and runs, cuts each paragraph into
 * stretches of one face, run and script, and hands these to ShapeStretch, which gives the cells
 * their left edges and first glyphs. FindBreaks comes later, when lines have to be wrapped, and
 * works on the cells and paragraphs of the last Shape. Byte, code and glyph numbers never fall
 * from cell to cell, so a cell finds its end in the next one, and the last in the marker.
 */
#include "engine/text/ShapedText.h"

#include "engine/core/Utf.h"
#include "engine/text/RightToLeft.h"

#include <unicode/ubrk.h>
#include <unicode/uchar.h>

namespace kivo {

// Each of these ends a paragraph in Shape, even U+2028, which Unicode means for a new line within
// one.
static bool IsLineFeed(char32_t c) {
    return c == '\n' || c == '\r' || c == 0x2028 || c == 0x2029;
}

// A gap that disappears where a line is broken.
static bool IsSpace(char32_t c) {
    // U+2007 is taken out of its row, and U+00A0 and U+202F aren't listed: these are no-break
    // spaces, which have to keep their width and their line.
    return c == ' ' || c == '\t' || c == 0x1680 || (c >= 0x2000 && c <= 0x200A && c != 0x2007) || c == 0x205F ||
        c == 0x3000;
}

void ShapedText::Read(std::string_view text, const TextStyle& style) {
    TextRun base;
    base.bold = style.style == FontStyle::Bold || style.style == FontStyle::BoldAndItalic;
    base.italic = style.style == FontStyle::Italic || style.style == FontStyle::BoldAndItalic;
    runs.assign(1, base);
    codes.clear();
    cells.clear();

    Markup markup(base);
    CharacterJoiner joiner;
    constexpr int mostMarks = 4;
    int marks = 0;
    for (std::size_t at = 0; at < text.size();) {
        // An accepted tag makes no cell, so its bytes lie between two cells. A refused '<' is read
        // as a letter.
        if (style.richText && text[at] == '<' && markup.Take(text, at)) {
            // A new run only where the style really changes, because cells of different runs are
            // shaped apart and don't kern.
            if (runs.back() != markup.Current())
                runs.push_back(markup.Current());
            continue;
        }
        const std::size_t byte = at;
        const char32_t c = NextCodePoint(text, at);
        // Nothing joins across a tag: if "e<b>" is followed by an accent, the last cell ends at
        // byte 1 and the accent begins at 4, so it gets a cell of its own in the new run.
        if (!joiner.Joins(c) || cells.empty() || cells.back().end != byte) {
            Cell& cell = cells.emplace_back();
            cell.byte = static_cast<std::uint32_t>(byte);
            cell.code = static_cast<std::uint32_t>(codes.size());
            cell.run = static_cast<std::uint32_t>(runs.size() - 1);
            cell.space = IsSpace(c);
            cell.lineFeed = IsLineFeed(c);
            marks = 0;
        }
        // The end moves on for marks that are dropped below, too, so the cell still covers all its
        // bytes.
        cells.back().end = static_cast<std::uint32_t>(at);
        // No letter of any language has so many marks, but jokers do: they would cover the lines around and cost
        // seconds.
        if (u_getCombiningClass(static_cast<UChar32>(c)) != 0 && ++marks > mostMarks)
            continue;
        // A cell keeps 24 codes at most. Its first one always gets here, since marks has just been
        // set to 0; Shape counts on that when it looks at character[0].
        if (codes.size() - cells.back().code < 24)
            codes += c == '\t' ? U' ' : c < 0x20 ? U'\u200B' : c;
    }
    // The marker gives the last cell an end to its codes and, after Shape, a right edge and an end
    // to its glyphs.
    Cell& last = cells.emplace_back();
    last.byte = last.end = static_cast<std::uint32_t>(text.size());
    last.code = static_cast<std::uint32_t>(codes.size());
}

void ShapedText::Shape(std::string_view text, const TextStyle& style, float size) {
    Read(text, style);
    glyphs.clear();
    paragraphs.clear();
    breaksKnown = false;
    scales.clear();
    // Glyphs are measured in parts of the text's own size: in a text of size 20, a run of size 30
    // gets 1.5. A run without a size gets 1.
    for (const TextRun& run : runs)
        scales.push_back(run.size > 0 && size > 0 ? run.size / size : 1.0f);

    const Font& font = FontStore::Of(style);
    FontStore& store = FontStore::Get();
    hb_unicode_funcs_t* unicode = hb_unicode_funcs_get_default();
    const auto count = static_cast<std::uint32_t>(Count());
    // Runs up to count itself, so there is always a paragraph: an empty text has one, and "a\n"
    // has a second, empty one on which a caret can stand.
    for (std::uint32_t begin = 0; begin <= count;) {
        // Neighbours of one face, run and script are shaped together, so that they kern.
        float pen = 0;
        std::uint32_t cell = begin, stretch = begin;
        StyledFace face;
        hb_script_t script = HB_SCRIPT_COMMON;
        for (; cell < count && !cells[cell].lineFeed; ++cell) {
            const TextRun& run = runs[cells[cell].run];
            const std::u32string_view character =
                std::u32string_view(codes).substr(cells[cell].code, cells[cell + 1].code - cells[cell].code);
            const StyledFace own = store.FaceFor(font, run.bold, run.italic, character);
            const hb_script_t writing = hb_unicode_script(unicode, character[0]);
            const bool neutral = writing == HB_SCRIPT_COMMON || writing == HB_SCRIPT_INHERITED;
            // Spaces, digits and marks have no script of their own and stay in the stretch they
            // are in. A stretch that begins with them takes the script of the first letter that
            // has one.
            if (cell > stretch &&
                (own != face || cells[cell].run != cells[stretch].run ||
                 (!neutral && script != HB_SCRIPT_COMMON && writing != script))) {
                ShapeStretch(stretch, cell, face, script, pen);
                stretch = cell;
                script = HB_SCRIPT_COMMON;
            }
            face = own;
            if (!neutral)
                script = writing;
        }
        if (cell > stretch)
            ShapeStretch(stretch, cell, face, script, pen);
        // The line feed, or the marker, isn't shaped. Its x is the right edge of the paragraph,
        // which the line breaking measures against.
        cells[cell].x = pen;
        cells[cell].glyph = static_cast<std::uint32_t>(glyphs.size());

        const std::u32string_view words =
            std::u32string_view(codes).substr(cells[begin].code, cells[cell].code - cells[begin].code);
        paragraphs.push_back({begin, cell, ReadsRightToLeft(words, style.rightToLeft)});
        begin = cell + 1;
    }
}

void ShapedText::ShapeStretch(std::uint32_t begin, std::uint32_t end, StyledFace face, hb_script_t script, float& pen) {
    static hb_buffer_t* const buffer = hb_buffer_create();
    hb_buffer_clear_contents(buffer);
    hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR); // display order already
    hb_buffer_set_script(buffer, script);
    hb_buffer_set_flags(buffer, HB_BUFFER_FLAG_REMOVE_DEFAULT_IGNORABLES);
    // The cell's number serves as the cluster, by which each glyph is traced back to its cell
    // afterwards.
    for (std::uint32_t cell = begin; cell < end; ++cell)
        for (std::uint32_t code = cells[cell].code; code < cells[cell + 1].code; ++code)
            hb_buffer_add(buffer, codes[code], cell);
    // Every letter keeps a box of its own, so none melt together.
    static const hb_feature_t features[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END},
                                            {HB_TAG('c', 'l', 'i', 'g'), 0, 0, HB_FEATURE_GLOBAL_END}};
    hb_shape(face.face->shaper, buffer, features, std::size(features));

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    const float scale = scales[cells[begin].run];
    std::uint32_t next = begin; // the first cell without a place
    for (unsigned i = 0; i < count;) {
        const std::uint32_t cell = infos[i].cluster;
        for (; next <= cell; ++next) {
            cells[next].x = pen;
            cells[next].glyph = static_cast<std::uint32_t>(glyphs.size());
        }
        const float start = pen;
        for (; i < count && infos[i].cluster == cell; ++i) {
            const FontFace& f = *face.face;
            glyphs.push_back({face, infos[i].codepoint, pen + f.ToEm(places[i].x_offset) * scale,
                              f.ToEm(places[i].y_offset) * scale, cells[begin].run});
            pen += f.ToEm(places[i].x_advance) * scale;
        }
        // Characters that share their glyphs share the width.
        const std::uint32_t following = i < count ? infos[i].cluster : end;
        // If three cells share glyphs that are 0.9 wide, they begin at 0, 0.3 and 0.6. The glyphs
        // count as the first one's; the others start behind them and have none.
        for (; next < following; ++next) {
            const auto part = static_cast<float>(next - cell) / static_cast<float>(following - cell);
            cells[next].x = start + (pen - start) * part;
            cells[next].glyph = static_cast<std::uint32_t>(glyphs.size());
        }
    }
    // Reached with cells left only if no glyph came back at all, as for a stretch of ignorable
    // characters. They get no width.
    for (; next < end; ++next) {
        cells[next].x = pen;
        cells[next].glyph = static_cast<std::uint32_t>(glyphs.size());
    }
}

void ShapedText::FindBreaks() {
    if (breaksKnown)
        return;
    breaksKnown = true;
    static UBreakIterator* const breaks = [] {
        UErrorCode error = U_ZERO_ERROR;
        return ubrk_open(UBRK_LINE, "en", nullptr, 0, &error);
    }();
    // Static because ubrk_setText keeps a pointer to the units instead of copying them.
    static std::u16string units;
    units.clear();
    for (const char32_t c : codes)
        if (c >= 0x10000) {
            // U+1F600 becomes 0xD83D, from 0xD7C0 + 0x7D, and 0xDE00.
            units += static_cast<char16_t>(0xD7C0 + (c >> 10));
            units += static_cast<char16_t>(0xDC00 | (c & 0x3FF));
        } else
            units += static_cast<char16_t>(c);
    UErrorCode error = U_ZERO_ERROR;
    if (breaks)
        ubrk_setText(breaks, units.data(), static_cast<int>(units.size()), &error);
    const bool known = breaks && U_SUCCESS(error);

    int boundary = 0, unit = 0;
    std::size_t code = 0;
    for (std::size_t i = 1; i < Count(); ++i) {
        for (; code < cells[i].code; ++code)
            unit += codes[code] >= 0x10000 ? 2 : 1;
        // ICU counts UTF-16 units, cells count code points, so both walk forward together.
        // Boundaries inside a cell are passed over.
        while (known && boundary != UBRK_DONE && boundary < unit)
            boundary = ubrk_next(breaks);
        // Without ICU a line may still end behind a gap.
        cells[i].mayBreakBefore = known ? boundary == unit : cells[i - 1].space && !cells[i].space;
    }
    for (const Paragraph& paragraph : paragraphs)
        paragraph.fromEnd ? FindBreaksFromEnd(paragraph) : JoinPhrases(paragraph);
}

// In a text from the right, one Latin letter is enough. In one from the left there must be
// right-to-left letters and no Latin ones.
bool ShapedText::IsTurned(std::uint32_t begin, std::uint32_t end, bool fromEnd) const {
    const std::u32string_view words(codes.data() + cells[begin].code, cells[end].code - cells[begin].code);
    const bool latin = std::ranges::any_of(words, IsLeftToRightLetter);
    return fromEnd ? latin : !latin && std::ranges::any_of(words, IsRightToLeft);
}

// Hebrew or Arabic words in a text that reads from the left stay together.
void ShapedText::JoinPhrases(const Paragraph& p) {
    std::uint32_t last = p.end; // the letter before, if it is one of theirs
    for (std::uint32_t i = p.begin; i < p.end; ++i) {
        const char32_t c = codes[cells[i].code];
        if (IsRightToLeft(c)) {
            // Clears everything between two such letters, gaps and punctuation included. The words
            // are in display order, so a break there would put the end of the phrase on the upper
            // line. A Latin letter in between ends the phrase.
            while (last < i)
                cells[++last].mayBreakBefore = false;
            last = i;
        } else if (IsLeftToRightLetter(c))
            last = p.end;
    }
}

// A phrase in Latin letters reads the other way, so its words stay together.
void ShapedText::FindBreaksFromEnd(const Paragraph& p) {
    bool latin = false, latinAfter = false;
    for (std::uint32_t i = p.end; i-- > p.begin;) {
        // Read from the right, cell i is the first of a word behind a gap. In "abc def" that is
        // the 'c': both words have Latin letters, so no break is allowed. All the breaks that ICU
        // found in such a paragraph are replaced here.
        if (i + 1 < p.end && cells[i + 1].space && !cells[i].space) {
            latinAfter = latin;
            latin = false;
            // Looks ahead through the whole word, since its Latin letters may come after a digit
            // or a bracket.
            for (std::uint32_t letter = i + 1; letter-- > p.begin && !cells[letter].space && !latin;)
                latin = IsLeftToRightLetter(codes[cells[letter].code]);
            cells[i].mayBreakBefore = !(latin && latinAfter);
            continue;
        }
        cells[i].mayBreakBefore = false;
        latin = latin || IsLeftToRightLetter(codes[cells[i].code]);
    }
}

}
