/*
 * Chooses the moments to offer the social log-in, and runs the dialog that does so. The static
 * checks need only the container, so they work before any dialog exists. An open dialog starts the
 * log-in on a click but closes on the login state event, so a cancelled log-in leaves it open.
 */
#include "game/features/login/social/FacebookLoginDialog.h"
#include "engine/ui/Button.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/device/social/FacebookManager.h"

namespace kivo {

KIVO_COMPONENT(FacebookLoginDialog)

static bool CanLogInSocially(Container& container) {
    const auto* facebook = container.Get<IFacebookManager>();
    return facebook->IsSupported() && !facebook->IsLoggedIn();
}

bool FacebookLoginDialog::ShouldShow_AppleAndFacebook(Container& container, bool freshLaunch) {
    const int starts = container.Get<LocalStatsService>()->AppStartCount();
    // Starts 2, 8, 16 and 24 pass; starts 3 to 7 don't, as they leave a remainder.
    return CanLogInSocially(container) && freshLaunch && (starts == 2 || (starts >= 3 && starts % 8 == 0));
}

bool FacebookLoginDialog::ShouldShow_FacebookOnly(Container& container, bool freshLaunch, int justEarnedLevel) {
    // The other dialog goes first. Level 20 passes, level 25 doesn't.
    return !ShouldShow_AppleAndFacebook(container, freshLaunch) && CanLogInSocially(container) &&
        justEarnedLevel % 10 == 0;
}

void FacebookLoginDialog::Describe(Fields& f) {
    f("facebookLoginButton", facebookLoginButton).Required()("appleLoginButton", appleLoginButton);
}

void FacebookLoginDialog::Inject(Container& c) {
    c(facebookManager, dialog);
}

void FacebookLoginDialog::Awake() {
    KivoPlayerPrefs::SetBool(SHOWN_KEY, true);
    const bool isFbOnly = !appleLoginButton;
    Analytics::Event(isFbOnly ? "FacebookOnlyDialogShown" : "FacebookOrAppleDialogShown");
    facebookManager->OnLoginStateChanged.Subscribe(this, [this] {
        // The event doesn't say which way the state went, so it is asked here.
        if (facebookManager->IsLoggedIn())
            dialog->CloseDialog();
    });
    facebookLoginButton->OnClick(this, [this, isFbOnly] {
        Analytics::Event(isFbOnly ? "FacebookOnlyDialogLoginClicked" : "FacebookOrAppleDialogLoginClicked_fb");
        facebookManager->LogIn();
    });
    // This handler only counts the click; it starts no log-in.
    if (appleLoginButton)
        appleLoginButton->OnClick(this, [] { Analytics::Event("FacebookOrAppleDialogLoginClicked_apple"); });
}

}
