#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

class IAnalytics;
class IAppTrackingTransparency;
class LocalStatsService;

// Explains the system's question about tracking before it is asked. Who declines is asked ever more rarely.
class RequestIDFADialog : public KivoBehaviour {
public:
    static bool ShouldShow(Container& container, bool freshLaunch); // a fresh launch counts down

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    void OnRequestClick();
    void OnNotNowClick();
    void CloseDialogNotNow();

private:
    Ref<IDialog> dialog;
    Ref<DialogManager> dialogManager;
    IAppTrackingTransparency* appTrackingTransparency = nullptr;
    LocalStatsService* localStatsService = nullptr;
    IAnalytics* analytics = nullptr;
    Ref<Button> requestButton, notNowButton, closeButton, continueButton;
    Ref<Text> titleText, descriptionText, callToActionText, yesButtonText;
};

}
