/*
 * Names the products the game sells and sorts them into kinds. KIVO_PRODUCTS is the one list: it
 * is expanded here into a constant for each id and in GetAllProductIds into the vector of all of
 * them, so a new product needs only a new entry there. Its kind follows from how its id begins,
 * which the Is… functions test. They share one signature, so that IAPStore and Discounts can take
 * them as plain function pointers.
 */
#pragma once
#include "engine/phone/Purchases.h"

#include <optional>
#include <string>
#include <vector>

namespace kivo {

class FieldSource;
using ProductType = Purchases::ProductType;

// clang-format off
#define KIVO_PRODUCTS(P) \
    P(CoinsPack1, "coinpack1") P(CoinsPack2, "coinpack2") P(CoinsPack3, "coinpack3") \
    P(CoinsPack4, "coinpack4") P(CoinsPack5, "coinpack5") P(CoinsPack6, "coinpack6") \
    P(StarterPackLevelBoost1, "starterlevelboost1") P(StarterPackLevelBoost2, "starterlevelboost2") \
    P(StarterPackLevelBoost3, "starterlevelboost3") \
    P(PiggyBreak1, "piggybreak1") \
    P(DeluxeSpinTicket1, "deluxespinticket1") P(DeluxeSpinTicket2, "deluxespinticket2") \
    P(DeluxeSpinTicket3, "deluxespinticket3") P(DeluxeSpinTicket4, "deluxespinticket4") \
    P(DeluxeSpinTicket5, "deluxespinticket5") P(DeluxeSpinTicket6, "deluxespinticket6") \
    P(CoinsOffer01, "offer01") P(CoinsOffer02, "offer02") \
    P(CoinsOffer1, "offer1") P(CoinsOffer2, "offer2") P(CoinsOffer3, "offer3") \
    P(DiceCharges1, "charges1") P(DiceCharges2, "charges2") P(DiceCharges3, "charges3") P(DiceCharges4, "charges4") \
    P(DiceGiftboxTier2, "giftbox_tier2") P(DiceGiftboxTier3, "giftbox_tier3") \
    P(GiftCoinsPack1, "gift.coinpack1") P(GiftCoinsPack2, "gift.coinpack2") \
    P(GiftDiceGiftboxTier2, "gift.giftbox_tier2") P(GiftDiceGiftboxTier3, "gift.giftbox_tier3") \
    P(NoMoreAds1, "nomoreads1") P(NoMoreAds2, "nomoreads2") \
    P(AllRoomsUnlocked, "allroomsunlocked") \
    P(PersonalizedTier1, "personalized.tier1") P(PersonalizedTier2, "personalized.tier2") \
    P(PersonalizedTier5, "personalized.tier5") P(PersonalizedTier10, "personalized.tier10") \
    P(PersonalizedTier20, "personalized.tier20") P(PersonalizedTier50, "personalized.tier50") \
    P(PersonalizedTier100, "personalized.tier100") \
    P(BattlePass, "battlepassticket") P(BattlePassWithBoost, "battlepassticket_withboost")
// clang-format on

// What the game sells. All of it is consumable; what a product gives, the server says.
struct IAPProductIdList {
// The literals are joined by the compiler: CoinsPack1 becomes "pelrando.coinpack1". The list
// itself holds the ids without the common beginning.
#define KIVO_PRODUCT(Name, id) static constexpr const char* Name = "pelrando." id;
    KIVO_PRODUCTS(KIVO_PRODUCT)
#undef KIVO_PRODUCT

    static std::vector<std::string> GetAllProductIds(std::optional<ProductType> filter = {});
};

// The kinds of products, told apart by how their ids begin, whatever the case.
struct IAPProductIdPrefixes {
    // These must stay in lower case, because Begins lowers only the letters of the id. The deluxe
    // spin tickets have no prefix here, so they belong to none of these kinds.
    static constexpr std::string_view CoinPack = "pelrando.coinpack", PiggyBreak = "pelrando.piggybreak",
                                      StarterPack = "pelrando.starter", Offer = "pelrando.offer",
                                      Charges = "pelrando.charges", Giftbox = "pelrando.giftbox",
                                      NoMoreAds = "pelrando.nomoreads", GiftToSend = "pelrando.gift.",
                                      AllRoomsUnlocked = "pelrando.allroomsunlocked",
                                      PersonalizedOffer = "pelrando.personalized.",
                                      BattlePass = "pelrando.battlepassticket";

    static bool IsCoinPack(std::string_view id) { return Begins(id, CoinPack); }
    static bool IsPiggyBreak(std::string_view id) { return Begins(id, PiggyBreak); }
    // Covers the three starterlevelboost products.
    static bool IsStarterPack(std::string_view id) { return Begins(id, StarterPack); }
    // Personalized offers are not among these; they have a prefix of their own.
    static bool IsOfferPack(std::string_view id) { return Begins(id, Offer); }
    static bool IsChargesPack(std::string_view id) { return Begins(id, Charges); }
    // Misses "pelrando.gift.giftbox_tier2", which is a gift to send; MentionsGiftbox finds both.
    static bool IsGiftbox(std::string_view id) { return Begins(id, Giftbox); }
    static bool IsNoMoreAds(std::string_view id) { return Begins(id, NoMoreAds); }
    // The dot at the prefix's end matters: without it "pelrando.giftbox_tier2" would count as a
    // gift to send too.
    static bool IsGiftToSend(std::string_view id) { return Begins(id, GiftToSend); }
    static bool IsAllRoomsUnlocked(std::string_view id) { return Begins(id, AllRoomsUnlocked); }
    static bool IsPersonalizedOffer(std::string_view id) { return Begins(id, PersonalizedOffer); }
    // True with and without the boost, as "pelrando.battlepassticket_withboost" begins with the id
    // of the plain one.
    static bool IsBattlePass(std::string_view id) { return Begins(id, BattlePass); }

    static bool MentionsGiftbox(std::string_view id); // also one that is sent as a gift

private:
    static bool Begins(std::string_view id, std::string_view prefix);
};

// A field that names a product: productId="pelrando.coinpack1". A template that names an unknown one doesn't load.
struct IAPProductId {
    // Empty where the field names no product; ReadField lets that through.
    std::string ProductId;
};
void ReadField(IAPProductId& field, const FieldSource& source);

}
