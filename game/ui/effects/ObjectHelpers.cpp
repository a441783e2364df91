/*
 * Finds sprites by name, keeps a rectangle over a tracked 3D object, and sets a group's active
 * state by its children.
 */
#include "game/ui/effects/ObjectHelpers.h"

namespace kivo {

KIVO_ASSET(SpriteContainer)
KIVO_COMPONENT(SetAsLastSiblingAfterTouch)
KIVO_COMPONENT(SetScreenSpacePositionToRectTransform)
KIVO_COMPONENT(DisableIfHasNoActiveChildren)

std::shared_ptr<Sprite> SpriteContainer::GetSprite(std::string_view name) const {
    for (const std::shared_ptr<Sprite>& sprite : sprites) {
        const std::string_view full = sprite->Name();
        // For "icons/coin" the part after the slash is "coin". Without a slash rfind gives npos,
        // and adding 1 wraps to 0, so the full name is compared again. The first match in the list
        // wins.
        if (full == name || full.substr(full.rfind('/') + 1) == name)
            return sprite;
    }
    return nullptr;
}

void SetScreenSpacePositionToRectTransform::Follow() {
    if (!cameraTarget || !ObjectToTrack)
        return;
    const Ref<Canvas> canvas = GetComponentInParent<Canvas>();
    const Ref<Camera> viewer = canvas ? canvas->EventCamera() : nullptr; // none for overlays
    const Vec2 screen(cameraTarget->WorldToScreen(ObjectToTrack->Position()));
    if (const auto place = ScreenSpace::ToWorld(GetRect(), screen, viewer.Get()))
        GetTransform().SetPosition(*place);
}

void DisableIfHasNoActiveChildren::Start() {
    // Checked once, after a delay that lets other components fill the group or switch its children
    // first.
    RunAfterFrames(_checkAfterFrames, [this] {
        const auto& children = GetTransform().Children();
        SetActive(std::any_of(children.begin(), children.end(),
                              [](const Ref<Transform>& child) { return child->Owner().IsActiveSelf(); }));
    });
}

}
