/*
 * Finds installed fonts through Fontconfig, opens them for both FreeType and HarfBuzz, and chooses
 * a face for each character. FaceFor asks Styled for the font's faces in their order and falls
 * back on the colour font, on whatever AnyWith finds, and last on MainFace. Styled calls Find for
 * a style it hasn't met, and Find calls Open. The store owns the opened faces and never drops one,
 * so the plain pointers handed out stay good while it lives.
 */
#include "engine/text/FontStore.h"
#include "engine/core/Log.h"
#include "engine/core/Templates.h"
#include "engine/text/Emoji.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb-ot.h>
#include <unicode/uchar.h>
#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

namespace kivo {

namespace {

// content/fonts/….xml
class FontFamily : public Asset {
public:
    void Describe(Fields& f) override { f("faces", faces); }
    std::vector<FontStore::Request> faces;
};
KIVO_ASSET(FontFamily)

template <auto Release> struct Releaser {
    template <class T> void operator()(T* thing) const { Release(thing); }
};
using Pattern = std::unique_ptr<FcPattern, Releaser<&FcPatternDestroy>>;
using FontSet = std::unique_ptr<FcFontSet, Releaser<&FcFontSetDestroy>>;

FT_Library FreeType() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0)
            throw std::runtime_error("FreeType doesn't start");
        return made;
    }();
    return library;
}

// Whole numbers are converted. A range, such as the weights of a variable font, is no match and
// gives the fallback.
int Number(FcPattern* pattern, const char* what, int otherwise) {
    double value = 0;
    return FcPatternGetDouble(pattern, what, 0, &value) == FcResultMatch ? static_cast<int>(value) : otherwise;
}

std::string FileIn(FcPattern* pattern) {
    FcChar8* file = nullptr;
    return FcPatternGetString(pattern, FC_FILE, 0, &file) == FcResultMatch ? reinterpret_cast<const char*>(file) : "";
}

int IndexIn(FcPattern* pattern) {
    int index = 0;
    FcPatternGetInteger(pattern, FC_INDEX, 0, &index);
    return index & 0xFFFF; // the upper half names an instance of a variable font
}

}

FontFace::FontFace(const std::string& file, int index) {
    // An unreadable file gives an empty blob, which FreeType refuses, so both failures end in the
    // exception below.
    hb_blob_t* blob = hb_blob_create_from_file(file.c_str());
    unsigned length = 0;
    const char* bytes = hb_blob_get_data(blob, &length);
    if (FT_New_Memory_Face(FreeType(), reinterpret_cast<const FT_Byte*>(bytes), length, index, &outlines) != 0) {
        // A constructor that throws runs no destructor, so the blob is released here.
        hb_blob_destroy(blob);
        throw std::runtime_error(file + " is no font");
    }
    hb_face_t* face = hb_face_create(blob, static_cast<unsigned>(index));
    shaper = hb_font_create(face);
    unitsPerEm = static_cast<int>(hb_face_get_upem(face));
    hb_font_extents_t extents{};
    hb_font_get_h_extents(shaper, &extents);
    // A new shaper measures in the font's own units: 1069 of 1000 to the em becomes 1.069. The
    // descender is negative there and turned positive here.
    ascent = ToEm(extents.ascender);
    descent = -ToEm(extents.descender);
    colored = FT_HAS_COLOR(outlines) && FT_HAS_FIXED_SIZES(outlines);
    hb_face_destroy(face); // the shaper keeps it, and it the bytes
    hb_blob_destroy(blob);
}

FontFace::~FontFace() {
    // FreeType's face goes first: it reads the bytes, which the shaper keeps alive, without a copy
    // of its own.
    FT_Done_Face(outlines);
    hb_font_destroy(shaper);
}

FontStore::FontStore() {
#ifdef __SANITIZE_ADDRESS__
    // Fontconfig holds its settings in a way that the leak checker can't follow.
    const __lsan::ScopedDisabler kept;
#endif
    FcInit();
}

