/*
 * Fills two further lists of the console with tools for the device, adverts, links, translations,
 * build details and automated testing. The first class covers its adverts in ListAdverts, called
 * in the middle of List() so that they appear before the build details; the second reaches adverts
 * through the game's helpers instead of the controllers. Entries change nothing when listed: the
 * lambdas look up their services and read the text and number members when used. The monkey's
 * ignore list is shared with the running tester, so an entry added here works at once.
 */
#include "engine/core/World.h"
#include "engine/phone/Phone.h"
#include "game/debug/console/DebugConsoleEnabler.h"
#include "game/debug/console/TextSearch.h"
#include "game/debug/options/Options.h"
#include "game/debug/screens/AllDialogTemplates.h"
#include "game/debug/tools/SimTimeManager.h"
#include "game/debug/tools/StressTest.h"
#include "game/features/adverts/AdControllers.h"
#include "game/features/adverts/AdNames.h"
#include "game/features/adverts/interstitial/AdInterstitialHelper.h"
#include "game/features/adverts/rewarded/AdRewardedHelper.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/configuration/EasyTweak.h"
#include "game/foundation/configuration/MonkeyTester.h"
#include "game/foundation/content/AssetBundleCatalog.h"
#include "game/foundation/device/Haptics.h"
#include "game/localization/Translator.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/device/links/DeepLinkManager.h"
#include "game/services/device/system/AndroidSystem.h"
#include "game/services/device/version/ApplicationQuit.h"
#include "game/services/device/version/KivoBuildInfoJSON.h"

