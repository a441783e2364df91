/*
 * Keeps a saved flag telling whether a login has been recorded before. Inject subscribes to login
 * changes; a login that finds the flag unset raises ShouldCheckForFriends, and nothing here lowers
 * it again.
 */
#pragma once
#include "engine/core/Container.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/services/device/social/FacebookManager.h"

namespace kivo {

// Notices the first log-in to the social network on this device.
class FacebookFriendsAfterLogin : public Mortal {
public:
    static constexpr char WAS_LOGGED_IN_WITH_FB_KEY[] = "WAS_LOGGED_IN_WITH_FB_KEY";

    static bool WasLoggedIn() { return KivoPlayerPrefs::GetBool(WAS_LOGGED_IN_WITH_FB_KEY); }
    bool ShouldCheckForFriends = false;

    void Inject(Container& c) {
        auto* facebook = c.Get<IFacebookManager>();
        facebook->OnLoginStateChanged.Subscribe(this, [this, facebook] {
            if (!facebook->IsLoggedIn())
                return;
            // Reads the flag before the next line sets it, or a first login would look like a
            // later one. The OR keeps an earlier true when the player logs out and in again, since
            // the flag is set by then.
            ShouldCheckForFriends = ShouldCheckForFriends || !WasLoggedIn();
            KivoPlayerPrefs::SetBool(WAS_LOGGED_IN_WITH_FB_KEY, true);
            KivoPlayerPrefs::Save();
        });
    }
};

}
