/*
 * Decides when to invite the player to link the account, and runs the dialog for it. The two
 * static checks need no dialog: they go by the linked e-mail, the networks and the time stored
 * under Key. Start renews that time, so the pause counts from the last showing, and then listens
 * for a log-in that makes the dialog needless. Set needs the container, so Inject must come first.
 */
#include "game/features/login/SaveYourProgressPromoDialog.h"
#include "game/features/login/social/AppleLogin.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/LastShown.h"
#include "game/services/account/EmailLoginInfoForAuthRepStorage.h"
#include "game/services/device/links/DeepLinkManager.h"
#include "game/services/device/social/FacebookManager.h"

namespace kivo {

KIVO_COMPONENT(SaveYourProgressPromoDialog)

static bool IsInSomeNetwork(Container& container) {
    return container.Get<IFacebookManager>()->IsLoggedIn() || container.Get<IAppleLoginManager>()->LoggedIn();
}

bool SaveYourProgressPromoDialog::ShouldShowPromoV1(Container& container) {
    if (container.Get<EmailLoginInfoForAuthRepStorage>()->IsLinked())
        return false;
    // A player who is in a network already has one way back, so the default pause is 168 hours, a
    // week, instead of 48.
    const int pauseHours = IsInSomeNetwork(container)
        ? FirebaseRemote::Int("ShowLoginWithEmailAdvertDelayHours_IfFbOrApple", 168)
        : FirebaseRemote::Int("ShowLoginWithEmailAdvertDelayHours", 48);
    // No stored time counts as due. The comparison is strict: after exactly 48 hours it is still
    // too early.
    const std::optional<TimeSpan> elapsed = TimeSinceLastShown(Key);
    return !elapsed || elapsed->TotalHours() > pauseHours;
}

bool SaveYourProgressPromoDialog::ShouldShowPromoV2(Container& container, int justEarnedLevel) {
    // Steps in only while the first check says no, at levels such as 10 or 20. IsLinked must be
    // asked again, because the first check also says no for a linked account.
    return !ShouldShowPromoV1(container) && !container.Get<EmailLoginInfoForAuthRepStorage>()->IsLinked() &&
        justEarnedLevel % 10 == 0;
}

void SaveYourProgressPromoDialog::Describe(Fields& f) {
    f("signInWithApple", _signInWithApple)("signInWithFacebook", _signInWithFacebook)("signInWithEmail",
                                                                                      _signInWithEmail);
}

void SaveYourProgressPromoDialog::Inject(Container& c) {
    container = &c;
    c(_dialog);
}

void SaveYourProgressPromoDialog::Set(bool allowAppleLogin, bool allowFacebookLogin, bool allowEmailLogin) {
    if (allowAppleLogin != allowFacebookLogin)
        LogUtil::LogWarning(
            "allowAppleLogin is different than allowFacebookLogin. This might cause the app to be banned "
            "by apple. You sure? At least make sure that this dialog is not easy to find for fresh "
            "users if you are.");
    _signInWithApple->SetActive(allowAppleLogin && container->Get<IAppleLoginManager>()->Supported());
    _signInWithFacebook->SetActive(allowFacebookLogin);
    _signInWithEmail->SetActive(allowEmailLogin);
}

void SaveYourProgressPromoDialog::Start() {
    NoteAsShownNow(Key);
    container->Get<DeepLinkManager>()->OnHandleLink.Subscribe(this, [this](const DeepLinkManager::Link& link) {
        // The link is only tested here and not consumed, so it stays available to whoever
        // processes the code.
        if (DeepLinkParsers::EmailLoginCode.CanParse(*link))
            _dialog->CloseDialog();
    });
    // The events tell of a change, which need not be a log-in, so the state itself is asked.
    const auto closeIfLoggedIn = [this] {
        if (IsInSomeNetwork(*container))
            _dialog->CloseDialog();
    };
    container->Get<IFacebookManager>()->OnLoginStateChanged.Subscribe(this, closeIfLoggedIn);
    container->Get<IAppleLoginManager>()->OnLoginStateChanged.Subscribe(this, closeIfLoggedIn);
}

}
