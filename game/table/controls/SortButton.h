#pragma once
#include "game/ui/effects/Highlighters.h"

namespace kivo {

class GameHeldCardController;
class HandCardsController;

// Draws the eye to the sort button while sorting would help. Only the last of several quick changes counts.
class SortButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    void OnCardsUpdated();
    void CheckHighlight();

    Ref<UIImageHighlighter> _imageHighlighter;
    Ref<SceneObject> _sortWillYieldLessDeadwoodIndicator;
    float _highlightDelay = 1, _highlightDuration = 1; // seconds
    HandCardsController* hand = nullptr;
    GameHeldCardController* heldCards = nullptr;
};

}
