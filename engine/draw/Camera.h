#pragma once
#include "engine/core/SceneObject.h"
#include "engine/draw/DrawList.h"

#include <optional>

namespace kivo {

KIVO_ENUM(ClearMode, SolidColor, DepthOnly, Nothing)
KIVO_ENUM(OpaqueSorting, Default, FrontToBack,
          NoDistanceSort) // the order of opaque things, where their own leaves it open

struct Ray {
    Vec3 origin{0, 0, 0}, direction{0, 0, 1};
    Vec3 At(float distance) const { return origin + direction * distance; }
};

// Looks along its forward axis. Cameras draw in the order of their depth, each the layers of its mask.
// Screen points are pixels from the lower left corner; z is the distance before the camera.
class Camera : public Component {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;

    static Ref<Camera> Main(); // the first enabled one tagged "MainCamera"
    static const std::vector<Ref<Camera>>& All();

    bool orthographic = false;
    float fieldOfView = 60, orthographicSize = 5, nearPlane = 0.1f, farPlane = 1000, depth = 0;
    ClearMode clear = ClearMode::SolidColor;
    Color background{0, 0, 0, 1};
    std::vector<std::string> layers; // empty: all
    std::shared_ptr<Texture> target; // none: the window
    std::optional<Rect> viewport;    // the part of it that is filled, in pixels; none: all
    std::optional<Mat4> projection;  // in place of the one that follows from the fields above
    OpaqueSorting opaqueSorting = OpaqueSorting::Default;
    std::shared_ptr<Material> effect; // draws the finished picture once more, through its shader

    bool Sees(const std::string& layer) const;
    float Aspect() const;
    Rect PixelRect() const;
    Mat4 ViewMatrix() const;
    Mat4 ProjectionMatrix() const;
    View MakeView() const;

    Vec3 WorldToScreen(Vec3 world) const;
    Vec3 ScreenToWorld(Vec3 screen) const;
    Vec3 WorldToViewport(Vec3 world) const; // 0..1
    Ray ScreenToRay(Vec2 screen) const;
    void RenderNow();                   // into its target, outside of the frame
    void MakePictures();                // of all that it would show now, so that nothing waits for them later
    int Order() const { return order; } // of enabling: decides between cameras of equal depth

private:
    int order = 0;
};

}
