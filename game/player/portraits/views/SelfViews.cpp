/*
 * Binds four kinds of view to the logged-in player's record in UserRepStorage. Each gets its
 * services in Inject, subscribes to change events of the storage, and draws once by itself so that
 * it needn't wait for the first change. The events carry no record into the handlers; these read
 * UserRepData again and so show what is current. That record may be null, which the handlers here
 * check or pass on to the view they fill. Pictures go through AvatarPictureRenderManager, directly
 * or by way of UserView.
 */
#include "game/player/portraits/views/SelfViews.h"
#include "engine/core/Random.h"
#include "engine/motion/Tween.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/player/portraits/avatars/AvatarPictureRenderManager.h"
#include "game/player/portraits/countries/FlagLoader.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/Entrances.h"

namespace kivo {

KIVO_COMPONENT(SetSelfUserView)
KIVO_COMPONENT(ShowSelfAvatarImage)
KIVO_COMPONENT(UserInfoUI)
KIVO_COMPONENT(UserCoinsText)

void SetSelfUserView::Describe(Fields& f) {
    f("_userView", _userView)
        .Required()("_enableWhenHasPic", _enableWhenHasPic)("_enableWhenHasNoPic", _enableWhenHasNoPic);
    f("alsoSetIfNoPic", alsoSetIfNoPic)("applyOneFrameRenderingDelay", applyOneFrameRenderingDelay);
}

void SetSelfUserView::Inject(Container& c) {
    c(_userRepStorage);
}

void SetSelfUserView::Start() {
    _userRepStorage->OnUserDataChanged.Subscribe(this, &SetSelfUserView::Refresh);
    Refresh();
}

void SetSelfUserView::Refresh() {
    const auto user = _userRepStorage->UserRepData();
    // A missing user counts as one without a picture, so the two optional objects below are
    // switched opposite to each other in that case too.
    const bool hasPicture = user && UserRepExtensions::IsUsingPictureUrl(user);
    // Without alsoSetIfNoPic the view keeps what its template shows until there is a real picture.
    // A null user may get through here, but UserView::Set returns on null. The last argument is
    // false so that the picture is drawn again even when its URL is the same.
    if (hasPicture || alsoSetIfNoPic)
        _userView->Set(user, applyOneFrameRenderingDelay, false);
    if (_enableWhenHasPic)
        _enableWhenHasPic->SetActive(hasPicture);
    if (_enableWhenHasNoPic)
        _enableWhenHasNoPic->SetActive(!hasPicture);
}

// --- the bare picture

void ShowSelfAvatarImage::Describe(Fields& f) {
    f("RawImage", rawImage)("Image", image);
}

void ShowSelfAvatarImage::Inject(Container& c) {
    c(userRepresentation, avatarPictureDisplay);
}

void ShowSelfAvatarImage::OnEnable() {
    // Bound to being enabled, not to Start: a disabled view does no picture work when the record
    // changes. OnDisable removes exactly this pair of object and method.
    userRepresentation->OnUserRepChanged.Subscribe(this, &ShowSelfAvatarImage::GenerateImage);
}

void ShowSelfAvatarImage::OnDisable() {
    userRepresentation->OnUserRepChanged.Unsubscribe(this, &ShowSelfAvatarImage::GenerateImage);
}

void ShowSelfAvatarImage::GenerateImage() {
    // Both targets are tried, since a template may have a RawImage or an Image; neither field is
    // marked as required.
    avatarPictureDisplay->SetAvatarImage(rawImage, userRepresentation->UserRepData());
    avatarPictureDisplay->SetAvatarImage(image, userRepresentation->UserRepData());
}

// --- the top bar

void UserInfoUI::Describe(Fields& f) {
    f("userName", userName).Required()("level", level)("profilePicture", profilePicture)("userFlag", userFlag);
    f("profileButton", profileButton)("ShowUserProfileDialog", &UserInfoUI::ShowUserProfileDialog);
}

void UserInfoUI::Inject(Container& c) {
    c(userRepresentation, avatarPictureDisplay, flagLoader, entrances);
}

void UserInfoUI::Awake() {
    const auto refresh = [this] { SetUserInfo(userRepresentation->UserRepData()); };
    userRepresentation->OnUserRepChanged.Subscribe(this, refresh);
    userRepresentation->OnUserDataChanged.Subscribe(this, refresh);
    // A change of stats goes to ChangeUserData alone, which rewrites the level; name, picture and
    // flag are not set again for it.
    userRepresentation->OnUserStatsChanged.Subscribe(this,
                                                     [this] { ChangeUserData(userRepresentation->UserRepData()); });
    refresh();
    if (profileButton)
        profileButton->OnClick(this, &UserInfoUI::ShowUserProfileDialog);
}

void UserInfoUI::SetUserInfo(const Shared<DataMainServer::UserRep>& userDataRep) {
    // Without a record the bar keeps its present contents, and userId keeps its value.
    if (!userDataRep)
        return;
    // Kept for the tap: ShowUserProfileDialog opens the profile by this id and does nothing while
    // it is empty.
    userId = userDataRep->UserId;
    // Players choose their names, so markup in one has to appear as plain characters.
    userName->SetRichText(false);
    userName->SetText(userDataRep->Name.empty() ? "?" : UserRepExtensions::GetLocalizationFixedName(userDataRep));
    avatarPictureDisplay->SetAvatarImage(profilePicture, userDataRep);
    if (userFlag)
        userFlag->SetSprite(flagLoader->GetFlag(userDataRep->CountryCode));
    ChangeUserData(userDataRep);
}

void UserInfoUI::ChangeUserData(const Shared<DataMainServer::UserRep>& userDataRep) {
    // Checks the record itself because the stats event comes here without passing through
    // SetUserInfo.
    if (level && userDataRep)
        level->SetText(std::to_string(userDataRep->Level));
}

void UserInfoUI::ShowUserProfileDialog() {
    // Reporting and blocking are switched off because the profile is the player's own.
    if (!userId.empty())
        entrances->Profile(userId, {.canReport = false, .canBlock = false});
}

// --- coins

void UserCoinsText::Describe(Fields& f) {
    // The base class describes its own fields first; without this call, and the one in Inject, its
    // part would not be set up.
    EarningTarget::Describe(f);
    f("coinImage", coinImage);
}

void UserCoinsText::Inject(Container& c) {
    EarningTarget::Inject(c);
    c(_earningKinds, _earningSounds, userRepresentation);
}

void UserCoinsText::Awake() {
    userRepresentation->OnUserRepChanged.Subscribe(this, &UserCoinsText::Refresh);
    userRepresentation->OnUserStatsChanged.Subscribe(this, &UserCoinsText::Refresh);
    Refresh();
    AnimateCoinsImage();
}

void UserCoinsText::Refresh() {
    // While there is no user the amount shown stays as it is, instead of dropping to 0.
    if (const auto user = userRepresentation->UserRepData())
        SetCurrency(user->Coins);
}

// Runs without end by starting itself again from OnComplete: a random wait of 10 to 20 seconds, a
// full turn of 360 degrees in 3 seconds, then a new wait. The wait is drawn anew for each round.
// With no coinImage the chain never begins.
void UserCoinsText::AnimateCoinsImage() {
    if (coinImage)
        Tween::Sequence()
            .Interval(static_cast<float>(Random::Shared().Range(10, 20)))
            .Append(Tween::RotateBy(&coinImage->GetTransform(), {0, 0, 360}, 3))
            .OnComplete(this, &UserCoinsText::AnimateCoinsImage);
}

void UserCoinsText::OnAnimationStart(bool playSounds) {
    if (playSounds)
        _earningSounds->AudioCoinSpawn()->Play();
}

void UserCoinsText::OnTargetScaled(bool playSounds) {
    if (playSounds)
        _earningSounds->AudioCoinHitBar()->Play();
}

}
