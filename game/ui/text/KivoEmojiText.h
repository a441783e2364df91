#pragma once
#include "engine/core/Templates.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Events.h"
#include "engine/ui/Text.h"

namespace kivo {

// How marked text looks, and which emoji the game draws itself. All others come from the font.
class EmojiConfig : public Asset {
public:
    struct Emoji {
        std::string name; // the whole character, as players write it
        std::shared_ptr<Sprite> sprite;
        void Describe(Fields& f) { f("name", name)("sprite", sprite); }
    };
    void Describe(Fields& f) override;
    std::shared_ptr<Sprite> Find(std::string_view character) const; // the last of this name, or none

    bool doNotTintHrefText = false;
    Color hrefColor{0, 0, 1, 1};

private:
    std::vector<Emoji> emoji;
    mutable std::map<std::string, std::shared_ptr<Sprite>, std::less<>> map;
};

// Written text whose marks are worked in, in this order:
//   `back quotes`        go through a hook, and may have a colour
//   \u1F600              the character of that number
//   [word](https://…)    a link on the word; a click hands on web addresses only
// Tags are shown as they are. Without a configuration the text is plain.
class KivoEmojiText : public Text {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnFieldsChanged() override;

    void SetText(std::string value) override;
    const std::string& rawText() const { return text; }
    const std::string& ProcessedText() const; // as it is shown
    std::string textWithoutStyle() const { return RemoveRichTextStyleTags(ProcessedText()); }
    void SetConfig(AssetRef<EmojiConfig> value);
    bool shouldEmojilize() const { return config && !showRawText; }

    struct Link {
        std::size_t start, end; // bytes of the processed text
        std::string href;
    };
    const std::vector<Link>& Links() const;
    // The target of the link under a point of the window, or nothing.
    std::string RaycastOnHrefs(Vec2 screen, const Camera* camera);

    // A click on the text, with the link's target or, beside the links, with nothing. Texts whose template binds
    // nothing here leave clicks to what lies behind them.
    WidgetEvent<std::string> hrefOnClickedEvent;
    WidgetEvent<> onTextChangedEvent;
    std::function<std::string(std::string)> willInsertBackOnePredefinedString;

    // "<b>word</b>" to "word", whatever the tags are.
    static std::string RemoveRichTextStyleTags(std::string_view text);
    // Characters above 127 as \u and four digits for each of their UTF-16 units, and back.
    static std::string EncodeNonAsciiCharacters(std::string_view value);
    static std::string DecodeEncodedNonAsciiCharacters(std::string_view value);

protected:
    std::string_view DrawnText() const override { return ProcessedText(); }
    std::span<const ColoredSpan> Spans() const override;
    void BuildMesh(MeshData& mesh, float pixelsPerUnit) override;

private:
    struct Processed {
        std::string text;
        std::vector<Link> links;
        std::vector<ColoredSpan> spans;
        std::vector<std::pair<std::size_t, std::shared_ptr<Sprite>>> pictures; // in place of the character there
    };
    const Processed& Process() const;
    void ReadBackQuotes(Processed& p) const;
    void ReadEscapes(Processed& p) const;
    void ReadLinks(Processed& p) const;
    void FindPictures(Processed& p) const;

    AssetRef<EmojiConfig> config;
    bool escapeUnicodeCharacter = true, altPredefinedStringColor = false, showRawText = false;
    Color predefinedStringColor{0, 1, 0, 1};
    float characterBaseline = 0, emojiBaseline = 0; // units upwards; the second one for the game's own emoji, on top
    mutable Processed processed;
    mutable bool textDirty = true;
};

// Takes the clicks for a text whose template wants to hear of them.
class HrefHandler : public Component, public PointerClickHandler {
public:
    Ref<KivoEmojiText> text;
    void OnPointerClick(PointerEvent& event) override;
};

// http and https; nothing else that players write may be opened.
bool IsWebAddress(std::string_view address);

// Walks along a text: every character as a reader counts them, and whether it is an emoji.
void ScanEmoji(std::string_view text, const std::function<void(std::string_view character, bool isEmoji)>& found);

}
