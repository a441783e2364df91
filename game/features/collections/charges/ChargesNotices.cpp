#include "game/features/collections/charges/ChargesNotices.h"

#include "engine/motion/Tween.h"
#include "game/features/collections/tiles/DiceImage.h"
#include "game/features/collections/unlocked/NewCollectableUnlockedDialog.h"
#include "game/player/contacts/ChargesCostProvider.h"
#include "game/player/inventory/ChargesManager.h"

namespace kivo {

KIVO_COMPONENT(NoChargesMessage)
KIVO_COMPONENT(DiceEarnedAnimation)

void NoChargesMessage::Describe(Fields& f) {
    f("noChargesMessage", noChargesMessage).Required()("fadeCanvasGroup", fadeCanvasGroup).Required();
    f("popupButton", popupButton).Required()("TryShowNoChargesMessage", &NoChargesMessage::TryShowNoChargesMessage);
}

void NoChargesMessage::Inject(Container& c) {
    c(chargesManager);
}

void NoChargesMessage::Start() {
    noChargesMessage->SetActive(false);
    popupButton->OnClick(this, &NoChargesMessage::Hide);
    chargesManager->OnChargesChange.Subscribe(this, [this] {
        if (chargesManager->TotalCharges() == 0)
            TryShowNoChargesMessage();
    });
}

void NoChargesMessage::TryShowNoChargesMessage() {
    if (std::exchange(isShown, true))
        return;
    noChargesMessage->SetActive(true);
    Tween::Scale(noChargesMessage, 1, 0.5f).From(Vec3(0)).Ease(Ease::OutBack);
    Tween::Fade(fadeCanvasGroup, 1, 0.5f).From(0.f).Ease(Ease::InSine);
    RunAfter(3.5f, {this, &NoChargesMessage::Hide});
}

void NoChargesMessage::Hide() {
    if (std::exchange(isHiding, true))
        return;
    Tween::Fade(fadeCanvasGroup, 0, 0.5f).Ease(Ease::InBack);
    Tween::Scale(noChargesMessage, 0, 0.5f).Ease(Ease::InBack).OnComplete(this, [this] {
        noChargesMessage->SetActive(false);
    });
}

void DiceEarnedAnimation::Describe(Fields& f) {
    f("_diceEarnedFireworks", _diceEarnedFireworks).Required()("_diceMovable", _diceMovable).Required();
    f("_diceEarnedTarget", _diceEarnedTarget).Required()("_diceGlowFade", _diceGlowFade).Required();
    f("_diceUnlockedFade", _diceUnlockedFade).Required()("_allScreenFade", _allScreenFade).Required();
    f("_diceImge", _diceImge).Required();
}

void DiceEarnedAnimation::Awake() {
    _startScale = _diceMovable->LocalScale();
    _diceEarnedFireworks->SetActive(false);
    for (const auto& fade : {_diceGlowFade, _diceUnlockedFade, _allScreenFade})
        fade->SetActive(false);
}

void DiceEarnedAnimation::SetDiceSprite(int diceId) {
    _diceImge->Set(diceId);
}

void DiceEarnedAnimation::AnimateEarnedDice(float scaleMultiplier, Callback<> onDone) {
    const auto appear = [](const Ref<CanvasGroup>& fade, float seconds) {
        fade->SetActive(true);
        Tween::Fade(fade, 1, seconds).From(0.f).Ease(Ease::OutSine);
    };
    appear(_allScreenFade, 0.35f);
    _diceMovable->SetActive(true);
    Tween::Sequence()
        .Interval(0.4f)
        .Append(Tween::Move(_diceMovable, _diceEarnedTarget->Position(), 0.3f).Ease(Ease::OutSine))
        .Join(Tween::Scale(_diceMovable, _startScale * scaleMultiplier, 0.3f).Ease(Ease::OutSine))
        .Call(this,
              [this, appear] {
                  _diceEarnedFireworks->SetActive(true);
                  appear(_diceUnlockedFade, 0.2f);
                  appear(_diceGlowFade, 0.35f);
                  Tween::Scale(&_diceUnlockedFade->Owner(), 0, 0.3f).From().Ease(Ease::OutBack);
              })
        .Interval(2)
        .Append(Tween::Fade(_diceUnlockedFade, 0, 0.35f).Ease(Ease::OutSine))
        .Join(Tween::Fade(_allScreenFade, 0, 0.35f).Ease(Ease::OutSine))
        .LinkTo(*this)
        .OnComplete(this, [this, onDone] {
            _allScreenFade->SetActive(false);
            onDone();
        });
}

// --- What a roll costs, in the text beside them.

class DiceCostTextGame : public KivoBehaviour {
    void Start() override {
        const std::string text = Translator::T("X_PER_ROLL", ChargesCostProvider().DiceRollCost());
        GetComponent<Text>()->SetText(Translator::LocalizedToUpper(text));
    }
};
KIVO_COMPONENT(DiceCostTextGame)

class UsingDiceConsumesXChargesText : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_enableForDiceCollection", shownForDice).Required(); }
    void Start() override {
        const auto dialog = GetComponentInParent<NewCollectableUnlockedDialog>();
        const int cost = ChargesCostProvider().DiceRollCost();
        if (!dialog || dialog->CollectionId != CollectionIds::Dice || cost == 0)
            return;
        shownForDice->SetActive(true);
        shownForDice->SetText(Translator::T("USING_X_CONSUMES_Y", Translator::T("DICE"), cost));
    }

private:
    Ref<Text> shownForDice;
};
KIVO_COMPONENT(UsingDiceConsumesXChargesText)

}
