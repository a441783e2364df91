/*
 * Plays a store whose memory is the file of unconfirmed purchases. Start matches the price list
 * with the requested products and, in a posted step, reports readiness and delivers what still
 * waits. Buy checks its preconditions and asks the player, and AddPurchase turns the choice into a
 * record and a receipt. A record stays in the file until Confirm removes it, so each Deliver hands
 * it out again.
 */
#include "engine/phone/Purchases.h"
#include "engine/core/Base64.h"
#include "engine/core/MainThread.h"
#include "engine/core/Repeatable.h"
#include "engine/core/Templates.h"
#include "engine/core/Time.h"
#include "engine/phone/Device.h"
#include "engine/phone/Records.h"

#include <cmath>
#include <cstdlib>

namespace kivo {

static constexpr const char* unconfirmedFile = "store_unconfirmed";

static std::vector<Record> LoadUnconfirmed() {
    std::vector<Record> records = LoadRecords(unconfirmedFile);
    // Later code reads these fields with at(), which throws on a missing one, so incomplete
    // records are dropped here.
    std::erase_if(records, [](const Record& record) { // somebody may have edited the file
        const auto isMissing = [&](const char* name) { return !record.contains(name); };
        return isMissing("productId") || isMissing("transactionId") || isMissing("paid") || isMissing("genuine") ||
            isMissing("time");
    });
    return records;
}

// A stand-in for the store's signature; it only has to tell this store's receipts from others.
static std::string Sign(const Record& record) {
    const std::string& transaction = record.at("transactionId");
    // The transaction's id goes into the signature, so a genuine one fits no other transaction. A
    // forged one differs in its prefix, which IsGenuine never expects.
    return ToBase64((record.at("genuine") == "1" ? "kivo-store:" : "forged:") + transaction);
}

static Purchases::Purchase MakePurchase(const Record& record) {
    const std::string data = ToJson({{"orderId", record.at("transactionId")},
                                     {"packageName", Device::Current().packageId},
                                     {"productId", record.at("productId")},
                                     {"purchaseTime", record.at("time")},
                                     {"purchaseState", record.at("paid") == "1" ? "0" : "4"},
                                     {"purchaseToken", Sign(record)}});
    const bool isAndroid = Device::Current().platform == Platform::Android;
    // On Android the signature stands beside the data; elsewhere it is found only as purchaseToken
    // inside it. IsGenuine looks in the same two places, so both must change together.
    const std::string payload = isAndroid ? ToJson({{"json", data}, {"signature", Sign(record)}}) : ToBase64(data);
    return {record.at("productId"), record.at("transactionId"),
            ToJson({{"TransactionID", record.at("transactionId")}, {"Payload", payload}})};
}

// The phone's own list of prices, else the one that comes with the program, in dollars.
static std::vector<Record> LoadPrices() {
    std::vector<Record> prices = LoadRecords("store_prices");
    // This file maps ids to objects. The outer FromJson leaves each object as JSON text, hence the
    // second FromJson for every product.
    if (prices.empty() && Content::Exists("Settings/StorePrices", ".json"))
        for (const auto& [id, product] :
             FromJson(Content::ReadText(Content::FileOf("Settings/StorePrices", ".json")))) {
            Record& entry = prices.emplace_back(FromJson(product));
            entry["id"] = id;
            entry["text"] = "$" + entry["price"];
        }
    return prices;
}

void Purchases::Start(std::vector<ProductRequest> wanted) {
    requested = std::move(wanted);
    products.clear();
    for (Record& entry : LoadPrices()) {
        const std::string currency = entry["currency"].empty() ? "USD" : entry["currency"];
        const std::string text = entry["text"].empty() ? entry["price"] + " " + currency : entry["text"];
        // Rounded, because 4.99 has no exact binary form and cutting off could give 4989999
        // instead of 4990000. A price that is missing or no number becomes 0 and keeps the product
        // off the list.
        const auto micros = std::llround(std::strtod(entry["price"].c_str(), nullptr) * 1'000'000);
        const bool isWanted = std::any_of(requested.begin(), requested.end(),
                                          [&](const ProductRequest& request) { return request.id == entry["id"]; });
        if (isWanted && micros > 0)
            products.push_back(
                {entry["id"], micros, currency, text, entry.try_emplace("name", entry["id"]).first->second});
    }
    // Posted, so that Start has returned before any handler is called. isAvailable is read only
    // then, so a change made right after Start still counts.
    MainThread::Post(Callback<>(this, [this] {
        if (!isAvailable) {
            OnUnavailable("the store can't be reached");
            return;
        }
        isReady = true;
        // Readiness is told before the waiting purchases, so that the receiver knows the store is
        // ready when the first one arrives.
        OnReady.Run("store ready");
        Deliver();
    }));
}

const Purchases::Product* Purchases::Find(std::string_view productId) const {
    const auto found =
        std::find_if(products.begin(), products.end(), [&](const Product& product) { return product.id == productId; });
    // The pointer leads into products and is void after the next Start, which refills the vector.
    return isReady && found != products.end() ? &*found : nullptr;
}

void Purchases::Deliver() {
    // Works on its own copy of the list, so a handler may call Confirm, which rewrites the file,
    // without disturbing the loop.
    std::vector<Record> records = LoadUnconfirmed();
    for (const Record& record : records)
        Guard("delivered purchase", [&] { OnDelivered(MakePurchase(record)); });
}

void Purchases::Buy(const std::string& productId) {
    const auto fail = [this, productId](Failure why) {
        MainThread::Post(Callback<>(this, [this, productId, why] { OnFailed(productId, why); }));
    };
    if (!isReady || !isAvailable)
        return fail(Failure::Unavailable);
    if (std::none_of(requested.begin(), requested.end(), [&](const auto& request) { return request.id == productId; }))
        return fail(Failure::ProductUnavailable);
    // A product with an unconfirmed purchase can't be bought again. The failure is posted first,
    // then everything that waits is delivered once more, so that the program gets another chance
    // to confirm it.
    for (const Record& waiting : LoadUnconfirmed())
        if (waiting.at("productId") == productId) {
            fail(Failure::ExistingPurchasePending);
            MainThread::Post(Callback<>(this, &Purchases::Deliver));
            return;
        }

    const Product* product = Find(productId);
    // A requested product without a known price is still offered, under its bare id. The 1 at the
    // end makes the back key choose "Cancel".
    Ask({"Store",
         product ? product->name + "\n" + product->priceText : productId,
         {"Buy", "Cancel", "Pay later", "Pay with a forged receipt"},
         1},
        [this, productId](int choice) {
            // Choice 0 is paid and genuine, 2 is genuine but not yet paid, 3 is paid but forged.
            if (choice == 1)
                OnFailed(productId, Failure::Cancelled);
            else
                AddPurchase(productId, choice != 2, choice != 3);
        });
}

void Purchases::AddPurchase(const std::string& productId, bool isPaid, bool isGenuine) {
    const std::string id = "KIVO." + std::to_string(Repeatable::Draw()) + "-" + std::to_string(Repeatable::Draw());
    // Dividing by the ticks of a millisecond gives milliseconds.
    const std::int64_t now = Time::UtcTicks() / (Time::ticksPerSecond / 1000);
    std::vector<Record> records = LoadUnconfirmed();
    Record record{{"productId", productId},
                  {"transactionId", id},
                  {"paid", isPaid ? "1" : "0"},
                  {"genuine", isGenuine ? "1" : "0"},
                  {"time", std::to_string(now)}};
    // The receipt is made before the record changes: with "Pay later" it carries purchaseState 4,
    // while the stored record yields 0 at the next delivery.
    const Purchase purchase = MakePurchase(record);
    record["paid"] = "1"; // what is paid later is paid when it is delivered again
    if (isGenuine) {      // the store knows nothing of a forged one
        records.push_back(std::move(record));
        // Saved before the handler runs, so that a Confirm from inside OnDelivered finds the
        // record, and a crash in the handler doesn't lose the purchase.
        SaveRecords(unconfirmedFile, records);
    }
    OnDelivered(purchase);
    // A forged purchase is first delivered like any other, which lets the receiver's own check
    // run, and then reported as failed.
    if (!isGenuine)
        OnFailed(productId, Failure::SignatureInvalid);
}

void Purchases::Confirm(const std::string& transactionId) {
    std::vector<Record> records = LoadUnconfirmed();
    const auto count = std::erase_if(records, [&](const Record& r) { return r.at("transactionId") == transactionId; });
    // An unknown or already confirmed id removes nothing, and the file is left untouched.
    if (count > 0)
        SaveRecords(unconfirmedFile, records);
}

bool Purchases::IsGenuine(const Purchase& purchase) {
    const std::string expected = ToBase64("kivo-store:" + purchase.transactionId);
    // A receipt that is no JSON object gives an empty record; the lookups below then find empty
    // texts and the answer is false.
    Record payload = FromJson(purchase.receipt);
    if (Device::Current().platform == Platform::Android)
        return FromJson(payload["Payload"])["signature"] == expected;
    return FromBase64(payload["Payload"]).value_or("").find(expected) != std::string::npos;
}

}
