/*
 * Shows the present premium offer as a button in the menu and as a dialog that sells it. The views
 * keep no offer of their own: they ask PremiumPiggyManager for it, look its tier up in
 * PremiumPiggyTiers and create the templates named there. Clicks in the menu pass through
 * StartSequence, whose factories open the dialog, and the buy button leads back to
 * InitializePurchase.
 */
#include "game/features/store/piggy_bank/PremiumPiggyViews.h"
#include "game/features/store/piggy_bank/PiggyBankDialog.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

KIVO_COMPONENT(PremiumPiggyDialog)
KIVO_COMPONENT(PremiumPiggyMiniButton)
KIVO_COMPONENT(PremiumPiggyMainMenuButton)
KIVO_COMPONENT(OpenPremiumPiggyButton)

Ref<IDialog> PremiumPiggyDialog::Open(Container& scene) {
    // The offer is read when the dialog is made, not when it was queued, so one that ran out in
    // between, or whose tier is no longer allowed, gives no dialog.
    const auto offer = scene.Get<PremiumPiggyManager>()->PremiumPiggyOffer();
    const auto tier = offer ? scene.Get<PremiumPiggyTiers>()->Find(offer->Tier) : std::nullopt;
    if (!tier)
        return nullptr;
    const Ref<IDialog> dialog = scene.Get<DialogManager>()->CreateDialog(tier->PiggyDialogTemplate.Path());
    dialog->GetComponent<PremiumPiggyDialog>()->Set(*tier, *offer);
    return dialog;
}

Ref<IDialog> PremiumPiggyDialog::OpenFromMenuButton(Container& scene) {
    const Ref<IDialog> dialog = Open(scene);
    // The menu button may be absent from the scene; the dialog then keeps its usual way of
    // closing.
    if (auto* button = scene.TryGet<PremiumPiggyMainMenuButton>(); button && dialog)
        dialog->GetComponent<DialogFadeTo>()->SetFadeOutTransform(&button->GetRect());
    return dialog;
}

void PremiumPiggyDialog::Describe(Fields& f) {
    f("buyButton", buyButton)("timer", timer)("coinsText", coinsText)("priceText", priceText);
}

void PremiumPiggyDialog::Set(const PremiumPiggyTier& tier, const PremiumPiggyManager::Offer& offer) {
    auto* manager = scene->Get<PremiumPiggyManager>();
    const std::int64_t coins = offer.Coins * tier.Multiplier;
    priceText->SetText(scene->Get<IAPStore>()->GetLocalizedPriceOfProduct(tier.ProductId.ProductId));
    coinsText->SetText(GameUtil::FormatChips(coins));
    timer->SetDateTime(offer.EndTime);
    // The tier is captured by copy, because the reference passed in need not live until the click.
    buyButton->OnClick(this, [manager, tier] { manager->InitializePurchase(tier); });
    Analytics::Event("PremiumPiggyShown", {{"Coins", coins}, {"OfferName", tier.OfferName}});
}

void PremiumPiggyMiniButton::Describe(Fields& f) {
    f("timer", timer).Required();
}

void PremiumPiggyMiniButton::Set(const PremiumPiggyManager::Offer& offer) {
    timer->SetDateTime(offer.EndTime);
}

void PremiumPiggyMiniButton::OnButtonClick() {
    // Captures the scene and not this button, which ApplyOffer may destroy before the dialog's
    // turn comes.
    scene->Get<StartSequence>()->AddDialog([menu = scene] { return PremiumPiggyDialog::OpenFromMenuButton(*menu); });
}

void PremiumPiggyMainMenuButton::Start() {
    scene->Get<PremiumPiggyManager>()->OnOfferChanged.Subscribe(this, &PremiumPiggyMainMenuButton::ApplyOffer);
    ApplyOffer();
}

void PremiumPiggyMainMenuButton::Update() {
    if (Time::Frame() % 60 == 0)
        ApplyOffer(); // nobody announces that it has run out
}

void PremiumPiggyMainMenuButton::ApplyOffer() {
    const auto offer = scene->Get<PremiumPiggyManager>()->PremiumPiggyOffer();
    const auto tier = offer ? scene->Get<PremiumPiggyTiers>()->Find(offer->Tier) : std::nullopt;
    SetActive(tier.has_value());
    if (!tier)
        return;
    // The exchange remembers the new tier and yields the old one. Since shownTier starts at -1,
    // the first offer creates a button; going from tier 0 to 1 replaces it, while the same tier
    // again keeps it and only sets its timer below.
    if (std::exchange(shownTier, tier->Tier) != tier->Tier) {
        if (CurrentButton)
            CurrentButton->Owner().Destroy();
        CurrentButton = scene->Instantiate<PremiumPiggyMiniButton>(tier->MiniButtonTemplate.Path(), &GetTransform());
    }
    CurrentButton->Set(*offer);
}

void OpenPremiumPiggyButton::OnButtonClick() {
    scene->Get<StartSequence>()->AddDialog([menu = scene] {
        // If the offer is gone by the time this runs, the ordinary piggy bank opens instead, so
        // the click still leads somewhere.
        const Ref<IDialog> dialog = PremiumPiggyDialog::Open(*menu);
        return dialog ? dialog : PiggyBankDialog::Open(*menu, "PremiumPigAdvertPanelWhenPremiumOfferNoLongerAvailable");
    });
}

}
