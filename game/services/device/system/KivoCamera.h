#pragma once
#include "engine/core/Callback.h"
#include "engine/draw/Texture.h"

namespace kivo {

// A picture from the device. The answer comes in a later frame: empty when the player gave up or the file is no
// picture. While the automatic tester runs nothing happens at all.
class KivoCamera {
public:
    using SuccessCallback = Callback<const PixelImage&>;

    static void TakePictureWithCamera(SuccessCallback onDone); // on Android this is the picker too
    static void PickFromGallery(SuccessCallback onDone);
    static PixelImage LoadImage(const std::string& path);
    static PixelImage FlipTextureHorizontally(const PixelImage& picture);
};

}
