/*
 * Turns avatars into text and back, and makes up avatars for invented players. The old form is ten
 * letters, one per feature; the new one is a version mark followed by one character each for face
 * and glasses, and a full text joins both with a delimiter. Reading prefers the new part and
 * otherwise derives a face from the old letters and the user id. Places become characters through
 * IndexToChar and return through CharToIndex, which must stay each other's inverse.
 */
#include "game/player/portraits/avatars/AvatarDataParser.h"
#include "engine/core/Random.h"
#include "engine/core/Utf.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

namespace {

using Legacy = LegacyAvatarDataModel;
// The order of the letters in the stored text. Reading and writing both follow it, so moving an
// entry would misread each stored avatar.
constexpr char Legacy::*legacyLetters[] = {
    &Legacy::Gender,    &Legacy::Head,    &Legacy::Face,       &Legacy::SkinColor,       &Legacy::Hair,
    &Legacy::HairColor, &Legacy::Glasses, &Legacy::FacialHair, &Legacy::FemaleAccessory, &Legacy::Hat};
constexpr std::string_view genders = "MF", heads = "ABCDE", legacyFaces = "ABCDE", skinColors = "ABCD";
constexpr int firstIndexThatTheServerRefuses = 179;

char RandomPick(std::string_view letters) {
    return letters[Random::Shared().Below(static_cast<int>(letters.size()))];
}

bool Succeeds(int chance) {
    return Random::Shared().Below(100) <= chance;
}

char RandomWithChance(int chance, std::string_view letters) {
    // '?' stands for a feature left out. The lists passed in begin with it too, so even a success
    // can end without one.
    return Succeeds(chance) ? RandomPick(letters) : '?';
}

}

// --- the old letters

AvatarEthnicity LegacyAvatarDataModel::Ethnicity() const {
    if (SkinColor == 'B' || SkinColor == 'D')
        return AvatarEthnicity::Black;
    // Other letters, 'A' and the '?' of a missing one among them, count as white.
    return SkinColor == 'C' ? AvatarEthnicity::Asian : AvatarEthnicity::White;
}

LegacyAvatarDataModel LegacyAvatarDataParser::ParseAvatarData(std::string_view avatarData) {
    const std::u16string text = ToUtf16(avatarData);
    Legacy avatar;
    // Missing or non-ASCII places become '?': "MA" gives gender M, head A and eight times '?'.
    // What follows the tenth place is ignored, so a full text with the new part behind it can be
    // read as well.
    for (std::size_t i = 0; i < std::size(legacyLetters); ++i)
        avatar.*legacyLetters[i] = i < text.size() && text[i] < 0x80 ? static_cast<char>(text[i]) : '?';
    return avatar;
}

std::string LegacyAvatarDataParser::AvatarToString(const LegacyAvatarDataModel& avatar) {
    std::string text;
    for (const auto letter : legacyLetters)
        text += avatar.*letter;
    return text;
}

LegacyAvatarDataModel LegacyAvatarDataParser::GetRandomAvatar(char gender, bool generateBeautifulOnly) {
    // The braces fill the first six members in their declared order; the features that may be
    // missing follow one by one.
    Legacy avatar{gender,
                  RandomPick(heads),
                  RandomPick(legacyFaces),
                  RandomPick(skinColors),
                  RandomPick("ABCDEF"),
                  RandomPick("ABCDEF")};
    avatar.Glasses = RandomWithChance(20, "?ABCDEFGHIJKLMNOPQRSTUV");
    // Facial hair or accessory, never both: the other member keeps its initial value.
    if (gender == 'M')
        avatar.FacialHair = RandomWithChance(50, "?ABCDE");
    else
        avatar.FemaleAccessory = RandomWithChance(40, "?ABCDEF");
    avatar.Hat = RandomWithChance(20, gender == 'M' ? "?ABCDE" : "?ABCDEFGHI");
    if (!generateBeautifulOnly)
        return avatar;

    // Overwrites some of the letters drawn above with a narrower choice; hair colour, glasses and
    // the rest stay.
    avatar.SkinColor = RandomPick(Succeeds(60) ? "A" : "BCD");
    if (gender == 'F') {
        avatar.Head = RandomPick("D");
        avatar.Face = RandomPick("BC");
        avatar.Hair = RandomPick("ABCEF");
    }
    return avatar;
}

bool LegacyAvatarDataParser::VerifyValidness(const LegacyAvatarDataModel& avatar) {
    // Only the four features that can't be left out are checked, and a '?' in one of them fails.
    const auto in = [](std::string_view letters, char letter) { return letters.find(letter) != letters.npos; };
    return in(genders, avatar.Gender) && in(heads, avatar.Head) && in(legacyFaces, avatar.Face) &&
        in(skinColors, avatar.SkinColor);
}

// --- the new part

