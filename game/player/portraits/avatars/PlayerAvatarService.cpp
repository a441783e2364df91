/*
 * Keeps the logged-in player's avatar in step with the stored user data and sends changes to the
 * server. PlayerAvatarService reads the avatar text on start, on changed data and after
 * authentication, tells its listeners, and replaces invalid old letters. AvatarFreshAccount gives
 * an account without avatar and picture a random one. AvatarPictureLoggedInUserCacher preloads the
 * player's own picture whenever the user data changes.
 */
#include "game/player/portraits/avatars/PlayerAvatarService.h"
#include "engine/core/Random.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "game/player/portraits/avatars/AvatarPictureRenderManager.h"
#include "game/services/account/UserRepStorage.h"
#include "protocol/clients/UserService.h"

namespace kivo {

void PlayerAvatarService::Inject(Container& c) {
    c(userRepStorage, parser, connection);
}

void PlayerAvatarService::Initialize() {
    userRepStorage->OnUserDataChanged.Subscribe(this, &PlayerAvatarService::Load);
    connection->OnAuthenticated.Subscribe(this, [this](bool success) {
        if (success)
            Load();
    });
    // Loads at once as well, so that Avatar is filled before the first event.
    Load();
}

void PlayerAvatarService::Load() {
    const auto user = userRepStorage->UserRepData();
    const std::string text = user ? std::string(user->AvatarData) : std::string();
    // Without a user the parser gets empty texts and still returns an avatar to show.
    Avatar = parser->AvatarOf(text, user ? std::string(user->UserId) : std::string());
    LegacyAvatarDataModel =
        text.empty() ? LegacyAvatarDataParser::GetDefaultAvatar() : LegacyAvatarDataParser::ParseAvatarData(text);
    // Raised before the old letters are checked: they don't affect the avatar just loaded, so
    // listeners needn't wait for a repair.
    OnAvatarChange.RaiseGuarded("change of avatar", Avatar);
    if (LegacyAvatarDataParser::VerifyValidness(LegacyAvatarDataModel))
        return;

    LegacyAvatarDataModel = LegacyAvatarDataParser::GetRandomAvatar(Random::Shared().Value() > 0.5f ? 'M' : 'F', true);
    // While a repair is under way, another Load doesn't send a second one. Both callbacks below
    // have to clear the flag, or no further repair would start.
    if (isRepairing || !user->PictureURL.empty()) // saving would take the photograph away
        return;
    isRepairing = true;
    SetAvatar(
        Avatar,
        [this] {
            isRepairing = false;
            OnAvatarChange.RaiseGuarded("change of avatar", Avatar);
        },
        [this] { isRepairing = false; });
}

// Nothing changes locally until the server has accepted the avatar, so a failure leaves the stored
// data as it was. The current old letters are sent along with the new part.
void PlayerAvatarService::SetAvatar(const kivo::Avatar& newAvatar, Callback<> OnComplete, Callback<> OnFailed,
                                    int avatarFrameId) {
    const std::string text = parser->FullAvatarToString(LegacyAvatarDataModel, newAvatar);
    DataMainServer::User::SetAvatarDataReq request;
    request.AvatarData = text;
    request.AvatarFrameId = avatarFrameId;
    connection->UserService->SetAvatarData(request)
        .NotSettingTargetOnPurpose()
        .OnComplete(this,
                    [this, newAvatar, OnComplete, text, avatarFrameId] {
                        OnComplete.Run("saved avatar");
                        Avatar = newAvatar;
                        userRepStorage->SaveNewAvatar(text);
                        // With -1 the stored frame is left alone.
                        if (avatarFrameId != -1)
                            userRepStorage->SaveNewAvatarFrame(avatarFrameId);
                    })
        .OnFailed([OnFailed] {
            OnFailed();
            LogUtil::LogError("Failed to set avatar data.");
        });
}

void PlayerAvatarService::SetFrame(int avatarFrameId, Callback<> onComplete, Callback<> onFailed) {
    DataMainServer::User::SetAvatarFrameIdReq request;
    request.AvatarFrameId = avatarFrameId;
    connection->UserService->SetAvatarFrameId(request)
        .NotSettingTargetOnPurpose()
        .OnComplete(this,
                    [this, avatarFrameId, onComplete] {
                        // Stored before the callback, which can therefore already read the new
                        // frame.
                        userRepStorage->SaveNewAvatarFrame(avatarFrameId);
                        onComplete();
                    })
        .OnFailed([onFailed] { onFailed(); });
}

void AvatarFreshAccount::Inject(Container& c) {
    c(userRepStorage, avatarData, parser, connection);
}

void AvatarFreshAccount::SetRandomAvatarIfEmpty() {
    const auto user = userRepStorage->UserRepData();
    // Both fields have to be absent, so a player who has a picture but no avatar text is left
    // alone.
    if (!user || !user->AvatarData.IsNone() || !user->PictureURL.IsNone())
        return;
    // Below(100) yields 0 to 99, of which 0 to 50 pass: 51 of 100 for 'M'.
    const auto legacy = LegacyAvatarDataParser::GetRandomAvatar(Random::Shared().Below(100) < 51 ? 'M' : 'F', true);
    // The face is chosen by the gender and ethnicity of the random old letters, so that both
    // halves of the text fit together.
    const std::string text = parser->FullAvatarToString(
        legacy, avatarData->GetRandomAvatar(user->UserId, legacy.GenderEnum(), legacy.Ethnicity()));
    // Unlike SetAvatar this stores first and asks the server afterwards, so the avatar is there at
    // once. If the request fails, that is logged and the local one stays.
    userRepStorage->SaveNewAvatar(text);

    DataMainServer::User::SetAvatarDataReq request;
    request.AvatarData = text;
    connection->UserService->SetAvatarData(request).NotSettingTargetOnPurpose().OnComplete([] {}).OnFailed(
        [] { LogUtil::LogError("Failed to set avatar data."); });
}

void AvatarPictureLoggedInUserCacher::Inject(Container& c) {
    c(userRepStorage, pictures);
}

void AvatarPictureLoggedInUserCacher::Initialize() {
    userRepStorage->OnUserRepChanged.Subscribe(this, &AvatarPictureLoggedInUserCacher::Preload);
    userRepStorage->OnUserDataChanged.Subscribe(this, &AvatarPictureLoggedInUserCacher::Preload);
}

void AvatarPictureLoggedInUserCacher::Preload() {
    // Needs no check for a missing user or picture address, as PreloadAvatarImage returns early
    // for both.
    pictures->PreloadAvatarImageAtAllPresetSizes(userRepStorage->UserRepData(), true);
}

}
