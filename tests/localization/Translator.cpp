/*
 * The path from a key to the text on the screen is followed here: the choice of the language, the
 * lookup with English behind it, the filling in of arguments, the order of right-to-left texts and
 * the components that follow a change. Translator::Instance() is shared by all these tests, so the
 * fixture sets it back to English before each. Expected Hebrew is written in display order,
 * letters reversed, because that is what the translator returns.
 */
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/phone/Device.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/localization/LocalizationConfiguration.h"
#include "game/localization/SupportedLanguages.h"
#include "game/localization/components/LocalizedText.h"

#include <gmock/gmock.h>

using namespace kivo;
using testing::ElementsAre;

namespace {

class TranslatorTest : public testing::Test {
protected:
    TranslatorTest() {
        // The preferences and the device come first, because a Translator reads both when it is
        // made, and Speak may be what makes the shared one. In memory, a test's choice of language
        // does not reach the stored preferences.
        KivoPlayerPrefs::SetImplementation(std::make_shared<PlayerPrefsInMemory>());
        Device::Current().language = "en";
        Speak("en");
    }
    ~TranslatorTest() override { KivoPlayerPrefs::SetImplementation(nullptr); }

    // The argument false changes the language without saving it as the player's choice.
    static void Speak(std::string_view language) { Translator::Instance().SetLanguage(language, false); }

