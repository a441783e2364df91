/*
 * Follows a broken piggy bank with a timed coin offer and moves that offer up one tier after a
 * purchase of it. The store's success event leads to Purchased, which picks coins and tier for
 * UpdateOrRefresh; SetPremiumPiggyOffer then checks, stores and announces the result. The methods
 * share the one offer member, which can outlive its end time, so PremiumPiggyOffer tests it at
 * each read and InitializePurchase alone takes it unchecked. Inject has to come before Initialize,
 * which already uses store.
 */
#include "game/features/store/piggy_bank/PremiumPiggyManager.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/time/IsoDate.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/purchases/PersonalizedPurchases.h"

#include <nlohmann/json.hpp>

namespace kivo {

KIVO_ASSET(PremiumPiggyTiers)

void PremiumPiggyTier::Describe(Fields& f) {
    f("ProductId", ProductId)("Multiplier", Multiplier)("OfferName", OfferName)("MiniButtonTemplate",
                                                                                MiniButtonTemplate);
    f("PiggyDialogTemplate", PiggyDialogTemplate)("PiggyBreakingDialogTemplate", PiggyBreakingDialogTemplate);
}

void PremiumPiggyTiers::Describe(Fields& f) {
    f("tiers", tiers);
}

std::vector<PremiumPiggyTier> PremiumPiggyTiers::Get() const {
    // The clamp keeps the range below inside the list: with five tiers listed, a remote value of 2
    // leaves places 0 and 1, a negative one leaves none, and 9 gives the five.
    const int count =
        std::clamp(FirebaseRemote::Int(FirebaseRemoteKeys::PremiumPiggyMaxTier, 4), 0, static_cast<int>(tiers.size()));
    std::vector<PremiumPiggyTier> usable(tiers.begin(), tiers.begin() + count);
    // Describe does not read Tier, so it is filled in here. Stored offers hold this number, so
    // reordering the list changes which tier they mean.
    for (int place = 0; place < count; ++place)
        usable[place].Tier = place;
    return usable;
}

// None also for a tier that a stored offer still names but the remote limit has since cut off.
std::optional<PremiumPiggyTier> PremiumPiggyTiers::Find(int tier) const {
    const std::vector<PremiumPiggyTier> usable = Get();
    return tier >= 0 && tier < std::ssize(usable) ? std::optional(usable[tier]) : std::nullopt;
}

// The limits are inclusive: an end time equal to now, 1 coin and 10'000'000 coins still pass.
bool PremiumPiggyManager::IsOfferValid(const Offer& offer) {
    return offer.EndTime >= TimeGetter::UtcNow() && offer.Coins >= 1 && offer.Coins <= MAX_COINS_TOTAL;
}

// The largest of three amounts, shown here with the default floor: 20'000 broken coins give the
// floor of 100'000, 600'000 are doubled to 1'200'000, and 3'000'000 stay as they are because
// doubling stops at 2'000'000.
std::int64_t PremiumPiggyManager::FirstOfferCoins(std::int64_t brokenCoins) {
    const std::int64_t doubled = 2 * std::min(brokenCoins, MAX_COINS_FOR_2X);
    const std::int64_t lowest = FirebaseRemote::Long(FirebaseRemoteKeys::BasePremiumPiggyLowestPossibleOffer, 100'000);
    return std::max({std::min(brokenCoins, MAX_COINS_TOTAL), doubled, lowest});
}

void PremiumPiggyManager::Inject(Container& c) {
    c(tiers, store, personalizedPurchases, history);
    // The server sells it only to the account whose piggy was broken.
    c.Get<AuthenticationManager>()->OnAccountChanging.Subscribe(this, [this] { SetPremiumPiggyOffer(std::nullopt); });
}

void PremiumPiggyManager::Initialize() {
    store->OnPurchaseSuccess.Subscribe(this, &PremiumPiggyManager::Purchased);
    const std::string stored = KivoPlayerPrefs::GetString(PREFS_KEY);
    if (stored.empty())
        return;
    try {
        const auto json = nlohmann::json::parse(stored);
        // The new value is complete before it is assigned, so a missing key throws and leaves
        // offer as it was. An offer that has run out is loaded too; PremiumPiggyOffer holds it
        // back.
        offer = {IsoDate::Parse(json.at("EndTime").get<std::string>()), json.at("Coins").get<std::int64_t>(),
                 json.at("Tier").get<int>()};
    } catch (const std::exception& problem) {
        LogUtil::LogException(problem);
    }
}

std::optional<PremiumPiggyManager::Offer> PremiumPiggyManager::PremiumPiggyOffer() const {
    return offer && IsOfferValid(*offer) ? offer : std::nullopt;
}

// An invalid offer counts as none and is stored as the empty string, which Initialize takes for
// nothing stored. The event comes last, so that listeners who ask PremiumPiggyOffer get the new
// state.
void PremiumPiggyManager::SetPremiumPiggyOffer(std::optional<Offer> newOffer) {
    offer = newOffer && IsOfferValid(*newOffer) ? newOffer : std::nullopt;
    KivoPlayerPrefs::SetString(PREFS_KEY,
                               !offer ? ""
                                      : nlohmann::ordered_json{{"EndTime", IsoDate::Text(offer->EndTime)},
                                                               {"Coins", offer->Coins},
                                                               {"Tier", offer->Tier}}
                                            .dump());
    KivoPlayerPrefs::Save();
    OnOfferChanged.RaiseGuarded("another premium piggy");
}

bool PremiumPiggyManager::HasPremiumPiggyOffer(int tier) const {
    return PremiumPiggyOffer() && offer->Tier == tier;
}

void PremiumPiggyManager::InitializePurchase(const PremiumPiggyTier& tier) {
    if (!offer) // one that ran out while its dialog stood open is still honoured
        return;
    // An offer of 300'000 with a multiplier of 3 declares 900'000. TryGetPremiumPiggyTier looks
    // the declaration up by this product and the credited coins, so the two amounts have to agree.
    const std::int64_t coins = offer->Coins * tier.Multiplier;
    Analytics::Event("PremiumPiggyPurchaseClicked", {{"Coins", coins}, {"OfferName", tier.OfferName}});
    PersonalizedIapRewards rewards;
    rewards.Coins = coins;
    personalizedPurchases->DeclareAndPurchase(rewards, tier.ProductId.ProductId,
                                              std::string(ANALYTICS_ORIGIN) + "/" + tier.OfferName);
}

// The product alone is not enough: there must also be a recent declaration for the same coins
// whose origin contains ANALYTICS_ORIGIN, as InitializePurchase writes it. The first tier with
// that product then wins.
std::optional<PremiumPiggyTier> PremiumPiggyManager::TryGetPremiumPiggyTier(const std::string& productId,
                                                                            std::int64_t coins) const {
    PersonalizedIapRewards rewards;
    rewards.Coins = coins;
    const auto declaration = history->TryGetRecentDeclaration(rewards, productId, TimeSpan::FromMinutes(5));
    if (!declaration || declaration->AnalyticsOrigin.find(ANALYTICS_ORIGIN) == std::string::npos)
        return std::nullopt;
    for (const PremiumPiggyTier& tier : tiers->Get())
        if (tier.ProductId.ProductId == productId)
            return tier;
    LogUtil::LogError("PremiumPiggyManager did not find tier for declared purchase.");
    return std::nullopt;
}

void PremiumPiggyManager::Purchased(const std::string& productId, const ProcessPurchaseRes& answer) {
    // Without bought coins only the break of an ordinary piggy bank matters; it starts the row at
    // tier 0, provided the configuration allows that tier.
    if (answer.PurchasedCoinAmount <= 0) {
        if (IAPProductIdPrefixes::IsPiggyBreak(productId) && tiers->Find(0))
            UpdateOrRefresh(FirstOfferCoins(answer.PurchasedPiggyBankCoinAmount), 0);
        return;
    }
    const auto bought = TryGetPremiumPiggyTier(productId, answer.PurchasedCoinAmount);
    if (!bought)
        return;
    // The next tier takes over the coins before multiplication, or 1'000'000 if the offer ran out
    // before the purchase was credited. After the last tier the offer is cleared.
    if (tiers->Find(bought->Tier + 1))
        UpdateOrRefresh(PremiumPiggyOffer() ? offer->Coins : MAX_COINS_FOR_2X, bought->Tier + 1);
    else
        SetPremiumPiggyOffer(std::nullopt);
}

// The better of the two offers gets a new day.
void PremiumPiggyManager::UpdateOrRefresh(std::int64_t coins, int tier) {
    Offer next{TimeGetter::UtcNow() + INITIAL_OFFER_TIME, coins, tier};
    // Pairs compare the tier first and coins only on a tie: a running offer of tier 1 with 500'000
    // outlasts a new one of tier 0 with 2'000'000, but takes the new end time.
    if (PremiumPiggyOffer() && std::pair(offer->Tier, offer->Coins) > std::pair(tier, coins))
        next = {next.EndTime, offer->Coins, offer->Tier};
    SetPremiumPiggyOffer(next);
}

}
