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

// What lies behind a dialog. It takes the second half of a double click on whatever has opened the dialog, and doesn't
// close it again with that.
class BackdropButton : public Button {
public:
    void OnEnable() override;
    void OnPointerClick(PointerEvent& event) override;

private:
    double appearedAt = 0; // real seconds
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
