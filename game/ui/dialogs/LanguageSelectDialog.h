#pragma once
#include "engine/ui/Button.h"
#include "game/foundation/behaviours/Singletons.h"
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

// Changes the game's language; the menu is opened anew, so that every screen is built in it.
class LanguageSelectButton : public Component {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void OnButtonClick();

private:
    std::string languageCode;
    Ref<Button> button; // the own one unless the template names another
    Ref<SceneObject> selectionImage;
};

class LanguageSelectDialog : public Component {
public:
    void Describe(Fields& f) override { f("closeButton", closeButton); }
    void Inject(Container& c) override { c(dialog); }
    void Awake() override { closeButton->OnClick(this, &LanguageSelectDialog::CloseDialog); }
    void CloseDialog() { dialog->CloseDialog(); }

private:
    Ref<IDialog> dialog;
    Ref<Button> closeButton;
};

// Stands for the change to the next language, one for the whole program. It has nothing to do of its own.
class SwitchNextLanguage : public KivoBehaviourSingleton<SwitchNextLanguage> {};

}
