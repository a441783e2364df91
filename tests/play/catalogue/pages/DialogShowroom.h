#pragma once
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

// For whoever makes screens: opens what the command line names, in any language, as the game would.
//   kivo --scene Dialogs --dialog UI/ConfirmationDialog --language ar --size 1440x1080 --offscreen --shot x.png
//   … --close 1 --every 0.05                 it goes again, picture by picture
//   kivo --scene Toolkit                     a button for each of them
class DialogShowroom : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Open(std::string name);

private:
    static void FillWithSamples(const IDialog& dialog);

    class Arguments* arguments = nullptr;
    Ref<DialogManager> dialogManager;
    Ref<class TooltipManager> tooltips;
    Ref<class TooltipWithOptionsManager> optionTooltips;
    std::string first{ConfirmationDialog::resource}; // opened at once unless the command line names another one
    Ref<class BrieflyShownText> shortTexts;
    Ref<RectTransform> flyTo; // into which dialogs fly that can
};

}
