#include "game/features/store/celebrations/PurchasedAnimations.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/ui/effects/SpawnedEffects.h"

namespace kivo {

KIVO_COMPONENT(AllRoomsPurchasedAnimation)
KIVO_COMPONENT(CoinsPurchasedAnimation)

void PurchasedAnimation::Play(Callback<> onDone) {
    const Ref<CanvasGroup> shown = GetComponentInChildren<CanvasGroup>();
    Tween::Fade(shown, 1, 0.2f).From(0.0f);
    RunAfter(2.2f, [this, shown, onDone] {
        GetComponentInChildren<FireworksSpawner>()->StopSpawning();
        Tween::Fade(shown, 0, 0.4f);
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

}
