#pragma once
#include "engine/core/Container.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

#include <deque>
#include <map>

namespace kivo {

class FirebaseInitializer;
class MainServerConnection;

// Asks the player whether the device may show notifications. Before that the push service is left alone.
class IPushNotificationPermissionRequester {
public:
    virtual ~IPushNotificationPermissionRequester() = default;
    virtual void TryRequestPermission() = 0;
    virtual bool IsSafeToCallFirebaseMessagingAPIs() const = 0;
};

class PushNotificationPermissionRequester : public IPushNotificationPermissionRequester {
public:
    void TryRequestPermission() override {}
    bool IsSafeToCallFirebaseMessagingAPIs() const override { return true; }
};

class PushNotificationPermissionRequesterAndroid : public IPushNotificationPermissionRequester {
public:
    void TryRequestPermission() override; // once on a device
    bool IsSafeToCallFirebaseMessagingAPIs() const override;

private:
    mutable std::optional<bool> wasRequestMade; // asked for in every frame
};

class PushNotificationPermissionRequesterIOS : public PushNotificationPermissionRequesterAndroid {
public:
    void TryRequestPermission() override {}
};

// A message of the server that the player has opened.
struct PushNotification {
    std::map<std::string, std::string> Data;
    bool HasParameter(const std::string& key) const { return Data.contains(key); }
    std::string GetParameter(const std::string& key, const std::string& defaultValue = {}) const {
        return HasParameter(key) ? Data.at(key) : defaultValue;
    }
};

// Keeps opened messages until somebody has acted on them.
class PushNotificationHandler : public Tickable, public Mortal {
public:
    using Notification = std::shared_ptr<const PushNotification>;

    void Inject(Container& c) { c(requester); }
    void Tick() override;

    std::vector<Notification> UnconsumedNotifications() const { return unconsumed; } // oldest first
    bool ConsumeNotification(const Notification& notification) { return std::erase(unconsumed, notification) > 0; }
    void ForgetAll() { unconsumed.clear(); }
    Event<const Notification&> OnHandleNotification;

private:
    IPushNotificationPermissionRequester* requester = nullptr;
    std::vector<Notification> unconsumed;
    bool subscribed = false;
};

// Hands the value of one key to whoever waits for it, whether the message came before or comes later. Each message
// serves once.
class FirebasePushNotificationHelper : public Initializable, public Mortal {
public:
    static constexpr const char* PushNotification_OpenChatWithUserId = "pn_ocwuid";

    void Inject(Container& c) { c(handler); }
    void Initialize() override;

    // Replaces the handler that waits for this key. Give it its owner: {this, [this](const std::string& value) { … }}.
    void HandleLastFromHistoryOrNextToCome(const std::string& dataKey, Callback<const std::string&> dataValueHandler);
    void RemoveHandler(const std::string& dataKey) { waiting.erase(dataKey); }
    const std::deque<PushNotificationHandler::Notification>& History() const { return history; }
    void ForgetHistory() { history.clear(); }

private:
    PushNotificationHandler* handler = nullptr;
    std::deque<PushNotificationHandler::Notification> history;
    std::map<std::string, Callback<const std::string&>> waiting;
};

// Tells the server where this device receives messages: once for each account that logs in.
class SendFirebaseInstanceId : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;
    void ReportAgain() {
        if (report == Report::Done)
            report = Report::Missing;
    }

private:
    enum class Report { Missing, UnderWay, Done };

    Routine Prepare();
    void Send(const std::string& token);

    MainServerConnection* mainServer = nullptr;
    FirebaseInitializer* firebaseInitializer = nullptr;
    IPushNotificationPermissionRequester* requester = nullptr;
    Report report = Report::Missing;
};

}
