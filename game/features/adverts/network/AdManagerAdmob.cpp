/*
 * Starts the advert network when two conditions are met, in either order: the consent service
 * allows adverts and the privacy dialog was accepted. Tick polls the service, and the network
 * state then moves from Off through Starting to Ready, when the actions queued by
 * RunAfterInitialized are run. The consent form has its own state, which Tick sets to Due and
 * RequestAdGDPRConsent takes on from there. Partners are told the player's choice before the start
 * and again when it changes.
 */
#include "game/features/adverts/network/AdManagerAdmob.h"
#include "engine/phone/Phone.h"
#include "game/features/adverts/consent/KivoGoogleUMP.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/device/social/FacebookInitialization.h"
#include "game/services/device/tracking/AppTrackingTransparency.h"

#include <ranges>

namespace kivo {

// Phones that the network's library freezes.
static constexpr char devicesWithoutAdverts[] =
    "220233L2G,220733SFG,220743FI,23026RN54G,23028RN4DG,23028RNCAG,6125A,6125D,6125F,6125H_RU,ANE-LX1,ANE-LX2,"
    "ANE-LX3,GM 5 Plus,GM 5 Plus d,Infinix X657,Infinix X657B,JAT-AL00,JAT-L29,JAT-L41,JAT-LX1,JAT-LX3,LM-X525,"
    "Lenovo K15 Plus,Lenovo TB-8505F,Lenovo TB-8505FS,Lenovo TB-8505N,Lenovo TB-8505X,Lenovo TB-8505XC,"
    "Lenovo TB-8705F,Lenovo TB-8705N,Lenovo TB-8705X,Lenovo TB-X306F,Lenovo TB-X306FA,Lenovo TB-X306V,"
    "Lenovo TB-X306X,Lenovo TB-X306XA,Lenovo TB-X606F,Lenovo TB-X606M,Lenovo TB-X606X,Lenovo TB-X616F,"
    "Lenovo TB-X616M,M2006C3LC,M2006C3LG,M2006C3LI,M2006C3LVG,M2010J19CG,M2010J19CI,M2010J19SG,M2010J19SL,"
    "M2010J19SY,M2101K7AG,M2101K7AI,M2103K19C,MRD-LX1,MRD-LX1F,MRD-LX1N,MRD-LX3,Mi Note 10 Lite,OMIX X300,"
    "RMX2020,RMX2021,RMX2022,RMX2027,Redmi 8A,SM-A6050,SM-A605F,SM-A605FN,SM-A605G,SM-A605GN,SM-J610F,SM-J610FN,"
    "SM-J610G,SM-T590,SM-T595,SM-T595C,SM-T595N,SM-T597,SMART,TECNO KG6,TECNO KG6k,V2120,VIA G5,VIA_E3,VNE-LX1,"
    "VNE-LX2,VNE-LX3,Venus e5,X300,dandelion,malta,moto e(7),moto g(30),moto g(60),moto g22,toco";

// Each partner has its own words for yes and no.
static constexpr struct {
    // The last two columns are the values sent for consent given and refused, so a setting that
    // asks the opposite question has them swapped: consent sends DoNotTrackStatus "false". Where
    // both are equal the value does not depend on the choice.
    const char *tag, *partner, *setting, *yes, *no;
} partnerConsents[] = {
    {"AdManagerAdmob_AppLovin", "AppLovin", "HasUserConsent", "true", "false"},
    {"AdManagerAdmob_EngineAds", "EngineAds", "gdpr.consent", "true", "false"},
    {"AdManagerAdmob_EngineAds", "EngineAds", "privacy.consent", "true", "false"},
    {"AdManagerAdmob_IronSource", "IronSource", "Consent", "true", "false"},
    {"AdManagerAdmob_Chartboost", "Chartboost", "DataUseConsent", "Behavioral", "NonBehavioral"},
    {"AdManagerAdmob_Liftoff", "Liftoff", "GDPRStatus", "true", "false"},
    {"AdManagerAdmob_Liftoff", "Liftoff", "GDPRMessageVersion", "v1.0.0", "v1.0.0"},
    {"AdManagerAdmob_Pangle", "Pangle", "GDPRConsent", "0", "1"},
    {"AdManagerAdmob_Mintegral1", "Mintegral", "ConsentStatus", "true", "false"},
    {"AdManagerAdmob_Mintegral2", "Mintegral", "DoNotTrackStatus", "false", "true"},
};

// A name in the list fits a model that begins or ends with it, so "SM-J610F" also covers
// "SM-J610FN", and "moto g22" is found behind a maker's name. Upper and lower case matter.
bool AdManagerAdmob::IsProblematicDeviceForAdmob() {
    const Device& device = Device::Current();
    if (device.platform != Platform::Android)
        return false;
    const std::string list = FirebaseRemote::String(FirebaseRemoteKeys::NoAdsDevicesList, devicesWithoutAdverts);
    for (const auto part : std::views::split(list, ',')) {
        // A stray comma, also one at the end, yields an empty name here, which fits every model
        // and so turns all Android phones into problematic ones.
        const std::string_view model(part.begin(), part.end());
        if (device.model.starts_with(model) || device.model.ends_with(model))
            return true;
    }
    // An empty list has no parts, so the loop never ran and the case needs its own answer.
    return list.empty(); // an empty name fits every phone
}

void AdManagerAdmob::Inject(Container& c) {
    c(_settingsService, _facebookInitialization, _appTrackingTransparency, _googleUMP);
}

void AdManagerAdmob::Initialize() {
    _googleUMP->RequestConsentInfoUpdate();
}

void AdManagerAdmob::Tick() {
    if (Time::Frame() % 30 == 0) { // each question is a call into the platform
        // Only None may become Due; otherwise a poll could mark a form that is already on screen
        // as due again.
        if (consentForm == ConsentForm::None && _googleUMP->ShouldShowConsentForm())
            consentForm = ConsentForm::Due;
        // The yes is kept once it was given, as the privacy dialog may be accepted much later.
        // After the start the same poll compares the choice with what partners were last told, so
        // a changed setting reaches them within 30 frames.
        if (network == Network::Off)
            _initializeAdmobAfterKivoGDPR |= _googleUMP->ShouldInitializeAds();
        else if (toldConsent != MayPersonalize())
            TellPartners();
    }
    // Checked on every frame, so accepting the privacy dialog need not wait for the next poll. The
    // test for Off keeps the start to a single one.
    if (_initializeAdmobAfterKivoGDPR && _kivoGDPRAccepted && network == Network::Off)
        InitializeAdmob();
}

bool AdManagerAdmob::MayPersonalize() const {
    return _settingsService->PersonalizedAds() && _googleUMP->HasConsent();
}

// An action may run before this returns or much later, so callers must not count on either. If the
// network never gets ready, the action stays in the queue.
void AdManagerAdmob::RunAfterInitialized(Callback<> action) {
    if (Initialized())
        action();
    else
        _scheduledPostInitializationExecs.push_back(std::move(action));
}

void AdManagerAdmob::RequestAdGDPRConsent(Callback<> onDone) {
    if (!ShouldRequestAdGDPRConsent()) {
        LogUtil::LogWarning(
            "AdManagerAdmob.RequestAdGDPRConsent was called even though ShouldRequestAdGDPRConsent was false.");
        return onDone();
    }
    // Leaving Due makes a second request take the warning path above instead of opening another
    // form.
    consentForm = ConsentForm::OnScreen;
    _googleUMP->ShowConsentForm({this, [this, onDone] {
                                     // Reset before onDone, so the caller finds the form finished;
                                     // a later poll may make it due again if the service still
                                     // asks for it.
                                     consentForm = ConsentForm::None;
                                     onDone();
                                 }});
}

void AdManagerAdmob::InitializeAdmob() {
    // Set before anything else, so that Tick does not start the network a second time while it is
    // on its way.
    network = Network::Starting;
    if (!_settingsService->PersonalizedAds())
        Analytics::Event("NonPersonalizedAdsUser");
    KivoRun::TryRun("FacebookSetAdvertiserTrackingEnabled", [this] {
        _facebookInitialization->SetAdvertiserTrackingEnabled(_appTrackingTransparency->IsTrackingAllowed());
    });
    // Has to come before Start, so that partners have the choice when the network begins to set
    // them up.
    TellPartners();
    LogUtil::Log("Initializing Admob SDK");
    Phone::Current().adverts.Start({this, &AdManagerAdmob::HandleAdmobInitComplete});
}

void AdManagerAdmob::TellPartners() {
    // Remembered first and used for the whole table, so partners get one and the same answer and
    // Tick can tell when it is out of date.
    toldConsent = MayPersonalize();
    for (const auto& consent : partnerConsents)
        KivoRun::TryRun(consent.tag, [&] {
            Phone::Current().adverts.SetConsent(consent.partner, consent.setting,
                                                toldConsent ? consent.yes : consent.no);
        });
}

void AdManagerAdmob::HandleAdmobInitComplete(const std::map<std::string, Adverts::AdapterStatus>& partners) {
    // A partner that is not ready does not hold the network back. The state changes before the
    // queue is run, so an action that calls RunAfterInitialized again is run at once.
    network = Network::Ready;
    for (const auto& [name, status] : partners)
        if (status.isReady)
            LogUtil::Log("Adapter: {0} is initialized.", name);
        else
            LogUtil::LogWarning("Adapter: {0} not ready. Because: {1}", name, status.description);
    // The queue is emptied before its actions run, so they cannot change the list being walked
    // through.
    for (const Callback<>& action : std::exchange(_scheduledPostInitializationExecs, {}))
        action.Run("waiting for the advert network");
    LogUtil::Log("Admob Initialized");
}

}
