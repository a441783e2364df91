/*
 * Wires up the notification services for the whole project. It binds the sounds, images and
 * reminder texts from assets, picks the permission requester for the platform, and starts the
 * services that must run without being asked for. At log-in the server's persistent notifications
 * are handed to their manager, and when the account changes, what was kept for the old one is
 * dropped.
 */
#include "game/net/LoginSteps.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/banners/InGameNotification.h"
#include "game/services/notifications/LocalPushNotificationScheduler.h"
#include "game/services/notifications/NotificationAssets.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "game/services/notifications/PushMessages.h"

namespace kivo {

namespace {

struct OverrideInGameNotificationColors {
    // Holds no state: being created is enough, as it overwrites static colours shared by the
    // in-game notifications.
    void Injected() {
        InGameNotificationBase::ChatBgColor = {0.2706f, 0.8863f, 0.5176f, 0.851f};
        InGameNotificationBase::NormalBgColor = {0.851f, 0.6235f, 0.1294f, 0.851f};
    }
};

// What was meant for one account is not shown to the next.
struct NotificationsOfOneAccount : Initializable, Mortal {
    void Inject(Container& c) { c(authentication, persistent, opened, history, address); }
    void Initialize() override {
        // This has to happen while the account is changing. If it ran after the next log-in,
        // RemoveAll would also take away the notifications which that log-in had just added.
        authentication->OnAccountChanging.Subscribe(this, [this] {
            persistent->RemoveAll();
            opened->ForgetAll();
            history->ForgetHistory();
            // Nothing is deleted here: the address stays with the device, but has to be reported
            // anew for the next account.
            address->ReportAgain();
        });
    }

    AuthenticationManager* authentication = nullptr;
    PersistentNotificationsManager* persistent = nullptr;
    PushNotificationHandler* opened = nullptr;
    FirebasePushNotificationHelper* history = nullptr;
    SendFirebaseInstanceId* address = nullptr;
};

void BindPermissionRequester(Container& project) {
    using Requester = IPushNotificationPermissionRequester;
    // Users ask only for the interface, so exactly one implementation may be bound to it.
    // Platforms without a case of their own, such as the browser, get the general one.
    switch (Device::Current().platform) {
    case Platform::Android:
        project.Bind<PushNotificationPermissionRequesterAndroid>().As<Requester>();
        break;
    case Platform::iOS:
        project.Bind<PushNotificationPermissionRequesterIOS>().As<Requester>();
        break;
    default:
        project.Bind<PushNotificationPermissionRequester>().As<Requester>();
    }
}

}

namespace install {

void Notifications(Container& project) {
    project.Bind<NotificationAudioPlayer>().As<INotificationAudioPlayer>().From(
        Asset::Load<NotificationAudioPlayer>("Audio/NotificationAudioPlayer"));
    project.Bind<NotificationImages>().From(Asset::Load<NotificationImages>("Notifications/NotificationImages"));
    project.Bind<OverrideInGameNotificationColors>().Eager();

    BindPermissionRequester(project);
    project.Bind<PersistentNotificationsManager>().Eager();
    project.Bind<PushNotificationHandler>().Eager();

    // These are the texts from which the scheduler below draws its reminders.
    project.Bind<MobileNotificationsList>().From(
        Asset::Load<MobileNotificationsList>("Notifications/ComeBackReminders"));
    // On an object of its own, because it is a component and relies on Awake and the focus
    // callback.
    project.Bind<LocalPushNotificationScheduler>().OnNewObject().Eager();

    project.Bind<SendFirebaseInstanceId>().Eager();
    project.Bind<FirebasePushNotificationHelper>().Eager();
    project.Bind<NotificationsOfOneAccount>().Eager();
    OnLogin<PersistentNotificationsManager>(project, 7, [](auto& notifications, const AuthenticateRes& answer) {
        // The list is optional in the answer; without it the manager is left as it is.
        if (answer.PersistentNotifications)
            notifications.AddAtLogin(answer.PersistentNotifications->Notifications);
    });
}

}

}
