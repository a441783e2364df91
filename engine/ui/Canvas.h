#pragma once
#include "engine/core/SceneObject.h"
#include "engine/draw/Camera.h"

#include <optional>

namespace kivo {

class Graphic;

KIVO_ENUM(CanvasMode, Overlay, Camera, World)

// A sheet that carries graphics. An overlay lies on the window, one unit of the world being a pixel from the lower left
// corner; a camera canvas fills the view of its camera; a world canvas stands where its transform says.
//
// Sizes below are canvas units: the reference size says how many of them the window is wide and high. Where it has
// another shape, `match` says which of the two holds: 0 the width, 1 the height, something between a compromise, and
// below zero the one that keeps all of the reference size in sight. Three quarters of its width always are.
// A canvas below another one belongs to it, unless it overrides the sorting: then it is drawn by its own order, also
// outside of the masks above it.
class Canvas : public Component, public Drawable {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;

    // Brings the sizes of all canvases and all layouts up to date at once. Every frame does it before drawing.
    static void UpdateAll();
    static const std::vector<Canvas*>& All() { return all; } // enabled ones

    // All may be changed at any time.
    CanvasMode mode = CanvasMode::Overlay;
    Ref<Camera> camera; // without one, a camera canvas is an overlay
    float planeDistance = 10;
    bool overrideSorting = false;
    int sortingOrder = 0;
    Vec2 referenceSize{1920, 1080}; // 0 0: a unit is a pixel
    float match = -1;
    bool interactive = true; // the pointer reaches what stands on it

    Canvas& Root() const;
    bool IsOverlay() const;
    Ref<Camera> EventCamera() const; // none for overlays
    float ScaleFactor() const;       // pixels a canvas unit
    Rect PixelRect() const;          // of the window or the camera

    // --- for the renderer
    void Draw(DrawList& list) override;
    const std::string& DrawLayer() const override { return Owner().Layer(); }
    bool IsSeenBy(const Camera* viewer) const override;
    int SortingOrder() const override { return sortingOrder; }
    Vec3 DrawCenter() const override { return GetTransform().Position(); }

    // The graphics that take hits at a point of the window, topmost first, until the action answers false.
    void ForEachHit(Vec2 screen, const std::function<bool(Graphic&)>& action);
    bool StandsAlone() const { return joined; } // drawn by its own order, not within another canvas

private:
    struct Contents;
    struct ContentsDeleter {
        void operator()(Contents* contents) const;
    };

    void UpdateStanding();
    void UpdateSize();
    Contents& UpToDate();
    float PixelsPerUnit(const View& view);

    static inline std::vector<Canvas*> all;
    static inline std::uint32_t structure = 1; // grows when canvases change what belongs to whom
    std::unique_ptr<Contents, ContentsDeleter> contents;
    bool joined = false;
    float scaleFactor = 1, worldPixels = 0; // pixels a unit, of a world canvas as drawn last
    Rect pixelRect;
};

// What holds for everything below: how visible it is, and whether it can be used and hit.
class CanvasGroup : public Component {
public:
    void Describe(Fields& f) override;
    void OnEnable() override { ++version; }
    void OnDisable() override { ++version; }
    void OnFieldsChanged() override { ++version; }

    float alpha = 1; // multiplies with the groups above
    bool blocksRaycasts = true;
    bool ignoreParentGroups = false;
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool value);

    static bool IsInteractableAt(const SceneObject& object); // as all groups at and above it say
    static std::uint32_t Version() { return version; }       // grows when any group may say something else

private:
    bool interactable = true;
    static inline std::uint32_t version = 1;
};

// Takes part in deciding whether the pointer hits the graphics at and below it.
class HitFilter {
public:
    virtual ~HitFilter() = default;
    virtual bool IsHit(Vec2 screen, const Camera* camera) const = 0;
    virtual bool FiltersItself() const { return true; } // or only what stands below
};

// Clips everything below to its rectangle.
class RectMask : public Component, public HitFilter {
public:
    void Describe(Fields& f) override;
    bool IsHit(Vec2 screen, const Camera* camera) const override;
    bool FiltersItself() const override { return false; }
    Rect ClipRect() const;    // in the own space
    Vec4 padding{0, 0, 0, 0}; // left, bottom, right, top; below zero it shows more than the rectangle
};

// Clips everything below to the shape of the image on the same object.
class Mask : public Component, public HitFilter {
public:
    void Describe(Fields& f) override;
    bool IsHit(Vec2 screen, const Camera* camera) const override;
    bool FiltersItself() const override { return false; }
    bool showGraphic = true;
};

// Between the window's points and rectangles. An overlay canvas has no camera.
class ScreenSpace {
public:
    static Vec2 FromWorld(const Camera* camera, Vec3 world);
    static Ray RayAt(const Camera* camera, Vec2 screen);
    // On the rectangle's plane; nothing if the view runs along it.
    static std::optional<Vec3> ToWorld(const RectTransform& rect, Vec2 screen, const Camera* camera);
    static std::optional<Vec2> ToLocal(const RectTransform& rect, Vec2 screen, const Camera* camera);
    static bool Contains(const RectTransform& rect, Vec2 screen, const Camera* camera);
};

}
