/*
 * Shows the player's charges and reacts when flying charges land on the counter.
 * DiceChargesCounter copies the total from ChargesManager into the number it inherits from
 * EarningTarget, and for each landing it triggers the flash, the sound and sometimes a "+1". The
 * companions at the end find the counter above them, subscribe to changes of its visible number
 * and redraw one detail each: a text colour, a glow or a fill bar. They follow the number on show
 * and don't ask ChargesManager themselves.
 */
#include "game/features/collections/charges/DiceChargesCounter.h"

#include "engine/draw/Particles.h"
#include "engine/motion/Animator.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/ui/effects/SpawnedEffects.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "game/ui/motion/KivoFillableImage.h"

namespace kivo {

KIVO_COMPONENT(TextParticleHitEffect)
KIVO_COMPONENT(DiceChargesCounter)

void TextParticleHitEffect::Describe(Fields& f) {
    f("labelText", labelText).Required()("_chargesFillBarImage", _chargesFillBarImage);
    f("acceptedHitColor", acceptedHitColor)("acceptedHitColorBgGlow", acceptedHitColorBgGlow);
    f("rejectedHitColor", rejectedHitColor)("rejectedHitColorBgGlow", rejectedHitColorBgGlow);
}

void TextParticleHitEffect::Awake() {
    // The particle systems must not emit by themselves, because Play releases sparks by hand with
    // Emit.
    for (const auto& sparks : GetComponentsInChildren<ParticleSystem>(true))
        sparks->emission = false;
}

void TextParticleHitEffect::Play(bool hitAccepted) {
    // A charge may still be in flight when this object goes away.
    if (!IsAlive())
        return;
    // Earlier flashes are finished first, so that two tweens never drive the same colour when hits
    // come in quick succession.
    colorTweenText.Complete();
    colorTweenBg.Complete();
    colorTweenText =
        Tween::Color(labelText, hitAccepted ? acceptedHitColor : rejectedHitColor, 0.6f).From().Ease(Ease::InSine);
    // The bar is optional. It jumps to the hit colour and then fades to fully transparent.
    if (_chargesFillBarImage) {
        _chargesFillBarImage->SetColor(hitAccepted ? acceptedHitColorBgGlow : rejectedHitColorBgGlow);
        colorTweenBg = Tween::Color(_chargesFillBarImage, Color{1, 1, 1, 0}, 0.6f).Ease(Ease::InSine);
    }
    // The exchange yields 5 for the first particle system and 8 for each one after it, so three
    // systems emit 5 + 8 + 8 = 21 sparks.
    if (!hitAccepted)
        for (int count = 5; const auto& sparks : GetComponentsInChildren<ParticleSystem>())
            sparks->Emit(std::exchange(count, 8));
}

void DiceChargesCounter::Inject(Container& c) {
    EarningTarget::Inject(c);
    c(_earningKinds, _earningSounds, chargesManager);
}

void DiceChargesCounter::InitializeInactive() {
    // Awake calls this too, so a counter that was prepared while inactive comes here twice. The
    // flag keeps it from subscribing a second time.
    if (std::exchange(initialized, true))
        return;
    SetCurrency(chargesManager->TotalCharges());
    chargesManager->OnChargesChange.Subscribe(this, [this] { SetCurrency(chargesManager->TotalCharges()); });
}

EarningKind* DiceChargesCounter::EarningKind() const {
    return &_earningKinds->Charges;
}

bool DiceChargesCounter::VisibleIsMax() const {
    // Compares the number on show, not the manager's total. A number above the limit counts as
    // full, too.
    return VisibleCurrency() >= chargesManager->FreeChargeLimit();
}

void DiceChargesCounter::OnParticleHit(bool accepted, bool playSounds) {
    if (!IsAlive())
        return;
    if (const auto flash = GetComponentInChildren<TextParticleHitEffect>(true))
        flash->Play(accepted);
    if (playSounds)
        SoundManager2D::playOneShotSound(accepted ? _earningSounds->AudioChargeEarned()
                                                  : _earningSounds->AudioChargeRejected());
    // The "+1" appears only for an accepted charge while the number on show is at or above the
    // free limit, and only if the object carries the text component.
    if (const auto text = GetComponent<BrieflyShownText>(); text && accepted && VisibleIsMax())
        text->ShowScreenPos("+1", RectTransformUtils::GetRectAnchorScreenPosition(*AnimationTarget()) - Vec2(0, 32));
}

// --- What follows the number that the counter shows; they stand on its object or below it.

class ChargesCounterCompanion : public KivoBehaviour {
public:
    void Start() override {
        counter = GetComponentInParent<DiceChargesCounter>();
        counter->VisibleCurrencyChanged.Subscribe(this, &ChargesCounterCompanion::Follow);
        // The event tells only of later changes, so the first look is set by hand.
        Follow();
    }

protected:
    virtual void Follow() = 0;
    // 20 is still low, 21 is not.
    bool IsLow() const { return counter->VisibleCurrency() <= 20; }
    float Fullness() const { // the limit is unknown before the log-in
        // With a limit of 100, 25 charges give 0.25 and 150 are cut to 1. A limit of 0 gives 0 and
        // avoids the division.
        const auto limit = static_cast<float>(counter->EarningKind()->Limit());
        return limit > 0 ? std::clamp(static_cast<float>(counter->VisibleCurrency()) / limit, 0.f, 1.f) : 0;
    }

    Ref<DiceChargesCounter> counter;
};

class DiceChargesCounterColorSetter : public ChargesCounterCompanion {
public:
    void Describe(Fields& f) override { f("lowChargesColor", low)("normalChargesColor", normal); }

protected:
    void Follow() override { counter->SetTextColor(IsLow() ? low : normal); }
    Color low, normal;
};
KIVO_COMPONENT(DiceChargesCounterColorSetter)

class DiceChargesCounterOutlineGlow : public DiceChargesCounterColorSetter {
    // Describe and both colours are inherited, so only the target differs: the image instead of
    // the counter's text.
    void Follow() override { GetComponent<Image>()->SetColor(IsLow() ? low : normal); }
};
KIVO_COMPONENT(DiceChargesCounterOutlineGlow)

class DiceChargesCounterGlow : public ChargesCounterCompanion {
    void Follow() override {
        const char* state = IsLow() ? "DiceGlowRedAnimation" : "DiceGlowAnimation";
        // The state is checked first, because playing it anew at every change would restart the
        // animation. An inactive object is left alone.
        if (const auto animator = GetComponent<Animator>(); Owner().IsActive() && !animator->IsInState(state))
            animator->Play(state);
    }
};
KIVO_COMPONENT(DiceChargesCounterGlow)

class DiceChargesCounterChargesBarGlow : public ChargesCounterCompanion {
    // The glow is drawn only while the charges are low.
    void Follow() override { GetComponent<Image>()->SetEnabled(IsLow()); }
};
KIVO_COMPONENT(DiceChargesCounterChargesBarGlow)

class DiceChargesFillBarImage : public ChargesCounterCompanion {
    void Follow() override { GetComponent<Image>()->SetFillAmount(Fullness()); }
};
KIVO_COMPONENT(DiceChargesFillBarImage)

class DiceChargesFillBarImage_SupportSlicing : public ChargesCounterCompanion {
    void Follow() override { GetComponent<KivoFillableImage>()->Set(Fullness(), 0.15f); }
};
KIVO_COMPONENT(DiceChargesFillBarImage_SupportSlicing)

}
