#pragma once
#include "engine/ui/Button.h"
#include "game/features/store/shop/StoreButtons.h"
#include "game/services/calendar/IGameEventOfferDialog.h"

// While its event runs, a broken piggy bank has a second prize inside.

namespace kivo {

class SecretPiggyRewardsClaimer : public Mortal {
public:
    void Inject(Container& c) { scene = &c; }
    // Success: the prize's dialog is the next of the menu. Where the server has no prize, neither is heard.
    void TryHandlePurchase(std::int64_t earnedCoins, Callback<> onSuccess, Callback<> onFailure);

private:
    Container* scene = nullptr;
};

class SecretPiggyEventDialog : public KivoBehaviour, public IGameEventOfferDialog {
public:
    static constexpr char resource[] = "UI/SpecialOffers/Dialogs/PiggysSecretPrizeDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Start() override;
    void HideOpenButton() { openButton->SetActive(false); }

private:
    Container* scene = nullptr;
    Ref<Button> openButton;
};

// Opens that dialog only to be read.
class OpenSecretPiggyOfferDialogButton : public StoreButtonAction {
    void OnButtonClick() override;
};

}
