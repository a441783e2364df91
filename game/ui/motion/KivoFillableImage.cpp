/*
 * Moves a fill amount by tween or at once, and draws it every frame in Show, as a fill or as
 * offsets of the rectangle. The stored offsets and cut describe the rectangle together, so
 * RecalcUI takes them anew in one go. Initialise does this once, before anything is cut.
 */
#include "game/ui/motion/KivoFillableImage.h"

namespace kivo {

KIVO_COMPONENT(KivoFillableImage)

void KivoFillableImage::Describe(Fields& f) {
    f("_origin", _origin)("_fillAmount", _fillAmount);
}

void KivoFillableImage::Initialise() {
    if (!std::exchange(_initDone, true))
        RecalcUI(false);
}

void KivoFillableImage::RecalcUI(bool alsoResetOffsets) {
    RectTransform& rect = GetRect();
    if (alsoResetOffsets) {
        rect.SetOffsetMin(Vec2(0));
        rect.SetOffsetMax(Vec2(0));
    }
    _image = GetComponent<Image>();
    _orgOffsetMin = rect.OffsetMin();
    _orgOffsetMax = rect.OffsetMax();
    cut = Vec2(0);
}

void KivoFillableImage::Show() {
    if (_image->type == ImageType::Filled)
        return _image->SetFillAmount(_fillAmount);

    RectTransform& rect = GetRect();
    // At 200 wide and a fill of 0.25, cut becomes 150; the next frame finds 50 + 150 = 200 again
    // and changes nothing.
    const Vec2 full = rect.GetRect().size + cut; // it may have grown with its parent
    const bool sideways = _origin == Origin::Left || _origin == Origin::Right;
    // A fill above 1 makes this negative, and the bar grows past its full length.
    const Vec2 missing = full * (1 - _fillAmount) * (sideways ? Vec2(1, 0) : Vec2(0, 1));
    if (glm::distance(missing, cut) < 0.01f)
        return;
    cut = missing;
    if (_origin == Origin::Left || _origin == Origin::Bottom)
        rect.SetOffsetMax(_orgOffsetMax - missing);
    else
        rect.SetOffsetMin(_orgOffsetMin + missing);
}

void KivoFillableImage::Set(float targetFillAmount, float animationDurationSeconds) {
    if (_fillAmount == targetFillAmount)
        return;
    Animate(glm::clamp(targetFillAmount, 0.0f, 1.0f), animationDurationSeconds, Ease::InOutSine);
    if (animationDurationSeconds > 0)
        return;
    // Start may not have run yet, and Show needs _image and the offsets.
    Initialise();
    Show();
}

void KivoFillableImage::SetWithoutClamp(float targetFillAmount, float animationDurationSeconds, Ease ease) {
    if (_fillAmount != targetFillAmount)
        Animate(targetFillAmount, animationDurationSeconds, ease);
}

void KivoFillableImage::Animate(float target, float seconds, Ease ease) {
    _tween.Kill();
    if (seconds <= 0)
        _fillAmount = target;
    else
        _tween = Tween::To(*this, &KivoFillableImage::_fillAmount, target, seconds).Ease(ease);
}

}
