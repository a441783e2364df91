/*
 * Declares the upload dialog and the advert for it. The upload dialog's steps are private and
 * reached from the layout through Describe, so other code has just the resource to open it by and
 * the event that reports the end. The advert is asked through the static ShouldShow before one is
 * created.
 */
#pragma once
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

class FadeInOut;
class ImageCropper;
class RawImage;
class Text;
struct PixelImage;

// A photograph in place of the drawn avatar: choose it, cut it, and see it once the server has it.
class UploadPhotoAvatarDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/UploadPhotoAvatarDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    // Raised by Finalize after it has told the dialog to close; a refused upload or an early
    // closing doesn't raise it.
    Event<> OnFinalizePhotoSelection;

private:
    void TakePicture();
    void PickPicture();
    void StartCropping(const PixelImage& photo);
    void AcceptCrop();
    void Upload(const PixelImage& picture);
    void Finalize();
    void Change(const Ref<FadeInOut>& from, const Ref<FadeInOut>& to);

    Container* container = nullptr;
    Ref<IDialog> _dialog;
    Ref<FadeInOut> _mainContentFade, _croppingContentFade, _finalizeFade, _loading, _interactionSuggestionArrowsFade;
    Ref<ImageCropper> _imageCropper;
    Ref<RawImage> _previewRawImage;
    Ref<SceneObject> _chargesRoot, _photoCameraImage, _infoInsteadOfCameraImage;
    Ref<Text> _chargesText, _makePhotoText;
    // Set in Start; 0 means that there is no charge to show.
    int _cost = 0;
    bool isUploading = false;
};

// Suggests a photograph, once a week to who has none.
class UploadPhotoAvatarPromoDialog : public KivoBehaviour {
public:
    // ShouldShow and Start must use the same key. Under a changed key no earlier showing is found,
    // so the advert would be due again at once for players without a picture.
    static constexpr char resource[] = "UI/UploadPhotoAsAvatarAdvertDialog", Key[] = "UploadPhotoAvatarPromoDialog_v2";
    static bool ShouldShow(Container& container);

    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Start() override;

private:
    void Continue();

    Container* container = nullptr;
};

}
