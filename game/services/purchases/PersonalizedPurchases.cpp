/*
 * Sells offers whose contents the game has chosen: they are declared to the server, then recorded
 * on the device, and only then does the store's purchase begin. The history holds the latest
 * declarations in memory and as JSON in the player preferences, and finds one again by product,
 * rewards and age. PersonalizedStoreOffer builds a rewards record from fields in the settings.
 */
#include "game/services/purchases/PersonalizedPurchases.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/time/IsoDate.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/net/MainServerConnection.h"
#include "game/services/purchases/IAPStore.h"
#include "protocol/clients/InAppPurchaseService.h"

#include <nlohmann/json.hpp>

namespace kivo {

KIVO_ASSET(PersonalizedStoreOffer)

using DataMainServer::Giftboxes::GiftboxType;

static constexpr char declarationsKey[] = "PersonalizedPurchaseList_Key";

// Takes over the rewards only. Product, origin and date keep their defaults: Add fills them in,
// and HasSameProductAndRewards compares the product separately.
static PersonalizedPurchaseDeclaration DeclarationOf(const PersonalizedIapRewards& rewards) {
    PersonalizedPurchaseDeclaration declaration;
    declaration.Coins = rewards.Coins;
    declaration.Charges = rewards.Charges;
    declaration.PiggyBreak = rewards.PiggyBreak;
    declaration.Giftboxes.insert(rewards.Giftboxes.begin(), rewards.Giftboxes.end());
    declaration.DiceCards.insert(rewards.DiceCards.begin(), rewards.DiceCards.end());
    return declaration;
}

static nlohmann::json WriteDeclaration(const PersonalizedPurchaseDeclaration& d) {
    auto boxes = nlohmann::json::object(), dice = nlohmann::json::object();
    // JSON keys are text, so a box type is stored as Format prints it and a dice card's id in
    // decimal. ReadDeclaration relies on exactly these texts.
    for (const auto& [type, count] : d.Giftboxes)
        boxes[Format("{0}", type)] = count;
    for (const auto& [id, count] : d.DiceCards)
        dice[std::to_string(id)] = count;
    return {{"Coins", d.Coins},
            {"Charges", d.Charges},
            {"PiggyBreak", d.PiggyBreak},
            {"Giftboxes", boxes},
            {"DiceCards", dice},
            {"ProductId", d.ProductId},
            {"AnalyticsOrigin", d.AnalyticsOrigin},
            {"DeclarationDateUtc", IsoDate::Text(d.DeclarationDateUtc)}};
}

static PersonalizedPurchaseDeclaration ReadDeclaration(const nlohmann::json& json) {
    PersonalizedPurchaseDeclaration d;
    // at() throws when a field is missing, and the constructor then drops the whole list. A new
    // field read this way would therefore discard what is already stored on devices.
    json.at("Coins").get_to(d.Coins);
    json.at("Charges").get_to(d.Charges);
    json.at("PiggyBreak").get_to(d.PiggyBreak);
    json.at("ProductId").get_to(d.ProductId);
    json.at("AnalyticsOrigin").get_to(d.AnalyticsOrigin);
    d.DeclarationDateUtc = IsoDate::Parse(json.at("DeclarationDateUtc").get<std::string>());
    // Finds the type by printing each enum value and comparing the text. A box whose name matches
    // none is skipped, and the rest of the declaration still loads.
    for (const auto& box : json.at("Giftboxes").items())
        for (const GiftboxType type : EnumValues<GiftboxType>())
            if (Format("{0}", type) == box.key())
                box.value().get_to(d.Giftboxes[type]);
    for (const auto& card : json.at("DiceCards").items())
        card.value().get_to(d.DiceCards[std::stoi(card.key())]);
    return d;
}

bool PersonalizedPurchaseDeclaration::HasSameProductAndRewards(const PersonalizedIapRewards& rewards,
                                                               const std::string& productId) const {
    // Origin and date don't take part. The maps must match entry by entry, so a box type with
    // count 0 differs from one that has no entry.
    const PersonalizedPurchaseDeclaration other = DeclarationOf(rewards);
    return ProductId == productId && Coins == other.Coins && Charges == other.Charges &&
        PiggyBreak == other.PiggyBreak && Giftboxes == other.Giftboxes && DiceCards == other.DiceCards;
}

PersonalizedPurchaseDeclarationHistory::PersonalizedPurchaseDeclarationHistory() {
    // One unreadable entry costs the whole history, which then starts empty. The stored text stays
    // as it is until the next Add overwrites it.
    try {
        for (const auto& stored : nlohmann::json::parse(KivoPlayerPrefs::GetString(declarationsKey, "[]")))
            declarations.push_back(ReadDeclaration(stored));
    } catch (const std::exception& problem) {
        LogUtil::LogException(problem);
        declarations.clear();
    }
}

void PersonalizedPurchaseDeclarationHistory::Add(const PersonalizedIapRewards& rewards, const std::string& productId,
                                                 const std::string& analyticsOrigin) {
    PersonalizedPurchaseDeclaration declaration = DeclarationOf(rewards);
    declaration.ProductId = productId;
    declaration.AnalyticsOrigin = analyticsOrigin;
    declaration.DeclarationDateUtc = TimeGetter::UtcNow();
    // The front insertion keeps the order that TryGetRecentDeclaration needs to return the newest
    // match first, and leaves the oldest at the end for the resize to cut off.
    declarations.insert(declarations.begin(), std::move(declaration));
    // The minimum makes this shorten and never pad: 4 entries stay 4, and 11 become 10.
    declarations.resize(std::min(declarations.size(), CAPACITY));

    // The entry is already in the list by now, so lookups in this run don't depend on the write.
    Guard("storing a declaration", [this] {
        auto list = nlohmann::json::array();
        for (const PersonalizedPurchaseDeclaration& one : declarations)
            list.push_back(WriteDeclaration(one));
        KivoPlayerPrefs::SetString(declarationsKey, list.dump());
    });
}

std::optional<PersonalizedPurchaseDeclaration>
PersonalizedPurchaseDeclarationHistory::TryGetRecentDeclaration(const PersonalizedIapRewards& rewards,
                                                                const std::string& productId, TimeSpan span) const {
    // The comparison is strict: with a span of 10 minutes, a declaration exactly 10 minutes old no
    // longer counts. One dated ahead of UtcNow gives a negative age and does count.
    for (const PersonalizedPurchaseDeclaration& declaration : declarations)
        if (TimeGetter::UtcNow() - declaration.DeclarationDateUtc < span &&
            declaration.HasSameProductAndRewards(rewards, productId))
            return declaration;
    return std::nullopt;
}

void PersonalizedIAPHelper::Inject(Container& c) {
    c(store, mainServer, history);
}

void PersonalizedIAPHelper::DeclareAndPurchase(const Shared<PersonalizedIapRewards>& rewards,
                                               const std::string& productId, const std::string& analyticsOrigin) {
    if (_isDeclaring)
        return;
    if (!IAPProductIdPrefixes::IsPersonalizedOffer(productId))
        return LogUtil::LogError("This is not personalized offer: {0}", productId);
    if (!rewards)
        return LogUtil::LogError("PersonalizedIapRewards not set.");
    // Set only after the checks above, since nothing but the two callbacks below clears it; a
    // return with it set would block every later offer.
    _isDeclaring = true;
    DataMainServer::InAppPurchase::DeclarePersonalizedIapRewardsReq request;
    request.RequestedPersonalizedRewards = rewards;
    // The success callback copies the strings and the shared rewards, because the caller's
    // references may be gone when the answer arrives. It records the declaration before starting
    // the purchase, so the history already has it when the purchase succeeds.
    mainServer->InAppPurchaseService->DeclarePersonalizedIapRewards(request)
        .SetTarget(this)
        .OnComplete([=, this] {
            _isDeclaring = false;
            history->Add(*rewards, productId, analyticsOrigin);
            store->PurchaseProduct(productId, analyticsOrigin);
        })
        .OnFailed([this] { _isDeclaring = false; });
}

void PersonalizedStoreOffer::Describe(Fields& f) {
    f("_productId", _productId).Required()("_coins", _coins)("_charges", _charges)("_piggyBreak", _piggyBreak);
    f("_commonGiftboxTickets", _commonGiftboxTickets)("_rareGiftboxTickets", _rareGiftboxTickets);
    f("_legendaryGiftboxTickets", _legendaryGiftboxTickets);
}

PersonalizedIapRewards PersonalizedStoreOffer::AsPersonalizedIapRewards() const {
    PersonalizedIapRewards rewards;
    rewards.Coins = _coins;
    rewards.Charges = _charges;
    // Each tier gets an entry even with 0 tickets. The zeros are stored and read back too, so the
    // same offer still compares as equal later.
    rewards.Giftboxes[GiftboxType::NORMAL_TIER1] = _commonGiftboxTickets;
    rewards.Giftboxes[GiftboxType::NORMAL_TIER2] = _rareGiftboxTickets;
    rewards.Giftboxes[GiftboxType::NORMAL_TIER3] = _legendaryGiftboxTickets;
    return rewards;
}

}
