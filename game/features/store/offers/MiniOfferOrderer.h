#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "protocol/records/shared/GameEvents.h"

namespace kivo {

class SpecialOfferButton;

// Names a button of the bar: one that always stands there, or the one that an event gets.
struct MiniOfferButton {
    void Describe(Fields& f);

    DataMainServer::GameEvents::GameEventId _gameEventId{};
    Ref<SceneObject> _buttonTemplate;
    int _priority = 0; // only those with the highest are shown
};

// Keeps the menu's bar of small buttons in order and within its room. Its first child holds the buttons.
class MiniOfferOrderer : public KivoBehaviour {
public:
    using Buttons = std::vector<Ref<SpecialOfferButton>>;
    using Rects = std::vector<Ref<RectTransform>>;

    void Describe(Fields& f) override;
    RectTransform& Content() const;

    void ReorderNextFrame(const Buttons& buttons);
    void AdjustSpacer(const Buttons& buttons, const Rects& removedChildren, const Rects& addedChildren);
    void ApplyPredefinedOrder(const Buttons& buttons);
    void ApplyDisplayedAtHalfAtLeast(const Buttons& buttons);

private:
    static Ref<SceneObject> GetSceneObjectToModify(const Buttons& buttons, const MiniOfferButton& offer);
    std::vector<Ref<SceneObject>> ShownInMiddle(const Buttons& buttons) const;
    float Spacing() const;
    float SpacerWidth() const;
    void SetSpacerWidth(float width);

    int MAX_OFFERS_TO_SHOW = 6;
    std::vector<MiniOfferButton> PredefinedButtonOrder;
    std::vector<MiniOfferButton> DisplayAtHalfAtLeastItems; // a spacer keeps it from standing before the bar's middle
    Ref<RectTransform> _spacerRect;
    bool _isInitialOrderSet = false;
};

}