    // Looks up the first English key that the current language lacks and expects the English text
    // for it, unchanged even in a right-to-left language. It needs a language with a gap and fails
    // where the translation is complete.
    static void ExpectEnglishWhereTheLanguageIsSilent() {
        const TranslationLoader english("en"), spoken(Translator::Instance().CurrentLanguage());
        const auto lacking = std::ranges::find_if(
            english, [&](const auto& text) { return !spoken.Translations().contains(text.first); });
        ASSERT_NE(lacking, english.end());
        EXPECT_EQ(Translator::T(lacking->first), lacking->second);
    }
};

TEST_F(TranslatorTest, TextsComeInTheLanguageThenInEnglishThenAsTheirKey) {
    Speak("tr");
    EXPECT_EQ(LocText::YES_BUTTON(), "Evet");
    EXPECT_EQ(Translator::T(LocKey::PLAYER_LEVEL, 7), "Seviye 7");
    // Without arguments the placeholder stays in the text. L takes its arguments as pairs of name
    // and value, here "0" and 7.
    EXPECT_EQ(Translator::T(LocKey::PLAYER_LEVEL), "Seviye {0}");
    EXPECT_EQ(Translator::L(LocKey::PLAYER_LEVEL, "0", 7), "Seviye 7");
    ExpectEnglishWhereTheLanguageIsSilent();
    EXPECT_EQ(Translator::T("NO_SUCH_KEY", 5), "NO_SUCH_KEY");
    EXPECT_EQ(Translator::LocalizedToUpper("istanbul"), "İSTANBUL");
    // Values are replaced in their turn: {a} becomes {b} and then 2. Spaces on both sides of the
    // name are accepted, a space on one side only is not.
    EXPECT_EQ(Translator::LocalizeParams("{a} { a } {a }", {{"a", "{b}"}, {"b", 2}}), "2 2 {a }");

    const int problems = Log::Problems();
    // The last argument is a frame in which {0} stands for the translated text. As {1} has no
    // value, the frame is given up, the bare translation is returned and one problem is logged.
    EXPECT_EQ(Translator::Instance().GetText(LocKey::X_PTS, {}, "{0} {1}"), "{0} puan"); // one argument short
    EXPECT_EQ(Log::Problems(), problems + 1);
}

TEST_F(TranslatorTest, TheFirstLanguageIsTheChosenOneThenTheDevices) {
    // Makes a new Translator for each case, because the first language is chosen when one is made.
    const auto first = [](const char* chosen, const char* device) {
        Device::Current().language = device;
        LocalizationConfiguration::SetSelectedLocale(chosen ? std::optional<std::string>(chosen) : std::nullopt);
        return Translator().CurrentLanguage();
    };
    EXPECT_EQ(first(nullptr, "de"), "de");
    // The device names Hebrew by its newer code, the texts by the older one.
    EXPECT_EQ(first(nullptr, "he"), "iw");
    EXPECT_EQ(first(nullptr, "pt"), "en");
    EXPECT_EQ(first("tr", "de"), "tr");
    EXPECT_EQ(first("ja", "de"), "de"); // has no texts
    // The choice of ja could not be followed and has been erased, so the next start goes by the
    // device directly.
    EXPECT_EQ(LocalizationConfiguration::SelectedLocale(), std::nullopt);

    Translator::Instance().SetLanguage("fr", true);
    EXPECT_EQ(LocalizationConfiguration::SelectedLocale(), "fr");
    // A name that is not a supported language is not saved. It also removes the fr saved before
    // it.
    Translator::Instance().SetLanguage("../en", true);
    EXPECT_EQ(LocalizationConfiguration::SelectedLocale(), std::nullopt);
}

TEST_F(TranslatorTest, RightToLeftTextsArePutInOrderWithTheirArguments) {
    Speak("iw");
    EXPECT_EQ(Translator::T(LocKey::PLAYER_LEVEL, 12), "12 המר");
    EXPECT_EQ(Translator::L(LocKey::PLAYER_LEVEL, "0", 12), "12 המר");
    // Names and translated texts are in display order already.
    EXPECT_EQ(Translator::T(LocKey::PLAYER_LEVEL, ArabicSupportUtils::FixIfRtl("דנה")), "הנד המר");
    EXPECT_EQ(Translator::T(LocKey::PLAYER_LEVEL, "Anna"), "Anna המר");
    // So are others whose letters or signs would leave their places.
    EXPECT_EQ(Translator::T(LocKey::PLAYER_LEVEL, "Mary Ann"), "Mary\u2005Ann המר");
    // The digits and the hyphen would be rearranged if the argument were ordered along with the
    // Hebrew text, so it is put in as one piece.
    EXPECT_EQ(Translator::T(LocKey::PLAYER_LEVEL, "12345678-ab"), "12345678-ab המר");
    EXPECT_EQ(Translator::T(LocKey::PLAYER_LEVEL, "<Anna>"), "<Anna> המר");
    EXPECT_EQ(Translator::T("USING_X_CONSUMES_Y", Translator::T("DICE"), 20), ".םעפ לכב היגרנא 20 :תויבוק");
    // Plain leaves out the reordering and returns the letters as they are read.
    EXPECT_EQ(Translator::Plain(LocKey::PLAYER_LEVEL, "דנה"), "רמה דנה");
    // The colon of a label stays on its right, beside the value.
    EXPECT_EQ(Translator::Instance().GetText(LocKey::YES_BUTTON, {}, "{0}:"), "ןכ:");
    EXPECT_EQ(Translator::Instance().GetText(LocKey::YES_BUTTON, {}, ":{0}"), "ןכ:");
    // Tags are taken out, and the sign < is turned round because the line is now read from the
    // right: "3 > " stands to the left of the word. The brackets of <Anna> above came in an
    // argument and stay as they are.
    EXPECT_EQ(Translator::Instance().GetText(LocKey::YES_BUTTON, {}, "<b>{0}</b> < 3"), "3 > ןכ");
    ExpectEnglishWhereTheLanguageIsSilent();
}

// A listener that throws for every language but English. It stands first on the screen below, to
// show that its failure is logged and the components after it still change.
class Stubborn : public Component {
public:
    void Start() override { Translator::Instance().OnLanguageChanged.Subscribe(this, &Stubborn::OnChanged); }
    void OnChanged() {
        if (Translator::Instance().CurrentLanguage() != "en")
            throw std::runtime_error("I only speak English");
    }
};
KIVO_COMPONENT(Stubborn)

TEST(ArabicSupportUtilsTest, ALineOfSeveralPartsBeginsWhereOneReads) {
    EXPECT_EQ(ArabicSupportUtils::Join({"Round", ":", " ", "3"}), "Round: 3");
    const std::string word = ArabicSupportUtils::FixIfRtl("الجولة");
    // The first part decides the direction. As it is right-to-left here, the parts are set in
    // reverse, "3", " ", ":" and the word, so that a reader from the right meets the word first.
    EXPECT_EQ(ArabicSupportUtils::Join({word, ":", " ", "3"}), "3 :" + word);
}

TEST_F(TranslatorTest, AChangeOfLanguageReachesEveryComponent) {
    World world;
    const auto screen = Templates::Parse(R"(<Object>
        <Object><Stubborn/></Object>
        <Object id="key"><Text text="YES_BUTTON" font="Title"/><LocalizedText toUpper="true"/></Object>
        <Object id="args"><Text/><LocalizedText originalText="PLAYER_LEVEL" formatText="{0}!" dynamicallySetArgs="5"/></Object>
        <Object id="code"><Text text="Anna"/><LocalizedText codeControl="true"/></Object>
        </Object>)",
                                         "test.xml")
                            ->Clone();
    screen->Enter(nullptr);
    // The step lets the components start, and only then do they listen for a change of language.
    world.Step(0.1f);
    const auto texts = [&] {
        std::vector<std::string> all;
        for (const Ref<Text>& text : screen->GetComponentsInChildren<Text>())
            all.push_back(text->GetText());
        return all;
    };
    // The label with codeControl keeps what the code gave it, and so Anna stays the same in every
    // language.
    EXPECT_THAT(texts(), ElementsAre("YES", "Level 5!", "Anna"));

