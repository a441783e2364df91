/*
 * Holds what the screens of the pass have in common: their season's look, the ways to the purchase
 * dialogs and the list of summarised rewards. Inject has to run before the rest, as dressing,
 * opening dialogs and copying views all use what it stores. Derived screens extend Describe and
 * call this one first.
 */
#include "game/features/battle_pass/PassScreen.h"

#include "engine/ui/Image.h"
#include "game/features/battle_pass/selling/PassDialogs.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/rewards/RewardView.h"

namespace kivo {

void PassScreen::Describe(Fields& f) {
    f("seasonalImage", seasonalImage)("backgroundRoot", backgroundRoot);
    f("OpenPurchase", &PassScreen::OpenPurchase)("OpenBoostPurchase", &PassScreen::OpenBoostPurchase);
}

void PassScreen::Inject(Container& c) {
    container = &c;
    c(pass, representation, informer, dialogManager);
}

// Seasons are told apart by the address of their data, so a call within the same season does
// nothing. On the first call nothing is worn yet, so it always dresses.
void PassScreen::ChangeDress() {
    const BattlePassSeasonData& season = pass->GetCurrentSeasonData();
    if (std::exchange(worn, &season) == &season)
        return;
    // Loops over a copy of the list, so that destroying a child can't disturb the iteration.
    for (const Ref<Transform>& before : std::vector(backgroundRoot->Children()))
        before->Owner().Destroy();
    Dress();
}

void PassScreen::OpenPurchase() {
    dialogManager->CreateDialog(SeasonPassPurchaseDialogName::Get());
}

void PassScreen::OpenBoostPurchase() {
    if (pass->DidBuyPass())
        dialogManager->CreateDialog(SeasonPassPurchaseDialogName::Boost);
    else
        dialogManager->CreateDialog<BattlePassPurchaseDialog>(SeasonPassPurchaseDialogName::MidSeason)
            ->HideNonBoostOffer();
}

void PassScreen::ShowAll(const std::vector<Ref<SceneObject>>& objects, bool shown) {
    for (const Ref<SceneObject>& object : objects)
        object->SetActive(shown);
}

// Each entry gets its own copy of the original view under the same parent. The copy is switched on
// explicitly, since the original may be an inactive template; the original itself is left as it
// is.
void PassScreen::ShowSummary(const std::vector<PassReward>& rewards, const Ref<RewardView>& original) {
    for (const RewardSummaryEntry& entry : SummariseRewards(rewards)) {
        const Ref<SceneObject> copy = container->Instantiate(&original->Owner(), original->GetTransform().Parent());
        copy->SetActive(true);
        const Ref<RewardView> view = copy->GetComponent<RewardView>();
        view->Set(entry.reward);
        if (entry.wildCards > 0)
            view->SetWildCardWithNumber(entry.wildCards);
    }
}

}
