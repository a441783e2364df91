#pragma once
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "protocol/records/shared/Giftbox.h"

namespace kivo {

// The box of one tier: it drops in, waits, opens, jumps for every card, and leaves.
class GiftboxBoxView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    bool CanShowBox(DataMainServer::Giftboxes::GiftboxType type) const { return static_cast<int>(type) == tier - 1; }
    Transform& CardOriginPoint() const { return *cardOriginPoint; }

    // Each answers its movement, to wait for.
    Tween FadeInBox();
    Tween OpenBox();
    Tween FadeOutBox();
    void PlayItemAnimation();
    void PlayIdleClosedAnimation() { boxAnimator->Play("giftbox_idle_closed"); }
    void PlayIdleOpenedAnimation() { boxAnimator->Play("Giftbox_open_idle"); }
    void InstantlyFinishLastAnimation() { tween.Complete(); }

private:
    TweenSequence Begin();

    int tier = 1;
    Ref<Transform> giftboxTransform, floorTransform, originPoint, impactPoint, targetPoint, fadeOutPoint,
        cardOriginPoint;
    Ref<Animator> boxAnimator, glowAnimator, shadowAnimator, spawnCardAnimator;
    Tween tween;
};

// A plainer box for any screen: it rises, opens, and nods for each reward.
class GiftboxAnimator : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override { Init(); }
    void PlayShow(Callback<> onComplete);
    void PlayGiveReward();

private:
    void Init();
    void UI_Show() { PlayShow({}); }

    Ref<Transform> boxTransform;
    Ref<CanvasGroup> canvasGroup;
    Ref<SceneObject> closedSceneObject, openedSceneObject;
    bool initialized = false;
};

}
