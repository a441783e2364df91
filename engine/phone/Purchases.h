#pragma once
#include "engine/phone/PhonePanel.h"

#include <cstdint>

namespace kivo {

// The phone's store. A delivered purchase is paid and waits to be confirmed; until then it is delivered again at every
// start, so that nothing that was paid for is lost.
class Purchases : public AskingService {
public:
    enum class ProductType { Consumable, NonConsumable, Subscription };
    struct ProductRequest {
        std::string id;
        ProductType type = ProductType::Consumable;
    };
    struct Product {
        std::string id;
        std::int64_t priceMicros; // a millionth of the currency's unit
        std::string currency;     // "EUR"
        std::string priceText;    // as the player reads it
        std::string name;         // on the store's sheet; the id, unless the list has one
    };
    struct Purchase {
        std::string productId, transactionId;
        // JSON with "TransactionID" and "Payload"; on Android the payload is the JSON text of {"json", "signature"},
        // elsewhere the receipt in base64.
        std::string receipt;
    };
    enum class Failure {
        Unavailable = 0,
        ExistingPurchasePending = 1,
        ProductUnavailable = 2,
        SignatureInvalid = 3,
        Cancelled = 4
    };

    Callback<> OnReady;
    Callback<const std::string&> OnUnavailable; // why
    Callback<const Purchase&> OnDelivered;
    Callback<const std::string&, Failure> OnFailed; // with the product's id

    void Start(std::vector<ProductRequest> products);
    const Product* Find(std::string_view productId) const; // none where the store knows no price of it
    void Buy(const std::string& productId);
    void Confirm(const std::string& transactionId);
    static bool IsGenuine(const Purchase& purchase); // whether this store signed the receipt

    // Steering. The questions of a purchase are answered "Buy", "Cancel", "Pay later" (delivered as not yet paid, and
    // as paid from the next start on) or "Pay with a forged receipt".
    bool isAvailable = true;
    // Prices stand in "phone/store_prices.json": a list of {"id", "price": "4.99", "currency", "text", "name"}.
    void Deliver(); // everything unconfirmed once more

private:
    void AddPurchase(const std::string& productId, bool isPaid, bool isGenuine);

    std::vector<ProductRequest> requested;
    std::vector<Product> products;
    bool isReady = false;
};

}