    const int problems = Log::Problems();
    Speak("de");
    EXPECT_THAT(texts(), ElementsAre("JA", "Stufe 5!", "Anna"));
    // The one new problem is the exception of Stubborn.
    EXPECT_EQ(Log::Problems(), problems + 1);
    Speak("ar");
    // A reference and not a copy, so the checks after the next change of language see the style as
    // it is then.
    const TextStyle& style = screen->GetComponentInChildren<Text>()->GetStyle();
    EXPECT_EQ(style.font, Font::Load("TitleArabic"));
    EXPECT_TRUE(style.alignByGeometry);
    Speak("en");
    EXPECT_EQ(style.font, Font::Load("Title"));
}

// The label is inactive when it enters, and code replaces its key with a name before it is first
// shown. Neither showing it nor a change of language may put the translation of YES_BUTTON over
// that name.
TEST_F(TranslatorTest, ALabelThatIsFilledBeforeItIsSeenKeepsItsText) {
    World world;
    const auto label =
        Templates::Parse(R"(<Object active="false"><Text text="YES_BUTTON"/><LocalizedText/></Object>)", "test.xml")
            ->Clone();
    label->Enter(nullptr);
    const Ref<Text> text = label->GetComponent<Text>();
    text->SetText("Anna");
    label->SetActive(true);
    EXPECT_EQ(text->GetText(), "Anna");
    Speak("de");
    EXPECT_EQ(text->GetText(), "Anna");
}

// Parsing alone must report the unknown key, once, with no need to clone or show the screen.
TEST_F(TranslatorTest, AMisspelledKeyInAFileIsTold) {
    const auto problemsWith = [](const std::string& key) {
        const int before = Log::Problems();
        Templates::Parse("<Object><Text/><TextLocalizerWithArgs _locKey='" + key + "'/></Object>", "test.xml");
        return Log::Problems() - before;
    };
    EXPECT_EQ(problemsWith("GOAL_PTS"), 0);
    EXPECT_EQ(problemsWith("GOAL_POINTS"), 1);
}

}
