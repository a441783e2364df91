/*
 * Decides which of two rewarded adverts is loaded and shown, the primary one or the fallback, and
 * sees the player's reward through. Adverts are requested at the start only if the filter finds a
 * recent view, while a click to watch requests them regardless. Screens then poll Loaded and call
 * ShowLoadedAd, which picks the advert, counts it and arranges the next primary load. Three
 * timestamps steer this: the last failure, the last click and the last primary request.
 */
#include "game/features/adverts/rewarded/AdRewardedHelper.h"
#include "game/features/adverts/AdControllers.h"
#include "game/features/adverts/AdNames.h"
#include "game/features/adverts/in_house/KivoAdDataFetcher.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/configuration/MonkeyTester.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/analytics/AppsFlyerWrapper.h"

namespace kivo {

using DateTimeReadabilityHelperExtensions::OccuredWithinLast;

int RewardedAdRequestFilter::DaysSinceLastRewardedAd() const {
    const auto ticks = ParseNumber<std::int64_t>(KivoPlayerPrefs::GetString(LAST_REWARDED_AD));
    // Text that doesn't parse, or a value that isn't positive, counts as never.
    return ticks && *ticks > 0 ? TimeSpan(TimeGetter::UtcNow().Ticks() - *ticks).Days() : NOT_SET;
}

bool RewardedAdRequestFilter::ShouldRequest() const {
    const int days = DaysSinceLastRewardedAd();
    // NOT_SET is -1 and would pass the upper limit, so it is ruled out first. With the default of
    // 7, a view 7 days ago still allows preloading and one 8 days ago doesn't.
    return days != NOT_SET &&
        days <= FirebaseRemote::Int(FirebaseRemoteKeys::RewardedAd_DaysToStopPreloading, DAYS_TO_STOP_PRELOADING);
}

// Called when a reward is earned, not when an advert opens, so cancelled views don't prolong the
// preloading.
void RewardedAdRequestFilter::RewardedShown() {
    KivoPlayerPrefs::SetString(LAST_REWARDED_AD, std::to_string(TimeGetter::UtcNow().Ticks()));
    KivoPlayerPrefs::Save();
}

void AdRewardedHelper::Inject(Container& c) {
    c(rewardedAdControllerPrimary, localStatsService, rewardedAdRequestFilter, appsFlyerWrapper, mainServerConnection);
    c.WithId(rewardedAdControllerFallback, AdInjectIds::AdControllerFallback);
    c.Optional(_kivoAdDataFetcher); // none in a browser
}

void AdRewardedHelper::Injected() {
    // Subscribed before the first request below, so that even an immediate failure is recorded.
    rewardedAdControllerPrimary->OnAdLoadingFailed.Subscribe(
        this, [this] { _primaryAdLoadingLastLoadingFailTime = TimeGetter::UtcNow(); });
    if (!rewardedAdRequestFilter->ShouldRequest())
        return;
    LogUtil::Log("[Inject] preloading rewarded ads");
    TryLoadPrimaryAd();
    rewardedAdControllerFallback->RequestAd();
}

bool AdRewardedHelper::IsSupported() const {
    return !MonkeyTester::MonkeyTesterActive &&
        (rewardedAdControllerPrimary->IsSupported() || rewardedAdControllerFallback->IsSupported());
}

bool AdRewardedHelper::Loaded() const {
    if (MonkeyTester::MonkeyTesterActive)
        return false;
    if (rewardedAdControllerPrimary->IsLoaded())
        return true;
    const float headStart = FirebaseRemote::Float(FirebaseRemoteKeysExternal::RewardedAdPrimaryLoadMinTime, 15);
    // All three must hold for the fallback to be kept back. With 15 seconds, a fallback ready 2
    // seconds after the click is reported only once 15 have passed, or as soon as the primary
    // fails. Times never set lie far in the past, so they count neither as a failure nor as a
    // click.
    const bool mayStillCome = rewardedAdControllerPrimary->IsSupported() &&
        !OccuredWithinLast(_primaryAdLoadingLastLoadingFailTime, TimeSpan::FromHours(2)) &&
        OccuredWithinLast(_lastUserIntentionClickTime, TimeSpan::FromSeconds(headStart));
    return !mayStillCome && rewardedAdControllerFallback->IsLoaded();
}

void AdRewardedHelper::ForcePreload() {
    LogUtil::Log("force preloading rewarded ads");
    TryLoadPrimaryAd();
    rewardedAdControllerFallback->RequestAd();
}

void AdRewardedHelper::UserClickedToViewRewardedAd() {
    // Starts the head start that Loaded measures.
    _lastUserIntentionClickTime = TimeGetter::UtcNow();
    ForcePreload();
    if (_kivoAdDataFetcher) {
        _kivoAdDataFetcher->TryDetermineNextAd(); // the catalogue may have been out of reach at the start
        _kivoAdDataFetcher->DetermineNextAdIfCurrentOneIsNotCached();
    }
}

void AdRewardedHelper::TryLoadPrimaryAd() {
    // At most one primary request in two minutes, however often the callers ask.
    if (OccuredWithinLast(_lastPrimaryAdRequestTime, TimeSpan::FromMinutes(2)))
        return LogUtil::Log("ignoring primary ad load given that we requested one {0} ago",
                            TimeGetter::UtcNow() - _lastPrimaryAdRequestTime);
    if (rewardedAdControllerPrimary->IsLoaded() || rewardedAdControllerPrimary->IsLoading())
        return;
    LogUtil::Log("loading primary as because it was not loaded and not loading");
    rewardedAdControllerPrimary->RequestAd();
    // Set only after a real request: a call that found an advert loaded or loading doesn't start
    // the two minutes.
    _lastPrimaryAdRequestTime = TimeGetter::UtcNow();
}

void AdRewardedHelper::ShowLoadedAd(const std::string& locationId, Callback<> onReward, Callback<> onCancelled) {
    if (MonkeyTester::MonkeyTesterActive)
        return onCancelled();
    // Fixed here for the reports and the choice below, as the loaded state may change once the
    // advert is shown.
    const bool isPrimary = rewardedAdControllerPrimary->IsLoaded();
    // This advert is being used up, so its request no longer counts. Requested at 12:00:00 and
    // closed at 12:01:00, it would otherwise hold back the next load until 12:02:00.
    if (isPrimary)
        _lastPrimaryAdRequestTime = {};
    else
        TryLoadPrimaryAd();

    const auto report = [isPrimary, locationId](const char* step) {
        Analytics::Event(std::string(isPrimary ? "AdRewarded" : "KivoAdRewarded") + step, {{"LocationId", locationId}});
    };
    report("Start");
    localStatsService->Modify([](LocalStats& stats) { ++stats.RewardedAdStartCount; });

    // The scene may end under the advert: these two hold on to nothing of it.
    const Callback<> loadNext(this, &AdRewardedHelper::TryLoadPrimaryAd);
    // The services are copied into captures of their own: naming the members inside would capture
    // this, and the reward has to work without the helper.
    const auto rewarded = [=, stats = localStatsService, attribution = appsFlyerWrapper,
                           filter = rewardedAdRequestFilter, server = mainServerConnection] {
        stats->Modify([](LocalStats& s) { ++s.RewardedAdCompleteCount; });
        report("Complete");
        if (isPrimary) {
            attribution->SendEvent("RewardedAdComplete");
            attribution->SendAdViewEvent();
        }
        // Statistics and the filter are updated at once, while the payment below waits for the
        // login.
        filter->RewardedShown();
        const auto pay = [=] {
            LogUtil::Log("Loading a new primary ad, because previous primary ad played out fully and onReward was "
                         "called - ONLINE_ONLY");
            onReward.Run("an advert's reward");
            loadNext();
        };
        // A connection that broke under the advert needs a moment to be noticed.
        Run::AfterFrames(2, [=] { server->RunAfterAuthentication([=] { Run::NextFrame(pay); }); });
    };
    // The time is taken just before the advert is shown: a cancel after 2 seconds is reported as
    // quick, one after 5 is not.
    const auto cancelled = [=, shownAt = TimeGetter::UtcNow()] {
        LogUtil::Log("Loading a new primary ad, because previous previous primary ad was cancelled");
        if (OccuredWithinLast(shownAt, TimeSpan::FromSeconds(3)))
            report("CancelledQuickly");
        onCancelled();
        loadNext();
    };
    (isPrimary ? rewardedAdControllerPrimary : rewardedAdControllerFallback)->ShowAd(locationId, rewarded, cancelled);
}

}
