/*
 * Lets a band of light sweep across images and 3D buttons, once through Highlight or again and
 * again while enabled. SweepingHighlighter holds the timing and leaves the sweep to its
 * subclasses. MaterialHighlighter moves the band by a value in a material of its own, which Awake
 * must hand to Prepare before the first sweep; UIImageHighlighterV2 moves it through the corners
 * of the image's mesh.
 */
#include "game/ui/effects/Highlighters.h"

namespace kivo {

KIVO_COMPONENT(UIImageHighlighter)
KIVO_COMPONENT(UIButton3DHighlighter)
KIVO_COMPONENT(UIImageHighlighterV2)

void SweepingHighlighter::Describe(Fields& f) {
    f("HighlightWidth", HighlightWidth)("autoHighlight", autoHighlight)("Highlight", &SweepingHighlighter::Highlight);
    f("autoHighlight_Duration", autoHighlight_Duration)("autoHighlight_initialWait", autoHighlight_initialWait);
    f("autoHighlight_loopWait", autoHighlight_loopWait);
}

void SweepingHighlighter::OnEnable() {
    if (autoHighlight)
        StartRoutine(SweepAgainAndAgain());
}

void SweepingHighlighter::OnDisable() {
    StopRoutines(); // only the component may have been switched off
    EndSweep();
}

// Highlight returns at once, so the loop wait counts from the start of a sweep and not from its
// end: with a duration of 1 and a wait of 3, a sweep starts every 3 seconds and the pause between
// them is 2.
Routine SweepingHighlighter::SweepAgainAndAgain() {
    co_await Seconds(autoHighlight_initialWait);
    for (;;) {
        Highlight(autoHighlight_Duration);
        co_await Seconds(autoHighlight_loopWait);
        if (autoHighlight_loopWait >= autoHighlight_Duration)
            EndSweep(); // its last frame may be still to come, and would hold up the next one
    }
}

// --- with a material of its own

void MaterialHighlighter::Prepare(std::shared_ptr<Material> own) {
    // The material is changed from here on, so it must be a clone; with a shared one, everything
    // that uses it would light up too.
    mat = std::move(own);
    mat->SetFloat("_HighlightStart", StartOfSweep());
    mat->SetFloat("_HighlightRange", HighlightWidth);
    mat->SetKeyword("ENABLE_HIGHLIGHT", false);
}

void MaterialHighlighter::Highlight(float time) {
    // A sweep still under way would move the same value, and its end would switch the keyword off
    // in the middle of the new one.
    Tween::Kill(mat);
    mat->SetFloat("_HighlightStart", StartOfSweep());
    mat->SetKeyword("ENABLE_HIGHLIGHT", true);
    // The callback holds the material itself and not this component, so it stays valid if the
    // component is destroyed first.
    Tween::Float(mat, "_HighlightStart", 1 + margin, time).Ease(Ease::Linear).OnComplete([own = mat] {
        own->SetKeyword("ENABLE_HIGHLIGHT", false);
    });
}

void UIImageHighlighter::Awake() {
    const Ref<Image> image = GetComponent<Image>();
    const std::shared_ptr<Material> own = image->GetMaterial() ? image->GetMaterial() : Material::Load(material);
    Prepare(own->Clone());
    image->SetMaterial(mat);
}

void UIButton3DHighlighter::Awake() {
    meshRenderer = GetComponent<MeshRenderer>();
    Prepare(meshRenderer->SharedMaterial()->Clone());
    meshRenderer->SetSharedMaterial(mat);
    meshBounds = meshRenderer->mesh->GetBounds();
    SetEndPoints();
}

// The ends are positions in the world: with bounds from -1 to 1 in x on an unturned, unscaled
// object at x = 5, they are 4 and 6. They don't follow the object, so this has to run again after
// it moves.
void UIButton3DHighlighter::SetEndPoints() {
    const Vec3 center = meshBounds.Center();
    const auto place = [&](float x) { return Vec4(GetTransform().TransformPoint({x, center.y, center.z}), 0); };
    mat->SetVector("_HighlightWorldPosL", place(meshBounds.min.x));
    mat->SetVector("_HighlightWorldPosR", place(meshBounds.max.x));
}

// --- in the corners of the image

void UIImageHighlighterV2::Describe(Fields& f) {
    SweepingHighlighter::Describe(f);
    f("mat", mat);
}

void UIImageHighlighterV2::Awake() {
    image = GetComponent<Image>();
    if (!mat)
        mat = image->GetMaterial() ? image->GetMaterial() : Material::Load("Materials/HighlightBand");
    // The band's material is on the image only during a sweep. It needs no clone, as the place of
    // the band travels in the corners and not in the material.
    image->SetMaterial(nullptr);
}

void UIImageHighlighterV2::MoveTo(float newValue) {
    value = newValue;
    // Modify reads value only when the mesh is built anew, so without this the band would stand
    // still.
    image->MarkDirty();
}

void UIImageHighlighterV2::Highlight(float time) {
    // A call during a sweep is ignored, and the running one goes on to its end.
    if (std::exchange(started, true))
        return;
    image->SetMaterial(mat);
    MoveTo(StartOfSweep());
    effectTween = Tween::To([this] { return value; }, [this](float v) { MoveTo(v); }, 1 + margin, time, *this)
                      .Ease(Ease::Linear)
                      .OnComplete([this] {
                          started = false;
                          if (image)
                              image->SetMaterial(nullptr);
                      });
}

void UIImageHighlighterV2::Modify(MeshData& mesh) {
    if (!started)
        return;
    // With a value of 0.5 and a HighlightWidth of 0.2, a corner at 0.5 gets 0 and one at 0.7 gets
    // 1, so the band covers just that stretch. HighlightWidth must not be 0.
    for (Vertex& corner : mesh.vertices) { // the place across the image becomes the place in the band
        corner.extra.x -= value;
        corner.extra /= HighlightWidth;
    }
}

}
