#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"

namespace kivo {

class MainServerConnection;

// Coins for watching an advert: how long the player must wait for the next, and the claim of the one he has watched.
// That claim stands until the server has paid it.
class WatchAdEarnCoinsManager : public Mortal {
public:
    static constexpr char LAST_AD_DISPLAY_TIME_KEY[] = "LAST_AD_DISPLAY_TIME_KEY",
                          WATCHED_ADS_TODAY_COUNT_KEY[] = "WATCHED_ADS_TODAY_COUNT_KEY";
    static constexpr int DAILY_LIMIT_DEFAULT = 24;

    void Inject(Container& c);

    bool CanShow() const { return RemainingTimeForAd() == TimeSpan(); }
    static TimeSpan RemainingTimeForAd();
    static TimeSpan TimeSpanToNextAd();
    static DateTime LastAdDisplayTime(); // local
    static bool DidWatchAdToday();       // within 24 hours
    static int AdsWatchedTodayCount();
    static void Reset_DEBUG();

    // Shows an advert, if one may be watched, and counts it also when the asking screen has gone meanwhile.
    void Watch(Container& scene, const std::string& locationId, Callback<> onWatched = {}, Callback<> onCancelled = {});
    void AdWatched();
    Event<> OnAdWatched;
    bool WatchedAd() const { return watchedAd; }

    bool IsClaimDue() const;
    void Claim(Callback<> beforePayment, Callback<std::int64_t> onPaid, Callback<> onFailed);
    void ForgetClaim(); // another player is logged in

    Ref<Transform> OverrideEarningSource; // where the coins fly from, while it exists

private:
    MainServerConnection* mainServer = nullptr;
    bool watchedAd = false, isClaiming = false;
    std::optional<std::int64_t> token; // asked for again, it is paid once
    double nextAttemptTime = 0;
};

}
