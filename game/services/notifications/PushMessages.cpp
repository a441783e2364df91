/*
 * Opened push messages go from the device to the handler, which keeps them and raises an event;
 * the helper listens, stores a short history and matches messages to callbacks waiting for a key.
 * Separately, the device's token is fetched after a log-in and sent to the server. Both paths wait
 * for the permission requester, whose Android variant lets them through once the question has been
 * put, whatever the answer.
 */
#include "game/services/notifications/PushMessages.h"

#include "engine/core/Random.h"
#include "engine/phone/Phone.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/configuration/FirebaseInitializer.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/net/MainServerConnection.h"
#include "protocol/clients/UserService.h"

namespace kivo {

namespace {

constexpr const char* WAS_REQUEST_MADE_KEY = "MobileNotificationPermissionRequester_Key";
constexpr std::size_t HISTORY_MAX_SIZE = 10;

}

bool PushNotificationPermissionRequesterAndroid::IsSafeToCallFirebaseMessagingAPIs() const {
    if (!wasRequestMade)
        wasRequestMade = KivoPlayerPrefs::GetBool(WAS_REQUEST_MADE_KEY);
    return *wasRequestMade;
}

void PushNotificationPermissionRequesterAndroid::TryRequestPermission() {
    if (IsSafeToCallFirebaseMessagingAPIs())
        return;
    // Stored before asking, so a run that ends with the question still open doesn't lead to a
    // second one.
    KivoPlayerPrefs::SetBool(WAS_REQUEST_MADE_KEY, true);
    wasRequestMade = true;
    Phone::Current().permissions.Request(Permissions::notifications);
}

void PushNotificationHandler::Tick() {
    // Polled until the requester agrees; the flag then prevents a second subscription, which would
    // handle each message twice.
    if (subscribed || !requester->IsSafeToCallFirebaseMessagingAPIs())
        return;
    subscribed = true;
    Phone::Current().pushMessages.OnMessage.Subscribe(this, [this](const PushMessages::Message& message) {
        if (message.data.empty())
            return;
        std::string lines;
        for (const auto& [key, value] : message.data)
            lines += Format("Key = {0}, Value = {1},\n", key, value);
        LogUtil::LogWarning("Firebase MessageReceived. NotificationOpened: {0} - Data: {1}", message.wasOpened, lines);
        if (!message.wasOpened)
            return;
        const Notification opened = std::make_shared<PushNotification>(PushNotification{message.data});
        // Stored before the event, so a listener can already consume it.
        unconsumed.push_back(opened);
        OnHandleNotification.RaiseGuarded("a push message", opened);
    });
}

void FirebasePushNotificationHelper::Initialize() {
    handler->OnHandleNotification.Subscribe(this, [this](const PushNotificationHandler::Notification& notification) {
        history.push_back(notification);
        if (history.size() > HISTORY_MAX_SIZE)
            history.pop_front();
        // The map is emptied first, since each call may put its handler back. If a message holds
        // only k1 while handlers wait for k1 and k2, the first gets its value and the second waits
        // again.
        for (auto& [key, action] : std::exchange(waiting, {}))
            HandleLastFromHistoryOrNextToCome(key, std::move(action));
    });
}

void FirebasePushNotificationHelper::HandleLastFromHistoryOrNextToCome(const std::string& dataKey,
                                                                       Callback<const std::string&> dataValueHandler) {
    if (!dataValueHandler.IsAlive())
        return;
    const auto found =
        std::ranges::find_if(history, [&](const auto& message) { return message->HasParameter(dataKey); });
    if (found == history.end()) {
        waiting[dataKey] = std::move(dataValueHandler);
        return;
    }
    // The value is taken and the message erased before the handler runs, so a handler that asks
    // for the same key again won't meet this message twice.
    const std::string value = (*found)->GetParameter(dataKey);
    history.erase(found);
    dataValueHandler.Run("a push message", value);
}

void SendFirebaseInstanceId::Inject(Container& c) {
    c(mainServer, firebaseInitializer, requester);
}

void SendFirebaseInstanceId::Initialize() {
    mainServer->OnAuthenticated.Subscribe(this, [this](bool success) {
        // Later log-ins pass through here too; a report under way or done isn't started again.
        if (!success || report != Report::Missing)
            return;
        report = Report::UnderWay;
        firebaseInitializer->RunAfterInitialized({this, [this] { Run::Routine(Prepare()); }});
    });
}

// Not in the rush of the log-in.
Routine SendFirebaseInstanceId::Prepare() {
    co_await RealSeconds(Random::Shared().Range(2.0f, 12.0f));
    while (!requester->IsSafeToCallFirebaseMessagingAPIs())
        co_await Seconds(1);
    Phone::Current().pushMessages.RequestToken(
        {this, [this](const std::string& token, const std::string& problem) {
             // An empty token means failure; back to Missing, so that the next successful log-in
             // tries again.
             if (token.empty()) {
                 report = Report::Missing;
                 return LogUtil::LogError("FAILED firebase id: Exception: {0}", problem);
             }
             LogUtil::Log("Got the firebase instance id.");
             // The connection may have dropped during the waits, so sending is put off until it is
             // authenticated.
             mainServer->RunAfterAuthentication({this, [this, token] { Send(token); }});
         }});
}

void SendFirebaseInstanceId::Send(const std::string& token) {
    DataMainServer::User::SetFirebaseInstanceIdReq request;
    request.FirebaseInstanceId = token;
    mainServer->UserService->SetFirebaseInstanceId(request)
        .NotSettingTargetOnPurpose()
        .OnComplete(this,
                    [this] {
                        LogUtil::Log("Sent firebase instance id to server.");
                        // Set on the server's answer, not on sending, so ReportAgain has an effect
                        // only from here on.
                        report = Report::Done;
                    })
        .OnFailed(this, [this] {
            LogUtil::LogError("Sent firebase instance id to server. FAILED");
            report = Report::Missing;
        });
}

}
