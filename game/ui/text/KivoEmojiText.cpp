/*
 * Turns marked text into what a Text draws: characters, coloured spans, links and pictures for
 * emoji. Process runs its passes in a fixed order, back quotes, escapes, links, then pictures, and
 * keeps the result until textDirty is set again; the getters, the mesh and the hit test read from
 * it. Places are byte offsets into the text as it stands, so a pass that shortens it has to move
 * the spans found before, which Rewriter does. A click goes from HrefHandler through
 * RaycastOnHrefs to the listeners. The helpers at the end work on plain strings.
 */
#include "game/ui/text/KivoEmojiText.h"
#include "engine/core/Utf.h"
#include "engine/text/Emoji.h"
#include "engine/text/RightToLeft.h"
#include "engine/ui/Canvas.h"

namespace kivo {

KIVO_ASSET(EmojiConfig)
KIVO_COMPONENT(KivoEmojiText)
KIVO_COMPONENT(HrefHandler)

void EmojiConfig::Describe(Fields& f) {
    f("doNotTintHrefText", doNotTintHrefText)("hrefColor", hrefColor)("emoji", emoji);
}

std::shared_ptr<Sprite> EmojiConfig::Find(std::string_view character) const {
    // Filled at the first lookup; of two entries with the same name the later one wins.
    if (map.empty())
        for (const Emoji& each : emoji)
            map[each.name] = each.sprite;
    const auto found = map.find(character);
    return found == map.end() ? nullptr : found->second;
}

void KivoEmojiText::Describe(Fields& f) {
    Text::Describe(f);
    f("config", config)("hrefClicked", hrefOnClickedEvent)("textChanged", onTextChangedEvent);
    f("escapeUnicodeCharacter", escapeUnicodeCharacter)("altPredefinedStringColor", altPredefinedStringColor);
    f("predefinedStringColor", predefinedStringColor)("showRawText", showRawText);
    f("characterBaseline", characterBaseline)("emojiBaseline", emojiBaseline);
}

void KivoEmojiText::OnEnable() {
    Text::OnEnable();
    // Listeners count as of this moment, so one bound later doesn't bring the handler until the
    // text is enabled again.
    if (hrefOnClickedEvent.BoundCount() > 0)
        Owner().GetOrAddComponent<HrefHandler>()->text = this;
}

void KivoEmojiText::OnFieldsChanged() {
    // Marked before the base runs, so that a request for the processed text from there gets it
    // anew.
    textDirty = true;
    Text::OnFieldsChanged();
}

void KivoEmojiText::SetText(std::string value) {
    // An equal text returns before the event, so listeners hear only of changes.
    if (value == text)
        return;
    textDirty = true;
    Text::SetText(std::move(value));
    onTextChangedEvent.Raise();
}

void KivoEmojiText::SetConfig(AssetRef<EmojiConfig> value) {
    config = std::move(value);
    textDirty = true;
    TextChanged();
}

// --- marks

namespace {

// Writes a text anew, leaving stretches out or putting others in; coloured spans move along.
class Rewriter {
public:
    // Takes the text out and writes it back piece by piece, so the string is complete only once
    // the Rewriter is destroyed. The spans must be sorted and must not overlap, since their edges
    // are walked once from front to back.
    Rewriter(std::string& text, std::vector<ColoredSpan>& spans)
        : text(text)
        , from(std::move(text))
        , spans(spans) {
        text.clear();
        text.reserve(from.size());
    }
    ~Rewriter() {
        // Copies what is left, so a pass that returns early keeps its remaining text. The limit
        // one past the end then settles edges that lie exactly at the end.
        Copy(from.size());
        Settle(from.size() + 1, false);
    }
    const std::string& From() const { return from; }
    void Copy(std::size_t end) {
        Settle(end, true);
        text.append(from, at, end - at);
        at = end;
    }
    void Skip(std::size_t end) {
        Settle(end, false);
        at = end;
    }

private:
    void Settle(std::size_t end, bool copied) {
        // Edges 0 and 1 are begin and end of the first span, 2 and 3 those of the second.
        for (; edge < spans.size() * 2; ++edge) {
            ColoredSpan& span = spans[edge / 2];
            std::size_t& place = edge % 2 == 0 ? span.begin : span.end;
            if (place >= end)
                return;
            place = text.size() + (copied ? place - at : 0);
        }
    }
    std::string& text;
    std::string from;
    std::vector<ColoredSpan>& spans;
    std::size_t at = 0, edge = 0;
};

int HexDigit(char c) {
    return c >= '0' && c <= '9' ? c - '0'
        : c >= 'a' && c <= 'f'  ? c - 'a' + 10
        : c >= 'A' && c <= 'F'  ? c - 'A' + 10
                                : -1;
}

}

// Runs before the other passes, while there are no spans, and adds them in ascending order as
// Rewriter needs them. A quote without a partner stays in the text.
void KivoEmojiText::ReadBackQuotes(Processed& p) const {
    const std::string from = std::exchange(p.text, {});
    std::size_t at = 0;
    for (;;) {
        const std::size_t open = from.find('`', at), close = open == from.npos ? open : from.find('`', open + 1);
        p.text.append(from, at, close == from.npos ? from.npos : open - at);
        if (close == from.npos)
            return;
        std::string inside = from.substr(open + 1, close - open - 1);
        // What comes back isn't searched again, so back quotes in it stay.
        if (willInsertBackOnePredefinedString)
            inside = willInsertBackOnePredefinedString(std::move(inside));
        if (altPredefinedStringColor)
            p.spans.push_back({p.text.size(), p.text.size() + inside.size(), predefinedStringColor});
        p.text += inside;
        at = close + 1;
    }
}

void KivoEmojiText::ReadEscapes(Processed& p) const {
    if (p.text.find('\\') == p.text.npos)
        return;
    Rewriter write(p.text, p.spans);
    const std::string& from = write.From();
    for (std::size_t at = 0; (at = from.find('\\', at)) != from.npos;) {
        std::size_t end = at + 2;
        if (end >= from.size() || (from[at + 1] != 'u' && from[at + 1] != 'U') || HexDigit(from[end]) < 0) {
            ++at;
            continue;
        }
        std::uint32_t code = 0;
        // The cap just above the last code point keeps a long run of digits from overflowing and
        // still fails the check below.
        for (; end < from.size() && HexDigit(from[end]) >= 0; ++end)
            code = std::min<std::uint32_t>(code * 16 + static_cast<std::uint32_t>(HexDigit(from[end])), 0x110000);
        if (code > 0x10FFFF || (code >= 0xD800 && code < 0xE000))
            return; // what isn't a character ends the reading
        write.Copy(at);
        write.Skip(end);
        // Goes in after the skip: a span that begins at the escape has been settled before this
        // character, one that ends with it is settled behind.
        AppendUtf8(p.text, code);
        at = end;
    }
}

namespace {

struct WrittenLink {
    std::size_t word, wordEnd, end; // places in the text
    std::string target;
};

// Where the bracket opened here ends; a target may have pairs of them inside.
std::size_t ClosingBracket(const std::string& text, std::size_t at) {
    // The place must be that of an opening bracket. For (a(b)c) at 0 the answer is 6; a square
    // bracket that closes before the depth is back at 0 gives npos.
    int depth = 0;
    for (; at < text.size() && text[at] != ']'; ++at) {
        depth += text[at] == '(' ? 1 : text[at] == ')' ? -1 : 0;
        if (depth == 0)
            return at;
    }
    return text.npos;
}

// [word](target)
std::optional<WrittenLink> LinkAt(const std::string& text, std::size_t at) {
    // For [go](x) at 0 the word runs from 1 to 3, the end is 7 and the target is x. An empty word
    // is no link; an empty target is left for ReadLinks to refuse.
    const std::size_t close = text.find(']', at);
    if (close == text.npos || close == at + 1 || close + 1 >= text.size() || text[close + 1] != '(')
        return {};
    const std::size_t end = ClosingBracket(text, close + 1);
    if (end == text.npos)
        return {};
    return WrittenLink{at + 1, close, end + 1, text.substr(close + 2, end - close - 2)};
}

// (target)[word]: so it stands in a right-to-left text, which comes in display order. Signs at the address's end stand
// before it there.
std::optional<WrittenLink> TurnedLinkAt(const std::string& text, std::size_t at) {
    constexpr std::size_t mostSigns = 8;
    std::size_t address = at + 1;
    while (address < text.size() && address <= at + mostSigns &&
           std::ispunct(static_cast<unsigned char>(text[address])))
        ++address;
    if (text.compare(address, 4, "http") != 0)
        return {};
    const std::size_t end = ClosingBracket(text, at);
    if (end == text.npos || end + 1 >= text.size() || text[end + 1] != '[')
        return {};
    const std::size_t close = text.find(']', end);
    if (close == text.npos || close == end + 2)
        return {};
    std::string target = text.substr(address, end - address);
    // The signs are put on in reverse: =? before the address becomes ?= at its end.
    target.append(std::make_reverse_iterator(text.begin() + static_cast<std::ptrdiff_t>(address)),
                  std::make_reverse_iterator(text.begin() + static_cast<std::ptrdiff_t>(at + 1)));
    return WrittenLink{end + 2, close, close + 1, std::move(target)};
}

}

void KivoEmojiText::ReadLinks(Processed& p) const {
    // Turned links are looked for only if the text has right-to-left letters; elsewhere such
    // brackets stay as written.
    const bool turned = p.text.find(")[") != p.text.npos && HasRightToLeftLetters(p.text);
    if (!turned && p.text.find("](") == p.text.npos)
        return;
    Rewriter write(p.text, p.spans);
    const std::string& from = write.From();
    const std::size_t last = from.rfind(']');
    // No link can be complete past the last closing square bracket. The bound also ends the loop
    // when nothing more is found, as npos is never below it.
    for (std::size_t at = 0; (at = from.find_first_of(turned ? "[(" : "[", at)) < last;) {
        std::optional<WrittenLink> link = from[at] == '[' ? LinkAt(from, at) : TurnedLinkAt(from, at);
        if (!link || link->target.empty()) {
            ++at;
            continue;
        }
        // Drops the mark before the word, keeps the word and drops what is behind it: "see
        // [go](x)!" becomes "see go!" with the link {4, 6}.
        write.Copy(at);
        write.Skip(link->word);
        const std::size_t start = p.text.size();
        write.Copy(link->wordEnd);
        write.Skip(link->end);
        p.links.push_back({start, p.text.size(), std::move(link->target)});
        at = link->end;
    }
}

const KivoEmojiText::Processed& KivoEmojiText::Process() const {
    // The getters hand out references into this result, so they must not be kept across a change
    // of the text.
    if (!std::exchange(textDirty, false))
        return processed;
    processed = {};
    processed.text = text;
    if (!shouldEmojilize())
        return processed;
    ReadBackQuotes(processed);
    if (escapeUnicodeCharacter)
        ReadEscapes(processed);
    ReadLinks(processed);
    if (!config->doNotTintHrefText && !processed.links.empty()) {
        // Links win over what was coloured inside of them.
        std::vector<ColoredSpan>& spans = processed.spans;
        // A coloured span goes as a whole, even if it overlaps the link only in part.
        for (const Link& link : processed.links)
            std::erase_if(spans, [&](const ColoredSpan& s) { return s.begin < link.end && s.end > link.start; });
        for (const Link& link : processed.links)
            spans.push_back({link.start, link.end, config->hrefColor});
        // The links were added at the end, but FindPictures walks the spans by their beginnings.
        std::sort(spans.begin(), spans.end(), [](const auto& a, const auto& b) { return a.begin < b.begin; });
    }
    FindPictures(processed);
    return processed;
}

// The font's own picture keeps the place free and can't be seen.
void KivoEmojiText::FindPictures(Processed& p) const {
    // The spans are rebuilt with a cut at each picture: {0, 10} with a picture from 4 to 8 becomes
    // {0, 4}, a transparent {4, 8} and {8, 10}.
    std::vector<ColoredSpan> colored = std::exchange(p.spans, {});
    std::size_t next = 0; // of the coloured spans
    const auto copyUntil = [&](std::size_t end) {
        for (; next < colored.size() && colored[next].begin < end; ++next) {
            ColoredSpan& span = colored[next];
            p.spans.push_back({span.begin, std::min(span.end, end), span.color});
            if (span.end <= end)
                continue;
            span.begin = end; // the rest comes later
            return;
        }
    };
    const auto isPlain = [&](std::size_t at) {
        return at >= p.text.size() || static_cast<signed char>(p.text[at]) >= 0;
    };
    for (std::size_t at = 0, end; at < p.text.size(); at = end) {
        // Two ASCII bytes in a row are taken as separate characters without a search. One before a
        // non-ASCII byte may begin a longer character, such as a keycap.
        end = isPlain(at) && isPlain(at + 1) ? at + 1 : NextCharacter(p.text, at);
        if (end == at + 1)
            continue;
        if (std::shared_ptr<Sprite> sprite = config->Find(std::string_view(p.text).substr(at, end - at))) {
            copyUntil(at);
            p.spans.push_back({at, end, Color(1, 1, 1, 0)});
            p.pictures.emplace_back(at, std::move(sprite));
            if (next < colored.size() && colored[next].begin < end)
                colored[next].begin = end;
        }
    }
    copyUntil(p.text.size());
}

const std::string& KivoEmojiText::ProcessedText() const {
    return Process().text;
}
const std::vector<KivoEmojiText::Link>& KivoEmojiText::Links() const {
    return Process().links;
}
std::span<const ColoredSpan> KivoEmojiText::Spans() const {
    return Process().spans;
}

void KivoEmojiText::BuildMesh(MeshData& mesh, float pixelsPerUnit) {
    Text::BuildMesh(mesh, pixelsPerUnit);
    // Shifts the letters before the pictures are added. Their centre has the baseline included
    // already, so in the other order they would move twice.
    if (characterBaseline != 0)
        for (Vertex& vertex : mesh.vertices)
            vertex.position.y += characterBaseline;
    const TextLayout& layout = GetLayout();
    for (const auto& [byte, sprite] : Process().pictures) {
        const Rect box = layout.CharacterBox(byte);
        if (box.size.x <= 0) // cut off
            continue;
        constexpr float part = 0.92f; // of the room that the font leaves
        // Square, by the width of the box: 50 units give a picture of 46.
        const Vec2 size(box.size.x * part);
        const Vec2 center = GetRect().GetRect().min + box.Center() + Vec2(0, characterBaseline + emojiBaseline);
        // The scale fits the sprite's width to the pixels it will cover; the lower limit of 1
        // prevents a division by zero.
        const AtlasPiece& piece = sprite->Pixels(pixelsPerUnit * size.x / std::max(sprite->Size().x, 1.0f));
        // White keeps the picture's own colours, and the alpha lets it fade with the text.
        mesh.AddQuad({center - size / 2.0f, size}, piece.uv, piece.page, Color(1, 1, 1, color.a));
    }
}

// --- links

bool IsWebAddress(std::string_view address) {
    const auto startsWith = [&](std::string_view scheme) {
        // Setting bit 0x20 makes capitals small and leaves the colon and slashes as they are, so
        // HTTPS passes too. A bare scheme is too short.
        return address.size() > scheme.size() &&
            std::equal(scheme.begin(), scheme.end(), address.begin(), [](char a, char b) { return a == (b | 0x20); });
    };
    return (startsWith("https://") || startsWith("http://")) &&
        std::all_of(address.begin(), address.end(), [](unsigned char c) { return c > ' ' && c != 0x7F; });
}

std::string KivoEmojiText::RaycastOnHrefs(Vec2 screen, const Camera* camera) {
    const auto local = Links().empty() ? std::nullopt : ScreenSpace::ToLocal(GetRect(), screen, camera);
    if (!local)
        return {};
    // Takes back the offsets that BuildMesh adds, since the boxes are in the layout's own
    // coordinates.
    const Vec2 point = *local - GetRect().GetRect().min - Vec2(0, characterBaseline);
    const TextLayout& layout = GetLayout();
    for (const Link& link : Links())
        for (std::size_t at = link.start; at < link.end; at = NextCharacter(ProcessedText(), at))
            if (layout.CharacterBox(at).Contains(point))
                return link.href;
    return {};
}

// Whoever wrote the text chose the target: only the web is handed on.
void HrefHandler::OnPointerClick(PointerEvent& event) {
    const std::string target = text->RaycastOnHrefs(event.position, event.PressCamera());
    // Raised for a press beside the links too, so listeners have to expect an empty string.
    text->hrefOnClickedEvent.Raise(IsWebAddress(target) ? target : "");
}

// --- helpers

std::string KivoEmojiText::RemoveRichTextStyleTags(std::string_view text) {
    struct Tag {
        std::size_t begin, end;
        std::size_t closing; // where it begins as one that closes; a lone "<" may stand before it
    };
    std::vector<Tag> tags, paired;
    // Tags are matched by place and not by name: of four tags of which the last two close, the
    // first goes with the fourth and the second with the third. A tag without a partner stays in
    // the text.
    const auto pair = [&] { // the first one with the last that closes, and so on inwards
        for (std::size_t low = 0, high = tags.size(); low < high; ++low) {
            while (--high > low && tags[high].closing == text.npos)
                ;
            if (high <= low)
                break;
            paired.push_back(tags[low]);
            paired.push_back({tags[high].closing, tags[high].end, text.npos});
        }
        tags.clear();
    };
    for (std::size_t at = 0; at < text.size(); ++at) {
        if (text[at] == '\n')
            pair(); // a pair stands on one line
        if (text[at] != '<')
            continue;
        const std::size_t end = text.find('>', at);
        if (end == text.npos)
            break;
        std::size_t closing = text.npos;
        // Searches back from the ">" for a "<" with a slash behind it. In "< x</b>" the tag begins
        // at 0 but closes from 3, so as a closing tag it leaves the lone sign in the text.
        for (std::size_t from = end; closing == text.npos && from > at;) {
            from = text.rfind('<', from - 1);
            const std::size_t first = text.find_first_not_of(" \t", from + 1);
            if (text[first] == '/' && end > first + 1)
                closing = from;
        }
        if (end > at + 1)
            tags.push_back({at, end + 1, closing});
        at = end;
    }
    pair();
    // Pairs were found from the outside inwards, but the copying below needs the tags from left to
    // right.
    std::sort(paired.begin(), paired.end(), [](const Tag& a, const Tag& b) { return a.begin < b.begin; });
    std::string plain;
    std::size_t at = 0;
    for (const Tag& tag : paired) {
        plain += text.substr(at, tag.begin - at);
        at = tag.end;
    }
    return plain += text.substr(at);
}

std::string KivoEmojiText::EncodeNonAsciiCharacters(std::string_view value) {
    std::string encoded;
    for (const char16_t unit : ToUtf16(value))
        if (unit > 127) {
            encoded += "\\u";
            for (int shift = 12; shift >= 0; shift -= 4)
                encoded += "0123456789abcdef"[(unit >> shift) & 15];
        } else
            encoded += static_cast<char>(unit);
    return encoded;
}

std::string KivoEmojiText::DecodeEncodedNonAsciiCharacters(std::string_view value) {
    const std::u16string units = ToUtf16(value);
    std::u16string decoded;
    for (std::size_t at = 0; at < units.size(); ++at) {
        // Unlike ReadEscapes this takes a small u and exactly four digits, six units in all;
        // anything else is copied unit by unit.
        int code = units[at] == '\\' && at + 5 < units.size() && units[at + 1] == 'u' ? 0 : -1;
        for (std::size_t i = at + 2; code >= 0 && i < at + 6; ++i) {
            // Checked before the cast, or a unit such as 0x0141 would be cut to A and pass as a
            // digit.
            const int digit = units[i] < 128 ? HexDigit(static_cast<char>(units[i])) : -1;
            code = digit < 0 ? -1 : code * 16 + digit;
        }
        decoded += code < 0 ? units[at] : static_cast<char16_t>(code);
        at += code < 0 ? 0 : 5;
    }
    // Two escaped halves of one character stand side by side by now, so the conversion can join
    // them.
    return FromUtf16(decoded);
}

void ScanEmoji(std::string_view text, const std::function<void(std::string_view, bool)>& found) {
    for (std::size_t at = 0, next; at < text.size(); at = next) {
        next = NextCharacter(text, at);
        // A view into the caller's text, so found must copy what it wants to keep longer than
        // that.
        const std::string_view character = text.substr(at, next - at);
        found(character, IsEmoji(character));
    }
}

}
