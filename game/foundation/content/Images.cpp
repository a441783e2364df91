/*
 * Turns downloaded bytes into textures and sprites, at once or by way of another thread, and tests
 * whether a rectangle has a corner on the screen.
 */
#include "game/foundation/content/Images.h"
#include "engine/core/Repeatable.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"

#include <future>

namespace kivo {

std::shared_ptr<Texture> ByteArrayExtensions::ToTexture2d(const ContentBytes& bytes) {
    if (!bytes)
        return nullptr;
    if (auto texture = Texture::FromFileBytes(*bytes))
        return texture;
    constexpr int side = 2;
    return Texture::FromImage({side, side, std::vector<std::uint8_t>(side * side * 4, 0)});
}

Routine ByteArrayExtensions::Unpack(ContentBytes bytes, Callback<const std::shared_ptr<Sprite>&> onUnpacked) {
    // The thread holds its own share of the bytes, so they live until it is done.
    std::future<PixelImage> picture =
        std::async(std::launch::async, [bytes] { return bytes ? DecodePicture(*bytes) : PixelImage(); });
    const auto isUnpacked = [&] { return picture.wait_for(std::chrono::seconds(0)) == std::future_status::ready; };
    // Asking with a wait of zero keeps the frames running; get() alone would block until the
    // picture is decoded.
    co_await Until([&] { return Repeatable::IsDone(isUnpacked); });
    onUnpacked(Sprite::FromImage(picture.get()));
}

bool RendererExtensions::IsVisibleFrom(const RectTransform& rect, const Camera* camera) {
    for (const Vec3& corner : rect.WorldCorners()) {
        const Vec2 at = ScreenSpace::FromWorld(camera, corner);
        // The far edges are outside: on a screen 1920 wide, x = 1919.5 counts and x = 1920 does
        // not.
        if (at.x >= 0 && at.x < static_cast<float>(Screen::Width()) && at.y >= 0 &&
            at.y < static_cast<float>(Screen::Height()))
            return true;
    }
    return false;
}

}
