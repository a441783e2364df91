/*
 * Registers the collection feature's services with the dependency container. What the whole
 * project shares is bound directly, while scene services are bound in callbacks that receive a
 * scene's own container. The log-in reply is passed on to the storage of claimed sets, and one
 * prefab is put into a named slot of the layout.
 */
#include "engine/core/SceneServices.h"
#include "game/features/collections/BoardOnTable.h"
#include "game/features/collections/charges/ChargesOffer.h"
#include "game/features/collections/charges/MatchMakingOffers.h"
#include "game/features/collections/previews/TrophyViews.h"
#include "game/features/collections/sets/SetPurchase.h"
#include "game/features/collections/sets/SetRewards.h"
#include "game/features/collections/unlocked/NewCollectableUnlockedDialog.h"
#include "game/net/LoginSteps.h"
#include "game/ui/layout/FeatureSlot.h"
#include "game/ui/rewards/RewardPictureSlot.h"

namespace kivo::install {

void Collections(Container& project) {
    project.Bind<ClaimedSetsInfoRepStorage>();
    project.Bind<SetRewards>().WithInterfaces();
    project.Bind<SetsNewMark>().WithInterfaces();
    project.Bind<SetIapPurchasing>().WithInterfaces();
    project.Bind<MatchMakingDiceOffers>();
    project.Bind<TableRenderManager>().OnNewObject();
    project.Bind<TrophyRenderManager>().OnNewObject();
    // All four sources have the same type, so the id tells them apart: asking for "Dice" yields
    // the picture under UI/Parts/DicePicture.
    for (const auto& [kind, picture] :
         {std::pair("Trophy", "UI/Parts/TrophyStill"), std::pair("Table", "UI/Parts/TableStill"),
          std::pair("Dice", "UI/Parts/DicePicture"), std::pair("Item", "UI/Collections/RewardedItem")})
        project.Bind<RewardPictureSlot::Source>().With(RewardPictureSlot::Source{picture}).WithId(kind);
    OnLogin<ClaimedSetsInfoRepStorage>(project, 36,
                                       [](auto& sets, const AuthenticateRes& a) { sets.Set(a.ClaimedSetsInfo); });

    ForEveryScene(project, [](Container& scene) {
        // Bound per scene because it keeps the container it is injected with and later asks that
        // for the GameController and the DialogManager.
        scene.Bind<ChargesOfferShower>();
        scene.Bind<SelectableOrCollectableDialogShower>();
        scene.Bind<TrophyEarningAnimator>().As<ITrophyEarningAnimator>();
    });
    FillSlot(project, "OverCards", "UI/Collections/NoChargesMessage");
    ForScene(project, "Game", [](Container& scene) { scene.Bind<BoardOnTable>(); });
}

}
