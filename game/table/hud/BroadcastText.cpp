/*
 * Flashes a text that grows to 1.3 times its size in one second, fades in the second half and then
 * hides.
 */
#include "game/table/hud/BroadcastText.h"
#include "engine/motion/Tween.h"

namespace kivo {

KIVO_COMPONENT(BroadcastText)

void BroadcastText::Broadcast(const std::string& text) {
    // Taken once, before the first fade can make the colour transparent.
    if (!defaultColor)
        defaultColor = _text->GetColor();
    Tween::Kill(GetTransform());
    Tween::Kill(_text);
    SetActive(true);
    GetTransform().SetLocalScale(Vec3(1));
    _text->SetColor(*defaultColor);
    _text->SetText(text);
    Tween::Scale(GetTransform(), 1.3f, 1).OnComplete(this, [this] { SetActive(false); });
    Tween::Fade(_text, 0, 0.5f).Delay(0.5f);
}

}
