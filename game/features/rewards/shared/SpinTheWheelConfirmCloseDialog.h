/*
 * Declares the prompt shown before leaving a wheel or card; its opener calls Set with the texts
 * and one callback for each way out.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

class IAPStore;

// Shows once more what could be won, before the player leaves a wheel or a card.
class SpinTheWheelConfirmCloseDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/SpinTheWheelClosingPromptDialog";
    struct Choices {
        // OnPurchase may be left out by openers that sell nothing.
        Callback<> OnCloseClick, OnLaterClick, OnSpinClick, OnPurchase = {};
    };

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    void Set(std::int64_t highestPrize, const std::string& localizedPrice, Choices newChoices,
             const std::string& buttonText);

private:
    // Takes a member pointer, so that it can empty choices before running the chosen one.
    void Choose(Callback<> Choices::*choice);

    Ref<IDialog> dialog;
    IAPStore* iapStore = nullptr;
    Ref<Button> closeButton, clickOutsideButton, laterButton, spinButton;
    Ref<Text> maxRewardText, localizedPriceText, _buttonText;
    Choices choices;
};

}
