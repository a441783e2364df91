#pragma once
#include "engine/ui/Button.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// A button that stands for one reaction.
class EmoteUI : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void DisableButton() { button->SetInteractable(false); }

    std::string EmoteName; // as the server knows it

private:
    Ref<Button> button;
};

}
