/*
 * Reports events to the attribution service and listens for the links that opened the game.
 * AppsFlyerWrapper sends: every event waits for the office check and then either goes out or is
 * only logged. AppsFlyerIntegration connects its handlers, starts the service and passes the data
 * of an opening link to the deep link manager.
 */
#include "game/services/analytics/AppsFlyerWrapper.h"

#include "engine/phone/Phone.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/net/MainServerConnection.h"
#include "game/services/device/gates/OfficeIPChecker.h"
#include "game/services/device/links/DeepLinkManager.h"

namespace kivo {

KIVO_COMPONENT(AppsFlyerIntegration)

void AppsFlyerWrapper::Inject(Container& c) {
    c(officeIPChecker);
}

// Both must hold: a build that is not for debugging, and the production server.
bool AppsFlyerWrapper::ShouldSend() {
    return !Device::Current().isDebugBuild && MainServerConnection::TargetServerKind() == ServerKind::PRODUCTION;
}

void AppsFlyerWrapper::SendEvent(const std::string& name, const Values& values) {
    // Captures copies and not this, as the answer may come after the caller has returned.
    // ShouldSend is asked when the answer arrives.
    officeIPChecker->RunAfterChecked([name, values](bool insideOffice) {
        if (insideOffice || !ShouldSend())
            return Log::Info("AppsFlyerWrapper Office SendEvent " + name);
        Log::Info("AppsFlyerWrapper SendEvent " + name);
        Phone::Current().attribution.Send(name, EventParameters(values.begin(), values.end()));
    });
}

void AppsFlyerWrapper::SendEventOnlyOnce(const std::string& name, const Values& values) {
    const std::string key = "SEND_EVENT_ONCE_PREFIX_" + name;
    if (KivoPlayerPrefs::GetBool(key))
        return;
    // The mark is set whether the event is then sent or only logged, so an event held back in the
    // office is used up on this device as well.
    KivoPlayerPrefs::SetBool(key, true);
    SendEvent(name, values);
}

void AppsFlyerWrapper::SendPurchaseEvent(const std::string& contentId, const std::string& contentType,
                                         double localizedPrice, const std::string& currencyCode) {
    // With the default factor a price of 9.99 is reported as "6.993". The invariant culture keeps
    // the decimal point whatever the player's language.
    const double revenue = localizedPrice * FirebaseRemote::Double("AppsFlyer_RevenueMultiplier", 0.7);
    SendEvent("af_purchase",
              {{"af_content_id", contentId},
               {"af_content_type", contentType},
               {"af_revenue", Format(Culture::Invariant(), "{0:0.######}", revenue)},
               {"af_currency", currencyCode}});
}

void AppsFlyerIntegration::Inject(Container& c) {
    c(_deepLinkManager);
}

void AppsFlyerIntegration::Start() {
    // Makes a handler that logs its data under the given title, after WithoutLoginCodes has gone
    // over it.
    const auto logged = [this](std::string what) {
        return Callback<const std::string&>(
            this, [what](const std::string& data) { Log::Info(what + " " + WithoutLoginCodes(data)); });
    };
    Attribution& service = Phone::Current().attribution;
    // All handlers are set before Start, so that an early answer finds them.
    service.OnConversionData = logged("didReceiveConversionData");
    service.OnConversionFailed = logged("didReceiveConversionDataWithError");
    service.OnAppOpenFailed = logged("onAppOpenAttributionFailure");
    service.OnAppOpened = {this, [this, log = logged("onAppOpenAttribution")](const std::string& data) {
                               log(data);
                               _deepLinkManager->TryHandleAppsflyerLink(Attribution::Values(data));
                           }};
    service.Start(Deployment::Current().APPSFLYER_DEVKEY, Constants::ANDROID_PACKAGE_NAME());
}

}
