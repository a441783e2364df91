/*
 * Tells the player about charges in three places: a bubble that opens when none are left, and two
 * labels that state the price of a roll. The bubble listens to ChargesManager, opens with a pair
 * of tweens and closes on a click or after a timer. The labels fill themselves once in Start and
 * take the price from ChargesCostProvider.
 */
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "game/features/collections/unlocked/NewCollectableUnlockedDialog.h"
#include "game/player/contacts/ChargesCostProvider.h"
#include "game/player/inventory/ChargesManager.h"

namespace kivo {

// At the table a bubble says once that the charges have run out: "UI/Collections/NoChargesMessage".
class NoChargesMessage : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void TryShowNoChargesMessage();

private:
    void Hide();

    ChargesManager* chargesManager = nullptr;
    Ref<SceneObject> noChargesMessage;
    Ref<CanvasGroup> fadeCanvasGroup;
    Ref<Button> popupButton;
    // Neither flag is ever cleared, so a component opens and closes its bubble at most once.
    bool isShown = false, isHiding = false;
};

KIVO_COMPONENT(NoChargesMessage)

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
    // From here only a change that leaves the total at 0 opens the bubble. Describe also exposes
    // the method by name, for callers outside this class.
    chargesManager->OnChargesChange.Subscribe(this, [this] {
        if (chargesManager->TotalCharges() == 0)
            TryShowNoChargesMessage();
    });
}

void NoChargesMessage::TryShowNoChargesMessage() {
    // If charges go from 0 to 10 and back to 0, the second call returns here.
    if (std::exchange(isShown, true))
        return;
    noChargesMessage->SetActive(true);
    Tween::Scale(noChargesMessage, 1, 0.5f).From(Vec3(0)).Ease(Ease::OutBack);
    Tween::Fade(fadeCanvasGroup, 1, 0.5f).From(0.f).Ease(Ease::InSine);
    RunAfter(3.5f, {this, &NoChargesMessage::Hide});
}

void NoChargesMessage::Hide() {
    // Both the click and the 3.5 second timer end here. After a click at 2 seconds, the timer's
    // later call finds the flag set and doesn't start the tweens again.
    if (std::exchange(isHiding, true))
        return;
    Tween::Fade(fadeCanvasGroup, 0, 0.5f).Ease(Ease::InBack);
    // The object is switched off only when the shrinking ends, otherwise the closing tweens would
    // not be seen.
    Tween::Scale(noChargesMessage, 0, 0.5f).Ease(Ease::InBack).OnComplete(this, [this] {
        noChargesMessage->SetActive(false);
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
        // The label may stand outside such a dialog or in one for another collection, and then it
        // is left as it was.
        if (!dialog || dialog->CollectionId != CollectionIds::Dice)
            return;
        shownForDice->SetActive(true);
        shownForDice->SetText(
            Translator::T("USING_X_CONSUMES_Y", Translator::T("DICE"), ChargesCostProvider().DiceRollCost()));
    }

private:
    Ref<Text> shownForDice;
};
KIVO_COMPONENT(UsingDiceConsumesXChargesText)

}
