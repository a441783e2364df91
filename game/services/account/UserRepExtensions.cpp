/*
 * Answers questions about a player's record without changing it, chiefly where the picture comes
 * from and which address or resource name to load it by. The scheme at the start of PictureURL
 * decides most of this.
 */
#include "game/services/account/UserRepExtensions.h"
#include "engine/core/Format.h"
#include "engine/core/Utf.h"
#include "game/localization/ArabicSupportUtils.h"
#include "protocol/NetworkUtil.h"

namespace kivo {

namespace {

constexpr std::string_view socialPictureHost = "https://pictures.social.example";

std::string ResourceNameAfter(std::string_view prefix, std::string_view url) {
    const std::string_view name = url.starts_with(prefix) ? url.substr(prefix.size()) : "";
    const bool leadsOut = name.starts_with('/') || name.find("..") != name.npos ||
        name.find_first_of(std::string_view("\\:\0", 3)) != name.npos;
    return leadsOut ? "" : std::string(name);
}

}

Shared<DataMainServer::UserRep> UserRepExtensions::DeepCopy(const Shared<UserRep>& user) {
    return NetworkUtil::DeepCopy(user);
}

bool UserRepExtensions::IsFakeProfile(const Shared<UserRep>& user) {
    return !user || user->UserId.empty() || user->UserId == FakeUserId;
}

std::string UserRepExtensions::GetLocalizationFixedName(const Shared<UserRep>& user) {
    constexpr std::size_t longest = 40; // no real name is: this one would push a banner out of the window
    // Cut before the right-to-left treatment, so that this works on exactly the text that will be
    // shown.
    return ArabicSupportUtils::FixNameIfRtl(Utf16Prefix(user->Name, longest));
}

std::optional<DataMainServer::User::PictureDataSource>
UserRepExtensions::DeterminePictureSource(const Shared<UserRep>& user) {
    using DataMainServer::User::PictureDataSource;
    const auto& url = user->PictureURL;
    if (url.IsNone())
        return std::nullopt;
    return url.find("/F/") != url.npos || url.starts_with(FB_URL_START) ? PictureDataSource::FACEBOOK
                                                                        : PictureDataSource::CUSTOM;
}

std::string UserRepExtensions::GetResPatchFromUrl(const Shared<UserRep>& user) {
    return ResourceNameAfter(RES_URL_START, user->PictureURL);
}

std::string UserRepExtensions::GetAssetBundleNameFromUrl(const Shared<UserRep>& user) {
    return ResourceNameAfter(ASSETBUNDLE_URL_START, user->PictureURL);
}

std::string UserRepExtensions::GetFinalPictureUrl(const Shared<UserRep>& user, int width, int height) {
    const std::string& url = user->PictureURL;
    if (url.starts_with(FB_URL_START)) {
        const std::string id = url.substr(url.rfind('/') + 1);
        const bool isId = !id.empty() && std::ranges::all_of(id, [](unsigned char c) { return std::isalnum(c); });
        return isId ? Format("{0}/{1}/picture?width={2}&height={3}", socialPictureHost, id, width, height) : "";
    }
    // Names of resources and bundles are returned with their prefix; the size matters only to the
    // social pictures above.
    const bool isKnown = url.starts_with("http://") || url.starts_with("https://") || IsUsingResourceUrl(user) ||
        IsUsingAssetBundleNameUrl(user);
    return isKnown ? url : "";
}

}
