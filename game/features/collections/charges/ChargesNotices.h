#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class ChargesManager;
class DiceImage;

// At the table a bubble says once that the charges have run out: "UI/Collections/NoChargesMessage".
class NoChargesMessage : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void TryShowNoChargesMessage();

private:
    void Hide();

    ChargesManager* chargesManager = nullptr;
    Ref<SceneObject> noChargesMessage;
    Ref<CanvasGroup> fadeCanvasGroup;
    Ref<Button> popupButton;
    bool isShown = false, isHiding = false;
};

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
