#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "game/features/match/AfterTheGame.h"

namespace kivo {

class AppsFlyerWrapper;
class IAdInterstitialShowPredicate;
class InterstitialAdController;
class KivoAdDataFetcher;
class LocalStatsService;
class NoMoreAdsOffer;
class SequenceRunner;

// Praises the maker's other game where an advert was due and none was ready.
class CrossPromoOffer {
public:
    static constexpr char LAST_OFFER_SHOW_TIME_KEY[] = "LAST_OFFER_SHOW_TIME_KEY";
    static constexpr int MIN_TIME_WITHOUT_OFFER = 30; // seconds

    void Inject(Container& c);
    static DateTime LastOfferShowTime(); // local
    static bool ShouldShow();
    void Show();

private:
    SequenceRunner* _sequenceRunner = nullptr;
};

// Shows an advert between two screens if one is due: the network's, else now and then the game's own.
class AdInterstitialHelper : public Mortal, public IInterstitialAdverts {
public:
    static constexpr char FallbackAdAccFirebaseKey[] = "FallbackAdAccFirebaseKey";

    void Inject(Container& c);

    bool IsLoaded() const;
    void TryLoadAd();
    void TryShowAd(const std::string& location, Callback<> onDone = {}); // done at once where nothing is shown
    void AddTryShowAdToSequence(SequenceRunner& sequenceRunner,
                                const std::string& location) override; // and waits for its end

private:
    static bool IsOwnAdvertDue();
    void OfferToRemoveAdverts();

    Container* scene = nullptr;
    InterstitialAdController *_interstitialAdControllerPrimary = nullptr, *_interstitialAdControllerFallback = nullptr;
    AppsFlyerWrapper* _appsFlyerWrapper = nullptr;
    LocalStatsService* _localStatsService = nullptr;
    IAdInterstitialShowPredicate* _adInterstitialShowPredicate = nullptr;
    NoMoreAdsOffer* _noMoreAdsOffer = nullptr;
    CrossPromoOffer* _crossPromoOffer = nullptr;
    SequenceRunner* _sequenceRunner = nullptr;
    KivoAdDataFetcher* _kivoAdDataFetcher = nullptr;
};

}
