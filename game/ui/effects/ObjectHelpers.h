#pragma once
#include "engine/core/Templates.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Events.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Pictures found by their names.
class SpriteContainer : public Asset {
public:
    void Describe(Fields& f) override { f("sprites", sprites); }
    std::shared_ptr<Sprite> GetSprite(std::string_view name) const; // with or without its folder

private:
    std::vector<std::shared_ptr<Sprite>> sprites;
};

// What is touched comes before its neighbours.
class SetAsLastSiblingAfterTouch : public KivoBehaviour, public PointerDownHandler {
public:
    void OnPointerDown(PointerEvent&) override { GetTransform().SetAsLastSibling(); }
};

// Holds a rectangle on its canvas where a camera sees a thing of the 3D world.
class SetScreenSpacePositionToRectTransform : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("cameraTarget", cameraTarget)("ObjectToTrack", ObjectToTrack); }
    void Start() override { Follow(); }
    void LateUpdate() override { Follow(); }

private:
    void Follow();
    Ref<Camera> cameraTarget;
    Ref<Transform> ObjectToTrack;
};

// Switches a group off that turned out to be empty.
class DisableIfHasNoActiveChildren : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_checkAfterFrames", _checkAfterFrames); }
    void Start() override;

private:
    int _checkAfterFrames = 1;
};

}
