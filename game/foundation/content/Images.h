#pragma once
#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"
#include "game/foundation/content/WebContentLoader.h"

namespace kivo {

struct ByteArrayExtensions {
    // None for none; a small empty texture for what is no picture, or one too large to be unpacked.
    static std::shared_ptr<Texture> ToTexture2d(const ContentBytes& bytes);
    // The same for what may be large: another thread unpacks it. None for what is no picture.
    static Routine Unpack(ContentBytes bytes, Callback<const std::shared_ptr<Sprite>&> onUnpacked);
};

struct Texture2dExtensions {
    static std::shared_ptr<Sprite> ToSprite(const std::shared_ptr<Texture>& texture) {
        return Sprite::FromTexture(texture);
    }
};

struct RendererExtensions {
    static bool IsVisibleFrom(const RectTransform& rect, const Camera* camera); // one of its corners is on the screen
};

}
