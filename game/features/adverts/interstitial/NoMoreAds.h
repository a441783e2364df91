#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/ui/dialogs/IDialog.h"

// Any purchase ends the interstitials; "no more ads" is the one that is made for it.

namespace kivo {

class IAPStore;
class LocalStatsService;

// Whether a closed advert is followed by the offer: a few times a run, and rarely once it was often refused.
class NoMoreAdsOffer {
public:
    static constexpr char NO_MORE_ADS_TOTAL_SHOW_KEY[] = "NO_MORE_ADS_TOTAL_SHOW_KEY",
                          NO_MORE_ADS_LAUNCH_COUNTDOWN_KEY[] = "NO_MORE_ADS_LAUNCH_COUNTDOWN_KEY";

    bool ShouldShow(); // asked once for each advert
    void IncrementShowCount();

private:
    int _showCount = 0, _intervalCountdown = 0;
    bool freshLaunch = true, showOfferDuringThisLaunch = true;
};

class NoMoreAdsOfferDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/SpecialOffers/Dialogs/NoMoreAdsOfferDialog";
    void Inject(Container& c) override;
    void Start() override;

private:
    Ref<IDialog> _dialog;
    IAPStore* _iapStore = nullptr;
};

class HideIfPlayerHasNeverSeenAds : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Awake() override;

private:
    LocalStatsService* localStatsService = nullptr;
    IAPStore* iapStore = nullptr;
};

}
