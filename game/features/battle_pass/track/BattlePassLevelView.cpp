/*
 * Draws one level of the track with its free and its paid reward. The level view hands each item
 * its level, its side and a callback, and the items ask the pass themselves what state they are
 * in. A click is not judged here: it runs the callback, and the owner decides whether to claim or
 * refuse. Set may be called again at any time, and PlayChangeAnimation wraps it in a fade.
 */
#include "game/features/battle_pass/track/BattlePassLevelView.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ui/motion/KivoFillableImage.h"
#include "game/ui/motion/Pulses.h"
#include "game/ui/motion/ShowHide.h"
#include "game/ui/rewards/RewardView.h"

namespace kivo {

KIVO_COMPONENT(BattlePassItemView)
KIVO_COMPONENT(BattlePassLevelView)

void BattlePassItemView::Describe(Fields& f) {
    f("claimButton", claimButton)("clickArea", clickArea)("rewardView", rewardView)("lock", lock)("claimed", claimed);
    f("questionMark", questionMark)("pulse", pulse);
}

void BattlePassItemView::Awake() {
    // Both controls run the same action, so a click beside the claim button is answered too, even
    // while that button is hidden.
    for (const Ref<Button>& button : {claimButton, clickArea})
        button->OnClick(this, [this] {
            const Callback<> copy = action; // the claim may set this view anew
            copy();
        });
}

void BattlePassItemView::Set(int level, bool isPremium, Callback<> onClick) {
    const PassProgress::Claimability can = pass->CanClaim(level, isPremium);
    action = std::move(onClick);
    rewardView->Set(can.reward);
    questionMark->SetActive(can.whyNot == PassProgress::CantClaimReason::BOOST_NOT_PURCHASED);
    claimed->SetActive(pass->IsClaimed(level, isPremium));
    // The lock depends on the ticket alone, so it also lies on paid rewards of levels not yet
    // reached.
    lock->SetActive(isPremium && !pass->DidBuyPass());
    claimButton->SetActive(static_cast<bool>(can));
    if (can) // the buttons beat one after the other
        pulse->Set(4, std::fmod(static_cast<float>(level + 1) * -0.3f, 4.0f), 1.2f, true);
}

Callback<> BattlePassItemView::OverrideCantClaimClick() const {
    return rewardView->DefaultClickHandle();
}

void BattlePassLevelView::Describe(Fields& f) {
    PassScreen::Describe(f);
    f("FreeItem", FreeItem).Required()("PaidItem", PaidItem).Required()("topFill", topFill)("levelText", levelText);
    f("fadeImages", fadeImages)("currentLevelMarker", currentLevelMarker)("hideAndShow", hideAndShow);
    f("clickBlocker", clickBlocker)("remainingText", remainingText)("boostButton", boostButton);
    f("boostActive", boostActive);
}

void BattlePassLevelView::Set(int level, Callback<> onFreeClick, Callback<> onPaidClick) {
    // Remembered before anything is filled, so ShowLevel sees this level even if a later step
    // throws.
    CachedLevel = level;
    FreeItem->Set(level, false, std::move(onFreeClick));
    PaidItem->Set(level, true, std::move(onPaidClick));
    // A level counts as full from 0.99 on, which leaves room for rounding, and its images are then
    // darkened.
    const float fill = pass->GetFill(level), shade = fill >= 0.99f ? 0.66015625f : 1;
    topFill->Set(fill, 0);
    for (const Ref<Image>& image : fadeImages)
        image->SetColor({shade, shade, shade, 1});
    levelText->SetText(std::to_string(level + 1));
    currentLevelMarker->SetActive(level == pass->GetCurrentLevel());

    if (remainingText) {
        remainingText->Owner().Parent()->SetActive(pass->GetRemainingInfLevelsToClaim() > 0);
        remainingText->SetText(std::to_string(pass->GetRemainingInfLevelsToClaim()));
    }
    if (boostButton) {
        boostButton->SetActive(!pass->DidPurchaseBoost());
        boostActive->SetActive(pass->DidPurchaseBoost());
    }
}

void BattlePassLevelView::PlayChangeAnimation(Callback<> whileHidden) {
    // With no fade to play, or nothing shown yet, the change is made at once.
    if (!hideAndShow || CachedLevel < 0)
        return whileHidden();
    // Until the fade-out ends the row still shows the old level, so clicks are blocked and then
    // let through just before the new one is set.
    clickBlocker->SetActive(true);
    hideAndShow->FadeOut(0.25f,
                         {this,
                          [this, whileHidden] {
                              clickBlocker->SetActive(false);
                              whileHidden();
                              hideAndShow->FadeIn(0.25f);
                          }},
                         true);
}

}
