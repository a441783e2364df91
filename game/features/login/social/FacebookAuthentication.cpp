/*
 * Keeps the game's account in line with the Facebook log-in on the device. Update compares the two
 * each frame and reacts to a change. After a log-in the server is asked whether the Facebook
 * account is known: if so, the game changes to the account tied to it, if not, the current account
 * is upgraded. After a log-out the last guest account returns. Failed requests end in GiveUp,
 * which undoes the log-in.
 */
#include "game/features/login/social/FacebookAuthentication.h"
#include "engine/phone/Phone.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/portraits/avatars/FacebookPictureUpdater.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/analytics/AppsFlyerWrapper.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/device/social/FacebookManager.h"
#include "game/services/device/social/FacebookSelfData.h"
#include "protocol/clients/AuthFacebookService.h"
#include "protocol/clients/UserService.h"

namespace kivo {

KIVO_COMPONENT(FacebookAuthentication)

namespace social = DataMainServer::AuthFacebook;

static std::string SocialAccessToken() {
    const auto token = Phone::Current().socialNetwork.CurrentToken();
    // Without a current token the result is empty, and the request goes out all the same; the
    // server's answer then decides.
    return token ? token->text : "";
}

void FacebookAuthentication::Inject(Container& c) {
    project = &c;
    c(mainServer, authenticationManager, facebookManager);
    // Can clear the flag but never set it. When the connection or the authentication is lost,
    // Update later takes up the log-in again as if it were new.
    const auto forgetUnless = [this](bool holds) { authenticatedWithFB = authenticatedWithFB && holds; };
    mainServer->OnConnectionStateChanged.Subscribe(this, forgetUnless);
    mainServer->OnAuthenticated.Subscribe(this, forgetUnless);
}

void FacebookAuthentication::Update() {
    if (authenticatedWithFB) {
        if (!facebookManager->IsLoggedIn())
            OnFacebookLoggedOut();
    } else if (facebookManager->IsLoggedIn() && mainServer->IsAuthenticated()) {
        // Set before the server has answered, since Update would otherwise send a new request each
        // frame.
        authenticatedWithFB = true;
        // With a token from an earlier run the account is already the right one, and nothing needs
        // to be asked.
        if (!authenticationManager->HasFacebookToken())
            OnFacebookLoggedIn();
    }
}

void FacebookAuthentication::OnFacebookLoggedOut() {
    authenticatedWithFB = false;
    // Without a Facebook token the player is on another account already, which must not be
    // swapped.
    if (authenticationManager->HasFacebookToken())
        authenticationManager->RevertToLastGuestAccount();
}

void FacebookAuthentication::OnFacebookLoggedIn() {
    project->Get<AppsFlyerWrapper>()->SendEventOnlyOnce("firstFBlogin");
    Analytics::ConversionEventOneTime("FirstFacebookLogin");
    social::FindFacebookAuthReq request;
    request.FacebookToken = SocialAccessToken();
    mainServer->AuthFacebookService->FindFacebookAuth(request)
        .SetTarget(this)
        .OnComplete([this](const social::FindFacebookAuthRes& answer) {
            // Not found is a normal answer: the account now in use, named by its own token, gets
            // tied to Facebook and keeps its progress.
            if (!answer.Found) {
                LogUtil::Log("Facebook account not found in database.");
                return UpgradeToFacebookAccount(authenticationManager->AuthenticatedToken());
            }
            LogUtil::Log("Found user facebook authentication.");
            // The token is stored first, so HasFacebookToken can already tell what kind of account
            // is being logged in.
            authenticationManager->SetFacebookAuthToken(answer.AuthToken);
            authenticationManager->AuthenticateUser(answer.AuthToken);
        })
        .OnFailed([this] {
            LogUtil::LogError("Failed to search for the facebook account.");
            Phone::Current().socialNetwork.LogOut(); // also while the monkey tester runs, or this would never end
            GiveUp();
        });
}

void FacebookAuthentication::UpgradeToFacebookAccount(const std::string& authToken) {
    social::UpgradeToFacebookAuthReq request;
    request.AuthToken = authToken;
    request.FacebookToken = SocialAccessToken();
    mainServer->AuthFacebookService->UpgradeToFacebookAuth(request)
        .SetTarget(this)
        .OnComplete([this, authToken](const social::UpgradeToFacebookAuthRes& answer) {
            if (answer.Success) {
                // The account stays the same and so does its token; it is merely stored as the
                // Facebook one too. No new log-in is needed.
                authenticationManager->SetFacebookAuthToken(authToken);
                SetFacebookData();
                LogUtil::Log("Account upgraded to facebook successful");
            } else {
                // The server did answer here, but refused. The player stays on the present
                // account.
                LogUtil::LogError(
                    "Upgrate to facebook account failed. Facebook token already used for different account.");
                GiveUp();
            }
            Analytics::Event("UpgradeAccountToFacebook", {{"Success", static_cast<bool>(answer.Success)}});
        })
        .OnFailed([this] {
            LogUtil::LogError("Failed to upgrade to a facebook account.");
            GiveUp();
            Analytics::Event("UpgradeAccountToFacebookFail");
        });
}

void FacebookAuthentication::GiveUp() {
    // Both steps are needed. Without the log-out Update would see a log-in and try again at once;
    // with the flag left set it would take this for a log-out and might change the account.
    facebookManager->LogOut();
    authenticatedWithFB = false;
    Banners::DisplayNotification(LocText::UNKNOWN_ERROR(), InGameNotificationType::NEGATIVE);
}

// A name and a photo that the player has chosen himself may have been paid for: they stay.
void FacebookAuthentication::SetFacebookData() {
    // Zero name changes means that the present name was not chosen by the player, so it may be
    // replaced.
    if (KivoPlayerPrefs::GetInt(UserRepStorage::NameChangesKey) == 0)
        project->Get<FacebookSelfData>()->GetMe(
            {this, [this](const FacebookSelfData::UserData& me) { SetFacebookName(me.FirstName); }});
    if (!UserRepExtensions::ShowsOwnPhoto(project->Get<UserRepStorage>()->UserRepData()))
        project->Get<FacebookPictureUpdater>()->UpdateFacebookPicture();
}

void FacebookAuthentication::SetFacebookName(const std::string& name) {
    using DataMainServer::User::SetDisplayNameResult;
    DataMainServer::User::SetDisplayNameReq request;
    request.Name = name;
    mainServer->UserService->SetDisplayName(request)
        .SetTarget(this)
        .OnComplete([this, name](const DataMainServer::User::SetDisplayNameRes& answer) {
            // The name is saved locally only once accepted. While it waits for verification, or
            // after a rejection, the old one stays and the player is told nothing, as he didn't
            // ask for the change.
            if (answer.Result == SetDisplayNameResult::ACCEPTED)
                project->Get<UserRepStorage>()->SaveNewName(name);
            else if (answer.Result == SetDisplayNameResult::WAITING_FOR_VERIFICATION)
                LogUtil::Log("Name is waiting for verification.");
            else
                LogUtil::Log("Name rejected");
        })
        .OnFailed([] { LogUtil::LogError("Failed to set the user name"); });
}

}
