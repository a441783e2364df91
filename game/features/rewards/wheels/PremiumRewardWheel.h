/*
 * Declares a wheel tied to one ticket tier, which Set stores together with the source of the
 * offer. Tier and HasTickets answer from that stored tier, so until Set has run they speak for
 * tier 0.
 */
#pragma once
#include "game/features/rewards/wheels/GenericRewardWheel.h"
#include "game/features/rewards/wheels/state/DeluxeSpinOffer.h"

namespace kivo {

class DialogManager;
class MainServerConnection;

// A wheel that is bought. It spins as soon as the player holds a ticket of its tier.
class PremiumRewardWheel : public GenericRewardWheel, public ITicketPurchaseHandler {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnDestroy() override;

    void Set(int newTier, std::string source);
    int Tier() const { return tier; }
    bool HasTickets() const { return manager->HasTicketsForTier(tier); }
    // Relies on the order that SpinTheWheelUtils::LayOut gives, with the highest amount at index
    // 0, so nothing is searched here. With no prizes on the spinner, at() throws
    // std::out_of_range.
    std::int64_t GetHighestPrize() const { return wheelSpinner->Prizes().at(0).Coins; }

    bool LoadPrizes() override;
    void ConfirmClose(Callback<> close) override;
    bool OnTicketPurchased() override;

private:
    void OnShown() override;
    bool IsOutdated() const override;
    void Buy();
    void Spin();

    SpinTheWheelDeluxeClaim* claim = nullptr;
    IAPStore* store = nullptr;
    MainServerConnection* mainServer = nullptr;
    Ref<DialogManager> dialogManager;
    std::vector<Ref<Button>> buyButtons;
    Ref<Text> localizedPrice, callToActionText;

    int tier = 0;
    float saleFactor = 1; // of the prizes on show
    std::string offerSource;
};

}
