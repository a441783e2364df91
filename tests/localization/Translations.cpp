/*
 * The delivered translations are checked as data: keys, placeholders and format in every supported
 * language, then the keys that screens and sources name. English is the measure, since a key that
 * is missing there counts as unknown. The last test feeds the reader of the files with a text of
 * its own. The folders are relative, so the tests must run where content, game and devserver lie.
 */
#include "engine/core/Format.h"
#include "engine/core/Templates.h"
#include "game/localization/LocKey.h"
#include "game/localization/SupportedLanguages.h"
#include "game/localization/TranslationLoader.h"

#include <filesystem>
#include <gmock/gmock.h>
#include <regex>
#include <set>

using namespace kivo;

namespace {

// Collects the numbers of the placeholders, without regard to order, repetition or what follows
// the number: "{1} of {0:N0}, {1}" gives 0 and 1. A translation may therefore move or repeat an
// argument but not lose one or add one.
std::set<std::string> Placeholders(const std::string& text) {
    static const std::regex placeholder(R"(\{(\d+))");
    std::set<std::string> found;
    for (std::sregex_iterator match(text.begin(), text.end(), placeholder), end; match != end; ++match)
        found.insert((*match)[1]);
    return found;
}

// What players read, checked for every language at once.
TEST(Translations, EveryKeyReadsInEveryLanguage) {
    const TextTable english = TranslationLoader("en").Translations();
    for (const std::string_view key : LocKey::All())
        EXPECT_TRUE(english.contains(key)) << key;

    for (const std::string_view language : SupportedLanguages::Languages) {
        const TranslationLoader texts(language);
        // A table that came out empty would pass the loop below without a single check, so one key
        // is asked for by name.
        EXPECT_TRUE(texts.Translations().contains("GAME_TUTORIAL_1")) << language;
        for (const auto& [key, text] : texts) {
            const auto original = english.find(key);
            // This must end the test and not just fail, because the next line reads through the
            // iterator.
            ASSERT_NE(original, english.end()) << language << " has an unknown key " << key;
            EXPECT_EQ(Placeholders(text), Placeholders(original->second)) << language << ' ' << key;
            EXPECT_NO_THROW(Format(text, 1, 2, 3)) << language << ' ' << key;
            EXPECT_THAT(text, testing::Not(testing::IsEmpty())) << language << ' ' << key;
        }
    }
}

// A misspelled key on a screen would be read by the player.
TEST(Translations, ScreensNameOnlyKeysThatExist) {
    const TextTable english = TranslationLoader("en").Translations();
    // Only values in capitals with at least one underscore count as keys: YES_BUTTON is checked,
    // while Anna or OK is taken for plain text. The second group is the key without its quotes.
    const std::regex field(
        R"re((text|title|body|tip|placeholder|originalText|_locKey)="([A-Z][A-Z0-9]*(_[A-Z0-9]+)+)")re");
    for (const char* folder : {"UI", "Scenes"})
        for (const std::string& resource : Content::List(folder, ".xml", true)) {
            const std::string xml = Content::ReadText(Content::FileOf(resource, ".xml"));
            for (std::sregex_iterator match(xml.begin(), xml.end(), field), end; match != end; ++match)
                EXPECT_TRUE(english.contains((*match)[2].str())) << resource << ": " << (*match)[0];
        }
}

// Nobody meets a text in a foreign language: every key that a source or a template names is translated.
TEST(Translations, WhatIsShownIsTranslated) {
    const TextTable english = TranslationLoader("en").Translations();
    std::set<std::string> shown;
    for (const char* folder : {"content", "game", "devserver"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            const std::string kind = file.path().extension();
            if (kind != ".xml" && kind != ".cpp" && kind != ".h")
                continue;
            const std::string text = Content::ReadText(file.path().string());
            // Cuts the text into words of letters, digits and underscores without copying:
            // T(YES_BUTTON) gives T, YES_BUTTON and an empty word. The step ++end skips the sign
            // that ended the word.
            for (const char *word = text.c_str(), *end = word; *end; word = ++end) {
                while (std::isalnum(static_cast<unsigned char>(*end)) || *end == '_')
                    ++end;
                // Looking at the second letter first spares the table most ordinary words, which
                // are in small letters. The test for length comes before it, so that word[1]
                // belongs to the word.
                if (end - word > 1 && word[1] < 'a' && english.contains(std::string_view(word, end)))
                    shown.emplace(word, end);
                // Here end is on the closing zero, and the step of the loop would move past it.
                if (!*end)
                    break;
            }
        }
    // If the folders were read wrongly, few or no keys would be found and the loop below would
    // prove nothing.
    EXPECT_GT(shown.size(), 1000u);
    for (const std::string_view language : SupportedLanguages::Languages) {
        const TranslationLoader texts(language);
        for (const std::string& key : shown)
            EXPECT_TRUE(texts.Translations().contains(key)) << language << " lacks " << key;
    }
}

TEST(Translations, FilesAreReadAsTheyAreWritten) {
    // The loader starts without any texts, so that only those given below are in the table.
    TranslationLoader texts(std::vector<std::optional<std::string>>{std::nullopt});
    // Five entries are read but four keys remain, since the second A replaces the first. The value
    // of B reaches to the last quote of its line, with the quotes, the semicolon and the backslash
    // inside it kept. Comments and lines without an entry are skipped, and curly quotes serve like
    // straight ones.
    EXPECT_EQ(texts.loadStrings("/* heading\r\n over lines */\r\n"
                                "\"A\" = \"one\\ntwo\";;\r\n"
                                " \"B\"=\"say \"hi\"; = \\\"\" ; \r\n"
                                "a line of its own\n"
                                "“C”=“curly”\n"
                                "\"A\" = \"later\"\n"
                                "\"D\" = \"\""),
              5);
    using testing::Pair;
    EXPECT_THAT(texts.Translations(),
                testing::UnorderedElementsAre(Pair("A", "later"), Pair("B", "say \"hi\"; = \\\""), Pair("C", "curly"),
                                              Pair("D", "")));
    EXPECT_THROW(texts.loadStrings("="), std::out_of_range);
    EXPECT_THROW(texts.loadStrings("\"A\" = x"), std::out_of_range);
}

}
