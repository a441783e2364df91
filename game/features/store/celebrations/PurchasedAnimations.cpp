/*
 * Fills the purchase animations with amounts and pictures and times their end. Each StartAnim sets
 * its content first and then hands its callback to Play, which fades in, or straight to EndSoon,
 * which runs the shared ending. The prefab must hold a CanvasGroup, since both the fades and the
 * back key depend on it.
 */
#include "game/features/store/celebrations/PurchasedAnimations.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/ui/effects/SpawnedEffects.h"

namespace kivo {

KIVO_COMPONENT(AllRoomsPurchasedAnimation)
KIVO_COMPONENT(CoinsPurchasedAnimation)
KIVO_COMPONENT(ChargesPurchasedAnimation)
KIVO_COMPONENT(IAPSuccessNotification)

bool PurchasedAnimation::KeyDown(Key keycode) {
    // Holds the back key only while the group blocks the mouse. After the fade-out it goes through
    // to what lies beneath.
    return keycode == Key::Escape && GetComponentInChildren<CanvasGroup>()->blocksRaycasts;
}

void PurchasedAnimation::Play(Callback<> onDone) {
    Tween::Fade(GetComponentInChildren<CanvasGroup>(), 1, 0.2f).From(0.0f);
    EndSoon(std::move(onDone));
}

void PurchasedAnimation::EndSoon(Callback<> onDone) {
    // Counted from the start: at 2.2 seconds the fireworks stop and the caller is told, at 2.6 the
    // fade is over, at 3.7 the object goes. The next step can thus begin while this one fades.
    RunAfter(2.2f, [this, onDone] {
        if (const auto fireworks = GetComponentInChildren<FireworksSpawner>())
            fireworks->StopSpawning();
        const auto group = GetComponentInChildren<CanvasGroup>();
        Tween::Fade(group, 0, 0.4f).OnComplete(this, [group] { group->blocksRaycasts = false; });
        Owner().DestroyAfter(1.5f);
        onDone();
    });
}

void CoinsPurchasedAnimation::Describe(Fields& f) {
    f("textChipCount", textChipCount).Required()("chipImage", chipImage).Required();
}

void CoinsPurchasedAnimation::StartAnim(std::int64_t chips, std::shared_ptr<Sprite> image, Callback<> onDone) {
    textChipCount->SetText(GameUtil::FormatChips(chips));
    if (image)
        chipImage->SetSprite(std::move(image));
    Play(std::move(onDone));
}

void ChargesPurchasedAnimation::Describe(Fields& f) {
    f("countText", countText).Required()("chargesImage", chargesImage).Required();
}

void ChargesPurchasedAnimation::StartAnim(std::int64_t charges, std::shared_ptr<Sprite> sprite, Callback<> onComplete) {
    countText->SetText(GameUtil::FormatWithCommas(charges));
    if (sprite)
        chargesImage->SetSprite(std::move(sprite));
    // Grows from nothing to the size set in the prefab. This entrance replaces the fade of Play,
    // hence the direct call of EndSoon.
    Tween::Scale(&chargesImage->Owner(), 0.f, 0.45f).From().Ease(Ease::OutBack);
    EndSoon(std::move(onComplete));
}

void IAPSuccessNotification::SetPurchaseChips(std::int64_t coins) const {
    chips->SetText(GameUtil::FormatChips(coins));
}

}
