#pragma once
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class UserExpRepresentation;

// The player's level and the way to the next: the part "UserXp". While it is paused new values are only noted, and
// played when it goes on.
class UserXpBar : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

    void Set(int level, int xp, int xpToLevelUp, bool instant);
    void SetVisible(int level, int xp, int xpToLevelUp, bool instant); // also while paused; not noted as the latest
    bool IsPaused() const { return isPaused; }
    void SetPaused(bool paused);
    static std::string GetXpProgressText(int xp, int xpToLevelUp);

    int Level = 0, Xp = 0, XpToLevelUp = 0;
    int VisibleLevel = 0, VisibleXp = 0, VisibleXpToLevelUp = 0;

private:
    void Follow(bool instant);
    void AnimateValues(int levelBefore, int xpToLevelUpBefore, bool instant);

    Ref<Slider> expSlider;
    Ref<Text> levelText, percentageProgressText;
    UserExpRepresentation* userExpRepresentation = nullptr;
    bool isPaused = false;
};

}
