#pragma once
#include "engine/core/Callback.h"
#include "engine/draw/Texture.h"

namespace kivo {

// A picture from the device. The answer comes in a later frame: empty when the player gave up, and none at all for a
// file that is no picture or while the automatic tester runs.
class KivoCamera {
public:
    using SuccessCallback = Callback<const PixelImage&>;

    static void TakePictureWithCamera(SuccessCallback onDone); // on Android this is the picker too
    static void PickFromGallery(SuccessCallback onDone);
    static PixelImage LoadImage(const std::string& path);
    static PixelImage FlipTextureHorizontally(const PixelImage& picture);
};

}
