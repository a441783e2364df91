/*
 * Decides at a break between screens whether an interstitial appears and who supplies it.
 * TryShowAd asks the show predicate, then looks for a loaded advert: the primary controller goes
 * first, the fallback gets its turn through a stored credit, and with neither loaded a promo
 * dialog may be queued instead. The callbacks handed to the controller do the bookkeeping, and
 * closing also leads to the offer to remove adverts. The caller's onDone marks the end of the
 * break, which lets a sequence wait for it.
 */
#include "game/features/adverts/interstitial/AdInterstitialHelper.h"
#include "game/features/adverts/AdControllers.h"
#include "game/features/adverts/AdNames.h"
#include "game/features/adverts/in_house/KivoAdDataFetcher.h"
#include "game/features/adverts/interstitial/AdInterstitialShowCoordinator.h"
#include "game/features/adverts/interstitial/NoMoreAds.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/configuration/MonkeyTester.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/LocText.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/analytics/AppsFlyerWrapper.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/notifications/NotificationAssets.h"
#include "game/ui/dialogs/SequenceRunner.h"

namespace kivo {

// A stored date carries its kind in the two highest bits.
static constexpr std::int64_t storedTicks = 0x3FFF'FFFF'FFFF'FFFF, storedAsLocal = INT64_MIN;

void CrossPromoOffer::Inject(Container& c) {
    c(_sequenceRunner);
}

// Takes the stored number without its two top bits as UTC ticks. A missing, unreadable or too
// large number counts as a show one day ago, far beyond the 30 seconds ShouldShow asks for, so the
// offer is free to appear.
DateTime CrossPromoOffer::LastOfferShowTime() {
    const auto stored = ParseNumber<std::int64_t>(KivoPlayerPrefs::GetString(LAST_OFFER_SHOW_TIME_KEY));
    if (!stored || (*stored & storedTicks) > DateTime::Max().Ticks())
        return DateTime::Now().AddDays(-1);
    return DateTime(*stored & storedTicks, DateKind::Utc).ToLocal();
}

bool CrossPromoOffer::ShouldShow() {
    return FirebaseRemote::Bool(FirebaseRemoteKeys::CrossPromoOfferEnabled, true) &&
        (DateTime::Now() - LastOfferShowTime()).TotalSeconds() > MIN_TIME_WITHOUT_OFFER;
}

void CrossPromoOffer::Show() {
    // The flag sets the sign bit, so the stored text is a negative number; LastOfferShowTime masks
    // that bit off again.
    KivoPlayerPrefs::SetString(LAST_OFFER_SHOW_TIME_KEY, std::to_string(DateTime::UtcNow().Ticks() | storedAsLocal));
    Analytics::Event("OfferInsteadOfInterstitialShown");
    _sequenceRunner->AddDialog("UI/MarlowenPromoDialog");
}

void AdInterstitialHelper::Inject(Container& c) {
    scene = &c;
    c(_interstitialAdControllerPrimary, _appsFlyerWrapper, _localStatsService, _adInterstitialShowPredicate);
    c(_noMoreAdsOffer, _crossPromoOffer, _sequenceRunner).Optional(_kivoAdDataFetcher); // none in a browser
    c.WithId(_interstitialAdControllerFallback, AdInjectIds::AdControllerFallback);
}

bool AdInterstitialHelper::IsLoaded() const {
    return _interstitialAdControllerPrimary->IsLoaded() || _interstitialAdControllerFallback->IsLoaded();
}

void AdInterstitialHelper::TryLoadAd() {
    if (!_adInterstitialShowPredicate->ShouldShow())
        return;
    _interstitialAdControllerPrimary->LoadAd();
    _interstitialAdControllerFallback->LoadAd();
}

void AdInterstitialHelper::TryShowAd(const std::string& location, Callback<> onDone) {
    if (MonkeyTester::MonkeyTesterActive || !_adInterstitialShowPredicate->ShouldShow())
        return onDone();
    if (_kivoAdDataFetcher)
        _kivoAdDataFetcher->DetermineNextAdIfCurrentOneIsNotCached();
    // The load started here can serve a later break; this one ends at once, without waiting for
    // the load or for the promo dialog.
    if (!IsLoaded()) {
        TryLoadAd();
        if (_crossPromoOffer->ShouldShow())
            _crossPromoOffer->Show();
        return onDone();
    }
    const bool isPrimary = _interstitialAdControllerPrimary->IsLoaded();
    if (!isPrimary)
        _interstitialAdControllerPrimary->LoadAd();
    _localStatsService->Modify([](LocalStats& stats) { ++stats.InterstitialAdsShowAttempts; });
    // IsOwnAdvertDue changes the stored credit, so it must not be called while a primary advert is
    // ready; the order of this test sees to that.
    if (!isPrimary && !IsOwnAdvertDue())
        return onDone();

    const std::string own = isPrimary ? "" : "Kivo";
    Analytics::Event("ShowInterstitial" + own + "Ad", {{"location", location}});
    const auto shown = [this, own, location] {
        Analytics::Event("ShowInterstitial" + own + "AdSuccess", {{"location", location}});
        _appsFlyerWrapper->SendEvent("InterstitialAdImpression");
        _appsFlyerWrapper->SendAdViewEvent();
        _adInterstitialShowPredicate->HandleAdShown();
    };
    // shownAt is taken when this callback is built, just before ShowAd, so the three seconds below
    // run from the request and not from the shown report.
    const auto closed = [this, own, location, onDone, shownAt = TimeGetter::UtcNow()] {
        Analytics::Event("CloseInterstitial" + own + "Ad", {{"location", location}});
        if (DateTimeReadabilityHelperExtensions::OccuredWithinLast(shownAt, TimeSpan::FromSeconds(3)))
            Analytics::Event(own + "AdInterstitialCancelledQuickly", {{"LocationId", location}});
        // Has to precede OfferToRemoveAdverts, which tests this count against its interval.
        _localStatsService->Modify([](LocalStats& stats) { ++stats.InterstitialAdsShowCompletes; });
        OfferToRemoveAdverts();
        onDone();
    };
    (isPrimary ? _interstitialAdControllerPrimary : _interstitialAdControllerFallback)
        ->ShowAd(location, {this, shown}, {this, closed});
}

// The game's own adverts earn nothing, so they take only a share of the attempts.
bool AdInterstitialHelper::IsOwnAdvertDue() {
    const float step = FirebaseRemote::Float(FirebaseRemoteKeysExternal::KivoInterstitialAdAccIncrement, 0.5f);
    const float gathered = std::clamp(step, 0.0f, 1.0f) + KivoPlayerPrefs::GetFloat(FallbackAdAccFirebaseKey);
    // With the default step of 0.5 the credit goes 0.5, 1.0, 1.5; as 1.0 is not above 1, the third
    // attempt is the one that is due, and the credit restarts at 0 without keeping the 0.5 left
    // over. A step of 0 adds nothing, and one above 1 counts as 1.
    const bool isDue = gathered > 1;
    if (isDue)
        LogUtil::Log(
            "Showing kivo interstitial ad, because fallbackAdAccAfter = {0}. kivoInterstitialAdAcc will be set to 0.",
            gathered);
    else
        LogUtil::Log("Did not show kivo interstitial ad, because fallbackAdAccAfter = {0}", gathered);
    KivoPlayerPrefs::SetFloat(FallbackAdAccFirebaseKey, isDue ? 0 : gathered);
    return isDue;
}

void AdInterstitialHelper::OfferToRemoveAdverts() {
    // A refusal can use up part of the offer's countdown, so this is asked once for each closed
    // advert.
    if (_noMoreAdsOffer->ShouldShow()) {
        // Counted by a step of the sequence just ahead of the dialog, so an offer still waiting in
        // the queue is not counted yet.
        _sequenceRunner->AddAction([offer = _noMoreAdsOffer] { offer->IncrementShowCount(); });
        _sequenceRunner->AddDialog(NoMoreAdsOfferDialog::resource);
    } else if (_localStatsService->Stats().InterstitialAdsShowCompletes %
                   Constants::AD_PURCHASE_TO_REMOVEADS_SHOW_INTERVAL ==
               0)
        Run::AfterRealtime(0.8f, [picture = scene->Get<NotificationImages>()->WatchAd] {
            Banners::DisplayNotification(LocText::NOTIFICATION_PURHCASE_TO_REMOVEADS(), {.image = picture});
        });
}

// The sequence goes on when onComplete is called, so a new early return in TryShowAd must call it
// as well. The location is copied because the step runs later.
void AdInterstitialHelper::AddTryShowAdToSequence(SequenceRunner& sequenceRunner, const std::string& location) {
    sequenceRunner.AddWaitFor([this, location](Callback<> onComplete) { TryShowAd(location, std::move(onComplete)); });
}

}
