/*
 * Binds the banner services to the project and leads the Banner entrance to the notification
 * manager, which is looked up in the caller's container at each call.
 */
#include "game/services/banners/InGameNotification.h"
#include "game/services/banners/ShowInGameNotificIfAppNotUnfocused.h"
#include "game/ui/Entrances.h"

namespace kivo::install {

void Banners(Container& project) {
    project.Bind<ShowInGameNotificIfAppNotUnfocused>().OnNewObject();
    project.Bind<InGameNotificationManager>().OnNewObject().Eager();
    project.Get<Entrances>()->Banner.LeadsTo([](Container& scene, const std::string& text) {
        scene.Get<InGameNotificationManager>()->DisplayNotification(text);
    });
}

}
