/*
 * Lays out a text in a box, builds its quads and tells where characters and carets stand. Set
 * shapes the text again only if its glyphs could differ; then Place chooses the size, breaks the
 * lines, shortens and aligns them, in this order, since each step works on what the one before has
 * left. Shaped positions are parts of the type's size until they are multiplied by chosenSize, and
 * y grows upwards from the bottom of the box. Copies of a layout share their Data until one of
 * them is set to something else.
 */
#include "engine/text/TextLayout.h"

#include "engine/core/Utf.h"
#include "engine/text/GlyphStore.h"
#include "engine/text/RightToLeft.h"
#include "engine/text/ShapedText.h"

#include <unicode/uchar.h>

namespace kivo {

namespace {

// Cells from begin to end are in display order even if the line is read from its right end. The
// sign then stands at the left, and the letters begin behind it.
struct Line {
    std::uint32_t begin, end; // cells that are drawn
    float width;              // this and the rest in canvas units
    bool fromEnd;             // read from its right end
    float sign = 0;           // the width of the "…" where it is cut short
    float ascent = 0, descent = 0;
    float x = 0, baseline = 0;

    float Bottom() const { return baseline - descent; }
    float Height() const { return ascent + descent; }
    float Letters() const { return fromEnd ? x + sign : x; } // their left edge
};

}

struct TextLayout::Data {
    std::string text;
    TextStyle style;
    Vec2 box{0, 0};
    float pixelsPerUnit = 1;

    ShapedText shaped;
    std::vector<ShapedText::Glyph> sign; // "…", once it was needed
    float signWidth = 0;                 // part of the size
    std::vector<Line> lines;
    Vec2 size{0, 0};
    float chosenSize = 0;
    float ascent = 0, descent = 0; // of a line, parts of the size

