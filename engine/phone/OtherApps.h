#pragma once
#include "engine/phone/PhonePanel.h"

#include <map>

namespace kivo {

// Everything that leads out of the program: links, the mail, messages, the share sheet, the store's review prompt.
class OtherApps : public AskingService {
public:
    // Web and mail addresses open for real when the program has a window; others ("market://…", "sms:…") are shown as
    // a notice.
    void OpenAddress(const std::string& address);

    void Launch(const std::string& package); // nothing happens when it isn't installed
    void LaunchMail();                       // the player's usual mail program

    struct Shared {
        std::string title, subject, text;
        std::string package; // of the only program that may take it, or empty
    };
    void Share(const Shared& what);
    void AskForReview();

    // Steering. Sharing is answered "Copy the text" or "Close".
    std::map<std::string, std::string> installed; // packages, and the address that opens instead of each
    std::string lastAddress;

    OtherApps();
};

}
