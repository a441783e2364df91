#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/table/cards/ICardView.h"

namespace kivo {

// Lets cards of the lesson flash until they are cleared.
class TutorialCheckerIndicator : public KivoBehaviour {
public:
    void HighlightChecker(const GameCardRef& gameChecker);
    void ClearHighlights();

private:
    std::vector<GameCardRef> highlightedCheckers;
};

// Markers that stand at places of the world, one at each.
class TutorialTargetSlotIndicatorController : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/Tutorial/TutorialSlotIndicator";

    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Awake() override;
    virtual void AddIndicators(Vec3 worldPos);
    void RemoveIndicators(Vec3 worldPos);
    void ClearIndicators();

protected:
    Ref<SceneObject> Place(Vec3 worldPos); // takes the room of one that stood there

private:
    Ref<Transform> targetSlotIndicatorSprite; // what they are copied from
    std::vector<std::pair<Vec3, Ref<SceneObject>>> activeIndicators;
    Container* container = nullptr;
};

// The same for a moment: they fade by themselves.
class TutorialTileIndicator : public TutorialTargetSlotIndicatorController {
public:
    static constexpr char resource[] = "UI/Tutorial/TutorialTileIndicator";
    void AddIndicators(Vec3 worldPos) override;
};

}