FontStore& FontStore::Get() {
    static FontStore* store = new FontStore; // never closed: texts may outlive everything else
    return *store;
}

std::shared_ptr<Font> Font::Load(std::string_view name) {
    return FontStore::Get().Load(name);
}

void ReadField(std::shared_ptr<Font>& field, const FieldSource& source) {
    const std::string_view name = source.Text();
    if (!name.empty() && !Content::Exists("fonts/" + std::string(name), ".xml"))
        source.LogMissing("there is no font " + std::string(name));
    // A missing font still gives a Font with the fallback face; only an empty name leaves null.
    field = name.empty() ? nullptr : Font::Load(name);
}

std::shared_ptr<Font> FontStore::Load(std::string_view name) {
    const auto known = fonts.find(name);
    if (known != fonts.end())
        return known->second;
    auto font = std::make_shared<Font>();
    font->name = name;
    if (const auto family = Asset::Load<FontFamily>("fonts/" + font->name))
        for (const Request& request : family->faces)
            font->faces.push_back({request.family, request.weight, {}});
    if (font->faces.empty())
        font->faces.push_back({"Noto Sans", 400, {}});
    fonts.emplace(font->name, font);
    return font;
}

const Font& FontStore::Of(const TextStyle& style) {
    static const std::shared_ptr<Font> standard = Font::Load("Text");
    return style.font ? *style.font : *standard;
}

FontFace* FontStore::Open(const std::string& file, int index) {
    auto& face = faces[{file, index}];
    if (!face)
        Guard("opening a font", [&] {
            face = std::make_unique<FontFace>(file, index);
            face->number = static_cast<int>(faces.size());
        });
    return face.get();
}

// The installed file of the family that comes closest to the weight and slant.
StyledFace FontStore::Find(const Request& request, bool italic) {
    // FcFontList answers only with fonts of this very family, where FcFontMatch would offer a
    // substitute.
    const Pattern wanted(FcPatternCreate());
    FcPatternAddString(wanted.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>(request.family.c_str()));
    const std::unique_ptr<FcObjectSet, Releaser<&FcObjectSetDestroy>> properties(FcObjectSetBuild(
        FC_FILE, FC_INDEX, FC_WEIGHT, FC_SLANT, FC_WIDTH, FC_VARIABLE, static_cast<const char*>(nullptr)));
    const FontSet found(FcFontList(nullptr, wanted.get(), properties.get()));
    FcPattern* best = nullptr;
    int bestDistance = 0, bestWeight = 0;
    bool bestSlanted = false;
    for (int i = 0; found && i < found->nfont; ++i) {
        FcPattern* candidate = found->fonts[i];
        FcBool variable = FcFalse;
        FcPatternGetBool(candidate, FC_VARIABLE, 0, &variable);
        // Fontconfig counts regular as 80 and bold as 200; these become 400 and 700, the scale of
        // the request.
        const int weight = FcWeightToOpenType(Number(candidate, FC_WEIGHT, FC_WEIGHT_REGULAR));
        const bool slanted = Number(candidate, FC_SLANT, FC_SLANT_ROMAN) != FC_SLANT_ROMAN;
        // For an upright 700, an upright 400 is 300 away, a variable one at 400 is 350, a slanted
        // 700 is 2000, and a condensed 700 of width 75 instead of 100 is 2500 away. The smallest
        // wins, and of equals the first listed.
        const int distance = std::abs(weight - request.weight) + (slanted != italic ? 2000 : 0) +
            std::abs(Number(candidate, FC_WIDTH, FC_WIDTH_NORMAL) - FC_WIDTH_NORMAL) * 100 + (variable ? 50 : 0);
        if (best && distance >= bestDistance)
            continue;
        best = candidate;
        bestDistance = distance;
        bestWeight = weight;
        bestSlanted = slanted;
    }
    if (!best) {
        Log::Warning("The font " + request.family + " isn't installed");
        return {};
    }
    // A 400 for a wanted 700 lacks 300 and is fattened; a 500 lacks 200 and stays as it is.
    return {Open(FileIn(best), IndexIn(best)), request.weight - bestWeight >= 250, italic && !bestSlanted};
}

