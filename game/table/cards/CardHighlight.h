#pragma once
#include "engine/motion/Tween.h"
#include "game/table/cards/CardSurface.h"
#include "game/table/cards/ICardView.h"

namespace kivo {

// The light over a card that marks melds, closed piles and refused moves.
class CardHighlight {
public:
    void Describe(Fields& f) { f("surface", surface)("edge", edge)("border", border)("solid", solid); }

    void Set(Color color, CardHighlightType type, bool instant);
    void Flash(Color color);
    void Clear(bool instant, float delay);
    bool IsActive() const { return active; }
    Color GetColor() const { return color; }

    static void FadeOut(const Ref<CardSurface>& surface, bool instant, float delay);

private:
    std::shared_ptr<Sprite> SpriteFor(CardHighlightType type) const;

    Ref<CardSurface> surface; // none: this card shows no highlights
    std::shared_ptr<Sprite> edge, border, solid;
    bool active = false;
    Color color = ICardView::TRANSPARENT_WHITE;
    Tween flash;
};

}
