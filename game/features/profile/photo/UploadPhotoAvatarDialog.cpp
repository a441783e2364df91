/*
 * Leads the player from choosing a photo through cropping to the finished picture, and has a
 * second component that advertises this. Camera and gallery both deliver to StartCropping;
 * AcceptCrop checks the price, scales the cut and hands it to Upload. The user data and the
 * payment change after the server reports success, not when the crop is accepted. The result is
 * then shown until Finalize closes the dialog. The advert notes when it was shown and queues the
 * upload dialog if the player continues.
 */
#include "game/features/profile/photo/UploadPhotoAvatarDialog.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Pictures.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/features/profile/ProfilePrices.h"
#include "game/features/profile/photo/ImageCropper.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/LastShown.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/device/system/KivoCamera.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/ui/dialogs/DialogSimple.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/UserService.h"

namespace kivo {

KIVO_COMPONENT(UploadPhotoAvatarDialog)
KIVO_COMPONENT(UploadPhotoAvatarPromoDialog)

constexpr float photoFadeTime = 0.25f;
// The side is in pixels, and the picture sent is always a square of it; the quality goes to the
// JPEG encoder.
constexpr int uploadedSide = 256, uploadedQuality = 65;

void UploadPhotoAvatarDialog::Describe(Fields& f) {
    using Self = UploadPhotoAvatarDialog;
    f("mainContent", _mainContentFade)("croppingContent", _croppingContentFade)("finalizeContent", _finalizeFade);
    f("loading", _loading)("arrows", _interactionSuggestionArrowsFade)("imageCropper", _imageCropper);
    f("preview", _previewRawImage)("chargesRoot", _chargesRoot)("chargesText", _chargesText);
    f("makePhotoText", _makePhotoText)("photoCameraImage", _photoCameraImage);
    f("infoInsteadOfCameraImage", _infoInsteadOfCameraImage);
    f("TakePicture", &Self::TakePicture)("PickPicture", &Self::PickPicture)("AcceptCrop", &Self::AcceptCrop);
    f("Finalize", &Self::Finalize);
}

void UploadPhotoAvatarDialog::Inject(Container& c) {
    container = &c;
    c(_dialog);
}

void UploadPhotoAvatarDialog::Start() {
    if (Device::Current().platform == Platform::Android) { // whose picker offers the camera itself
        _makePhotoText->SetBestFit(true, 22, 50);
        _makePhotoText->SetFontSize(50);
        _makePhotoText->SetText(LocText::UPLOAD_PHOTO_DIALOG_OPEN_GALLERY());
        _photoCameraImage->SetActive(false);
        _infoInsteadOfCameraImage->SetActive(true);
    }
    // Read once, so the price shown, the one checked in AcceptCrop and the one paid after the
    // upload are the same number. At 0 the price display is hidden.
    _cost = ProfilePrices::OfPhoto();
    _chargesRoot->SetActive(_cost > 0);
    _chargesText->SetText(std::to_string(_cost));
    // The menu button may be absent; then the fade keeps its usual target.
    if (auto* menuButton = container->TryGet<RectTransform>("MenuPhotoAvatarBtn"))
        GetComponent<DialogFadeTo>()->SetFadeOutTransform(menuButton);
    _imageCropper->OnImageDragged.Subscribe(this, [this] {
        const Crop& crop = _imageCropper->Placement();
        // The arrows have done their work once the photo is moved by more than a tenth of the
        // possible way: with a largest offset of (50, 0), beyond 5. Where nothing can move, both
        // sides are 0 and the condition is false.
        if (glm::length(crop.Offset()) > 0.1f * glm::length(crop.MaxOffset()))
            _interactionSuggestionArrowsFade->FadeOut(photoFadeTime);
    });
}

void UploadPhotoAvatarDialog::TakePicture() {
    KivoCamera::TakePictureWithCamera({this, &UploadPhotoAvatarDialog::StartCropping});
}

void UploadPhotoAvatarDialog::PickPicture() {
    KivoCamera::PickFromGallery({this, &UploadPhotoAvatarDialog::StartCropping});
}

// The second content starts to fade in from the callback of the first fade-out, so they follow one
// another instead of overlapping.
void UploadPhotoAvatarDialog::Change(const Ref<FadeInOut>& from, const Ref<FadeInOut>& to) {
    from->FadeOut(photoFadeTime, {this, [to] { to->FadeIn(photoFadeTime); }});
}

void UploadPhotoAvatarDialog::StartCropping(const PixelImage& photo) {
    // An empty image leaves the dialog as it is, with the choice of source still open.
    if (photo.IsEmpty())
        return;
    _imageCropper->Show(photo);
    // Arrows make sense where the photo can be dragged by more than one layout unit. The offset
    // limit is known after Show, so that call must come first; the zero time sets the arrows
    // before the cropping content appears.
    if (glm::length(_imageCropper->Placement().MaxOffset()) > 1)
        _interactionSuggestionArrowsFade->FadeIn(0);
    else
        _interactionSuggestionArrowsFade->FadeOut(0);
    Change(_mainContentFade, _croppingContentFade);
}

void UploadPhotoAvatarDialog::AcceptCrop() {
    if (isUploading)
        return;
    // Checked before isUploading is set, so a player who can't pay returns to the first step and
    // may try again.
    if (!ProfilePrices::CanPay(*container, _cost))
        return Change(_croppingContentFade, _mainContentFade);
    // Never reset: success goes on to the finished picture and a refusal closes the dialog, so a
    // second press during the upload can't send or charge twice.
    isUploading = true;
    _loading->FadeIn(photoFadeTime);
    const PixelImage picture = Resize(_imageCropper->GetClippedImage(), uploadedSide, uploadedSide);
    // The preview shows the scaled picture before JPEG encoding, not the one stored by the server.
    _previewRawImage->SetTexture(Texture::FromImage(picture));
    Upload(picture);
}

// The answer counts also when the dialog is gone by then.
void UploadPhotoAvatarDialog::Upload(const PixelImage& picture) {
    using DataMainServer::User::SetPictureDataResult;
    const std::string jpeg = EncodeJpeg(picture, uploadedQuality);
    DataMainServer::User::SetPictureDataReq request;
    request.PictureDataJpg = wire::Bytes(jpeg.begin(), jpeg.end());
    request.Source = DataMainServer::User::PictureDataSource::CUSTOM;

    // Bound to the dialog, because it uses its fades. The other handlers below capture copies and
    // reach the services through the project scope, so they don't need this object.
    const Callback<> showResult(this, [this] {
        _loading->FadeOut(photoFadeTime);
        Change(_croppingContentFade, _finalizeFade);
    });
    // The notification appears in any case; closing depends on the dialog still being there.
    const auto refuse = [dialog = _dialog](const std::string& reason) {
        Banners::DisplayNotification(reason, InGameNotificationType::NEGATIVE);
        if (dialog)
            dialog->CloseDialog();
    };
    using Answer = DataMainServer::User::SetPictureDataRes;
    const auto pictureNow = []() -> std::string {
        return Scenes::Project().Get<UserRepStorage>()->UserRepData()->PictureURL;
    };
    // Does the lasting part of a success: the user switches to the new picture URL and the price
    // is paid. Any other result changes nothing, so a refused picture costs nothing. The cost is
    // copied, as the member may be gone by then.
    const auto take = [cost = _cost](const Answer& answer) {
        if (answer.Result != SetPictureDataResult::SUCCESS)
            return;
        LogUtil::Log("Saved profile pic successfully.");
        Scenes::Project().Get<UserRepStorage>()->SwitchToPictureUrl(answer.UserPictureURL);
        ProfilePrices::Pay(Scenes::Project(), cost, ProfilePrices::UploadsKey);
    };
    // Rebuilds an answer from the user data. The URL from before the request is kept in the
    // capture; if the present one is equal, there is no sign of a new picture and the result is
    // empty, otherwise the answer carries the present URL.
    const auto recall = [pictureNow, before = pictureNow()] {
        if (pictureNow() == before)
            return Shared<Answer>();
        Answer answer;
        answer.UserPictureURL = pictureNow();
        return Shared<Answer>(answer);
    };
    // Deals with what the player sees, while take deals with the data. A block gets its own
    // message with the end time, and every other result but success the general error.
    const auto completed = [showResult, refuse](const Answer& answer) {
        if (answer.Result == SetPictureDataResult::ADMIN_BLOCKED) {
            // Keeps the server's number within what a DateTime can hold before it is converted to
            // local time.
            const auto until = std::clamp<std::int64_t>(answer.BlockedUntilUTC, 0, DateTime::Max().Ticks());
            return refuse(
                Translator::T("NOTIFICATION_PICTURE_UPLOAD_BLOCKED", GameUtil::ToLocalTime(until, DateKind::Utc)));
        }
        answer.Result == SetPictureDataResult::SUCCESS ? showResult() : refuse(LocText::UNKNOWN_ERROR());
    };
    const auto failed = [refuse] {
        LogUtil::LogError("Failed to save profile pic.");
        refuse(LocText::UNKNOWN_ERROR());
    };
    auto* server = container->Get<MainServerConnection>();
    // The four handlers are told apart by position, so their order here matters.
    ProfilePrices::Sent(
        server->SendChange(server->UserService->SetPictureData(request), {take, recall, completed, failed}));
}

void UploadPhotoAvatarDialog::Finalize() {
    _dialog->CloseDialog();
    OnFinalizePhotoSelection.Raise();
}

// False for a player who already uses a picture URL. Otherwise true if no showing is noted yet or
// the delay is exceeded: with 168 hours, exactly 168 is still too early and 169 is enough.
bool UploadPhotoAvatarPromoDialog::ShouldShow(Container& container) {
    if (UserRepExtensions::IsUsingPictureUrl(container.Get<UserRepStorage>()->UserRepData()))
        return false;
    const std::optional<TimeSpan> elapsed = TimeSinceLastShown(Key);
    return !elapsed || elapsed->TotalHours() > FirebaseRemote::Int("ShowUploadPictureAdvertDelayHours", 168);
}

void UploadPhotoAvatarPromoDialog::Describe(Fields& f) {
    f("Continue", &UploadPhotoAvatarPromoDialog::Continue);
}

void UploadPhotoAvatarPromoDialog::Start() {
    // Writes the time under the key that ShouldShow reads. The delay thus runs from the showing,
    // whether or not the player continues.
    NoteAsShownNow(Key);
}

void UploadPhotoAvatarPromoDialog::Continue() {
    auto* dialog = container->Get<IDialog>();
    // A further press during the fade-out would otherwise insert the upload dialog a second time.
    if (dialog->CurrentState() == DialogState::FADING_OUT)
        return;
    // Put at the front of the queue before this dialog closes, so that it is already waiting when
    // the queue moves on.
    container->Get<StartSequence>()->InsertDialog(0, std::string(UploadPhotoAvatarDialog::resource));
    dialog->CloseDialog();
}

}
