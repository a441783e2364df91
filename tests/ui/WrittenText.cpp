/*
 * Puts written texts into a KivoEmojiText, or into its input field, and compares them with what
 * comes out: the processed text, the links, the colour spans, the mesh, the layout and the events.
 * Tests that click or measure run Frame() between setting the text and reading the layout. Places
 * in the text are byte offsets into ProcessedText(), from which the marks are already gone.
 */
#include "engine/core/Container.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/ui/text/KivoEmojiText.h"
#include "game/ui/text/KivoEmojiTouchScreenInputField.h"
#include "tests/engine/ui/Fixture.h"

namespace kivo {

class WrittenTextTest : public UITest {
protected:
    // The text goes in through SetText and not through the markup, so its brackets and quotes need
    // no escaping for the XML.
    KivoEmojiText& ShowText(const std::string& text) {
        Show("<Object id='text' size='900 300'><KivoEmojiText align='UpperLeft' hrefClicked='#text.SetActive(true)'>"
             "<config hrefColor='#0000FF'/></KivoEmojiText></Object>");
        auto& shown = At<KivoEmojiText>("text");
        shown.SetText(text);
        return shown;
    }
};

TEST_F(WrittenTextTest, MarksAreWorkedIntoTheText) {
    const struct {
        const char *written, *shown, *target;
    } cases[] = {
        {"see [the rules](https://example.org/a) now", "see the rules now", "https://example.org/a"},
        {"[a](http://x.org/b_(c)) and (d)", "a and (d)", "http://x.org/b_(c)"},
        {"[a](HTTPS://x.org)", "a", "HTTPS://x.org"},
        {"[a](file:///etc/passwd)", "a", "file:///etc/passwd"},
        {"[a]()", "[a]()", ""},
        {"[1] [](http://x.org) [a](http://x.org", "[1] [](http://x.org) [a](http://x.org", ""},
        {"`quoted` and `open", "quoted and `open", ""},
        {"\\u1F3B2 \\U41!", "\U0001F3B2 A!", ""},
        {"\\u41 \\u110000 \\u42", "A \\u110000 \\u42", ""},
        {"\\u41 \\uD83D \\ux", "A \\uD83D \\ux", ""},
        {"<b>tags</b> stay", "<b>tags</b> stay", ""},
    };
    for (const auto& c : cases) {
        const KivoEmojiText& text = ShowText(c.written);
        EXPECT_EQ(text.ProcessedText(), c.shown);
        EXPECT_EQ(text.Links().empty() ? "" : text.Links()[0].href, c.target) << c.written;
        EXPECT_EQ(text.rawText(), c.written);
    }
}

TEST_F(WrittenTextTest, LinksSurviveInRightToLeftTexts) {
    // FixIfRtl puts the text into the order in which it is drawn, so the link written last comes
    // first in Links(). The targets must come through unreversed, and the marks must still be
    // found around the turned words.
    const KivoEmojiText& text =
        ShowText(ArabicSupportUtils::FixIfRtl("שלום [כאן](https://x.org/a/?) ו[here](http://y.org)"));
    ASSERT_EQ(text.Links().size(), 2u) << text.ProcessedText();
    EXPECT_EQ(text.Links()[0].href, "http://y.org");
    EXPECT_EQ(text.Links()[1].href, "https://x.org/a/?");
    EXPECT_EQ(text.ProcessedText(), "hereו ןאכ םולש");
    EXPECT_EQ(ShowText(ArabicSupportUtils::FixIfRtl("اقرأ [القواعد](https://x.org/)")).Links().size(), 1u);
}

// A pointer taken through the derived class has the type of the base that declares the member, so
// it can be called on a plain KivoEmojiText without a cast.
struct Open : KivoEmojiText { // to look at what it draws
    static constexpr auto spansOf = &Open::Spans;
    static constexpr auto build = &Open::BuildMesh;
};

TEST_F(WrittenTextTest, TheGameDrawsItsOwnEmoji) {
    Show("<Object id='text' size='900 300'><KivoEmojiText fontSize='40' align='UpperLeft'><config hrefColor='#0000FF'>"
         "<emoji><a name='\U0001F600' sprite='Emotes/Smile'/></emoji></config></KivoEmojiText></Object>");
    auto& text = At<KivoEmojiText>("text");
    text.SetText("a [b \U0001F600 c](https://x.org) \U0001F601");
    const auto spans = (text.*Open::spansOf)(); // the link's colour goes round the picture
    ASSERT_EQ(spans.size(), 3u);
    EXPECT_EQ(spans[0].color.b, 1);
    // Alpha 0 hides the font's own glyph where the picture goes. The second emoji has no sprite in
    // the config and gets no span.
    EXPECT_EQ(spans[1].color.a, 0);
    EXPECT_EQ(spans[2].color.b, 1);
    MeshData mesh;
    (text.*Open::build)(mesh, 1);
    // In "a b \U0001F600 c" the emoji starts at byte 4, after four ASCII characters.
    const Rect box = text.GetLayout().CharacterBox(4);
    // The picture's four vertices are expected at the end of the mesh, so this is the first of
    // them. Mesh positions count from the rect's pivot, layout boxes from its min corner, hence
    // the subtraction below.
    const Vertex& corner = mesh.vertices[mesh.vertices.size() - 4];
    EXPECT_TRUE(box.Contains(Vec2(corner.position) - text.GetRect().GetRect().min));
    EXPECT_EQ(text.Links().size(), 1u);
}

TEST_F(WrittenTextTest, AClickOnALinkTellsItsTarget) {
    KivoEmojiText& text = ShowText(
        "\U0001F468\u200D\U0001F469\u200D\U0001F467 look [here](https://x.org), [there](file:///etc/passwd), please");
    std::vector<std::string> targets;
    text.hrefOnClickedEvent.Subscribe(&text, [&](std::string target) { targets.push_back(target); });
    Frame();
    const auto click = [&](std::string_view word) {
        // One past the start of the word aims at its second letter, away from the link's edge.
        const Rect box = text.GetLayout().CharacterBox(text.ProcessedText().find(word) + 1);
        Click(Vec2(text.GetRect().TransformPoint(Vec3(box.Center() + text.GetRect().GetRect().min, 0))));
    };
    click("here");
    click("there"); // nothing but the web is handed on
    click("please");
    // The event fires for each of the three clicks; a file: link and plain text both give an empty
    // string.
    EXPECT_THAT(targets, testing::ElementsAre("https://x.org", "", ""));
}

TEST_F(WrittenTextTest, WhateverIsWrittenStaysInItsBox) {
    KivoEmojiText& text = ShowText("");
    std::string marks;
    // The brackets never close, so a search to the end of the text from each one would take
    // quadratic time.
    for (int i = 0; i < 20000; ++i)
        marks += "[`(\\u";
    const std::string lines[] = {std::string(5000, 'w'), "\xED\xA0\xBD\xED\xB2\xA9 \xFF\xFE \xF0\x9F", marks,
                                 "Z\u0351\u036B\u0343\u036A\u0302\u036B\u033D \u202E turned"};
    for (const std::string& line : lines) {
        text.SetText(line);
        Frame();
        const Vec2 size = text.GetLayout().Size();
        // Half a unit is left for rounding. The height is checked too, since a layout that dropped
        // the text would also be narrow enough.
        EXPECT_LE(size.x, 900.5f) << line.substr(0, 20);
        EXPECT_GT(size.y, 0);
    }
}

TEST_F(WrittenTextTest, TagsAndSignsAreTakenOutAndPutBack) {
    const auto plain = [](const char* text) { return KivoEmojiText::RemoveRichTextStyleTags(text); };
    EXPECT_EQ(plain("<b>a <color=#FF0000>word</color></b> 1 < 2"), "a word 1 < 2");
    EXPECT_EQ(plain("<b>I <3 you</b>"), "I <3 you");
    EXPECT_EQ(plain("<b>open, <3 and </b"), "<b>open, <3 and </b");
    const std::string text = "é \U0001F600 \\u";
    const std::string encoded = KivoEmojiText::EncodeNonAsciiCharacters(text);
    // Code points above FFFF become a surrogate pair: 1F600 less 10000 is F600, which splits into
    // D800 + 3D and DC00 + 200.
    EXPECT_EQ(encoded, "\\u00e9 \\ud83d\\ude00 \\u");
    EXPECT_EQ(KivoEmojiText::DecodeEncodedNonAsciiCharacters(encoded), text);
    EXPECT_EQ(KivoEmojiText::DecodeEncodedNonAsciiCharacters("\\uzzzz \\u41"), "\\uzzzz \\u41");
}

TEST_F(WrittenTextTest, TheEmojiFieldTakesOverWhatItsKeyboardWrote) {
    Container container;
    const auto screen = Templates::Parse(
        "<Object><Canvas referenceSize='0 0'/><Object id='field' size='400 100'><Image/>"
        "<KivoEmojiTouchScreenInputField textComponent='#text' placeholder='#hint' text='old' characterLimit='12' "
        "excludeEmojiCharacters='true'/></Object>"
        "<Object id='text'><KivoEmojiText raycastTarget='false'/></Object><Object id='hint'><Text "
        "raycastTarget='false'/></Object></Object>",
        "Test.xml");
    root = container.Instantiate(screen);
    Frame();
    auto& field = At<KivoEmojiTouchScreenInputField>("field");
    std::vector<std::string> ends;
    int cuts = 0;
    field.onEndEdit.Subscribe(&field, [&](std::string text) { ends.push_back(text); });
    field.m_OnNumCharExceedsEvent.Subscribe(&field, [&] { ++cuts; });
    // Each call opens the keyboard by a click, writes and closes it; cancelling ends the edit with
    // the old text.
    const auto write = [&](const std::string& text, bool cancel) {
        Click({500, 250});
        Frame();
        const auto keyboard = world.Find<FakeTouchScreenKeyboard>();
        ASSERT_TRUE(keyboard);
        keyboard->SetText(text);
        if (cancel)
            keyboard->OnBtnCancel();
        else
            keyboard->OnBtnOk();
        Frame(2);
        EXPECT_FALSE(world.Find<FakeTouchScreenKeyboard>(true));
    };
    write("never", true);
    // The limit counts the tags and UTF-16 units: 8 for "<b>a</b>", 1 for the space and 2 for the
    // first emoji make 11. The second would end at 13, so it goes whole; then the tags go and the
    // emoji left becomes "?".
    write("<b>a</b> \U0001F600\U0001F600 and more", false); // the limit would cut the second emoji in half
    write("אב", false);
    EXPECT_EQ(At<Text>("text").GetText(), "בא") << "as it is read";
    write("", false);
    // The event hands on Hebrew in the order it was typed, while the text component holds it
    // turned round for drawing.
    EXPECT_THAT(ends, testing::ElementsAre("old", "a ?", "אב", ""));
    EXPECT_EQ(cuts, 1);
    EXPECT_TRUE(At<Text>("hint").IsEnabled());
}

}
