#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class StylizableButtonView;

// A button whose looks come from the file of its style, below content/stylizable/buttons: change them there.
class StylizableButton : public Button {
public:
    enum class Style { Normal = 1, Warning = 2, Positive = 3, Negative = 4, Close = 5, Invisible = 6 };
    void Describe(Fields& f) override;
    void Inject(Container& c) override { instantiator = &c; }
    void Awake() override { EnsureProperStyle(); }

    void EnsureProperStyle(); // makes its view anew, below whatever else stands on the button
    void Click() { Press(); }
    Style style = Style::Normal;

protected:
    void DoStateTransition(SelectionState state, bool instant) override; // its view can be used as it can

private:
    Container* instantiator = nullptr;
    bool scaleOnClick = true, playSoundOnClick = true;
};
KIVO_ENUM_TABLE(StylizableButton::Style, Normal = 1, Warning = 2, Positive = 3, Negative = 4, Close = 5, Invisible = 6)

// The root of a style's file. A button in it shows the states and hands on its clicks.
class StylizableButtonView : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("Button", Button); }
    StylizableButton::Style AssociatedStyle = StylizableButton::Style::Normal;
    Ref<kivo::Button> Button;
};

// A text that says what it is for.
class StylizableText : public Text {
public:
    enum class Style { Normal = 1, Header = 2 };
    void Describe(Fields& f) override;
    Style style = Style::Normal;
};
KIVO_ENUM_TABLE(StylizableText::Style, Normal = 1, Header = 2)

}