namespace kivo {

namespace {

constexpr char consolePlacement[] = "DebugConsole";

// Keeps just the pointer, so the line must be a literal or otherwise outlive the callback.
Callback<> Logs(const char* line) {
    return [line] { Log::Info(line); };
}

void OpenAdInspector() {
    // Collects one line for each network, its name and then its status, to show them all in one
    // panel.
    std::string partners;
    for (const auto& [name, status] : Phone::Current().adverts.partners)
        partners += name + ": " + status.description + "\n";
    PhonePanel::Show("Advert networks", partners);
}

}

void DebugConsoleExternalOptions::List() {
    // The console is looked up on each change of the text and not while listing, so it needn't
    // exist yet at that time.
    Category("FilterAll").Text("FilterAll", FilterAll, [this] { enabler->Console()->SetFilter(FilterAll); });

    Category("DeepLinks").Text("DeepLinkUrl", DeepLinkUrl).Switch("IgnoreProcessedLinks", IgnoreProcessedLinks);
    Action("HandleDeepLink", [this] { The<DeepLinkManager>().TryHandleLink(DeepLinkUrl, IgnoreProcessedLinks); });

    Category("AUTO TESTING").Text("MonkeyIgnoreErrorsWithThis", MonkeyIgnoreErrorsWithThis);
    Action("AddToMonkeyIgnoreList", [this] {
        // The tester ignores each error that contains one of these parts, so a very short part
        // would silence nearly all of them and an empty one every error. The length counts bytes,
        // so two accented letters in UTF-8 can already pass.
        if (MonkeyIgnoreErrorsWithThis.size() < 3)
            return Log::Error("MonkeyIgnoreErrorsWithThis was too short. At least 3 characters.");
        MonkeyTester::IgnoreLogsThatCoinsList.push_back(MonkeyIgnoreErrorsWithThis);
    });
    Action("ClearIgnoreList", [] { MonkeyTester::IgnoreLogsThatCoinsList.clear(); });

    Category("ANR").Action("EnableANRShield", [] {
        KivoAnrShieldAndroid::EnableANRShield();
        KivoAnrShieldAndroid::SetANRShieldChances(1);
    });
    Action("DisableANRShield", KivoAnrShieldAndroid::DisableANRShield);
    Action("TriggerANR", KivoAnrShieldAndroid::TEST_TriggerANROnPurpose);

    Category("Dialogs").Text("DialogToShowName", DialogToShowName).Action("ShowDialog", [this] {
        // Only looks the name up. Any part of a template's path will do, in any letter case, and
        // the answer is given as a log line in both cases; no dialog is opened.
        const bool exists = std::ranges::any_of(AllDialogTemplates(), [this](const std::string& path) {
            return ContainsInAnyCase(path, DialogToShowName);
        });
        Log::Error(exists ? "Not supported for non-editor builds." : "Couldnt find the dialog " + DialogToShowName);
    });
    Action(
        "PrintOpenDialogNames",
        [] {
            for (const Ref<Canvas>& canvas : World::Current().FindAll<Canvas>())
                if (ContainsInAnyCase(canvas->Name(), "dialog"))
                    Log::Info(canvas->Name());
        },
        "shift+P+D");

    // Unlike the services inside the actions, the catalog is fetched while listing, because the
    // switch works on its field directly.
    Category("AssetBundle").Switch("AssetBundleUseDebugDelay", The<AssetBundleCatalog>().UseDebugDelay);
    Category("AssetBundles").Action("LoadAsset", [this] {
        // Loading is a routine that goes on after the press, so the result appears in the log
        // later, through one of the two callbacks.
        Run::Routine(The<AssetBundleCatalog>().LoadAsset(
            "Assets/AssetBundleAssets/Boards/Board_010.png", [] { Log::Info("Successfully loaded board."); },
            Logs("Failed to load board")));
    });
    Action("UnloadAllAndClearCaches", [this] { The<AssetBundleCatalog>().DEBUG_UnloadAllAndClearCache(); });

    Category("Localization")
        .Choice<TranslatorDebugMode>(
            "TranslatorDebugMode", [] { return Translator::Instance().DebugMode(); },
            [](TranslatorDebugMode mode) { Translator::Instance().SetDebugMode(mode); });
    Category("InGameNotifications").Action("SendNotificText", [] { Banners::DisplayNotification("Test123"); });

    Category("Other~Tech").Action("RunStessTests_10secs", [] { Run::Routine(StressTestUtil::RunAll(10)); });
    Action("PrintFirebaseTokenToConsole", [this] { PrintPushToken(); });
    // Hides the button that opens the console, not the console itself.
    Action("DisableDebugButton", [this] { enabler->Console()->Trigger()->Owner().SetActive(false); });
    Choice<PinAlignment>(
        "DebuggerPinAlignment", [this] { return enabler->Console()->TriggerAlignment(); },
        [this](PinAlignment place) { enabler->Console()->SetTriggerAlignment(place); });

    Category("SimulationTime")
        .Action(
            "TimeSlowdown", [this] { The<SimTimeManager>().Slowdown(); }, "F10");
    Action(
        "TimeSpeedup", [this] { The<SimTimeManager>().Speedup(); }, "F11");
    Action(
        "TimeSetDefault", [this] { The<SimTimeManager>().SetDefault(); }, "F12");
    // Shortcuts stand in the code and can't be changed, so all that is left of tidying them up is the fresh start.
    Category("Shortcuts").Action("CleanupShortcutPrefs", ApplicationQuit::Quit, "Shift+C+S");
    Category("EasyTweak")
        .Action(
            "ReloadEasyTweakFromResources", [] { EasyTweak::Instance()->ReloadFromResources(); }, "Shift+F5");

    ListAdverts();

    Category("Build Info");
    using Build = KivoBuildInfoJSON;
    // Each entry pairs a label with a pointer to a member, so one lambda can serve all the fields.
    // To show another field, add a pair.
    for (const auto& [name, field] : {std::pair("BuildBranch", &Build::SvnBranchPath),
                                      {"BuildRevision", &Build::SvnRevisionNo},
                                      {"BuildNo", &Build::BuildNo},
                                      {"BuildDate", &Build::BuildDate},
                                      {"BuildLastCommitAuthor", &Build::LastCommitAuthor}})
        Value(name, [field = field] { return Build::Get().*field; });

    Category("HapticAndroid").Number("HapticTimeMs", HapticTimeMs).Number("HapticAmplitude", HapticAmplitude);
    Action("PlayHapticAndroid", [this] { HapticFeedbackAndroid::Vibrate(HapticTimeMs, HapticAmplitude); });
}

// One that isn't loaded yet begins to load; the next press shows it.
void DebugConsoleExternalOptions::ListAdverts() {
    Category("Ads").Action("OpenAdInspector", OpenAdInspector);
    // The name is a std::string so that the labels can be joined with +, which doesn't work on two
    // literals. Each round adds two actions, and their lambdas copy the id.
    for (const auto& [network, id] :
         {std::pair<std::string, const char*>("Kivo", AdInjectIds::AdControllerFallback), {"Admob", ""}}) {
        Action("ForceShow" + network + "InterstitialAd", [this, id = id] {
            auto& adverts = The<InterstitialAdController>(id);
            // Each press does one of the two, depending on the state at that moment: it shows a
            // loaded advert or starts loading one.
            adverts.IsLoaded() ? adverts.ShowAd(consolePlacement, Logs("Shown ad"), {}) : adverts.LoadAd();
        });
        Action("ForceShow" + network + "RewardedAd", [this, id = id] {
            auto& adverts = The<RewardedAdController>(id);
            // A rewarded advert can be cancelled before the reward, so it reports that in a line
            // of its own, unlike the interstitial above.
            adverts.IsLoaded() ? adverts.ShowAd(consolePlacement, Logs("Shown ad"), Logs("Cancelled ad"))
                               : adverts.RequestAd();
        });
    }
    Action("ShowMediationTestSuite", [] {
        Device::Current().IsMobilePlatform() ? OpenAdInspector()
                                             : Log::Warning("Mediation Test Suite works only on mobile platforms.");
    });
    Action("ResetGDPRConsentCMP", [] {
        Phone::Current().advertConsent.Reset();
        Banners::DisplayNotification("Restart the app to test Google CMP/UMP");
    });
}

void DebugConsoleExternalOptions::PrintPushToken() {
    Phone::Current().pushMessages.RequestToken([](const std::string& token, const std::string&) {
        // Logs whether there is a token and how long it is, but not the token: one of 150
        // characters gives "present, 150 characters". An empty token is reported as not set.
        Log::Info("FIREBASE TOKEN: " +
                  (token.empty() ? "NOT SET. Did you accept push notifications?"
                                 : Format("present, {0} characters", token.size())));
    });
}

void DebugConsoleExternalSceneOptions::List() {
    Category("Ads").Action("ForceShowInterstitialAdViaHelper", [this] {
        auto& helper = The<AdInterstitialHelper>();
        // Loading is asked for first and the state checked right after it. If the advert isn't
        // ready by then, this press shows nothing and a later one can.
        helper.TryLoadAd();
        if (helper.IsLoaded())
            helper.TryShowAd(consolePlacement, Logs("Shown ad"));
    });
    Action("ForceShowRewardedAdViaHelper", [this] {
        auto& helper = The<AdRewardedHelper>();
        // Follows the same order as the interstitial: preload, check, show. ShowLoadedAd is called
        // only when the helper reports a loaded advert.
        helper.ForcePreload();
        if (helper.Loaded())
            helper.ShowLoadedAd(consolePlacement, Logs("Shown ad"), Logs("Cancelled ad"));
    });
}

}
