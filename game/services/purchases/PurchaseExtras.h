#pragma once
#include "engine/core/Container.h"
#include "game/services/purchases/IAPStoreSystem.h"

namespace kivo {

class IAPStore;

// Keeps what an offer promised beyond its product until that is credited, which may be in a later run.
class IAPStore_PurchaseExtrasDataTracker : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;

    void TrackPurchaseExtraData(const std::string& productId, const Shared<PurchaseExtraData>& extra);
    Shared<PurchaseExtraData> GetPurchaseExtraData(const std::string& productId) const;

private:
    struct PurchaseExtra {
        std::string ProductId;
        Shared<PurchaseExtraData> Extra;
    };
    bool Forget(const std::string& productId);
    void Load();
    void Save() const;

    IAPStore* store = nullptr;
    std::vector<PurchaseExtra> extras;
};

struct PurchaseExtrasMath {
    // 0.5 gives half as much again.
    static std::int64_t MultiplyCoins(std::int64_t coins, float extraCoinsMultiplier) {
        return static_cast<std::int64_t>((std::clamp(extraCoinsMultiplier, 0.0f, 10.0f) + 1.0) *
                                         static_cast<double>(coins));
    }
};

}