    float FullSize() const { return style.bestFit ? style.maxSize : style.size; }
    bool Break(float size, bool balanced = false);
    bool BreakParagraph(const ShapedText::Paragraph& paragraph, float size, float limit, bool isPhrase = false);
    void Balance(const ShapedText::Paragraph& paragraph, float size, std::size_t firstLine);
    void MeasureLines(float size);
    bool Fits(float size);
    void ChooseSize();
    void Shorten();
    void EndInSign(Line& line);
    std::uint32_t AfterPhrase(const Line& line, std::uint32_t first) const;
    void Place();
    // The left edge of a cell on the canvas. For the line's end it gives the right edge of the
    // last cell, so the cell after a drawn one may be asked for, too.
    float Edge(const Line& line, std::uint32_t cell) const {
        return line.Letters() + (shaped.At(cell).x - shaped.At(line.begin).x) * chosenSize;
    }
    // Null for cells that aren't drawn: line feeds, gaps at which a line was broken, and what was
    // cut off.
    const Line* LineOf(std::uint32_t cell) const {
        const int line = shaped.At(cell).line;
        return line < 0 ? nullptr : &lines[static_cast<std::size_t>(line)];
    }
    // The last cell that begins at or before the byte. A byte inside a tag gives the cell before
    // the tag, or the first cell if there is none before, so callers that need an exact hit
    // compare the cell's range.
    std::uint32_t CellAt(std::size_t byte) const {
        const auto after = std::upper_bound(shaped.cells.begin(), shaped.cells.end() - 1, byte,
                                            [](std::size_t b, const ShapedText::Cell& cell) { return b < cell.byte; });
        return static_cast<std::uint32_t>(after - shaped.cells.begin()) - (after == shaped.cells.begin() ? 0 : 1);
    }
};

// Lines are broken in reading order: from a right-to-left paragraph's last cell to its first. Answers whether no word
// had to be split. A phrase of a paragraph that reads the other way knows no breaks of its own but its gaps.
bool TextLayout::Data::BreakParagraph(const ShapedText::Paragraph& p, float size, float limit, bool isPhrase) {
    const std::uint32_t count = p.end - p.begin;
    bool wordsWhole = true;
    // From here on, i counts in reading order, and only these three helpers know the direction.
    const auto cell = [&](std::uint32_t i) -> const ShapedText::Cell& {
        return shaped.At(p.fromEnd ? p.end - 1 - i : p.begin + i);
    };
    // Negated from the right, so that edges grow with i either way. With cells at 0 and 0.5 and
    // the end at 1.1, edge(0) is -1.1 and edge(1) is -0.5: the first cell read is 0.6 wide.
    const auto edge = [&](std::uint32_t i) { return p.fromEnd ? -shaped.At(p.end - i).x : shaped.At(p.begin + i).x; };
    const auto add = [&](std::uint32_t from, std::uint32_t to) {
        const std::uint32_t begin = p.fromEnd ? p.end - to : p.begin + from;
        lines.push_back({begin, begin + (to - from), (edge(to) - edge(from)) * size, p.fromEnd});
    };
    // The limit is a part of the type's size, like x. For a phrase, x still counts from the
    // beginning of the whole paragraph, so the phrase may fit although this says it wraps; the
    // loop below then makes one line of it.
    const bool wraps = style.wrap && box.x > 0 && shaped.At(p.end).x > limit;
    if (!wraps) {
        add(0, count);
        return true;
    }

    shaped.FindBreaks();
    for (std::uint32_t start = 0; start < count;) {
        std::uint32_t next = start, lastBreak = start, lastGap = start;
        // Looks for the first cell that has no room. Spaces may stand out, as they aren't drawn at
        // a break, and the first cell is always taken, so that each line gets on even in the
        // narrowest box.
        for (; next < count; ++next) {
            if (next > start && cell(next).mayBreakBefore && !isPhrase)
                lastBreak = next;
            if (next > start && cell(next - 1).space)
                lastGap = next;
            if (next > start && !cell(next).space && edge(next + 1) - edge(start) > limit)
                break;
        }
        if (next < count && !isPhrase && lastBreak == start &&
            (p.fromEnd || shaped.IsTurned(p.begin + start, p.begin + next, false))) {
            // A phrase that reads the other way and has no room on a line is broken in its own order.
            std::uint32_t after = next;
            // The phrase goes on to the next place where a break is allowed, not just to the cell
            // that had no room.
            while (after < count && !cell(after).mayBreakBefore)
                ++after;
            std::uint32_t end = after;
            while (end > start && cell(end - 1).space)
                --end;
            const std::uint32_t begin = p.fromEnd ? p.end - end : p.begin + start;
            if (shaped.IsTurned(begin, begin + (end - start), p.fromEnd)) {
                std::size_t piece = lines.size();
                // The call stands first, so that it happens even if a word has been split already.
                wordsWhole =
                    BreakParagraph({begin, begin + (end - start), !p.fromEnd}, size, limit, true) && wordsWhole;
                // In a paragraph from the right, the pieces of a Latin phrase count as read from
                // the right, too, and line up with the other lines. With style.shorten they keep
                // their own direction, as EndInSign cuts at the end that fromEnd tells.
                for (; piece < lines.size(); ++piece) // stands below the others, but is cut short at its own end
                    lines[piece].fromEnd = p.fromEnd != style.shorten;
                start = after;
                continue;
            }
        }
        // An allowed break is best, then a gap; with neither, the word is split before the cell
        // that had no room. Take "one two" with cells 0.5 wide and a limit of 2.6: the 'w' would
        // end at 3.0, so the line is broken before the 't', at 4, and drawn up to 3.
        if (next < count) {
            lastBreak = lastBreak > start ? lastBreak : lastGap;
            wordsWhole = wordsWhole && lastBreak > start;
            next = lastBreak > start ? lastBreak : next;
        }
        // The gap at which a line is broken isn't drawn.
        std::uint32_t end = next;
        // Spaces at the very end of a paragraph stay and count for the width, since no line is
        // broken there.
        while (next < count && end > start && cell(end - 1).space)
            --end;
        add(start, end);
        start = next;
    }
    return wordsWhole;
}

// Breaks it again, in the smallest width that takes no more lines: no word is left alone at the end.
void TextLayout::Data::Balance(const ShapedText::Paragraph& paragraph, float size, std::size_t firstLine) {
    // Works only on the paragraph that was broken last: its lines are the ones behind firstLine,
    // and each try throws them away.
    const std::size_t count = lines.size();
    const auto fits = [&](float limit) {
        lines.resize(firstLine);
        return BreakParagraph(paragraph, size, limit) && lines.size() == count;
    };
    float narrow = 0, wide = box.x / size + 0.001f;
    // The wide limit is known to do, the narrow one isn't. From a box 20 sizes wide this takes 8
    // tries.
    while (wide - narrow > 0.1f) { // of the type's size
        const float middle = (narrow + wide) / 2;
        (fits(middle) ? wide : narrow) = middle;
    }
    // The last try may have been one that failed, so the lines are made once more.
    fits(wide);
}

// Answers whether no word had to be split.
bool TextLayout::Data::Break(float size, bool balanced) {
    lines.clear();
    bool wordsWhole = true;
    for (const ShapedText::Paragraph& paragraph : shaped.paragraphs) {
        const std::size_t first = lines.size();
        // The small addition keeps rounding from breaking a text whose box is exactly as wide as
        // the text.
        const bool whole = BreakParagraph(paragraph, size, box.x / size + 0.001f);
        wordsWhole = wordsWhole && whole;
        // Only for a paragraph of two lines or more without split words, as Balance looks for a
        // width that splits none either.
        if (balanced && whole && lines.size() > first + 1)
            Balance(paragraph, size, first);
    }
    MeasureLines(size);
    return wordsWhole;
}

void TextLayout::Data::MeasureLines(float textSize) {
    size = {0, 0};
    for (Line& line : lines) {
        float scale = 1;
        // The tallest run on a line decides its height, so a line of small letters only is lower
        // than the others. An empty line has no cells to ask and takes the text's own size.
        if (shaped.runs.size() > 1 && line.begin < line.end) {
            scale = 0;
            for (std::uint32_t i = line.begin; i < line.end; ++i)
                scale = std::max(scale, shaped.Scale(shaped.At(i)));
        }
        line.ascent = ascent * textSize * scale;
        line.descent = descent * textSize * scale;
        size.x = std::max(size.x, line.width);
        // Spacing applies from the second line on: three lines of height 12 with a spacing of 1.5
        // are 12 + 18 + 18 = 48 high.
        size.y += line.Height() * (&line == lines.data() ? 1.0f : style.lineSpacing);
    }
}

bool TextLayout::Data::Fits(float candidate) {
    constexpr float tolerance = 0.01f;
    // A size at which a word must be split counts as too large, even if the lines have room. The
    // width matters when wrapping is off. The lines stay as they were broken for this candidate,
    // so Place breaks them again.
    return Break(candidate) && size.y <= box.y + tolerance && size.x <= box.x + tolerance;
}

// The largest whole size at which everything fits.
void TextLayout::Data::ChooseSize() {
    if (!style.bestFit) {
        // Never 0, since Break divides by it.
        chosenSize = std::max(style.size, 0.01f);
        return;
    }
    int low = static_cast<int>(std::ceil(style.minSize)), high = static_cast<int>(std::floor(style.maxSize));
    while (low < high) {
        // Rounded up, or low = 10 and high = 11 would try 10 forever. From 10 to 14, with 12 the
        // largest that fits, 12 and 13 are tried. The smallest size is never tried itself: it is
        // taken if nothing larger fits.
        const int middle = (low + high + 1) / 2;
        if (Fits(static_cast<float>(middle)))
            low = middle;
        else
            high = middle - 1;
    }
    chosenSize = static_cast<float>(std::max(low, 1));
}

void TextLayout::Data::Shorten() {
    constexpr float tolerance = 0.01f;
    float height = 0;
    std::size_t fitting = 0;
    for (; fitting < lines.size(); ++fitting) {
        height += lines[fitting].Height() * (fitting == 0 ? 1.0f : style.lineSpacing);
        if (height > box.y + tolerance)
            break;
    }
    fitting = std::max<std::size_t>(fitting, 1); // half a line says more than none
    // If lines are missing, the last one left gets the sign even if it has room, to show that the
    // text goes on.
    const bool misses = fitting < lines.size();
    lines.resize(fitting);
    for (Line& line : lines)
        if (line.width > box.x + tolerance || (misses && &line == &lines.back()))
            EndInSign(line);
    // Lines have gone or become narrower, and Place aligns by the new size.
    MeasureLines(chosenSize);
}

// A line that is read from the right has lost its left end. If that was the beginning of a name or a number, which is
// read from the left, the rest of it goes, too.
std::uint32_t TextLayout::Data::AfterPhrase(const Line& line, std::uint32_t first) const {
    // Read from the source, where the cells' bytes point.
    const auto code = [&](std::uint32_t cell) {
        std::size_t at = shaped.At(cell).byte;
        return NextCodePoint(text, at);
    };
    const auto isOfWords = [&](std::uint32_t cell) { return u_isalnum(static_cast<UChar32>(code(cell))) != 0; };
    // EndInSign calls this only after it has moved line.begin, so there is a cell before it, and
    // it belongs to the same line.
    std::uint32_t lost = line.begin - 1, after = line.begin;
    while (lost > first && !isOfWords(lost))
        --lost;
    if (!isOfWords(lost) || IsRightToLeft(code(lost)))
        return line.begin;
    // If the 'a' of "abc" was cut off before a Hebrew word, "bc" and the space go as well, and the
    // line begins with the Hebrew letter. If no such letter follows, the cut stays where it was,
    // or nothing would be left.
    while (after < line.end && !IsRightToLeft(code(after)))
        ++after;
    return after < line.end ? after : line.begin;
}

void TextLayout::Data::EndInSign(Line& line) {
    // Shaped once and kept until Set shapes the text anew. Without rich text it has one run, like
    // the text's first.
    if (sign.empty()) {
        TextStyle plain = style;
        plain.richText = false;
        ShapedText dots;
        dots.Shape("…", plain, FullSize());
        sign = dots.glyphs;
        // "…" is a single cell, so the marker behind it stands at its right edge.
        signWidth = dots.At(1).x;
    }
    line.sign = signWidth * chosenSize;
    const auto width = [&] { return (shaped.At(line.end).x - shaped.At(line.begin).x) * chosenSize + line.sign; };
    const std::uint32_t first = line.begin;
    // Takes cells from the end that is read last until the sign has room, and then spaces as well,
    // so that it follows a letter directly. In a very narrow box only the sign remains.
    while (line.begin < line.end && (width() > box.x || shaped.At(line.fromEnd ? line.begin : line.end - 1).space))
        line.fromEnd ? ++line.begin : --line.end;
    if (line.begin > first)
        line.begin = AfterPhrase(line, first);
    line.width = width();
}

void TextLayout::Data::Place() {
    ChooseSize();
    // The alignment counts through three rows of three: 5 is column 2 and row 1, at the right and
    // halfway up. Only the middle column is balanced.
    const int column = static_cast<int>(style.align) % 3, row = static_cast<int>(style.align) / 3;
    Break(chosenSize, column == 1);
    if (style.shorten)
        Shorten();

    // Begins as the top of the whole text; each line then takes its height off. In a box 100 high,
    // 40 of text in the middle row go from 70 down to 30.
    float bottom = row == 0 ? box.y : row == 1 ? (box.y + size.y) / 2 : size.y;
    // Cells that are no longer drawn would otherwise keep a line from the layout before.
    for (ShapedText::Cell& cell : shaped.cells)
        cell.line = -1;
    for (std::size_t i = 0; i < lines.size(); ++i) {
        Line& line = lines[i];
        bottom -= line.Height() * (i == 0 ? 1.0f : style.lineSpacing);
        line.baseline = bottom + line.descent;
        float left = 0, right = line.width;
        // Left and right become the edges of the ink instead of those of the advances. A line with
        // a sign is left alone, as its outermost glyph isn't among the shaped ones.
        if (style.alignByGeometry && line.begin < line.end && line.sign == 0) {
            const auto inkOf = [&](std::uint32_t glyph) {
                const ShapedText::Glyph& g = shaped.glyphs[glyph];
                hb_glyph_extents_t extents{};
                hb_font_get_glyph_extents(g.face.face->shaper, g.id, &extents);
                const float start = g.x - shaped.At(line.begin).x, scale = shaped.scales[g.run];
                return Vec2(start + g.face.face->ToEm(extents.x_bearing) * scale,
                            start + g.face.face->ToEm(extents.x_bearing + extents.width) * scale) *
                    chosenSize;
            };
            const std::uint32_t first = shaped.At(line.begin).glyph, last = shaped.At(line.end).glyph;
            // A line may have cells but no glyphs.
            if (first < last) {
                left = inkOf(first).x;
                right = inkOf(last - 1).y;
            }
        }
        // What is read from the right begins each line at the same place there, without leaving its neighbours.
        if (column == 0 && line.fromEnd && lines.size() > 1)
            left = right - size.x;
        // Moves the line so that left or right, or the middle between them, meets the box. Ink
        // from 2 to 42 in a box 100 wide gives x = 28, and the ink stands from 30 to 70.
        line.x = column == 0 ? -left : column == 1 ? (box.x - left - right) / 2 : box.x - right;
        for (std::uint32_t cell = line.begin; cell < line.end; ++cell)
            shaped.cells[cell].line = static_cast<int>(i);
    }
}

void TextLayout::Set(std::string_view utf8, const TextStyle& style, Vec2 box, float pixelsPerUnit) {
    if (data && data->pixelsPerUnit == pixelsPerUnit && data->box == box && data->text == utf8 && data->style == style)
        return;
    // Must come before anything is written, as the old Data may belong to other layouts, too.
    if (!data || data.use_count() > 1) // copies go ways of their own
        data = data ? std::make_shared<Data>(*data) : std::make_shared<Data>();
    Data& d = *data;
    const float fullSize = style.bestFit ? style.maxSize : style.size;
    // Compared before the new values are stored below. An ascent of 0 means that nothing has been
    // shaped yet. Glyphs don't depend on the type's size, but in rich text the scales of the runs
    // do.
    const bool sameGlyphs = d.ascent > 0 && d.text == utf8 && d.style.font == style.font &&
        d.style.style == style.style && d.style.richText == style.richText &&
        d.style.rightToLeft == style.rightToLeft && (!style.richText || d.FullSize() == fullSize);
    d.text = utf8;
    d.style = style;
    d.box = box;
    d.pixelsPerUnit = pixelsPerUnit;
    if (!sameGlyphs) {
        const FontFace* face = FontStore::Get().MainFace(FontStore::Of(style), false, false).face;
        // Without a face an empty text is shaped. It still gives one line, with an ascent of 1, so
        // there is always a line for the caret.
        d.shaped.Shape(face ? utf8 : std::string_view(), style, fullSize);
        d.sign.clear();
        d.ascent = face ? face->ascent : 1;
        d.descent = face ? face->descent : 0;
    }
    d.Place();
}

void TextLayout::Build(MeshData& into, Vec2 origin, Color color, std::span<const ColoredSpan> spans) const {
    if (!data)
        return;
    const Data& d = *data;
    const float scale = d.pixelsPerUnit > 0 ? d.pixelsPerUnit : 1;
    const float unit = 1 / scale;
    GlyphStore& store = GlyphStore::Get();
    for (const Line& line : d.lines) {
        // Baselines stand on whole pixels. All positions here are pixels until the quad is made.
        const float baseline = std::round(line.baseline * scale);
        const auto draw = [&](const ShapedText::Glyph& glyph, float start, const Color& own) {
            const float pixels = d.chosenSize * d.shaped.scales[glyph.run] * scale;
            // Above GlyphStore::largest the image is enlarged instead: at twice that size each of
            // its pixels becomes two wide and two high.
            const float stretch = std::max(1.0f, pixels / GlyphStore::largest);
            const float x = (start + glyph.x * d.chosenSize) * scale;
            // Fine glyphs keep a part of their position between two pixels. If there were 4
            // phases, x = 10.3 would become 10.25: whole is 10 and phase is 1. Taking the floor
            // keeps the phase from being negative left of 0.
            const float quarter = std::round(x * GlyphStore::phases) / GlyphStore::phases;
            const bool fine = GlyphStore::IsFine(glyph.face, pixels);
            const float whole = fine ? std::floor(quarter) : std::round(x);
            const int phase = fine ? static_cast<int>((quarter - whole) * GlyphStore::phases) : 0;
            const GlyphImage& image = store.Find(glyph.face, glyph.id, pixels, phase);
            if (image.width == 0)
                return;
            const float y = baseline + std::round(glyph.y * d.chosenSize * scale);
            const Rect quad{{origin.x + (whole + image.left * stretch) * unit,
                             origin.y + (y + (image.top - image.height) * stretch) * unit},
                            {image.width * stretch * unit, image.height * stretch * unit}};
            // A picture with colors of its own isn't tinted and takes over only the transparency.
            into.AddQuad(quad, image.piece.uv, image.piece.page, image.colored ? Color::White().WithAlpha(own.a) : own);
        };
        // Glyphs count from the paragraph's beginning, so the x of the line's first cell is taken
        // off.
        const float start = line.Letters() - d.shaped.At(line.begin).x * d.chosenSize;
        const std::uint32_t end = d.shaped.At(line.end).glyph;
        std::uint32_t cell = line.begin;
        for (std::uint32_t i = d.shaped.At(line.begin).glyph; i < end; ++i) {
            const ShapedText::Glyph& glyph = d.shaped.glyphs[i];
            const TextRun& run = d.shaped.runs[glyph.run];
            Color own = run.colored ? run.color.WithAlpha(run.color.a * color.a) : color;
            // A span goes over the color of a tag. Spans have to be sorted by their beginnings and
            // must not overlap, as only the last one that begins at or before the byte is looked
            // at.
            if (!spans.empty()) {
                // Glyphs and cells both go forward, so one walk along the line finds the cell of
                // each glyph. Cells without glyphs are passed over.
                while (cell + 1 < line.end && d.shaped.At(cell + 1).glyph <= i)
                    ++cell;
                const std::size_t byte = d.shaped.At(cell).byte;
                const auto after = std::upper_bound(spans.begin(), spans.end(), byte,
                                                    [](std::size_t b, const ColoredSpan& s) { return b < s.begin; });
                if (after != spans.begin() && byte < std::prev(after)->end)
                    own = std::prev(after)->color.WithAlpha(std::prev(after)->color.a * color.a);
            }
            draw(glyph, start, own);
        }
        // The sign has the text's own color, whatever tags or spans say about the letters beside
        // it.
        if (line.sign > 0)
            for (const ShapedText::Glyph& glyph : d.sign)
                draw(glyph, line.fromEnd ? line.x : line.x + line.width - line.sign, color);
    }
}

Vec2 TextLayout::Size() const {
    // An empty text has a line for the caret, but neither a size nor a line to count.
    return data && !data->text.empty() ? data->size : Vec2(0, 0);
}

float TextLayout::ChosenSize() const {
    return data ? data->chosenSize : 0;
}

int TextLayout::LineCount() const {
    return data && !data->text.empty() ? static_cast<int>(data->lines.size()) : 0;
}

Rect TextLayout::CharacterBox(std::size_t byte) const {
    if (!data || data->shaped.Count() == 0)
        return {};
    const std::uint32_t index = data->CellAt(byte);
    const ShapedText::Cell& cell = data->shaped.At(index);
    const Line* line = data->LineOf(index);
    // Empty, too, for a byte inside a tag, which lies outside the range of the cell that CellAt
    // finds.
    if (!line || byte < cell.byte || byte >= cell.end)
        return {};
    const float left = data->Edge(*line, index);
    return {{left, line->Bottom()}, {data->Edge(*line, index + 1) - left, line->Height()}};
}

Rect TextLayout::Caret(std::size_t byte) const {
    if (!data)
        return {};
    const Data& d = *data;
    const auto at = [](const Line& line, float x) { return Rect{{x, line.Bottom()}, {0, line.Height()}}; };
    const auto count = static_cast<std::uint32_t>(d.shaped.Count());
    // Past the text it is the marker, which is never on a line, so the search below finds the
    // place.
    std::uint32_t cell = byte >= d.text.size() ? count : d.CellAt(byte);
    if (cell < count)
        if (const Line* line = d.LineOf(cell))
            return at(*line, d.Edge(*line, cell));
    // At the end of a line, behind the last character that is drawn there.
    for (std::size_t i = d.lines.size(); i-- > 0;)
        if (d.lines[i].begin <= cell && d.lines[i].end <= cell)
            return at(d.lines[i], d.lines[i].x + d.lines[i].width);
    return at(d.lines.front(), d.lines.front().x);
}

std::size_t TextLayout::CharacterAt(Vec2 point) const {
    if (!data || data->lines.empty())
        return 0;
    const Data& d = *data;
    std::size_t i = 0;
    // A point above the text counts for the first line, one below it for the last.
    while (i + 1 < d.lines.size() && point.y < d.lines[i].Bottom())
        ++i;
    const Line& line = d.lines[i];
    std::uint32_t low = line.begin, high = line.end;
    while (low < high) {
        const std::uint32_t middle = (low + high) / 2;
        // Counts the cells whose middle lies left of the point, so the answer is the nearest gap
        // between letters. With edges at 0, 10 and 20, a point at 12 gives the second cell's
        // beginning and one at 16 its end.
        if ((d.Edge(line, middle) + d.Edge(line, middle + 1)) / 2 <= point.x)
            low = middle + 1;
        else
            high = middle;
    }
    // At the line's end the next cell may lie behind a tag or on the next line, so the end of the
    // last one is told. An empty line has no last one and tells its own beginning.
    return low > line.begin && low == line.end ? d.shaped.At(low - 1).end : d.shaped.At(low).byte;
}

Vec2 TextLayout::Measure(std::string_view utf8, const TextStyle& style, float width) {
    // Kept between calls: the same text in another width is broken again but not shaped again.
    static TextLayout layout;
    return layout.MeasureHere(utf8, style, width);
}

Vec2 TextLayout::MeasureHere(std::string_view utf8, const TextStyle& style, float width) {
    TextStyle free = style;
    // With best fit, the measure is that of the largest size, as no box is there to choose
    // another.
    free.size = style.bestFit ? style.maxSize : style.size;
    free.bestFit = free.shorten = false;
    free.wrap = width > 0;
    free.align = TextAlign::UpperLeft;
    // The box has no height, which changes nothing: it matters only for fitting, shortening and
    // the place of the lines, not for the size.
    Set(utf8, free, {width, 0}, 1);
    return Size();
}

}
