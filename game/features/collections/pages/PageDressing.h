#pragma once
#include "engine/ui/Image.h"
#include "game/features/collections/pages/ICollectionView.h"
#include "game/ui/motion/FadeInOut.h"

namespace kivo {

// What a page does to its surroundings as it comes and goes: they take its colour and pattern, and its pieces slide.
class PageDressing {
public:
    static constexpr float stagger = 0.15f; // seconds from one sliding piece to the next
    void Describe(Fields& f);

    void Remember(); // where the pieces belong; they are hidden
    void Colour(Color colour, std::shared_ptr<Sprite> pattern) const;
    void SlideIn(ICollectionView::Direction direction, float duration) const;
    void SlideOut(ICollectionView::Direction direction, float duration) const;
    float SlidingDelay() const { return stagger * static_cast<float>(_moveRts.size()); }

private:
    std::vector<Ref<Image>> _imagesToApplyColoringTo;
    Ref<Image> _patternImage;
    Ref<FadeInOut> _patternImageFade;
    std::vector<Ref<FadeInOut>> _moveRts;
    std::vector<Vec2> middles;
};

}
