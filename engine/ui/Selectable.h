#pragma once
#include "engine/draw/Sprite.h"
#include "engine/ui/Events.h"
#include "engine/ui/Graphic.h"

namespace kivo {

KIVO_ENUM(SelectionState, Normal, Highlighted, Pressed, Selected, Disabled)

// Base of everything that a player can use: it shows its state by colouring a graphic, and answers only while it and
// all canvas groups above it are interactable.
class Selectable : public Component,
                   public PointerDownHandler,
                   public PointerUpHandler,
                   public PointerEnterHandler,
                   public PointerExitHandler,
                   public SelectHandler,
                   public DeselectHandler,
                   public MoveHandler {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;
    void Update() override; // overrides call it too

    bool IsInteractable() const; // itself and the groups above it
    bool IsSelfInteractable() const { return interactable; }
    void SetInteractable(bool value);
    Ref<Graphic> Target() const; // the graphic that shows the state; the own one unless the template names another
    void SetTarget(Ref<Graphic> graphic);
    SelectionState State() const;
    void Select(); // the keys are its own now. A press alone doesn't: they belong to text fields

    // Where the arrow keys lead from here.
    Selectable* FindNeighbour(Vec2 direction) const;
    static const std::vector<Selectable*>& All() { return all; } // enabled ones

    Color normalColor{1, 1, 1, 1}, highlightedColor{0.96f, 0.96f, 0.96f, 1}, pressedColor{0.78f, 0.78f, 0.78f, 1},
        selectedColor{1, 1, 1, 1}, disabledColor{0.6f, 0.6f, 0.6f, 1};
    float fadeDuration = 0.1f;
    std::shared_ptr<Sprite> pressedSprite, disabledSprite; // shown instead of the target image's own
    bool navigation = true;                                // reached by the arrow keys

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;
    void OnSelect(EventData& event) override;
    void OnDeselect(EventData& event) override;
    void OnMove(AxisEvent& event) override;

protected:
    // Shows a state. Overrides may show it in another way.
    virtual void DoStateTransition(SelectionState state, bool instant);
    void UpdateState(bool instant = false);
    Color ColorOf(SelectionState state) const;

    bool interactable = true;
    bool isPointerInside = false, isPointerDown = false, isSelected = false;

private:
    static inline std::vector<Selectable*> all;
    Ref<Graphic> target;
    SelectionState shown = SelectionState::Normal;
    Color fadeFrom, fadeTo;
    float fadeLeft = 0;
    std::uint32_t seenGroups = 0;
};

}
