#pragma once
#include "engine/core/Container.h"
#include "game/player/portraits/avatars/AvatarData.h"

// A drawn avatar travels as a short text: ten letters of an older kind of avatar, "|", then "2" and one character each
// for face and glasses. Of the old letters only gender and skin still count: they choose a face where the rest is
// missing.
namespace kivo {

struct LegacyAvatarDataModel {
    char Gender = 'M', Head = 'A', Face = 'A', SkinColor = 'A', Hair = 'A', HairColor = 'A';
    char Glasses = '?', FacialHair = '?', FemaleAccessory = '?', Hat = '?'; // ? is none

    AvatarGender GenderEnum() const { return Gender == 'F' ? AvatarGender::Female : AvatarGender::Male; }
    AvatarEthnicity Ethnicity() const;
};

class LegacyAvatarDataParser {
public:
    static LegacyAvatarDataModel ParseAvatarData(std::string_view avatarData);
    static std::string AvatarToString(const LegacyAvatarDataModel& avatar);
    static LegacyAvatarDataModel GetDefaultAvatar() { return {}; }
    static LegacyAvatarDataModel GetRandomAvatar(char gender, bool generateBeautifulOnly); // 'M' or 'F'
    static bool VerifyValidness(const LegacyAvatarDataModel& avatar);
};

class AvatarDataParser {
public:
    static constexpr char AVATAR_DELIMITER = '|', AVATAR_VERSION = '2';

    void Inject(Container& c) { c(avatarData); }

    std::optional<Avatar> ParseAvatar(std::string_view avatarString) const; // none without a new part
    // What is drawn for a player: the new part, else a face that fits the old letters.
    Avatar AvatarOf(std::string_view avatarString, std::string_view userId) const;
    std::optional<std::string> NewAvatarToString(const Avatar& avatar) const; // none for unknown glasses
    std::string FullAvatarToString(const LegacyAvatarDataModel& legacyAvatar, const Avatar& avatar) const;
    AvatarDataModel AvatarToModel(const Avatar& avatar) const;

    // Neither U+0000 nor the delimiter is ever written.
    static char16_t IndexToChar(int i);
    static int CharToIndex(char16_t c);

private:
    AvatarData* avatarData = nullptr;
};

// Avatars for players that are made up. Without a user id one is made up too.
class AvatarImageProvider {
public:
    void Inject(Container& c) { c(avatarData, parser); }

    std::string GetRandom(const std::string& userId = {}) const;
    std::string GetRandomMale(const std::string& userId = {}) const { return Get(userId, AvatarGender::Male); }
    std::string GetRandomFemale(const std::string& userId = {}) const { return Get(userId, AvatarGender::Female); }
    static std::string GetRandomUserIdString(int length);

private:
    std::string Get(const std::string& userId, AvatarGender gender) const;

    AvatarData* avatarData = nullptr;
    AvatarDataParser* parser = nullptr;
};

}
