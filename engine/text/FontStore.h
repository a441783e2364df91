#pragma once
#include "engine/text/TextLayout.h"

#include <hb.h>

struct FT_FaceRec_;

namespace kivo {

// One font file. Measures are parts of the type's size.
class FontFace {
public:
    FontFace(const std::string& file, int index); // throws if it is none
    ~FontFace();
    FontFace(const FontFace&) = delete;

    bool Has(char32_t codePoint) const {
        hb_codepoint_t glyph;
        return hb_font_get_nominal_glyph(shaper, codePoint, &glyph);
    }
    float ToEm(int units) const { return static_cast<float>(units) / static_cast<float>(unitsPerEm); }

    hb_font_t* shaper = nullptr;
    FT_FaceRec_* outlines = nullptr;
    bool colored = false; // emoji: pictures of one size
    float ascent = 0, descent = 0;
    int number = 0; // in the glyph store

private:
    int unitsPerEm = 1;
};

// A face in the weight and slant that were asked for, drawn so where the installed files have no such style.
struct StyledFace {
    FontFace* face = nullptr;
    bool fatten = false, slant = false;
    friend bool operator==(const StyledFace&, const StyledFace&) = default;
};

// Finds the installed fonts and keeps them open.
class FontStore {
public:
    struct Request {
        std::string family;
        int weight = 400;
        void Describe(Fields& f) { f("family", family)("weight", weight); }
    };

    FontStore();
    static FontStore& Get();
    std::shared_ptr<Font> Load(std::string_view name);
    static const Font& Of(const TextStyle& style); // or the standard one

    // The face for one character, which may be of several code points. Emoji come from the colour font.
    StyledFace FaceFor(const Font& font, bool bold, bool italic, std::u32string_view character);
    // The one that gives lines their height. None if no font is installed at all.
    StyledFace MainFace(const Font& font, bool bold, bool italic);

private:
    StyledFace Styled(const Font& font, bool bold, bool italic, std::size_t place);
    StyledFace Find(const Request& request, bool italic);
    FontFace* Open(const std::string& file, int index);
    FontFace* Emoji();
    FontFace* AnyWith(char32_t codePoint); // whatever is installed

    std::map<std::string, std::shared_ptr<Font>, std::less<>> fonts;
    std::map<std::pair<std::string, int>, std::unique_ptr<FontFace>> faces;
    std::unordered_map<char32_t, FontFace*> strays; // signs that the game's fonts lack
    std::vector<FontFace*> strayFaces;
    std::optional<FontFace*> emoji;
};

}
