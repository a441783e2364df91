/*
 * Keeps the state of the welcome bonus as the server last gave it, and claims its gifts. Each new
 * state goes through Set, which drops one outside the seven days, adjusts the reminder and tells
 * the listeners. Whether a gift is due is worked out from the stored time whenever it is asked.
 * Claim sends the player's picks and can also rebuild its answer from what has changed in the
 * meantime.
 */
#include "game/features/rewards/welcome_bonus/WelcomeBonusManager.h"
#include "game/features/giftboxes/offers/GiftboxChances.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/account/CoinsGained.h"
#include "game/services/notifications/LocalPushNotificationScheduler.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/clients/WelcomeBonusService.h"

namespace kivo {

namespace welcome_records = DataMainServer::WelcomeBonus;

void WelcomeBonusManager::Inject(Container& c) {
    c(mainServer, user, charges, reminders, giftboxChances);
}

void WelcomeBonusManager::Set(const Shared<WelcomeBonusInfo>& bonusInfo) {
    // Tiers 0 to 6 are days still to be claimed. At 7 the week is over, and the bonus is stored as
    // none.
    const bool runs = bonusInfo && bonusInfo->NextClaimedTier >= 0 && bonusInfo->NextClaimedTier < EXPECTED_DAYS;
    WelcomeBonus = runs ? bonusInfo : nullptr;
    if (runs) {
        // The slots of giftbox days take their coin ranges from this cache.
        giftboxChances->TryDownloadInfo();
        if (NextBonusTime() > DateTime::UtcNow()) // one that is due is shown by the game itself
            reminders->ScheduleNotification(PushNotificationIds::WELCOME_BONUS_REMINDER,
                                            Translator::Plain("PUSHNOTIFICATION_WB_UNCOLLECTED_TITLE"),
                                            Translator::Plain("PUSHNOTIFICATION_WB_UNCOLLECTED_TEXT"),
                                            LocalPushNotificationScheduler::WelcomeBonusChannelId, NextBonusTime());
    } else
        reminders->ClearNotification(PushNotificationIds::WELCOME_BONUS_REMINDER);
    // Raised last, so that listeners already find the new state, and raised even if nothing
    // differs.
    WelcomeBonusChanged.RaiseGuarded("change of the welcome bonus");
}

DateTime WelcomeBonusManager::NextBonusTime() const {
    // Without a bonus this is the moment of timestamp 0, so callers that need a real time must
    // check IsActive.
    return UtcMoment(WelcomeBonus ? static_cast<std::int64_t>(WelcomeBonus->NextBonusTimestampUTC) : 0);
}

bool WelcomeBonusManager::CanClaimNext() const {
    // The comparison is strict: at the exact moment of NextBonusTime the gift can't be claimed
    // yet.
    return IsActive() && NextBonusTime() < DateTime::UtcNow();
}

DateTime WelcomeBonusManager::NextDayBegins(DateTime localNow) {
    // The day turns at three. Tuesday 02:30 gives Tuesday 03:00, while Tuesday 03:00 gives
    // Wednesday 03:00.
    return localNow.Date().AddDays(localNow.Hour() < 3 ? 0 : 1).AddHours(3);
}

// Needs a running bonus, as its tier is read right away; callers check CanClaimNext first.
void WelcomeBonusManager::Claim(Picks picks, Callback<const WelcomeBonusReward&> onSuccess, Callback<> onFail) {
    welcome_records::ClaimWelcomeBonusReq request;
    request.RequestedDiceId = picks.diceId;
    request.RequestedBoardId = picks.boardId;
    request.RequestedFrameId = picks.frameId;
    request.ExpectedNextBonusTimestamp = NextDayBegins(DateTime::Now()).Ticks();
    using Answer = welcome_records::ClaimWelcomeBonusRes;
    // Notes the day, coins and charges before the request is sent. If the tier is still the same
    // later, the claim hasn't taken effect and there is no answer to rebuild. Otherwise the reward
    // is the difference: 3 charges before and 5 now make 2.
    const auto recall = [this, picks, day = WelcomeBonus->NextClaimedTier, coins = CoinsGained(*user),
                         balance = charges->TotalCharges()] {
        // After the last day Set leaves no bonus at all, which counts as a change too.
        if (WelcomeBonus && WelcomeBonus->NextClaimedTier == day)
            return Shared<Answer>();
        Answer answer;
        answer.Result = welcome_records::WelcomeBonusResult::SUCCESS;
        answer.Info = WelcomeBonus;
        WelcomeBonusReward& reward = answer.Reward.Edit();
        reward.Coins = coins.Count();
        reward.Charges = charges->TotalCharges() - balance;
        reward.DiceId = picks.diceId;
        reward.BoardId = picks.boardId;
        reward.FrameId = picks.frameId;
        return Shared<Answer>(answer);
    };
    const auto completed = [onSuccess, onFail](const Answer& answer) {
        // A success without a reward is treated as a failure, because onSuccess gets the reward by
        // reference.
        if (answer.Result == welcome_records::WelcomeBonusResult::SUCCESS && answer.Reward)
            onSuccess(*answer.Reward);
        else
            onFail();
    };
    mainServer->SendChange(mainServer->WelcomeBonusService->ClaimWelcomeBonus(request),
                           {[this](const Answer& answer) { Set(answer.Info); }, recall, completed, onFail});
}

void WelcomeBonusManager::DEBUG_ResetWelcomeBonus() {
    mainServer->WelcomeBonusService->DEBUG_ResetWelcomeBonus(welcome_records::DEBUG_ResetWelcomeBonusReq())
        .NotSettingTargetOnPurpose()
        .OnComplete([this](const welcome_records::DEBUG_ResetWelcomeBonusRes& answer) { Set(answer.Info); });
}

void WelcomeBonusManager::DEBUG_SkipTimeToNextTier(int seconds) {
    welcome_records::DEBUG_SkipTimeToNextTierReq request;
    request.SecondsToNextTier = seconds;
    mainServer->WelcomeBonusService->DEBUG_SkipTimeToNextTier(request).NotSettingTargetOnPurpose().OnComplete(
        [this](const welcome_records::DEBUG_SkipTimeToNextTierRes& answer) { Set(answer.Info); });
}

}
