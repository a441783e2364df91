/*
 * Limits how often the offer to remove adverts follows a closed one, by a cap and an interval
 * within a run and a stored countdown across launches. ShouldShow uses up these countdowns, and
 * IncrementShowCount sets them again when an offer is shown. The dialog closes itself once the
 * matching product is bought.
 */
#include "game/features/adverts/interstitial/NoMoreAds.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/purchases/IAPStore.h"

namespace kivo {

KIVO_COMPONENT(NoMoreAdsOfferDialog)
KIVO_COMPONENT(HideIfPlayerHasNeverSeenAds)

bool NoMoreAdsOffer::ShouldShow() {
    // The first question of a run uses up one launch of the stored countdown and silences the
    // offer for the rest of that run. A launch in which nobody asks does not count.
    if (std::exchange(freshLaunch, false))
        if (const int launchesToSkip = KivoPlayerPrefs::GetInt(NO_MORE_ADS_LAUNCH_COUNTDOWN_KEY); launchesToSkip > 0) {
            KivoPlayerPrefs::SetInt(NO_MORE_ADS_LAUNCH_COUNTDOWN_KEY, launchesToSkip - 1);
            KivoPlayerPrefs::Save();
            showOfferDuringThisLaunch = false;
        }
    if (!showOfferDuringThisLaunch ||
        _showCount >= FirebaseRemote::Int(FirebaseRemoteKeys::NoMoreAdsMaxOfferCountPerLaunch, 2))
        return false;
    // After an offer the interval, 1 by default, lets one advert pass without it; the next may
    // bring it again, up to the cap.
    if (_intervalCountdown < 1)
        return true;
    --_intervalCountdown;
    return false;
}

void NoMoreAdsOffer::IncrementShowCount() {
    constexpr int often = 14, launchesOfPeace = 8;
    ++_showCount;
    _intervalCountdown = FirebaseRemote::Int(FirebaseRemoteKeys::NoMoreAdsOfferInterval, 1);
    const int total = KivoPlayerPrefs::GetInt(NO_MORE_ADS_TOTAL_SHOW_KEY) + 1;
    KivoPlayerPrefs::SetInt(NO_MORE_ADS_TOTAL_SHOW_KEY, total);
    // From the 15th offer on, each one sets the countdown to 8 launches. The current run is not
    // affected, as it has already read the countdown.
    if (total > often)
        KivoPlayerPrefs::SetInt(NO_MORE_ADS_LAUNCH_COUNTDOWN_KEY, launchesOfPeace);
    KivoPlayerPrefs::Save();
}

void NoMoreAdsOfferDialog::Inject(Container& c) {
    c(_dialog, _iapStore);
}

void NoMoreAdsOfferDialog::Start() {
    _iapStore->OnPurchaseSuccess.Subscribe(this, [this](const std::string& productId, const auto&) {
        if (IAPProductIdPrefixes::IsNoMoreAds(productId))
            _dialog->CloseDialog();
    });
    Analytics::Event("NoMoreAdsOfferDialogShown");
}

void HideIfPlayerHasNeverSeenAds::Inject(Container& c) {
    c(localStatsService, iapStore);
}

void HideIfPlayerHasNeverSeenAds::Awake() {
    // Attempts are read once on waking, so a first advert later on does not bring the object back
    // by itself.
    if (localStatsService->Stats().InterstitialAdsShowAttempts < 1 || iapStore->TotalIAPCount() > 0)
        SetActive(false);
}

}
