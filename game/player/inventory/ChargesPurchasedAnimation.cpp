/*
 * Shows how many charges a purchase has brought while their picture springs up, then calls back,
 * fades out and destroys its object.
 */
#include "game/player/inventory/ChargesPurchasedAnimation.h"

#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/ui/effects/SpawnedEffects.h"

namespace kivo {

KIVO_COMPONENT(ChargesPurchasedAnimation)

void ChargesPurchasedAnimation::Describe(Fields& f) {
    f("countText", countText).Required()("chargesImage", chargesImage).Required();
}

void ChargesPurchasedAnimation::StartAnim(std::int64_t charges, std::shared_ptr<Sprite> sprite, Callback<> onComplete) {
    countText->SetText(GameUtil::FormatWithCommas(charges));
    // Without a sprite the image keeps the one it has.
    if (sprite)
        chargesImage->SetSprite(std::move(sprite));
    Tween::Scale(&chargesImage->Owner(), 0.f, 0.45f).From().Ease(Ease::OutBack);
    RunAfter(2.2f, [this, onComplete] {
        if (const auto fireworks = GetComponentInChildren<FireworksSpawner>())
            fireworks->StopSpawning();
        Tween::Fade(Owner().GetOrAddComponent<CanvasGroup>(), 0, 0.4f);
        // The object outlasts its fade of 0.4 seconds and goes 3.7 seconds after the start, while
        // onComplete runs at 2.2 already.
        Owner().DestroyAfter(1.5f);
        onComplete();
    });
}

}
