/*
 * Registers the store's services with the dependency container: some for the whole project, some
 * for each scene, and some only for the menu or the game. Store is the entry point; it also hooks
 * up the log-in data for free rewards, the purchase steps and the entrance that opens the coin
 * store.
 */
#include "engine/core/SceneServices.h"
#include "engine/ui/Button.h"
#include "game/features/store/StoreDialogLauncher.h"
#include "game/features/store/celebrations/IAPSuccessHandlers.h"
#include "game/features/store/celebrations/PurchaseSteps.h"
#include "game/features/store/dice/DicePurchaseReceived.h"
#include "game/features/store/free_coins/FreeRewardsInfoRepresentation.h"
#include "game/features/store/free_coins/WatchAdEarnCoinsManager.h"
#include "game/features/store/gifts/SendGiftDialog.h"
#include "game/features/store/offers/MenuOfferCoordinator.h"
#include "game/features/store/offers/MiniOfferOrderer.h"
#include "game/features/store/piggy_bank/PiggyBankButtons.h"
#include "game/features/store/piggy_bank/PiggyBankDialog.h"
#include "game/features/store/piggy_bank/PremiumPiggyViews.h"
#include "game/features/store/piggy_bank/SecretPiggy.h"
#include "game/features/store/shop/PromoCodeDeeplinkHandler.h"
#include "game/features/store/shop/StarterPacks.h"
#include "game/features/store/shop/TimedOffers.h"
#include "game/net/LoginSteps.h"
#include "game/ui/Entrances.h"

namespace kivo::install {

// Runs with the menu scene's own container, so these bindings belong to that scene and not to the
// project.
static void StoreInMenu(Container& scene) {
    scene.Bind<SpecialOfferCatalogue>();
    scene.Bind<MiniOfferOrderer>().FromScene();
    scene.Bind<MenuOfferCoordinator>();
    scene.Bind<PiggyBankButton>().FromScene();
    scene.Bind<PremiumPiggyMainMenuButton>().FromScene();
    scene.Bind<SecretPiggyRewardsClaimer>();
    scene.Bind<PromoCodeDeeplinkHandler>().Eager();
    scene.Bind<AllRoomsPurchaseHandler>();
    scene.Bind<DicePurchaseReceivedManager>().OnNewObject().Eager();
    // The general success handler is bound in the menu and in the game, each time beside the one
    // made for that scene.
    scene.Bind<IAPSuccessHandlerScene>().OnNewObject().Eager();
    scene.Bind<IAPSuccessHandlerMainMenu>().OnNewObject().Eager();
}

void Store(Container& project) {
    project.Bind<PostAdStoreOpen>();
    project.Bind<StarterPackManager>();
    project.Bind<TimedOfferProvider>();
    project.Bind<PiggyBankDialogName>();
    // The asset is loaded while Store runs, not when the tiers are first asked for.
    project.Bind<PremiumPiggyTiers>().From(Asset::Load<PremiumPiggyTiers>(PremiumPiggyTiers::resource));
    project.Bind<PremiumPiggyManager>();
    project.Bind<GiftSpriteList>().From(Asset::Load<GiftSpriteList>(GiftSpriteList::resource));
    project.Bind<WatchAdEarnCoinsManager>().Eager();
    project.Bind<FreeRewardsInfoRepresentation>();
    OnLogin<FreeRewardsInfoRepresentation>(project, 12,
                                           [](FreeRewardsInfoRepresentation& rewards, const AuthenticateRes& answer) {
                                               rewards.SetFreeRewardsInfo(answer.FreeRewardsInfo);
                                           });
    EnterPurchaseSteps(project);

    // Bound for every scene because the coin store entrance below asks the scene it is given for a
    // launcher.
    ForEveryScene(project, [](Container& scene) { scene.Bind<StoreDialogLauncher>().OnNewObject(); });
    ForScene(project, "MainMenu", StoreInMenu);
    ForScene(project, "Game", [](Container& scene) {
        scene.Bind<IAPSuccessHandlerGame>().OnNewObject().Eager();
        scene.Bind<IAPSuccessHandlerScene>().OnNewObject().Eager();
    });

    // Entrances is fetched at once, so it must be bound before Store runs.
    project.Get<Entrances>()->CoinStore.LeadsTo([](Container& scene, const std::string& origin) {
        // The button is optional: in a scene without one the dialog is shown with no rectangle to
        // refer to.
        Button* button = scene.TryGet<Button>("CoinStoreButton");
        scene.Get<StoreDialogLauncher>()->Show(origin, StoreSegment::Coins, button ? &button->GetRect() : nullptr);
    });
}

}
