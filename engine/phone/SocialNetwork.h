#pragma once
#include "engine/phone/EventSink.h"
#include "engine/phone/PhonePanel.h"

#include <optional>

namespace kivo {

// The social network's own library, with one account to log in with. The account stands in
// "phone/social_account.json": {"id", "name", "first_name", "email", "picture"}, the picture being an address.
class SocialNetwork : public AskingService {
public:
    struct AccessToken {
        std::string text, userId; // the text is a secret
    };

    SocialNetwork();
    void Start(Callback<> onDone); // successfully or not
    bool IsInitialized() const { return isInitialized; }
    void ActivateApp() { events.Send("activate"); }

    bool IsLoggedIn() const { return isLoggedIn; }
    std::optional<AccessToken> CurrentToken() const;
    void LogIn(const std::vector<std::string>& permissions); // answered "Continue" or "Cancel"
    void LogOut();

    // A GET on the network's data: "/me…" answers JSON, "me/picture…" the bytes of a picture. The problem is empty when
    // it went well.
    void Request(const std::string& path, Callback<const std::string& /*problem*/, const std::string&> onDone);
    void GetDeferredLink(Callback<const std::string&> onDone); // empty when there is none
    void SetAdvertiserTracking(bool isAllowed) { isTrackingAllowed = isAllowed; }
    void LogPurchase(double price, const std::string& currency, const EventParameters& parameters);

    EventSink events{"social"};

    // Steering.
    bool canStart = true;
    std::string requestProblem, deferredLink;
    bool isTrackingAllowed = false;
    Record account;

private:
    void SetLoggedIn(bool value);
    bool isInitialized = false, isLoggedIn = false;
};

}
