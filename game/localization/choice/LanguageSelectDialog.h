#pragma once
#include "game/foundation/behaviours/Singletons.h"
#include "game/ui/dialogs/IDialog.h"

#include "engine/ui/Button.h"

namespace kivo {

// "UI/LanguageSelectDialog": one button for each language.
class LanguageSelectDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("closeButton", closeButton).Required(); }
    void Inject(Container& c) override { c(dialog); }
    void Awake() override { closeButton->OnClick(this, &LanguageSelectDialog::CloseDialog); }
    void CloseDialog() { dialog->CloseDialog(); }

private:
    Ref<IDialog> dialog;
    Ref<Button> closeButton;
};

// Chooses a language and opens the menu anew in it.
class LanguageSelectButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("languageCode", languageCode).Required()("button", button)("selectionImage", selectionImage);
    }
    void Start() override;
    void OnButtonClick();

private:
    std::string languageCode;
    Ref<Button> button; // the one on the same object if none is given
    Ref<SceneObject> selectionImage;
};

class SwitchNextLanguage : public KivoBehaviourSingleton<SwitchNextLanguage> {};

}
