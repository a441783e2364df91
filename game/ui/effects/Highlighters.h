#pragma once
#include "engine/draw/Mesh.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// A band of light that passes over something from left to right: on request, or again and again while it is enabled.
class SweepingHighlighter : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;
    virtual void Highlight(float time) = 0;

    float HighlightWidth = 0.2f; // of the whole
    bool autoHighlight = true;
    float autoHighlight_Duration = 1, autoHighlight_initialWait = 0.5f;
    float autoHighlight_loopWait = 1; // from one start to the next

protected:
    static constexpr float margin = 0.02f;
    float StartOfSweep() const { return -(margin + HighlightWidth); }
    virtual void EndSweep() = 0; // at once

private:
    Routine SweepAgainAndAgain();
};

// Draws the band with a material of its own for this one thing.
class MaterialHighlighter : public SweepingHighlighter {
public:
    void Highlight(float time) override;

protected:
    void Prepare(std::shared_ptr<Material> own);
    void EndSweep() override { Tween::Complete(mat); }
    std::shared_ptr<Material> mat;
};

class UIImageHighlighter : public MaterialHighlighter {
public:
    static constexpr char material[] = "Materials/Highlight"; // for images without one
    void Awake() override;
};

class UIButton3DHighlighter : public MaterialHighlighter {
public:
    UIButton3DHighlighter() { autoHighlight_loopWait = 1.5f; }
    void Awake() override;
    void Update() override { SetEndPoints(); }

private:
    void SetEndPoints();
    Ref<MeshRenderer> meshRenderer;
    Bounds meshBounds;
};

// Puts the highlight material on the image only while a band passes.
class UIImageHighlighterV2 : public SweepingHighlighter, public MeshEffect {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void OnDestroy() override { EndSweep(); }
    void Highlight(float time) override;
    void Modify(MeshData& mesh) override;
    void ResetEffect() { MoveTo(2 * StartOfSweep()); } // the band waits well before the image

protected:
    void EndSweep() override { effectTween.Complete(); }

private:
    void MoveTo(float newValue);
    std::shared_ptr<Material> mat;
    Ref<Image> image;
    bool started = false;
    float value = 0;
    Tween effectTween;
};

}
