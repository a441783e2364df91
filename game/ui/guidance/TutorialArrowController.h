#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

KIVO_ENUM(TutorialArrowDirection, UP, DOWN, LEFT, RIGHT)

// The one arrow of the program. It bounces onto a point of the screen, in pixels, pointing into the given direction.
class TutorialArrowController : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/Tutorial/TutorialArrow";

    void Describe(Fields& f) override;
    void Awake() override;
    void Play(Vec3 screenPointSource, TutorialArrowDirection direction, float delay);
    void Stop();
    // The point of the screen at which it points; none while it rests.
    std::optional<Vec2> Shown() const { return seq.IsActive() ? std::optional(target) : std::nullopt; }

private:
    void Begin(Vec2 screen, TutorialArrowDirection direction, float delay);

    Ref<Image> arrowImage;
    Ref<RectTransform> arrowTransform;
    float moveOffset = 60; // between its resting place and the target
    TweenSequence seq;
    Vec2 target{0, 0};
    DelayedCall starting;
};

}
