/*
 * Lists the enabled cameras and turns a camera's transform and fields into matrices, a View, and
 * conversions between world and screen points. PixelRect settles which pixels are filled, Aspect
 * follows from it, and the projection from that. The conversions build on these, so a change to
 * one of them reaches them all. Drawing is left to the Renderer.
 */
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"

namespace kivo {

KIVO_COMPONENT(Camera)

static std::vector<Ref<Camera>>& Enabled() {
    static std::vector<Ref<Camera>> all;
    return all;
}

void Camera::Describe(Fields& f) {
    f("orthographic", orthographic)("fieldOfView", fieldOfView)("orthographicSize", orthographicSize)(
        "nearPlane", nearPlane)("farPlane", farPlane)("depth", depth)("clear", clear)("background", background)(
        "layers", layers)("effect", effect);
}

void Camera::OnEnable() {
    static int enabledSoFar = 0;
    // The count only grows, so a camera that is enabled again gets a higher order and also goes to
    // the end of the list that Main searches.
    order = ++enabledSoFar;
    Enabled().push_back(this);
}
void Camera::OnDisable() {
    std::erase_if(Enabled(), [this](const Ref<Camera>& camera) { return camera.Raw() == this; });
}

Ref<Camera> Camera::Main() {
    for (const Ref<Camera>& camera : Enabled())
        if (camera && camera->Owner().Tag() == "MainCamera")
            return camera;
    return {};
}
const std::vector<Ref<Camera>>& Camera::All() {
    return Enabled();
}

bool Camera::Sees(const std::string& layer) const {
    return layers.empty() || std::find(layers.begin(), layers.end(), layer) != layers.end();
}

Rect Camera::PixelRect() const {
    // The viewport wins over the target's size, and the target over the window.
    if (viewport)
        return *viewport;
    return {{0, 0}, target ? Vec2(target->Width(), target->Height()) : Vec2(Screen::Width(), Screen::Height())};
}
float Camera::Aspect() const {
    const Vec2 size = PixelRect().size;
    // A picture without width or height counts as square, so that the projection never divides by
    // zero.
    return size.x > 0 && size.y > 0 ? size.x / size.y : 1;
}

Mat4 Camera::ViewMatrix() const {
    const Transform& at = GetTransform();
    // The transform's scale is left out, so a scaled camera does not stretch what it sees.
    return glm::inverse(glm::translate(Mat4(1), at.Position()) * glm::mat4_cast(at.Rotation()));
}

Mat4 Camera::ProjectionMatrix() const {
    if (projection)
        return *projection;
    if (!orthographic)
        return glm::perspectiveLH_NO(glm::radians(fieldOfView), Aspect(), nearPlane, farPlane);
    // The size is half the height: 5 shows 10 units from bottom to top, and 20 across at an aspect
    // of 2.
    const float high = orthographicSize, wide = high * Aspect();
    return glm::orthoLH_NO(-wide, wide, -high, high, nearPlane, farPlane);
}

View Camera::MakeView() const {
    const Transform& at = GetTransform();
    const Quat turn = at.Rotation();
    View view;
    view.viewProjection = ProjectionMatrix() * ViewMatrix();
    view.eye = at.Position();
    view.forward = turn * Vec3(0, 0, 1);
    view.right = turn * Vec3(1, 0, 0);
    view.up = turn * Vec3(0, 1, 0);
    view.corner = PixelRect().min;
    view.pixels = PixelRect().size;
    return view;
}

Vec3 Camera::WorldToViewport(Vec3 world) const {
    const Vec4 seen = ViewMatrix() * Vec4(world, 1);
    const Vec4 clip = ProjectionMatrix() * seen;
    // A point level with the eye has a w near zero in perspective; the tiny substitute keeps the
    // division finite.
    const float w = std::abs(clip.w) > 1e-9f ? clip.w : 1e-9f;
    // The depth comes from view space, not from clip space, so it is in world units and negative
    // behind the camera.
    return {clip.x / w * 0.5f + 0.5f, clip.y / w * 0.5f + 0.5f, seen.z};
}
Vec3 Camera::WorldToScreen(Vec3 world) const {
    const Rect pixels = PixelRect();
    return WorldToViewport(world) * Vec3(pixels.size, 1) + Vec3(pixels.min, 0);
}

Vec3 Camera::ScreenToWorld(Vec3 screen) const {
    const Mat4 projection = ProjectionMatrix();
    const Rect pixels = PixelRect();
    const Vec2 place = (Vec2(screen) - pixels.min) / pixels.size * 2.0f - 1.0f;
    const float spread = orthographic ? 1 : screen.z;
    // Undoes the projection by its two scale factors. At a field of view of 90 degrees the
    // vertical one is 1, so the upper edge at distance 10 lies 10 units above the axis. An
    // orthographic picture is equally wide at each distance, hence the spread of 1.
    const Vec3 seen(place.x / projection[0][0] * spread, place.y / projection[1][1] * spread, screen.z);
    const Transform& at = GetTransform();
    return at.Position() + at.Rotation() * seen;
}

Ray Camera::ScreenToRay(Vec2 screen) const {
    const Vec3 start = ScreenToWorld(Vec3(screen, nearPlane));
    return {start, glm::normalize(ScreenToWorld(Vec3(screen, nearPlane + 1)) - start)};
}

void Camera::MakePictures() {
    if (Renderer::Exists())
        Renderer::Current().MakePictures(*this);
}

void Camera::RenderNow() {
    if (Renderer::Exists() && Renderer::Current().IsLookedAt())
        Renderer::Current().DrawCamera(*this);
}

}
