#pragma once
#include "engine/core/Callback.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace kivo {

class Permissions;

// The notifications that the program leaves on the phone: shown ones, and those that wait for their time. They outlive
// the program; what became due while it wasn't running is found shown at the next start. Where the player has refused
// them, none is ever shown.
class NotificationTray : public Mortal {
public:
    struct Channel {
        std::string id, name, description;
        int importance;
    };
    struct RichLook { // colours as the phone counts them, alpha in the highest byte
        std::string backgroundFillImage, backgroundRightImage;
        std::int32_t backgroundColor, primaryTextColor, secondaryTextColor;
    };
    struct Notification {
        std::string channelId;
        int id = 0; // a notification replaces the one with its id
        std::string title, description;
        std::optional<std::string> payload; // handed back when the notification opens the program
        std::string smallIcon, largeIcon;
        std::optional<RichLook> look;
        std::int64_t dueMilliseconds = 0; // since 1970 in UTC
    };

    explicit NotificationTray(const Permissions& permissions);
    void CreateChannel(Channel channel);
    void Show(Notification notification);
    void Schedule(Notification notification, std::int64_t dueMilliseconds);
    void Clear(int id);                        // waiting or shown
    void ClearShown();                         // waiting ones stay
    std::optional<std::string> StartupPayload; // of the notification that opened the program
    int StartupId = -1;

    // Steering.
    const std::vector<Channel>& Channels() const { return channels; }
    const std::vector<Notification>& Waiting() const { return waiting; }
    const std::vector<Notification>& Shown() const { return shown; }
    void Open(int id); // what the next start finds, when the player taps a shown notification
    void Update();     // once a frame: shows what is due

private:
    void Save();

    const Permissions& permissions;
    std::vector<Channel> channels;
    std::vector<Notification> waiting, shown;
    std::int64_t nextDue = 0;
};

}
