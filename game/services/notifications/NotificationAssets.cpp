/*
 * Registers two asset types and names the fields that their data must supply: four sounds for one,
 * a picture for the other.
 */
#include "game/services/notifications/NotificationAssets.h"

namespace kivo {

KIVO_ASSET(NotificationAudioPlayer)
KIVO_ASSET(NotificationImages)

void NotificationAudioPlayer::Describe(Fields& f) {
    f("chatMessage", chatMessage).Required()("friendRequest", friendRequest).Required();
    f("playTogether", playTogether).Required()("friendOnline", friendOnline).Required();
}

void NotificationImages::Describe(Fields& f) {
    f("WatchAd", WatchAd).Required();
}

}
