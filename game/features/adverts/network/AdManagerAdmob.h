#pragma once
#include "engine/core/Container.h"
#include "engine/phone/Adverts.h"
#include "game/features/adverts/AdManager.h"

namespace kivo {

class FacebookInitialization;
class IAppTrackingTransparency;
class IKivoGoogleUMP;
class SettingsService;

// Starts the advert network once the consent service allows it and the privacy dialog was accepted, and keeps its
// partners told what the player has agreed to.
class AdManagerAdmob : public IAdManager, public Initializable, public Tickable, public Mortal {
public:
    static bool IsProblematicDeviceForAdmob();

    void Inject(Container& c);
    void Initialize() override;
    void Tick() override;

    void KivoGDPRAccepted() override { _kivoGDPRAccepted = true; }
    bool Initialized() const { return network == Network::Ready; }
    void RunAfterInitialized(Callback<> action);

    bool ShouldRequestAdGDPRConsent() const { return consentForm == ConsentForm::Due; }
    void RequestAdGDPRConsent(Callback<> onDone);
    bool MayPersonalize() const; // by the form and by the switch in the settings

private:
    enum class Network { Off, Starting, Ready };
    enum class ConsentForm { None, Due, OnScreen };
    void InitializeAdmob();
    void TellPartners();
    void HandleAdmobInitComplete(const std::map<std::string, Adverts::AdapterStatus>& partners);

    SettingsService* _settingsService = nullptr;
    FacebookInitialization* _facebookInitialization = nullptr;
    IAppTrackingTransparency* _appTrackingTransparency = nullptr;
    IKivoGoogleUMP* _googleUMP = nullptr;

    std::vector<Callback<>> _scheduledPostInitializationExecs;
    Network network = Network::Off;
    ConsentForm consentForm = ConsentForm::None;
    bool _initializeAdmobAfterKivoGDPR = false, _kivoGDPRAccepted = false, toldConsent = false;
};

}