StyledFace FontStore::Styled(const Font& font, bool bold, bool italic, std::size_t place) {
    auto& entry = font.faces[place];
    auto& styled = entry.styles[(bold ? 1 : 0) + (italic ? 2 : 0)];
    // A result without a face is kept as well, so a missing family isn't searched for again at
    // each character. Bold lifts 400 to 700 and leaves 800 alone.
    if (!styled)
        styled = std::make_shared<StyledFace>(
            Find({entry.family, bold ? std::max(entry.weight, 700) : entry.weight}, italic));
    return *styled;
}

StyledFace FontStore::MainFace(const Font& font, bool bold, bool italic) {
    for (std::size_t place = 0; place < font.faces.size(); ++place)
        if (const StyledFace styled = Styled(font, bold, italic, place); styled.face)
            return styled;
    return {AnyWith('a'), false, italic};
}

FontFace* FontStore::Emoji() {
    // An empty optional means not yet looked for; null means looked for and missing.
    if (!emoji)
        emoji = Find({"Noto Color Emoji", 400}, false).face;
    return *emoji;
}

FontFace* FontStore::AnyWith(char32_t codePoint) {
    const auto known = strays.find(codePoint);
    if (known != strays.end())
        return known->second;
    // What served its neighbours serves it, too. Searching all installed fonts takes longer than drawing the sign.
    for (FontFace* face : strayFaces)
        if (face->Has(codePoint))
            return strays[codePoint] = face;
    const Pattern wanted(FcPatternCreate());
    const std::unique_ptr<FcCharSet, Releaser<&FcCharSetDestroy>> letters(FcCharSetCreate());
    FcCharSetAddChar(letters.get(), codePoint);
    FcPatternAddCharSet(wanted.get(), FC_CHARSET, letters.get());
    FcPatternAddString(wanted.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>("Noto Sans"));
    FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());
    FcResult result;
    const Pattern match(FcFontMatch(nullptr, wanted.get(), &result));
    FontFace* face = match ? Open(FileIn(match.get()), IndexIn(match.get())) : nullptr;
    // The match is only the closest font and may lack the sign.
    if (face && !face->Has(codePoint))
        face = nullptr;
    // No face enters twice: had one in the list the sign, the loop above would have returned it.
    if (face)
        strayFaces.push_back(face);
    // Null is kept too, so a sign that no font has is searched for once.
    strays.emplace(codePoint, face);
    return face;
}

// Signs that steer how others look, and need no picture of their own.
static bool IsInvisible(char32_t c) {
    return c >= 0x80 && u_hasBinaryProperty(static_cast<UChar32>(c), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

// The character must not be empty. Of the font's own faces, one has to show all of it, so that a
// letter and its accents come from the same file; joiners and selectors may be lacking.
StyledFace FontStore::FaceFor(const Font& font, bool bold, bool italic, std::u32string_view character) {
    const auto hasAll = [&](const FontFace* face) {
        return face &&
            std::all_of(character.begin(), character.end(), [&](char32_t c) { return face->Has(c) || IsInvisible(c); });
    };
    if (IsEmoji(character) && Emoji() && Emoji()->Has(character[0]))
        return {Emoji(), false, false};
    for (std::size_t place = 0; place < font.faces.size(); ++place)
        if (const StyledFace styled = Styled(font, bold, italic, place); hasAll(styled.face))
            return styled;
    // Reached by pictures that stand as plain text by default, when no face of the font has them.
    // ASCII is left out because the colour font may hold digits for keycaps.
    if (Emoji() && Emoji()->Has(character[0]) && character[0] >= 0x80)
        return {Emoji(), false, false};
    if (FontFace* face = AnyWith(character[0]))
        return {face, false, italic};
    return MainFace(font, bold, italic);
}

}
