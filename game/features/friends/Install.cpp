/*
 * Binds the login watcher eagerly, so it needn't be asked for first.
 */
#include "game/features/friends/FacebookFriendsAfterLogin.h"

namespace kivo::install {

void Friends(Container& project) {
    project.Bind<FacebookFriendsAfterLogin>().Eager();
}

}
