#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "engine/core/Templates.h"
#include "game/services/purchases/IAPStoreSystem.h"

namespace kivo {

class IAPStore;
class MainServerConnection;

struct PersonalizedPurchaseDeclaration {
    std::int64_t Coins = 0;
    int Charges = 0;
    bool PiggyBreak = false;
    std::map<DataMainServer::Giftboxes::GiftboxType, int> Giftboxes;
    std::map<int, int> DiceCards;
    std::string ProductId, AnalyticsOrigin;
    DateTime DeclarationDateUtc;

    bool HasSameProductAndRewards(const PersonalizedIapRewards& rewards, const std::string& productId) const;
};

// The last declarations of this device, so that it can be told afterwards what a credited purchase was for.
class PersonalizedPurchaseDeclarationHistory {
public:
    static constexpr std::size_t CAPACITY = 10;

    PersonalizedPurchaseDeclarationHistory();
    void Add(const PersonalizedIapRewards& rewards, const std::string& productId, const std::string& analyticsOrigin);

    // The newest that fits and was made within the span.
    std::optional<PersonalizedPurchaseDeclaration>
    TryGetRecentDeclaration(const PersonalizedIapRewards& rewards, const std::string& productId, TimeSpan span) const;
    bool DidDeclareRecently(const PersonalizedIapRewards& rewards, const std::string& productId, TimeSpan span) const {
        return TryGetRecentDeclaration(rewards, productId, span).has_value();
    }

private:
    std::vector<PersonalizedPurchaseDeclaration> declarations; // the newest first
};

// Sells what the game chooses at one of the fixed prices "pelrando.personalized.tier…": the server is told the
// contents, then the purchase begins. While it hasn't answered, further requests are ignored.
class PersonalizedIAPHelper : public Mortal {
public:
    void Inject(Container& c);
    void DeclareAndPurchase(const Shared<PersonalizedIapRewards>& rewards, const std::string& productId,
                            const std::string& analyticsOrigin);

private:
    IAPStore* store = nullptr;
    MainServerConnection* mainServer = nullptr;
    PersonalizedPurchaseDeclarationHistory* history = nullptr;
    bool _isDeclaring = false;
};

// One such offer in a settings file, or written in place.
class PersonalizedStoreOffer : public Asset {
public:
    void Describe(Fields& f) override;

    const std::string& ProductId() const { return _productId.ProductId; }
    std::int64_t Coins() const { return _coins; }
    int Charges() const { return _charges; }
    bool PiggyBreak() const { return _piggyBreak; }
    int CommonGiftboxTickets() const { return _commonGiftboxTickets; }
    int RareGiftboxTickets() const { return _rareGiftboxTickets; }
    int LegendaryGiftboxTickets() const { return _legendaryGiftboxTickets; }
    PersonalizedIapRewards AsPersonalizedIapRewards() const;

private:
    IAPProductId _productId;
    std::int64_t _coins = 0;
    int _charges = 0, _commonGiftboxTickets = 0, _rareGiftboxTickets = 0, _legendaryGiftboxTickets = 0;
    bool _piggyBreak = false;
};

}
