#pragma once
#include "game/ui/layout/ComponentExtensions.h"
#include "game/ui/layout/SelectItemFromGroup.h"

namespace kivo {

// Fills the page "--scene Fitting", and lends the window a notch.
class FittingShowroom : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void OnDestroy() override { SetNotch("none"); }
    void SetNotch(std::string side);

private:
    Ref<RectTransform> notch;
    Ref<SelectItemFromGroup> choice;
    Ref<Text> chosen;
    Ref<TextExtension> tagged;
};

}
