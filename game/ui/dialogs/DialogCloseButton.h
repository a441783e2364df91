#pragma once
#include "engine/ui/Button.h"
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

// On a button: closes the dialog in which it stands.
class DialogCloseButton : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(dialog); }
    void Awake() override;

private:
    Ref<IDialog> dialog;
};

// What lies behind a dialog. The second half of a double click, whose first half has opened the dialog, doesn't count.
class BackdropButton : public Button {
public:
    void OnPointerClick(PointerEvent& event) override;
};

// The cross in a dialog's corner, which may come to lie over the button that has opened the dialog. Crosses that lie
// one below the other are pressed as quickly as one likes.
class CrossButton : public Button {
public:
    void OnPointerClick(PointerEvent& event) override;
};

// Above a button that carries the tag: makes it close the dialog, and shows or hides it.
class DialogCloseButton_LookupTag : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("LookupTag", LookupTag)("enableButton", enableButton); }
    void Inject(Container& c) override { c(dialog); }
    void Awake() override;

    Tags LookupTag = Tags::None;

private:
    Ref<IDialog> dialog;
    bool enableButton = true;
};

}
