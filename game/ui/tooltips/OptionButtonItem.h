#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace kivo {

// One coloured button of a list of options.
class OptionButtonItem : public Component {
public:
    enum class ButtonColor { Red, Green, Blue };
    struct OptionData {
        OptionButtonItem::ButtonColor ButtonColor = ButtonColor::Green;
        Callback<> OnClick;
        std::string TextTranslated;
        bool AllowDirectUseIfThisIsOnlyOption = false; // then a click that would open the list does it at once
    };

    void Describe(Fields& f) override;
    void Set(const OptionData& option, Callback<> onAnyOptionSelected); // again: only the newest option counts

private:
    Ref<Image> imgGreen, imgRed, imgBlue; // each with a button of its own
    Ref<Text> text;
    Ref<Button> button;
};

}
