/*
 * Binds the player's settings to toggles, and runs the login, logout, purchase and report buttons.
 * One table of switches drives the toggles: Describe binds them by name, Awake connects each to
 * its setter, and OnEnable loads the stored values. The login buttons follow the state of the
 * Facebook and Apple managers, whose events call ShowLogins again. Inject has to come before
 * Awake, and Awake before OnEnable, because each uses what the one before has set.
 */
#include "engine/draw/Window.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/features/login/social/AppleLogin.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/localization/LocText.h"
#include "game/menu/feedback/WriteUsDialog.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/device/browser/BrowserShims.h"
#include "game/services/device/social/FacebookManager.h"
#include "game/services/device/version/KivoBuildInfoJSON.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/input/Gestures.h"

namespace kivo {

// The player's switches, the account, and the ways to us. Buttons that only open something say so in the template.
class SettingsDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void OnEnable() override;

    static bool ShouldShowFullscreenToggle() { return FullscreenToggle::IsOffered(); }

private:
    // One row ties a toggle's field name to the getter and setter of its setting. The member
    // pointers are called on settings through std::invoke.
    struct Switch {
        const char* name;
        bool (SettingsService::*get)() const;
        void (SettingsService::*set)(bool);
    };
// SWITCH(SoundFXEnabled) gives the name "SoundFXEnabled", the getter SoundFXEnabled and the setter
// SetSoundFXEnabled. A new setting therefore needs both accessors in SettingsService, and a toggle
// of that exact name in the template.
#define SWITCH(Name)                                                                                                   \
    Switch {                                                                                                           \
#Name, &SettingsService::Name, &SettingsService::Set##Name                                                     \
    }
    static constexpr Switch switches[] = {SWITCH(MenuMusicEnabled),     SWITCH(SoundFXEnabled),
                                          SWITCH(LowPowerModeEnabled),  SWITCH(CheckerHighlightEnabled),
                                          SWITCH(CheckerColor),         SWITCH(PersonalizedAds),
                                          SWITCH(FriendOnlinePopup),    SWITCH(DoubleTapToUseCard),
                                          SWITCH(AllowSwitchingTables), SWITCH(HapticFeedbackEnabled)};
#undef SWITCH

    // The path comes in as an argument, so one method serves buttons for different dialogs.
    void Open(const TemplatePath& dialog) {
        dialogManager->CreateDialog(dialog.Path());
    }
    void RestorePurchases() {
        container->Get<IAPStore>()->RestorePurchases();
    }
    // Reads the window's own state instead of a remembered one, so a change made outside this
    // dialog can't turn the button the wrong way round.
    void ToggleFullscreen() {
        Window::SetFullscreen(!Window::IsFullscreen());
    }
    void ReportIssue();
    void AskToLogOut();
    void ShowLogins();
    void ShowFlag();

    // toggles[i] belongs to switches[i]. The array takes its size from the table, so a new row
    // needs no change here.
    Ref<Toggle> toggles[std::size(switches)];
    Ref<Image> languageFlag;
    Ref<Text> userIdText, appVersionText;
    // facebookLogin has no field in the template. Awake points it at one of the two variants
    // before it.
    Ref<Button> appleLogin, facebookLoginPlain, facebookLoginApple, facebookLogout, facebookLogin;
    Ref<SceneObject> fullscreenItem, deleteAccount, testSuite;

    // Kept for the services that are looked up when needed: the store, the user's id and the
    // account manager.
    Container* container = nullptr;
    Ref<DialogManager> dialogManager;
    SettingsService* settings = nullptr;
    IFacebookManager* facebook = nullptr;
    IAppleLoginManager* apple = nullptr;
};
KIVO_COMPONENT(SettingsDialog)

void SettingsDialog::Describe(Fields& f) {
    for (std::size_t i = 0; i < std::size(switches); ++i)
        f(switches[i].name, toggles[i]).Required();
    f("languageFlag", languageFlag)("userIdText", userIdText)("appVersionText", appVersionText);
    f("appleLogin", appleLogin)("facebookLoginPlain", facebookLoginPlain)("facebookLoginApple", facebookLoginApple);
    f("facebookLogout", facebookLogout)("fullscreenItem", fullscreenItem)("deleteAccount", deleteAccount);
    f("testSuite", testSuite);
    f("Open", &SettingsDialog::Open)("RestorePurchases", &SettingsDialog::RestorePurchases);
    f("ReportIssue", &SettingsDialog::ReportIssue)("ToggleFullscreen", &SettingsDialog::ToggleFullscreen);
}

void SettingsDialog::Inject(Container& c) {
    container = &c;
    c(dialogManager, settings, facebook, apple);
}

