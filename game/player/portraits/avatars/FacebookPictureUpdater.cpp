/*
 * Fetches the player's Facebook picture, re-encodes it and uploads it if it differs from what was
 * stored before. Tick starts this once by itself, and UpdateFacebookPicture can start it at other
 * times. Two comparisons can spare the upload: first the remembered hash, then the bytes of the
 * picture now at the player's address. _inProgress is set at the start and has to be cleared on
 * each way out, or later updates would do nothing.
 */
#include "game/player/portraits/avatars/FacebookPictureUpdater.h"
#include "engine/draw/Pictures.h"
#include "engine/phone/Phone.h"
#include "engine/storage/Digest.h"
#include "game/foundation/content/WebContentLoader.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/device/social/FacebookManager.h"
#include "protocol/clients/UserService.h"

namespace kivo {

namespace UserWire = DataMainServer::User;

// The remembered hash is taken from a JPEG made with these values, so changing either makes an
// unchanged photo look new.
static constexpr int uploadedSize = 256, uploadedQuality = 65;

void FacebookPictureUpdater::Inject(Container& c) {
    c(facebookManager, connection, userRepStorage, webContentLoader);
}

bool FacebookPictureUpdater::ShowsFacebookPicture() const {
    const auto user = userRepStorage->UserRepData();
    return user && UserRepExtensions::DeterminePictureSource(user) == UserWire::PictureDataSource::FACEBOOK;
}

void FacebookPictureUpdater::Tick() {
    // The flag is set after all conditions hold, so Tick keeps looking until login and user data
    // are there. From then on it doesn't try again, even if the update fails.
    if (_autoUpdateAttempted || !connection->IsAuthenticated() || !facebookManager->IsLoggedIn() ||
        !ShowsFacebookPicture())
        return;
    _autoUpdateAttempted = true;
    UpdateFacebookPicture();
}

void FacebookPictureUpdater::UpdateFacebookPicture() {
    if (std::exchange(_inProgress, true))
        return;
    // While another picture is shown, the old hash must go. Otherwise an unchanged Facebook photo
    // would match it in FbGetPicture, and the switch to that photo would end without an upload.
    if (!ShowsFacebookPicture()) {
        KivoPlayerPrefs::DeleteKey(PLAYERPREFSKEY_FACEBOOK_PROFILE_PICTURE_HASH128);
        KivoPlayerPrefs::Save();
    }
    Phone::Current().socialNetwork.Request("me/picture?height=200&width=200",
                                           {this, &FacebookPictureUpdater::FbGetPicture});
}

void FacebookPictureUpdater::FbGetPicture(const std::string& problem, const std::string& bytes) {
    const PixelImage picture = problem.empty() ? DecodePicture(bytes) : PixelImage();
    const auto user = userRepStorage->UserRepData();
    if (picture.IsEmpty() || !user) {
        _inProgress = false;
        return;
    }
    const std::string jpeg = EncodeJpeg(Resize(picture, uploadedSize, uploadedSize), uploadedQuality);
    // 16 bytes of the digest give 32 hex digits.
    const std::string hash = ToHex(Sha256(jpeg).substr(0, 16));
    if (KivoPlayerPrefs::GetString(PLAYERPREFSKEY_FACEBOOK_PROFILE_PICTURE_HASH128) == hash) {
        LogUtil::Log("Facebook profile picture was not changed. Not updating the profile picture. {0} bytes",
                     jpeg.size());
        _inProgress = false;
        return;
    }
    // The hash may be missing although the server already has this picture, so the one at the
    // current address is compared too. Without a web address there is nothing to compare, and the
    // upload starts directly.
    const std::string url = UserRepExtensions::GetFinalPictureUrl(user, uploadedSize, uploadedSize);
    if (!url.starts_with("http"))
        return UploadNewPictureToServer(jpeg, hash);

    const auto compare = [this, jpeg, hash](const ContentBytes& shown) {
        // A failed download counts as a difference.
        if (!shown || *shown != jpeg)
            return UploadNewPictureToServer(jpeg, hash);
        LogUtil::Log("Profile picture's binary data was not changed. Not updating the profile picture. {0} bytes",
                     jpeg.size());
        Remember(hash);
    };
    webContentLoader->LoadContent(url, {this, compare}, 120, true, true);
}

void FacebookPictureUpdater::UploadNewPictureToServer(const std::string& encodedData, const std::string& hash) {
    // Used for a refused request as well as for an unusable answer. The hash isn't stored, so a
    // later update tries the upload again.
    const auto failed = [this] {
        LogUtil::LogError("Updating the Facebook picture failed.");
        _inProgress = false;
    };
    UserWire::SetPictureDataReq request;
    request.PictureDataJpg = Bytes(encodedData.begin(), encodedData.end());
    request.Source = UserWire::PictureDataSource::FACEBOOK;
    // The size is captured by value, because encodedData is a reference and may be gone when the
    // answer comes.
    connection->UserService->SetPictureData(request)
        .NotSettingTargetOnPurpose()
        .DelayUntilAuthenticated()
        .OnComplete(this,
                    [this, failed, hash, size = encodedData.size()](const UserWire::SetPictureDataRes& answer) {
                        if (answer.Result != UserWire::SetPictureDataResult::SUCCESS || answer.UserPictureURL.empty())
                            return failed();
                        LogUtil::Log("The new Facebook picture uploaded to the server. {0} bytes", size);
                        userRepStorage->SwitchToPictureUrl(answer.UserPictureURL);
                        Remember(hash);
                    })
        .OnFailed(this, failed);
}

// Ends a successful update. Called once the server is known to have the picture, so the next
// update can stop at the hash.
void FacebookPictureUpdater::Remember(const std::string& hash) {
    KivoPlayerPrefs::SetString(PLAYERPREFSKEY_FACEBOOK_PROFILE_PICTURE_HASH128, hash);
    KivoPlayerPrefs::Save();
    _inProgress = false;
}

}
