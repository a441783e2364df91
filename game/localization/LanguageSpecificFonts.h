#pragma once
#include "engine/core/Templates.h"
#include "engine/text/TextLayout.h"

namespace kivo {

// Replaces one font; without an original every font that has no pair of its own.
struct FontReplacementPair {
    std::shared_ptr<Font> OriginalFont, ReplacementFont;
    void Describe(Fields& f) { f("OriginalFont", OriginalFont)("ReplacementFont", ReplacementFont); }
};

// Which languages are written in other fonts than the screens say: content/LanguageSpecificFonts.xml.
class LanguageSpecificFonts : public Asset {
public:
    using List = std::vector<FontReplacementPair>;
    List Russian, ChineseTraditional, Korean, Japanese, French, Turkish, Portugese, Greek, Arabic, Hebrew;

    void Describe(Fields& f) override;

    // None for a font that stays. Throws if the list names a font twice.
    std::shared_ptr<Font> Replacement(std::shared_ptr<Font> original, std::string_view language) const;

private:
    const List* ListOf(std::string_view language) const;
};

}
