#pragma once
#include "engine/core/Container.h"
#include "engine/draw/Sprite.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "protocol/records/shared/User.h"

#include <deque>

namespace kivo {

class InGameNotificationBase;

KIVO_ENUM(InGameNotificationType, NORMAL, CHAT, POSITIVE, NEGATIVE, CAFE)

// How a banner differs from a plain one:  {.tag = "friends", .type = InGameNotificationType::CHAT, .user = sender}
struct BannerOptions {
    std::string tag{};
    bool allowDuplicates = false;
    InGameNotificationType type = InGameNotificationType::NORMAL;
    std::optional<Color> panelColor{};
    Callback<> onClick{};
    std::shared_ptr<Sprite> image{};
    Shared<DataMainServer::UserRep> user{}; // is shown, with a way to answer
    bool autoHideAll = false;
    bool truncate = false; // to 40 characters; such a text comes as it is written
};

// Short messages that slide in over whatever the player does. Texts come translated:
//
//   Banners::DisplayNotification(LocText::NOTIFICATION_NOT_ENOUGH_COINS());
//   Banners::DisplayNotification(text, InGameNotificationType::NEGATIVE);
class InGameNotificationManagerSingleton {
public:
    static void DisplayNotification(const std::string& text, const BannerOptions& options = {});
    static void DisplayNotification(const std::string& text, InGameNotificationType type) {
        DisplayNotification(text, BannerOptions{.type = type});
    }
    static void HideAllNotifications();
    static void HideNotificationTag(const std::string& tag, bool clearAllScheduled = true);
    static bool IsTagInQueue(const std::string& tag);
};
using Banners = InGameNotificationManagerSingleton;

// One banner on the screen, and the texts that wait for it.
class InGameNotificationManager : public KivoBehaviour {
public:
    struct NotificationData {
        std::string text;
        BannerOptions options;
        float displayTime = 0;
        bool SameAs(const NotificationData& other) const;
    };

    void Inject(Container& c) override { _instantiator = &c; }

    void DisplayNotification(const std::string& text, const BannerOptions& options = {});
    void HideAllNotifications();
    void HideNotificationTag(const std::string& tag, bool clearAllScheduled);
    bool IsTagInQueue(const std::string& tag) const;

private:
    void Show(NotificationData data, float timeFactor);
    void ShowNext();

    Container* _instantiator = nullptr;
    Ref<Component> currentNotification;
    NotificationData _currentNotificationData;
    std::deque<NotificationData> notificationsQueue;
};

// Where a banner that shows a player leads. Bound in the project by whoever knows friends and conversations.
class IBannerConversations {
public:
    virtual ~IBannerConversations() = default;
    virtual bool IsFriend(const std::string& userId) const = 0;
    // The panel of the menu or of the pause menu; for a friend, with the conversation.
    virtual void OpenFromBanner(const Shared<DataMainServer::UserRep>& user) = 0;
};

}
