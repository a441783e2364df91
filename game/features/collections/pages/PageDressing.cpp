/*
 * Recolours a page's surroundings and slides its pieces in and out one after another. Remember
 * must run first: it stores the middles that both slides loop over, so before it nothing moves.
 * Each slide kills a piece's running movement and sets its start position itself, so it can cut
 * another one short.
 */
#include "game/features/collections/pages/PageDressing.h"
#include "engine/motion/Tween.h"

namespace kivo {

namespace {

float SideOf(ICollectionView::Direction direction) {
    using enum ICollectionView::Direction;
    return direction == ToRight ? 1 : direction == ToLeft ? -1 : 0;
}

}

void PageDressing::Describe(Fields& f) {
    f("_imagesToApplyColoringTo", _imagesToApplyColoringTo)("_patternImage", _patternImage);
    f("_patternImageFade", _patternImageFade)("_moveRts", _moveRts);
}

void PageDressing::Remember() {
    middles.clear();
    for (const Ref<FadeInOut>& piece : _moveRts) {
        middles.push_back(piece->GetRect().AnchoredPosition());
        piece->FadeOut(0);
    }
}

void PageDressing::Colour(Color colour, std::shared_ptr<Sprite> pattern) const {
    for (const Ref<Image>& image : _imagesToApplyColoringTo) {
        Tween::Kill(image);
        Tween::Color(image, colour, 0.5f).Ease(Ease::OutSine);
    }
    // The sprite is swapped once the old pattern has faded out, and then fades in. The callback
    // runs later, so it holds its own copies of the references.
    if (_patternImageFade)
        _patternImageFade->FadeOut(
            0.15f,
            [image = _patternImage, fade = _patternImageFade, pattern] {
                image->SetSprite(pattern);
                fade->FadeIn(0.15f);
            },
            true);
}

void PageDressing::SlideIn(ICollectionView::Direction direction, float duration) const {
    for (std::size_t i = 0; i < middles.size(); ++i) {
        const Ref<FadeInOut> piece = _moveRts[i];
        RectTransform& place = piece->GetRect();
        Tween::Kill(&place);
        // A piece 400 wide starts 400 to the right for ToRight, 400 to the left for ToLeft, and in
        // its middle for None.
        place.SetAnchoredPosition(middles[i] + Vec2(SideOf(direction) * place.GetRect().Width(), 0));
        // The third piece waits 2 * 0.15 = 0.3 s; with None the factor is 0 and the pieces start
        // together. The fade hangs on OnStart, so it waits as well.
        Tween::AnchoredPosition(&place, middles[i], duration)
            .Ease(Ease::OutSine)
            .Delay(std::abs(SideOf(direction)) * stagger * static_cast<float>(i))
            .OnStart([piece, duration] { piece->FadeIn(duration); });
    }
}

void PageDressing::SlideOut(ICollectionView::Direction direction, float duration) const {
    for (std::size_t i = 0; i < middles.size(); ++i) {
        const Ref<FadeInOut> piece = _moveRts[i];
        RectTransform& place = piece->GetRect();
        Tween::Kill(&place);
        place.SetAnchoredPosition(middles[i]);
        // With None the pieces are just put back in their middles, without a slide or a fade.
        if (direction != ICollectionView::Direction::None)
            Tween::AnchoredPosition(&place, middles[i] + Vec2(SideOf(direction) * place.GetRect().Width(), 0), duration)
                .Ease(Ease::OutSine)
                .Delay(stagger * static_cast<float>(i))
                .OnStart([piece, duration] { piece->FadeOut(duration); });
    }
}

}
