/*
 * Shows the level reached and the coins to be had, then claims the rewards one after another. Set
 * fills the stack and Start plays sounds and stars. Claim, from the button or the Escape key,
 * starts a chain in which each answer triggers the next request through ClaimNext. When the stack
 * is empty, Finish lets the collected coins fly and Close ends the dialog.
 */
#include "game/features/profile/LevelUpDialog.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/Translator.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/earning/EarningAnimations.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "game/ui/rewards/RewardServices.h"

namespace kivo {

KIVO_COMPONENT(LevelUpDialog)

void LevelUpDialog::Describe(Fields& f) {
    f("titleText", titleText)("coinsText", coinsText)("coinsRoot", coinsRoot)("confirmButton", confirmButton);
    f("starsList", starsList)("starSounds", starSounds)("fireworksSound", fireworksSound)("successSound", successSound);
    f("Claim", &LevelUpDialog::Claim);
}

void LevelUpDialog::Set(std::vector<Notification> notifications, int levelAfterLastLevelUp) {
    notificationStack = std::move(notifications);
    titleText->SetText(Translator::T("LEVELEDUP_DIALOG_TITLE", levelAfterLastLevelUp));
    // Each reward is limited to 0..INT32_MAX before it is added, so a negative one cannot lower
    // the sum: 500, no reward and -20 give 500.
    std::int64_t coins = 0;
    for (const Notification& notification : notificationStack)
        if (notification->ClaimableReward)
            coins += std::clamp<std::int64_t>(notification->ClaimableReward->Coins, 0, INT32_MAX);
    coinsRoot->SetActive(coins > 0);
    coinsText->SetText(CoinFormats::ComaSeparated(coins));
    coinCounter.Pause(*container->Get<EarningAnimatorManager>(), container->Get<EarningKinds>()->Coins);
}

void LevelUpDialog::Start() {
    container->Get<KeyInputHandler>()->AddListener(10, this);
    SoundManager2D::playOneShotSound(fireworksSound);
    SoundManager2D::playOneShotSound(successSound);
    AnimateStars();
}

void LevelUpDialog::AnimateStars() {
    // The stars come one after another, each growing and turning at once, since Join runs beside
    // the Append before it. The high frame rate is asked for just as long: three stars take 0.2 +
    // 3 * 0.4 = 1.4 seconds. There must be a sound for each star, as at() throws otherwise.
    constexpr float pause = 0.2f, each = 0.4f;
    const TweenSequence stars = Tween::Sequence().Interval(pause);
    for (std::size_t i = 0; i < starsList.size(); ++i) {
        starsList[i]->SetLocalScale(Vec3(0));
        stars.Call(this, [this, i] { SoundManager2D::playOneShotSound(starSounds.at(i)); })
            .Append(Tween::Scale(starsList[i], 1, each).Ease(Ease::OutBack))
            .Join(Tween::RotateBy(starsList[i], {0, 0, 360}, each).Ease(Ease::OutQuint));
    }
    stars.LinkTo(this);
    container->Get<IFrameRateControl>()->BurstToHighFPS(pause + each * starsList.size());
}

bool LevelUpDialog::KeyDown(Key keycode) {
    // Escape claims like the button does, but not while another dialog lies on top; then the key
    // is reported as unused.
    const bool isMine = keycode == Key::Escape && !container->Get<DialogManager>()->Covers(*this);
    if (isMine)
        Claim();
    return isMine;
}

void LevelUpDialog::Claim() {
    // The flag is never set back, so a second press or Escape cannot start another chain beside
    // the running one.
    if (std::exchange(isClaiming, true))
        return;
    confirmButton->SetInteractable(false);
    ClaimNext();
}

void LevelUpDialog::ClaimNext() {
    if (notificationStack.empty())
        return Finish();
    const Notification notification = notificationStack.back();
    // Taken off before the request goes out, so whichever callback runs next finds the following
    // notification on top.
    notificationStack.pop_back();
    const auto claimed = [this, notification](const RemoveNotificationRes& answer) {
        // Counts what the server says it paid, not what the notification promised; the promise
        // merely names the trophy to show.
        if (answer.ClaimedReward)
            _combinedCoins += answer.ClaimedReward->Coins;
        if (const auto& promised = notification->ClaimableReward;
            answer.ClaimedReward && promised && !promised->Trophy.empty())
            container->Get<ITrophyEarningAnimator>()->EarnedTrophy(promised->Trophy, Vec3(ButtonPosition(), 0), {});
        ClaimNext();
    };
    // ClaimNext as the other callback moves on without adding coins, so one notification cannot
    // hold up the rest.
    container->Get<PersistentNotificationsManager>()->RemoveNotification(notification->Id, {this, claimed},
                                                                         {this, &LevelUpDialog::ClaimNext});
}

void LevelUpDialog::Finish() {
    // Without coins there is nothing to animate and the dialog closes at once; otherwise it stays
    // half a second longer while they set off from the button.
    if (_combinedCoins < 1)
        return Close();
    coinCounter.Fly({.earningKind = &container->Get<EarningKinds>()->Coins,
                     .count = _combinedCoins,
                     .sourceScreenPosition = ButtonPosition(),
                     .animationToUse = container->Get<EarningAnimations>()->LargeRectCoinsAnimation()});
    RunAfter(0.5f, {this, &LevelUpDialog::Close});
}

void LevelUpDialog::Close() {
    container->Get<IDialog>()->CloseDialog();
    OnClose();
}

Vec2 LevelUpDialog::ButtonPosition() const {
    return RectTransformUtils::GetRectCenterScreenPosition(confirmButton->GetRect());
}

}
