#pragma once
#include "engine/text/FontStore.h"
#include "engine/text/Markup.h"

namespace kivo {

// A text turned into glyphs, whatever its size and lines will be. All measures are parts of the type's size.
class ShapedText {
public:
    struct Glyph {
        StyledFace face;
        std::uint32_t id;
        float x, y;
        std::uint32_t run;
    };
    // What a reader takes for one character.
    struct Cell {
        std::uint32_t byte, end;   // in the source, tags left out
        std::uint32_t code, glyph; // its first ones; the next cell begins where they end
        std::uint32_t run;
        float x = 0; // left edge, from the paragraph's beginning
        int line = -1;
        bool space = false, lineFeed = false, mayBreakBefore = false; // in reading order
    };
    struct Paragraph {
        std::uint32_t begin, end; // cells, without the line feed
        bool fromEnd;             // right to left
    };

    void Shape(std::string_view text, const TextStyle& style, float size);
    void FindBreaks(); // where lines may end; costs time, and most labels fit

    const Cell& At(std::size_t cell) const { return cells[cell]; }
    std::size_t Count() const { return cells.size() - 1; }
    float Scale(const Cell& cell) const { return scales[cell.run]; }
    // Whether these cells read the other way than the paragraph around them.
    bool IsTurned(std::uint32_t begin, std::uint32_t end, bool fromEnd) const;

    std::vector<Cell> cells{1}; // and one that marks the end
    std::vector<Glyph> glyphs;
    std::vector<Paragraph> paragraphs;
    std::vector<TextRun> runs;
    std::vector<float> scales; // of the runs, against the text's own size

private:
    void FindBreaksFromEnd(const Paragraph& paragraph);
    void JoinPhrases(const Paragraph& paragraph);
    void Read(std::string_view text, const TextStyle& style);
    void ShapeStretch(std::uint32_t begin, std::uint32_t end, StyledFace face, hb_script_t script, float& pen);

    std::u32string codes;
    bool breaksKnown = false;
};

}
