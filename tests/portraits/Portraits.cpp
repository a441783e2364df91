/*
 * Checks how players are pictured: avatars written to text and read back, invented profiles, the
 * progress in experience, flags and the names of countries. The avatar tests share a fixture that
 * binds the loaded catalogue before it asks the container for the parser. Much of the rest is
 * about odd input, which has to end in a known fallback or in nothing at all.
 */
#include "engine/core/World.h"
#include "game/player/portraits/avatars/AvatarDataParser.h"
#include "game/player/portraits/countries/FlagLoader.h"
#include "game/player/portraits/invented/FakeProfileList.h"
#include "game/player/portraits/views/UserXpBar.h"

#include <gtest/gtest.h>

namespace kivo {

// The members are made in the order they stand in, so the world exists before the catalogue is
// loaded and outlives it.
struct Avatars : testing::Test {
    Avatars() {
        project.Bind<AvatarData>().From(catalogue);
        project.Bind<AvatarDataParser>();
        parser = project.Get<AvatarDataParser>();
    }
    World world;
    std::shared_ptr<AvatarData> catalogue = Asset::Load<AvatarData>(AvatarData::resource);
    Container project;
    AvatarDataParser* parser = nullptr;
};

TEST_F(Avatars, EveryFaceWithAnyGlassesSurvivesItsText) {
    for (const AvatarData::AvatarFace& face : catalogue->GetAllFaces())
        for (int glasses = 0; glasses <= std::ssize(catalogue->GetAllGlasses()); ++glasses) {
            // The index of the glasses runs up to and including their number, one value more than
            // there are glasses: with five it goes from 0 to 5.
            const Avatar avatar{face.faceSprite, catalogue->GetGlassesSprite(glasses)};
            const std::string text = parser->FullAvatarToString({}, avatar);
            EXPECT_TRUE(parser->AvatarOf(text, "anybody").IsSameAs(avatar)) << text;
        }
}

TEST_F(Avatars, NoIndexIsWrittenAsTheDelimiter) {
    // Writing and reading an index must be exact opposites. A delimiter among the written
    // characters would split the text in the wrong place.
    for (int index = 0; index < 178; ++index) {
        const char16_t written = AvatarDataParser::IndexToChar(index);
        EXPECT_TRUE(written != 0 && written != AvatarDataParser::AVATAR_DELIMITER) << index;
        EXPECT_EQ(AvatarDataParser::CharToIndex(written), index);
    }
}

// Other players' texts come from the server, and from versions that know more faces.
TEST_F(Avatars, AnyTextGivesAFaceAndAlwaysTheSame) {
    // Among these are an empty text, a delimiter with nothing around it, texts that stop too
    // early, and bytes such as 0xFF that never occur in UTF-8. The name stays the same in both
    // calls, so the same face has to come back.
    for (const char* text : {"", "|", "|2", "M", "FAAAAA????", "FAAAAA????|9xy", "MAAAAA????|2\xEF\xBF\xBD\xEF\xBF\xBD",
                             "\xFF\xFE|2\xFF"}) {
        const Avatar avatar = parser->AvatarOf(text, "somebody");
        EXPECT_TRUE(avatar.faceSprite) << text;
        EXPECT_TRUE(avatar.IsSameAs(parser->AvatarOf(text, "somebody"))) << text;
    }
    // The first letter still decides: with F in front the face is a woman's, though the rest is
    // unknown.
    const int face = catalogue->GetFaceIndex(parser->AvatarOf("FAAAAA????", "somebody").faceSprite);
    EXPECT_EQ(catalogue->GetFace(face).gender, AvatarGender::Female);
}

TEST_F(Avatars, NamedPicturesFallBackToTheAmericanList) {
    // The list really used comes back in nameCountry. A country that reads like a path is treated
    // as one without a list, just like "pl".
    for (const char* country : {"us", "pl", "../female/us"}) {
        std::string nameCountry;
        const auto profile = FakeProfileList::RandomFemale(country, nameCountry);
        ASSERT_TRUE(profile) << country;
        EXPECT_EQ(nameCountry, "us");
        EXPECT_TRUE(profile->PictureResURL().starts_with("res://People/"));
    }
}

TEST(Experience, IsRoundedDownAndKnowsNoLevelOfLengthZero) {
    // Two of three is 66.67 percent, and the fraction is dropped. A level of length 0 gives 0%
    // instead of a division by zero.
    EXPECT_EQ(UserXpBar::GetXpProgressText(2, 3), "66%");
    EXPECT_EQ(UserXpBar::GetXpProgressText(5, 0), "0%");
}

TEST(Countries, HaveFlagsAndNamesAndACodeIsNoPath) {
    World world;
    FlagLoader flags;
    ASSERT_TRUE(flags.GetFlag("DE"));
    EXPECT_EQ(flags.GetFlag("DE"), flags.GetFlag("de"));
    EXPECT_EQ(flags.GetFlag("??"), flags.GetWorldFlag());
    EXPECT_FALSE(flags.GetFlag("q1"));
    EXPECT_FALSE(flags.GetFlag("../country-4x3/de"));
    EXPECT_EQ(flags.GetAllFlagNames().size(), 158u); // each country that has a name, and the world
    EXPECT_EQ(flags.GetAllFlagNames().front(), FlagLoader::WorldFlag);
    EXPECT_EQ(CountryNameFinder::GetCountryNameInEnglish("de"), "Germany");
    // The second argument is what comes back when the code has no name.
    EXPECT_EQ(CountryNameFinder::GetCountryNameInEnglish("q1", "Nowhere"), "Nowhere");
    EXPECT_EQ(CountryNameFinder::GetCountryNameInNative("DE"), "Deutschland");
}

}
