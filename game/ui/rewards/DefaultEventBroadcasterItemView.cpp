/*
 * Fills a feed row with a user and an optional reward and fades it in from invisible, after ending
 * a fade that still runs.
 */
#include "game/ui/rewards/DefaultEventBroadcasterItemView.h"
#include "engine/motion/Tween.h"

namespace kivo {

KIVO_COMPONENT(DefaultEventBroadcasterItemView)

void DefaultEventBroadcasterItemView::Show(const Shared<DataMainServer::UserRep>& user,
                                           const Shared<DataMainServer::ClaimableReward::Reward>& reward) {
    SetActive(true);
    Tween::Kill(fadeCanvasGroup);
    fadeCanvasGroup->alpha = 0;
    userView->Set(user, true, false);
    if (rewardView) {
        // Without a reward the view is switched off, or a row used again would still show the
        // former one.
        rewardView->SetActive(static_cast<bool>(reward));
        if (reward)
            rewardView->Set(reward);
    }
    FadeIn();
}

void DefaultEventBroadcasterItemView::FadeIn() {
    Tween::Kill(fadeCanvasGroup);
    Tween::Fade(fadeCanvasGroup, 1, 0.2f).Ease(Ease::InSine);
}

void DefaultEventBroadcasterItemView::Hide() {
    Tween::Kill(fadeCanvasGroup);
    SetActive(false);
}

}
