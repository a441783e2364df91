/*
 * Keeps the list of enabled canvases, fits the outermost ones to the window or their camera, and
 * converts between window points and rectangles. UpdateAll settles for each canvas whether it is
 * drawn on its own, then its size, and rebuilds the layouts last, on the new sizes. A canvas below
 * another takes mode, camera, scale and pixel area from Root(). Whatever changes which canvas
 * draws what raises `structure`, by which the collected contents know that they are out of date.
 */
#include "engine/ui/Canvas.h"
#include "engine/core/World.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/CanvasContents.h"
#include "engine/ui/Layout.h"

namespace kivo {

KIVO_COMPONENT(Canvas)
KIVO_COMPONENT(CanvasGroup)
KIVO_COMPONENT(RectMask)
KIVO_COMPONENT(Mask)

void Canvas::ContentsDeleter::operator()(Contents* contents) const {
    // The header only declares Contents, so the deletion has to stand where the type is complete.
    delete contents;
}

void Canvas::Describe(Fields& f) {
    f("mode", mode)("camera", camera)("planeDistance", planeDistance)("overrideSorting", overrideSorting);
    f("sortingOrder", sortingOrder)("referenceSize", referenceSize)("match", match)("interactive", interactive);
}

void Canvas::OnEnable() {
    all.push_back(this);
    ++structure;
    UpdateStanding();
    UpdateSize();
    Layout::Mark(GetRect()); // also makes sure that layouts run at all in this World
}

void Canvas::OnDisable() {
    std::erase(all, this);
    ++structure;
    if (std::exchange(joined, false))
        Leave();
    for (Canvas* other : all)
        other->UpdateStanding(); // those below may stand alone now
}

static Canvas* EnabledAbove(const Canvas& canvas) {
    // Disabled canvases are passed over, so one further up may be found. The search begins at the
    // parent and never finds the canvas itself.
    for (const Transform* above = canvas.GetTransform().Parent(); above; above = above->Parent())
        if (const Ref<Canvas> found = above->GetComponent<Canvas>(); found && found->IsActiveAndEnabled())
            return found.Raw();
    return nullptr;
}

// Overriding the sorting doesn't make a root: such a canvas still follows the mode and scale of
// the outermost one.
Canvas& Canvas::Root() const {
    Canvas* root = const_cast<Canvas*>(this);
    while (Canvas* above = EnabledAbove(*root))
        root = above;
    return *root;
}

void Canvas::UpdateStanding() {
    const bool alone = overrideSorting || !EnabledAbove(*this);
    // Going on only when the answer differs keeps Join and Leave strictly in turn.
    if (std::exchange(joined, alone) == alone)
        return;
    ++structure;
    if (alone)
        Join(Owner(), Role::Canvas);
    else
        Leave();
}

bool Canvas::IsOverlay() const {
    const Canvas& root = Root();
    return root.mode == CanvasMode::Overlay || (root.mode == CanvasMode::Camera && !root.camera);
}

Ref<Camera> Canvas::EventCamera() const {
    if (IsOverlay())
        return nullptr;
    const Canvas& root = Root();
    return root.camera ? root.camera : Camera::Main();
}

float Canvas::ScaleFactor() const {
    return Root().scaleFactor;
}
Rect Canvas::PixelRect() const {
    return Root().pixelRect;
}

bool Canvas::IsSeenBy(const Camera* viewer) const {
    const Canvas& root = Root();
    // Overlays are drawn in the pass that has no viewer, the others only for a camera.
    if (IsOverlay())
        return !viewer;
    return viewer && (root.mode == CanvasMode::World ? viewer->Sees(DrawLayer()) : root.camera == viewer);
}

// Only differences are written: a canvas at rest moves nothing below it.
static void Place(RectTransform& rect, Vec2 size, Vec3 position, const Quat& rotation, float scale) {
    // Pivot and anchors come first: the size delta is the size itself only while both anchors
    // coincide, and the position set at the end is that of the pivot.
    if (rect.Pivot() != Vec2(0.5f))
        rect.SetPivot(Vec2(0.5f));
    if (rect.AnchorMin() != rect.AnchorMax())
        rect.SetAnchors(Vec2(0.5f), Vec2(0.5f));
    rect.SetSizeDelta(size);
    const float above = rect.Parent() ? rect.Parent()->LossyScale().y : 1;
    // Divides out the scale of the parents: for 1 in the world below a parent scaled by 2, the
    // local scale is 0.5. A parent scaled to 0 can't be divided out.
    rect.SetLocalScale(Vec3(above == 0 ? scale : scale / above));
    if (rect.Rotation() != rotation)
        rect.SetRotation(rotation);
    if (const Vec3 off = rect.Position() - position; glm::dot(off, off) > 1e-8f)
        rect.SetPosition(position);
}

void Canvas::UpdateSize() {
    if (EnabledAbove(*this))
        return;
    const bool overlay = IsOverlay();
    const Rect window{{0, 0}, {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())}};
    const Ref<Camera> eye = EventCamera();
    pixelRect = eye ? eye->PixelRect() : window;
    if (mode == CanvasMode::World) {
        // A world canvas keeps the rectangle it was given.
        scaleFactor = 1;
        return;
    }
    // At least one pixel, as a window of no size would break the logarithm and the divisions
    // below.
    const Vec2 pixels = glm::max(pixelRect.size, Vec2(1));
    const bool scaled = referenceSize.x > 0 && referenceSize.y > 0;
    // In logarithms, doubling and halving weigh the same: twice as wide and half as high gives (1,
    // -1), and a match of 0.5 leaves the scale at 1.
    const Vec2 ratio = scaled ? glm::log2(pixels / referenceSize) : Vec2(0);
    const float matched =
        match < 0 ? std::min(ratio.x, ratio.y) : ratio.x + (ratio.y - ratio.x) * std::min(match, 1.0f);
    constexpr float leastWidth = 0.75f; // of the reference: what keeps the height fits half a wide screen, too
    // The cap for narrow windows: 960x1080 with reference 1920x1080 and match 1 would get scale 1
    // and be 960 units wide. The cap gives 2/3, so 1440 units, three quarters of 1920.
    const float scale = std::exp2(std::min(matched, ratio.x - std::log2(leastWidth)));
    if (std::exchange(scaleFactor, scale) != scale)
        Sprite::SetStandardScale(scale);

