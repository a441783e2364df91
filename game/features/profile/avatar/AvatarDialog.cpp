/*
 * Lets the player put together a portrait from a face, glasses and a frame, or keep the photo he
 * has. Start fills the rows and loads the stored state. Each selection changes CurrentAvatar,
 * usePicture or _selectedFrameId, and ShowChoice then redraws the preview and moves the dots to
 * match. The stored record keeps the old choice meanwhile, so DidModifyAnything can compare the
 * two. Accept hands the choice to the avatar service, after a question if a photo would be lost.
 */
#include "game/features/profile/avatar/AvatarDialog.h"
#include "engine/core/Scenes.h"
#include "game/features/login/SaveYourProgressPromoDialog.h"
#include "game/features/profile/avatar/AvatarSelectionGroup.h"
#include "game/features/profile/photo/UploadPhotoAvatarDialog.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/items/CollectableList.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "game/player/portraits/avatars/AvatarDataParser.h"
#include "game/player/portraits/avatars/AvatarFrames.h"
#include "game/player/portraits/avatars/FacebookPictureUpdater.h"
#include "game/player/portraits/avatars/PlayerAvatarService.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/device/social/FacebookManager.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/UserService.h"

namespace kivo {

KIVO_COMPONENT(AvatarDialog)

void AvatarDialog::Describe(Fields& f) {
    f("avatarPreview", avatarPreview)("confirmButton", confirmButton)("facebookButton", _tryUseFacebookAvatarButton);
    f("pictureItemView", pictureItemView)("faces", faceSelectionGroup);
    f("glasses", glassesSelectionGroup)("frames", frameSelectionGroup)("frameHint", _frameTutorialFade);
    f("frameHintHand", _avatarFrameTutorialHand);
    f("Accept", &AvatarDialog::Accept)("ShowCancelDialog", &AvatarDialog::ShowCancelDialog);
    f("UseFbAvatarOrTryLoginFb", &AvatarDialog::UseFbAvatarOrTryLoginFb)("UploadPhoto", &AvatarDialog::UploadPhoto);
}

void AvatarDialog::Inject(Container& c) {
    container = &c;
    c(dialog, userRepresentation, avatarData, avatarDataParser);
}

void AvatarDialog::Start() {
    container->Get<KeyInputHandler>()->AddListener(10, this);
    // A change of the user data from elsewhere also runs Refresh, which replaces an unsaved face
    // or glasses with the stored ones.
    userRepresentation->OnUserDataChanged.Subscribe(this, &AvatarDialog::Refresh);
    _tryUseFacebookAvatarButton->SetActive(FirebaseRemote::Bool("EnableFbElements", true) &&
                                           container->Get<IFacebookManager>()->IsSupported());
    FillRows();
    // Must be set before Refresh, because ShowChoice puts this frame on the preview and Refresh
    // itself doesn't load it.
    _selectedFrameId = userRepresentation->UserRepData()->AvatarFrameId;
    frameSelectionGroup->FindElementOfTypeAndMoveDot(_selectedFrameId);
    Refresh();
    // Scrolling waits a frame, until the rows are filled and Refresh has placed the dots.
    RunNextFrame([this] {
        for (const auto& row : {faceSelectionGroup, glassesSelectionGroup, frameSelectionGroup})
            row->ScrollToDot();
    });
}

// Alternates women and men, starting with a woman. Women get the even turns and men the odd ones,
// and the map sorts by turn. For woman, woman, man, woman the turns are 0, 2, 1, 4, which gives
// the order 0, 2, 1, 3. If one kind runs out, the rest of the other follow in their own order.
std::vector<int> AvatarDialog::GetOrderedFaces(const std::vector<AvatarData::AvatarFace>& faces) {
    std::map<int, int> byTurn;
    int women = 0, men = 0;
    for (int index = 0; index < std::ssize(faces); ++index)
        byTurn[faces[index].gender == AvatarGender::Female ? 2 * women++ : 2 * men++ + 1] = index;
    std::vector<int> order;
    for (const auto& [turn, index] : byTurn)
        order.push_back(index);
    return order;
}

void AvatarDialog::FillRows() {
    for (const int index : GetOrderedFaces(avatarData->GetAllFaces()))
        faceSelectionGroup->Add(index, avatarData->GetFaceSprite(index));
    // The photo's tile has no face sprite. Choosing it goes back to the stored record, which also
    // drops unsaved glasses. Any other tile keeps the current glasses.
    faceSelectionGroup->OnElementSelected.Subscribe(this, [this](int index) {
        index == pictureItem ? Refresh()
                             : ChangeAvatar({avatarData->GetFaceSprite(index), CurrentAvatar.glassesSprite});
    });

    for (const auto& glasses : avatarData->GetAllGlasses())
        glassesSelectionGroup->Add(avatarData->GetGlassesIndex(glasses), glasses);
    // Choosing glasses keeps the face but leaves the photo, as ChangeAvatar clears usePicture.
    glassesSelectionGroup->OnElementSelected.Subscribe(this, [this](int index) {
        ChangeAvatar({CurrentAvatar.faceSprite, avatarData->GetGlassesSprite(index)});
    });

    const auto* frames = container->Get<ICollectableList>(CollectionIds::AvatarFrames);
    const auto* owned = container->Get<ICollectableManager>(CollectionIds::AvatarFrames);
    for (const AvatarFrames::Frame& frame : container->Get<AvatarFrames>()->All()) {
        // Frames the player hasn't unlocked aren't offered.
        if (!owned->IsUnlocked(frame.id))
            continue;
        const CollectablePtr item = frames->GetItemById(frame.id);
        frameSelectionGroup->Add(frame.id, item->Icon())
            ->GetComponent<AvatarFrameElementSelector>()
            ->SetCollectable(*item);
    }
    // A frame goes with a photo as well as with a drawn face, so usePicture stays as it is.
    frameSelectionGroup->OnElementSelected.Subscribe(this, [this](int id) {
        _selectedFrameId = id;
        frameSelectionGroup->FindElementOfTypeAndMoveDot(id);
        ShowChoice();
    });
}

// Takes face, glasses and photo from the stored record again. The chosen frame survives.
void AvatarDialog::Refresh() {
    const UserRepRef& user = userRepresentation->UserRepData();
    CurrentAvatar = avatarDataParser->AvatarOf(user->AvatarData, user->UserId);
    usePicture = UserRepExtensions::IsUsingPictureUrl(user);
    if (usePicture) {
        pictureItemView->Set(user);
        FetchDrawnAvatar();
    }
    ShowChoice();
}

// A record with a photograph may come without the face that lies behind it.
void AvatarDialog::FetchDrawnAvatar() {
    container->Get<MainServerConnection>()
        ->UserService->GetAvatarData(DataMainServer::User::GetAvatarDataReq())
        .SetTarget(this)
        .OnComplete([this](const DataMainServer::User::GetAvatarDataRes& answer) {
            // The answer goes into the stored record and not into CurrentAvatar, which picks it up
            // at the next Refresh.
            userRepresentation->UserRepData()->AvatarData = answer.AvatarData;
        })
        .OnFailed([] { LogUtil::LogError("Failed to get avatar data."); });
}

void AvatarDialog::ChangeAvatar(const Avatar& newAvatar) {
    CurrentAvatar = newAvatar;
    usePicture = false;
    ShowChoice();
}

void AvatarDialog::ShowChoice() {
    // A deep copy, because the lines below change the record. Without it, trying something on
    // would alter the player's stored data before he accepts.
    const UserRepRef preview = UserRepExtensions::DeepCopy(userRepresentation->UserRepData());
    preview->AvatarFrameId = _selectedFrameId;
    if (!usePicture) {
        preview->AvatarData = avatarDataParser->FullAvatarToString({}, CurrentAvatar);
        // With the picture's address left in, the copy would still count as one with a photo.
        preview->PictureURL = nullptr;
    }
    avatarPreview->Set(preview);
    const AvatarDataModel places = avatarDataParser->AvatarToModel(CurrentAvatar);
    // With a photo the dot goes to the photo's tile, and the glasses fall back to place 0.
    faceSelectionGroup->FindElementOfTypeAndMoveDot(usePicture ? pictureItem : places.Face);
    glassesSelectionGroup->FindElementOfTypeAndMoveDot(usePicture ? 0 : places.Glasses);
}

bool AvatarDialog::DidModifyAnything() const {
    const UserRepRef& user = userRepresentation->UserRepData();
    const std::optional<Avatar> stored = avatarDataParser->ParseAvatar(user->AvatarData);
    // Stored data that can't be parsed counts as changed, unless the photo is in use. With the
    // photo the drawn face doesn't matter, so it isn't compared.
    const bool avatarChanged = !usePicture && !(stored && CurrentAvatar.IsSameAs(*stored));
    return avatarChanged || usePicture != UserRepExtensions::IsUsingPictureUrl(user) ||
        _selectedFrameId != user->AvatarFrameId;
}

// Whoever only tries other glasses isn't thinking of his photo, and a new one costs charges.
void AvatarDialog::Accept() {
    // Saves at once if the photo stays, or if the record doesn't show a photo of the player's own
    // that could be lost. Otherwise only a yes leads on to Save.
    if (usePicture || !UserRepExtensions::ShowsOwnPhoto(userRepresentation->UserRepData()))
        return Save();
    container->Get<DialogManager>()->CreateDialog<ConfirmationDialog>()->Set(
        LocText::CONFIRM_QUIT_TEXT(), Translator::T("PHOTO_WILL_BE_REMOVED"), nullptr, LocText::NO_BUTTON(),
        {this, &AvatarDialog::Save}, LocText::YES_BUTTON());
}

void AvatarDialog::Save() {
    // Locked so that a second tap can't send the choice again. A failure unlocks it; success
    // closes the dialog.
    confirmButton->SetInteractable(false);
    auto* service = container->Get<PlayerAvatarService>();
    const Callback<> close(dialog.Get(), &IDialog::CloseDialog);
    // Keeps usePicture as it was when the request went out, since the player may pick something
    // else before the answer arrives.
    const Callback<> failed(this, [this, isPicture = usePicture] {
        if (isPicture)
            Banners::DisplayNotification(LocText::FAILED_TO_SET_PICTURE());
        confirmButton->SetInteractable(true);
    });
    // A photo that stays needs no new avatar, so only the frame is sent. Otherwise avatar and
    // frame go together in one call.
    if (usePicture)
        service->SetFrame(_selectedFrameId, close, failed);
    else
        service->SetAvatar(CurrentAvatar, close, failed, _selectedFrameId);
}

bool AvatarDialog::KeyDown(Key keycode) {
    // Escape counts only while this dialog is in front. With a confirmation on top, the key isn't
    // claimed here, and no second question opens.
    const bool isMine = keycode == Key::Escape && container->Get<DialogManager>()->ForemostDialog() == dialog;
    if (isMine)
        ShowCancelDialog();
    return isMine;
}

void AvatarDialog::ShowCancelDialog() {
    using ButtonColor = ConfirmationDialog::ButtonColor;
    // Nothing was changed, so there is nothing to ask about.
    if (!DidModifyAnything())
        return dialog->CloseDialog();
    container->Get<DialogManager>()->CreateDialog<ConfirmationDialog>()->Set(
        LocText::CANCEL_BUTTON(), LocText::CONFIRM_DISCARD_CHANGES(), nullptr, LocText::NO_BUTTON(),
        {dialog.Get(), &IDialog::CloseDialog}, LocText::YES_BUTTON(), true, {}, ButtonColor::RED, ButtonColor::GREEN);
}

// With a Facebook login the picture is updated and the dialog closes. Without one the login offer
// opens and this dialog stays beneath it.
void AvatarDialog::UseFbAvatarOrTryLoginFb() {
    if (container->Get<IFacebookManager>()->IsLoggedIn()) {
        container->Get<FacebookPictureUpdater>()->UpdateFacebookPicture();
        return dialog->CloseDialog();
    }
    container->Get<DialogManager>()->CreateDialog<SaveYourProgressPromoDialog>()->Set(true, true, false);
}

void AvatarDialog::UploadPhoto() {
    // Once a photo has been settled on in the upload dialog, this one closes too, and choices not
    // yet accepted are dropped.
    container->Get<DialogManager>()->CreateDialog<UploadPhotoAvatarDialog>()->OnFinalizePhotoSelection.Subscribe(
        dialog.Get(), &IDialog::CloseDialog);
}

// The hint appears after 0.75 seconds and starts to fade at 3.5, so it stands for 2.75 seconds.
// Both times are counted from this call.
void AvatarDialog::ShowAvatarFrameTutorial() {
    RunAfter(0.75f, [this] {
        _frameTutorialFade->FadeIn(0.25f);
        _avatarFrameTutorialHand->SetActive(true);
    });
    RunAfter(0.75f + 2.75f, [this] {
        _frameTutorialFade->FadeOut(0.25f);
        _avatarFrameTutorialHand->SetActive(false);
    });
}

}
