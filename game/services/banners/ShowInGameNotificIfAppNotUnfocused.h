#pragma once
#include "game/services/banners/InGameNotificationManager.h"

namespace kivo {

// Says that another app didn't open: shows a banner if this one still has the focus after a while.
class ShowInGameNotificIfAppNotUnfocused : public KivoBehaviour {
public:
    void TryShowAfter(float waitSeconds, InGameNotificationType type, std::string text, Callback<> onStart);

private:
    Routine Watch(TimeSpan wait, InGameNotificationType type, std::string text, Callback<> onStart);
};

}
