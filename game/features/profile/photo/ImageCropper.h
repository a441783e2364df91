/*
 * Ties a photograph, its placement and the controls for it together: Show sets photo and crop,
 * input changes the crop, and GetClippedImage applies it to the photo.
 */
#pragma once
#include "engine/ui/Events.h"
#include "game/features/profile/photo/Crop.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class RawImage;
class Slider;

// The window behind which the player drags and zooms a photograph.
class ImageCropper : public KivoBehaviour, public DragHandler {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void OnDrag(PointerEvent& event) override;

    void Show(const PixelImage& newPhoto);
    PixelImage GetClippedImage() const { return crop.Cut(photo); }
    const Crop& Placement() const { return crop; }

    Event<> OnImageDragged;

private:
    void UpdateOriginalRt();

    Ref<RawImage> _originalImage;
    Ref<RectTransform> _clippingRT;
    Ref<Slider> _scaleScrollBar;
    // The photo as shown, perhaps shrunk; the crop is built from its dimensions, so the two must
    // be replaced together.
    PixelImage photo;
    Crop crop;
};

}
