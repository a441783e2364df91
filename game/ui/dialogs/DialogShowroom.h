#pragma once
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

// For whoever makes screens: opens what the command line names, in any language, as the game would.
//   kivo --scene Dialogs --dialog UI/ConfirmationDialog --language ar --size 1440x1080 --offscreen --shot x.png
class DialogShowroom : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Awake() override;
    void Start() override;

private:
    static void FillWithSamples(const IDialog& dialog);

    class Arguments* arguments = nullptr;
    Ref<DialogManager> dialogManager;
    Ref<class TooltipManager> tooltips;
    Ref<class TooltipWithOptionsManager> optionTooltips;
};

}
