/*
 * Shows the hostess in one pose at one anchor, with the speech bubble of the opposite side.
 * ShowText clears what the last call left, sets up the new scene and fades the canvas group in;
 * Hide stops taking input at once and fades it out. AppearSoon puts such a call off by a frame.
 * The OK buttons of both sides end in UI_Ok, which uses up the stored callback.
 */
#include "game/tutorial/widgets/HostessUI.h"
#include "engine/motion/Tween.h"
#include "game/tutorial/widgets/IsScreen4To3.h"

namespace kivo {

KIVO_COMPONENT(HostessUI)

void HostessUI::Speech::Describe(Fields& f) {
    f("bubble", bubble).Required()("text", text).Required()("okButton", okButton).Required();
    f("okShadow", okShadow)("handOkClickPos", handOkClickPos).Required()("image", image).Required();
}

void HostessUI::Describe(Fields& f) {
    f("canvasGroup", canvasGroup).Required()("uiCamera", uiCamera)("UI_Ok", &HostessUI::UI_Ok);
    f("image_neutral", image_neutral).Required()("image_happy", image_happy).Required();
    f("image_crossed", image_crossed).Required()("image_cheer", image_cheer).Required();
    f("speechL", speechL).Required()("speechR", speechR).Required()("posMain", posMain).Required();
    f("posL1", posL1).Required()("posL2", posL2).Required()("posLLeaning", posLLeaning).Required();
    f("posLLeaning_iPad", posLLeaning_iPad).Required()("posR1", posR1).Required()("posR2", posR2).Required();
    f("posR3", posR3).Required()("posRLeaning", posRLeaning).Required();
    f("posRLeaning_iPad", posRLeaning_iPad).Required()("posR4", posR4).Required();
}

void HostessUI::Awake() {
    HideAllImages();
    HideAllBubbles();
    for (const Speech* side : {&speechL, &speechR})
        side->okButton->OnClick(this, &HostessUI::UI_Ok);
}

void HostessUI::HideAllImages() const {
    for (const auto& image : {image_neutral, image_happy, image_crossed, image_cheer})
        image->SetActive(false);
}

void HostessUI::HideAllBubbles() const {
    speechL.bubble->SetActive(false);
    speechR.bubble->SetActive(false);
}

Ref<Transform> HostessUI::AnchorOf(HostessPosition pos) const {
    const bool old = IsScreen4To3();
    // In the order of HostessPosition, whose value is the index: POS_R_LEANING is 4 and gives
    // posRLeaning, or posRLeaning_iPad on a 4:3 screen. A new position needs its anchor at the
    // same index.
    const Ref<Transform> anchors[] = {
        posL1, posL2, old ? posLLeaning_iPad : posLLeaning, posR1, old ? posRLeaning_iPad : posRLeaning, posR2,
        posR3, posR4};
    return anchors[static_cast<std::size_t>(pos)];
}

void HostessUI::ShowText(HostessPosition pos, HostessState state, const std::string& text,
                         const std::optional<std::string>& okText, Callback<> onTextComplete,
                         const std::shared_ptr<Sprite>& imageSprite) {
    HideAllImages();
    HideAllBubbles();
    const Ref<Transform> poses[] = {image_neutral, image_happy, image_crossed, image_cheer};
    const Ref<Transform>& pose = poses[static_cast<std::size_t>(state)];
    pose->SetActive(true);

    // Relies on the left positions coming first in the enum, with POS_L_LEANING as the last of
    // them.
    const bool left = pos <= HostessPosition::POS_L_LEANING;
    const Speech& speech = left ? speechR : speechL;
    posMain->SetPosition(AnchorOf(pos)->Position());
    for (const Speech* side : {&speechL, &speechR})
        side->image->SetActive(side == &speech && imageSprite);
    if (imageSprite)
        speech.image->SetSprite(imageSprite);
    const Vec3 scale = pose->LocalScale();
    // abs drops the mirroring of an earlier call: an x of -1 left from the right side becomes 1 on
    // the left and stays -1 on the right.
    pose->SetLocalScale({std::abs(scale.x) * (left ? 1.0f : -1.0f), scale.y, scale.z});

    speech.bubble->SetActive(true);
    speech.okButton->SetActive(okText.has_value());
    if (speech.okShadow)
        speech.okShadow->SetActive(okText.has_value());
    if (okText)
        speech.okButton->GetComponentInChildren<Text>(true)->SetText(*okText);

    speechL.text->SetText(text);
    speechR.text->SetText(text);
    // Cancels the callback of the previous text, even when this one brings none.
    textRoutine.Stop();
    if (onTextComplete)
        textRoutine = RunNextFrame(std::move(onTextComplete));

    canvasGroup->blocksRaycasts = true;
    canvasGroup->SetInteractable(true);
    canvasGroup->alpha = 0;
    Tween::Kill(canvasGroup);
    Tween::Fade(canvasGroup, 1, 0.12f).Delay(0.01f);
}

void HostessUI::AppearSoon(Callback<> show) {
    appearing.Stop();
    appearing = RunNextFrame(std::move(show));
}

void HostessUI::Hide() {
    // Otherwise an appearance still waiting for its frame would bring her back after she was
    // hidden.
    appearing.Stop();
    HideAllImages();
    canvasGroup->blocksRaycasts = false;
    canvasGroup->SetInteractable(false);
    Tween::Kill(canvasGroup);
    Tween::Fade(canvasGroup, 0, 0.1f);
}

void HostessUI::UI_Ok() {
    // The member is emptied before the callback runs, so a new one set from inside it is kept for
    // the next press.
    std::exchange(onOkCallback, Callback<>())();
}

Vec3 HostessUI::OkButtonPosition() const {
    // Depends on which bubble is active, so ask after ShowText has chosen the side.
    const Ref<Transform>& leftOne = speechL.handOkClickPos;
    return (leftOne->Owner().IsActive() ? leftOne : speechR.handOkClickPos)->Position();
}

}
