#pragma once
#include "engine/core/Math.h"

#include <string_view>
#include <vector>

namespace kivo {

// How a stretch of text differs from the text's own style.
struct TextRun {
    bool bold = false, italic = false, colored = false;
    Color color;
    float size = 0; // 0: the text's own
    friend bool operator==(const TextRun&, const TextRun&) = default;
};

// Follows the tags of a text: <b> <i> <color=#RRGGBB[AA]> <size=n>.
class Markup {
public:
    explicit Markup(TextRun base)
        : base(base) {}
    // Moves past the tag at this "<" and changes the style. Answers false for what is none: it is shown as text.
    bool Take(std::string_view text, std::size_t& at);
    const TextRun& Current() const { return states.empty() ? base : states.back().run; }

private:
    enum class Tag { None, Bold, Italic, Color, Size };
    struct State {
        Tag tag;
        TextRun run;
    };
    static bool Open(Tag tag, std::string_view value, TextRun& run);
    TextRun base;
    std::vector<State> states; // of the open tags
};

}
