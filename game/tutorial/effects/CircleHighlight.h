#pragma once
#include "engine/ui/Image.h"
#include "game/tutorial/effects/ScreenHole.h"

namespace kivo {

// A dark sheet whose hole has a border; one for the whole program.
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
