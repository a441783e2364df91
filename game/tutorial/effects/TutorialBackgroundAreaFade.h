#pragma once
#include "engine/ui/Image.h"
#include "game/tutorial/effects/ScreenHole.h"

namespace kivo {

// Darkens all but what the player shall look at; one for the whole program.
class TutorialBackgroundAreaFade : public ScreenHole {
public:
    static constexpr char resource[] = "UI/Tutorial/TutorialBackgroundAreaFade";

    void Describe(Fields& f) override;
    void Awake() override;

    // The point is in pixels, the radius in those of a screen 1080 high; the last one is how dark it gets.
    void Show(Vec2 screenPos, float radius, float maskAlphaMultiplier);
    void ShowCoverAll(float maskAlphaMultiplier);
    void Hide();

protected:
    void Write(const Hole& hole) override;

private:
    static constexpr float duration = 0.3f;
    Ref<Image> maskImage;
    std::shared_ptr<Material> mat; // its own
    Color currMaskColor{0, 0, 0, 0.75f};
};

// The same with a border around the hole.
class CircleHighlight : public ScreenHole {
public:
    static constexpr char resource[] = "UI/Tutorial/TutorialCircleHighlight";

    void Describe(Fields& f) override;
    void Awake() override;

    // The diameter in pixels of a screen 1080 high, the border in those of the canvas.
    void Show(Vec2 screenPos, float diameter, float borderRadius);
    void ShowCoverAll() { Cover(0.3f); }
    void Hide();

    void SetProperties(Color colorInside, Color colorBorder, float borderThickness);
    void SetDefaultOutsideColor(Color colorOutside) { _outsideColor = colorOutside; }
    void SetBorderThickness(float borderThickness) { thickness = borderThickness; }
    void SetPosition(Vec2 position) { hole.place = position; }
    void SetRadius(float radius) { hole.size = radius; }
    float GlobalAlpha() const { return canvasGroup->alpha; }
    void SetGlobalAlpha(float alpha) { canvasGroup->alpha = alpha; }

protected:
    void Write(const Hole& hole) override;

private:
    Ref<Canvas> referenceCanvas;
    Ref<Image> _image;
    std::shared_ptr<Material> _material; // its own
    Color _outsideColor{0, 0, 0, 0.8f};
    float thickness = 1;
};

}
