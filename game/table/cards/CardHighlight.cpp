/*
 * Shows, flashes and fades the light over a card. The wanted state, active and color, changes at
 * once, while the surface follows through tweens; queries therefore answer with the goal, not with
 * what is on screen. A flash leaves that state alone and returns to it.
 */
#include "game/table/cards/CardHighlight.h"

namespace kivo {

static constexpr float highlightFadeSeconds = 0.3f;

std::shared_ptr<Sprite> CardHighlight::SpriteFor(CardHighlightType type) const {
    switch (type) {
    case CardHighlightType::NONE:
        return nullptr;
    case CardHighlightType::EDGE:
        return edge;
    case CardHighlightType::BORDER:
        return border;
    case CardHighlightType::SOLID:
        return solid;
    }
    Log::Warning("Sprite for highlight not found: " + EnumName(type));
    return nullptr;
}

void CardHighlight::Set(Color wanted, CardHighlightType type, bool instant) {
    if (!surface)
        return;
    surface->SetActive(type != CardHighlightType::NONE);
    surface->sprite = SpriteFor(type);
    if (type == CardHighlightType::NONE)
        return Clear(false, 0);
    // Both a running flash and an older fade would go on writing the surface's colour, so they end
    // before the new one is set.
    flash.Kill();
    Tween::Kill(surface);
    active = wanted != ICardView::TRANSPARENT_WHITE; // marking with nothing leaves the card unmarked
    color = wanted;
    if (instant)
        surface->color = wanted;
    else
        Tween::Color(surface, wanted, highlightFadeSeconds);
}

void CardHighlight::Flash(Color shown) {
    // A flash lasts 0.7 seconds (0.1 in, 0.3 held, 0.3 out), and requests during it are dropped.
    if (!surface || flash.IsActive())
        return;
    const bool activeBefore = active;
    Tween::Complete(surface);
    // Comes after completing the old fade, because the end of a fade-out switches the surface off.
    surface->SetActive(true);
    flash = Tween::Sequence()
                .Append(Tween::Color(surface, shown, 0.1f))
                .Interval(0.3f)
                .Append(Tween::Color(surface, activeBefore ? color : ICardView::TRANSPARENT_WHITE, highlightFadeSeconds))
                .LinkTo(surface)
                .OnComplete([surface = surface, activeBefore] { surface->SetActive(activeBefore); });
}

// A clear with a delay lets a running flash go on; one without ends it.
void CardHighlight::Clear(bool instant, float delay) {
    if (delay == 0)
        flash.Kill();
    active = false;
    color = ICardView::TRANSPARENT_WHITE;
    FadeOut(surface, instant, delay);
}

void CardHighlight::FadeOut(const Ref<CardSurface>& surface, bool instant, float delay) {
    if (!surface)
        return;
    if (delay == 0)
        Tween::Kill(surface);
    // Instant wins over any delay.
    if (instant) {
        surface->SetActive(false);
        surface->color = ICardView::TRANSPARENT_WHITE;
        return;
    }
    Tween::Color(surface, ICardView::TRANSPARENT_WHITE, highlightFadeSeconds).Delay(delay).OnComplete([surface] {
        surface->SetActive(false);
    });
}

}
