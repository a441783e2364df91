#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class AuthenticationManager;
class LocalStatsService;
class MainServerConnection;
class Slider;
class Text;

// Watches the log-in, which runs by itself, and then leads on: back to a running game, to the first lesson or to the
// menu. Nothing moves before the player has given their consent.
class AuthenticationUI : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;

private:
    void HandleConsent();
    void ShowProgress(float percent);
    void HandleAuthenticated();
    bool TryToRejoin();
    void AuthenticationDone();

    Ref<SceneObject> disconnectedPanel, takeControlPanel;
    Ref<Slider> progressBar;
    Ref<Text> loadingInfoText, percentageText;
    std::vector<std::string> infoTexts;

    Container* scene = nullptr;
    MainServerConnection* mainServer = nullptr;
    AuthenticationManager* authenticationManager = nullptr;
    LocalStatsService* localStatsService = nullptr;

    int progressBarValue = 0;
    bool GDPR_Accepted = false, waitedLong = false, handlingPostAuthenticationState = false;
};

}
