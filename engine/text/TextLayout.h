#pragma once
#include "engine/core/Fields.h"
#include "engine/draw/DrawList.h"

namespace kivo {

KIVO_ENUM(TextAlign, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter,
          LowerRight)
KIVO_ENUM(FontStyle, Normal, Bold, Italic, BoldAndItalic)

// A family of type with all its fallbacks: every script of the game and colour emoji.
class Font {
public:
    static std::shared_ptr<Font> Load(std::string_view name); // "Text", "Title"; compared by identity
    const std::string& Name() const { return name; }

private:
    friend class FontStore;
    struct Face {
        std::string family;
        int weight;
        std::array<std::shared_ptr<struct StyledFace>, 4> styles; // found when first used
    };
    std::string name;
    mutable std::vector<Face> faces;
};
void ReadField(std::shared_ptr<Font>& field, const FieldSource& source);

struct TextStyle {
    std::shared_ptr<Font> font; // none: the standard one
    float size = 32;            // canvas units
    FontStyle style = FontStyle::Normal;
    TextAlign align = TextAlign::MiddleCenter;
    float lineSpacing = 1;
    bool wrap = true;
    bool shorten = false;  // what doesn't fit the box is left out, and "…" stands in its place
    bool richText = false; // <b> <i> <color=#RRGGBB[AA]> <size=n>; off for whatever players wrote
    bool bestFit = false;
    float minSize = 10, maxSize = 40;
    // Right-to-left text comes in display order and has its lines broken from the end. A paragraph whose words are
    // mostly of such a language is recognised; this says so for texts without words.
    bool rightToLeft = false;
    bool alignByGeometry = false; // what is drawn touches the edge, not the space that letters keep around them

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// A stretch of the source in a colour of its own; emoji keep theirs.
struct ColoredSpan {
    std::size_t begin, end; // bytes
    Color color;
};

// Text set into a box. Sizes and places are canvas units; (0, 0) is the box's lower left corner.
class TextLayout {
public:
    // Does nothing if all is as before.
    void Set(std::string_view utf8, const TextStyle& style, Vec2 box, float pixelsPerUnit);

    // The glyphs as quads over the shared atlas, in the given colour but where tags or emoji say otherwise.
    // Letters stand on whole pixels as seen from the origin (the box's lower left corner), so put it on one.
    // Spans come in the order of the text.
    void Build(MeshData& into, Vec2 origin, Color color, std::span<const ColoredSpan> spans = {}) const;
    Vec2 Size() const;        // what the lines take up
    float ChosenSize() const; // the size that best fit found
    int LineCount() const;

    // The box of the character at this byte of the source, empty for what isn't drawn.
    Rect CharacterBox(std::size_t byte) const;
    std::size_t CharacterAt(Vec2 point) const; // the byte where a caret would go
    Rect Caret(std::size_t byte) const;        // where it stands before that byte; no width

    static Vec2 Measure(std::string_view utf8, const TextStyle& style, float width); // width 0: one line, however long
    // The same, on letters that a Set of this text finds ready afterwards.
    Vec2 MeasureHere(std::string_view utf8, const TextStyle& style, float width);

private:
    struct Data;
    std::shared_ptr<Data> data;
};

}
