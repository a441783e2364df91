#pragma once
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class DiceImage;

// A die that was won leaves its place, grows in the middle of the darkened screen and is celebrated.
class DiceEarnedAnimation : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void SetDiceSprite(int diceId);
    void AnimateEarnedDice(float scaleMultiplier, Callback<> onDone);

private:
    Ref<SceneObject> _diceEarnedFireworks;
    Ref<RectTransform> _diceMovable, _diceEarnedTarget;
    Ref<CanvasGroup> _diceGlowFade, _diceUnlockedFade, _allScreenFade;
    Ref<DiceImage> _diceImge;
    Vec3 _startScale{1, 1, 1};
};

}
