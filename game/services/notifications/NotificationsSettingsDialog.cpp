/*
 * Shows six notification switches filled from two sources. On waking it asks the server for its
 * configuration, and the answer fills and connects the switches before the loading cover fades
 * away. From then on a flip of a server switch sends the configuration, while the other two write
 * to the settings service.
 */
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/net/MainServerConnection.h"
#include "game/services/notifications/PushMessages.h"
#include "game/ui/dialogs/IDialog.h"
#include "protocol/clients/UserService.h"

namespace kivo {

// What the player wants to be told while away. Four of the switches are the server's: they go there at once, since the
// game may end while this is open, and on closing.
class NotificationsSettingsDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("privateMessages", privateMessages)("friendRequests", friendRequests)("friendJoined", friendJoined);
        f("friendOnline", friendOnline)("hourlyBonus", hourlyBonus)("comeBack", comeBack)("loading", loading);
    }
    void Inject(Container& c) override { c(dialog, mainServer, settingsService, permission); }

    void Awake() override {
        mainServer->UserService->GetPushNotificationConfig(DataMainServer::User::GetPushNotificationConfigReq())
            .SetTarget(this)
            .OnComplete(
                [this](const DataMainServer::User::GetPushNotificationConfigRes& answer) { Show(answer.Config); })
            .OnFailed([this] {
                LogUtil::LogError("Failed to get notification config.");
                dialog->CloseDialog();
            });
        permission->TryRequestPermission();
    }

    void OnDisable() override {
        // Null while no answer has come, so closing early or after a failed request doesn't
        // overwrite the server's choices with defaults.
        if (config)
            Send();
    }

private:
    using Config = DataMainServer::User::PushNotificationConfig;

    void Send() {
        DataMainServer::User::SetPushNotificationConfigReq request;
        request.Config = config;
        mainServer->UserService->SetPushNotificationConfig(request).NotSettingTargetOnPurpose();
    }

    void Show(const Shared<Config>& kept) {
        // An answer without a configuration still gives a fresh one, since Connect dereferences
        // it.
        config = kept ? kept : Shared<Config>::New();
        Connect(privateMessages, &Config::PrivateMessage);
        Connect(friendRequests, &Config::FriendRequests);
        Connect(friendJoined, &Config::FacebookFriendJoined);
        Connect(friendOnline, &Config::FriendCameOnline);
        Connect(hourlyBonus, &Settings::HourlyBonusNotificationsEnabled);
        Connect(comeBack, &Settings::ComeBackNotificationsEnabled);
        Tween::Fade(loading, 0, 0.3f).OnComplete(this, [this] { loading->SetActive(false); });
    }

    void Connect(const Ref<Toggle>& toggle, wire::Field<bool> Config::*field) {
        // Set before the handler is connected and without an event, so that merely showing the
        // stored value sends nothing.
        toggle->SetOnWithoutEvent((*config).*field);
        toggle->OnChanged(this, [this, field](bool on) {
            (*config).*field = on;
            // Sends the whole record: flipping friendOnline alone also repeats the three other
            // values.
            Send();
        });
    }

    // The class of the member pointer picks the overload: Settings fields land here, and this
    // dialog doesn't send them to the server.
    void Connect(const Ref<Toggle>& toggle, wire::Field<bool> Settings::*field) {
        toggle->SetOnWithoutEvent(settingsService->Settings().*field);
        toggle->OnChanged(this,
                          [this, field](bool on) { settingsService->Modify([&](Settings& s) { s.*field = on; }); });
    }

    Ref<IDialog> dialog;
    Ref<MainServerConnection> mainServer;
    SettingsService* settingsService = nullptr;
    IPushNotificationPermissionRequester* permission = nullptr;
    Ref<Toggle> privateMessages, friendRequests, friendJoined, friendOnline, hourlyBonus, comeBack;
    Ref<CanvasGroup> loading;
    Shared<Config> config;
};
KIVO_COMPONENT(NotificationsSettingsDialog)

}
