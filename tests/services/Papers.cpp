/*
 * Takes the first xml example out of each listed page, parses it as a template and looks up the
 * text keys it uses, so the papers can't drift away from the code unnoticed.
 */
#include "engine/core/Templates.h"
#include "game/localization/Translator.h"

#include <gtest/gtest.h>

#include <fstream>
#include <regex>
#include <sstream>

namespace kivo {

// Who writes a first screen copies these.
TEST(Papers, TheirFirstExampleIsAScreen) {
    for (const char* page : {"README.md", "ui/parts/README.md"}) {
        std::ostringstream text;
        text << std::ifstream(Content::Root() + "/" + page).rdbuf();
        const std::string paper = text.str(), opening = "```xml\n";
        const std::size_t begin = paper.find(opening) + opening.size();
        const std::string example = paper.substr(begin, paper.find("```", begin) - begin);
        EXPECT_NO_THROW(Templates::Parse(example, page)->DestroyNow()) << example;

        // Quoted words of capitals and underscores, at least two characters long, count as text
        // keys.
        const std::regex key("\"([A-Z]+_?[A-Z_]+)\"");
        for (std::sregex_iterator it(example.begin(), example.end(), key), end; it != end; ++it)
            EXPECT_TRUE(Translator::Instance().HasKey(it->str(1))) << it->str(1);
    }
}

}