void SettingsDialog::Awake() {
    // Each handler captures the setter of its own row by value, since i is gone when a toggle is
    // pressed. The first toggle, for example, ends up calling SetMenuMusicEnabled on settings.
    for (std::size_t i = 0; i < std::size(switches); ++i)
        toggles[i]->OnChanged(this, [this, set = switches[i].set](bool on) { std::invoke(set, settings, on); });

    // Both variants are switched off first. ShowLogins later touches the chosen one alone, so the
    // other stays hidden.
    facebookLoginPlain->SetActive(false);
    facebookLoginApple->SetActive(false);
    facebookLogin = Device::Current().platform == Platform::iOS ? facebookLoginApple : facebookLoginPlain;
    facebookLogin->OnClick(this, [this] { facebook->LogIn(); });
    facebookLogout->OnClick(this, &SettingsDialog::AskToLogOut);
    // A login or logout may finish long after the press, so the buttons change on these events and
    // not in the click handlers.
    facebook->OnLoginStateChanged.Subscribe(this, &SettingsDialog::ShowLogins);
    appleLogin->OnClick(this, [this] { apple->Login(); });
    apple->OnLoginStateChanged.Subscribe(this, &SettingsDialog::ShowLogins);
    // Without a remote value the fallback false hides the button. This is read in Awake, so a flag
    // that changes later doesn't show in a dialog that already exists.
    deleteAccount->SetActive(FirebaseRemote::Bool(FirebaseRemoteKeys::GDPRDeleteEnabledOnAndroid, false));
}

void SettingsDialog::OnEnable() {
    const std::string& userId = container->Get<UserRepStorage>()->UserId();
    userIdText->SetText(Translator::T(LocKey::SETTINGS_USER_ID, userId));
    // What a long press copies is set apart from what is displayed: same key and id, but through
    // Plain instead of T.
    userIdText->GetComponent<CopyTextOnLongPress>()->Written = Translator::Plain(LocKey::SETTINGS_USER_ID, userId);
    appVersionText->SetText(Translator::T(LocKey::SETTINGS_APP_VERSION, Device::Current().applicationVersion));
    // Setting the value without the event keeps OnChanged from writing the setting straight back.
    for (std::size_t i = 0; i < std::size(switches); ++i)
        toggles[i]->SetOnWithoutEvent(std::invoke(switches[i].get, settings));
    ShowLogins();
    ShowFlag();
    fullscreenItem->SetActive(ShouldShowFullscreenToggle());
    const kivo::Device& device = kivo::Device::Current();
    // All three must hold, so a debug build run in the editor still hides the item.
    testSuite->SetActive(device.isDebugBuild && device.IsMobilePlatform() && !device.isEditor);
}

// Login and logout exclude each other for Facebook, and an unsupported network shows neither.
// Inside the Facebook canvas the logout button stays hidden even for a player who is logged in.
// Relies on facebookLogin having been chosen in Awake.
void SettingsDialog::ShowLogins() {
    const bool insideTheNetwork =
        KivoBuildInfoJSON::Get().TargetPlatform == KivoBuildInfoJSON::Platform::WEBGL_FACEBOOKCANVAS;
    appleLogin->SetActive(apple->Supported() && !apple->LoggedIn());
    facebookLogin->SetActive(facebook->IsSupported() && !facebook->IsLoggedIn());
    facebookLogout->SetActive(facebook->IsSupported() && facebook->IsLoggedIn() && !insideTheNetwork);
}

// Looks up the current language and loads the sprite named after the country beside it, so "en"
// gives "Flags/GB". "iw" is the older code for Hebrew. A language that isn't in the table leaves
// the image as it was.
void SettingsDialog::ShowFlag() {
    static constexpr std::pair<std::string_view, const char*> flags[] = {
        {"el", "GR"}, {"en", "GB"}, {"pl", "PL"}, {"es", "ES"}, {"it", "IT"}, {"tr", "TR"},
        {"ru", "RU"}, {"iw", "IL"}, {"fr", "FR"}, {"de", "DE"}, {"ar", "AE"}, {"ro", "RO"}};
    for (const auto& [language, country] : flags)
        if (language == Translator::Instance().CurrentLanguage())
            languageFlag->SetSprite(Sprite::Load(std::string("Flags/") + country));
}

void SettingsDialog::ReportIssue() {
    dialogManager->CreateDialog<WriteUsDialog>()->SelectTopic(LocText::WRITEUS_MESSAGE_SUBJECT_ISSUE());
}

void SettingsDialog::AskToLogOut() {
    // Captures the two services and not the dialog, so the callback needs nothing of this object
    // when the player answers.
    const auto logOut = [facebook = facebook, accounts = container->Get<AuthenticationManager>()] {
        facebook->LogOut();
        accounts->RevertToLastGuestAccount();
    };
    // Nothing is logged out at this point. The callback travels with the dialog and runs when that
    // dialog calls it.
    dialogManager->CreateDialog<ConfirmationDialogSimple>("UI/FacebookLogOutWarningDialog")->Set({}, logOut, {});
}

}
