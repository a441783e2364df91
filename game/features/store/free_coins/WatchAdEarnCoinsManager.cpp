/*
 * Decides when the next advert may be watched and gets the coins for a watched one from the
 * server. The time and number of adverts lie in the player prefs, and the waiting time is derived
 * from them and from the remote configuration. Watch leads to AdWatched, which records the advert
 * and makes a claim due; whoever polls IsClaimDue then calls Claim. Claim fetches a token, redeems
 * it, and on failure leaves the claim due for a later attempt.
 */
#include "game/features/store/free_coins/WatchAdEarnCoinsManager.h"
#include "game/features/adverts/rewarded/WaitForAdManager.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/AuthenticationManager.h"
#include "protocol/clients/FreeCoinsService.h"

namespace kivo {

void WatchAdEarnCoinsManager::Inject(Container& c) {
    c(mainServer);
    c.Get<AuthenticationManager>()->OnAccountChanging.Subscribe(this, &WatchAdEarnCoinsManager::ForgetClaim);
}

TimeSpan WatchAdEarnCoinsManager::TimeSpanToNextAd() {
    // A negative interval from the configuration counts as zero, which means no pause between
    // adverts.
    return TimeSpan::FromMinutes(std::max(0, FirebaseRemote::Int(FirebaseRemoteKeys::FreeCoinsIntervalMinutes, 60)));
}

DateTime WatchAdEarnCoinsManager::LastAdDisplayTime() {
    const auto ticks = ParseNumber<std::int64_t>(KivoPlayerPrefs::GetString(LAST_AD_DISPLAY_TIME_KEY)).value_or(0);
    // Missing, unreadable or out-of-range ticks become 0, a moment so long ago that no wait
    // follows from it.
    return DateTime(ticks < 0 || ticks > DateTime::Max().Ticks() ? 0 : ticks, DateKind::Local);
}

bool WatchAdEarnCoinsManager::DidWatchAdToday() {
    const TimeSpan since = DateTime::Now() - LastAdDisplayTime();
    // A last advert that lies in the future, as after the clock was set back, doesn't count as
    // watched today.
    return since >= TimeSpan() && since < TimeSpan::FromHours(24);
}

int WatchAdEarnCoinsManager::AdsWatchedTodayCount() {
    return DidWatchAdToday() ? KivoPlayerPrefs::GetInt(WATCHED_ADS_TODAY_COUNT_KEY) : 0;
}

TimeSpan WatchAdEarnCoinsManager::RemainingTimeForAd() {
    const DateTime now = DateTime::Now();
    // With an interval of 60 minutes and an advert 45 minutes ago, 15 remain; after 90 minutes it
    // is zero, not minus 30, because CanShow compares with zero.
    TimeSpan wait = std::max(TimeSpan(), TimeSpanToNextAd() - (now - LastAdDisplayTime()));
    // At 22:00 the sum gives the coming midnight, so 2 hours. At 03:00 it gives the midnight just
    // past, minus 3 hours, and the maximum keeps the ordinary wait. From 05:00 on it is the next
    // midnight again, 19 hours away.
    if (AdsWatchedTodayCount() >=
        FirebaseRemote::Int(FirebaseRemoteKeys::WatchAdEarnCoinsDailyAdLimit, DAILY_LIMIT_DEFAULT))
        wait = std::max(wait, now.AddHours(-5).AddDays(1).Date() - now); // until midnight; not in the small hours
    return wait;
}

void WatchAdEarnCoinsManager::Reset_DEBUG() {
    KivoPlayerPrefs::DeleteKey(LAST_AD_DISPLAY_TIME_KEY);
    KivoPlayerPrefs::DeleteKey(WATCHED_ADS_TODAY_COUNT_KEY);
    KivoPlayerPrefs::Save();
}

void WatchAdEarnCoinsManager::Watch(Container& scene, const std::string& locationId, Callback<> onWatched,
                                    Callback<> onCancelled) {
    if (!CanShow())
        return onCancelled();
    // Bound to this manager when passed on, not to the asking screen. AdWatched goes first, so
    // onWatched already finds the new count and wait.
    const auto watched = [this, onWatched] {
        AdWatched();
        onWatched();
    };
    scene.Get<WaitForAdManager>()->Show(locationId, {this, watched}, std::move(onCancelled));
}

void WatchAdEarnCoinsManager::AdWatched() {
    // Must come before the new time is stored, because the count depends on the old one. With 7
    // adverts, the last 30 hours ago, this writes 1; with the time stored first it would write 8.
    KivoPlayerPrefs::SetInt(WATCHED_ADS_TODAY_COUNT_KEY, AdsWatchedTodayCount() + 1);
    KivoPlayerPrefs::SetString(LAST_AD_DISPLAY_TIME_KEY, std::to_string(DateTime::Now().Ticks()));
    KivoPlayerPrefs::Save();
    watchedAd = true;
    // A newly watched advert lifts the pause that a failed claim has left.
    nextAttemptTime = 0;
    OnAdWatched.RaiseGuarded("an advert was watched");
}

bool WatchAdEarnCoinsManager::IsClaimDue() const {
    return watchedAd && !isClaiming && Time::RealSinceStart() >= nextAttemptTime && mainServer->IsConnected() &&
        mainServer->IsAuthenticated();
}

// Call it only when IsClaimDue says so, as it doesn't check again. beforePayment runs once a token
// is there, so onFailed can come without it if the token request fails.
void WatchAdEarnCoinsManager::Claim(Callback<> beforePayment, Callback<std::int64_t> onPaid, Callback<> onFailed) {
    namespace coins = DataMainServer::FreeCoins;
    constexpr double secondsToNextAttempt = 60;
    isClaiming = true;
    const Callback<> failed(this, [this, onFailed] {
        isClaiming = false;
        // watchedAd and the token stay as they are, so IsClaimDue turns true again after 60
        // seconds and the claim is repeated.
        nextAttemptTime = Time::RealSinceStart() + secondsToNextAttempt;
        onFailed();
    });
    const auto redeem = [=, this](std::int64_t newToken) {
        token = newToken;
        beforePayment();
        coins::WatchedRewardedAdReq request;
        request.RandomToken = newToken;
        mainServer->FreeCoinsService->WatchedRewardedAd(request)
            .SetTarget(this)
            .DelayUntilAuthenticated()
            .RetryUponFailure(1)
            .OnFailed(failed)
            .OnComplete([this, onPaid](const coins::WatchedRewardedAdRes& answer) {
                isClaiming = false;
                // The claim is cleared before onPaid runs, so a listener doesn't find it still
                // due.
                ForgetClaim();
                onPaid(answer.CoinsEarned);
            });
    };
    // A token left from a failed attempt is sent again instead of a new one. Had the server paid
    // and only the answer been lost, a new token could be paid a second time.
    if (token)
        return redeem(*token);
    mainServer->FreeCoinsService->GenerateCoinToken(coins::GenerateCoinTokenReq())
        .SetTarget(this)
        .DelayUntilAuthenticated()
        .RetryUponFailure(1)
        .OnFailed(failed)
        .OnComplete([redeem](const coins::GenerateCoinTokenRes& answer) { redeem(answer.RandomToken); });
}

void WatchAdEarnCoinsManager::ForgetClaim() {
    watchedAd = false;
    token.reset();
}

}
