#pragma once
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

class Button;
class IAppleLoginManager;
class IFacebookManager;

// Offers the log-in to the social network, and closes when it has come about.
class FacebookLoginDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/FacebookLoginDialog", SHOWN_KEY[] = "FacebookLoginDialog_SHOWN_KEY";

    static bool ShouldShow_AppleAndFacebook(Container& container, bool freshLaunch);
    static bool ShouldShow_FacebookOnly(Container& container, bool freshLaunch, int justEarnedLevel);

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

private:
    IFacebookManager* facebookManager = nullptr;
    Ref<IDialog> dialog;
    Ref<Button> facebookLoginButton, appleLoginButton; // the second may be missing; it has an AppleLoginButton
};

}
