/*
 * Puts a photograph behind a window and passes slider and drag input to a Crop, which holds the
 * actual placement. After each change UpdateOriginalRt copies size and offset from the Crop to the
 * image in the layout, so the picture on screen follows the Crop and never the other way round.
 * Show starts a new placement for each photo.
 */
#include "game/features/profile/photo/ImageCropper.h"
#include "engine/draw/Pictures.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(ImageCropper)

void ImageCropper::Describe(Fields& f) {
    f("originalImage", _originalImage)("window", _clippingRT)("zoom", _scaleScrollBar);
}

void ImageCropper::Awake() {
    _scaleScrollBar->OnChanged(this, [this](float part) {
        crop.Zoom(part);
        UpdateOriginalRt();
    });
}

void ImageCropper::Show(const PixelImage& newPhoto) {
    constexpr float longestSide = 2048; // what every graphics card takes
    const float shrink = longestSide / std::max(newPhoto.width, newPhoto.height);
    // A photo of 4096 by 3072 gives 0.5 and becomes 2048 by 1536. The lower bound of 1 keeps the
    // short side of a very narrow photo from being truncated to 0. Smaller photos are not
    // enlarged.
    photo = shrink >= 1
        ? newPhoto
        : Resize(newPhoto, std::max<int>(1, newPhoto.width * shrink), std::max<int>(1, newPhoto.height * shrink));
    crop = Crop({photo.width, photo.height}, {_clippingRT->GetRect().Width(), _clippingRT->GetRect().Height()});
    _originalImage->SetTexture(Texture::FromImage(photo));
    // The new Crop already has its smallest scale, which is slider position 0, so the zoom handler
    // needn't run.
    _scaleScrollBar->SetValueWithoutEvent(0);
    UpdateOriginalRt();
}

void ImageCropper::OnDrag(PointerEvent& event) {
    const auto inWindow = [this](Vec2 screen) {
        return RectTransformUtils::ScreenPointToLocalPointInRectangle(*_clippingRT, screen);
    };
    // Both ends of the movement are converted to the window's coordinates, because the Crop counts
    // in layout lengths and the event in screen positions.
    crop.Move(inWindow(event.position) - inWindow(event.position - event.delta));
    UpdateOriginalRt();
    OnImageDragged.Raise();
}

void ImageCropper::UpdateOriginalRt() {
    _originalImage->GetRect().SetSize(crop.Size());
    _originalImage->GetRect().SetAnchoredPosition(crop.Offset());
}

}
