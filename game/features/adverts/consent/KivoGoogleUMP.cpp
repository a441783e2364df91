/*
 * Wraps the phone's consent service in two ways. The Android variant keeps no answer of its own:
 * it asks the service each time and polls in Tick for the form's dismissal. The default variant is
 * driven by callbacks and keeps two flags, one for a waiting form and one that lets adverts start.
 * Its update has to be requested first, as the form flag is set by the update's answer.
 */
#include "game/features/adverts/consent/KivoGoogleUMP.h"
#include "engine/phone/Phone.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

static AdvertConsent& ConsentService() {
    return Phone::Current().advertConsent;
}

static void LogConsentProblem(const std::string& problem) {
    // An empty text means success. A status that is still unknown shows that the update failed;
    // with a known one the problem is put down to the form.
    if (!problem.empty())
        LogUtil::LogError("Google CMP Error - {0} - {1}",
                          ConsentService().GetStatus() == AdvertConsent::Status::Unknown ? "update" : "form", problem);
}

bool IKivoGoogleUMP::HasConsent() const {
    const AdvertConsent::Status status = ConsentService().GetStatus();
    // Obtained alone isn't enough: it says that the question was answered, so the answer itself is
    // checked too.
    return status == AdvertConsent::Status::NotRequired ||
        (status == AdvertConsent::Status::Obtained && ConsentService().hasAgreed);
}

void KivoGoogleUMPAndroid::RequestConsentInfoUpdate() {
    LogUtil::Log("RequestConsentInfoUpdate");
    ConsentService().RequestUpdate();
}

bool KivoGoogleUMPAndroid::ShouldInitializeAds() const {
    return ConsentService().CanRequestAdverts();
}

bool KivoGoogleUMPAndroid::ShouldShowConsentForm() const {
    return Time::RealSinceStart() <= 60 && ConsentService().IsFormPending();
}

void KivoGoogleUMPAndroid::ShowConsentForm(Callback<> onDone) {
    LogUtil::Log("ShowConsentForm");
    _consentFormOnDone = std::move(onDone);
    ConsentService().ShowForm();
}

void KivoGoogleUMPAndroid::Tick() {
    // The callback is taken out of the field before it runs, so it runs once, and it may itself
    // show another form without its new callback being wiped.
    if (_consentFormOnDone && ConsentService().IsFormDismissed())
        std::exchange(_consentFormOnDone, nullptr)();
}

void KivoGoogleUMPDefault::RequestConsentInfoUpdate() {
    ConsentService().RequestUpdate({this, [this](const std::string& problem) {
                                        LogConsentProblem(problem);
                                        if (problem.empty())
                                            LogUtil::Log("ConsentInformation.ConsentStatus is {0}",
                                                         static_cast<int>(ConsentService().GetStatus()));
                                        hasForm = problem.empty() && ConsentService().IsFormPending();
                                        // An error leaves hasForm false and so lets adverts start,
                                        // as does a player with no form pending. The flag is only
                                        // ever raised, never taken back.
                                        _shouldInitializeAds |= !hasForm;
                                    }});
    // Asked at once as well, so adverts needn't wait for the update's answer if the service
    // already allows them.
    _shouldInitializeAds |= ConsentService().CanRequestAdverts();
}

void KivoGoogleUMPDefault::ShowConsentForm(Callback<> onDone) {
    // The form is used up by showing it. A second call without a new update ends in the branch
    // below, which still runs onDone so that the caller isn't left waiting.
    if (!std::exchange(hasForm, false)) {
        LogUtil::LogError("_loadedForm was null but ShowConsentForm was called.");
        return onDone();
    }
    ConsentService().ShowForm({this, [this, onDone](const std::string& problem) {
                                   // Set before onDone, so that whatever continues there already
                                   // finds adverts allowed, even if the form failed.
                                   _shouldInitializeAds = true;
                                   onDone();
                                   LogConsentProblem(problem);
                               }});
}

}
