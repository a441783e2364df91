#include "game/table/controls/PassButton.h"

namespace kivo {

KIVO_COMPONENT(PassButton)

void PassButton::SetPassEnabled(bool enable) {
    if (enable == PassEnabled())
        return;
    if (enable)
        _button->Appear();
    else
        _button->Withdraw();
    PassToggled.RaiseGuarded("pass button", enable);
}

void PassButton::UI_Pass() {
    _button->ShowTaken();
    PassRequested.RaiseGuarded("pass");
}

}
