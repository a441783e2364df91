/*
 * Switches the offer to pass on and off and reports clicks on it.
 */
#include "game/table/controls/PassButton.h"

namespace kivo {

KIVO_COMPONENT(PassButton)

void PassButton::SetPassEnabled(bool enable) {
    const bool wasTaken = std::exchange(_isTaken, false); // it leaves by itself
    // A click already ends PassEnabled, so wasTaken lets the next disable still reach PassToggled.
    if (enable == PassEnabled() && (enable || !wasTaken))
        return;
    if (enable)
        _button->Appear();
    else
        _button->Withdraw();
    PassToggled.RaiseGuarded("pass button", enable);
}

void PassButton::UI_Pass() {
    _isTaken = true;
    _button->ShowTaken();
    PassRequested.RaiseGuarded("pass");
}

}
