/*
 * Asks a player who is about to leave whether to go on, and passes the choice to whoever opened
 * the prompt. Set supplies the texts and callbacks; Start ties the buttons and the store's
 * purchase event to Choose, which runs one callback and closes the dialog.
 */
#include "game/features/rewards/shared/SpinTheWheelConfirmCloseDialog.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/Translator.h"
#include "game/services/purchases/IAPStore.h"

namespace kivo {

KIVO_COMPONENT(SpinTheWheelConfirmCloseDialog)

void SpinTheWheelConfirmCloseDialog::Describe(Fields& f) {
    f("closeButton", closeButton)("clickOutsideButton", clickOutsideButton)("laterButton", laterButton);
    f("spinButton", spinButton)("maxRewardText", maxRewardText)("localizedPriceText", localizedPriceText);
    f("_buttonText", _buttonText);
}

void SpinTheWheelConfirmCloseDialog::Inject(Container& c) {
    c(dialog, iapStore);
}

void SpinTheWheelConfirmCloseDialog::Start() {
    closeButton->OnClick(this, [this] { Choose(&Choices::OnCloseClick); });
    clickOutsideButton->OnClick(this, [this] { Choose(&Choices::OnCloseClick); });
    laterButton->OnClick(this, [this] { Choose(&Choices::OnLaterClick); });
    spinButton->OnClick(this, [this] { Choose(&Choices::OnSpinClick); });
    // A purchase reported by the store ends the prompt without any click in it.
    iapStore->OnPurchaseSuccess.Subscribe(this, [this] { Choose(&Choices::OnPurchase); });
}

void SpinTheWheelConfirmCloseDialog::Set(std::int64_t highestPrize, const std::string& localizedPrice,
                                         Choices newChoices, const std::string& buttonText) {
    choices = std::move(newChoices);
    maxRewardText->SetText(CoinFormats::ComaSeparated(highestPrize));
    localizedPriceText->SetText(Translator::T("SPINTHEWHEEL_CLOSING_PROMPT_TEXT_3", localizedPrice));
    _buttonText->SetText(buttonText);
}

void SpinTheWheelConfirmCloseDialog::Choose(Callback<> Choices::*choice) {
    // Emptied before the callback runs, so that a second click or a purchase arriving while the
    // dialog closes can't run a choice again.
    const Choices offered = std::exchange(choices, {});
    (offered.*choice).Run("a choice of the closing prompt");
    dialog->CloseDialog();
}

}
