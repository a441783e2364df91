/*
 * Finds the font that replaces another in a given language. Each language with fonts of its own
 * has a list of pairs; Replacement picks the list by language code and then searches it for the
 * font. No result means that the font stays.
 */
#include "game/localization/LanguageSpecificFonts.h"

#include "game/localization/SupportedLanguages.h"

namespace kivo {

KIVO_ASSET(LanguageSpecificFonts)

void LanguageSpecificFonts::Describe(Fields& f) {
    f("Russian", Russian)("ChineseTraditional", ChineseTraditional)("Korean", Korean)("Japanese", Japanese);
    f("French", French)("Turkish", Turkish)("Portugese", Portugese)("Greek", Greek);
    f("Arabic", Arabic)("Hebrew", Hebrew);
}

// A language without a list gives null, and its texts keep their fonts.
const LanguageSpecificFonts::List* LanguageSpecificFonts::ListOf(std::string_view language) const {
    using S = SupportedLanguages;
    const std::pair<std::string_view, const List*> lists[] = {
        {S::Russian, &Russian},      {S::ChineseTraditional, &ChineseTraditional},
        {S::Korean, &Korean},        {S::Japanese, &Japanese},
        {S::French, &French},        {S::Turkish, &Turkish},
        {S::Portuguese, &Portugese}, {S::Greek, &Greek},
        {S::Arabic, &Arabic},        {S::Hebrew, &Hebrew},
    };
    for (const auto& [code, list] : lists)
        if (code == language)
            return list;
    return nullptr;
}

std::shared_ptr<Font> LanguageSpecificFonts::Replacement(std::shared_ptr<Font> original,
                                                         std::string_view language) const {
    const List* list = ListOf(language);
    if (!list)
        return nullptr;
    if (!original)
        original = Font::Load("Text"); // what texts without a font are written in
    // The font's own pair is looked for first, then the one without an original, wherever they
    // stand in the list. With none to A and "Text" to B, "Text" becomes B and any other font A.
    for (const auto& wanted : {original, std::shared_ptr<Font>()}) {
        const auto fits = [&](const FontReplacementPair& pair) { return pair.OriginalFont == wanted; };
        const auto found = std::find_if(list->begin(), list->end(), fits);
        if (found == list->end())
            continue;
        // Checked only for the pair that was found, so a double entry shows when its font is asked
        // for.
        if (std::find_if(std::next(found), list->end(), fits) != list->end())
            throw std::runtime_error("a font is replaced twice for " + std::string(language));
        // This may be null: a pair without a replacement exempts its font from the general one.
        return found->ReplacementFont;
    }
    return nullptr;
}

}
