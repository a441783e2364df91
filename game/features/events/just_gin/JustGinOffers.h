#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/foundation/storage/FeatureAuthStateRepStorage.h"
#include "game/ui/dialogs/IDialog.h"
#include "protocol/records/InAppPurchaseService.h"

// While the just-gin rooms are open, the server offers one thing after the other: more in the piggy bank, two giftboxes
// for one, a pack of charges.

namespace kivo {

class PiggyBankBreakButton;

using NonStandardModeState =
    FeatureAuthStateRepStorage<DataMainServer::NonStandardGameMode::NonStandardGameModeAuthInfo>;

// Tells the server which offer a purchase has used up.
class NonStandardModeEventOfferUsedInformServer : public Initializable, public Mortal {
public:
    void Inject(Container& c) { project = &c; }
    void Initialize() override;

private:
    void Purchased(const std::string& productId, const DataMainServer::InAppPurchase::ProcessPurchaseRes& answer);
    void MarkAsUsed(DataMainServer::NonStandardGameMode::OfferToShow offer, const char* analyticsEvent);

    Container* project = nullptr;
};

// Shows the one offer that the server has chosen, and sells it.
class NonStandardModeEventOffersView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    void Refresh();

    Container* scene = nullptr;
    Ref<IDialog> dialog;
    NonStandardModeState* mode = nullptr;
    Ref<SceneObject> piggyView, giftboxView, chargesView, noOfferView;
    Ref<Text> percentageText, giftboxPriceText, chargesCountText, chargesPriceText;
    Ref<Button> piggyButton, giftboxButton, chargesButton;
};

// The piggy bank, with the mode's extra on top.
class NonStandardModeEventPiggyDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Start() override;

private:
    Container* scene = nullptr;
    Ref<PiggyBankBreakButton> breakButton;
    Ref<Text> withExtraText, withoutExtraText, winText;
};

}
