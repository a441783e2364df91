/*
 * Pins down what the client makes of texts that come from elsewhere: a player's picture address, a
 * player's name and a version number. Addresses go through a table of cases, the name through a
 * real text layout, and versions through pairs to compare.
 */
#include "game/services/account/UserRepExtensions.h"
#include "engine/text/TextLayout.h"
#include "game/services/device/version/ClientVersionNameUtils.h"

#include <gtest/gtest.h>

namespace kivo {

// An empty result means that nothing is loaded. Of an fb address the last part counts, so a/b/678
// asks for 678, and schemes are matched by case. A res address passes as a download unchanged, but
// gives no resource path if it climbs up or starts at the root.
TEST(UserRepExtensions, PicturesOfOthersLeadOnlyToTheWebOrIntoTheResources) {
    const struct {
        const char *address, *download, *resource;
    } cases[] = {
        {"https://cdn.example/a.jpg", "https://cdn.example/a.jpg", ""},
        {"fb://a/b/678", "https://pictures.social.example/678/picture?width=64&height=32", ""},
        {"fb://1?x=", "", ""},
        {"file:///etc/passwd", "", ""},
        {"RES://People/Avatar_1", "", ""},
        {"res://People/Avatar_1", "res://People/Avatar_1", "People/Avatar_1"},
        {"res://../../secret", "res://../../secret", ""},
        {"res:///etc/passwd", "res:///etc/passwd", ""},
    };
    for (const auto& one : cases) {
        const auto user = Shared<DataMainServer::UserRep>::New();
        user->PictureURL = one.address;
        EXPECT_EQ(UserRepExtensions::GetFinalPictureUrl(user, 64, 32), one.download) << one.address;
        EXPECT_EQ(UserRepExtensions::GetResPatchFromUrl(user), one.resource) << one.address;
    }
}

TEST(UserRepExtensions, AnArabicNameKeepsTogetherInATextThatReadsFromTheLeft) {
    const auto user = Shared<DataMainServer::UserRep>::New();
    user->Name = "عبد الرحمن محمد";
    const std::string name = UserRepExtensions::GetLocalizationFixedName(user), text = name + " sent a picture.";
    TextStyle style;
    TextLayout layout;
    // One unit wider than the name alone: the name fits on the first line and what follows has to
    // wrap.
    layout.Set(text, style, {TextLayout::Measure(name, style, 0).x + 1, 500}, 1);
    const auto lineOf = [&](std::size_t byte) { return layout.CharacterBox(byte).min.y; };
    EXPECT_EQ(lineOf(0), lineOf(name.size() - 3)); // each of its letters has three bytes once they are joined
    // The byte after the space is the s of "sent". Lower lines have the smaller y.
    EXPECT_GT(lineOf(0), lineOf(name.size() + 1));
}

// Ten is more than nine, though its text sorts first. A line break and "-beta" are ignored, a
// missing part counts as zero, and a part too large for the number type throws.
TEST(ClientVersion, IsComparedByTheNumbersOfItsParts) {
    using enum ClientVersionNameUtils::ComparisonResult;
    EXPECT_EQ(ClientVersionNameUtils::Compare("1.9.3", "1.10\n"), LESS);
    EXPECT_EQ(ClientVersionNameUtils::Compare("1.10", "1.9.9"), GREATER);
    EXPECT_EQ(ClientVersionNameUtils::Compare("2.0-beta", "2.0.0"), EQUAL);
    EXPECT_THROW(ClientVersionNameUtils::Compare("1", "99999999999"), std::out_of_range);
}

}
