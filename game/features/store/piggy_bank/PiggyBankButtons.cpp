/*
 * Opens the piggy bank from the menu and switches objects by how full it is. Both buttons go
 * through PiggyBankDialog::Open, each with its own origin. The selector instead listens to the
 * piggy's info and redraws on each change.
 */
#include "game/features/store/piggy_bank/PiggyBankButtons.h"
#include "game/features/store/piggy_bank/PiggyBankDialog.h"
#include "game/player/inventory/PiggyBankInfoRepresentation.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogSimple.h"

namespace kivo {

KIVO_COMPONENT(PiggyBankButton)
KIVO_COMPONENT(OpenPiggyDialogButton)
KIVO_COMPONENT(PiggyFullVariantSelector)

void PiggyBankButton::Describe(Fields& f) {
    f("productId", productId).Required()("discountGlow", discountGlow);
}

void PiggyBankButton::Start() {
    // Returns before the base Start, so a button hidden for want of a store skips the base setup
    // too.
    if (!scene->Get<IAPStore>()->IsSupported())
        return SetActive(false);
    StoreButtonAction::Start();
    // Decided once, here; later changes of the piggy don't alter the glow.
    if (discountGlow)
        discountGlow->SetActive(PiggyBankDialog::ShouldShowDiscountTag(*scene, productId).has_value());
}

Ref<IDialog> PiggyBankButton::ShowDialog(const std::string& origin) {
    const Ref<IDialog> dialog = PiggyBankDialog::Open(*scene, origin);
    // A dialog without this component simply opens without a button to fly back to.
    if (const Ref<DialogFadeTo> flying = dialog->GetComponent<DialogFadeTo>())
        flying->SetFadeOutTransform(&GetRect());
    return dialog;
}

void OpenPiggyDialogButton::OnButtonClick() {
    PiggyBankDialog::Open(*scene, "AdvertPanel");
}

void PiggyFullVariantSelector::Describe(Fields& f) {
    f("full", full)("notFull", notFull);
}

void PiggyFullVariantSelector::Start() {
    auto* piggy = scene->Get<PiggyBankInfoRepresentation>();
    const auto select = [this, piggy] {
        if (full)
            full->SetActive(piggy->IsPiggyFull());
        if (notFull)
            notFull->SetActive(!piggy->IsPiggyFull());
    };
    piggy->OnInfoChanged.Subscribe(this, select);
    // Sets the first state without waiting for a change.
    select();
}

}
