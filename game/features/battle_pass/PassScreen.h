#pragma once
#include "game/features/battle_pass/BattlePassHelper.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class DialogManager;
class IDialog;
class RewardView;

// Whatever shows the pass: it wears the season's logo, and its background where the template has a root for that.
class PassScreen : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;

protected:
    void Dress() { pass->GetCurrentSeasonData().Dress(*container, seasonalImage, backgroundRoot); }
    void ChangeDress(); // where the next season may begin; the root then holds nothing but the background
    void OpenPurchase();
    void OpenBoostPurchase(); // with the ticket, for whoever lacks that too
    static void ShowAll(const std::vector<Ref<SceneObject>>& objects, bool shown);
    void ShowSummary(const std::vector<PassReward>& rewards, const Ref<RewardView>& original); // beside the original

    Ref<Image> seasonalImage;
    Ref<Transform> backgroundRoot;

    Container* container = nullptr;
    BattlePassHelper* pass = nullptr;
    BattlePassRepresentation* representation = nullptr;
    BattlePassEndedInformer* informer = nullptr;
    Ref<DialogManager> dialogManager;

private:
    const BattlePassSeasonData* worn = nullptr;
};

}
