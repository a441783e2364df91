#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Buttons of which one is the chosen one, shown by their pictures.
class ButtonGroup : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override { buttonListeners.clear(); }
    void OnButtonClicked(const Ref<Button>& button);
    void ToggleButtonGraphics();
    Event<Ref<Button>> Selected; // at every click, also on the one that is chosen already

private:
    std::vector<Ref<Button>> buttons;
    Ref<Button> defaultActiveButton, activeButton;
    std::shared_ptr<Sprite> activeButtonSprite, deselectedButtonSprite;
    std::vector<Subscription> buttonListeners;
};

}