char16_t AvatarDataParser::IndexToChar(int i) {
    // Only logged; the conversion goes on.
    if (i >= firstIndexThatTheServerRefuses)
        LogUtil::LogError(
            "IndexToChar called with value 179 or larger - this will cause problems on server and should be avoided.");
    // A face that isn't in the catalogue. Read back it becomes 65533, which lies outside the list
    // and so shows the first face.
    if (i < 0)
        return 0xFFFF;
    // Starts at 1, so place 0 doesn't become a zero character, and jumps over the delimiter. With
    // D as the delimiter's value, place D-2 gives D-1 and place D-1 gives D+1.
    return static_cast<char16_t>(i + 1 < AVATAR_DELIMITER ? i + 1 : i + 2);
}

int AvatarDataParser::CharToIndex(char16_t c) {
    if (c >= firstIndexThatTheServerRefuses)
        LogUtil::LogError("CharToIndex called with char value 179 or larger - this will cause problems on server and "
                          "should be avoided.");
    // Takes off one for the start at 1 and one more above the delimiter, so D+1 leads back to D-1.
    // A zero character reads as place 0.
    return c - (c > 0) - (c > AVATAR_DELIMITER);
}

std::optional<Avatar> AvatarDataParser::ParseAvatar(std::string_view avatarString) const {
    // In UTF-16 each place takes exactly one unit; in UTF-8 a value from 128 up takes several
    // bytes and would shift the positions.
    const std::u16string text = ToUtf16(avatarString);
    const std::size_t mark = text.find(u"|2");
    if (mark == text.npos && !text.starts_with(AVATAR_VERSION))
        return std::nullopt;
    // The face stands right behind the version mark. After ten old letters the mark is found at
    // 10, so the face is at 12 and the glasses at 13.
    const std::size_t face = mark == text.npos ? 1 : mark + 2;
    // Both characters must be there, else the text counts as having no new part.
    if (face + 1 >= text.size())
        return std::nullopt;
    return Avatar{avatarData->GetFace(CharToIndex(text[face])).faceSprite,
                  avatarData->GetGlassesSprite(CharToIndex(text[face + 1]))};
}

Avatar AvatarDataParser::AvatarOf(std::string_view avatarString, std::string_view userId) const {
    if (avatarString.empty())
        return avatarData->GetDefaultAvatar();
    if (const auto avatar = ParseAvatar(avatarString))
        return *avatar;
    const Legacy legacy = LegacyAvatarDataParser::ParseAvatarData(avatarString);
    // Only gender and skin colour survive from the old letters. The user id is the seed, so a
    // player with an old avatar gets the same face at each reading.
    return avatarData->GetRandomAvatar(userId, legacy.GenderEnum(), legacy.Ethnicity());
}

std::optional<std::string> AvatarDataParser::NewAvatarToString(const Avatar& avatar) const {
    const int glasses = avatarData->GetGlassesIndex(avatar.glassesSprite);
    // No sprite also gives 0 but is a valid choice; only a sprite the catalogue doesn't know is
    // refused.
    if (avatar.glassesSprite && glasses == 0) {
        LogUtil::LogError("Passed invalid glasses sprite to NewAvatarToString.");
        return std::nullopt;
    }
    return FromUtf16(
        std::u16string{AVATAR_VERSION, IndexToChar(avatarData->GetFaceIndex(avatar.faceSprite)), IndexToChar(glasses)});
}

std::string AvatarDataParser::FullAvatarToString(const LegacyAvatarDataModel& legacyAvatar,
                                                 const Avatar& avatar) const {
    // If the new part fails, the text ends with the delimiter, and AvatarOf falls back to the old
    // letters.
    return LegacyAvatarDataParser::AvatarToString(legacyAvatar) + AVATAR_DELIMITER +
        NewAvatarToString(avatar).value_or("");
}

AvatarDataModel AvatarDataParser::AvatarToModel(const Avatar& avatar) const {
    // The -1 of an unknown face wraps to 65535 in the cast.
    return {static_cast<std::uint16_t>(avatarData->GetFaceIndex(avatar.faceSprite)),
            static_cast<std::uint16_t>(avatarData->GetGlassesIndex(avatar.glassesSprite))};
}

// --- made-up players

std::string AvatarImageProvider::GetRandom(const std::string& userId) const {
    return Get(userId, Random::Shared().Below(100) > 50 ? AvatarGender::Female : AvatarGender::Male);
}

std::string AvatarImageProvider::Get(const std::string& userId, AvatarGender gender) const {
    // Only the skin colour of this throwaway avatar is used, for the weighting it comes with. It
    // is drawn anew at each call, so the same user id can get another face, while the glasses
    // depend on the id alone.
    const AvatarEthnicity ethnicity = LegacyAvatarDataParser::GetRandomAvatar('F', true).Ethnicity();
    // Without an id a random one is made up, as an empty text would give the same seed each time.
    const Avatar avatar =
        avatarData->GetRandomAvatar(userId.empty() ? GetRandomUserIdString(10) : userId, gender, ethnicity);
    return parser->NewAvatarToString(avatar).value_or("");
}

std::string AvatarImageProvider::GetRandomUserIdString(int length) {
    // Serves just as a seed and isn't checked against real user ids.
    std::string id;
    for (int i = 0; i < length; ++i)
        id += RandomPick("ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789");
    return id;
}

}
