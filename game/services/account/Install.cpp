/*
 * Binds the account services to the project's container and connects three of them to the answer
 * of a log-in, from which they take their data.
 */
#include "engine/phone/Device.h"
#include "game/net/LoginSteps.h"
#include "game/services/account/AuthTokenStorage.h"
#include "game/services/account/EmailLoginInfoForAuthRepStorage.h"
#include "game/services/account/SafeMainMenuSceneOpener.h"
#include "game/services/account/UserDataSyncICloud.h"
#include "game/services/account/UserExpRepresentation.h"
#include "game/services/account/UserRepStorage.h"

namespace kivo::install {

void Account(Container& project) {
    project.Bind<UserRepStorage>().As<ILocalUser>().Eager();
    project.Bind<UserExpRepresentation>().Eager();
    project.Bind<EmailLoginInfoForAuthRepStorage>();
    project.Bind<AuthTokenStorage>().Eager();
    // An editor that reports iOS is left out too, so it never touches the cloud copy.
    if (const auto& device = kivo::Device::Current(); device.platform == Platform::iOS && !device.isEditor)
        project.Bind<UserDataSyncICloud>().As<OutsideData>().Eager();
    project.Bind<AuthenticationManager>().As<IAuthenticationManager>().Eager();
    project.Bind<SafeMainMenuSceneOpener>();

    // The number decides the place among all log-in steps: the user record is set at 1, before the
    // experience at 3 and the e-mail details at 35.
    OnLogin<UserRepStorage>(
        project, 1, [](UserRepStorage& user, const AuthenticateRes& answer) { user.SetUserRepData(answer.UserRep); });
    OnLogin<UserExpRepresentation>(project, 3, [](UserExpRepresentation& exp, const AuthenticateRes& answer) {
        // Initial rather than earned values: the jump from level 0 to, say, 12 at the first log-in
        // must not count as a level-up.
        const auto& info = *answer.UserXPInfo;
        exp.SetInitialValues(info.CurrentLevel, info.CurrentXP, info.XPNeededToLevelUp);
    });
    OnLogin<EmailLoginInfoForAuthRepStorage>(
        project, 35, [](auto& email, const AuthenticateRes& answer) { email.Set(answer.EmailLoginInfoForAuth); });
}

}
