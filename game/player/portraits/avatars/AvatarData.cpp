/*
 * Looks up faces and glasses by place and by sprite, and draws an avatar for a player from a seed
 * made of the user id. Faces count from 0 and glasses from 1, so that 0 can mean none. No state
 * changes in the lookups, and the same id gives the same avatar as long as the catalogue stays as
 * it is.
 */
#include "game/player/portraits/avatars/AvatarData.h"
#include "engine/core/Random.h"

namespace kivo {

KIVO_ASSET(AvatarData)

std::uint32_t StableHash(std::string_view text) {
    // Each byte is xored in before the multiplication, which wraps at 32 bits. Bytes are taken as
    // unsigned, so text outside ASCII gives the same number whether char is signed or not.
    std::uint32_t hash = 2166136261u;
    for (const unsigned char byte : text)
        hash = (hash ^ byte) * 16777619u;
    return hash;
}

void AvatarData::AvatarFace::Describe(Fields& f) {
    // These are the names in the asset, so their spelling must match it.
    f("faceSprite", faceSprite).Required()("gender", gender)("ethinicity", ethinicity);
}

void AvatarData::Describe(Fields& f) {
    f("faces", faces).Required()("glasses", glasses);
}

const AvatarData::AvatarFace& AvatarData::GetFace(int index) const {
    // With an empty catalogue even place 0 is missing and at throws, so at least one face is
    // needed.
    return faces.at(index >= 0 && index < std::ssize(faces) ? index : 0);
}

std::shared_ptr<Sprite> AvatarData::GetFaceSprite(int index) const {
    return index >= 0 && index < std::ssize(faces) ? faces[index].faceSprite : nullptr;
}

std::shared_ptr<Sprite> AvatarData::GetGlassesSprite(int index) const {
    // With three glasses, 3 gives the last one at place 2, while 0 and 4 give none.
    return index >= 1 && index <= std::ssize(glasses) ? glasses[index - 1] : nullptr;
}

int AvatarData::GetFaceIndex(const std::shared_ptr<Sprite>& sprite) const {
    // Compares pointers, so an equal picture loaded separately isn't found.
    const auto found = std::ranges::find(faces, sprite, &AvatarFace::faceSprite);
    return found == faces.end() ? -1 : static_cast<int>(found - faces.begin());
}

int AvatarData::GetGlassesIndex(const std::shared_ptr<Sprite>& sprite) const {
    const auto found = std::ranges::find(glasses, sprite);
    return found == glasses.end() ? 0 : static_cast<int>(found - glasses.begin()) + 1;
}

std::shared_ptr<Sprite> AvatarData::GetRandomFaceSprite(std::string_view userId, AvatarGender gender,
                                                        AvatarEthnicity ethinicity) const {
    std::vector<std::shared_ptr<Sprite>> matches;
    for (const AvatarFace& face : faces)
        if (face.gender == gender && face.ethinicity == ethinicity)
            matches.push_back(face.faceSprite);
    // No face of this kind falls back to the first, whatever its gender.
    if (matches.empty())
        return GetFace(0).faceSprite;
    // The pick depends on the number of matches, so adding a matching face can change it for
    // existing players.
    return matches[Random(StableHash(userId)).Below(static_cast<int>(matches.size()))];
}

std::shared_ptr<Sprite> AvatarData::GetRandomGlassesSprite(std::string_view userId) const {
    Random random(StableHash(userId));
    // About four in ten players get none. The number is drawn even if there are no glasses, and
    // before the choice below; swapping the draws would change everybody's result.
    if (random.Value() < 0.4f || glasses.empty())
        return nullptr;
    return glasses[random.Below(static_cast<int>(glasses.size()))];
}

Avatar AvatarData::GetRandomAvatar(std::string_view userID, AvatarGender gender, AvatarEthnicity ethnicity) const {
    return {GetRandomFaceSprite(userID, gender, ethnicity), GetRandomGlassesSprite(userID)};
}

}
