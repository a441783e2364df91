#pragma once
#include "engine/core/Templates.h"
#include "engine/draw/Sprite.h"

namespace kivo {

// A drawn face, with or without glasses.
struct Avatar {
    std::shared_ptr<Sprite> faceSprite, glassesSprite;
    bool IsSameAs(const Avatar& other) const {
        return faceSprite == other.faceSprite && glassesSprite == other.glassesSprite;
    }
};

// Where an avatar's pictures stand in the catalogue.
struct AvatarDataModel {
    std::uint16_t Face = 0;    // 65535: not in it
    std::uint16_t Glasses = 0; // from 1; 0 is none
};

KIVO_ENUM(AvatarGender, Male, Female)
KIVO_ENUM(AvatarEthnicity, White, Black, Asian)

// The same number for the same text, in every run and on every device.
std::uint32_t StableHash(std::string_view text);

// The catalogue of faces and glasses. Stored avatars name them by their place: entries are only ever appended.
// The frames round them are a collection: see AvatarFrames.h.
class AvatarData : public Asset {
public:
    static constexpr char resource[] = "Avatar/AvatarData";

    struct AvatarFace {
        std::shared_ptr<Sprite> faceSprite;
        AvatarGender gender = AvatarGender::Male;
        AvatarEthnicity ethinicity = AvatarEthnicity::White;
        void Describe(Fields& f);
    };

    void Describe(Fields& f) override;

    const std::vector<AvatarFace>& GetAllFaces() const { return faces; }
    const std::vector<std::shared_ptr<Sprite>>& GetAllGlasses() const { return glasses; }
    const AvatarFace& GetFace(int index) const;                       // the first for what is outside the list
    std::shared_ptr<Sprite> GetFaceSprite(int index) const;           // none outside the list
    std::shared_ptr<Sprite> GetGlassesSprite(int index) const;        // from 1
    int GetFaceIndex(const std::shared_ptr<Sprite>& sprite) const;    // -1 if it is none of them
    int GetGlassesIndex(const std::shared_ptr<Sprite>& sprite) const; // from 1; 0 if it is none of them

    // By chance, but always the same for the same player.
    std::shared_ptr<Sprite> GetRandomFaceSprite(std::string_view userId, AvatarGender gender,
                                                AvatarEthnicity ethinicity) const;
    std::shared_ptr<Sprite> GetRandomGlassesSprite(std::string_view userId) const;
    Avatar GetRandomAvatar(std::string_view userID, AvatarGender gender, AvatarEthnicity ethnicity) const;
    Avatar GetDefaultAvatar() const { return {GetFace(0).faceSprite, nullptr}; }

private:
    std::vector<AvatarFace> faces;
    std::vector<std::shared_ptr<Sprite>> glasses;
};

}
