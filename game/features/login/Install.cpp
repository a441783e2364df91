/*
 * Registers the log-in objects with the containers. Those bound to the project are set up once,
 * while the callbacks for the Authentication and MainMenu scenes bind theirs into the container of
 * the scene they are given. FailedSwitchNotice only turns a failed account switch into a banner.
 */
#include "engine/core/SceneServices.h"
#include "game/features/login/email/EmailLoginCodeMainMenuHandler.h"
#include "game/features/login/scene/LoginWatchers.h"
#include "game/features/login/social/AppleLogin.h"
#include "game/features/login/social/FacebookAuthentication.h"
#include "game/localization/LocText.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/tutorial/engine/TutorialStateCleaner.h"

namespace kivo {

namespace {

// Else the player would find the old account again without a word.
struct FailedSwitchNotice : Mortal {
    void Inject(Container& c) {
        c.Get<AuthenticationManager>()->OnSwitchFailed.Subscribe(this, [] {
            Banners::DisplayNotification(LocText::AUTHENTICATION_FAIL_DIALOG_TEXT(), InGameNotificationType::NEGATIVE);
        });
    }
};

}

namespace install {

void Login(Container& project) {
    project.Bind<RefreshAuthFeatureStructsAfterEvent>().Eager();
    project.Bind<FailedSwitchNotice>().Eager();
    project.Bind<AppleLoginManagerDummy>().As<IAppleLoginManager>().Eager();
    project.Bind<FacebookAuthentication>().OnNewObject().Eager();

    // The count sits behind a shared_ptr so that it outlives a single scene and copies of the
    // callback share it. The first visit binds nothing; from the second on,
    // ClearTutorialOnInitialize is bound as well.
    ForScene(project, "Authentication", [visits = std::make_shared<int>()](Container& scene) {
        if (++*visits > 1)
            scene.Bind<ClearTutorialOnInitialize>();
    });
    ForScene(project, "MainMenu", [](Container& scene) {
        scene.Bind<MainMenuAuthenticationHandler>().FromTemplate("UI/Login/OfflineOverlay").Eager();
        scene.Bind<LoadAuthenticationSceneIfBackgroundedForTooLong>().OnNewObject().Eager();
        scene.Bind<MainMenuUserChangedReloader>();
        scene.Bind<EmailLoginCodeMainMenuHandler>();
    });
}

}

}
