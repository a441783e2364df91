#pragma once
#include "engine/ui/Text.h"
#include "game/foundation/audio/AudioUnit.h"
#include "game/ui/earning/IEarning.h"

namespace kivo {

class EarningAnimatorManager;

// Base of the counters on the screen. Derive, answer the kind, and set Currency whenever the real amount changes.
//
// While it is paused it goes on showing what it showed, until a flight has arrived and counts it up.
class EarningTarget : public KivoBehaviour, public IEarningTarget {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void OnEnable() override; // of several counters of one kind the one enabled last takes the flights
    void OnDisable() override;

    Event<std::int64_t> VisibleCurrencyChanged;

    std::int64_t Currency() const { return _currency; }
    void SetCurrency(std::int64_t amount);
    bool Paused() const override { return _paused; }
    void SetPaused(bool paused) override;
    std::int64_t VisibleCurrency() const override { return _visibleCurrency; }
    void SetVisibleCurrency(std::int64_t amount) override;
    void SetTextColor(Color color);
    void ResetTextColor();

    Ref<Transform> AnimationTarget() const override { return _earningAnimationTarget; }
    Ref<Transform> ScaleTarget() const override { return _scaleAnimationTarget; }

private:
    void ChangeText(std::int64_t value);
    std::string GetFinalCurrencyString(std::int64_t value) const;

    EarningAnimatorManager* _earningAnimatorManager = nullptr;
    Ref<Text> _currencyText;
    Ref<Transform> _earningAnimationTarget, _scaleAnimationTarget;
    std::string _textFormatOverride; // "{0} of {1}": the amount and the kind's limit
    bool _showMax = false;

    bool _paused = false, _useTextColor = false;
    std::int64_t _visibleCurrency = 0, _currency = 0;
    Color _textColor;
};

// A goal without a number, for flights that are sent to it by name.
class NoDisplayEarningTarget : public KivoBehaviour, public IEarningTarget {
public:
    void SetAudioToPlayOnHit(AssetRef<AudioUnit> audioUnit) { _onHitSound = std::move(audioUnit); }

    kivo::EarningKind* EarningKind() const override { return nullptr; }
    bool Paused() const override { return paused; }
    void SetPaused(bool value) override { paused = value; }
    std::int64_t VisibleCurrency() const override { return visibleCurrency; }
    void SetVisibleCurrency(std::int64_t amount) override { visibleCurrency = amount; }
    void OnParticleHit(bool accepted, bool playSounds) override;

private:
    AssetRef<AudioUnit> _onHitSound;
    bool paused = false;
    std::int64_t visibleCurrency = 0;
};

class BasicNoDisplayEarningTarget : public NoDisplayEarningTarget {
public:
    Ref<Transform> AnimationTarget() const override { return &GetTransform(); }
    Ref<Transform> ScaleTarget() const override { return &GetTransform(); }
};

// Brings a counter on the screen while a flight needs one and none is in sight.
class EarningDefaultTarget : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_earningTarget", _earningTarget).Required(); }
    void Inject(Container& c) override;
    void OnDestroy() override;

    Event<> Shown;
    const Ref<EarningTarget>& Target() const { return _earningTarget; }
    void Show(Callback<> complete = {});
    void Hide(Callback<> complete = {}) { HideAnimation(std::move(complete)); }
    virtual void ShowAnimation(Callback<> complete) = 0;
    virtual void HideAnimation(Callback<> complete) = 0;

private:
    EarningAnimatorManager* _earningAnimatorManager = nullptr;
    Ref<EarningTarget> _earningTarget;
};

// A counter that slides in from where its template has put it.
class EarningDefaultTargetPopup : public EarningDefaultTarget {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void ShowAnimation(Callback<> shown) override;
    void HideAnimation(Callback<> hidden) override;

private:
    class TweenSequence MoveTo(Vec3 place);

    Ref<RectTransform> _earningTargetTransform, _targetPosition;
    Vec3 _sourcePosition{0, 0, 0};
    bool _shown = false;
};

}
