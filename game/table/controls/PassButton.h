#pragma once
#include "game/table/controls/TableButton.h"

namespace kivo {

// Leaves the first card of a round to the other player.
class PassButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("button", _button).Required()("UI_Pass", &PassButton::UI_Pass); }

    void SetPassEnabled(bool enable);
    bool PassEnabled() const { return _button->IsOffered(); }
    Event<bool> PassToggled;
    Event<> PassRequested;

    void UI_Pass();

private:
    Ref<TableButton> _button;
    bool _isTaken = false; // the player has passed, and nobody has put the button away yet
};

}
