/*
 * Leads the player out of the game to web pages, stores, the review prompt and mail apps.
 * KivoUrlOpener::Open checks an address by its scheme before the phone gets it. The store pages
 * and the iOS way to Gmail pass through that check, while the Android mail calls start an app
 * directly.
 */
#include "game/services/device/system/KivoUrlOpener.h"

#include "engine/core/Utf.h"
#include "engine/net/Address.h"
#include "engine/phone/Phone.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/configuration/MonkeyTester.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

namespace {

constexpr const char* gmailPackage = "com.google.android.gm";

}

void KivoUrlOpener::Open(const std::string& url) {
    // The entries market and googlegmail must stay, since the openers for the Android store and
    // for Gmail on iOS use them.
    constexpr std::string_view known[] = {"http",      "https", "mailto",  "sms",        "market",
                                          "itms-apps", "fb",    "twitter", "googlegmail"};
    if (MonkeyTester::MonkeyTesterActive)
        return;
    const std::size_t colon = url.find(':');
    const std::string scheme = ToLower(url.substr(0, colon), "en");
    // The unsigned char matters: as signed values, the bytes of letters beyond ASCII in UTF-8
    // would be negative and count as controls.
    const bool hasControls = std::ranges::any_of(url, [](unsigned char c) { return c < ' '; });
    if (colon == url.npos || hasControls || !std::ranges::count(known, scheme))
        return LogUtil::LogWarning("Not opening the address {0}", Address::ForLog(url));
    // Only the scheme is lower-cased, as the rest may depend on case: HTTPS:Page goes out as
    // https:Page.
    Phone::Current().otherApps.OpenAddress(scheme + url.substr(colon));
}

void AndroidAppStoreUrlOpener::OpenStorePage() {
    Open(Constants::ANDROID_PACKAGE_NAME());
}

void AppleAppStoreUrlOpener::OpenStorePage() {
    KivoUrlOpener::Open(Deployment::Current().URL_APPLE_APPSTORE);
}

void iOSReviewRequest::Request() {
    if (Device::Current().platform == Platform::iOS)
        Phone::Current().otherApps.AskForReview();
}

void EmailAppOpener_Android::OpenGmail() {
    Phone::Current().otherApps.Launch(gmailPackage);
}

void EmailAppOpener_Android::OpenDefault() {
    Phone::Current().otherApps.LaunchMail();
}

bool EmailAppOpener_Android::CanOpenGmail_CanFalsePositive_CantFalseNegative() {
    // Collected for the debug log alone; the answer comes from the comparison in the loop.
    std::string packages;
    for (const auto& [package, address] : Phone::Current().otherApps.installed) {
        if (ToLower(package, "en") == gmailPackage)
            return true;
        packages += (packages.empty() ? "" : ", ") + package;
    }
    if (KivoDebugCheck::IsDebugWeakCheck())
        LogUtil::Log("{0} was not available on this phone. Packages: {1}", gmailPackage, packages);
    return false;
}

void EmailAppOpener_iOS::OpenDefault() {
    LogUtil::LogError("Not implemented now.");
}

void EmailAppOpener_Dummy::OpenGmail() {
    LogUtil::Log("Dummy - wont do anything");
}

}
