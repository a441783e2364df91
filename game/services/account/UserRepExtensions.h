#pragma once
#include "protocol/records/UserService.h"

#include <optional>

namespace kivo {

// What can be told of any player's record.
class UserRepExtensions {
public:
    using UserRep = DataMainServer::UserRep;
    static constexpr std::string_view RES_URL_START = "res://", ASSETBUNDLE_URL_START = "assetbundle://",
                                      FB_URL_START = "fb://";

    static Shared<UserRep> DeepCopy(const Shared<UserRep>& user);

    // Opponents that the game or the server makes up have no account: their records carry this id or none.
    static constexpr char FakeUserId[] = "00000000-0000-0000-0000-000000000000";
    static bool IsFakeProfile(const Shared<UserRep>& user);
    // Ready to be shown, also in right-to-left letters.
    static std::string GetLocalizationFixedName(const Shared<UserRep>& user);

    static bool IsUsingPictureUrl(const Shared<UserRep>& user) { return !user->PictureURL.empty(); }
    static bool IsUsingResourceUrl(const Shared<UserRep>& user) { return user->PictureURL.starts_with(RES_URL_START); }
    static bool IsUsingAssetBundleNameUrl(const Shared<UserRep>& user) {
        return user->PictureURL.starts_with(ASSETBUNDLE_URL_START);
    }
    static std::optional<DataMainServer::User::PictureDataSource> DeterminePictureSource(const Shared<UserRep>& user);
    static bool ShowsOwnPhoto(const Shared<UserRep>& user) { // one that was uploaded, and costs charges the next time
        return IsUsingPictureUrl(user) &&
            DeterminePictureSource(user) == DataMainServer::User::PictureDataSource::CUSTOM;
    }

    // Other players write these addresses. One that would lead out of the game's resources gives an empty text, and
    // so does a picture to download that isn't http or https.
    static std::string GetResPatchFromUrl(const Shared<UserRep>& user);
    static std::string GetAssetBundleNameFromUrl(const Shared<UserRep>& user);
    static std::string GetFinalPictureUrl(const Shared<UserRep>& user, int width, int height);
};

}
