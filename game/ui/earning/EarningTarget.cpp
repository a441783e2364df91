/*
 * Holds the counters that flights end at, and the stand-by ones that pop up when asked for. A
 * counter keeps the real amount apart from the visible one: SetCurrency changes both unless it is
 * paused, and while it is paused the manager moves the visible one alone. Counters are registered
 * while enabled, but stand-by targets from injection to destruction, as they have to be found
 * while hidden.
 */
#include "game/ui/earning/EarningTarget.h"
#include "engine/core/Format.h"
#include "engine/motion/Tween.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/ui/earning/EarningAnimatorManager.h"

namespace kivo {

KIVO_COMPONENT(BasicNoDisplayEarningTarget)
KIVO_COMPONENT(EarningDefaultTargetPopup)

void EarningTarget::Describe(Fields& f) {
    f("_currencyText", _currencyText)("_earningAnimationTarget", _earningAnimationTarget);
    f("_scaleAnimationTarget", _scaleAnimationTarget)("_textFormatOverride", _textFormatOverride)("_showMax", _showMax);
}

void EarningTarget::Inject(Container& c) {
    c(_earningAnimatorManager);
}

void EarningTarget::OnEnable() {
    _earningAnimatorManager->AddTarget(this);
}

void EarningTarget::OnDisable() {
    _earningAnimatorManager->RemoveTarget(this);
}

void EarningTarget::SetCurrency(std::int64_t amount) {
    _currency = amount;
    // While paused, the new amount waits in _currency until SetPaused(false) shows it.
    if (!_paused)
        SetVisibleCurrency(amount);
}

void EarningTarget::SetPaused(bool paused) {
    _paused = paused;
    if (!paused)
        SetVisibleCurrency(_currency);
}

// Works while paused too, which is how a flight counts. The real amount stays as it is.
void EarningTarget::SetVisibleCurrency(std::int64_t amount) {
    _visibleCurrency = amount;
    VisibleCurrencyChanged.Raise(amount);
    ChangeText(amount);
}

void EarningTarget::SetTextColor(Color color) {
    _textColor = color;
    _useTextColor = true;
    // While paused the colour is just stored; it appears with the next amount written.
    if (!_paused)
        ChangeText(_visibleCurrency);
}

void EarningTarget::ResetTextColor() {
    _useTextColor = false;
    ChangeText(_visibleCurrency);
}

void EarningTarget::ChangeText(std::int64_t value) {
    if (!IsAlive())
        return;
    // Rich text is needed just for the colour tag that GetFinalCurrencyString adds.
    _currencyText->SetRichText(_useTextColor);
    _currencyText->SetText(GetFinalCurrencyString(value));
}

std::string EarningTarget::GetFinalCurrencyString(std::int64_t value) const {
    std::string text = CoinFormats::ComaSeparated(value);
    if (_useTextColor) {
        const std::uint32_t tone = _textColor.Pack();
        // The lowest byte is written first and the highest left out: 0x0080FF in the lower three
        // bytes becomes #FF8000.
        text = Format("<color=#{0:X2}{1:X2}{2:X2}>{3}</color>", tone & 0xFF, tone >> 8 & 0xFF, tone >> 16 & 0xFF, text);
    }
    const kivo::EarningKind& kind = *EarningKind();
    // The override wins over _showMax. It gets the amount as {0}, colour tag included, and the
    // limit as {1}, which is the largest 64-bit number for a kind without one.
    if (!_textFormatOverride.empty())
        return Format(_textFormatOverride, text, kind.Limit());
    // Added after the colour tag, so the limit keeps the text's own colour: 3 of 5 reads 3/5.
    if (_showMax && kind.HasLimit())
        return text + "/" + std::to_string(kind.Limit());
    return text;
}

void NoDisplayEarningTarget::OnParticleHit(bool, bool playSounds) {
    if (_onHitSound && playSounds)
        _onHitSound->Play();
}

// --- stand-by counters

void EarningDefaultTarget::Inject(Container& c) {
    c(_earningAnimatorManager);
    _earningAnimatorManager->AddDefaultTarget(this);
}

void EarningDefaultTarget::OnDestroy() {
    _earningAnimatorManager->RemoveDefaultTarget(this);
}

void EarningDefaultTarget::Show(Callback<> complete) {
    // Shown is raised when the animation has ended, and before the caller's callback.
    ShowAnimation(Callback<>(this, [this, complete = std::move(complete)] {
        Shown.Raise();
        complete();
    }));
}

void EarningDefaultTargetPopup::Describe(Fields& f) {
    EarningDefaultTarget::Describe(f);
    f("_earningTargetTransform", _earningTargetTransform).Required()("_targetPosition", _targetPosition).Required();
}

void EarningDefaultTargetPopup::Awake() {
    // Activating the object in ShowAnimation may be what first wakes it; without the test it would
    // hide itself again at once.
    if (!_shown)
        SetActive(false);
}

TweenSequence EarningDefaultTargetPopup::MoveTo(Vec3 place) {
    // Grows, travels and shrinks back one after the other: 0.2, 0.3 and 0.2, so 0.7 in all.
    return Tween::Sequence()
        .LinkTo(*this)
        .Append(Tween::Scale(_earningTargetTransform, 1.1f, 0.2f))
        .Append(Tween::Move(_earningTargetTransform, place, 0.3f))
        .Append(Tween::Scale(_earningTargetTransform, 1, 0.2f));
}

void EarningDefaultTargetPopup::ShowAnimation(Callback<> shown) {
    // An earlier move is completed before the position is read, so that _sourcePosition is not a
    // point on the way.
    Tween::Complete(*this);
    _sourcePosition = _earningTargetTransform->Position();
    // Has to be set before SetActive, since Awake reads it.
    _shown = true;
    SetActive(true);
    MoveTo(_targetPosition->Position()).Call(std::move(shown));
}

void EarningDefaultTargetPopup::HideAnimation(Callback<> hidden) {
    if (!Owner().IsActiveSelf())
        return;
    Tween::Complete(*this);
    // The object is switched off before the caller hears of it.
    MoveTo(_sourcePosition).Call(this, [this] { SetActive(false); }).Call(std::move(hidden));
}

}
