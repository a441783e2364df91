/*
 * Sells a clash shield and reports the sale. One button opens the purchase dialog; the button
 * inside it shows the price, declares what is being bought and starts the purchase, then closes
 * the dialog when the store reports success. The reporter listens to the same store event on its
 * own, so it doesn't depend on the dialog still being open. Both sides take the product from
 * ShieldProduct and the contents from OneShield.
 */
#include "game/features/clubs/clash_news/ClashShields.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/player/contacts/club/ClubClashState.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/purchases/PersonalizedPurchases.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

namespace {

// Used for declaring a purchase and for looking that declaration up again, so both sides describe
// the same contents.
PersonalizedIapRewards OneShield() {
    PersonalizedIapRewards rewards;
    rewards.ClubClashShields = 1;
    return rewards;
}

std::string ShieldProduct(Container& container) { // empty where the server has named none
    const auto& rules = container.Get<ClubClashGeneralFeatureInfoRepStorage>()->ClubClashGeneralFeatureInfo();
    return rules ? std::string(rules->ShieldIapKey) : std::string();
}

}

// Its dialog closes when the shield has come.
class ClubClashShieldsPurchaseButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_cost", _cost).Required(); }
    void Inject(Container& c) override {
        productId = ShieldProduct(c);
        c(_iAPStore, _personalizedIAPHelper, dialog);
    }

    void Start() override {
        // Without a product there is nothing to price or buy, so the button gets neither a click
        // handler nor a subscription.
        if (productId.empty())
            return;
        _cost->SetText(_iAPStore->GetLocalizedPriceOfProduct(productId));
        GetComponent<Button>()->OnClick(this, [this] {
            _personalizedIAPHelper->DeclareAndPurchase(OneShield(), productId, "ClubClashShieldsPurchaseButton");
        });
        _iAPStore->OnPurchaseSuccess.Subscribe(this, [this](const std::string& bought, const ProcessPurchaseRes&) {
            // The store's event isn't limited to this product, so another purchase that completes
            // meanwhile must not close the dialog.
            if (bought == productId)
                dialog->CloseDialog();
        });
    }

private:
    Ref<IAPStore> _iAPStore;
    PersonalizedIAPHelper* _personalizedIAPHelper = nullptr;
    Ref<IDialog> dialog;
    Ref<Text> _cost;
    std::string productId;
};
KIVO_COMPONENT(ClubClashShieldsPurchaseButton)

class OpenClubClashShieldsDialogButton : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(_dialogManager); }
    void Start() override {
        GetComponent<Button>()->OnClick(this, [this] { _dialogManager->CreateDialog("UI/ClubClashBuyShieldsDialog"); });
    }

private:
    Ref<DialogManager> _dialogManager;
};
KIVO_COMPONENT(OpenClubClashShieldsDialogButton)

void ClubClashAnalyticReporter::Initialize() {
    project->Get<IAPStore>()->OnPurchaseSuccess.Subscribe(
        this, [this](const std::string& productId, const ProcessPurchaseRes&) {
            // The product is looked up at each purchase, since the server's rules may not have
            // arrived when Initialize runs. The id alone isn't enough: a declaration of one shield
            // for it within the last five minutes is asked for too.
            if (productId == ShieldProduct(*project) &&
                project->Get<PersonalizedPurchaseDeclarationHistory>()->DidDeclareRecently(OneShield(), productId,
                                                                                           TimeSpan::FromMinutes(5)))
                Analytics::Event(AnalyticsEvents::ClubClashShieldPurchased);
        });
}

}
