#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "engine/core/Templates.h"
#include "game/services/purchases/IAPStoreSystem.h"

// A broken piggy bank is followed for a day by a golden one, and each that is bought by the next finer one.

namespace kivo {

class IAPStore;
class PersonalizedIAPHelper;
class PersonalizedPurchaseDeclarationHistory;

struct PremiumPiggyTier {
    void Describe(Fields& f);

    IAPProductId ProductId;
    int Multiplier = 1; // of the offer's coins
    TemplatePath MiniButtonTemplate, PiggyDialogTemplate, PiggyBreakingDialogTemplate;
    std::string OfferName;
    int Tier = 0; // its place in the list
};

class PremiumPiggyTiers : public Asset {
public:
    static constexpr char resource[] = "UI/PiggyBank/PremiumPiggy/PremiumPiggyTiers";

    void Describe(Fields& f) override;
    std::vector<PremiumPiggyTier> Get() const; // as many as the remote configuration allows
    std::optional<PremiumPiggyTier> Find(int tier) const;

private:
    std::vector<PremiumPiggyTier> tiers;
};

// Keeps the present offer, on this device only.
class PremiumPiggyManager : public Initializable, public Mortal {
public:
    static constexpr TimeSpan INITIAL_OFFER_TIME{24, 0, 0};
    static constexpr char ANALYTICS_ORIGIN[] = "PremiumPiggyManager", PREFS_KEY[] = "GOLDEN_PIG_OFFER";
    static constexpr std::int64_t MAX_COINS_TOTAL = 10'000'000, MAX_COINS_FOR_2X = 1'000'000;

    struct Offer {
        DateTime EndTime;
        std::int64_t Coins = 0;
        int Tier = 0;
    };
    static bool IsOfferValid(const Offer& offer);
    static std::int64_t FirstOfferCoins(std::int64_t brokenCoins);

    void Inject(Container& c);
    void Initialize() override;

    std::optional<Offer> PremiumPiggyOffer() const; // none once it has run out
    void SetPremiumPiggyOffer(std::optional<Offer> newOffer);
    bool HasPremiumPiggyOffer(int tier) const;
    Event<> OnOfferChanged;

    void InitializePurchase(const PremiumPiggyTier& tier);
    // Which tier a credited purchase was, if it was one.
    std::optional<PremiumPiggyTier> TryGetPremiumPiggyTier(const std::string& productId, std::int64_t coins) const;

private:
    void Purchased(const std::string& productId, const ProcessPurchaseRes& answer);
    void UpdateOrRefresh(std::int64_t coins, int tier);

    PremiumPiggyTiers* tiers = nullptr;
    IAPStore* store = nullptr;
    PersonalizedIAPHelper* personalizedPurchases = nullptr;
    PersonalizedPurchaseDeclarationHistory* history = nullptr;
    std::optional<Offer> offer;
};

}
