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

}
