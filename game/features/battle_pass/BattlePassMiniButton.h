#pragma once
#include "game/features/battle_pass/PassScreen.h"

namespace kivo {

class Button;
class KivoFillableImage;
class Text;

// The pass in the menu: the level, the way to the next, and whether rewards wait.
class BattlePassMiniButton : public PassScreen {
public:
    void Describe(Fields& f) override;
    void Start() override;

private:
    void Refresh();

    Ref<Button> button;
    Ref<KivoFillableImage> fill;
    Ref<Text> levelText, pointsText, seasonText;
    std::vector<Ref<SceneObject>> _hasRewardsObjs, _everythingCollectedObjs, _updateToPaidObjs,
        _hideWhenUpdateToPaidObjsEnabled;
};

}
