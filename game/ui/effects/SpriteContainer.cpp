/*
 * Looks for a sprite by its full name or by the part after its last slash; the first match in list
 * order wins, and no match gives null.
 */
#include "game/ui/effects/SpriteContainer.h"

namespace kivo {

KIVO_ASSET(SpriteContainer)

std::shared_ptr<Sprite> SpriteContainer::GetSprite(std::string_view name) const {
    for (const std::shared_ptr<Sprite>& sprite : sprites) {
        const std::string_view full = sprite->Name();
        // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole name is
        // compared.
        if (full == name || full.substr(full.rfind('/') + 1) == name)
            return sprite;
    }
    return nullptr;
}

}
