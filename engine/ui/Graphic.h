#pragma once
#include "engine/core/SceneObject.h"
#include "engine/draw/DrawList.h"

namespace kivo {

class Canvas;

// Changes a graphic's corners after they were built: shadows, gradients, highlights. Stands on the same object.
class MeshEffect {
public:
    virtual ~MeshEffect() = default;
    virtual void Modify(MeshData& mesh) = 0;
};

// Everything on a canvas that is drawn: images, texts. Its corners are kept until something marks them as stale.
class Graphic : public Component {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override { MarkDirty(); }
    void OnRectChanged() override { MarkDirty(); }

    const Color& GetColor() const { return color; }
    void SetColor(Color value);
    void SetAlpha(float alpha) { SetColor(color.WithAlpha(alpha)); }
    std::shared_ptr<Material> GetMaterial() const { return material; } // none: the standard one
    void SetMaterial(std::shared_ptr<Material> value);
    // Multiplies the colour without building anew, as for a pressed button.
    const Color& GetTint() const { return tint; }
    void SetTint(Color value) { tint = value; }

    bool raycastTarget = true;
    bool drawsOutside = false; // its rectangle: before it is built, no mask can tell whether it cuts it off
    virtual bool HitTest(Vec2 /*localPoint*/) const { return true; } // within the rectangle

    Ref<Canvas> GetCanvas() const;
    void MarkDirty() { dirty = true; }
    // Masks cut it off entirely.
    bool IsCulled() const { return culled; }

protected:
    friend class Canvas;
    // In the rectangle's own space. pixelsPerUnit says how large a canvas unit appears.
    virtual void BuildMesh(MeshData& mesh, float pixelsPerUnit) = 0;
    virtual std::shared_ptr<Texture> MainTexture() const { return nullptr; } // for corners without a page
    virtual bool StandsOnPixels() const { return false; } // at rest, its lower left corner does: for letters
    virtual void OnCullChanged() {}                       // before the next drawing
    // Something is drawn a second time, after the own corners: with its own material or texture.
    virtual void DrawMore(DrawList&, const DrawList::State&) {}

    Color color, tint;
    std::shared_ptr<Material> material;

private:
    // How many pixels a unit of the canvas takes, and a unit of the world there.
    void Build(float canvasPixels, float worldPixels);
    void SetCulled(bool value);

    MeshData mesh; // as built and modified last
    Rect bounds;   // of the mesh
    bool dirty = true, culled = false, scaleSettled = false;
    float builtFor = 0, seenWorldPixels = 0; // pixels a unit
    std::uint32_t builtGeneration = 0, seenPose = 0;
};

}
