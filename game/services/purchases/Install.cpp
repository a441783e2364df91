/*
 * Registers the purchase services in the project's container and passes parts of each log-in
 * answer to the pricing segment and the store.
 */
#include "engine/core/SceneServices.h"
#include "game/net/LoginSteps.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/purchases/IAPStoreSystem_Engine.h"
#include "game/services/purchases/IAPSuccessHandlerGlobal.h"
#include "game/services/purchases/InAppPurchaseAnalytics.h"
#include "game/services/purchases/PersonalizedPurchases.h"
#include "game/services/purchases/PricingSegmentRepresentation.h"
#include "game/services/purchases/PurchaseExtras.h"
#include "game/services/purchases/PurchaseWidgets.h"

namespace kivo::install {

void Purchases(Container& project) {
    project.Bind<PricingSegmentRepresentation>();
    project.Bind<InAppPurchaseAnalytics>();
    project.Bind<IAPStore>().OnNewObject().Eager();
    project.Bind<IAPStoreSystem_Engine>().Only<IIAPStoreSystem>();
    project.Bind<PersonalizedIAPHelper>();
    project.Bind<PersonalizedPurchaseDeclarationHistory>().Eager();
    project.Bind<IAPStore_PurchaseExtrasDataTracker>();
    // It subscribes to the store when injected; created only on first use, it would miss the
    // purchases before that.
    project.Bind<IAPSuccessHandlerGlobal>().Eager();
    ForEveryScene(project, [](Container& scene) { scene.Bind<WaitForIAPLoadingSpinnerDialogShower>(); });

    OnLogin<PricingSegmentRepresentation>(project, 11,
                                          [](PricingSegmentRepresentation& segment, const AuthenticateRes& answer) {
                                              // Passed on even when null, so the segment of an
                                              // earlier log-in doesn't stay in force.
                                              segment.SetPricingSegmentData(answer.IAPPricingSegmentData);
                                          });
    OnLogin<IAPStore>(project, 22, [](IAPStore& store, const AuthenticateRes& answer) {
        // An answer without GiftboxInfo counts as not disabled and so lifts a block from an
        // earlier log-in.
        store.SetGiftboxPurchasesDisabled(answer.GiftboxInfo && answer.GiftboxInfo->DisableGiftboxInAppPurchases);
    });
    OnLogin<IAPStore>(project, 43, [](IAPStore& store, const AuthenticateRes& answer) {
        store.SetTotalIAPCount(answer.TotalIAPCount);
        // Without UserIAPInfo the store isn't given any counts, while the total and the infos are
        // passed on at every log-in.
        if (answer.UserIAPInfo)
            store.SetPurchaseCounts(answer.UserIAPInfo->PurchaseCounts);
        store.SetPurchaseInfos(answer.IAPInfos);
    });
}

}
