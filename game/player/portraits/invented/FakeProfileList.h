#pragma once
#include "engine/core/Templates.h"
#include "game/foundation/content/DelayedAssets.h"

namespace kivo {

// Named pictures that come with the game, a list for each country, in content/fakeprofiles.
class FakeProfileList : public Asset {
public:
    struct FakeProfile {
        std::string userName;
        DelayedAsset pictureResource;

        void Describe(Fields& f);
        std::string PictureResURL() const; // empty without a picture
    };

    void Describe(Fields& f) override;

    // A country without a list gets an American, which `nameCountryCode` tells.
    static std::optional<FakeProfile> RandomFemale(const std::string& countryCode, std::string& nameCountryCode);

private:
    std::vector<FakeProfile> fakeProfiles;
};

}
