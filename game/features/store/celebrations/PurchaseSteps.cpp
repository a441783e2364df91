/*
 * Turns a purchase into queued dialogs and animations. Each step looks for its own kind of content
 * and does nothing without it, so one pack can set off several steps. What a step shows is handed
 * to the scene's SequenceRunner as a function and built only when its turn comes. The purchase
 * stays in the global list until a callback from MarkShown removes it, usually when the animation
 * or dialog ends. Piggy banks go one step further, to a secret prize and the next offer.
 */
#include "game/features/store/celebrations/PurchaseSteps.h"
#include "game/features/store/celebrations/PurchasedAnimations.h"
#include "game/features/store/piggy_bank/PiggyBankDialog.h"
#include "game/features/store/piggy_bank/PremiumPiggyViews.h"
#include "game/features/store/piggy_bank/SecretPiggy.h"
#include "game/localization/LocText.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/purchases/IAPSuccessHandlerGlobal.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/SequenceRunner.h"

namespace kivo {

namespace {

// Until this is called, the next scene shows the purchase again.
Callback<> MarkShown(Container& scene, const PurchaseToShow& purchase) {
    // Holds the global list and its own copy of the purchase rather than the scene, so the
    // callback can be kept by an animation or a dialog without reaching back into the container.
    return [list = scene.Get<IAPSuccessHandlerGlobal>(), purchase] { list->RemovePurchaseToShow(purchase); };
}

// The values in what are copied into the task, because the caller has returned by the time it
// runs. The scene is captured by reference, as the default capture would try to copy the
// container.
template <class Animation, class... What>
void Celebrate(Container& scene, const PurchaseToShow& purchase, What... what) {
    scene.Get<SequenceRunner>()->Insert(0, std::make_shared<WaitForBehaviour>([=, &scene](Callback<> onComplete) {
                                            scene.Instantiate<Animation>(Animation::resource)
                                                ->StartAnim(what..., [shown = MarkShown(scene, purchase), onComplete] {
                                                    // The purchase leaves the list before the runner may
                                                    // go on, so whatever comes next already finds it
                                                    // gone.
                                                    shown();
                                                    onComplete();
                                                });
                                        }));
}

// After a piggy has burst in the menu: its secret prize, then the offer of the next finer one.
void FollowPiggy(Container& scene, std::int64_t coins, int nextTier) {
    // Only a scene that has this claimer goes on. Elsewhere the burst piggy is the end.
    auto* claimer = scene.TryGet<SecretPiggyRewardsClaimer>();
    if (!claimer)
        return;
    SequenceRunner* runner = scene.Get<SequenceRunner>();
    const Callback<> offerNext(runner, [&scene, runner, nextTier] {
        // Asked when the callback runs, not when the piggy bursts, so the answer takes account of
        // what has changed meanwhile.
        if (scene.Get<PremiumPiggyManager>()->HasPremiumPiggyOffer(nextTier))
            runner->InsertDialog(0, [&scene] { return PremiumPiggyDialog::OpenFromMenuButton(scene); });
    });
    // Both callbacks lead to the same offer, the first after a pause of one second, the second
    // without one.
    claimer->TryHandlePurchase(coins, {runner, [runner, offerNext] { runner->RunAfter(1, offerNext); }}, offerNext);
}

// Serves both kinds of piggy. With a tier it reports the purchase to analytics and uses the tier's
// own dialog, which must also carry a PiggyBankBreakingDialog; without one it uses the common
// dialog.
void BreakPiggy(Container& scene, const PurchaseToShow& purchase, std::int64_t coins,
                const std::optional<PremiumPiggyTier>& tier) {
    scene.Get<SequenceRunner>()->InsertDialog(0, [=, &scene] {
        if (tier)
            Analytics::Event("PremiumPiggyPurchased", {{"Coins", coins}, {"OfferName", tier->OfferName}});
        const Ref<IDialog> dialog = scene.Get<DialogManager>()->CreateDialog(
            tier ? tier->PiggyBreakingDialogTemplate.Path() : PiggyBankBreakingDialog::resource);
        dialog->GetComponent<PiggyBankBreakingDialog>()->Set(coins);
        // Counted as shown when the fade begins, so a scene change during the fade doesn't bring
        // the piggy back. What follows waits for the end of the fade, so that two dialogs don't
        // overlap.
        dialog->OnFadingOut.Add(MarkShown(scene, purchase));
        // A premium piggy of tier 2 leads to an offer of tier 3, and the plain piggy bank, which
        // has no tier, to tier 0.
        dialog->OnFadeOutComplete.Add(
            [&scene, coins, nextTier = tier ? tier->Tier + 1 : 0] { FollowPiggy(scene, coins, nextTier); });
        return dialog;
    });
}

void ShowCoins(Container& scene, const PurchaseToShow& purchase) {
    const std::int64_t coins = purchase->PurchaseRes.PurchasedCoinAmount;
    if (coins <= 0)
        return;
    // Coins bought with a premium piggy arrive in the same field as a plain pack of coins. The
    // product and the amount together tell them apart, and only one of the two presentations is
    // queued.
    if (const auto tier = scene.Get<PremiumPiggyManager>()->TryGetPremiumPiggyTier(purchase->ProductId, coins))
        BreakPiggy(scene, purchase, coins, tier);
    else
        Celebrate<CoinsPurchasedAnimation>(scene, purchase, coins, nullptr);
}

void ShowRooms(Container& scene, const PurchaseToShow& purchase) {
    if (purchase->ProductId == IAPProductIdList::AllRoomsUnlocked)
        Celebrate<AllRoomsPurchasedAnimation>(scene, purchase);
}

void ShowCharges(Container& scene, const PurchaseToShow& purchase) {
    if (const int charges = purchase->PurchaseRes.DiceCharges; charges > 0)
        Celebrate<ChargesPurchasedAnimation>(scene, purchase, charges, nullptr);
}

void ShowPiggyBank(Container& scene, const PurchaseToShow& purchase) {
    // The plain piggy bank has an amount field of its own, so it can't be taken for a pack of
    // coins and needs no tier.
    if (const std::int64_t coins = purchase->PurchaseRes.PurchasedPiggyBankCoinAmount; coins > 0)
        BreakPiggy(scene, purchase, coins, std::nullopt);
}

void ConfirmGift(Container& scene, const PurchaseToShow& purchase) {
    if (!IAPProductIdPrefixes::IsGiftToSend(purchase->ProductId))
        return;
    // The same callback is given to the dialog twice, so either of its two ways of reporting back
    // takes the purchase off the list.
    scene.Get<SequenceRunner>()->InsertDialog(0, [&scene, shown = MarkShown(scene, purchase)] {
        const Ref<IDialog> dialog = scene.Get<DialogManager>()->CreateDialog(ConfirmationDialog::resource);
        dialog->GetComponent<ConfirmationDialog>()->Set(LocText::IAP_SUCCESS_TITLE(),
                                                        LocText::SEND_GIFT_SUCCESS_NOTIFICATION(), shown,
                                                        LocText::OK_BUTTON(), true, shown);
        return dialog;
    });
}

void LeaveTicketsToTheWheel(Container& scene, const PurchaseToShow& purchase) {
    // One tier with at least one ticket is enough. Nothing is queued here that could report back
    // later, so the purchase is taken off the list at once.
    if (std::ranges::any_of(purchase->PurchaseRes.SpinTheWheelPaidTierToTickets,
                            [](const auto& tier) { return tier.second > 0; }))
        MarkShown(scene, purchase)();
}

}

// The numbers set the order of the steps, as IAPSuccessHandlerScene sorts by them before it runs
// them for a purchase.
void EnterPurchaseSteps(Container& project) {
    AfterPurchase(project, 1, ShowCoins);
    AfterPurchase(project, 2, ShowRooms);
    AfterPurchase(project, 3, ShowCharges);
    AfterPurchase(project, 4, ShowPiggyBank);
    AfterPurchase(project, 5, ConfirmGift);
    AfterPurchase(project, 7, LeaveTicketsToTheWheel);
}

}
