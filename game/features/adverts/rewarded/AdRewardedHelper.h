#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"

namespace kivo {

class AppsFlyerWrapper;
class KivoAdDataFetcher;
class LocalStatsService;
class MainServerConnection;
class RewardedAdController;

// Adverts are only loaded ahead for those who have lately watched one.
class IRewardedAdRequestFilter {
public:
    virtual ~IRewardedAdRequestFilter() = default;
    virtual bool ShouldRequest() const = 0;
    virtual void RewardedShown() = 0;
    virtual int DaysSinceLastRewardedAd() const = 0; // -1: never
};

class RewardedAdRequestFilter : public IRewardedAdRequestFilter {
public:
    static constexpr int NOT_SET = -1, DAYS_TO_STOP_PRELOADING = 7;
    static constexpr char LAST_REWARDED_AD[] = "LAST_REWARDED_AD";

    bool ShouldRequest() const override;
    void RewardedShown() override;
    int DaysSinceLastRewardedAd() const override;
};

// Chooses between the network's rewarded advert and the game's own, and shows it. Screens ask WaitForAdManager.
class AdRewardedHelper : public Mortal {
public:
    void Inject(Container& c);
    void Injected();

    bool IsSupported() const;
    bool Loaded() const; // after the player's request the network has a head start, unless it has lately failed
    void ForcePreload();
    void UserClickedToViewRewardedAd();

    // The reward waits until the player is logged in, also beyond the end of the scene.
    void ShowLoadedAd(const std::string& locationId, Callback<> onReward, Callback<> onCancelled);

private:
    void TryLoadPrimaryAd();

    RewardedAdController *rewardedAdControllerPrimary = nullptr, *rewardedAdControllerFallback = nullptr;
    LocalStatsService* localStatsService = nullptr;
    IRewardedAdRequestFilter* rewardedAdRequestFilter = nullptr;
    AppsFlyerWrapper* appsFlyerWrapper = nullptr;
    MainServerConnection* mainServerConnection = nullptr;
    KivoAdDataFetcher* _kivoAdDataFetcher = nullptr;

    // The calendar's first day stands for never.
    DateTime _primaryAdLoadingLastLoadingFailTime, _lastUserIntentionClickTime, _lastPrimaryAdRequestTime;
};

}
