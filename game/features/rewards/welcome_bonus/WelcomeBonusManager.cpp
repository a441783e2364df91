#include "game/features/rewards/welcome_bonus/WelcomeBonusManager.h"
#include "game/features/giftboxes/offers/GiftboxChances.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/services/notifications/LocalPushNotificationScheduler.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/clients/WelcomeBonusService.h"

namespace kivo {

namespace welcome_records = DataMainServer::WelcomeBonus;

void WelcomeBonusManager::Inject(Container& c) {
    c(mainServer, reminders, giftboxChances);
}

void WelcomeBonusManager::Set(const Shared<WelcomeBonusInfo>& bonusInfo) {
    const bool runs = bonusInfo && bonusInfo->NextClaimedTier >= 0 && bonusInfo->NextClaimedTier < EXPECTED_DAYS;
    WelcomeBonus = runs ? bonusInfo : nullptr;
    if (runs) {
        giftboxChances->TryDownloadInfo();
        if (NextBonusTime() > DateTime::UtcNow()) // one that is due is shown by the game itself
            reminders->ScheduleNotification(PushNotificationIds::WELCOME_BONUS_REMINDER,
                                            Translator::T("PUSHNOTIFICATION_WB_UNCOLLECTED_TITLE"),
                                            Translator::T("PUSHNOTIFICATION_WB_UNCOLLECTED_TEXT"),
                                            LocalPushNotificationScheduler::WelcomeBonusChannelId, NextBonusTime());
    } else
        reminders->ClearNotification(PushNotificationIds::WELCOME_BONUS_REMINDER);
    WelcomeBonusChanged.RaiseGuarded("change of the welcome bonus");
}

DateTime WelcomeBonusManager::NextBonusTime() const {
    return UtcMoment(WelcomeBonus ? static_cast<std::int64_t>(WelcomeBonus->NextBonusTimestampUTC) : 0);
}

bool WelcomeBonusManager::CanClaimNext() const {
    return IsActive() && NextBonusTime() < DateTime::UtcNow();
}

DateTime WelcomeBonusManager::NextDayBegins(DateTime localNow) {
    return localNow.Date().AddDays(localNow.Hour() < 3 ? 0 : 1).AddHours(3);
}

void WelcomeBonusManager::Claim(Picks picks, Callback<const WelcomeBonusReward&> onSuccess, Callback<> onFail) {
    welcome_records::ClaimWelcomeBonusReq request;
    request.RequestedDiceId = picks.diceId;
    request.RequestedBoardId = picks.boardId;
    request.RequestedFrameId = picks.frameId;
    request.ExpectedNextBonusTimestamp = NextDayBegins(DateTime::Now()).Ticks();
    mainServer->WelcomeBonusService->ClaimWelcomeBonus(request)
        .NotSettingTargetOnPurpose()
        .OnComplete([this, onSuccess, onFail](const welcome_records::ClaimWelcomeBonusRes& answer) {
            Set(answer.Info);
            if (answer.Result == welcome_records::WelcomeBonusResult::SUCCESS && answer.Reward)
                onSuccess(*answer.Reward);
            else
                onFail();
        })
        .OnFailed(onFail);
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
