#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

KIVO_ENUM(HostessState, NEUTRAL, HAPPY, ARMSCROSSED, CHEER)

// On the left with her bubble to her right, or mirrored on the right.
KIVO_ENUM(HostessPosition, POS_L_1, POS_L_2, POS_L_LEANING, POS_R_1, POS_R_LEANING, POS_R_2, POS_R_3, POS_R_4)

// The hostess, who explains things: one for the whole program. She takes touches while she is shown.
class HostessUI : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/Tutorial/Hostess";

    void Describe(Fields& f) override;
    void Awake() override;

    // With an OK text she has a button; with a sprite she shows a picture. onTextComplete comes a frame later, unless
    // she says something else by then.
    void ShowText(HostessPosition pos, HostessState state, const std::string& text,
                  const std::optional<std::string>& okText, Callback<> onTextComplete = {},
                  const std::shared_ptr<Sprite>& imageSprite = nullptr);
    void Hide();
    // Lets her appear a frame later, by ShowText, unless she is hidden or has something else to say by then.
    void AppearSoon(Callback<> show);

    void setOnOkCallback(Callback<> action) { onOkCallback = std::move(action); } // runs once
    void UI_Ok();

    Ref<Camera> UICamera() const { return uiCamera; } // none: she stands on an overlay
    Vec3 OkButtonPosition() const;                    // in the world, for the pointing hand

private:
    // One side's bubble.
    struct Speech {
        Ref<Transform> bubble, okShadow, handOkClickPos;
        Ref<Text> text;
        Ref<Button> okButton;
        Ref<Image> image;
        void Describe(Fields& f);
    };
    void HideAllImages() const;
    void HideAllBubbles() const;
    Ref<Transform> AnchorOf(HostessPosition pos) const;

    Ref<CanvasGroup> canvasGroup;
    Ref<Transform> image_neutral, image_happy, image_crossed, image_cheer;
    Speech speechL, speechR;
    Ref<RectTransform> posMain;
    Ref<Transform> posL1, posL2, posLLeaning, posLLeaning_iPad, posR1, posR2, posR3, posRLeaning, posRLeaning_iPad,
        posR4;
    Ref<Camera> uiCamera;
    DelayedCall textRoutine, appearing;
    Callback<> onOkCallback;
};

}
