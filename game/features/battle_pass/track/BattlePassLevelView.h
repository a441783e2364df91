#pragma once
#include "game/features/battle_pass/PassScreen.h"

namespace kivo {

class Button;
class FadeInOutBase;
class KivoFillableImage;
class PulseScale;
class Text;

// One reward of a level: to be claimed, taken, locked or still ahead.
class BattlePassItemView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(pass); }
    void Awake() override;

    void Set(int level, bool isPremium, Callback<> onClick);
    Callback<> OverrideCantClaimClick() const; // a closer look at the reward, where there is one
    const Ref<Button>& ClaimButton() const { return claimButton; }

private:
    Ref<Button> claimButton, clickArea;
    Ref<RewardView> rewardView;
    Ref<SceneObject> lock, claimed, questionMark;
    Ref<PulseScale> pulse;
    BattlePassHelper* pass = nullptr;
    Callback<> action;
};

// One level of the track with its two rewards. What only the final or the infinite level has may be none.
class BattlePassLevelView : public PassScreen {
public:
    void Describe(Fields& f) override;
    void Set(int level, Callback<> onFreeClick, Callback<> onPaidClick);
    void PlayChangeAnimation(Callback<> whileHidden);
    BattlePassItemView& Item(bool isPremium) const { return isPremium ? *PaidItem : *FreeItem; }

    int CachedLevel = -1;

private:
    Ref<BattlePassItemView> FreeItem, PaidItem;
    Ref<KivoFillableImage> topFill;
    Ref<Text> levelText, remainingText;
    std::vector<Ref<Image>> fadeImages;
    Ref<SceneObject> currentLevelMarker, clickBlocker, boostButton, boostActive;
    Ref<FadeInOutBase> hideAndShow;
};

}
