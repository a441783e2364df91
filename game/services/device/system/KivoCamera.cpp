/*
 * Gets a picture from the phone's camera or gallery, decodes it and hands it to the caller's
 * callback; a helper mirrors pictures. Both ways of asking go through AskForPicture, which gives
 * the phone a load step: that step takes the chosen path, has LoadImage decode it and then
 * answers.
 */
#include "game/services/device/system/KivoCamera.h"

#include "engine/core/Templates.h"
#include "engine/draw/Pictures.h"
#include "engine/phone/Phone.h"
#include "game/foundation/configuration/MonkeyTester.h"
#include "game/foundation/helpers/StringExtensions.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

namespace {

void AskForPicture(bool withCamera, KivoCamera::SuccessCallback onDone) {
    const Device& device = Device::Current();
    // Here and in the editor the callback is never run, so a caller must not depend on an answer.
    if (MonkeyTester::MonkeyTesterActive)
        return LogUtil::Log("Not {0} a picture becuase MonkeyTester is active.", withCamera ? "taking" : "picking");
    if (device.isEditor)
        return LogUtil::Log("The editor's file dialog would be used.");
    const auto load = [onDone](const std::string& path) {
        // A blank path means that nothing was chosen, and the caller gets an empty picture.
        if (Trimmed(path).empty())
            return onDone({});
        LogUtil::Log("Loading camera image at: {0}", path);
        if (const PixelImage picture = KivoCamera::LoadImage(path); picture.width > 0)
            onDone(picture);
    };
    if (device.platform == Platform::Android)
        LogUtil::Log("Using AndroidPhotoPicker.PickFromGallery because we are on Android.");
    if (withCamera && device.platform != Platform::Android)
        Phone::Current().pictures.TakePicture(load);
    else
        Phone::Current().pictures.PickFromGallery(load);
}

}

void KivoCamera::TakePictureWithCamera(SuccessCallback onDone) {
    AskForPicture(true, std::move(onDone));
}

void KivoCamera::PickFromGallery(SuccessCallback onDone) {
    AskForPicture(false, std::move(onDone));
}

PixelImage KivoCamera::LoadImage(const std::string& path) {
    // Reading and decoding may throw. The exception is logged and becomes an empty picture, so
    // callers check the width instead of catching.
    try {
        PixelImage picture = path.empty() ? PixelImage() : DecodePicture(Content::ReadText(path));
        if (!path.empty() && picture.width <= 0)
            LogUtil::LogError("{0} is no picture that can be shown", path);
        return picture;
    } catch (const std::exception& problem) {
        LogUtil::LogException(problem, "Exception occured while loading image at: " + path);
        return {};
    }
}

PixelImage KivoCamera::FlipTextureHorizontally(const PixelImage& picture) {
    PixelImage mirrored = picture;
    const std::ptrdiff_t width = picture.width;
    // A pixel takes 4 elements. With width 3, the pixel at x 0 in row 1 goes from element 12 to 4
    // * (3 + 3 - 1 - 0) = 20, and the middle one keeps its place.
    for (std::ptrdiff_t y = 0; y < picture.height; ++y)
        for (std::ptrdiff_t x = 0; x < width; ++x)
            std::copy_n(picture.pixels.begin() + 4 * (y * width + x), 4,
                        mirrored.pixels.begin() + 4 * (y * width + width - 1 - x));
    return mirrored;
}

}