    if (overlay)
        return Place(GetRect(), pixels / scale, Vec3(pixelRect.Center(), 0), Quat(1, 0, 0, 0), scale);
    // How much of the world the camera sees from bottom to top at the plane's distance: at 10
    // units and 60 degrees about 11.5. Divided by the pixels and multiplied by the scale, it is
    // the world size of a canvas unit.
    const float height = eye->orthographic ? 2 * eye->orthographicSize
                                           : 2 * planeDistance * std::tan(glm::radians(eye->fieldOfView) * 0.5f);
    const Transform& at = eye->GetTransform();
    Place(GetRect(), pixels / scale, at.Position() + at.Forward() * planeDistance, at.Rotation(),
          height / pixels.y * scale);
}

void Canvas::UpdateAll() {
    for (std::size_t i = 0; i < all.size(); ++i) {
        all[i]->UpdateStanding();
        all[i]->UpdateSize();
    }
    Layout::RebuildMarked();
}

// --- groups

void CanvasGroup::Describe(Fields& f) {
    f("alpha", alpha)("interactable", interactable)("blocksRaycasts", blocksRaycasts);
    f("ignoreParentGroups", ignoreParentGroups);
}

void CanvasGroup::SetInteractable(bool value) {
    if (std::exchange(interactable, value) != value)
        ++version;
}

bool CanvasGroup::IsInteractableAt(const SceneObject& object) {
    for (const SceneObject* above = &object; above; above = above->Parent())
        if (const auto group = above->GetComponent<CanvasGroup>(); group && group->IsActiveAndEnabled()) {
            // The group's own answer counts before it cuts off those above.
            if (!group->interactable)
                return false;
            if (group->ignoreParentGroups)
                return true;
        }
    return true;
}

// --- masks

void RectMask::Describe(Fields& f) {
    f("padding", padding);
}
Rect RectMask::ClipRect() const {
    const Rect& r = GetRect().GetRect();
    // A rectangle of 100x50 with a padding of 10, 5, 10, 5 leaves 80x40. Padding larger than the
    // rectangle leaves size zero, never a negative one.
    return {r.min + Vec2(padding.x, padding.y),
            glm::max(r.size - Vec2(padding.x + padding.z, padding.y + padding.w), Vec2(0))};
}
bool RectMask::IsHit(Vec2 screen, const Camera* camera) const {
    const auto local = ScreenSpace::ToLocal(GetRect(), screen, camera);
    return local && ClipRect().Contains(*local);
}

void Mask::Describe(Fields& f) {
    f("showGraphic", showGraphic);
}
bool Mask::IsHit(Vec2 screen, const Camera* camera) const {
    return ScreenSpace::Contains(GetRect(), screen, camera);
}

// --- points

Vec2 ScreenSpace::FromWorld(const Camera* camera, Vec3 world) {
    return Vec2(camera ? camera->WorldToScreen(world) : world);
}

Ray ScreenSpace::RayAt(const Camera* camera, Vec2 screen) {
    return camera ? camera->ScreenToRay(screen) : Ray{Vec3(screen, 0), Vec3(0, 0, 1)};
}

std::optional<Vec2> ScreenSpace::ToLocal(const RectTransform& rect, Vec2 screen, const Camera* camera) {
    const Mat4& world = rect.ToWorld();
    const Vec3 right(world[0]), up(world[1]), origin(world[3]);
    const Vec3 normal = glm::cross(right, up);
    const Ray ray = RayAt(camera, screen);
    const float slope = glm::dot(ray.direction, normal), area = glm::dot(normal, normal);
    // Nothing for a rectangle scaled to zero, or one seen along its edge. The slope is compared
    // with the normal's length, so the limit doesn't depend on the rectangle's scale.
    if (area < 1e-20f || std::abs(slope) < 1e-6f * std::sqrt(area))
        return {};
    const float distance = glm::dot(origin - ray.origin, normal) / slope;
    // Behind the camera there is nothing to hit. Without a camera, a rectangle at a negative z is
    // still reached.
    if (camera && distance < 0)
        return {};
    const Vec3 at = ray.At(distance) - origin;
    // Solves at = x * right + y * up, also for axes that are scaled or skewed. With right (2,0,0),
    // up (0,2,0) and at (6,2,0), the normal is (0,0,4), the area 16, and the result (48, 16) / 16
    // = (3, 1).
    return Vec2(glm::dot(glm::cross(at, up), normal), glm::dot(glm::cross(right, at), normal)) / area;
}

std::optional<Vec3> ScreenSpace::ToWorld(const RectTransform& rect, Vec2 screen, const Camera* camera) {
    const auto local = ToLocal(rect, screen, camera);
    return local ? std::optional(rect.TransformPoint(Vec3(*local, 0))) : std::nullopt;
}

bool ScreenSpace::Contains(const RectTransform& rect, Vec2 screen, const Camera* camera) {
    const auto local = ToLocal(rect, screen, camera);
    return local && rect.GetRect().Contains(*local);
}

}
